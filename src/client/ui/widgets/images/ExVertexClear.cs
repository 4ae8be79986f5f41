namespace Mirad;

/// <summary>Leaves nothing of the graphic beside it but its rectangle, which fingers still meet.</summary>
public sealed class ExVertexClear : MeshModifier
{
    public override void Modify(CanvasMesh mesh) => mesh.Clear();
}
