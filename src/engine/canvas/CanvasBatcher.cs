using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>Merges the meshes of many graphics into few batches without changing the result.</summary>
/// <remarks>A graphic may join an earlier batch of the same texture if it doesn't overlap anything drawn in between.</remarks>
internal sealed class CanvasBatcher
{
    /// <summary>How many batches a graphic may skip. Beyond that, the search costs more than the draw call it saves.</summary>
    private const int MaxSkippedBatches = 24;

    private struct Piece
    {
        public Rect Bounds;
        public int FirstVertex;
        public int FirstIndex, IndexCount;

        /// <summary>The next piece of the same batch, or -1.</summary>
        public int Next;
    }

    private struct Batch
    {
        public Texture? Texture;
        public Material? Material;
        public Rect? Clip;
        public Rect Bounds;
        public int First, Last;
    }

    private readonly List<Piece> _pieces = [];
    private readonly List<Batch> _batches = [];
    private CanvasPicture _picture = new();
    private readonly CanvasMesh _unclipped = new();
    private readonly ClipRegion _region = new();
    private ClipMask? _regionMask;

    /// <summary>Starts filling this picture. Call <see cref="End"/> before it is drawn.</summary>
    public void Begin(CanvasPicture picture)
    {
        picture.Clear();
        (_picture, _regionMask) = (picture, null);
    }

    public void Add(Graphic graphic, float alpha, ClipMask? mask, in Matrix4x4 worldToCanvas)
    {
        var source = graphic.Mesh;
        var tint = graphic.Tint;
        if (source.IndexCount == 0 || alpha * tint.a <= 0) return;

        if (mask != null && !ReferenceEquals(mask, _regionMask))
        {
            _region.Set(mask, worldToCanvas);
            _regionMask = mask;
        }
        var toCanvas = worldToCanvas * graphic.RectTransform.LocalToWorld;
        Rect? clip = null;
        if (graphic.CutAtEdges)
        {
            var own = TransformBounds(graphic.RectTransform.Rect, toCanvas);
            if (mask != null && _region.Misses(own)) return;
            (clip, mask) = (mask == null ? own : _region.Intersect(own), null);
        }
        // Skips rows of a long list that are scrolled out of view, before their vertices are transformed.
        if (mask != null && _region.Misses(TransformBounds(graphic.MeshBounds, toCanvas))) return;
        var mesh = _picture.Mesh;
        var target = mask == null ? mesh : _unclipped;
        if (mask != null) _unclipped.Clear();
        int firstVertex = mesh.VertexCount, firstIndex = mesh.IndexCount;
        var vertices = target.AppendVertices(source.VertexCount);
        VertexMath.Transform(source.Vertices, vertices, toCanvas);
        var bounds = TransformBounds(graphic.MeshBounds, toCanvas);
        if (tint != Color.White || alpha < 1) MultiplyColors(vertices, tint, alpha);
        var texture = graphic.Texture;
        var material = graphic.DrawnMaterial;
        if (texture == null && material == null)
        {
            // Graphics without a texture sample a white pixel in the glyph atlas, so that they can share a batch with texts.
            texture = GlyphAtlas.Shared.Picture;
            foreach (ref var vertex in vertices) vertex.Uv = GlyphAtlas.Shared.WhiteUv;
        }
        if (mask == null)
            source.Indices.CopyTo(mesh.AppendIndices(source.IndexCount));
        else if (_region.Covers(bounds))
        {
            vertices.CopyTo(mesh.AppendVertices(vertices.Length));
            source.Indices.CopyTo(mesh.AppendIndices(source.IndexCount));
        }
        else
        {
            _region.Clip(vertices, source.Indices, mesh);
            foreach (ref var index in mesh.Indices[firstIndex..]) index -= firstVertex;
        }
        if (mesh.IndexCount == firstIndex) return;
        AddToBatch(texture, material, clip, new Piece
        {
            Bounds = clip ?? bounds,
            FirstVertex = firstVertex,
            FirstIndex = firstIndex,
            IndexCount = mesh.IndexCount - firstIndex,
            Next = -1,
        });
    }

    /// <summary>Writes the triangles of the picture in drawing order.</summary>
    public void End()
    {
        var indices = _picture.Mesh.Indices;
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(_batches))
        {
            for (var i = batch.First; i >= 0; i = _pieces[i].Next)
            {
                ref readonly var piece = ref CollectionsMarshal.AsSpan(_pieces)[i];
                var cover = new ScreenCover(piece.Bounds.XMin, piece.Bounds.YMin, piece.Bounds.XMax, piece.Bounds.YMax);
                _picture.AddTriangles(indices.Slice(piece.FirstIndex, piece.IndexCount), piece.FirstVertex, cover, batch.Texture, batch.Material,
                    batch.Clip);
            }
        }
        _batches.Clear();
        _pieces.Clear();
    }

    private void AddToBatch(Texture? texture, Material? material, Rect? clip, in Piece piece)
    {
        var number = _pieces.Count;
        _pieces.Add(piece);
        var batches = CollectionsMarshal.AsSpan(_batches);
        for (var i = batches.Length - 1; i >= 0 && i >= batches.Length - MaxSkippedBatches; i--)
        {
            ref var batch = ref batches[i];
            if (ReferenceEquals(batch.Texture, texture) && ReferenceEquals(batch.Material, material) && Nullable.Equals(batch.Clip, clip))
            {
                CollectionsMarshal.AsSpan(_pieces)[batch.Last].Next = number;
                batch.Last = number;
                batch.Bounds = Union(batch.Bounds, piece.Bounds);
                return;
            }
            if (Overlaps(batch, piece.Bounds)) break;
        }
        _batches.Add(new Batch { Texture = texture, Material = material, Clip = clip, Bounds = piece.Bounds, First = number, Last = number });
    }

    private bool Overlaps(in Batch batch, in Rect bounds)
    {
        if (!batch.Bounds.Overlaps(bounds)) return false;
        for (var i = batch.First; i >= 0; i = _pieces[i].Next)
        {
            if (_pieces[i].Bounds.Overlaps(bounds)) return true;
        }
        return false;
    }

    /// <summary>The axis-aligned bounds of a transformed rectangle.</summary>
    private static Rect TransformBounds(in Rect rect, in Matrix4x4 matrix)
    {
        var middle = matrix.MultiplyPoint(rect.Center);
        float x = rect.Width / 2, y = rect.Height / 2;
        var reach = new Vector2(MathF.Abs(matrix.m00) * x + MathF.Abs(matrix.m01) * y, MathF.Abs(matrix.m10) * x + MathF.Abs(matrix.m11) * y);
        return new Rect((Vector2)middle - reach, reach * 2);
    }

    private static void MultiplyColors(Span<CanvasVertex> vertices, Color tint, float alpha)
    {
        tint.a *= alpha;
        if (tint is { r: 1, g: 1, b: 1 })
        {
            // The common case, a fade without a tint: only the alpha changes.
            foreach (ref var vertex in vertices) vertex.Color.a = (byte)(vertex.Color.a * Math.Min(tint.a, 1) + 0.001f);
            return;
        }
        foreach (ref var vertex in vertices) vertex.Color = (Color)vertex.Color * tint;
    }

    private static Rect Union(in Rect a, in Rect b) => Rect.FromEdges(
        MathF.Min(a.XMin, b.XMin), MathF.Min(a.YMin, b.YMin), MathF.Max(a.XMax, b.XMax), MathF.Max(a.YMax, b.YMax));
}
