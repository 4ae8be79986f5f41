using Common;
using Mirad;

namespace MapElement;

/// <summary>A piece of a roof or a wall that fades out and in.</summary>
internal sealed class FadingScenery : HideableScenery
{
    private const string Opaque = "Carvane/Environment/TerrainObject", Transparent = "Carvane/Environment/TerrainObject-Transparent";

    private MeshRenderer? _renderer;
    /// <summary>The renderer's own materials, and the copies that fade.</summary>
    private Material?[] _materials = [], _faded = [];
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
        (made._renderer, made._materials, made._layer) = (renderer, renderer.SharedMaterials, renderer.GameObject.Layer);
        return made;
    }

    protected override void Show(bool shown)
    {
        _target = shown ? 1 : 0;
        if (_faded.Length == 0) _faded = Array.ConvertAll(_materials, MakeFaded);
        if (_renderer != null) _renderer.SharedMaterials = _faded;
        ModifyLayer(LayerUtils.Default);
    }

    private static Material? MakeFaded(Material? solid)
    {
        if (solid == null) return null;
        var (faded, transparent) = (new Material(solid), Shader.Find(Transparent)!);
        if (!solid.Shader.Name.Contains(Opaque))
        {
            // Lit windows shine until they are gone. Drawn before the walls, those behind one don't show through it.
            faded.EnableKeyword(MaterialManager.AlphaKeyWords);
            faded.RenderQueue = transparent.RenderQueue - 1;
        }
        else if (!solid.Shader.Name.Contains(Transparent)) (faded.Shader, faded.RenderQueue) = (transparent, -1);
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
        for (var i = 0; i < _faded.Length; i++)
            if (_materials[i].OrNull() is { } solid) _faded[i]!.Color = solid.Color with { a = solid.Color.a * _alpha };
    }

    protected override void Restore()
    {
        if (_target == null) return;
        (_target, _alpha) = (null, 1);
        if (_renderer != null) _renderer.SharedMaterials = _materials;
        // Its layer decides from how far away it is seen.
        ModifyLayer(_layer);
    }

    // The fade is counted in frames, assuming the target frame rate.
    private static float FadeStep() => globalSetupData.Get("SceneObjectHiderSpeed") is { Param: > 0 } row
        ? 1000f / row.Param / GameSceneManager.Instance.GameFPS : GameConfigManager.Instance.m_hideObjectRate;
}
