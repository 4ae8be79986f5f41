namespace VisualEffect.PostProcessing;

public sealed class GrayModel : PostProcessingModel<GrayModel.Settings>
{
    public struct Settings()
    {
        /// <summary>How much of the colours goes in a second; below 0 they come back.</summary>
        public float graySpeed = 1;
    }
}
