/*
 * Passes the frost intensity to the compose material and turns on its frost keyword, for as long
 * as the effect is active.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Ice grows from the corners of the picture.</summary>
public sealed class FrostComponent : PostProcessingComponentRenderTexture<FrostModel>
{
    private static readonly int s_intensity = Shader.PropertyId("_FrostIntensity");

    private ref FrostModel.Settings Settings => ref model.m_Settings;

    /// <summary>
    /// At an intensity of 0 the effect counts as inactive, so it doesn't keep the post-processing
    /// running.
    /// </summary>
    public override bool active => base.active && Settings.frostIntensity > 0;

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        uberMaterial.EnableKeyword("USE_FROST");
        uberMaterial.Set(s_intensity, Settings.frostIntensity);
    }
}
