namespace Mirad;

/// <summary>The materials of characters and controls.</summary>
public partial class MaterialManager : Singleton<MaterialManager>
{
    public static readonly int ShaderPropId_VFXType = Shader.PropertyId("_VfxType");
    public override void Initialize() => Unbuilt.Report();
    public void TryModifyMaskableGraphicMaterialGrey(Graphic graphic) => Unbuilt.Report();
    public void TryModifyMaskableGraphicMaterialDefault(Graphic graphic) => Unbuilt.Report();
}
