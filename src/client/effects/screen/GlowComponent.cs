/*
 * Draws the shining layers on black, blurs the result over several rounds and hands it to the
 * compose material to be combined with the frame. Prepare runs this whole chain anew for each
 * frame from the values in the model, and Release gives the rented textures back after the final
 * copy.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Lets some layers shine beyond their edges.</summary>
public sealed class GlowComponent : PostProcessingComponent<GlowModel>
{
    private static readonly int s_light = Shader.PropertyId("_CombineTex");

    private readonly BlurPasses _passes = new();
    private readonly LayerCamera _camera = new("[GrowRenderCamera]");

    /// <summary>
    /// Without intensity the extra camera pass and the blurring are saved altogether.
    /// </summary>
    public override bool active => base.active && model.glowIntensity > 0;

    /// <param name="layerMask">A bit for each layer that shines.</param>
    public void Set(float growIntensity, float blurOffset, int iterations, bool useDownsample, int layerMask)
    {
        (model.glowIntensity, model.pixelOffset, model.iterations) = (growIntensity, blurOffset, iterations);
        (model.useDownSample, model.cullingMask) = (useDownsample, layerMask);
    }

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        var light = _passes.Rent(source.Width, source.Height);
        _camera.Draw(camera, model.cullingMask, light, source);
        if (model.useDownSample) light = _passes.DownSample(light);
        // Each round blurs the result of the one before, so more rounds spread the light further.
        // With 0 iterations the drawn layers go on unblurred.
        for (var i = 0; i < model.iterations; i++) light = _passes.Blur(light, _passes.HalfOf(light), model.pixelOffset, model.glowIntensity);
        AddLight(compose, light);
    }

    internal static void AddLight(Material compose, Texture light)
    {
        compose.EnableKeyword("USE_COMBINE_TEX");
        compose.Set(s_light, light);
    }

    public override void Release() => _passes.Release();
}
