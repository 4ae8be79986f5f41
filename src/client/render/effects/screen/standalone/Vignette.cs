namespace VisualEffect.PostProcessing;

/// <summary>The picture darkens away from a point.</summary>
public sealed class Vignette : CameraEffect<Vignette>
{
    private static readonly int s_values = Shader.PropertyId("_VignetteParam");

    public Material? m_vignetteMaterial;

    /// <summary>The radius that stays bright, and how dark it gets outside.</summary>
    public float m_range = 0.1f, m_darkness = 0.3f;

    /// <summary>0 to 1 over the picture.</summary>
    public Vector2 center { get; set; } = new(0.5f, 0.5f);

    public void SetVignetteParams(float cx, float cy, float range, float darkness) => (center, m_range, m_darkness) = (new(cx, cy), range, darkness);

    protected override Material? Prepare()
    {
        m_vignetteMaterial.OrNull()?.Set(s_values, new Vector4(center.x, center.y, m_range, m_darkness));
        return m_vignetteMaterial;
    }
}
