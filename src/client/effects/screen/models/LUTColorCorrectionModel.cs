/*
 * Holds the texture for the colour correction, null until somebody sets it.
 */
namespace VisualEffect.PostProcessing;

public sealed class LUTColorCorrectionModel : PostProcessingModel
{
    public Texture? lutSampler;
}
