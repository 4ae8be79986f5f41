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
    readonly List<Batch> _batches = [];
    CanvasVertex[] _vertices = new CanvasVertex[64];
    int[] _indices = new int[96];
    int _vertexCount;
    int _indexCount;

    /// <summary>Draws batches that name no material.</summary>
    public static Material DefaultMaterial => _defaultMaterial ??= new Material(ShaderCatalogue.Interface);

    /// <summary>From the canvas's units into the world.</summary>
    public Matrix4x4 ToWorld { get; set; } = Matrix4x4.Identity;

    /// <summary>Multiplies the alpha of everything in it.</summary>
    public float Alpha { get; set; } = 1;

    public int BatchCount => _batches.Count;

    public int VertexCount => _vertexCount;

    internal ReadOnlySpan<CanvasVertex> Vertices => _vertices.AsSpan(0, _vertexCount);

    /// <summary>Empties it, to be filled again.</summary>
    public void Clear()
    {
        _batches.Clear();
        _vertexCount = _indexCount = 0;
    }

    /// <summary>
    /// Adds rectangles of four corners each, in order around the rectangle. A batch goes on as long as texture, material
    /// and clip stay the same. <paramref name="clip"/> is in canvas units; null shows everything.
    /// </summary>
    public void AddQuads(ReadOnlySpan<CanvasVertex> corners, Texture? texture, Material? material = null, Rect? clip = null) =>
        AddTriangles(corners, QuadIndices.For(corners.Length / 4).Span, texture, material, clip);

    /// <summary>Adds triangles; the indices count from the first of these vertices.</summary>
    public void AddTriangles(ReadOnlySpan<CanvasVertex> vertices, ReadOnlySpan<int> indices, Texture? texture, Material? material = null, Rect? clip = null)
    {
        if (indices.Length == 0) return;
        Reserve(ref _vertices, _vertexCount + vertices.Length);
        Reserve(ref _indices, _indexCount + indices.Length);
        vertices.CopyTo(_vertices.AsSpan(_vertexCount));
        foreach (var index in indices) _indices[_indexCount++] = _vertexCount + index;
        _vertexCount += vertices.Length;

        var cover = new ScreenCover(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (ref readonly var vertex in vertices)
            cover.Include(new ScreenCover(vertex.Position.x, vertex.Position.y, vertex.Position.x, vertex.Position.y));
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
            FirstIndex = _indexCount - indices.Length, IndexCount = indices.Length, Texture = texture, Material = material, Clip = clip, Cover = cover,
        });
    }

    /// <summary>Takes it off the screen for good.</summary>
    public void Dispose() => Shown = false;

    internal override Bounds WorldBounds => new(new Vector3(ToWorld.m03, ToWorld.m13, ToWorld.m23), Vector3.Zero);

    internal override bool CanBeCulled => false;

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        if (_batches.Count == 0 || Alpha <= 0) return;
        var placed = list.AddVertices(_vertexCount, out var first);
        var place = list.SnapToPixels(ToWorld);
        for (var i = 0; i < _vertexCount; i++)
        {
            ref readonly var vertex = ref _vertices[i];
            placed[i] = new StreamVertex { Position = place.MultiplyPoint(vertex.Position), Uv = vertex.Uv, Color = vertex.Color };
        }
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

    static void Reserve<T>(ref T[] array, int length)
    {
        if (array.Length < length) Array.Resize(ref array, Math.Max(length, array.Length * 2));
    }

    static Material? _defaultMaterial;

    struct Batch
    {
        public int FirstIndex;
        public int IndexCount;
        public Texture? Texture;
        public Material? Material;
        public Rect? Clip;
        public ScreenCover Cover;
    }
}
