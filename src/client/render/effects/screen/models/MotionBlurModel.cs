/*
 * Holds the strength of the motion blur, 0.5 by default.
 */
namespace VisualEffect.PostProcessing;

public sealed class MotionBlurModel : PostProcessingModel<MotionBlurModel.Settings>
{
    public struct Settings()
    {
        public float _blurStrength = 0.5f;
    }
}
