namespace VisualEffect.PostProcessing;

public sealed class PixelateModel : PostProcessingModel
{
    public EPixelateType type;

    /// <summary>How many cells the picture has.</summary>
    public float verticalScale = 150, horizontalScale = 150;

    public enum EPixelateType { Normal = 0, Led = 1 }
}
