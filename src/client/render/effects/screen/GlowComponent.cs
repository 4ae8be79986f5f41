/*
 * Draws the glowing layers on black into a rented texture, blurs that repeatedly and hands the
 * result to the compose material as a texture to combine with the picture. The textures belong to
 * _passes and must stay rented until the compose pass has been drawn; Release then returns them.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Makes objects of certain layers glow beyond their edges.</summary>
public sealed class GlowComponent : PostProcessingComponentRenderTexture<GlowModel>
{
    private static readonly int s_light = Shader.PropertyId("_CombineTex");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[GrowRenderCamera]");

    private ref GlowModel.Settings Settings => ref model.m_Settings;

    public override bool active => base.active && Settings.glowIntensity > 0;

    /// <param name="layerMask">A bit for each layer that glows.</param>
    public void Set(float growIntensity, float blurOffset, int iterations, bool useDownsample, int layerMask)
    {
        Settings = new()
        {
            glowIntensity = growIntensity, pixelOffset = blurOffset, iterations = iterations, useDownSample = useDownsample, cullingMask = layerMask,
        };
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        var light = _passes.Rent(source.Width, source.Height);
        // The source supplies the depth, so parts of an object that the scene covers add no light.
        _camera.Draw(camera, Settings.cullingMask, light, source);
        if (Settings.useDownSample) light = _passes.DownSample(light);
        // Each round blurs the result of the round before, so more iterations spread the light
        // further. With 0 iterations the light is passed on unblurred.
        for (var i = 0; i < Settings.iterations; i++)
            light = _passes.Blur(light, _passes.HalfOf(light), Settings.pixelOffset, Settings.glowIntensity);
        AddLight(uberMaterial, light);
    }

    internal static void AddLight(Material uberMaterial, Texture light)
    {
        uberMaterial.EnableKeyword("USE_COMBINE_TEX");
        uberMaterial.Set(s_light, light);
    }

    public override void Release() => _passes.Release();
}
