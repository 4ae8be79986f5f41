namespace Mirad;

/// <summary>Makes the graphic on the same object invisible, but its rectangle still receives touches.</summary>
public sealed class ExVertexClear : MeshModifier
{
    public override void Modify(CanvasMesh mesh) => mesh.Clear();
}
