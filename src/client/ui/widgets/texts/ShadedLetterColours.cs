namespace Mirad;

/// <summary>A gradient with a shadow.</summary>
public abstract class ShadedLetterColours : LetterColours
{
    private Color _effectColor = new(0, 0, 0, 0.5f);
    private Vector2 _effectDistance = new(1, -1);

    public Color effectColor { get => _effectColor; set => Set(ref _effectColor, value); }

    public Vector2 effectDistance { get => _effectDistance; set => Set(ref _effectDistance, value); }

    /// <summary>Adds the shadow. Triangles are drawn in order, so the letters are copied to the end and the first ones become the shadow.</summary>
    protected void Shade(CanvasMesh mesh)
    {
        var letters = mesh.VertexCount;
        mesh.AppendCopy();
        foreach (ref var corner in mesh.Vertices[..letters])
            corner = new CanvasVertex(corner.Position + (Vector3)_effectDistance, corner.Uv, _effectColor);
    }
}
