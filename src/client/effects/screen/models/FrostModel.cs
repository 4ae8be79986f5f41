/*
 * Holds the frost intensity, which FrostComponent takes as off at 0.
 */
namespace VisualEffect.PostProcessing;

public sealed class FrostModel : PostProcessingModel
{
    public float frostIntensity = 1;
}
