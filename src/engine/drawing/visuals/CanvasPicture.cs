using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>A vertex of a canvas, in the canvas's own units.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct CanvasVertex(Vector3 position, Vector2 uv, Color32 color)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public Color32 Color = color;
}

/// <summary>
/// The triangles of one canvas, in batches that are drawn in the order in which they were added. It is rebuilt when
/// the canvas changes, and drawn every frame together with meshes and particles in one sorting order.
/// </summary>
public sealed class CanvasPicture : Visual, IDisposable
{
    private readonly List<Batch> _batches = [];
    private int[] _indices = new int[96];
    private int _indexCount;

    /// <summary>For batches without a material.</summary>
    public static Material DefaultMaterial => _defaultMaterial ??= new Material(ShaderCatalogue.Interface);

    /// <summary>Canvas units to world space.</summary>
    public Matrix4x4 ToWorld { get; set; } = Matrix4x4.Identity;

    /// <summary>Multiplies the alpha of the whole picture.</summary>
    public float Alpha { get; set; } = 1;

    public int BatchCount => _batches.Count;

    public int VertexCount => Mesh.VertexCount;

    internal ReadOnlySpan<CanvasVertex> Vertices => Mesh.Vertices;

    /// <summary>Its vertices, which the canvas writes directly. Triangles only count once they were added to a batch.</summary>
    internal CanvasMesh Mesh { get; } = new();

    /// <summary>Clears it for a rebuild.</summary>
    public void Clear()
    {
        _batches.Clear();
        Mesh.Clear();
        _indexCount = 0;
    }

    /// <summary>
    /// Adds quads of four vertices each, in order around the quad. It continues the last batch if texture, material and
    /// clip are the same. <paramref name="clip"/> is in canvas units; null means no clipping.
    /// </summary>
    public void AddQuads(ReadOnlySpan<CanvasVertex> corners, Texture? texture, Material? material = null, Rect? clip = null) =>
        AddTriangles(corners, QuadIndices.For(corners.Length / 4).Span, texture, material, clip);

    /// <summary>Adds triangles; the indices are relative to the first of these vertices.</summary>
    public void AddTriangles(ReadOnlySpan<CanvasVertex> vertices, ReadOnlySpan<int> indices, Texture? texture, Material? material = null,
        Rect? clip = null)
    {
        if (indices.Length == 0) return;
        var first = VertexCount;
        vertices.CopyTo(Mesh.AppendVertices(vertices.Length));
        var cover = new ScreenCover(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (ref readonly var vertex in vertices)
            cover.Include(new ScreenCover(vertex.Position.x, vertex.Position.y, vertex.Position.x, vertex.Position.y));
        AddTriangles(indices, first, cover, texture, material, clip);
    }

    /// <summary>Adds triangles over existing vertices; the indices are relative to <paramref name="firstVertex"/>.</summary>
    internal void AddTriangles(ReadOnlySpan<int> indices, int firstVertex, in ScreenCover cover, Texture? texture, Material? material, Rect? clip)
    {
        var firstIndex = _indexCount;
        _indexCount += indices.Length;
        if (_indices.Length < _indexCount) Array.Resize(ref _indices, Math.Max(_indexCount, _indices.Length * 2));
        VertexMath.OffsetIndices(indices, _indices.AsSpan(firstIndex), firstVertex);
        if (_batches.Count > 0)
        {
            ref var last = ref CollectionsMarshal.AsSpan(_batches)[^1];
            if (ReferenceEquals(last.Texture, texture) && ReferenceEquals(last.Material, material) && Nullable.Equals(last.Clip, clip))
            {
                last.IndexCount += indices.Length;
                last.Cover.Include(cover);
                return;
            }
        }
        _batches.Add(new Batch
        {
            FirstIndex = firstIndex, IndexCount = indices.Length, Texture = texture, Material = material, Clip = clip, Cover = cover,
        });
    }

    /// <summary>Removes it from the screen for good.</summary>
    public void Dispose() => Shown = false;

    internal override Bounds WorldBounds => new(new Vector3(ToWorld.m03, ToWorld.m13, ToWorld.m23), Vector3.Zero);

    internal override bool CanBeCulled => false;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        if (_batches.Count == 0 || Alpha <= 0) return;
        var placed = list.AddVertices(VertexCount, out var first);
        var toWorld = list.SnapToPixels(ToWorld);
        // Both vertex structs have the same memory layout.
        VertexMath.Transform(Vertices, MemoryMarshal.Cast<StreamVertex, CanvasVertex>(placed), toWorld);
        if (Alpha < 1)
            foreach (ref var vertex in placed) vertex.Color.a = (byte)(vertex.Color.a * Alpha);
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(_batches))
        {
            var cover = list.Cover(toWorld, batch.Cover.Left, batch.Cover.Bottom, batch.Cover.Right, batch.Cover.Top);
            var pixels = default(PixelRect);
            if (batch.Clip is { } clip)
            {
                pixels = list.Pixels(list.Cover(toWorld, clip.XMin, clip.YMin, clip.XMax, clip.YMax));
                if (pixels.Width <= 0 || pixels.Height <= 0) continue;
            }
            var material = batch.Material is { IsDestroyed: false } own ? own : DefaultMaterial;
            list.AddTriangles(_indices.AsMemory(batch.FirstIndex, batch.IndexCount), first, material, batch.Texture, order, cover, null, pixels);
        }
    }

    private static Material? _defaultMaterial;

    private struct Batch
    {
        public int FirstIndex;
        public int IndexCount;
        public Texture? Texture;
        public Material? Material;
        public Rect? Clip;
        public ScreenCover Cover;
    }
}
