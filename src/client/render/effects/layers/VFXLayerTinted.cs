namespace Mirad;

/// <summary>A layer that animates its materials' colour and dissolve effect.</summary>
public abstract class VFXLayerTinted : VFXLayerBase
{
    public bool m_bUseDiffuseColorGradient, m_bUseDiffuseColorIntensity;
    public Gradient? m_kDiffuseColorGradient;
    public Curve? m_kDiffuseColorIntensityCurve;

    /// <summary>Dissolves evenly over the duration; without one the curve gives the remaining part. Both are relative to the window.</summary>
    public bool m_bUseDissolve;
    public float m_dissolveStartTime, m_dissolveDurationTime;
    public Curve? m_dissolveAnimationCurve;

    /// <summary>Collected on first use, then cached.</summary>
    protected List<Renderer>? Renderers { get; set; }

    protected Color Tint => m_bUseDiffuseColorGradient && m_kDiffuseColorGradient != null ? m_kDiffuseColorGradient.Evaluate(m_fPhase) : Color.White;
    protected float Intensity =>
        m_bUseDiffuseColorIntensity && m_kDiffuseColorIntensityCurve != null ? m_kDiffuseColorIntensityCurve.Evaluate(m_fPhase) : 1;

    public override void OnRelease() => Renderers = null;

    /// <summary>The renderers of a tree whose materials have a colour. Also turns off shadows for the whole tree.</summary>
    protected static List<Renderer> Gather(GameObject tree)
    {
        var found = tree.GetAllInChildren<Renderer>(false).Where(part => part is MeshRenderer or SkinnedRenderer).ToList();
        foreach (var part in found) part.CastsShadows = part.ReceivesShadows = false;
        return found.FindAll(part => part.SharedMaterial != null && part.SharedMaterial.HasProperty(MaterialManager.ShaderPropId_Color));
    }

    protected static void Paint(Material material, Color tint, float intensity)
    {
        material.Set(MaterialManager.ShaderPropId_Color, tint);
        material.Set(MaterialManager.ShaderPropId_ColorIntensity, intensity);
    }

    /// <summary>Fully visible before the dissolve starts, even if the last use left the material dissolved.</summary>
    protected void Dissolve(Material material)
    {
        if (!m_bUseDissolve) return;
        var gone = m_fPhase - m_fStarTime - m_dissolveStartTime;
        var left = gone <= 0 ? 1
            : m_dissolveDurationTime > 0 ? Numbers.Clamp01(1 - gone / m_dissolveDurationTime)
            : m_dissolveAnimationCurve?.Evaluate(gone) ?? 0;
        material.Set(MaterialManager.ShaderPropId_DissolvePercent, left);
    }
}
