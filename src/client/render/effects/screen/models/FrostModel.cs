/*
 * Holds the intensity of the frost effect, 1 by default.
 */
namespace VisualEffect.PostProcessing;

public sealed class FrostModel : PostProcessingModel<FrostModel.Settings>
{
    public struct Settings()
    {
        public float frostIntensity = 1;
    }
}
