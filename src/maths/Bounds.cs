/*
 * Stores a box as its centre and half-size, from which Size, Min and Max are computed on each
 * read. Overlap and containment tests thus become one comparison of absolute offsets per axis. The
 * ray test works on Min and Max instead, and Transformed builds a new box around the turned one.
 */
namespace Mirad.Maths;

/// <summary>An axis-aligned bounding box.</summary>
public struct Bounds : IEquatable<Bounds>
{
    public Bounds(Vector3 center, Vector3 size)
    {
        Center = center;
        Extents = size * 0.5f;
    }

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    public Vector3 Center { get; set; }

    /// <summary>Half the size.</summary>
    public Vector3 Extents { get; set; }

    /// <summary>
    /// Setting the size keeps Center, so the box grows or shrinks on both sides.
    /// </summary>
    public Vector3 Size { readonly get => Extents * 2f; set => Extents = value * 0.5f; }
    public readonly Vector3 Min => Center - Extents;
    public readonly Vector3 Max => Center + Extents;

    /// <summary>
    /// Points on a face count as inside; a negative extent contains nothing.
    /// </summary>
    public readonly bool Contains(Vector3 point)
    {
        var offset = point - Center;
        return MathF.Abs(offset.x) <= Extents.x && MathF.Abs(offset.y) <= Extents.y && MathF.Abs(offset.z) <= Extents.z;
    }

    /// <summary>
    /// Boxes overlap when their centres are no further apart on each axis than the two half-sizes
    /// together, so touching boxes count.
    /// </summary>
    public readonly bool Intersects(Bounds other)
    {
        var offset = other.Center - Center;
        var reach = Extents + other.Extents;
        return MathF.Abs(offset.x) <= reach.x && MathF.Abs(offset.y) <= reach.y && MathF.Abs(offset.z) <= reach.z;
    }

    public readonly bool IntersectRay(Ray ray) => IntersectRay(ray, out _);

    /// <param name="distance">Along the ray; 0 if it starts inside.</param>
    public readonly bool IntersectRay(Ray ray, out float distance)
    {
        // The ray is inside the box between near and far, which each axis narrows. Starting near
        // at 0 rejects boxes behind the origin: planes at -4 and -2 make far -2, below near.
        float near = 0f, far = float.PositiveInfinity;
        distance = 0f;
        Vector3 min = Min, max = Max;
        for (var axis = 0; axis < 3; axis++)
        {
            var direction = ray.Direction[axis];
            // A ray almost parallel to this pair of planes would divide by about zero; it can only
            // hit if its origin lies between them.
            if (MathF.Abs(direction) < 1e-12f)
            {
                if (ray.Origin[axis] < min[axis] || ray.Origin[axis] > max[axis]) return false;
                continue;
            }
            var a = (min[axis] - ray.Origin[axis]) / direction;
            var b = (max[axis] - ray.Origin[axis]) / direction;
            // A negative direction meets the max plane first, so a and b are sorted here.
            near = MathF.Max(near, MathF.Min(a, b));
            far = MathF.Min(far, MathF.Max(a, b));
            if (near > far) return false;
        }
        // Counted in lengths of ray.Direction; on a miss distance stays 0.
        distance = near;
        return true;
    }

    /// <summary>The axis-aligned bounds of the transformed box.</summary>
    public readonly Bounds Transformed(in Matrix4x4 matrix)
    {
        // Absolute values keep the terms from cancelling. A box with extents of 1 turned 45° about
        // z needs 0.707 + 0.707 = 1.414 in x, where signed terms could give 0.
        var e = Extents;
        var extents = new Vector3(
            MathF.Abs(matrix.m00) * e.x + MathF.Abs(matrix.m01) * e.y + MathF.Abs(matrix.m02) * e.z,
            MathF.Abs(matrix.m10) * e.x + MathF.Abs(matrix.m11) * e.y + MathF.Abs(matrix.m12) * e.z,
            MathF.Abs(matrix.m20) * e.x + MathF.Abs(matrix.m21) * e.y + MathF.Abs(matrix.m22) * e.z);
        return new Bounds { Center = matrix.MultiplyPoint(Center), Extents = extents };
    }

    public static bool operator ==(Bounds a, Bounds b) => a.Center == b.Center && a.Extents == b.Extents;
    public static bool operator !=(Bounds a, Bounds b) => !(a == b);

    /// <summary>
    /// Rests on Vector3.Equals, whereas the operator above uses Vector3's ==.
    /// </summary>
    public readonly bool Equals(Bounds other) => Center.Equals(other.Center) && Extents.Equals(other.Extents);
    public override readonly bool Equals(object? obj) => obj is Bounds other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(Center, Extents);
    public override readonly string ToString() => $"(centre {Center}, size {Size})";
}
