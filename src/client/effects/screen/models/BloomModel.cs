namespace VisualEffect.PostProcessing;

public sealed class BloomModel : PostProcessingModel
{
    public float bloomIntensity = 0.5f, pixelOffset = 1;

    /// <summary>From this brightness on things shine.</summary>
    public float threshold = 0.5f;
    public int downSampeLevel = 2;
}
