using System.Runtime.InteropServices;

namespace Mirad;

/// <summary>A gradient over a shadow in one colour.</summary>
public sealed class TextGradientShadow : MeshModifier
{
    private static readonly List<CanvasVertex> vertexBuffers = [];

    public Color32 topColor = new(255, 255, 255);
    public Color32 bottomColor = new(0, 0, 0);
    public Color effectColor = new(0, 0, 0, 0.5f);
    public Vector2 effectDistance = new(1, -1);

    public override void Modify(CanvasMesh mesh)
    {
        vertexBuffers.Clear();
        mesh.ReadTriangles(vertexBuffers);
        var count = vertexBuffers.Count;
        CollectionsMarshal.SetCount(vertexBuffers, 2 * count);
        var corners = CollectionsMarshal.AsSpan(vertexBuffers);
        var letters = corners[count..];
        corners[..count].CopyTo(letters);
        TextGradient.Colour(letters, topColor, bottomColor);
        foreach (ref var corner in corners[..count])
        {
            corner.Position += (Vector3)effectDistance;
            corner.Color = effectColor;
        }
        mesh.Clear();
        mesh.AddTriangles(vertexBuffers);
    }
}
