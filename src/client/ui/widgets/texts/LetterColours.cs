namespace Mirad;

/// <summary>The base of the gradients for whole texts.</summary>
public abstract class LetterColours : MeshModifier
{
    private const int DefautlVertexNumPerFont = 6;

    private Color32 _top = new(255, 255, 255), _bottom = new(0, 0, 0);

    public Color32 topColor { get => _top; set => Set(ref _top, value); }

    public Color32 bottomColor { get => _bottom; set => Set(ref _bottom, value); }

    /// <summary>Sets the colours of all letters, whose two triangles have the vertices TL TR BR BR BL TL.</summary>
    protected void Colour(CanvasMesh mesh)
    {
        for (var i = 0; i < mesh.IndexCount; i++)
            ModifyVertexColor(mesh, i, i % DefautlVertexNumPerFont is 2 or 3 or 4 ? _bottom : _top);
    }

    private static void ModifyVertexColor(CanvasMesh mesh, int index, Color32 colour) => mesh.Vertices[mesh.Indices[index]].Color = colour;
}
