/*
 * Prepare fills the distortion material with the wave texture, speed and force and returns it, so
 * a changed field counts from the next call. Without a material it returns null.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>The whole picture wavers, as under water.</summary>
public sealed class SimpleDistortion : CameraEffect<SimpleDistortion>
{
    private static readonly int s_waves = Shader.PropertyId("_PerturbationMap"), s_speed = Shader.PropertyId("_MoveSpeed"),
        s_force = Shader.PropertyId("_MoveForce");

    public Material? m_distortionMaterial;
    public Texture2D? m_normalTexture;
    public float m_moveSpeed = 0.2f, m_moveForce = 0.1f;

    protected override Material? Prepare()
    {
        if (m_distortionMaterial == null) return null;
        // Loaded only while the field is empty, so a texture assigned beforehand is kept.
        if (m_normalTexture == null) m_normalTexture = TextureLoader.SyncloadTexture("Textures/tga/Water256");
        if (m_normalTexture != null) m_normalTexture.Wrap = TextureWrap.Repeat;
        m_distortionMaterial.Set(s_waves, m_normalTexture);
        m_distortionMaterial.Set(s_speed, m_moveSpeed);
        m_distortionMaterial.Set(s_force, m_moveForce);
        return m_distortionMaterial;
    }
}
