/*
 * Builds rotation, scale and translation matrices from quaternions and vectors, and applies them
 * to points. Vectors are columns: the images of the axes stand in the matrix columns and the
 * translation in m03, m13 and m23. ToMatrix3 does the quaternion arithmetic, ToMatrix4 widens its
 * result, and the CreateFromSRT overloads add scale and translation to that.
 */
using Mirad.Maths;

namespace Mirad;

public static partial class MathLib
{
    /// <summary>Indexed by row and column, as <see cref="Matrix4x4"/>.</summary>
    public struct Matrix3x3
    {
        public float m00, m01, m02, m10, m11, m12, m20, m21, m22;
    }

    /// <summary>The rotation matrix of a normalised quaternion.</summary>
    public static void ToMatrix3(out Matrix3x3 o, in Quaternion q)
    {
        // A quarter turn around z, with z = w = 0.7071, gives m00 = 0, m01 = -1 and m10 = 1, so x
        // turns into y.
        o.m00 = 1f - 2f * (q.y * q.y + q.z * q.z);
        o.m01 = 2f * (q.x * q.y - q.w * q.z);
        o.m02 = 2f * (q.x * q.z + q.w * q.y);
        o.m10 = 2f * (q.x * q.y + q.w * q.z);
        o.m11 = 1f - 2f * (q.x * q.x + q.z * q.z);
        o.m12 = 2f * (q.y * q.z - q.w * q.x);
        o.m20 = 2f * (q.x * q.z - q.w * q.y);
        o.m21 = 2f * (q.y * q.z + q.w * q.x);
        o.m22 = 1f - 2f * (q.x * q.x + q.y * q.y);
    }

    public static void ToMatrix4(out Matrix4x4 o, in Quaternion q)
    {
        ToMatrix3(out var r, q);
        o = new()
        {
            m00 = r.m00, m01 = r.m01, m02 = r.m02,
            m10 = r.m10, m11 = r.m11, m12 = r.m12,
            m20 = r.m20, m21 = r.m21, m22 = r.m22,
            m33 = 1f,
        };
    }

    /// <summary>
    /// The product m1 * m2 applies m2 to a vector first. The result is complete before it is
    /// assigned, so o may be the same variable as m1 or m2.
    /// </summary>
    public static void Mul(out Matrix3x3 o, in Matrix3x3 m1, in Matrix3x3 m2) => o = new()
    {
        m00 = m1.m00 * m2.m00 + m1.m01 * m2.m10 + m1.m02 * m2.m20,
        m01 = m1.m00 * m2.m01 + m1.m01 * m2.m11 + m1.m02 * m2.m21,
        m02 = m1.m00 * m2.m02 + m1.m01 * m2.m12 + m1.m02 * m2.m22,
        m10 = m1.m10 * m2.m00 + m1.m11 * m2.m10 + m1.m12 * m2.m20,
        m11 = m1.m10 * m2.m01 + m1.m11 * m2.m11 + m1.m12 * m2.m21,
        m12 = m1.m10 * m2.m02 + m1.m11 * m2.m12 + m1.m12 * m2.m22,
        m20 = m1.m20 * m2.m00 + m1.m21 * m2.m10 + m1.m22 * m2.m20,
        m21 = m1.m20 * m2.m01 + m1.m21 * m2.m11 + m1.m22 * m2.m21,
        m22 = m1.m20 * m2.m02 + m1.m21 * m2.m12 + m1.m22 * m2.m22,
    };

    public static void Mul(out Matrix4x4 o, in Matrix4x4 m1, in Matrix4x4 m2) => o = m1 * m2;

    /// <summary>
    /// Translation comes last, so the offset is neither scaled nor rotated.
    /// </summary>
    public static void CreateFromSRT(out Matrix4x4 rotM, in Vector3 scale, in Quaternion rot, in Vector3 trans)
    {
        CreateFromSRT(out rotM, scale, rot);
        Move(ref rotM, trans);
    }

    public static void CreateFromSRT(out Matrix4x4 rotM, in Quaternion rot, in Vector3 trans)
    {
        ToMatrix4(out rotM, rot);
        Move(ref rotM, trans);
    }

    /// <summary>
    /// Scaling whole columns applies the scale along the unrotated axes, before the rotation;
    /// scaling rows would stretch the rotated result instead. With scale (2, 1, 1) and a quarter
    /// turn around z, (1, 0, 0) becomes (0, 2, 0).
    /// </summary>
    public static void CreateFromSRT(out Matrix4x4 rotM, in Vector3 scale, in Quaternion rot)
    {
        ToMatrix4(out rotM, rot);
        (rotM.m00, rotM.m10, rotM.m20) = (rotM.m00 * scale.x, rotM.m10 * scale.x, rotM.m20 * scale.x);
        (rotM.m01, rotM.m11, rotM.m21) = (rotM.m01 * scale.y, rotM.m11 * scale.y, rotM.m21 * scale.y);
        (rotM.m02, rotM.m12, rotM.m22) = (rotM.m02 * scale.z, rotM.m12 * scale.z, rotM.m22 * scale.z);
    }

    public static void TransformCoord(out Vector3 o, in Matrix4x4 mat, in Vector3 p) => o = mat.MultiplyPoint(p);

    public static Vector3 TransformCoord(in Matrix4x4 mat, in Vector3 p) => mat.MultiplyPoint(p);

    /// <summary>Treats the point's z as 0.</summary>
    public static Vector3 TransformCoordXY(in Matrix4x4 mat, in Vector3 p) => mat.MultiplyPoint(new(p.x, p.y, 0f));

    /// <summary>
    /// Adds to the translation already in the matrix; the callers pass one fresh from ToMatrix4,
    /// which sets none, so the offset becomes the whole translation.
    /// </summary>
    private static void Move(ref Matrix4x4 matrix, in Vector3 offset)
    {
        matrix.m03 += offset.x;
        matrix.m13 += offset.y;
        matrix.m23 += offset.z;
    }
}
