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

    /// <summary>Positive on the side that the normal points to.</summary>
    public readonly float DistanceTo(Vector3 point) => Vector3.Dot(Normal, point) + Distance;

    /// <param name="distance">Along the ray; negative when the plane lies behind it, 0 when the ray runs beside it.</param>
    /// <returns>Whether the ray meets the plane ahead.</returns>
    public readonly bool Cast(Ray ray, out float distance)
    {
        var slope = Vector3.Dot(ray.Direction, Normal);
        distance = MathF.Abs(slope) < 1e-6f ? 0f : -DistanceTo(ray.Origin) / slope;
        return distance > 0f;
    }
}
