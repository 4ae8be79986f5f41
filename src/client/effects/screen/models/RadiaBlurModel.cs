namespace VisualEffect.PostProcessing;

public sealed class RadiaBlurModel : PostProcessingModel
{
    /// <summary>0 to 1 over the picture.</summary>
    public float centerX = 0.5f, centerY = 0.5f;
    public float strength = 1;
}
