namespace VisualEffect.PostProcessing;

/// <summary>A copy of the main camera that only draws certain layers, when an effect requests it.</summary>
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

    /// <summary>Draws these layers on black. Whatever the scene hides stays hidden.</summary>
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
