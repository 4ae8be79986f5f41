/*
 * Plays a brightness curve over the edges of the picture. StartEffectLoop picks the curve and
 * duration for a hit or for the loop near death, OnFrame advances the time and samples the curve,
 * and Prepare passes the value to the material. After a single run the component disables itself.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The edges of the picture flash once when the player is hit, or pulse near death.</summary>
public sealed class Dying : CameraEffect<Dying>
{
    private const string m_texturePath = "Textures/tga/dying";

    private static readonly int s_intensity = Shader.PropertyId("_Intensity");

    public Material? m_dyingMaterial;
    public Texture2D? m_texture2d;
    public float m_effectHurtTime = 0.5f, m_effectDyingTime = 1;
    public Curve m_dyingEffectCurve = new(new CurveKey(0, 0), new(0.5f, 1), new(1, 0));
    public Curve m_hurtEffectCurve = new(new CurveKey(0, 0), new(0.05f, 1), new(1, 0));

    private bool m_loop;
    private float m_effectTotalTime, m_effectTime = -1, m_value;
    private Curve? m_effectCurve;

    /// <summary>The component still has to be enabled.</summary>
    public void StartEffectLoop(bool isLoop)
    {
        (m_effectCurve, m_effectTotalTime) = isLoop ? (m_dyingEffectCurve, m_effectDyingTime) : (m_hurtEffectCurve, m_effectHurtTime);
        (m_loop, m_effectTime, m_value) = (isLoop, m_effectTotalTime, m_effectCurve.Evaluate(0));
    }

    protected override void OnFrame()
    {
        if (m_effectTime > 0)
        {
            m_effectTime -= Clock.Delta;
            // The time counts down, but the curve runs from 0 to 1. With 0.475 of 0.5 seconds left
            // it is read at 0.05, the peak of the hurt curve.
            m_value = CameraShaker.Sample(m_effectCurve, 1 - m_effectTime / m_effectTotalTime);
        }
        if (m_effectTime > 0) return;
        (m_effectTime, Enabled) = (m_loop ? m_effectTotalTime : 0, m_loop);
    }

    protected override Material? Prepare()
    {
        if (m_texture2d == null) m_texture2d = TextureLoader.SyncloadTexture(m_texturePath);
        // Without the texture the effect switches itself off, so the load is not repeated in every
        // frame.
        if (m_texture2d == null) Enabled = false;
        if (m_texture2d == null || m_dyingMaterial == null) return null;
        m_dyingMaterial.Set(MaterialManager.ShaderPropId_MaskTex, m_texture2d);
        m_dyingMaterial.Set(s_intensity, m_value);
        return m_dyingMaterial;
    }
}
