namespace VisualEffect.PostProcessing;

public sealed class GrayModel : PostProcessingModel<GrayModel.Settings>
{
    public struct Settings()
    {
        /// <summary>The change of saturation per second; below 0 the colours come back.</summary>
        public float graySpeed = 1;
    }
}
