using ZuzOzidi;

namespace Mirad;

/// <summary>A UI effect, which may contain texts.</summary>
public class VFXForUI : VFXffect
{
    private UIVFXTextHolder[]? textHolders;
    private float m_canvasFactor = 1;
    private float _objectScale = 1;

    /// <summary>Nobody holds a reference to it, so it is removed when finished. Panels and scripts replay and remove theirs themselves, unless
    /// it has layers that they play only once.</summary>
    public bool EndsByItself { get; set; }

    public override bool HasEnd => (EndsByItself || HasLayers && m_playOnce) && base.HasEnd;

    // Particles also scale with their object, which has to be divided out.
    protected override float ParticleScale => ScaleSize / _objectScale;

    /// <summary>Restarts it without a change of state.</summary>
    public override bool RePlay()
    {
        // Nobody would move the layers of an effect that is over, and its object may already belong to another.
        if (HasLayers && State != VFXState.Playing) return true;
        CachedVFXComponents();
        foreach (var system in effectSystems)
        {
            if (system == null) continue;
            system.Stop(withChildren: false);
            system.Clear(withChildren: false);
        }
        Restart();
        PoseLayers();
        return true;
    }

    /// <summary>Adapts the effect to the canvas size. Calling it twice has no further effect.</summary>
    public override void AdaptCanvasScale(float factor)
    {
        factor = Math.Max(factor, MinFactor);
        if (factor != m_canvasFactor && transform.OrNull() is { } place) place.LocalScale *= factor / m_canvasFactor;
        m_canvasFactor = factor;
        RefreshVfxTextScale(factor);
    }

    public override void SetScaleSizeInLua(float factor)
    {
        var growth = Math.Max(factor, MinFactor) / ScaleSize;
        _objectScale *= growth;
        base.SetScaleSizeInLua(factor);
        if (transform.OrNull() is not { } place) return;
        place.LocalScale *= growth;
        RefreshVfxTextScale(m_canvasFactor * ScaleSize);
    }

    /// <summary>Texts are drawn by the canvas, so they don't scale with the effect.</summary>
    public void RefreshVfxTextScale(float factor)
    {
        if (gameObject.OrNull() is not { } o) return;
        textHolders ??= o.GetAllInChildren<UIVFXTextHolder>(true);
        var scale = UIManager.Instance.GetCanvasScale() * factor;
        foreach (var holder in textHolders) holder.SetScaleSize(scale, scale, scale);
    }

    /// <summary>The sorting order of the texts in the effect.</summary>
    public void SetTextOrder(int order)
    {
        if (gameObject == null) return;
        foreach (var holder in textHolders ?? []) holder.SetCanvasOrder(order);
    }

    public override void OnRelease()
    {
        textHolders = null;
        base.OnRelease();
    }
}
