/*
 * Holds the style of the pixelated picture, Normal by default, and the number of its cells in both
 * directions.
 */
namespace VisualEffect.PostProcessing;

public sealed class PixelateModel : PostProcessingModel<PixelateModel.Settings>
{
    public enum EPixelateType { Normal = 0, Led = 1 }

    public struct Settings()
    {
        public EPixelateType type;

        /// <summary>How many cells the picture has.</summary>
        public float verticalScale = 150, horizontalScale = 150;
    }
}
