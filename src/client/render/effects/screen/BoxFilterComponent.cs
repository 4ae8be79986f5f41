/*
 * Filters the picture in place: Prepare runs Blit from the source into a rented texture of the
 * same size and copies the result back, so whatever reads the source afterwards gets the filtered
 * picture.
 */
namespace VisualEffect.PostProcessing;

/// <summary>A convolution filter: sharpens, smooths, detects edges or embosses.</summary>
public sealed class BoxFilterComponent : PostProcessingComponentRenderTexture<BoxFilterModel>
{
    private static readonly int s_reach = Shader.PropertyId("_PixelFactor");
    /// <summary>
    /// Indexed by the numeric value of boxFilterType, so the order must match the enum: value 1
    /// picks USE_FILTER_SMOOTH.
    /// </summary>
    private static readonly string[] s_keywords = ["USE_FILTER_SHARPEN", "USE_FILTER_SMOOTH", "USE_FILTER_EDGE", "USE_FILTER_RAISED"];

    private Material? _filter;

    private ref BoxFilterModel.Settings Settings => ref model.m_Settings;

    public void Blit(RenderTexture source, RenderTexture? dest)
    {
        if (GraphicsUtils.Fetch(ref _filter, "Carvane/PostProcessing/BoxFilter").OrNull() is { } filter)
        {
            // The material is kept between calls, so the previous type's keyword has to go first.
            filter.ClearKeywords();
            if (Enum.IsDefined(Settings.boxFilterType)) filter.EnableKeyword(s_keywords[(int)Settings.boxFilterType]);
            filter.Set(s_reach, Settings.pixelFactor);
        }
        Painter.Copy(source, dest, _filter);
    }

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        var filtered = RenderTextureFactory.Get(source.Width, source.Height);
        Blit(source, filtered);
        Painter.Copy(filtered, source);
        RenderTextureFactory.Release(filtered);
    }
}
