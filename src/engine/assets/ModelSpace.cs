namespace Mirad.Engine;

/// <summary>Converts the right-handed coordinates of model files by mirroring x, and their linear colours to those of the screen.</summary>
internal static class ModelSpace
{
    public static Vector3 Vector(System.Numerics.Vector3 v) => new(-v.X, v.Y, v.Z);

    public static Vector3 Scale(System.Numerics.Vector3 v) => new(v.X, v.Y, v.Z);

    public static Quaternion Rotation(System.Numerics.Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    public static Color Color(System.Numerics.Vector4 v) => new(OnScreen(v.X), OnScreen(v.Y), OnScreen(v.Z), v.W);

    private static float OnScreen(float light) => light <= 0.0031308f ? light * 12.92f : 1.055f * MathF.Pow(light, 1 / 2.4f) - 0.055f;

    /// <summary>Mirrors x, and transposes: System.Numerics matrices multiply row vectors, ours column vectors.</summary>
    public static Matrix4x4 Matrix(in System.Numerics.Matrix4x4 m) => new()
    {
        m00 = m.M11, m10 = -m.M12, m20 = -m.M13, m30 = m.M14,
        m01 = -m.M21, m11 = m.M22, m21 = m.M23, m31 = m.M24,
        m02 = -m.M31, m12 = m.M32, m22 = m.M33, m32 = m.M34,
        m03 = -m.M41, m13 = m.M42, m23 = m.M43, m33 = m.M44,
    };
}
