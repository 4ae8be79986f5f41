namespace VisualEffect.PostProcessing;

public sealed class DepthOfFieldModel : PostProcessingModel<DepthOfFieldModel.Settings>
{
    public struct Settings()
    {
        public float pixelOffset = 1;
        public int downSampeLevel = 2;

        /// <summary>Where things are sharp and how far from there they still are, in metres.</summary>
        public float dofFocusDistance = 10, dofRange;
        public float dofIntensity = 1;
    }
}
