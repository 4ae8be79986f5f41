/*
 * Holds the stateless geometry behind sphere casts and overlap tests.
 */
namespace Mirad.Engine;

/// <summary>Distance and intersection tests for line segments.</summary>
internal static class Segment
{
    public static Vector3 ClosestPoint(Vector3 from, Vector3 to, Vector3 point)
    {
        var offset = to - from;
        var squared = offset.LengthSquared;
        // A segment of almost no length counts as a point, which avoids dividing by zero.
        return squared < 1e-12f ? from : from + offset * Numbers.Clamp01(Vector3.Dot(point - from, offset) / squared);
    }

    /// <summary>Intersects a ray with a sphere; false if it starts inside.</summary>
    public static bool CastSphere(Ray ray, Vector3 center, float radius, ref ShapeHit nearest)
    {
        var offset = ray.Origin - center;
        var outside = offset.LengthSquared - radius * radius;
        // Needs a direction of length 1. From 5 units before a sphere of radius 1, outside is 24,
        // along -5 and root 1, so distance is 4.
        var along = Vector3.Dot(offset, ray.Direction);
        var root = along * along - outside;
        if (outside <= 0f || along > 0f || root < 0f) return false;
        var distance = -along - MathF.Sqrt(root);
        if (distance > nearest.Distance) return false;
        nearest.Distance = distance;
        nearest.Normal = (ray.GetPoint(distance) - center).Normalized;
        return true;
    }
}
