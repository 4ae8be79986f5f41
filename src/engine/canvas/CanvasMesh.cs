namespace Mirad.Engine;

/// <summary>Vertices and triangles of one graphic or canvas. Clearing it keeps the memory.</summary>
public sealed class CanvasMesh
{
    private CanvasVertex[] _vertices = [];
    private int[] _indices = [];

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public Span<CanvasVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    /// <summary>Three per triangle, clockwise.</summary>
    public Span<int> Indices => _indices.AsSpan(0, IndexCount);

    public void Clear()
    {
        VertexCount = 0;
        IndexCount = 0;
    }

    /// <summary>Adds uninitialised vertices; the caller sets all of them.</summary>
    public Span<CanvasVertex> AppendVertices(int count)
    {
        Grow(ref _vertices, VertexCount + count);
        VertexCount += count;
        return _vertices.AsSpan(VertexCount - count, count);
    }

    /// <summary>Adds uninitialised indices; the caller sets all of them.</summary>
    public Span<int> AppendIndices(int count)
    {
        Grow(ref _indices, IndexCount + count);
        IndexCount += count;
        return _indices.AsSpan(IndexCount - count, count);
    }

    /// <summary>Adds a vertex and returns its index.</summary>
    public int AddVertex(in CanvasVertex vertex)
    {
        AppendVertices(1)[0] = vertex;
        return VertexCount - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        var indices = AppendIndices(3);
        indices[0] = a;
        indices[1] = b;
        indices[2] = c;
    }

    /// <summary>Adds a quad: top left, top right, bottom right, bottom left.</summary>
    public void AddQuad(ReadOnlySpan<CanvasVertex> corners)
    {
        var first = VertexCount;
        corners[..4].CopyTo(AppendVertices(4));
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Adds an axis-aligned rectangle in one colour.</summary>
    public void AddRect(float left, float bottom, float right, float top, in UvRect uv, Color32 color)
    {
        var first = VertexCount;
        var corners = AppendVertices(4);
        corners[0] = new CanvasVertex(new Vector3(left, top, 0), new Vector2(uv.Left, uv.Top), color);
        corners[1] = new CanvasVertex(new Vector3(right, top, 0), new Vector2(uv.Right, uv.Top), color);
        corners[2] = new CanvasVertex(new Vector3(right, bottom, 0), new Vector2(uv.Right, uv.Bottom), color);
        corners[3] = new CanvasVertex(new Vector3(left, bottom, 0), new Vector2(uv.Left, uv.Bottom), color);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Duplicates the whole mesh and returns the new vertices.</summary>
    public Span<CanvasVertex> AppendCopy()
    {
        int vertices = VertexCount, indices = IndexCount;
        var copy = AppendVertices(vertices);
        Vertices[..vertices].CopyTo(copy);
        var triangles = AppendIndices(indices);
        for (var i = 0; i < indices; i++) triangles[i] = _indices[i] + vertices;
        return copy;
    }

    internal Rect MeasureBounds()
    {
        if (VertexCount == 0) return default;
        Vector2 min = _vertices[0].Position, max = min;
        foreach (ref readonly var vertex in Vertices)
            (min, max) = (Vector2.Min(min, vertex.Position), Vector2.Max(max, vertex.Position));
        return Rect.FromEdges(min.x, min.y, max.x, max.y);
    }

    private static void Grow<T>(ref T[] array, int count)
    {
        if (count > array.Length) Array.Resize(ref array, Math.Max(count, Math.Max(16, array.Length * 2)));
    }
}

/// <summary>A part of a texture, from 0 to 1, with the origin at the lower left.</summary>
public readonly record struct UvRect(float Left, float Bottom, float Right, float Top)
{
    public static readonly UvRect Full = new(0, 0, 1, 1);
}
