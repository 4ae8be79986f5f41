namespace VisualEffect.PostProcessing;

public sealed class BloomModel : PostProcessingModel<BloomModel.Settings>
{
    public struct Settings()
    {
        private const float Gamma = 2.2f;

        public float bloomIntensity = 0.5f, pixelOffset = 1;

        /// <summary>Minimum brightness of areas that glow.</summary>
        public float threshold = 0.5f;
        public int downSampeLevel = 2;

        /// <summary>The threshold in linear colour space.</summary>
        public float thresholdLinear { readonly get => MathF.Pow(threshold, Gamma); set => threshold = MathF.Pow(value, 1 / Gamma); }
    }
}
