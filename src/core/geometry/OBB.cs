using Mirad.Maths;

namespace Math3d;

/// <summary>An oriented bounding box, such as for a body or a trigger volume.</summary>
public sealed class OBB
{
    private const int CornerCount = 8;

    private Vector3 m_center;

    // The input of Transform. It stays in local space, so that the box can be transformed again.
    private Vector4 m_centerV4;
    private Vector3 m_xAxis, m_yAxis, m_zAxis;
    private Vector3 m_extentX, m_extentY, m_extentZ;
    private Vector3 m_extents;

    /// <summary>A box of size 0 at the origin.</summary>
    public OBB() { }

    public OBB(Vector3 center, Vector3 size) => Set(center, size);

    public OBB(in Bounds bounds) => Set(bounds);

    public Vector3 center => m_center;

    /// <summary>Half the size along the box's axes.</summary>
    public Vector3 extents => m_extents;

    public Vector3 xAxis => m_xAxis;
    public Vector3 yAxis => m_yAxis;
    public Vector3 zAxis => m_zAxis;

    public void reset()
    {
        m_center = m_extents = m_xAxis = m_yAxis = m_zAxis = default;
        m_centerV4 = default;
        computeExtAxis();
    }

    public void Set(Vector3 center, Vector3 size)
    {
        m_center = center;
        m_centerV4 = new(center.x, center.y, center.z, 1f);
        m_extents = size * 0.5f;
        (m_xAxis, m_yAxis, m_zAxis) = (Vector3.Right, Vector3.Up, Vector3.Forward);
        computeExtAxis();
    }

    public void Set(in Bounds bounds) => Set(bounds.Center, bounds.Size);

    public void UpdateCenter(Vector3 center) => m_center = center;

    public void Copy(OBB obb)
    {
        m_center = obb.m_center;
        m_centerV4 = new(m_center.x, m_center.y, m_center.z, 1f);
        m_extents = obb.m_extents;
        (m_xAxis, m_yAxis, m_zAxis) = (obb.m_xAxis, obb.m_yAxis, obb.m_zAxis);
        (m_extentX, m_extentY, m_extentZ) = (obb.m_extentX, obb.m_extentY, obb.m_extentZ);
    }

    /// <summary>Transforms a box from an object's local space to world space.</summary>
    public void Transform(in Matrix4x4 mat)
    {
        var center = mat * m_centerV4;
        m_center = new(center.x, center.y, center.z);
        m_xAxis = mat.MultiplyVector(m_xAxis).Normalized;
        m_yAxis = mat.MultiplyVector(m_yAxis).Normalized;
        m_zAxis = mat.MultiplyVector(m_zAxis).Normalized;
        m_extents = Vector3.Scale(m_extents, new(
            new Vector3(mat.m00, mat.m10, mat.m20).Length,
            new Vector3(mat.m01, mat.m11, mat.m21).Length,
            new Vector3(mat.m02, mat.m12, mat.m22).Length));
        computeExtAxis();
    }

    public void GetCorners(List<Vector3> verts)
    {
        Span<Vector3> corners = stackalloc Vector3[CornerCount];
        GetCorners(corners);
        verts.Clear();
        verts.AddRange(corners);
    }

    /// <summary>Eight corners: four on the +z side, then four on the -z side.</summary>
    public void GetCorners(Span<Vector3> corners)
    {
        Vector3 c = m_center, x = m_extentX, y = m_extentY, z = m_extentZ;
        corners[0] = c - x + y + z;
        corners[1] = c - x - y + z;
        corners[2] = c + x - y + z;
        corners[3] = c + x + y + z;
        corners[4] = c + x + y - z;
        corners[5] = c + x - y - z;
        corners[6] = c - x - y - z;
        corners[7] = c - x + y - z;
    }

    /// <summary>The direction of the edges along x, y or z; zero if they have no length.</summary>
    public Vector3 GetEdgeDirection(int index) => index switch
    {
        0 => m_extentX.Normalized,
        1 => m_extentY.Normalized,
        2 => m_extentZ.Normalized,
        _ => Vector3.Zero,
    };

    /// <summary>The face normals z, x and -y; zero if the face has no area.</summary>
    public Vector3 GetFaceDirection(int index) => index switch
    {
        0 => Across(m_extentX, m_extentY),
        1 => Across(m_extentY, m_extentZ),
        2 => -Across(m_extentZ, m_extentX),
        _ => Vector3.Zero,
    };

    public float ProjectPoint(Vector3 point, Vector3 axis) => Vector3.Dot(axis, point);

    /// <summary>Projects a box onto an axis.</summary>
    public void GetInterval(OBB box, Vector3 axis, out float min, out float max)
    {
        var middle = Vector3.Dot(axis, box.m_center);
        var reach = MathF.Abs(Vector3.Dot(axis, box.m_extentX)) + MathF.Abs(Vector3.Dot(axis, box.m_extentY))
            + MathF.Abs(Vector3.Dot(axis, box.m_extentZ));
        (min, max) = (middle - reach, middle + reach);
    }

    /// <summary>Separating axis test over the face normals and the cross products of the edges.</summary>
    public bool Intersects(OBB box)
    {
        for (var i = 0; i < 3; i++)
            if (AreApartOn(GetFaceDirection(i), box) || AreApartOn(box.GetFaceDirection(i), box)) return false;
        for (var i = 0; i < 3; i++)
            for (var j = 0; j < 3; j++)
                if (AreApartOn(Vector3.Cross(GetEdgeDirection(i), box.GetEdgeDirection(j)), box)) return false;
        return true;
    }

    /// <summary>The covariance matrix of the points, in the upper left 3 x 3.</summary>
    public static Matrix4x4 GetConvarianceMatrix(IReadOnlyList<Vector3> vertPos)
    {
        Vector3 sum = default, squares = default, products = default;
        foreach (var p in vertPos)
        {
            sum += p;
            squares += Vector3.Scale(p, p);
            products += new Vector3(p.x * p.y, p.x * p.z, p.y * p.z);
        }
        float n = vertPos.Count;
        var xy = (products.x - sum.x * sum.y / n) / n;
        var xz = (products.y - sum.x * sum.z / n) / n;
        var yz = (products.z - sum.y * sum.z / n) / n;
        return new()
        {
            m00 = (squares.x - sum.x * sum.x / n) / n, m01 = xy, m02 = xz,
            m10 = xy, m11 = (squares.y - sum.y * sum.y / n) / n, m12 = yz,
            m20 = xz, m21 = yz, m22 = (squares.z - sum.z * sum.z / n) / n,
        };
    }

    /// <summary>z for 2, y for 1, else x.</summary>
    public static float GetElement(Vector3 point, int index) => index switch { 2 => point.z, 1 => point.y, _ => point.x };

    public static void CopyVector3d(Vector3 from, out Vector3 to) => to = from;

    public void computeExtAxis()
    {
        m_extentX = m_xAxis * m_extents.x;
        m_extentY = m_yAxis * m_extents.y;
        m_extentZ = m_zAxis * m_extents.z;
    }

    private static Vector3 Across(Vector3 a, Vector3 b) => Vector3.Cross(a * 2f, b * 2f).Normalized;

    private bool AreApartOn(Vector3 axis, OBB box)
    {
        GetInterval(this, axis, out var minA, out var maxA);
        GetInterval(box, axis, out var minB, out var maxB);
        return maxA < minB || maxB < minA;
    }
}
