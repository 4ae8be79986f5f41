namespace VisualEffect.PostProcessing;

public sealed class DepthOfFieldModel : PostProcessingModel<DepthOfFieldModel.Settings>
{
    public struct Settings()
    {
        public float pixelOffset = 1;
        public int downSampeLevel = 2;

        /// <summary>The focus distance, and the range around it that is sharp, in metres.</summary>
        public float dofFocusDistance = 10, dofRange;
        public float dofIntensity = 1;
    }
}
