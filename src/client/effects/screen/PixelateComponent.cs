/*
 * Passes the two cell counts of the model to the compose material and picks the keyword for the
 * look, holding no state of its own.
 */
namespace VisualEffect.PostProcessing;

/// <summary>Shows the picture in coarse cells, or as little lamps.</summary>
public sealed class PixelateComponent : PostProcessingComponent<PixelateModel>
{
    private static readonly int s_rows = Shader.PropertyId("_VerticalScale"), s_columns = Shader.PropertyId("_HorizontalScale");

    public override void Prepare(RenderTexture source, Material compose, Camera camera)
    {
        // Exactly one of the two keywords is set; a type other than Led gives plain cells.
        compose.EnableKeyword(model.type == PixelateModel.EPixelateType.Led ? "USE_LED" : "USE_PIXELATE");
        compose.Set(s_rows, model.verticalScale);
        compose.Set(s_columns, model.horizontalScale);
    }
}
