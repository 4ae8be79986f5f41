using VeRazov;

namespace Mirad;

/// <summary>The materials of one piece of equipment.</summary>
public partial class MaterialRender
{
    public EquipmentType EquipmentType { get; protected set; }
    public Renderer?[] Renderers { get; protected set; } = [];
}
