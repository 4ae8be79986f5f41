namespace Mirad.Maths;

/// <summary>All points p with dot(Normal, p) + Distance = 0.</summary>
public struct Plane
{
    public Plane(Vector3 normal, Vector3 point)
    {
        Normal = normal.Normalized;
        Distance = -Vector3.Dot(Normal, point);
    }

    public Plane(Vector3 normal, float distance)
    {
        Normal = normal.Normalized;
        Distance = distance;
    }

    public Vector3 Normal { get; set; }
    public float Distance { get; set; }

    /// <summary>Positive on the side of the normal.</summary>
    public readonly float DistanceTo(Vector3 point) => Vector3.Dot(Normal, point) + Distance;

    /// <param name="distance">Along the ray; negative if the plane is behind it, 0 if they are parallel.</param>
    /// <returns>True if the ray hits the plane.</returns>
    public readonly bool Cast(Ray ray, out float distance)
    {
        var slope = Vector3.Dot(ray.Direction, Normal);
        distance = MathF.Abs(slope) < 1e-6f ? 0f : -DistanceTo(ray.Origin) / slope;
        return distance > 0f;
    }
}
