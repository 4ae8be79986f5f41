using System.Runtime.InteropServices;

namespace Mirad;

/// <summary>Gives every letter one colour at its top and another at its foot.</summary>
public sealed class TextGradient : MeshModifier
{
    private const int DefautlVertexNumPerFont = 6;

    private readonly List<CanvasVertex> vertexBuffers = [];

    public Color32 topColor = new(255, 255, 255);
    public Color32 bottomColor = new(0, 0, 0);

    public override void Modify(CanvasMesh mesh)
    {
        vertexBuffers.Clear();
        mesh.ReadTriangles(vertexBuffers);
        Colour(CollectionsMarshal.AsSpan(vertexBuffers), topColor, bottomColor);
        mesh.Clear();
        mesh.AddTriangles(vertexBuffers);
    }

    /// <summary>Colours letters whose corners come in the order TL TR BR BR BL TL.</summary>
    internal static void Colour(Span<CanvasVertex> corners, Color32 top, Color32 bottom)
    {
        for (var i = 0; i < corners.Length; i++)
            corners[i].Color = i % DefautlVertexNumPerFont is 2 or 3 or 4 ? bottom : top;
    }
}
