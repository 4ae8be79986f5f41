namespace VisualEffect.PostProcessing;

public sealed class GlowModel : PostProcessingModel<GlowModel.Settings>
{
    public struct Settings()
    {
        public float glowIntensity = 0.5f, pixelOffset = 1;
        public int iterations = 2;
        public bool useDownSample;

        /// <summary>A bit for each layer that shines.</summary>
        public int cullingMask;
    }
}
