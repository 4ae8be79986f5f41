namespace MapElement;

/// <summary>The box or ball in which a map element notices somebody.</summary>
public abstract class TriggerVolume(TriggerVolume.VolumeType type)
{
    public enum VolumeType { None = 0, Box = 1, Sphere = 2 }

    public VolumeType volumeType => type;

    /// <param name="range">How far the volume reaches.</param>
    public abstract bool Intersect(Vector3 point, out float range);

    public abstract bool Intersect(in Bounds bounds);

    public abstract Collider? GetCollider();
}

/// <summary>Tested as it lies along the axes of the world, whichever way it is turned.</summary>
public sealed class TriggerBox(BoxCollider collider) : TriggerVolume(VolumeType.Box)
{
    public Bounds bounds => collider == null ? default : collider.Bounds;

    public override bool Intersect(Vector3 point, out float range)
    {
        var box = bounds;
        range = MathF.Max(box.Size.x, box.Size.z);
        return box.Contains(point);
    }

    public override bool Intersect(in Bounds other) => bounds.Intersects(other);

    public override Collider? GetCollider() => collider;
}

/// <summary>Tested around the place of its object; the collider's own centre doesn't count.</summary>
public sealed class TriggerSphere(SphereCollider collider) : TriggerVolume(VolumeType.Sphere)
{
    public Vector3 center => collider.Center;
    public float radius => collider.Radius;

    public override bool Intersect(Vector3 point, out float range)
    {
        range = 0;
        if (collider == null) return false;
        range = radius;
        return (point - collider.Transform.Position).LengthSquared <= radius * radius;
    }

    /// <summary>An estimate.</summary>
    public override bool Intersect(in Bounds other)
    {
        if (collider == null) return false;
        var apart = center - other.Center;
        var way = apart.Normalized;
        float longest = MathF.Max(way.x, MathF.Max(way.y, way.z));
        return apart.Length <= radius + Vector3.Scale(way / longest, other.Extents * 0.5f).Length;
    }

    public override Collider? GetCollider() => collider;
}
