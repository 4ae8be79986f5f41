using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>Joins the meshes of many graphics into few batches that look the same as if each was drawn by itself.</summary>
/// <remarks>A graphic may join an earlier batch of the same texture as long as it doesn't touch anything drawn in between.</remarks>
internal sealed class CanvasBatcher
{
    /// <summary>How many batches a graphic may jump over. Beyond that, looking costs more than the draw it saves.</summary>
    private const int LongestJump = 24;

    private struct Piece
    {
        public Rect Bounds;
        public int FirstVertex, VertexCount;
        public int FirstIndex, IndexCount;

        /// <summary>The next piece of the same batch; -1 ends it.</summary>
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
    private readonly CanvasMesh _mesh = new();
    private readonly CanvasMesh _uncut = new();
    private readonly ClipRegion _region = new();
    private ClipMask? _regionMask;

    public void Begin() => _regionMask = null;

    public void Add(Graphic graphic, float alpha, ClipMask? mask, in Matrix4x4 worldToCanvas)
    {
        var source = graphic.Mesh;
        var tint = graphic.Tint;
        if (source.IndexCount == 0 || alpha * tint.a <= 0)
            return;

        if (mask != null && !ReferenceEquals(mask, _regionMask))
        {
            _region.Set(mask, worldToCanvas);
            _regionMask = mask;
        }
        var toCanvas = worldToCanvas * graphic.RectTransform.LocalToWorld;
        Rect? clip = null;
        if (graphic.CutAtEdges)
        {
            var own = Cover(graphic.RectTransform.Rect, toCanvas);
            if (mask != null && _region.Misses(own))
                return;
            (clip, mask) = (mask == null ? own : _region.Narrow(own), null);
        }
        // Most rows of a long list end here, before any of their corners is touched.
        if (mask != null && _region.Misses(Cover(graphic.MeshBounds, toCanvas)))
            return;
        var target = mask == null ? _mesh : _uncut;
        if (mask != null)
            _uncut.Clear();
        int firstVertex = _mesh.VertexCount, firstIndex = _mesh.IndexCount;
        var vertices = target.AppendVertices(source.VertexCount);
        var bounds = Place(source.Vertices, vertices, toCanvas);
        if (tint != Color.White || alpha < 1)
            Colour(vertices, tint, alpha);
        var texture = graphic.Texture;
        var material = graphic.DrawnMaterial;
        if (texture == null && material == null)
        {
            // Plain areas take a white spot of the letters' picture, so that they needn't be drawn apart from them.
            texture = GlyphAtlas.Shared.Picture;
            foreach (ref var vertex in vertices)
                vertex.Uv = GlyphAtlas.Shared.WhiteUv;
        }
        if (mask == null)
            source.Indices.CopyTo(_mesh.AppendIndices(source.IndexCount));
        else if (_region.Covers(bounds))
        {
            vertices.CopyTo(_mesh.AppendVertices(vertices.Length));
            source.Indices.CopyTo(_mesh.AppendIndices(source.IndexCount));
        }
        else
        {
            _region.Cut(vertices, source.Indices, _mesh);
            foreach (ref var index in _mesh.Indices[firstIndex..])
                index -= firstVertex;
        }
        if (_mesh.IndexCount == firstIndex)
            return;
        Join(texture, material, clip, new Piece
        {
            Bounds = clip ?? bounds,
            FirstVertex = firstVertex,
            VertexCount = _mesh.VertexCount - firstVertex,
            FirstIndex = firstIndex,
            IndexCount = _mesh.IndexCount - firstIndex,
            Next = -1,
        });
    }

    /// <summary>Fills the picture with all that was added since the last one.</summary>
    public void End(CanvasPicture picture)
    {
        picture.Clear();
        foreach (ref readonly var batch in CollectionsMarshal.AsSpan(_batches))
        {
            for (var i = batch.First; i >= 0; i = _pieces[i].Next)
            {
                var piece = _pieces[i];
                picture.AddTriangles(
                    _mesh.Vertices.Slice(piece.FirstVertex, piece.VertexCount),
                    _mesh.Indices.Slice(piece.FirstIndex, piece.IndexCount),
                    batch.Texture, batch.Material, batch.Clip);
            }
        }
        _batches.Clear();
        _pieces.Clear();
        _mesh.Clear();
    }

    private void Join(Texture? texture, Material? material, Rect? clip, in Piece piece)
    {
        var number = _pieces.Count;
        _pieces.Add(piece);
        var batches = CollectionsMarshal.AsSpan(_batches);
        for (var i = batches.Length - 1; i >= 0 && i >= batches.Length - LongestJump; i--)
        {
            ref var batch = ref batches[i];
            if (ReferenceEquals(batch.Texture, texture) && ReferenceEquals(batch.Material, material) && Nullable.Equals(batch.Clip, clip))
            {
                CollectionsMarshal.AsSpan(_pieces)[batch.Last].Next = number;
                batch.Last = number;
                batch.Bounds = Union(batch.Bounds, piece.Bounds);
                return;
            }
            if (Touches(batch, piece.Bounds))
                break;
        }
        _batches.Add(new Batch { Texture = texture, Material = material, Clip = clip, Bounds = piece.Bounds, First = number, Last = number });
    }

    private bool Touches(in Batch batch, in Rect bounds)
    {
        if (!batch.Bounds.Overlaps(bounds))
            return false;
        for (var i = batch.First; i >= 0; i = _pieces[i].Next)
        {
            if (_pieces[i].Bounds.Overlaps(bounds))
                return true;
        }
        return false;
    }

    private static Rect Place(ReadOnlySpan<CanvasVertex> from, Span<CanvasVertex> to, in Matrix4x4 matrix)
    {
        float left = float.MaxValue, bottom = float.MaxValue, right = float.MinValue, top = float.MinValue;
        for (var i = 0; i < from.Length; i++)
        {
            to[i] = from[i];
            var position = matrix.MultiplyPoint(from[i].Position);
            to[i].Position = position;
            left = MathF.Min(left, position.x);
            right = MathF.Max(right, position.x);
            bottom = MathF.Min(bottom, position.y);
            top = MathF.Max(top, position.y);
        }
        return Rect.FromEdges(left, bottom, right, top);
    }

    /// <summary>An upright rectangle around a moved one.</summary>
    private static Rect Cover(in Rect rect, in Matrix4x4 matrix)
    {
        var middle = matrix.MultiplyPoint(rect.Center);
        float x = rect.Width / 2, y = rect.Height / 2;
        var reach = new Vector2(MathF.Abs(matrix.m00) * x + MathF.Abs(matrix.m01) * y, MathF.Abs(matrix.m10) * x + MathF.Abs(matrix.m11) * y);
        return new Rect((Vector2)middle - reach, reach * 2);
    }

    private static void Colour(Span<CanvasVertex> vertices, Color tint, float alpha)
    {
        tint.a *= alpha;
        foreach (ref var vertex in vertices)
            vertex.Color = (Color)vertex.Color * tint;
    }

    private static Rect Union(in Rect a, in Rect b) => Rect.FromEdges(
        MathF.Min(a.XMin, b.XMin), MathF.Min(a.YMin, b.YMin), MathF.Max(a.XMax, b.XMax), MathF.Max(a.YMax, b.YMax));
}
