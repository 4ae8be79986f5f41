namespace MapElement;

/// <summary>The box or sphere in which a map element detects characters.</summary>
public abstract class TriggerVolume(TriggerVolume.VolumeType type)
{
    public enum VolumeType { None = 0, Box = 1, Sphere = 2 }

    public VolumeType volumeType => type;

    /// <param name="range">The size of the volume.</param>
    public abstract bool Intersect(Vector3 point, out float range);

    public abstract bool Intersect(in Bounds bounds);

    public abstract Collider? GetCollider();
}
