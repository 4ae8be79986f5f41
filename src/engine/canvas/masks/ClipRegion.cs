/*
 * Computes the convex area that a mask and the masks around it leave visible, then tests and cuts
 * canvas geometry against it. Set has to run first, since it fills the outline, its bounds and the
 * upright flag that the other methods read. Misses and Covers detect geometry that is wholly
 * outside or inside, and Clip cuts triangles edge by edge. The working lists are reused, so calls
 * on one instance must not overlap.
 */
using System.Runtime.InteropServices;
namespace Mirad.Engine;

/// <summary>The convex intersection of nested masks, in one canvas's units. Clips triangles to it.</summary>
/// <remarks>Clipping here instead of in the device keeps masked lists in the same batch as everything around them.</remarks>
internal sealed class ClipRegion
{
    private readonly List<Vector2> _outline = [];
    private readonly List<Vector2> _corners = [];
    private readonly List<Vector2> _clipped = [];
    private readonly List<CanvasVertex> _polygon = [];
    private readonly List<CanvasVertex> _next = [];
    private Rect _bounds;
    /// <summary>
    /// True while the outline is an axis-parallel rectangle; the bounds then equal the region, and
    /// Covers can compare edges only.
    /// </summary>
    private bool _upright;

    /// <summary>
    /// Masks that don't overlap leave no corners, and one or two corners enclose no area.
    /// </summary>
    public bool IsEmpty => _outline.Count < 3;

    /// <summary>Intersects a mask with all masks above it.</summary>
    public void Set(ClipMask mask, in Matrix4x4 worldToCanvas)
    {
        _outline.Clear();
        for (var current = mask; current != null; current = current.Outer)
        {
            _corners.Clear();
            current.AddOutline(_corners);
            var toCanvas = worldToCanvas * current.RectTransform.LocalToWorld;
            // Each mask has its own transform, so the corners must be in canvas units before
            // outlines can be intersected.
            foreach (ref var corner in CollectionsMarshal.AsSpan(_corners)) corner = toCanvas.MultiplyPoint(corner);
            // The innermost mask supplies the starting outline, and each outer one can only cut it
            // down.
            if (ReferenceEquals(current, mask))
                _outline.AddRange(_corners);
            else
                ClipOutline();
        }
        _bounds = BoundsOf(CollectionsMarshal.AsSpan(_outline));
        _upright = _outline.Count == 4;
        // Four corners alone could be a rotated rectangle, so each must also lie on a corner of
        // the bounds.
        foreach (var corner in _outline)
            _upright &= Near(corner.x, _bounds.XMin, _bounds.XMax) && Near(corner.y, _bounds.YMin, _bounds.YMax);
    }

    /// <summary>
    /// Compares bounds only: false doesn't prove an overlap with a round or rotated outline.
    /// </summary>
    public bool Misses(in Rect bounds) => IsEmpty || !_bounds.Overlaps(bounds);

    /// <summary>Intersects a rectangle with the region's bounds.</summary>
    public Rect Intersect(in Rect rect) => Rect.FromEdges(
        MathF.Max(rect.XMin, _bounds.XMin), MathF.Max(rect.YMin, _bounds.YMin), MathF.Min(rect.XMax, _bounds.XMax),
            MathF.Min(rect.YMax, _bounds.YMax));

    /// <summary>True if the rectangle needs no clipping.</summary>
    public bool Covers(in Rect bounds) =>
        _upright
            ? bounds.XMin >= _bounds.XMin && bounds.XMax <= _bounds.XMax && bounds.YMin >= _bounds.YMin && bounds.YMax <= _bounds.YMax
            : Contains(bounds.Min) && Contains(bounds.Max) && Contains(new Vector2(bounds.XMin, bounds.YMax))
            && Contains(new Vector2(bounds.XMax, bounds.YMin));

    /// <summary>
    /// As the region is convex, Covers needs to test only a rectangle's four corners with this.
    /// </summary>
    public bool Contains(Vector2 point)
    {
        for (var i = 0; i < _outline.Count; i++)
        {
            // Side grows with the edge length, so the tolerance is a distance of 0.001 for an edge
            // of length 10.
            if (Side(_outline[i], _outline[(i + 1) % _outline.Count], point) < -0.01f) return false;
        }
        return !IsEmpty;
    }

    /// <summary>Clips each triangle and adds the result.</summary>
    public void Clip(ReadOnlySpan<CanvasVertex> vertices, ReadOnlySpan<int> indices, CanvasMesh into)
    {
        for (var i = 0; i < indices.Length; i += 3)
        {
            _polygon.Clear();
            for (var corner = 0; corner < 3; corner++) _polygon.Add(vertices[indices[i + corner]]);
            // Each pass cuts what the previous edge left; the count check matters because
            // ClipPolygon reads the last vertex.
            for (var edge = 0; edge < _outline.Count && _polygon.Count > 0; edge++)
                ClipPolygon(_outline[edge], _outline[(edge + 1) % _outline.Count]);
            if (_polygon.Count < 3) continue;
            var first = into.VertexCount;
            CollectionsMarshal.AsSpan(_polygon).CopyTo(into.AppendVertices(_polygon.Count));
            // A convex polygon splits into a fan around its first vertex: five corners give 0-1-2,
            // 0-2-3 and 0-3-4.
            for (var corner = 2; corner < _polygon.Count; corner++)
                into.AddTriangle(first, first + corner - 1, first + corner);
        }
    }

    private void ClipPolygon(Vector2 from, Vector2 to)
    {
        _next.Clear();
        // Starting from the last vertex includes the side that closes the polygon.
        var before = _polygon[^1];
        var sideBefore = Side(from, to, before.Position);
        foreach (var vertex in _polygon)
        {
            var side = Side(from, to, vertex.Position);
            // The signs differ here, so the divisor can't be 0. Sides of 3 and -1 give 3 / 4,
            // three quarters of the way to the outer vertex. The crossing goes in before the
            // vertex to keep the order.
            if (side >= 0 != sideBefore >= 0) _next.Add(Between(before, vertex, sideBefore / (sideBefore - side)));
            if (side >= 0) _next.Add(vertex);
            (before, sideBefore) = (vertex, side);
        }
        _polygon.Clear();
        _polygon.AddRange(_next);
    }

    /// <summary>
    /// Cuts the outline by each edge of the mask in _corners, as ClipPolygon does for vertices, but
    /// with positions only.
    /// </summary>
    private void ClipOutline()
    {
        for (var edge = 0; edge < _corners.Count && _outline.Count > 0; edge++)
        {
            Vector2 from = _corners[edge], to = _corners[(edge + 1) % _corners.Count];
            _clipped.Clear();
            var before = _outline[^1];
            var sideBefore = Side(from, to, before);
            foreach (var corner in _outline)
            {
                var side = Side(from, to, corner);
                if (side >= 0 != sideBefore >= 0)
                    _clipped.Add(Vector2.LerpUnclamped(before, corner, sideBefore / (sideBefore - side)));
                if (side >= 0) _clipped.Add(corner);
                (before, sideBefore) = (corner, side);
            }
            // The next edge has to cut this result, not the earlier outline.
            _outline.Clear();
            _outline.AddRange(_clipped);
        }
    }

    /// <summary>
    /// Blends texture coordinates and colour by the same fraction as the position, so the image
    /// doesn't shift at a cut.
    /// </summary>
    private static CanvasVertex Between(in CanvasVertex a, in CanvasVertex b, float fraction) => new(
        Vector3.LerpUnclamped(a.Position, b.Position, fraction),
        Vector2.LerpUnclamped(a.Uv, b.Uv, fraction),
        Color32.Lerp(a.Color, b.Color, fraction));

    /// <summary>Signed distance times edge length; positive on the inner side of a clockwise edge.</summary>
    private static float Side(Vector2 from, Vector2 to, Vector2 point) =>
        (to.y - from.y) * (point.x - from.x) - (to.x - from.x) * (point.y - from.y);

    private static bool Near(float value, float a, float b) => MathF.Abs(value - a) < 0.01f || MathF.Abs(value - b) < 0.01f;

    internal static Rect BoundsOf(ReadOnlySpan<Vector2> points)
    {
        // Set gets here with no points when the masks don't overlap, and points[0] would throw.
        if (points.IsEmpty) return default;
        Vector2 min = points[0], max = points[0];
        foreach (var point in points) (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        return Rect.FromEdges(min.x, min.y, max.x, max.y);
    }
}
