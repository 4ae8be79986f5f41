namespace Mirad.Engine;

/// <summary>Draws a copy of the graphic behind it, offset and in one colour.</summary>
public class Shadow : MeshModifier
{
    private Color _color = new(0, 0, 0, 0.5f);
    private Vector2 _distance = new(1, -1);

    public Color Color
    {
        get => _color;
        set
        {
            _color = value;
            MarkVerticesDirty();
        }
    }

    /// <summary>In canvas units.</summary>
    public Vector2 Distance
    {
        get => _distance;
        set
        {
            _distance = value;
            MarkVerticesDirty();
        }
    }

    public override void Modify(CanvasMesh mesh) => AddCopies(mesh, [_distance]);

    /// <summary>Adds one coloured copy per offset behind the mesh.</summary>
    protected void AddCopies(CanvasMesh mesh, ReadOnlySpan<Vector2> offsets)
    {
        int vertexCount = mesh.VertexCount, indexCount = mesh.IndexCount;
        mesh.AppendVertices(vertexCount * offsets.Length);
        mesh.AppendIndices(indexCount * offsets.Length);
        var vertices = mesh.Vertices;
        var indices = mesh.Indices;
        // Triangles are drawn in order, so the original moves to the end.
        vertices[..vertexCount].CopyTo(vertices[^vertexCount..]);
        indices[..indexCount].CopyTo(indices[^indexCount..]);
        for (var copy = 0; copy < offsets.Length; copy++)
        {
            var moved = vertices.Slice(copy * vertexCount, vertexCount);
            vertices[^vertexCount..].CopyTo(moved);
            foreach (ref var vertex in moved)
            {
                vertex.Position += new Vector3(offsets[copy].x, offsets[copy].y, 0);
                var color = (Color32)_color;
                color.a = (byte)(color.a * vertex.Color.a / 255);
                vertex.Color = color;
            }
            indices[^indexCount..].CopyTo(indices.Slice(copy * indexCount, indexCount));
        }
        for (var i = 0; i < indices.Length; i++) indices[i] += i / Math.Max(1, indexCount) * vertexCount;
    }
}
