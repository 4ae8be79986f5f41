using Common;
using Mirad;

namespace MapElement;

/// <summary>A piece of a roof or a wall that fades out and in.</summary>
internal sealed class FadingScenery : HideableScenery
{
    private const string Opaque = "Carvane/Environment/TerrainObject", Transparent = "Carvane/Environment/TerrainObject-Transparent";

    private MeshRenderer? _renderer;
    /// <summary>The renderer's own material, and the copy that fades.</summary>
    private Material? _material, _faded;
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
        (made._renderer, made._material, made._layer) = (renderer, material, renderer.GameObject.Layer);
        return made;
    }

    protected override void Show(bool shown)
    {
        _target = shown ? 1 : 0;
        if (_renderer != null) _renderer.SharedMaterial = _faded = _faded.OrNull() ?? MakeFaded(_material!);
        ModifyLayer(LayerUtils.Default);
    }

    private static Material MakeFaded(Material solid)
    {
        var faded = new Material(solid);
        if (!solid.Shader.Name.Contains(Transparent)) (faded.Shader, faded.RenderQueue) = (Shader.Find(Transparent)!, -1);
        return faded;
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
        var step = (_step ??= FadeStep()) * GameSceneManager.Instance.UsualFrames(Clock.Delta);
        _alpha = Math.Clamp(_alpha + (target > 0 ? step : -step), 0, 1);
        _faded!.Color = _material!.Color with { a = _material.Color.a * _alpha };
    }

    protected override void Restore()
    {
        if (_target == null) return;
        (_target, _alpha) = (null, 1);
        if (_renderer != null) _renderer.SharedMaterial = _material;
        // Its layer decides from how far away it is seen.
        GameObject.Layer = _layer;
    }

    // The fade is counted in frames, assuming the target frame rate.
    private static float FadeStep() => globalSetupData.Get("SceneObjectHiderSpeed") is { Param: > 0 } row
        ? 1000f / row.Param / GameSceneManager.Instance.GameFPS : GameConfigManager.Instance.m_hideObjectRate;
}
