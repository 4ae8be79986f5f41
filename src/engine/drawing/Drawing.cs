namespace Mirad.Engine;

/// <summary>The drawing phase of a frame.</summary>
public static class Drawing
{
    /// <summary>Pooled textures that nobody asked for in this many frames are let go.</summary>
    private const int SparesLive = 120;
    private static readonly List<Camera> _cameras = [];

    /// <summary>Lets every camera that is on draw, those of the lowest depth first.</summary>
    public static void Frame()
    {
        if (!Hardware.Present) return;
        var stage = Stage.Current;
        DrawCameras();
        for (var i = stage.Watched.Count - 1; i >= 0; i--)
        {
            if (stage.Watched[i].IsDestroyed) stage.Watched.RemoveAt(i);
            else stage.Watched[i].ReportVisibility();
        }
        RenderTexture.TrimPool(Clock.Frame - SparesLive);
        Hardware.Current.Renderer.EndFrame();
        Clock.RenderedFrames++;
    }

    /// <summary>What the window shows, at any point of a frame. It is drawn anew: a picture that went to the screen cannot be read back.</summary>
    public static Texture2D Photograph()
    {
        Canvas.UpdateAll();
        DrawCameras();
        return Painter.Read(null);
    }

    private static void DrawCameras()
    {
        _cameras.Clear();
        foreach (var camera in Stage.Current.Cameras) Insert(camera);
        Hardware.Current.Renderer.StartFrame();
        foreach (var camera in _cameras)
            if (camera != null && camera.IsActiveAndEnabled) camera.Render();
    }

    // A handful of cameras, nearly always in order: an insertion allocates nothing and keeps equals as they were.
    private static void Insert(Camera camera)
    {
        var at = _cameras.Count;
        while (at > 0 && _cameras[at - 1].Depth > camera.Depth) at--;
        _cameras.Insert(at, camera);
    }
}
