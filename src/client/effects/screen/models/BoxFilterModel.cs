/*
 * Holds which box filter to use and its pixel factor, Smooth and 1 unless changed.
 */
namespace VisualEffect.PostProcessing;

public sealed class BoxFilterModel : PostProcessingModel
{
    public EBoxFilterType boxFilterType = EBoxFilterType.Smooth;
    public float pixelFactor = 1;

    public enum EBoxFilterType { Sharpen = 0, Smooth = 1, Edge = 2, Raised = 3 }
}
