namespace Mirad;

/// <summary>Lets a piece of scenery appear or vanish, in a material of its own for that time.</summary>
sealed class SceneFade
{
    private const string Transparent = "Carvane/Environment/TerrainObject-Transparent", Masked = "Carvane/Environment/TerrainObject-Transparent-Mask";
    private const string ColorName = "_Color", MaskName = "_MaskTex";

    private readonly MeshRenderer _renderer;
    private readonly Material _solid, _fading;
    private Color _color;

    private SceneFade(MeshRenderer renderer, Material solid, Material fading, float alpha)
    {
        (_renderer, _solid, _fading) = (renderer, solid, fading);
        fading.CopyFrom(solid);
        fading.Color = Color.White;
        fading.RenderQueue = (int)RenderQuequeConfig.SceneTranparent;
        _color = fading.GetColor(ColorName);
        Show(alpha);
        renderer.SharedMaterial = fading;
    }

    /// <summary>Null for what cannot fade.</summary>
    public static SceneFade? Start(MeshRenderer? renderer, float alpha)
    {
        if (renderer?.SharedMaterial is not { } solid) return null;
        string shader = solid.HasProperty(MaskName) ? Masked : solid.HasProperty(ColorName) ? solid.Shader.Name : Transparent;
        return MaterialManager.Instance.Get(shader) is { } fading ? new(renderer, solid, fading, alpha) : null;
    }

    /// <summary>True when the end is reached; the renderer is itself again then.</summary>
    public bool Step(float step)
    {
        Show(_color.a + step);
        if (step > 0 ? _color.a < 1 : _color.a > 0) return false;
        End();
        return true;
    }

    private void Show(float alpha)
    {
        _color.a = alpha;
        _fading.Set(ColorName, _color);
    }

    public void End()
    {
        if (_renderer != null) _renderer.SharedMaterial = _solid;
        MaterialManager.Instance.Free(_fading);
    }
}
