using Common;
using Mirad;

namespace MapElement;

/// <summary>A piece of a roof or a wall that fades out and in.</summary>
internal sealed class FadingScenery : HideableScenery
{
    private const string Opaque = "Carvane/Environment/TerrainObject", Transparent = "Carvane/Environment/TerrainObject-Transparent";
    private const string ColorName = "_Color";

    private MeshRenderer? _renderer;
    private Material? _material;
    private Texture? _texture;
    private int _layer;
    private float _alpha = 1;
    // The alpha value to fade to; null when idle.
    private float? _target;
    private float? _step;

    /// <summary>The piece that this renderer draws; null if it can't fade.</summary>
    public static FadingScenery? Of(MeshRenderer renderer)
    {
        if (renderer.GameObject.Get<FadingScenery>() is { } known) return known;
        if (renderer.SharedMaterial is not { } material || !material.Shader.Name.Contains(Opaque)) return null;
        var made = renderer.GameObject.Add<FadingScenery>();
        (made._renderer, made._layer) = (renderer, renderer.GameObject.Layer);
        (made._material, made._texture) = (new Material(material), material.MainTexture);
        return made;
    }

    protected override void Show(bool shown)
    {
        _target = shown ? 1 : 0;
        ModityMaterial(Transparent);
        ModifyLayer(LayerUtils.Default);
    }

    private void ModityMaterial(string shaderName)
    {
        // At the end of the game the materials are gone before the scenery.
        if (_renderer == null || _material!.Shader.Name == shaderName || !MaterialManager.IsCreated) return;
        if (MaterialManager.Instance.Get(shaderName) is not { } material) return;
        if (material.HasProperty(ColorName)) material.Set(ColorName, Color.White);
        MaterialManager.Instance.Free(_material);
        material.MainTexture = _texture;
        _renderer.SharedMaterial = _material = material;
    }

    private void ModifyLayer(int layer) => KivoUtils.SetLayer(Transform, layer, recursive: true);

    protected override void OnFrame()
    {
        if (_target is not { } target) return;
        if (_alpha == target)
        {
            if (target > 0) Restore();
            else ModifyLayer(LayerUtils.Hide);
            _target = null;
            return;
        }
        var step = _step ??= FadeStep();
        _alpha = Math.Clamp(_alpha + (target > 0 ? step : -step), 0, 1);
        if (_material!.HasProperty(ColorName)) _material.Set(ColorName, _material.GetColor(ColorName) with { a = _alpha });
    }

    protected override void Restore()
    {
        if (_target == null) return;
        (_target, _alpha) = (null, 1);
        ModityMaterial(Opaque);
        // Its layer decides from how far away it is seen.
        GameObject.Layer = _layer;
    }

    // The fade is counted in frames, assuming the target frame rate.
    private static float FadeStep() => globalSetupData.Get("SceneObjectHiderSpeed") is { Param: > 0 } row
        ? 1000f / row.Param / GameSceneManager.Instance.GameFPS : GameConfigManager.Instance.m_hideObjectRate;
}
