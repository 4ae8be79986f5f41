namespace Mirad.Engine;

/// <summary>Renders a frame.</summary>
public static class Drawing
{
    /// <summary>Pooled textures are destroyed after this many frames without use.</summary>
    private const int SpareLifetime = 120;
    private static readonly List<Camera> _cameras = [];

    /// <summary>Renders all enabled cameras in ascending depth.</summary>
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
        RenderTexture.TrimPool(Clock.Frame - SpareLifetime);
        Hardware.Current.Renderer.EndFrame();
        Clock.RenderedFrames++;
    }

    /// <summary>A screenshot, at any time in a frame. It renders again, because a presented frame can't be read back.</summary>
    public static Texture2D Screenshot()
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

    // There are few cameras, nearly always in order: an insertion sort allocates nothing and is stable.
    private static void Insert(Camera camera)
    {
        var at = _cameras.Count;
        while (at > 0 && _cameras[at - 1].Depth > camera.Depth) at--;
        _cameras.Insert(at, camera);
    }
}
