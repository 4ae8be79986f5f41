/*
 * Holds saturation, contrast and brightness, 1 each to begin with, and lets a caller replace them
 * together.
 */
namespace VisualEffect.PostProcessing;

public sealed class ScreenModel : PostProcessingModel
{
    public float saturation = 1, contrast = 1, brightness = 1;

    public void Set(float saturation, float contrast, float brightness) =>
        (this.saturation, this.contrast, this.brightness) = (saturation, contrast, brightness);
}
