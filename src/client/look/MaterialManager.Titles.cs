namespace Mirad;

public partial class MaterialManager
{
    /// <summary>A moving material for a title's image.</summary>
    public Material? GetUISpriteEffect(Image image, int effectType) => Unbuilt.Report<Material?>();

    public void FreeUISpriteEffect(Image image) => Unbuilt.Report();
}
