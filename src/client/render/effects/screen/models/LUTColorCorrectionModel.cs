/*
 * Holds the texture for the colour correction, null until one is set.
 */
namespace VisualEffect.PostProcessing;

public sealed class LUTColorCorrectionModel : PostProcessingModel<LUTColorCorrectionModel.Settings>
{
    public struct Settings()
    {
        public Texture? lutSampler;
    }
}
