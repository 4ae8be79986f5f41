/*
 * Tests a capsule, stored as a line between two cap centres and a radius, against rays and other
 * capsules. UpdateShape computes these in world space from the centre, radius and height, and
 * GetLine hands them out. A ray is tested against the side and both caps separately, and the
 * nearest hit wins. Two capsules overlap if their lines come closer than the sum of their radii.
 */
namespace Mirad.Engine;

/// <summary>A capsule along its object's y axis, for characters. Non-trigger capsules raise the events of triggers.</summary>
public sealed class CapsuleCollider : Collider
{
    private Vector3 _center, _from, _to;
    private float _radius = 0.5f, _height = 2f, _worldRadius;

    public Vector3 Center { get => _center; set { _center = value; MarkChanged(); } }

    public float Radius { get => _radius; set { _radius = value; MarkChanged(); } }

    /// <summary>Including both caps.</summary>
    public float Height { get => _height; set { _height = value; MarkChanged(); } }

    /// <summary>The capsule's axis between the centres of its caps, in world space.</summary>
    internal void GetLine(out Vector3 from, out Vector3 to, out float radius)
    {
        Update();
        (from, to, radius) = (_from, _to, _worldRadius);
    }

    private protected override Bounds UpdateShape(in Matrix4x4 world)
    {
        // A height of 2 and a radius of 0.5 put the cap centres 0.5 above and below the centre. If
        // the height is no more than twice the radius, both coincide and the capsule is a sphere.
        var half = MathF.Max(0f, _height * 0.5f - _radius);
        _from = world.MultiplyPoint(_center - Vector3.Up * half);
        _to = world.MultiplyPoint(_center + Vector3.Up * half);
        // A single scale for the radius keeps the caps round even if the object is scaled
        // unevenly.
        _worldRadius = _radius * LargestScale(world);
        var reach = Vector3.One * _worldRadius;
        return Bounds.FromMinMax(Vector3.Min(_from, _to) - reach, Vector3.Max(_from, _to) + reach);
    }

    private protected override bool CastShape(Ray ray, ref ShapeHit nearest)
    {
        // A ray that starts inside the capsule or on its surface doesn't hit it.
        if ((Segment.ClosestPoint(_from, _to, ray.Origin) - ray.Origin).LengthSquared <= _worldRadius * _worldRadius)
            return false;
        // Not short-circuited, because a cap can be nearer than a hit that was found before it.
        return CastSide(ray, ref nearest)
            | Segment.CastSphere(ray, _from, _worldRadius, ref nearest)
            | Segment.CastSphere(ray, _to, _worldRadius, ref nearest);
    }

    /// <summary>
    /// Treats the side as an endless cylinder, then rejects hits beyond the cap centres. Without
    /// their parts along the axis, the ray's direction and start leave a quadratic equation for the
    /// distance.
    /// </summary>
    private bool CastSide(Ray ray, ref ShapeHit nearest)
    {
        var axis = (_to - _from).Normalized;
        var start = ray.Origin - _from;
        var across = ray.Direction - axis * Vector3.Dot(ray.Direction, axis);
        var offset = start - axis * Vector3.Dot(start, axis);
        // For a ray aimed straight at the axis from 3 units away and a radius of 0.5, a is 1, b is
        // -3 and c is 8.75. The root term is then 0.25 and the distance 2.5.
        float a = across.LengthSquared, b = Vector3.Dot(across, offset), c = offset.LengthSquared - _worldRadius * _worldRadius;
        var root = b * b - a * c;
        // Either the ray is parallel to the axis, so that only a cap can be hit, or its line
        // misses the cylinder.
        if (a < 1e-12f || root < 0f) return false;
        // The smaller solution is where the ray enters.
        var distance = (-b - MathF.Sqrt(root)) / a;
        if (distance < 0f || distance > nearest.Distance) return false;
        var point = ray.GetPoint(distance);
        var height = Vector3.Dot(point - _from, axis);
        if (height < 0f || height > (_to - _from).Length) return false;
        nearest.Distance = distance;
        nearest.Normal = (point - (_from + axis * height)).Normalized;
        return true;
    }

    internal override bool Overlaps(Vector3 from, Vector3 to, float radius)
    {
        Update();
        // Alternating between the nearest points of the two lines converges to their closest points.
        var point = (_from + _to) * 0.5f;
        for (var i = 0; i < 8; i++) point = Segment.ClosestPoint(_from, _to, Segment.ClosestPoint(from, to, point));
        // Squares are compared to save a root, and capsules that just touch count as overlapping.
        var reach = radius + _worldRadius;
        return (Segment.ClosestPoint(from, to, point) - point).LengthSquared <= reach * reach;
    }
}
