using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>A corner of something flat. The position is in the canvas's own units.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct CanvasVertex(Vector3 position, Vector2 uv, Color32 color)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public Color32 Color = color;
}

/// <summary>
/// What one canvas shows: triangles in batches that are drawn in the order in which they were added. It is filled when
/// the canvas changes, and drawn every frame together with meshes and particles, in one sorting order.
/// </summary>
public sealed class CanvasPicture : Visual, IDisposable
{
    private readonly List<Batch> _batches = [];
    private int[] _indices = new int[96];
    private int _indexCount;

    /// <summary>Draws batches that name no material.</summary>
    public static Material DefaultMaterial => _defaultMaterial ??= new Material(ShaderCatalogue.Interface);

    /// <summary>From the canvas's units into the world.</summary>
    public Matrix4x4 ToWorld { get; set; } = Matrix4x4.Identity;

    /// <summary>Multiplies the alpha of everything in it.</summary>
    public float Alpha { get; set; } = 1;

    public int BatchCount => _batches.Count;

    public int VertexCount => Mesh.VertexCount;

    internal ReadOnlySpan<CanvasVertex> Vertices => Mesh.Vertices;

    /// <summary>Its corners, where the canvas puts them at once. Triangles count only when they were added to a batch.</summary>
    internal CanvasMesh Mesh { get; } = new();

    /// <summary>Empties it, to be filled again.</summary>
    public void Clear()
    {
        _batches.Clear();
        Mesh.Clear();
        _indexCount = 0;
    }

    /// <summary>
    /// Adds rectangles of four corners each, in order around the rectangle. A batch goes on as long as texture, material
    /// and clip stay the same. <paramref name="clip"/> is in canvas units; null shows everything.
    /// </summary>
    public void AddQuads(ReadOnlySpan<CanvasVertex> corners, Texture? texture, Material? material = null, Rect? clip = null) =>
        AddTriangles(corners, QuadIndices.For(corners.Length / 4).Span, texture, material, clip);

    /// <summary>Adds triangles; the indices count from the first of these vertices.</summary>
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

    /// <summary>Adds triangles over corners that are here; the indices count from the one with the given number.</summary>
    internal void AddTriangles(ReadOnlySpan<int> indices, int firstVertex, in ScreenCover cover, Texture? texture, Material? material, Rect? clip)
    {
        var firstIndex = _indexCount;
        _indexCount += indices.Length;
        if (_indices.Length < _indexCount) Array.Resize(ref _indices, Math.Max(_indexCount, _indices.Length * 2));
        Corners.Renumber(indices, _indices.AsSpan(firstIndex), firstVertex);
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

    /// <summary>Takes it off the screen for good.</summary>
    public void Dispose() => Shown = false;

    internal override Bounds WorldBounds => new(new Vector3(ToWorld.m03, ToWorld.m13, ToWorld.m23), Vector3.Zero);

    internal override bool CanBeCulled => false;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        if (_batches.Count == 0 || Alpha <= 0) return;
        var placed = list.AddVertices(VertexCount, out var first);
        var place = list.SnapToPixels(ToWorld);
        // Both vertex structs have the same memory layout.
        Corners.Place(Vertices, MemoryMarshal.Cast<StreamVertex, CanvasVertex>(placed), place);
        if (Alpha < 1)
            foreach (ref var vertex in placed) vertex.Color.a = (byte)(vertex.Color.a * Alpha);
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(_batches))
        {
            var cover = list.Cover(place, batch.Cover.Left, batch.Cover.Bottom, batch.Cover.Right, batch.Cover.Top);
            var pixels = default(PixelRect);
            if (batch.Clip is { } clip)
            {
                pixels = list.Pixels(list.Cover(place, clip.XMin, clip.YMin, clip.XMax, clip.YMax));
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
