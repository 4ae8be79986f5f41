/*
 * Blends the picture towards a lookup table and, on request, back again. m_time is the position in
 * the blend: SetLUT starts it at 0 and OnUpdate counts up, whereas RevertLut starts it at
 * m_changeTime and OnUpdate counts down until the effect ends. Prepare turns that position into a
 * share for the material.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>Maps the picture's colours through a lookup texture.</summary>
public sealed class LUTColorCorrectionComponent : PostProcessingComponentRenderTexture<LUTColorCorrectionModel>
{
    private static readonly int s_table = Shader.PropertyId("_LutSampler"), s_part = Shader.PropertyId("_LutPercent");

    private float m_time, m_changeTime;
    private bool m_revertLut;

    private ref LUTColorCorrectionModel.Settings Settings => ref model.m_Settings;

    public override bool active => base.active && Settings.lutSampler != null;

    public void SetLUT(Texture lut, float changeTime) => (Settings.lutSampler, m_changeTime, m_time, m_revertLut) = (lut, changeTime, 0, false);

    /// <summary>Blends back to the normal colours in the same time, then ends.</summary>
    public void RevertLut() => (m_revertLut, m_time) = (true, m_changeTime);

    public override void OnUpdate(float dt)
    {
        m_time += m_revertLut ? -dt : dt;
        if (m_revertLut && m_time <= 0) Enable(false);
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.Set(s_table, Settings.lutSampler);
        // With a change time of 2 seconds, m_time 0.5 gives a share of 0.25. From 2 seconds on, or
        // with a change time of 0, the table applies fully through the other keyword, which needs
        // no share and avoids the division.
        var changes = m_changeTime > 0 && m_time < m_changeTime;
        uberMaterial.EnableKeyword(changes ? MaterialManager.LutColorCorrectionLerpKeyWords : MaterialManager.LutColorCorrectionKeyWords);
        if (changes) uberMaterial.Set(s_part, m_time / m_changeTime);
    }
}
