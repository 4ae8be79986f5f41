using Mirad;
using Mirad.Maths;

namespace Math3d;

/// <summary>A camera's view volume, bounded by six planes whose normals point outwards.</summary>
public sealed class ViewFrustum
{
    public const int FAR_PLANE = 0;
    public const int NEAR_PLANE = 1;
    public const int LEFT_PLANE = 2;
    public const int RIGHT_PLANE = 3;
    public const int BOTTOM_PLANE = 4;
    public const int TOP_PLANE = 5;
    public const int PLANE_COUNT = 6;

    /// <summary>Only stored for callers.</summary>
    public Vector3 cameraPosition;

    public readonly Plane3d[] Planes = [new(), new(), new(), new(), new(), new()];

    public ViewFrustum() { }

    public ViewFrustum(in Matrix4x4 mat, bool isOrthogonal) => SetFrom(mat, isOrthogonal);

    /// <summary>Extracts the planes from projection * view. Works for both kinds of projection.</summary>
    public void SetFrom(in Matrix4x4 mat, bool isOrthogonal)
    {
        Vector4 row0 = mat.GetRow(0), row1 = mat.GetRow(1), row2 = mat.GetRow(2), row3 = mat.GetRow(3);
        Set(FAR_PLANE, row3 - row2);
        Set(NEAR_PLANE, row3 + row2);
        Set(LEFT_PLANE, row3 + row0);
        Set(RIGHT_PLANE, row3 - row0);
        Set(BOTTOM_PLANE, row3 + row1);
        Set(TOP_PLANE, row3 - row1);
    }

    /// <summary>False if the box is completely outside of one plane. A box near a corner may count as visible although it isn't.</summary>
    public bool IntersectsWithoutBoxTest(AABB bbox) => Intersects(bbox.min, bbox.max);

    /// <inheritdoc cref="IntersectsWithoutBoxTest(AABB)"/>
    public bool IntersectsWithoutBoxTest(in Bounds bound) => Intersects(bound.Min, bound.Max);

    public bool TestPlane(int i, AABB bbox) => TestPlane(i, bbox.min, bbox.max);

    public bool TestPlane(int i, in Bounds bound) => TestPlane(i, bound.Min, bound.Max);

    private bool Intersects(Vector3 min, Vector3 max)
    {
        for (var i = 0; i < PLANE_COUNT; i++)
            if (!TestPlane(i, min, max)) return false;
        return true;
    }

    private bool TestPlane(int i, Vector3 min, Vector3 max)
    {
        var normal = Planes[i].normal;
        var innermost = new Vector3(normal.x >= 0f ? min.x : max.x, normal.y >= 0f ? min.y : max.y, normal.z >= 0f ? min.z : max.z);
        return !(Planes[i].GetDistanceTo(innermost) > 0f);
    }

    private void Set(int i, Vector4 plane)
    {
        var normal = new Vector3(plane.x, plane.y, plane.z);
        var squared = normal.LengthSquared;
        var scale = squared > 0f ? -MathLib.InvSqrt(squared) : 1f;
        Planes[i].normal = normal * scale;
        Planes[i].distance = plane.w * scale;
    }
}
