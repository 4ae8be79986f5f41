/*
 * Filters the bright parts out of the picture into a smaller one, softens that, and gives it to
 * GlowComponent.AddLight for the compose material. The pictures rented on the way stay with
 * _passes until Release.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Lets whatever is bright shine beyond its edges.</summary>
public sealed class BloomComponent : PostProcessingComponent<BloomModel>
{
    private static readonly int s_threshold = Shader.PropertyId("_Threshold"), s_length = Shader.PropertyId("_Length");

    private readonly BlurPasses _passes = new();
    private Material? _brightParts;

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        // Without the filter material nothing is rented and compose stays as it was.
        if (GraphicsUtils.Fetch(ref _brightParts, "Carvane/PostProcessing/Bloom").OrNull() is not { } filter) return;
        filter.Set(s_threshold, model.threshold);
        filter.Set(s_length, model.bloomIntensity);
        // Each level halves both sides: 1920 wide at level 2 is 480.
        var light = _passes.Rent(source.Width >> model.downSampeLevel, source.Height >> model.downSampeLevel);
        Painter.Copy(source, light, filter);
        GlowComponent.AddLight(compose, _passes.Blur(light, light, model.pixelOffset));
    }

    public override void Release() => _passes.Release();
}
