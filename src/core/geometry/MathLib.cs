using Mirad.Maths;

namespace Mirad;

/// <summary>Functions on floats and vectors. "XOZ" means that the height is ignored.</summary>
public static partial class MathLib
{
    public const float PI2 = MathF.PI * 2f;
    public const float PI_Div2 = MathF.PI / 2f;
    public const float PI_Div4 = MathF.PI / 4f;
    public const float PI_Div8 = MathF.PI / 8f;
    public const float Sqrt2 = 1.41421356f;
    public const float Sqrt2Half = 0.70710678f;

    private const int ExponentBits = 0x7F800000;
    private const int OneBits = 0x3F800000;

    // 1.5 × 2^23: adding a smaller float moves its integer part to the lowest bits.
    private const float WholeNumbers = 12582912f;

    /// <summary>An approximation of 1/√x with an error of up to 0.18 %.</summary>
    public static float InvSqrt(float x)
    {
        var half = 0.5f * x;
        var y = I2F(0x5F375A86 - (F2I(x) >> 1));
        return y * (1.5f - y * (half * y));
    }

    /// <summary>An approximation of √x; 0 for 0.</summary>
    public static float FastSqrt1(float fval) => (F2I(fval) & ExponentBits) == 0 ? 0f : InvSqrt(fval) * fval;

    /// <summary>A rough approximation of √x that halves the exponent.</summary>
    public static float FastSqrt2(float fval) => I2F(((F2I(FastAbs(fval)) - OneBits) >> 1) + OneBits);

    public static float FastAbs(float fval) => MathF.Abs(fval);

    public static float Negate(float fval) => -fval;

    public static int F2I(float fval) => BitConverter.SingleToInt32Bits(fval);

    public static float I2F(int ival) => BitConverter.Int32BitsToSingle(ival);

    /// <summary>Rounds to the nearest integer, halves to the even one; for values below 2^22.</summary>
    public static int FloatToInt(float fval) => (F2I(fval + WholeNumbers) & 0x7FFFFF) - 0x400000;

    /// <summary>For values below 2^22.</summary>
    public static float IntToFloat(int ival) => I2F(ival + 0x4B400000) - WholeNumbers;

    /// <summary>The binary exponent.</summary>
    public static int IntLog2(float fval) => (F2I(fval) >> 23) - 127;

    public static float Clamp01(float fval) => 1f - ClampNonnegative(1f - ClampNonnegative(fval));

    public static float ClampAB(float fval, float A, float B) => A + (B - A) * Clamp01((fval - A) / (B - A));

    public static float ClampNonnegative(float fval) => float.IsNegative(fval) ? 0f : fval;

    /// <summary>0 to 360.</summary>
    public static float NormalizeAngle(float degree) => Wrap(degree, 360f);

    /// <summary>0 to 2π.</summary>
    public static float NormalizeRadian(float radian) => Wrap(radian, PI2);

    /// <summary>The direction on the ground as an angle: 0 along z, π/2 along x.</summary>
    public static float CalculateYaw(Vector3 dir)
    {
        var ground = OnGround(dir).Normalized;
        var angle = MathF.Acos(Numbers.Clamp(ground.z, -1f, 1f));
        return ground.x < 0f ? PI2 - angle : angle;
    }

    /// <summary>The downward angle of a direction; upward ones are subtracted from 2π.</summary>
    public static float CalculatePitch(Vector3 dir)
    {
        var full = dir.Normalized;
        var angle = MathF.Acos(Numbers.Clamp(Vector3.Dot(OnGround(dir).Normalized, full), -1f, 1f));
        return full.y > 0f ? PI2 - angle : angle;
    }

    public static float GetDistance_XOZ(in Vector3 start, in Vector3 end) => MathF.Sqrt(GetDistanceSq_XOZ(start, end));

    public static float GetDistance_XOZ_Fast(in Vector3 start, in Vector3 end) => FastSqrt1(GetDistanceSq_XOZ(start, end));

    public static float GetDistanceSq_XOZ(in Vector3 start, in Vector3 end)
    {
        float x = end.x - start.x, z = end.z - start.z;
        return x * x + z * z;
    }

    public static float GetDistance(in Vector2 start, in Vector2 end) => MathF.Sqrt(GetDistanceSq(start, end));

    public static float GetDistanceFast(in Vector2 start, in Vector2 end) => FastSqrt1(GetDistanceSq(start, end));

    public static float GetDistanceSq(in Vector2 start, in Vector2 end) => (end - start).LengthSquared;

    /// <summary>The normalised direction on the ground; -x if both points have the same x and z.</summary>
    public static Vector3 GetDirection_XOZ(in Vector3 start, in Vector3 end)
    {
        var offset = OnGround(end - start);
        return offset.LengthSquared <= float.Epsilon ? Vector3.Left : offset * (1f / offset.Length);
    }

    /// <inheritdoc cref="GetDirection_XOZ"/>
    public static Vector3 GetDirection_XOZ_Fast(in Vector3 start, in Vector3 end)
    {
        var offset = OnGround(end - start);
        return offset.LengthSquared <= float.Epsilon ? Vector3.Left : offset * InvSqrt(offset.LengthSquared);
    }

    /// <summary>The normalised direction; (1, 1) for equal points.</summary>
    public static Vector2 GetDirection(in Vector2 start, in Vector2 end)
    {
        var offset = end - start;
        return offset.LengthSquared <= float.Epsilon ? Vector2.One : offset * (1f / offset.Length);
    }

    /// <inheritdoc cref="GetDirection"/>
    public static Vector2 GetDirectionFast(in Vector2 start, in Vector2 end)
    {
        var offset = end - start;
        return offset.LengthSquared <= float.Epsilon ? Vector2.One : offset * InvSqrt(offset.LengthSquared);
    }

    public static float VectorDot(in Vector2 a, in Vector2 b) => Vector2.Dot(a, b);
    public static float VectorDot(in Vector3 a, in Vector3 b) => Vector3.Dot(a, b);
    public static float VectorDot(in Vector4 a, in Vector4 b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    public static void CopyVector3d(in Vector3 from, out Vector3 to) => to = from;

    public static Vector3 RandomVector3() => new Vector3(Dice.Range(-1f, 1f), Dice.Range(-1f, 1f), Dice.Range(-1f, 1f)).Normalized;

    public static Vector2 RandomVector2() => new Vector2(Dice.Range(-1f, 1f), Dice.Range(-1f, 1f)).Normalized;

    /// <summary>The smallest power of two that is at least the value, up to 2^31.</summary>
    public static uint Right_PowerOf2(uint v) =>
        v <= 1u << 31 ? Math.Max(1u, System.Numerics.BitOperations.RoundUpToPowerOf2(v))
            : throw new ArgumentOutOfRangeException(nameof(v), v, "No power of two in 32 bits is that large.");

    public static bool IsPowerOf2(int x) => System.Numerics.BitOperations.IsPow2(x);

    public static ulong MakeUInt32ToUInt64High(ulong value) => value << 32;

    /// <summary>From 0 to 1; 0 if the total is 0.</summary>
    public static float CalculateRatio(ulong currentNum, ulong fullNum) =>
        fullNum == 0 ? 0f : Numbers.Clamp01((float)(double)currentNum / (float)(double)fullNum);

    public static float SmoothStep(float from, float to, float t) => Numbers.SmoothStep(from, to, t);

    public static float Lerp(float from, float to, float t) => Numbers.Lerp(from, to, t);

    private static Vector3 OnGround(Vector3 point) => new(point.x, 0f, point.z);

    private static float Wrap(float value, float turn)
    {
        var rest = value % turn;
        return rest < 0f ? rest + turn : rest;
    }
}
