using System.Runtime.CompilerServices;

namespace Mirad.Maths;

/// <summary>Functions on scalars. Angles are in degrees.</summary>
public static class Numbers
{
    public const float Pi = MathF.PI;
    public const float DegreesToRadians = MathF.PI / 180f;
    public const float RadiansToDegrees = 180f / MathF.PI;

    public static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;

    public static int Clamp(int value, int min, int max) => value < min ? min : value > max ? max : value;

    public static float Clamp01(float value) => Clamp(value, 0f, 1f);

    /// <summary>The fraction is clamped to 0 … 1.</summary>
    public static float Lerp(float from, float to, float fraction) => from + (to - from) * Clamp01(fraction);

    public static float LerpUnclamped(float from, float to, float fraction) => from + (to - from) * fraction;

    /// <summary>The fraction at which <paramref name="value"/> lies between the two ends; 0 if they are equal.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0f : Clamp01((value - from) / (to - from));

    public static float MoveTowards(float current, float target, float maxStep) =>
        MathF.Abs(target - current) <= maxStep ? target : current + MathF.Sign(target - current) * maxStep;

    /// <summary>Moves smoothly towards the target, like a critically damped spring.</summary>
    /// <param name="velocity">The current velocity; pass the same variable with each call.</param>
    /// <param name="time">The approximate duration in seconds.</param>
    public static float SmoothDamp(float current, float target, ref float velocity, float time, float delta, float maxSpeed = float.PositiveInfinity)
    {
        time = MathF.Max(0.0001f, time);
        var omega = 2f / time;
        var decay = SmoothDampDecay(omega * delta);
        var maxChange = maxSpeed * time;
        var change = Clamp(current - target, -maxChange, maxChange);
        var goal = current - change;
        var impulse = (velocity + omega * change) * delta;
        velocity = (velocity - omega * impulse) * decay;
        var result = goal + (change + impulse) * decay;
        if (target - current > 0f == result > target)
        {
            result = target;
            velocity = 0f;
        }
        return result;
    }

    /// <summary>A fast approximation of exp(-x), shared by all SmoothDamp functions.</summary>
    internal static float SmoothDampDecay(float x) => 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);

    /// <summary>Rounds halves to the even neighbour: 0.5 to 0, 1.5 to 2.</summary>
    public static int RoundHalfEven(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8f);

    /// <summary>The shortest difference between two angles, above -180 and up to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = Repeat(to - from, 360f);
        return delta > 180f ? delta - 360f : delta;
    }

    /// <summary>Wraps a number into 0 … length, including negative ones.</summary>
    public static float Repeat(float value, float length) => Clamp(value - MathF.Floor(value / length) * length, 0f, length);

    /// <summary>Moves back and forth between 0 and length.</summary>
    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, length * 2f) - length);

    public static float SmoothStep(float from, float to, float fraction)
    {
        var t = Clamp01(fraction);
        return from + (to - from) * (t * t * (3f - 2f * t));
    }
}
