/*
 * Provides two-dimensional vector arithmetic, interpolation, stepping and angles as a mutable
 * value type. The static methods return new values, and only the fields, the indexer and the ref
 * velocity of SmoothDamp are written in place. Smoothing is delegated to Vector3 through the
 * implicit conversions at the end, so both types share one algorithm. Two vectors can be equal by
 * == and still have different hash codes, because hashing goes with the exact Equals.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>== has a tolerance, <see cref="Equals(Vector2)"/> is exact.</summary>
public struct Vector2 : IEquatable<Vector2>
{
    public float x;
    public float y;

    /// <summary>
    /// Serves both as the length up to which a vector counts as having no direction and as the
    /// distance below which == holds.
    /// </summary>
    public const float Tolerance = 0.00001f;

    public Vector2(float x, float y)
    {
        this.x = x;
        this.y = y;
    }

    public static Vector2 Zero => default;
    public static Vector2 One => new(1f, 1f);
    public static Vector2 Up => new(0f, 1f);
    public static Vector2 Down => new(0f, -1f);
    public static Vector2 Left => new(-1f, 0f);
    public static Vector2 Right => new(1f, 0f);
    public static Vector2 PositiveInfinity => new(float.PositiveInfinity, float.PositiveInfinity);
    public static Vector2 NegativeInfinity => new(float.NegativeInfinity, float.NegativeInfinity);

    public float this[int index]
    {
        readonly get => index switch
        {
            0 => x,
            1 => y,
            _ =>
            throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector2 has the components 0 and 1.")
        };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                default: throw new ArgumentOutOfRangeException(nameof(index), index, "A Vector2 has the components 0 and 1.");
            }
        }
    }

    public readonly float Length => MathF.Sqrt(x * x + y * y);
    /// <summary>
    /// Saves the square root where only comparisons are needed, as in ClampLength and ==.
    /// </summary>
    public readonly float LengthSquared => x * x + y * y;

    /// <summary>Zero if the vector is too short to have a direction.</summary>
    public readonly Vector2 Normalized
    {
        get
        {
            var length = Length;
            // The test prevents a division by zero. A NaN length fails it too and gives Zero.
            return length > Tolerance ? this / length : Zero;
        }
    }

    public static float Dot(Vector2 a, Vector2 b) => a.x * b.x + a.y * b.y;
    public static float Distance(Vector2 a, Vector2 b) => (a - b).Length;
    public static Vector2 Scale(Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);
    public static Vector2 Min(Vector2 a, Vector2 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y));
    public static Vector2 Max(Vector2 a, Vector2 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y));
    public static Vector2 Lerp(Vector2 from, Vector2 to, float fraction) => LerpUnclamped(from, to, Numbers.Clamp01(fraction));
    /// <summary>
    /// The fraction isn't limited, so 1.5 goes past the end by half the distance.
    /// </summary>
    public static Vector2 LerpUnclamped(Vector2 from, Vector2 to, float fraction) => from + (to - from) * fraction;
    /// <summary>
    /// Comparing squares means that a root is taken only if the vector is too long: (3, 4) with max
    /// 2 has 25 &gt; 4 and becomes (1.2, 1.6).
    /// </summary>
    public static Vector2 ClampLength(Vector2 vector, float max) => vector.LengthSquared > max * max ? vector.Normalized * max : vector;

    public static Vector2 MoveTowards(Vector2 current, Vector2 target, float maxStep)
    {
        var offset = target - current;
        var distance = offset.Length;
        // Returns the target itself when it is within reach, so repeated steps end exactly there
        // without overshooting. From (0, 0) to (3, 4), a step of 1 gives (0.6, 0.8). The check for
        // 0 matters for a negative maxStep, where the first test alone would let 0 / 0 through.
        return distance <= maxStep || distance == 0f ? target : current + offset / distance * maxStep;
    }

    /// <summary>Reflects a direction at the line with this normal.</summary>
    public static Vector2 Reflect(Vector2 direction, Vector2 normal) => direction - normal * (2f * Dot(normal, direction));

    /// <summary>Degrees, from 0 to 180.</summary>
    public static float Angle(Vector2 from, Vector2 to)
    {
        var lengths = MathF.Sqrt(from.LengthSquared * to.LengthSquared);
        // Rounding can push the cosine slightly beyond 1, for which Acos returns NaN, hence the
        // clamp. Vectors with almost no length give 0 degrees.
        return lengths < 1e-15f ? 0f : MathF.Acos(Numbers.Clamp(Dot(from, to) / lengths, -1f, 1f)) * Numbers.RadiansToDegrees;
    }

    /// <summary>Degrees, positive counter-clockwise.</summary>
    public static float SignedAngle(Vector2 from, Vector2 to) =>
        from.x * to.y - from.y * to.x < 0f ? -Angle(from, to) : Angle(from, to);

    public static Vector2 SmoothDamp(Vector2 current, Vector2 target, ref Vector2 velocity, float time, float delta,
        float maxSpeed = float.PositiveInfinity)
    {
        // A ref argument isn't converted implicitly, so the velocity goes through a local and is
        // copied back afterwards. All inputs have z 0, so nothing is lost on the way back. The
        // caller must keep the velocity between calls.
        Vector3 speed = velocity;
        Vector2 result = Vector3.SmoothDamp(current, target, ref speed, time, delta, maxSpeed);
        velocity = speed;
        return result;
    }

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);
    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);
    public static Vector2 operator -(Vector2 a) => new(-a.x, -a.y);
    public static Vector2 operator *(Vector2 a, float factor) => new(a.x * factor, a.y * factor);
    public static Vector2 operator *(float factor, Vector2 a) => a * factor;
    /// <summary>
    /// Multiplies component by component; for the dot product, use Dot.
    /// </summary>
    public static Vector2 operator *(Vector2 a, Vector2 b) => Scale(a, b);
    public static Vector2 operator /(Vector2 a, float divisor) => new(a.x / divisor, a.y / divisor);
    /// <summary>
    /// Not transitive: a == b and b == c don't imply a == c. Infinite components subtract to NaN,
    /// so comparing with PositiveInfinity needs Equals.
    /// </summary>
    public static bool operator ==(Vector2 a, Vector2 b) => (a - b).LengthSquared < Tolerance * Tolerance;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);

    /// <summary>
    /// Drops z silently, so (1, 2, 3) becomes (1, 2), and converting back gives z 0.
    /// </summary>
    public static implicit operator Vector2(Vector3 vector) => new(vector.x, vector.y);
    public static implicit operator Vector3(Vector2 vector) => new(vector.x, vector.y, 0f);

    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);
    public override readonly bool Equals(object? obj) => obj is Vector2 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:0.###}, {y:0.###})");
}
