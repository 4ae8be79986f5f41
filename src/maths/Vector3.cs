/*
 * Provides three-dimensional vector arithmetic, projection, angles, rotation and damped motion.
 * Slerp and RotateTowards split vectors into length and unit direction, rotate the direction
 * through Turn and then scale it again. Both fall back to straight-line movement if either vector
 * is too short to have a direction. Angles returned by the public methods are in degrees, whereas
 * Turn and RotateTowards take radians, so conversions are needed between them. SmoothDamp carries
 * its state in the caller's velocity and also does the work for Vector2.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>Left-handed: x right, y up, z forward. == has a tolerance, <see cref="Equals(Vector3)"/> is exact.</summary>
public struct Vector3 : IEquatable<Vector3>
{
    public float x;
    public float y;
    public float z;

    public const float Tolerance = 0.00001f;

    public Vector3(float x, float y, float z)
    {
        this.x = x;
        this.y = y;
        this.z = z;
    }

    public Vector3(float x, float y) : this(x, y, 0f) { }

    public static Vector3 Zero => default;
    public static Vector3 One => new(1f, 1f, 1f);
    public static Vector3 Forward => new(0f, 0f, 1f);
    public static Vector3 Back => new(0f, 0f, -1f);
    public static Vector3 Up => new(0f, 1f, 0f);
    public static Vector3 Down => new(0f, -1f, 0f);
    public static Vector3 Left => new(-1f, 0f, 0f);
    public static Vector3 Right => new(1f, 0f, 0f);
    public static Vector3 PositiveInfinity => new(float.PositiveInfinity, float.PositiveInfinity, float.PositiveInfinity);
    public static Vector3 NegativeInfinity => new(float.NegativeInfinity, float.NegativeInfinity, float.NegativeInfinity);

    public float this[int index]
    {
        readonly get => index switch
        {
            0 => x,
            1 => y,
            2 => z,
            _ =>
            throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector3 has the components 0 to 2.")
        };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                default: throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector3 has the components 0 to 2.");
            }
        }
    }

    public readonly float Length => MathF.Sqrt(x * x + y * y + z * z);
    public readonly float LengthSquared => x * x + y * y + z * z;

    /// <summary>Zero if the vector is too short to have a direction.</summary>
    public readonly Vector3 Normalized
    {
        get
        {
            var length = Length;
            return length > Tolerance ? this / length : Zero;
        }
    }

    public static float Dot(Vector3 a, Vector3 b) => a.x * b.x + a.y * b.y + a.z * b.z;
    /// <summary>
    /// The order matters, as swapping the arguments flips the sign: Right with Up gives Forward, Up
    /// with Right gives Back. Parallel vectors give zero, which Turn has to handle.
    /// </summary>
    public static Vector3 Cross(Vector3 a, Vector3 b) => new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);
    public static float Distance(Vector3 a, Vector3 b) => (a - b).Length;
    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);
    public static Vector3 Min(Vector3 a, Vector3 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z));
    public static Vector3 Max(Vector3 a, Vector3 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z));
    public static Vector3 Lerp(Vector3 from, Vector3 to, float fraction) => LerpUnclamped(from, to, Numbers.Clamp01(fraction));
    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float fraction) => from + (to - from) * fraction;
    /// <summary>
    /// With an infinite max the comparison is never true and the vector comes back unchanged, which
    /// SmoothDamp relies on for its default maxSpeed.
    /// </summary>
    public static Vector3 ClampLength(Vector3 vector, float max) => vector.LengthSquared > max * max ? vector.Normalized * max : vector;

    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float maxStep)
    {
        var offset = target - current;
        var distance = offset.Length;
        // Reaching the target returns it exactly, without rounding from the division.
        return distance <= maxStep || distance == 0f ? target : current + offset / distance * maxStep;
    }

    /// <summary>Reflects a direction at the plane with this normal.</summary>
    public static Vector3 Reflect(Vector3 direction, Vector3 normal) => direction - normal * (2f * Dot(normal, direction));

    /// <summary>The component of the vector along the direction.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 direction)
    {
        var squared = direction.LengthSquared;
        // Dividing by the squared length means the direction needn't be normalised: (3, 4, 0)
        // along (2, 0, 0) is 6 / 4 = 1.5 times the direction, so (3, 0, 0). float.Epsilon is the
        // smallest positive float, so the guard catches only a squared length of 0.
        return squared < float.Epsilon ? Zero : direction * (Dot(vector, direction) / squared);
    }

    /// <summary>
    /// The normal may have any length. For a zero normal, Project gives Zero and the vector is
    /// returned unchanged.
    /// </summary>
    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) => vector - Project(vector, normal);

    /// <summary>Degrees, from 0 to 180.</summary>
    public static float Angle(Vector3 from, Vector3 to)
    {
        var lengths = MathF.Sqrt(from.LengthSquared * to.LengthSquared);
        // The clamp keeps a cosine such as 1.0000001 from turning into NaN in Acos.
        return lengths < 1e-15f ? 0f : MathF.Acos(Numbers.Clamp(Dot(from, to) / lengths, -1f, 1f)) * Numbers.RadiansToDegrees;
    }

    /// <summary>Degrees around the axis.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis) =>
        Dot(axis, Cross(from, to)) < 0f ? -Angle(from, to) : Angle(from, to);

    /// <summary>Interpolates direction and length separately.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float fraction) => SlerpUnclamped(from, to, Numbers.Clamp01(fraction));

    public static Vector3 SlerpUnclamped(Vector3 from, Vector3 to, float fraction)
    {
        float fromLength = from.Length, toLength = to.Length;
        // Without a usable direction there is no angle to interpolate, and the divisions below
        // would blow up.
        if (fromLength <= Tolerance || toLength <= Tolerance) return LerpUnclamped(from, to, fraction);
        // From (2, 0, 0) to (0, 4, 0) with fraction 0.5, the direction turns by 45 of the 90
        // degrees, and the length below becomes 3.
        var direction = Turn(from / fromLength, to / toLength, Angle(from, to) * Numbers.DegreesToRadians * fraction);
        return direction * Numbers.LerpUnclamped(fromLength, toLength, fraction);
    }

    /// <summary>Rotates by at most <paramref name="maxRadians"/> and changes the length by at most <paramref name="maxLength"/>.</summary>
    public static Vector3 RotateTowards(Vector3 current, Vector3 target, float maxRadians, float maxLength)
    {
        float currentLength = current.Length, targetLength = target.Length;
        if (currentLength <= Tolerance || targetLength <= Tolerance) return MoveTowards(current, target, maxLength);
        var angle = Angle(current, target) * Numbers.DegreesToRadians;
        // Length and direction change independently, so one may arrive before the other.
        var length = Numbers.MoveTowards(currentLength, targetLength, maxLength);
        // Takes the target's direction as it is once the remaining angle fits, so the rotation
        // neither overshoots nor keeps a rounding error.
        var direction = angle <= maxRadians ? target / targetLength : Turn(current / currentLength, target / targetLength, maxRadians);
        return direction * length;
    }

    /// <summary>
    /// Expects unit vectors: only then is the length of the cross product the sine of the angle,
    /// which the 1e-12 threshold on its square assumes. The fallback uses Up when from lies nearly
    /// along x, since the cross product with Right would almost vanish. Nearly equal directions
    /// take the fallback as well, but there the callers pass an angle close to 0, so the axis
    /// hardly matters.
    /// </summary>
    private static Vector3 Turn(Vector3 from, Vector3 to, float radians)
    {
        var axis = Cross(from, to);
        // For opposite directions, any perpendicular axis works.
        if (axis.LengthSquared < 1e-12f) axis = Cross(from, MathF.Abs(from.x) < 0.9f ? Right : Up);
        // The axis isn't normalised here, so AngleAxis has to accept any length.
        return Quaternion.AngleAxis(radians * Numbers.RadiansToDegrees, axis) * from;
    }

    /// <inheritdoc cref="Numbers.SmoothDamp"/>
    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 velocity, float time, float delta,
        float maxSpeed = float.PositiveInfinity)
    {
        // Keeps omega finite: a time of 0 gives 2 / 0.0001 = 20000 instead of infinity.
        time = MathF.Max(0.0001f, time);
        var omega = 2f / time;
        var decay = Numbers.SmoothDampDecay(omega * delta);
        // Limits the speed by limiting the distance to be covered. If that shortens it, the goal
        // below lies nearer than the target.
        var change = ClampLength(current - target, maxSpeed * time);
        var goal = current - change;
        // Must come before the next line, which overwrites the velocity read here.
        var impulse = (velocity + change * omega) * delta;
        velocity = (velocity - impulse * omega) * decay;
        var result = goal + (change + impulse) * decay;
        // A positive dot product means that the result lies beyond the target as seen from the
        // start. On one axis, going from 0 to 10 and arriving at 10.5 gives 10 * 0.5 = 5, so the
        // motion stops at the target.
        if (Dot(target - current, result - target) > 0f)
        {
            result = target;
            velocity = Zero;
        }
        return result;
    }

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static Vector3 operator -(Vector3 a) => new(-a.x, -a.y, -a.z);
    public static Vector3 operator *(Vector3 a, float factor) => new(a.x * factor, a.y * factor, a.z * factor);
    public static Vector3 operator *(float factor, Vector3 a) => a * factor;
    /// <summary>
    /// Dividing by 0 gives infinities or NaN and doesn't throw, so callers here check the length
    /// first.
    /// </summary>
    public static Vector3 operator /(Vector3 a, float divisor) => new(a.x / divisor, a.y / divisor, a.z / divisor);
    /// <summary>
    /// Compares squared distances to avoid the root. NaN or infinite components make this false,
    /// even for a vector compared with itself.
    /// </summary>
    public static bool operator ==(Vector3 a, Vector3 b) => (a - b).LengthSquared < Tolerance * Tolerance;
    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);

    /// <summary>
    /// Must stay exact to agree with GetHashCode; with a tolerance, equal keys could land in
    /// different hash buckets.
    /// </summary>
    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);
    public override readonly bool Equals(object? obj) => obj is Vector3 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:0.###}, {y:0.###}, {z:0.###})");
}
