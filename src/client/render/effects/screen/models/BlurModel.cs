namespace VisualEffect.PostProcessing;

public sealed class BlurModel : PostProcessingModel<BlurModel.Settings>
{
    public enum BlurType { FakeGaussBlur5x5 = 0, Blur = 1, GaussBlur5x5 = 2 }

    public struct Settings()
    {
        public float pixelOffset = 1;

        /// <summary>How often the picture is halved first: more is softer and faster. For the cone blur, the number of iterations.</summary>
        public int downSampeLevel = 2;
        public BlurType type;
    }
}
