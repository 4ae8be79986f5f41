/*
 * Copies the bright parts of the picture into a smaller texture, blurs them there and hands them
 * to GlowComponent.AddLight, without writing to the source. The textures stay rented until
 * Release.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Makes bright areas glow beyond their edges.</summary>
public sealed class BloomComponent : PostProcessingComponentRenderTexture<BloomModel>
{
    private static readonly int s_threshold = Shader.PropertyId("_Threshold"), s_length = Shader.PropertyId("_Length");

    private readonly BlurPasses _passes = new();
    private Material? _brightParts;

    private ref BloomModel.Settings Settings => ref model.m_Settings;

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        if (GraphicsUtils.Fetch(ref _brightParts, "Carvane/PostProcessing/Bloom").OrNull() is not { } filter) return;
        filter.Set(s_threshold, Settings.threshold);
        filter.Set(s_length, Settings.bloomIntensity);
        // Each level halves both sides: at level 2, 1920 x 1080 becomes 480 x 270.
        var light = _passes.Rent(source.Width >> Settings.downSampeLevel, source.Height >> Settings.downSampeLevel);
        Painter.Copy(source, light, filter);
        // Blur goes through a texture of its own in between, so source and target can be the same.
        GlowComponent.AddLight(uberMaterial, _passes.Blur(light, light, Settings.pixelOffset));
    }

    public override void Release() => _passes.Release();
}
