using Mirad;
using Mirad.Maths;

namespace Common;

/// <summary>Overlap tests for 2-D shapes on the ground (x, z). Touching shapes overlap. Angles are in radians, from x towards y.</summary>
public static partial class Math2d
{
    // For the cross product, so it is stricter for long segments.
    private const float OnSegmentTolerance = 1e-5f;

    public static float VectorDot(Vector2 a, Vector2 b) => Vector2.Dot(a, b);

    public static bool CollisionTest(Circle circle1, Circle circle2)
    {
        var reach = circle1.radius + circle2.radius;
        return MathLib.GetDistanceSq(circle1.center, circle2.center) <= reach * reach;
    }

    public static bool CollisionTest(Circle circle, LineSegment line)
    {
        Closest_LineSegment_Circle(circle, line, out var point);
        return MathLib.GetDistanceSq(circle.center, point) <= circle.radius * circle.radius;
    }

    /// <summary>The point of the segment that is closest to the circle's centre.</summary>
    public static void Closest_LineSegment_Circle(Circle circle, LineSegment line, out Vector2 point)
    {
        var offset = line.end - line.start;
        var fromStart = Vector2.Dot(circle.center - line.start, offset);
        var fromEnd = Vector2.Dot(circle.center - line.end, offset);
        if (fromStart * fromEnd < 0f)
            point = line.start + offset * (fromStart / offset.LengthSquared);
        else
            point = fromStart > 0f && fromEnd >= 0f ? line.end : line.start;
    }

    /// <summary>False for a circle centred on the sector's apex, which has no direction.</summary>
    public static bool CollisionTest(Sector sector, Circle circle)
    {
        var offset = circle.center - sector.center;
        var reach = sector.radius + circle.radius;
        if (offset.LengthSquared > reach * reach) return false;
        // Rounding could move a circle right behind the apex out of a full circle.
        var cosine = MathF.Max(Vector2.Dot(sector.dir, offset * (1f / offset.Length)), -1f);
        if (cosine >= sector.cosHalfAngle) return true;
        // NaN for the apex itself.
        if (!(cosine >= 0f)) return false;
        return CollisionTest(circle, new LineSegment(sector.center, sector.center + sector.sideDir1 * sector.radius))
            || CollisionTest(circle, new LineSegment(sector.center, sector.center + sector.sideDir2 * sector.radius));
    }

    public static bool CollisionTest(Sector sector, Vector2 point)
    {
        var offset = point - sector.center;
        if (offset.LengthSquared > sector.radius * sector.radius) return false;
        var fullAngle = 2f * MathF.Acos(sector.cosHalfAngle);
        var dir = offset.Normalized;
        return fullAngle >= AngleBetween(sector.sideDir1, dir) && fullAngle >= AngleBetween(sector.sideDir2, dir);

        // Clamped, because rounding could exceed the domain of acos.
        static float AngleBetween(Vector2 a, Vector2 b) => MathF.Acos(Numbers.Clamp(Vector2.Dot(a, b), -1f, 1f));
    }

    public static Vector2 ClosestPointOnObb(Obb obb, Vector2 pt)
    {
        var offset = pt - obb.center;
        var across = new Vector2(-obb.axis.y, obb.axis.x);
        return obb.center
            + obb.axis * Numbers.Clamp(Vector2.Dot(offset, obb.axis), -obb.exterts.y, obb.exterts.y)
            + across * Numbers.Clamp(Vector2.Dot(offset, across), -obb.exterts.x, obb.exterts.x);
    }

    /// <summary>False if the circle's centre is behind the back of the box, such as behind the caster of a skill.</summary>
    public static bool CollisionTest(Obb obb, Circle circle) =>
        MathLib.GetDistanceSq(circle.center, ClosestPointOnObb(obb, circle.center)) <= circle.radius * circle.radius
        && Vector2.Dot(circle.center - obb.center, obb.axis) >= -obb.exterts.y;

    public static bool CollisionTest(Obb obb, Vector2 point)
    {
        var offset = point - obb.center;
        return MathF.Abs(Vector2.Dot(offset, obb.axis)) <= obb.exterts.y
            && MathF.Abs(Vector2.Dot(offset, new(-obb.axis.y, obb.axis.x))) <= obb.exterts.x;
    }

    public static bool IsPointOnSegment(Vector2 point, Vector2 start, Vector2 end)
    {
        Vector2 offset = point - start, whole = end - start;
        return Vector2.Dot(offset, whole) >= 0f
            && MathF.Abs(Vector2.Dot(offset, new(-whole.y, whole.x))) < OnSegmentTolerance
            && offset.LengthSquared <= whole.LengthSquared;
    }

    /// <summary>The points where the segment enters and leaves the circle, in this order. Null or empty if there are none.</summary>
    public static Vector2[]? Intersect_LineSegment_Circle(Circle circle, LineSegment line)
    {
        Vector2 start = line.start, end = line.end, whole = end - start;
        if (whole.LengthSquared <= float.Epsilon)
            return MathLib.GetDistanceSq(start, circle.center) < circle.radius * circle.radius ? [start] : null;

        var normal = new Vector2(-whole.y, whole.x).Normalized;
        var distance = Vector2.Dot(start - circle.center, normal);
        var foot = circle.center + normal * distance;
        if (MathF.Abs(distance) > circle.radius) return null;
        if (MathF.Abs(distance) == circle.radius) return Between(foot) ? [foot] : null;

        var halfChord = new Vector2(normal.y, -normal.x) * MathF.Sqrt(circle.radius * circle.radius - distance * distance);
        Vector2 entry = foot - halfChord, exit = foot + halfChord;
        return (Between(entry), Between(exit)) switch
        {
            (true, true) => [entry, exit],
            (true, false) => [entry],
            (false, true) => [exit],
            _ => [],
        };

        bool Between(Vector2 point) => Vector2.Dot(start - point, end - point) <= 0f;
    }

    /// <summary>The intersections of the circle and the infinite line through the two points, sorted by x (or y). Null if there are none.</summary>
    public static Vector2[]? Intersect_Line_Circle(Circle circle, LineSegment _line)
    {
        Vector2 center = circle.center, a = _line.start - center, b = _line.end - center;
        var radiusSquared = circle.radius * circle.radius;
        if (MathF.Abs(b.x - a.x) <= float.Epsilon)
        {
            var height = radiusSquared - a.x * a.x;
            var x = _line.start.x;
            return height < 0f ? null
                : height == 0f ? [new(x, center.y)]
                : [new(x, center.y - MathF.Sqrt(height)), new(x, center.y + MathF.Sqrt(height))];
        }

        // The line is y = slope * x + offset, relative to the centre.
        var slope = (b.y - a.y) / (b.x - a.x);
        var offset = a.y - a.x * slope;
        float square = slope * slope + 1f, linear = 2f * slope * offset;
        var discriminant = linear * linear - 4f * square * (offset * offset - radiusSquared);
        if (discriminant < 0f) return null;
        var root = MathF.Sqrt(discriminant);
        return discriminant == 0f ? [At(-linear / (2f * square))] : [At((-linear - root) / (2f * square)), At((-linear + root) / (2f * square))];

        Vector2 At(float x) => new(center.x + x, center.y + slope * x + offset);
    }
}
