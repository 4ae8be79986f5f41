/*
 * Builds a ribbon on the CPU in each Draw, as one quad per pair of neighbouring points, widened
 * sideways as seen from the camera. Width, colour and the horizontal texture coordinate run from
 * start to end by point index, not by distance. Bounds and Draw both read points through
 * WorldPoint, so they agree on the space.
 */
namespace Mirad.Engine;

/// <summary>A ribbon through points that always faces the camera.</summary>
public sealed class LineRenderer : Renderer
{
    private Vector3[] _points = [];

    public int PointCount { get; private set; }

    public float StartWidth { get; set; } = 0.1f;

    public float EndWidth { get; set; } = 0.1f;

    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White;

    public bool UsesWorldSpace { get; set; } = true;

    public override Bounds Bounds
    {
        get
        {
            if (PointCount == 0) return new Bounds(Transform.Position, Vector3.Zero);
            Vector3 min = WorldPoint(0), max = min;
            for (var i = 1; i < PointCount; i++)
            {
                min = Vector3.Min(min, WorldPoint(i));
                max = Vector3.Max(max, WorldPoint(i));
            }
            // The sideways direction depends on the camera, so the box grows along all axes, by
            // the full width although the ribbon reaches only half of it to each side.
            var edge = Vector3.One * MathF.Max(StartWidth, EndWidth);
            return Bounds.FromMinMax(min - edge, max + edge);
        }
    }

    internal override void Draw(DrawList list, Camera camera, in DrawOrder order)
    {
        // A single point has no segment, and the divisions by PointCount - 1 below would have a
        // zero divisor.
        if (PointCount < 2 || PartMaterial(0) is not { } material) return;
        var corners = list.AddVertices((PointCount - 1) * 4, out var first);
        for (var i = 0; i + 1 < PointCount; i++)
        {
            // With 5 points, segment 1 runs from 0.25 to 0.5, where segment 2 continues.
            float from = (float)i / (PointCount - 1), to = (float)(i + 1) / (PointCount - 1);
            Vector3 start = WorldPoint(i), end = WorldPoint(i + 1);
            // Perpendicular to both the segment and the line of sight from its start; using it for
            // both ends keeps the quad flat.
            var across = Vector3.Cross(end - start, camera.Transform.Position - start).Normalized;
            Vector3 startEdge = across * (Numbers.Lerp(StartWidth, EndWidth, from) / 2),
                endEdge = across * (Numbers.Lerp(StartWidth, EndWidth, to) / 2);
            Color32 startColor = Color.Lerp(StartColor, EndColor, from), endColor = Color.Lerp(StartColor, EndColor, to);
            corners[i * 4] = new StreamVertex { Position = start - startEdge, Uv = new Vector2(from, 0), Color = startColor };
            corners[i * 4 + 1] = new StreamVertex { Position = start + startEdge, Uv = new Vector2(from, 1), Color = startColor };
            corners[i * 4 + 2] = new StreamVertex { Position = end + endEdge, Uv = new Vector2(to, 1), Color = endColor };
            corners[i * 4 + 3] = new StreamVertex { Position = end - endEdge, Uv = new Vector2(to, 0), Color = endColor };
        }
        list.AddTriangles(QuadIndices.For(PointCount - 1), first, material, null, order, ScreenCover.Everything, Properties);
    }

    private Vector3 WorldPoint(int index) => UsesWorldSpace ? _points[index] : Transform.TransformPoint(_points[index]);

    private ref Vector3 PointAt(int index)
    {
        // The casts turn negative indices into huge values, so one comparison rejects both ends of
        // the range.
        if ((uint)index >= (uint)PointCount)
            throw new ArgumentOutOfRangeException(nameof(index), index, $"The line has {PointCount} points.");
        return ref _points[index];
    }
}
