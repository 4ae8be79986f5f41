using System.Runtime.InteropServices;

namespace Mirad.Engine;

/// <summary>The first three rows of an affine matrix; the fourth is always 0 0 0 1.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct DrawMatrix(in Matrix4x4 matrix)
{
    public Vector4 Row0 = new(matrix.m00, matrix.m01, matrix.m02, matrix.m03);
    public Vector4 Row1 = new(matrix.m10, matrix.m11, matrix.m12, matrix.m13);
    public Vector4 Row2 = new(matrix.m20, matrix.m21, matrix.m22, matrix.m23);

    /// <summary>True if it mirrors objects, which reverses their winding order.</summary>
    public readonly bool Mirrors =>
        Vector3.Dot(Vector3.Cross(new(Row0.x, Row0.y, Row0.z), new(Row1.x, Row1.y, Row1.z)), new(Row2.x, Row2.y, Row2.z)) < 0f;
}
