/*
 * Gives callers one shared entry point for materials. The shader property id is looked up once,
 * when the type is initialised, while each method is a single call to Unbuilt.Report, whose result
 * Get returns.
 */
namespace Mirad;

/// <summary>The materials of characters and controls.</summary>
public partial class MaterialManager : Singleton<MaterialManager>
{
    public static readonly int ShaderPropId_VFXType = Shader.PropertyId("_VfxType");
    public override void Initialize() => Unbuilt.Report();
    public void TryModifyMaskableGraphicMaterialGrey(Graphic graphic) => Unbuilt.Report();
    public void TryModifyMaskableGraphicMaterialDefault(Graphic graphic) => Unbuilt.Report();
    public Material? Get(string shaderName) => Unbuilt.Report<Material?>();
    public void Free(Material material) => Unbuilt.Report();
    public void UpdateEffect(float dt) => Unbuilt.Report();
    public void Release() => Unbuilt.Report();
    public void EnableReceiveShadow(bool enable) => Unbuilt.Report();
}
