/*
 * Builds, combines, inverts and applies 4x4 transforms. The sixteen fields are also read as one
 * run of floats: the indexers, AsSpan and the vectorized products reach them by reference from
 * m00, so they all depend on the field order. Trs builds a local transform, and its overload with
 * a parent multiplies in the same step. Both that overload and the matrix product form each result
 * column as a weighted sum of the left matrix's columns, through Mix. Inverse combines the 2x2
 * determinants from Minors and LowerMinors.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Mirad.Maths;

/// <summary>
/// Multiplies column vectors: a * b applies b first, and the translation is in m03, m13, m23. Stored in column-major order,
/// as OpenGL expects.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Matrix4x4 : IEquatable<Matrix4x4>
{
    /// <summary>
    /// Each line is one column, and the order is the memory layout: the indexers, AsSpan and the
    /// Vector128 code would read wrong elements if a field moved.
    /// </summary>
    public float m00, m10, m20, m30;
    public float m01, m11, m21, m31;
    public float m02, m12, m22, m32;
    public float m03, m13, m23, m33;

    public static Matrix4x4 Identity => new() { m00 = 1f, m11 = 1f, m22 = 1f, m33 = 1f };
    public static Matrix4x4 Zero => default;

    public Matrix4x4(Vector4 column0, Vector4 column1, Vector4 column2, Vector4 column3)
    {
        (m00, m10, m20, m30) = (column0.x, column0.y, column0.z, column0.w);
        (m01, m11, m21, m31) = (column1.x, column1.y, column1.z, column1.w);
        (m02, m12, m22, m32) = (column2.x, column2.y, column2.z, column2.w);
        (m03, m13, m23, m33) = (column3.x, column3.y, column3.z, column3.w);
    }

    /// <summary>
    /// Counts down the columns: 1 is m10, 4 is m01 and 12 is m03.
    /// </summary>
    public float this[int index]
    {
        readonly get
        {
            // Has to come first, since Unsafe.Add does no bounds check of its own.
            Check(index);
            return Unsafe.Add(ref Unsafe.AsRef(in m00), index);
        }
        set
        {
            Check(index);
            Unsafe.Add(ref m00, index) = value;
        }
    }

    public float this[int row, int column]
    {
        // Row 1, column 3 is index 1 + 4 * 3 = 13, which is m13.
        readonly get => this[row + 4 * column];
        set => this[row + 4 * column] = value;
    }

    private static void Check(int index)
    {
        // As a uint, a negative index becomes a huge number, so one comparison covers both ends.
        if ((uint)index > 15)
            throw new ArgumentOutOfRangeException(nameof(index), index, "A matrix has the elements 0 to 15.");
    }

    public readonly Vector4 GetColumn(int column) => new(this[0, column], this[1, column], this[2, column], this[3, column]);
    public readonly Vector4 GetRow(int row) => new(this[row, 0], this[row, 1], this[row, 2], this[row, 3]);

    public void SetRow(int row, Vector4 value)
    {
        for (var column = 0; column < 4; column++) this[row, column] = value[column];
    }

    public static Matrix4x4 Translate(Vector3 offset) => Identity with { m03 = offset.x, m13 = offset.y, m23 = offset.z };
    public static Matrix4x4 Scale(Vector3 scale) => new() { m00 = scale.x, m11 = scale.y, m22 = scale.z, m33 = 1f };
    public static Matrix4x4 Rotate(Quaternion rotation) => Trs(Vector3.Zero, rotation, Vector3.One);

    /// <summary>Scales, then rotates, then translates.</summary>
    public static Matrix4x4 Trs(Vector3 position, Quaternion q, Vector3 scale)
    {
        // These products already contain the factor 2, and the formulas expect a quaternion of
        // length 1. For 90 degrees around z, z and w are both about 0.7071, so zz and wz are 1:
        // the first column becomes 0, 1, 0 and the second -1, 0, 0, which turns x into y.
        float x2 = q.x + q.x, y2 = q.y + q.y, z2 = q.z + q.z;
        float xx = q.x * x2, yy = q.y * y2, zz = q.z * z2, xy = q.x * y2, xz = q.x * z2, yz = q.y * z2, wx = q.w * x2, wy = q.w * y2, wz = q.w * z2;
        // Leaves the memory uninitialized, so each of the sixteen fields has to be assigned below.
        Unsafe.SkipInit(out Matrix4x4 m);
        // Scaling comes first, so each scale component multiplies a whole column of the rotation.
        m.m00 = (1f - (yy + zz)) * scale.x;
        m.m10 = (xy + wz) * scale.x;
        m.m20 = (xz - wy) * scale.x;
        m.m30 = 0f;
        m.m01 = (xy - wz) * scale.y;
        m.m11 = (1f - (xx + zz)) * scale.y;
        m.m21 = (yz + wx) * scale.y;
        m.m31 = 0f;
        m.m02 = (xz + wy) * scale.z;
        m.m12 = (yz - wx) * scale.z;
        m.m22 = (1f - (xx + yy)) * scale.z;
        m.m32 = 0f;
        m.m03 = position.x;
        m.m13 = position.y;
        m.m23 = position.z;
        m.m33 = 1f;
        return m;
    }

    /// <summary>Computes parent * Trs(…) in one step. The parent's last row has to be 0 0 0 1.</summary>
    public static void Trs(in Matrix4x4 parent, Vector3 position, Quaternion q, Vector3 scale, out Matrix4x4 result)
    {
        float x2 = q.x + q.x, y2 = q.y + q.y, z2 = q.z + q.z;
        float xx = q.x * x2, yy = q.y * y2, zz = q.z * z2, xy = q.x * y2, xz = q.x * z2, yz = q.y * z2, wx = q.w * x2, wy = q.w * y2, wz = q.w * z2;
        // Treats the sixteen floats as four vectors, one for each column.
        ref var columns = ref Unsafe.As<float, Vector128<float>>(ref Unsafe.AsRef(in parent.m00));
        // All four columns are copied before the result is written, so the parent and the result
        // may be the same variable.
        var x = columns;
        var y = Unsafe.Add(ref columns, 1);
        var z = Unsafe.Add(ref columns, 2);
        var w = Unsafe.Add(ref columns, 3);
        Unsafe.SkipInit(out result);
        ref var made = ref Unsafe.As<float, Vector128<float>>(ref result.m00);
        // The weights are the first column of the rotation, as in the other Trs. Its fourth
        // element is 0, so the parent's translation in w takes no part.
        made = Mix(x, 1f - (yy + zz), y, xy + wz, z * (xz - wy)) * scale.x;
        Unsafe.Add(ref made, 1) = Mix(x, xy - wz, y, 1f - (xx + zz), z * (yz + wx)) * scale.y;
        Unsafe.Add(ref made, 2) = Mix(x, xz + wy, y, yz - wx, z * (1f - (xx + yy))) * scale.z;
        // The local translation column ends in 1, so here w is added in full.
        Unsafe.Add(ref made, 3) = Mix(x, position.x, y, position.y, Vector128.MultiplyAddEstimate(z, Vector128.Create(position.z), w));
    }

    /// <summary>
    /// Computes a * partOfA + b * partOfB + rest. The estimate may or may not fuse the
    /// multiplication and addition, depending on the processor, so the last bits can differ between
    /// machines.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector128<float> Mix(Vector128<float> a, float partOfA, Vector128<float> b, float partOfB, Vector128<float> rest) =>
        Vector128.MultiplyAddEstimate(a, Vector128.Create(partOfA), Vector128.MultiplyAddEstimate(b, Vector128.Create(partOfB), rest));

    /// <summary>Camera space looks along -z, clip depth is from -w to w.</summary>
    /// <param name="fieldOfView">Vertical, in degrees.</param>
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        // The cotangent of half the angle: 1 for 90 degrees. With near 1 and far 3, m22 is -2 and
        // m23 is -3, so z = -1 gives -1 / 1 = -1 and z = -3 gives 3 / 3 = 1 after the division by
        // w, which m32 sets to -z.
        var top = 1f / MathF.Tan(fieldOfView * 0.5f * Numbers.DegreesToRadians);
        return new()
        {
            m00 = top / aspect,
            m11 = top,
            m22 = -(far + near) / (far - near),
            m23 = -2f * far * near / (far - near),
            m32 = -1f,
        };
    }

    /// <inheritdoc cref="Perspective"/>
    public static Matrix4x4 Orthographic(float left, float right, float bottom, float top, float near, float far) => new()
    {
        m00 = 2f / (right - left),
        m11 = 2f / (top - bottom),
        m22 = -2f / (far - near),
        m03 = -(right + left) / (right - left),
        m13 = -(top + bottom) / (top - bottom),
        m23 = -(far + near) / (far - near),
        m33 = 1f,
    };

    /// <summary>
    /// The constructor takes columns, so passing rows swaps the two.
    /// </summary>
    public readonly Matrix4x4 Transposed => new(GetRow(0), GetRow(1), GetRow(2), GetRow(3));

    /// <summary>
    /// The 2x2 determinants of the upper two rows, for the column pairs 01, 02, 03, 12, 13 and 23
    /// in this order. Inverse relies on LowerMinors using the same order.
    /// </summary>
    private readonly (float a, float b, float c, float d, float e, float f) Minors() => (
        m00 * m11 - m10 * m01, m00 * m12 - m10 * m02, m00 * m13 - m10 * m03,
        m01 * m12 - m11 * m02, m01 * m13 - m11 * m03, m02 * m13 - m12 * m03);

    /// <summary>
    /// The same column pairs, taken from the lower two rows.
    /// </summary>
    private readonly (float a, float b, float c, float d, float e, float f) LowerMinors() => (
        m20 * m31 - m30 * m21, m20 * m32 - m30 * m22, m20 * m33 - m30 * m23,
        m21 * m32 - m31 * m22, m21 * m33 - m31 * m23, m22 * m33 - m32 * m23);

    /// <summary>All zero if the matrix isn't invertible.</summary>
    public readonly Matrix4x4 Inverse
    {
        get
        {
            var (s, c) = (Minors(), LowerMinors());
            // Multiplies each upper determinant by the lower one of the two remaining columns, so
            // a (01) goes with f (23), with alternating signs for the column order.
            var determinant = s.a * c.f - s.b * c.e + s.c * c.d + s.d * c.c - s.e * c.b + s.f * c.a;
            // The comparison is exact on purpose of scale: a uniform scale of 0.001 has a
            // determinant of about 1e-9 and is still inverted. The second test catches overflow
            // and NaN.
            if (determinant == 0f || !float.IsFinite(determinant)) return Zero;
            var i = 1f / determinant;
            // Each element is a cofactor, transposed and divided by the determinant. For a uniform
            // scale of 2, c.f is 2 and the determinant 8, so m00 is 2 * 2 / 8 = 0.5.
            return new()
            {
                m00 = (m11 * c.f - m12 * c.e + m13 * c.d) * i,
                m01 = (-m01 * c.f + m02 * c.e - m03 * c.d) * i,
                m02 = (m31 * s.f - m32 * s.e + m33 * s.d) * i,
                m03 = (-m21 * s.f + m22 * s.e - m23 * s.d) * i,
                m10 = (-m10 * c.f + m12 * c.c - m13 * c.b) * i,
                m11 = (m00 * c.f - m02 * c.c + m03 * c.b) * i,
                m12 = (-m30 * s.f + m32 * s.c - m33 * s.b) * i,
                m13 = (m20 * s.f - m22 * s.c + m23 * s.b) * i,
                m20 = (m10 * c.e - m11 * c.c + m13 * c.a) * i,
                m21 = (-m00 * c.e + m01 * c.c - m03 * c.a) * i,
                m22 = (m30 * s.e - m31 * s.c + m33 * s.a) * i,
                m23 = (-m20 * s.e + m21 * s.c - m23 * s.a) * i,
                m30 = (-m10 * c.d + m11 * c.b - m12 * c.a) * i,
                m31 = (m00 * c.d - m01 * c.b + m02 * c.a) * i,
                m32 = (-m30 * s.d + m31 * s.b - m32 * s.a) * i,
                m33 = (m20 * s.d - m21 * s.b + m22 * s.a) * i,
            };
        }
    }

    /// <summary>The rotation of a matrix without shear.</summary>
    public readonly Quaternion Rotation => Quaternion.Look(new(m02, m12, m22), new(m01, m11, m21));

    /// <summary>For affine matrices; <see cref="ProjectPoint"/> also divides by w.</summary>
    public readonly Vector3 MultiplyPoint(Vector3 p) => new(
        m00 * p.x + m01 * p.y + m02 * p.z + m03,
        m10 * p.x + m11 * p.y + m12 * p.z + m13,
        m20 * p.x + m21 * p.y + m22 * p.z + m23);

    public readonly Vector3 ProjectPoint(Vector3 p)
    {
        // For an affine matrix this is 1 and the result equals MultiplyPoint. For one from
        // Perspective it is -z, the depth in front of the camera.
        var w = m30 * p.x + m31 * p.y + m32 * p.z + m33;
        return MultiplyPoint(p) / w;
    }

    /// <summary>Ignores the translation.</summary>
    public readonly Vector3 MultiplyVector(Vector3 v) => new(
        m00 * v.x + m01 * v.y + m02 * v.z,
        m10 * v.x + m11 * v.y + m12 * v.z,
        m20 * v.x + m21 * v.y + m22 * v.z);

    public static Matrix4x4 operator *(in Matrix4x4 a, in Matrix4x4 b)
    {
        // Reads the left matrix as four column vectors, which relies on the field order.
        ref var left = ref Unsafe.As<float, Vector128<float>>(ref Unsafe.AsRef(in a.m00));
        var c0 = left;
        var c1 = Unsafe.Add(ref left, 1);
        var c2 = Unsafe.Add(ref left, 2);
        var c3 = Unsafe.Add(ref left, 3);
        Unsafe.SkipInit(out Matrix4x4 result);
        ref var columns = ref Unsafe.As<float, Vector128<float>>(ref result.m00);
        // A column of the product is the left matrix applied to the same column of b: its four
        // elements weight c0 to c3. The inner Mix adds the last two products to zero, the outer
        // one the first two.
        columns = Mix(c0, b.m00, c1, b.m10, Mix(c2, b.m20, c3, b.m30, Vector128<float>.Zero));
        Unsafe.Add(ref columns, 1) = Mix(c0, b.m01, c1, b.m11, Mix(c2, b.m21, c3, b.m31, Vector128<float>.Zero));
        Unsafe.Add(ref columns, 2) = Mix(c0, b.m02, c1, b.m12, Mix(c2, b.m22, c3, b.m32, Vector128<float>.Zero));
        Unsafe.Add(ref columns, 3) = Mix(c0, b.m03, c1, b.m13, Mix(c2, b.m23, c3, b.m33, Vector128<float>.Zero));
        return result;
    }

    public static Vector4 operator *(in Matrix4x4 m, Vector4 v) => new(
        m.m00 * v.x + m.m01 * v.y + m.m02 * v.z + m.m03 * v.w,
        m.m10 * v.x + m.m11 * v.y + m.m12 * v.z + m.m13 * v.w,
        m.m20 * v.x + m.m21 * v.y + m.m22 * v.z + m.m23 * v.w,
        m.m30 * v.x + m.m31 * v.y + m.m32 * v.z + m.m33 * v.w);

    public static bool operator ==(in Matrix4x4 a, in Matrix4x4 b) => a.Equals(b);
    public static bool operator !=(in Matrix4x4 a, in Matrix4x4 b) => !a.Equals(b);

    /// <summary>
    /// The span points into this matrix rather than to a copy, so it shows later changes and can't
    /// outlive the variable. The attribute is what permits returning such a reference from a
    /// struct.
    /// </summary>
    [UnscopedRef]
    public readonly ReadOnlySpan<float> AsSpan() => MemoryMarshal.CreateReadOnlySpan(in m00, 16);

    /// <summary>
    /// Compares element by element without a tolerance, using float.Equals, so NaN matches NaN.
    /// </summary>
    public readonly bool Equals(Matrix4x4 other) => AsSpan().SequenceEqual(other.AsSpan());
    public override readonly bool Equals(object? obj) => obj is Matrix4x4 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(GetColumn(0), GetColumn(1), GetColumn(2), GetColumn(3));
    public override readonly string ToString() => $"[{GetRow(0)} {GetRow(1)} {GetRow(2)} {GetRow(3)}]";
}
