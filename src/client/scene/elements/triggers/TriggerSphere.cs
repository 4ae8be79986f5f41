/*
 * Tests a point by its squared distance and a box by an estimate of how far it reaches towards the
 * sphere; without a collider both tests fail.
 */
namespace MapElement;

/// <summary>Tested around the object's position; the collider's own centre is ignored.</summary>
public sealed class TriggerSphere(SphereCollider collider) : TriggerVolume(VolumeType.Sphere)
{
    public Vector3 center => collider.Center;
    public float radius => collider.Radius;

    public override bool Intersect(Vector3 point, out float range)
    {
        range = 0;
        if (collider == null) return false;
        range = radius;
        // Comparing squares saves a root: with radius 5, a point 3 and 4 away on two axes gives 25
        // <= 25 and is inside.
        return (point - collider.Transform.Position).LengthSquared <= radius * radius;
    }

    /// <summary>Only an approximation.</summary>
    public override bool Intersect(in Bounds other)
    {
        if (collider == null) return false;
        var apart = center - other.Center;
        var way = apart.Normalized;
        var longest = MathF.Max(way.x, MathF.Max(way.y, way.z));
        return apart.Length <= radius + Vector3.Scale(way / longest, other.Extents * 0.5f).Length;
    }

    public override Collider? GetCollider() => collider;
}
