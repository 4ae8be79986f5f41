using Common;
using ZuzOzidi;

namespace Mirad;

// Effects on the panel, which are hidden and shown with it.
public partial class BattleUIScene
{
    /// <summary>Canvas units per metre, the unit of effects.</summary>
    protected const float EffectScale = 360;

    private readonly List<VFXBase> m_vfxCache = [], _vfxAbove = [];

    public void AddCache(VFXBase vfx)
    {
        m_vfxCache.RemoveAll(static old => old.IsFinished);
        m_vfxCache.Add(vfx);
    }

    public void ChangeVFXLayer(int layer)
    {
        foreach (var effect in m_vfxCache)
        {
            if (effect.transform.OrNull() is { } root) KivoUtils.SetLayer(root, layer, recursive: true);
        }
    }

    /// <summary>Plays an effect under a widget.</summary>
    /// <param name="path">The full path, including "Prefabs/VFX/".</param>
    /// <param name="order">The sorting order; by default, right above this panel.</param>
    protected VFXBase? PlayVFX(string path, Transform parent, Vector3 at = default, int? order = null, float scale = EffectScale)
    {
        if (VFXManager.Instance.LoadUIVFX(path, false, false) is not { } effect || effect.transform.OrNull() is not { } root)
            return null;
        root.SetParent(parent, false);
        KivoUtils.Reset(root);
        root.LocalPosition = at;
        root.LocalScale = Vector3.One * scale;
        KivoUtils.SetLayer(root, GameObject.Layer, recursive: true);
        foreach (var renderer in root.GetAllInChildren<Renderer>(true)) renderer.SortingOrder = order ?? m_chainId + 1;
        effect.EndsByItself = true;
        effect.Play(true, true);
        AddCache(effect);
        return effect;
    }

    /// <summary>Plays an effect above all panels of the lowest camera layer, even while this one is hidden.</summary>
    protected void PlayVFXAbove(string path, Transform parent)
    {
        if (PlayVFX(path, Above(parent)) is not { } effect) return;
        KivoUtils.SetLayer(effect.transform!, LayerUtils.UI3D, recursive: true);
        m_vfxCache.Remove(effect);
        _vfxAbove.RemoveAll(static old => old.IsFinished);
        _vfxAbove.Add(effect);
    }

    // Texts and images are drawn on the layer of their canvas, so effects with these get a canvas of their own above the panel.
    private static Transform Above(Transform parent)
    {
        const string Name = "Above";
        if (parent.Find(Name) is { } known) return known;
        var canvas = new GameObject(Name).Add<Canvas>();
        canvas.Transform.SetParent(parent, false);
        canvas.OverrideSorting = true;
        canvas.GameObject.Layer = LayerUtils.UI3D;
        return canvas.Transform;
    }

    protected void StopVFX(ref VFXBase? effect)
    {
        if (effect == null) return;
        m_vfxCache.Remove(effect);
        VFXManager.Instance.Remove(effect.id);
        effect = null;
    }

    /// <summary>Returns the effects to their pool, so that they aren't destroyed together with their parent widgets.</summary>
    public override void OnPreDestroy()
    {
        foreach (var effect in m_vfxCache.Concat(_vfxAbove)) VFXManager.Instance.Remove(effect.id);
        m_vfxCache.Clear();
        _vfxAbove.Clear();
        base.OnPreDestroy();
    }
}
