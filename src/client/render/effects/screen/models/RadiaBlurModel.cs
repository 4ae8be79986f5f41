/*
 * Holds the centre and strength that RadiaBlurComponent changes in place and passes to the
 * material.
 */
namespace VisualEffect.PostProcessing;

public sealed class RadiaBlurModel : PostProcessingModel<RadiaBlurModel.Settings>
{
    public struct Settings()
    {
        /// <summary>0 to 1 over the picture.</summary>
        public float centerX = 0.5f, centerY = 0.5f;
        public float strength = 1;
    }
}
