/*
 * Holds the kind of box filter, Smooth by default, and its pixel factor, 1 by default.
 */
namespace VisualEffect.PostProcessing;

public sealed class BoxFilterModel : PostProcessingModel<BoxFilterModel.Settings>
{
    public enum EBoxFilterType { Sharpen = 0, Smooth = 1, Edge = 2, Raised = 3 }

    public struct Settings()
    {
        public EBoxFilterType boxFilterType = EBoxFilterType.Smooth;
        public float pixelFactor = 1;
    }
}
