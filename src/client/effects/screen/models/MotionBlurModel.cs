/*
 * Holds the strength of the motion blur, 0.5 unless changed.
 */
namespace VisualEffect.PostProcessing;

public sealed class MotionBlurModel : PostProcessingModel
{
    public float _blurStrength = 0.5f;
}
