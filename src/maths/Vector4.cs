/*
 * Provides four-component arithmetic and converts implicitly to and from Vector3 and Color. The
 * fourth component takes part in lengths, dot products, projection and equality just like the
 * others, with no special treatment as a homogeneous coordinate. Methods return new values, and
 * only the fields and the indexer change a vector in place. As with the smaller vectors, == allows
 * a small distance, while Equals and the hash code are exact.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>== has a tolerance, <see cref="Equals(Vector4)"/> is exact.</summary>
public struct Vector4 : IEquatable<Vector4>
{
    public float x;
    public float y;
    public float z;
    public float w;

    public const float Tolerance = 0.00001f;

    public Vector4(float x, float y, float z, float w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    /// <summary>
    /// Use this to choose w, for example 1 for a point that a matrix should translate; the implicit
    /// conversion from Vector3 sets it to 0.
    /// </summary>
    public Vector4(Vector3 xyz, float w) : this(xyz.x, xyz.y, xyz.z, w) { }

    public static Vector4 Zero => default;
    public static Vector4 One => new(1f, 1f, 1f, 1f);
    /// <summary>
    /// Works because each component of One is 1; a 0 multiplied by infinity would be NaN.
    /// </summary>
    public static Vector4 PositiveInfinity => One * float.PositiveInfinity;
    public static Vector4 NegativeInfinity => One * float.NegativeInfinity;

    public float this[int index]
    {
        readonly get => index switch
        {
            0 => x,
            1 => y,
            2 => z,
            3 => w,
            _ =>
            throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector4 has the components 0 to 3.")
        };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                case 3: w = value; break;
                default: throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector4 has the components 0 to 3.");
            }
        }
    }

    public readonly float Length => MathF.Sqrt(LengthSquared);
    public readonly float LengthSquared => x * x + y * y + z * z + w * w;

    /// <summary>Zero if the vector is too short to have a direction.</summary>
    public readonly Vector4 Normalized
    {
        get
        {
            var length = Length;
            // Dividing by a length near 0 would give huge or NaN components. As w counts, (0, 0,
            // 0, 2) normalises to (0, 0, 0, 1).
            return length > Tolerance ? this / length : Zero;
        }
    }

    public static float Dot(Vector4 a, Vector4 b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    public static float Distance(Vector4 a, Vector4 b) => (a - b).Length;
    public static Vector4 Scale(Vector4 a, Vector4 b) => new(a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w);
    /// <summary>
    /// MathF.Min and MathF.Max return NaN if either argument is NaN, so a NaN component survives
    /// here and in Max.
    /// </summary>
    public static Vector4 Min(Vector4 a, Vector4 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z), MathF.Min(a.w, b.w));
    public static Vector4 Max(Vector4 a, Vector4 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z), MathF.Max(a.w, b.w));
    public static Vector4 Lerp(Vector4 from, Vector4 to, float fraction) => LerpUnclamped(from, to, Numbers.Clamp01(fraction));
    /// <summary>
    /// Extrapolates for fractions outside 0 to 1, whereas Lerp stops at the ends.
    /// </summary>
    public static Vector4 LerpUnclamped(Vector4 from, Vector4 to, float fraction) => from + (to - from) * fraction;

    public static Vector4 MoveTowards(Vector4 current, Vector4 target, float maxStep)
    {
        var offset = target - current;
        var distance = offset.Length;
        // A step that reaches the target returns it exactly, and the test for 0 keeps a negative
        // maxStep from dividing 0 by 0.
        return distance <= maxStep || distance == 0f ? target : current + offset / distance * maxStep;
    }

    /// <summary>The component of the vector along the other one.</summary>
    public static Vector4 Project(Vector4 vector, Vector4 onto)
    {
        var squared = onto.LengthSquared;
        // The other vector may have any length: (1, 2, 3, 4) onto (0, 0, 0, 2) is 8 / 4 = 2 times
        // that vector, so (0, 0, 0, 4). A zero vector gives Zero instead of NaN.
        return squared < float.Epsilon ? Zero : onto * (Dot(vector, onto) / squared);
    }

    public static Vector4 operator +(Vector4 a, Vector4 b) => new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);
    public static Vector4 operator -(Vector4 a, Vector4 b) => new(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w);
    public static Vector4 operator -(Vector4 a) => new(-a.x, -a.y, -a.z, -a.w);
    public static Vector4 operator *(Vector4 a, float factor) => new(a.x * factor, a.y * factor, a.z * factor, a.w * factor);
    public static Vector4 operator *(float factor, Vector4 a) => a * factor;
    public static Vector4 operator /(Vector4 a, float divisor) => new(a.x / divisor, a.y / divisor, a.z / divisor, a.w / divisor);
    /// <summary>
    /// Vectors that differ only in w are unequal, although they convert to the same Vector3.
    /// </summary>
    public static bool operator ==(Vector4 a, Vector4 b) => (a - b).LengthSquared < Tolerance * Tolerance;
    public static bool operator !=(Vector4 a, Vector4 b) => !(a == b);

    /// <summary>
    /// With w 0, a 4×4 matrix applies its rotation and scale but not its translation, as suits a
    /// direction.
    /// </summary>
    public static implicit operator Vector4(Vector3 vector) => new(vector.x, vector.y, vector.z, 0f);
    /// <summary>
    /// Drops w without dividing by it, so (2, 4, 6, 2) becomes (2, 4, 6). After a perspective
    /// projection, the caller has to divide first.
    /// </summary>
    public static implicit operator Vector3(Vector4 vector) => new(vector.x, vector.y, vector.z);
    /// <summary>
    /// Alpha lands in w, so it also counts in Length and Dot.
    /// </summary>
    public static implicit operator Vector4(Color color) => new(color.r, color.g, color.b, color.a);
    /// <summary>
    /// The components are passed on unclamped, including those outside 0 to 1.
    /// </summary>
    public static implicit operator Color(Vector4 vector) => new(vector.x, vector.y, vector.z, vector.w);

    /// <summary>
    /// Compares with float.Equals, for which NaN equals NaN, so this can be true where == is false.
    /// </summary>
    public readonly bool Equals(Vector4 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Vector4 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:0.###}, {y:0.###}, {z:0.###}, {w:0.###})");
}
