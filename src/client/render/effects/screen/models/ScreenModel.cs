/*
 * Holds the three colour values that ScreenComponent moves; Set replaces them together, and 1 is
 * the default of each.
 */
namespace VisualEffect.PostProcessing;

public sealed class ScreenModel : PostProcessingModel<ScreenModel.Settings>
{
    public struct Settings()
    {
        public float saturation = 1, contrast = 1, brightness = 1;
    }

    public void Set(float saturation, float contrast, float brightness) =>
        m_Settings = new() { saturation = saturation, contrast = contrast, brightness = brightness };
}
