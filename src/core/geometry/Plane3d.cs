using Mirad.Maths;

namespace Math3d;

/// <summary>All points whose dot product with the normal, plus the distance, is 0.</summary>
public sealed class Plane3d
{
    public Vector3 normal;
    public float distance;

    public Plane3d() { }

    public Plane3d(Vector3 point1, Vector3 point2, Vector3 point3) => SetPlane(point1, point2, point3);

    public void SetPlane(Vector3 point1, Vector3 point2, Vector3 point3)
    {
        normal = Vector3.Cross(point2 - point1, point3 - point1).Normalized;
        RecalculateD(point1);
    }

    /// <summary>Moves the plane so that it contains the point.</summary>
    public void RecalculateD(Vector3 mpoint) => distance = -Vector3.Dot(mpoint, normal);

    /// <summary>Positive on the side of the normal.</summary>
    public float GetDistanceTo(Vector3 point) => Vector3.Dot(point, normal) + distance;
}
