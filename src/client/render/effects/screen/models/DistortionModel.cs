namespace VisualEffect.PostProcessing;

public sealed class DistortionModel : PostProcessingModel<DistortionModel.Settings>
{
    public struct Settings()
    {
        /// <summary>How far the noise drifts in 20 seconds.</summary>
        public Vector2 distortionFactor = new(0.1f, 0.1f);
        public Vector2 distortionLength = new(0.5f, 0.5f);

        /// <summary>A bit for each layer that distorts what is behind it.</summary>
        public int cullingMask;
    }
}
