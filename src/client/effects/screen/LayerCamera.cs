namespace VisualEffect.PostProcessing;

/// <summary>Sees what the main camera sees, but only some layers of it, and draws when an effect asks.</summary>
internal sealed class LayerCamera(string name)
{
    private Camera? camera;

    public Camera CopyOf(Camera main)
    {
        if (camera == null)
        {
            camera = new GameObject(name).Add<Camera>();
            camera.GameObject.SetActive(false);
            EngineObject.KeepAcrossLoads(camera);
        }
        camera.CopyFrom(main);
        return camera;
    }

    /// <summary>These layers before black. What the scene hides stays hidden.</summary>
    public void Draw(Camera main, int layers, RenderTexture target, RenderTexture scene)
    {
        var own = CopyOf(main);
        (own.CullingMask, own.Background, own.ClearFlags) = (layers, Color.Black, ClearFlags.Nothing);
        Painter.Clear(target, true, false, Color.Black);
        (own.Target, own.DepthTarget) = (target, scene);
        own.Render();
        (own.Target, own.DepthTarget) = (null, null);
    }
}
