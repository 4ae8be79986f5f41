/*
 * Tests a box, which may be rotated and scaled with its object, against rays and capsules.
 * UpdateShape caches the inverse of the world matrix, and both tests use it to work in the
 * object's space, where the box is aligned with the axes. Changing the centre or size marks the
 * collider as changed.
 */
namespace Mirad.Engine;

public sealed class BoxCollider : Collider
{
    private Vector3 _center, _size = Vector3.One;
    private Matrix4x4 _toLocal;

    public Vector3 Center { get => _center; set { _center = value; MarkChanged(); } }

    public Vector3 Size { get => _size; set { _size = value; MarkChanged(); } }

    private protected override Bounds UpdateShape(in Matrix4x4 world)
    {
        // Doesn't contain the centre, so the tests subtract it after transforming a point.
        _toLocal = world.Inverse;
        return new Bounds(_center, _size).Transformed(world);
    }

    /// <summary>
    /// Intersects the ray with the three pairs of parallel faces. It is inside the box between the
    /// last entry and the first exit.
    /// </summary>
    private protected override bool CastShape(Ray ray, ref ShapeHit nearest)
    {
        // The transformed direction isn't normalised, so distances stay those of world space.
        var origin = _toLocal.MultiplyPoint(ray.Origin) - _center;
        var direction = _toLocal.MultiplyVector(ray.Direction);
        var half = _size * 0.5f;
        var (enter, leave, side) = (float.NegativeInfinity, float.PositiveInfinity, 0);
        for (var axis = 0; axis < 3; axis++)
        {
            // The ray runs parallel to these faces: it misses if it starts outside them, otherwise
            // they don't limit it. This also avoids dividing by zero.
            if (MathF.Abs(direction[axis]) < 1e-12f)
            {
                if (MathF.Abs(origin[axis]) > half[axis]) return false;
                continue;
            }
            // With a half size of 1, an origin of -5 and a direction of 1, the distances are 4 and
            // 6.
            var a = (-half[axis] - origin[axis]) / direction[axis];
            var b = (half[axis] - origin[axis]) / direction[axis];
            if (MathF.Min(a, b) > enter) (enter, side) = (MathF.Min(a, b), axis);
            leave = MathF.Min(leave, MathF.Max(a, b));
        }
        // A negative entry means that the ray starts inside the box or has passed it; neither is a
        // hit.
        if (enter > leave || enter < 0f || enter > nearest.Distance) return false;
        var normal = Vector3.Zero;
        // The face that is hit looks against the ray: moving towards positive x gives a normal of
        // -1 on x.
        normal[side] = -MathF.Sign(direction[side]);
        nearest.Distance = enter;
        // The transposed inverse keeps the normal perpendicular to its face under uneven scaling.
        nearest.Normal = _toLocal.Transposed.MultiplyVector(normal).Normalized;
        return true;
    }

    internal override bool Overlaps(Vector3 from, Vector3 to, float radius)
    {
        Update();
        ref readonly var world = ref Transform.WorldMatrix;
        var half = _size * 0.5f;
        var point = (from + to) * 0.5f;
        var reach = radius * radius;
        // Alternating between the nearest point of the box and of the line converges to their closest points.
        for (var i = 0; i < 16; i++)
        {
            var local = _toLocal.MultiplyPoint(point) - _center;
            // Clamped in the object's space but compared in world space, because the radius is in
            // world units.
            var inBox = world.MultiplyPoint(_center + Vector3.Min(Vector3.Max(local, -half), half));
            if ((inBox - point).LengthSquared <= reach) return true;
            var next = Segment.ClosestPoint(from, to, inBox);
            // The point has stopped moving while still out of reach, so more rounds wouldn't
            // change the result.
            if ((next - point).LengthSquared < 1e-10f) return false;
            point = next;
        }
        return false;
    }
}
