namespace Mirad;

/// <summary>An effect among panels, which may bring texts along.</summary>
public class VFXForUI : VFXffect
{
    private UIVFXTextHolder[]? textHolders;
    private float m_canvasFactor = 1;
    private float _objectScale = 1;

    /// <summary>Nobody keeps it, so it goes once it is over. Panels and scripts play what they hold again, and remove it themselves.</summary>
    public bool EndsByItself { get; set; }

    protected override bool EndsWithParts => EndsByItself && base.EndsWithParts;

    // Particles also grow with their object.
    protected override float ParticleScale => ScaleSize / _objectScale;

    /// <summary>Plays it from the beginning; it counts as playing on.</summary>
    public override bool RePlay()
    {
        CachedVFXComponents();
        foreach (var system in effectSystems)
        {
            if (system == null) continue;
            system.Stop(withChildren: false);
            system.Clear(withChildren: false);
        }
        Restart();
        return true;
    }

    /// <summary>Fits the effect to the size of the canvas. Asking twice changes nothing.</summary>
    public override void AdaptCanvasScale(float factor)
    {
        factor = Math.Max(factor, LeastFactor);
        if (factor != m_canvasFactor && transform.OrNull() is { } place) place.LocalScale *= factor / m_canvasFactor;
        m_canvasFactor = factor;
        RefreshVfxTextScale(factor);
    }

    public override void SetScaleSizeInLua(float factor)
    {
        float growth = Math.Max(factor, LeastFactor) / ScaleSize;
        _objectScale *= growth;
        base.SetScaleSizeInLua(factor);
        if (transform.OrNull() is not { } place) return;
        place.LocalScale *= growth;
        RefreshVfxTextScale(m_canvasFactor * ScaleSize);
    }

    /// <summary>Texts are drawn by the canvas and don't grow with the effect by themselves.</summary>
    public void RefreshVfxTextScale(float factor)
    {
        if (gameObject.OrNull() is not { } o) return;
        textHolders ??= o.GetAllInChildren<UIVFXTextHolder>(true);
        float scale = UIManager.Instance.GetCanvasScale() * factor;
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
