/*
 * Represents rotations as four floats, converts them from and to angles, axes and directions, and
 * combines and interpolates them. Most formulas expect length 1, which the builders produce and
 * the interpolations restore through Normalized. A quaternion and its negation are the same
 * rotation, so comparing, measuring and interpolating all take the sign of Dot into account. Look
 * finds three perpendicular axes and leaves the conversion to FromAxes, or falls back to FromTo
 * when the up direction is of no help.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>
/// A rotation. a * b applies b first. Euler angles are degrees, applied in the order z, x, y.
/// == compares rotations with a tolerance, <see cref="Equals(Quaternion)"/> is exact.
/// </summary>
public struct Quaternion : IEquatable<Quaternion>
{
    public float x;
    public float y;
    public float z;
    public float w;

    /// <summary>
    /// Applies to the dot product, not to an angle: 0.000001 below 1 corresponds to rotations about
    /// 0.16 degrees apart.
    /// </summary>
    public const float Tolerance = 0.000001f;

    public Quaternion(float x, float y, float z, float w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public static Quaternion Identity => new(0f, 0f, 0f, 1f);

    /// <summary>The identity if the axis has no length.</summary>
    public static Quaternion AngleAxis(float degrees, Vector3 axis)
    {
        var length = axis.Length;
        if (length < 1e-8f) return Identity;
        // A quaternion holds the sine and cosine of half the angle. Dividing by the length lets
        // the axis have any length: 90 degrees around (0, 0, 2) gives z and w of about 0.7071.
        var (sin, cos) = MathF.SinCos(degrees * Numbers.DegreesToRadians * 0.5f);
        var factor = sin / length;
        return new(axis.x * factor, axis.y * factor, axis.z * factor, cos);
    }

    /// <summary>The shortest rotation from one direction to the other.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        var lengths = MathF.Sqrt(from.LengthSquared * to.LengthSquared);
        if (lengths < 1e-15f) return Identity;
        var cos = Vector3.Dot(from, to) / lengths;
        // For opposite directions the cross product vanishes and 1 + cos is near 0, so the general
        // formula has no axis left. Any perpendicular axis will do; the choice of the second
        // vector keeps it from being parallel to the first.
        if (cos < -0.999999f)
        {
            var axis = Vector3.Cross(from, MathF.Abs(from.x) < MathF.Abs(from.y) ? Vector3.Right : Vector3.Up);
            return AngleAxis(180f, axis);
        }
        var cross = Vector3.Cross(from, to) / lengths;
        // The cross product has length sin and w is 1 + cos, which are the half-angle sine and
        // cosine times the same factor. Normalizing removes that factor: at 90 degrees, 1 and 1
        // become 0.7071 each.
        return new Quaternion(cross.x, cross.y, cross.z, 1f + cos).Normalized;
    }

    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.Up);

    /// <summary>Rotates +z to the direction and +y as close to <paramref name="up"/> as possible.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        var z = forward.Normalized;
        if (z.LengthSquared == 0f) return Identity;
        var x = Vector3.Cross(up, z);
        // The direction is parallel to up, or up has no length, so no sideways axis can be derived
        // from them.
        if (x.LengthSquared < 1e-10f) return FromTo(Vector3.Forward, z);
        x = x.Normalized;
        // Already of length 1, as z and x are perpendicular unit vectors.
        var y = Vector3.Cross(z, x);
        return FromAxes(x, y, z);
    }

    /// <summary>From three orthonormal axes.</summary>
    internal static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z)
    {
        // The axes are the columns of a rotation matrix, whose trace is 4w² - 1. Each case
        // computes one component from a square root and divides by s, four times that component,
        // so the cases exist to pick one that is far from zero.
        var trace = x.x + y.y + z.z;
        if (trace > 0f)
        {
            var s = MathF.Sqrt(trace + 1f) * 2f;
            return new((y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, 0.25f * s);
        }
        // Here w is small, so the largest diagonal element decides. For 180 degrees around x the
        // diagonal is 1, -1, -1, s is 4, and the result is x = 1 with w = 0.
        if (x.x > y.y && x.x > z.z)
        {
            var s = MathF.Sqrt(1f + x.x - y.y - z.z) * 2f;
            return new(0.25f * s, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s);
        }
        if (y.y > z.z)
        {
            var s = MathF.Sqrt(1f + y.y - x.x - z.z) * 2f;
            return new((y.x + x.y) / s, 0.25f * s, (z.y + y.z) / s, (z.x - x.z) / s);
        }
        else
        {
            var s = MathF.Sqrt(1f + z.z - x.x - y.y) * 2f;
            return new((z.x + x.z) / s, (z.y + y.z) / s, 0.25f * s, (x.y - y.x) / s);
        }
    }

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.x, degrees.y, degrees.z);

    public static Quaternion Euler(float x, float y, float z)
    {
        const float half = Numbers.DegreesToRadians * 0.5f;
        var (sx, cx) = MathF.SinCos(x * half);
        var (sy, cy) = MathF.SinCos(y * half);
        var (sz, cz) = MathF.SinCos(z * half);
        // The written-out product of the rotations around y, x and z, in which z acts first.
        // EulerAngles inverts exactly this order, so the two have to change together.
        return new(
            cy * sx * cz + sy * cx * sz,
            sy * cx * cz - cy * sx * sz,
            cy * cx * sz - sy * sx * cz,
            cy * cx * cz + sy * sx * sz);
    }

    /// <summary>Each angle from 0 up to 360, exclusive.</summary>
    public Vector3 EulerAngles
    {
        readonly get
        {
            // The sine of the x angle. Rounding can push it slightly beyond 1, where Asin would
            // return NaN; the test below catches that too.
            var sinX = 2f * (w * x - y * z);
            float ax, ay, az;
            if (MathF.Abs(sinX) > 0.999999f)
            {
                // Gimbal lock: looking straight up or down, y and z rotate around the same axis, so all of it is assigned to y.
                ax = MathF.CopySign(90f, sinX);
                // At +90, y and w are proportional to the sine and cosine of half of y - z, at -90
                // of half of y + z, so this yields the combined angle.
                ay = 2f * MathF.Atan2(y, w) * Numbers.RadiansToDegrees;
                az = 0f;
            }
            else
            {
                // Asin only reaches -90 to 90, so other x angles come back as an equal rotation
                // with different numbers: (120, 0, 0) reads as (60, 180, 180).
                ax = MathF.Asin(sinX) * Numbers.RadiansToDegrees;
                ay = MathF.Atan2(2f * (w * y + x * z), 1f - 2f * (x * x + y * y)) * Numbers.RadiansToDegrees;
                az = MathF.Atan2(2f * (w * z + x * y), 1f - 2f * (x * x + z * z)) * Numbers.RadiansToDegrees;
            }
            return new(Positive(ax), Positive(ay), Positive(az));
        }
        set => this = Euler(value);
    }

    private static float Positive(float degrees)
    {
        // A rounding error slightly below zero would otherwise become almost 360.
        const float rounding = -0.005f;
        // -90 becomes 270, but -0.001 becomes 0. The return below likewise turns 359.997 into 0.
        if (degrees < rounding)
            degrees += 360f;
        else if (degrees < 0f)
            degrees = 0f;
        return degrees >= 360f + rounding ? 0f : degrees;
    }

    public readonly void ToAngleAxis(out float degrees, out Vector3 axis)
    {
        // Negating all four parts keeps the rotation but makes w positive, which limits the angle
        // to 180 degrees.
        var q = w < 0f ? new Quaternion(-x, -y, -z, -w) : this;
        var sin = MathF.Sqrt(q.x * q.x + q.y * q.y + q.z * q.z);
        degrees = 2f * MathF.Atan2(sin, q.w) * Numbers.RadiansToDegrees;
        // Without a rotation any axis is valid, and a fixed one avoids dividing by nearly zero.
        axis = sin < 1e-6f ? Vector3.Right : new Vector3(q.x, q.y, q.z) / sin;
    }

    public readonly Quaternion Normalized
    {
        get
        {
            var length = MathF.Sqrt(Dot(this, this));
            return length < 1e-12f ? Identity : new(x / length, y / length, z / length, w / length);
        }
    }

    public static float Dot(Quaternion a, Quaternion b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    /// <summary>Degrees between two rotations, from 0 to 180.</summary>
    public static float Angle(Quaternion a, Quaternion b)
    {
        // The absolute value treats q and -q as equal, and the minimum keeps rounding from passing
        // Acos more than 1.
        var dot = MathF.Min(MathF.Abs(Dot(a, b)), 1f);
        return dot > 1f - Tolerance ? 0f : MathF.Acos(dot) * 2f * Numbers.RadiansToDegrees;
    }

    public static Quaternion Inverse(Quaternion rotation)
    {
        // Dividing by the squared length makes this correct for quaternions that aren't of length
        // 1 as well.
        var squared = Dot(rotation, rotation);
        return squared < 1e-12f ? Identity : new(-rotation.x / squared, -rotation.y / squared, -rotation.z / squared, rotation.w / squared);
    }

    public static Quaternion Slerp(Quaternion from, Quaternion to, float fraction) => SlerpUnclamped(from, to, Numbers.Clamp01(fraction));

    public static Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float fraction)
    {
        var dot = Dot(from, to);
        // A negative dot product means the long way round; flipping the sign of the target takes
        // the short way.
        var sign = dot < 0f ? -1f : 1f;
        dot *= sign;
        float a = 1f - fraction, b = fraction;
        // Closer than about 3.6 degrees the sine is near zero, so the plain linear weights are
        // kept instead.
        if (dot < 0.9995f)
        {
            var angle = MathF.Acos(dot);
            var sin = MathF.Sin(angle);
            a = MathF.Sin(angle * a) / sin;
            b = MathF.Sin(angle * b) / sin;
        }
        b *= sign;
        return new Quaternion(from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b).Normalized;
    }

    public static Quaternion Lerp(Quaternion from, Quaternion to, float fraction) => LerpUnclamped(from, to, Numbers.Clamp01(fraction));

    public static Quaternion LerpUnclamped(Quaternion from, Quaternion to, float fraction)
    {
        var a = 1f - fraction;
        // Takes the short way like SlerpUnclamped but skips the trigonometry, so the turning speed
        // varies between the ends.
        var b = Dot(from, to) < 0f ? -fraction : fraction;
        return new Quaternion(from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b).Normalized;
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegrees)
    {
        var angle = Angle(from, to);
        // Testing for 0 first avoids a division by zero. With 90 degrees to go and a step of 30
        // the fraction is 1/3; the minimum prevents overshooting.
        return angle == 0f ? to : SlerpUnclamped(from, to, MathF.Min(1f, maxDegrees / angle));
    }

    /// <summary>
    /// The order of the operands matters, and the result isn't normalized, so rounding errors add
    /// up over long chains of products.
    /// </summary>
    public static Quaternion operator *(Quaternion a, Quaternion b) => new(
        a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
        a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
        a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    public static Vector3 operator *(Quaternion rotation, Vector3 point)
    {
        var axis = new Vector3(rotation.x, rotation.y, rotation.z);
        // Equals rotation * point * inverse with less work, for a length of 1. For 90 degrees
        // around z and the point (1, 0, 0), t is about (0, 1.414, 0); the sum is (1, 0, 0) + (0,
        // 1, 0) + (-1, 0, 0) = (0, 1, 0).
        var t = Vector3.Cross(axis, point) * 2f;
        return point + t * rotation.w + Vector3.Cross(axis, t);
    }

    /// <summary>
    /// The absolute value makes q and -q equal, whereas Equals tells them apart.
    /// </summary>
    public static bool operator ==(Quaternion a, Quaternion b) => MathF.Abs(Dot(a, b)) > 1f - Tolerance;
    public static bool operator !=(Quaternion a, Quaternion b) => !(a == b);

    /// <summary>
    /// Exact equality agrees with GetHashCode, which a tolerance couldn't, so dictionaries and sets
    /// work with this one.
    /// </summary>
    public readonly bool Equals(Quaternion other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Quaternion other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"({x:0.#####}, {y:0.#####}, {z:0.#####}, {w:0.#####})");
}
