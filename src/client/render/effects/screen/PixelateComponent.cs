/*
 * Passes the number of rows and columns to the compose material and selects one of its two looks
 * by keyword.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Shows the picture as coarse pixels, or as small lamps.</summary>
public sealed class PixelateComponent : PostProcessingComponentRenderTexture<PixelateModel>
{
    private static readonly int s_rows = Shader.PropertyId("_VerticalScale"), s_columns = Shader.PropertyId("_HorizontalScale");

    private ref PixelateModel.Settings Settings => ref model.m_Settings;

    public override void Prepare(RenderTexture source, Material uberMaterial, Camera camera)
    {
        // Any type other than Led, even an undefined value, gives plain pixels.
        uberMaterial.EnableKeyword(Settings.type == PixelateModel.EPixelateType.Led ? "USE_LED" : "USE_PIXELATE");
        uberMaterial.Set(s_rows, Settings.verticalScale);
        uberMaterial.Set(s_columns, Settings.horizontalScale);
    }
}
