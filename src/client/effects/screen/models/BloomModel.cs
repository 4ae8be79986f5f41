namespace VisualEffect.PostProcessing;

public sealed class BloomModel : PostProcessingModel<BloomModel.Settings>
{
    public struct Settings()
    {
        private const float Gamma = 2.2f;

        public float bloomIntensity = 0.5f, pixelOffset = 1;

        /// <summary>From this brightness on things shine.</summary>
        public float threshold = 0.5f;
        public int downSampeLevel = 2;

        /// <summary>The threshold as an amount of light, and not as a shade of the picture.</summary>
        public float thresholdLinear { readonly get => MathF.Pow(threshold, Gamma); set => threshold = MathF.Pow(value, 1 / Gamma); }
    }
}
