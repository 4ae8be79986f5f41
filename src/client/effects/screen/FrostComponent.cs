/*
 * Switches on the frost keyword of the compose material and passes it the model's intensity,
 * keeping nothing between frames.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Ice grows in from the corners of the picture.</summary>
public sealed class FrostComponent : PostProcessingComponent<FrostModel>
{
    private static readonly int s_intensity = Shader.PropertyId("_FrostIntensity");

    /// <summary>
    /// An intensity of 0 or less counts as off, even while the model is enabled.
    /// </summary>
    public override bool active => base.active && model.frostIntensity > 0;

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        compose.EnableKeyword("USE_FROST");
        compose.Set(s_intensity, model.frostIntensity);
    }
}
