/*
 * Computes eased values between a start and an end, without any state. Most curves are a private
 * function of the fraction, such as Power2 or Back, that gives 1 at 1 and is 0, or almost 0, at 0.
 * The public ease methods pick such a curve, and In, Out or InOut applies it forwards, reversed or
 * both, and scales it to the range. The methods linear, clerp, spring and punch have formulas of
 * their own.
 */
using Mirad.Maths;

namespace Mirad;

// Arguments are start value, end value and the elapsed fraction. Only "linear" and "spring" clamp the fraction; the others
// extrapolate.
public static partial class EasyMath
{
    /// <summary>
    /// The names equal those of the methods below; punch differs in taking an amplitude instead of
    /// a start and an end. No numbers are given, so a member inserted in the middle changes the
    /// values of all after it.
    /// </summary>
    public enum EaseType
    {
        easeInQuad, easeOutQuad, easeInOutQuad, easeInCubic, easeOutCubic, easeInOutCubic, easeInQuart, easeOutQuart, easeInOutQuart,
        easeInQuint, easeOutQuint, easeInOutQuint, easeInSine, easeOutSine, easeInOutSine, easeInExpo, easeOutExpo, easeInOutExpo,
        easeInCirc, easeOutCirc, easeInOutCirc, linear, spring, easeInBounce, easeOutBounce, easeInOutBounce, easeInBack, easeOutBack,
        easeInOutBack, easeInElastic, easeOutElastic, easeInOutElastic, punch,
    }

    /// <summary>
    /// Makes Back fall to about -0.1 near v = 0.42, so easeInBack first moves away from the end by
    /// a tenth of the range.
    /// </summary>
    private const float Overshoot = 1.70158f;
    /// <summary>
    /// InOut halves the height of the curve. With this larger value Back falls to about -0.2, which
    /// leaves a tenth of the range again.
    /// </summary>
    private const float WideOvershoot = Overshoot * 1.525f;
    /// <summary>
    /// Length of one swing as a fraction of the whole time: 1 / 0.3 gives three and a third swings.
    /// It is shared by punch and Elastic.
    /// </summary>
    private const float ElasticPeriod = 0.3f;
    /// <summary>
    /// A quarter of a swing, which puts a peak of the sine exactly at the end of Elastic.
    /// </summary>
    private const float ElasticShift = ElasticPeriod / 4f;

    public static float linear(float start, float end, float value) => Numbers.Lerp(start, end, value);

    /// <summary>Interpolates degrees along the shorter way. The result may exceed 360.</summary>
    public static float clerp(float start, float end, float value) => (end - start) switch
    {
        < -180f => start + (360f - start + end) * value,
        > 180f => start - (360f - end + start) * value,
        _ => start + (end - start) * value,
    };

    public static float spring(float start, float end, float value)
    {
        // Beyond 1 the base of the power below would be negative, which gives NaN with the
        // exponent 2.2.
        var v = Numbers.Clamp01(value);
        // The sine term swings ever faster and fades to 0 at v = 1, where only v is left.
        var swing = MathF.Sin(v * MathF.PI * (0.2f + 2.5f * v * v * v)) * MathF.Pow(1f - v, 2.2f) + v;
        // The last factor falls from 2.2 to 1, so the result passes the end early and then
        // settles. For v = 0.5, swing is about 0.657 and the factor 1.6, which gives 1.05 of the
        // range; for v = 1 it is exactly 1.
        return start + (end - start) * swing * (1f + 1.2f * (1f - v));
    }

    public static float easeInQuad(float start, float end, float value) => In(start, end, value, Power2);
    public static float easeOutQuad(float start, float end, float value) => Out(start, end, value, Power2);
    public static float easeInOutQuad(float start, float end, float value) => InOut(start, end, value, Power2);
    public static float easeInCubic(float start, float end, float value) => In(start, end, value, Power3);
    public static float easeOutCubic(float start, float end, float value) => Out(start, end, value, Power3);
    public static float easeInOutCubic(float start, float end, float value) => InOut(start, end, value, Power3);
    public static float easeInQuart(float start, float end, float value) => In(start, end, value, Power4);
    public static float easeOutQuart(float start, float end, float value) => Out(start, end, value, Power4);
    public static float easeInOutQuart(float start, float end, float value) => InOut(start, end, value, Power4);
    public static float easeInQuint(float start, float end, float value) => In(start, end, value, Power5);
    public static float easeOutQuint(float start, float end, float value) => Out(start, end, value, Power5);
    public static float easeInOutQuint(float start, float end, float value) => InOut(start, end, value, Power5);
    public static float easeInSine(float start, float end, float value) => In(start, end, value, Sine);
    public static float easeOutSine(float start, float end, float value) => Out(start, end, value, Sine);
    public static float easeInOutSine(float start, float end, float value) => InOut(start, end, value, Sine);
    public static float easeInExpo(float start, float end, float value) => In(start, end, value, Exponential);
    public static float easeOutExpo(float start, float end, float value) => Out(start, end, value, Exponential);
    public static float easeInOutExpo(float start, float end, float value) => InOut(start, end, value, Exponential);
    public static float easeInCirc(float start, float end, float value) => In(start, end, value, Circle);
    public static float easeOutCirc(float start, float end, float value) => Out(start, end, value, Circle);
    public static float easeInOutCirc(float start, float end, float value) => InOut(start, end, value, Circle);
    /// <summary>
    /// Bounce already has its bounces at the end, unlike the other curves, which are ease-ins. So
    /// In and Out are swapped here and in easeOutBounce.
    /// </summary>
    public static float easeInBounce(float start, float end, float value) => Out(start, end, value, Bounce);
    public static float easeOutBounce(float start, float end, float value) => In(start, end, value, Bounce);
    public static float easeInBack(float start, float end, float value) => In(start, end, value, v => Back(v, Overshoot));
    public static float easeOutBack(float start, float end, float value) => Out(start, end, value, v => Back(v, Overshoot));
    public static float easeInOutBack(float start, float end, float value) => InOut(start, end, value, v => Back(v, WideOvershoot));
    /// <summary>
    /// InOut needs an ease-in, so Bounce is reversed first.
    /// </summary>
    public static float easeInOutBounce(float start, float end, float value) => InOut(start, end, value, v => 1f - Bounce(1f - v));
    public static float easeInElastic(float start, float end, float value) => In(start, end, value, Elastic);
    public static float easeOutElastic(float start, float end, float value) => Out(start, end, value, Elastic);
    public static float easeInOutElastic(float start, float end, float value) => InOut(start, end, value, Elastic);

    /// <summary>Oscillates around 0 and fades out.</summary>
    public static float punch(float amplitude, float value) =>
        value is 0f or 1f ? 0f : amplitude * MathF.Pow(2f, -10f * value) * MathF.Sin(value * MathF.Tau / ElasticPeriod);

    // Ease-out is a reversed ease-in; ease-in-out combines both.
    private static float In(float start, float end, float value, Func<float, float> ease) => start + (end - start) * ease(value);

    /// <summary>
    /// Reverses both time and value. From 0 to 10 at 0.5, Power2 gives 10 * (1 - 0.25) = 7.5, where
    /// In gives 2.5.
    /// </summary>
    private static float Out(float start, float end, float value, Func<float, float> ease) => start + (end - start) * (1f - ease(1f - value));

    /// <summary>
    /// Each half runs the curve at double speed and half height, the second one reversed. They meet
    /// in the middle only because a curve gives 1 at 1. With Power2 from 0 to 10, the fraction 0.25
    /// gives 1.25 and 0.75 gives 8.75.
    /// </summary>
    private static float InOut(float start, float end, float value, Func<float, float> ease) =>
        start + (end - start) * (value < 0.5f ? 0.5f * ease(2f * value) : 1f - 0.5f * ease(2f - 2f * value));

    private static float Power2(float v) => v * v;
    private static float Power3(float v) => v * v * v;
    private static float Power4(float v) => v * v * v * v;
    private static float Power5(float v) => v * v * v * v * v;
    private static float Sine(float v) => 1f - MathF.Cos(v * MathF.PI / 2f);
    /// <summary>
    /// At 0 this is 1/1024 rather than 0, so easeInExpo begins, and easeOutExpo ends, about a
    /// thousandth of the range away from the exact value.
    /// </summary>
    private static float Exponential(float v) => MathF.Pow(2f, 10f * (v - 1f));
    /// <summary>
    /// Needs v from -1 to 1; outside, the root of a negative number is NaN.
    /// </summary>
    private static float Circle(float v) => 1f - MathF.Sqrt(1f - v * v);
    /// <summary>
    /// Negative for v between 0 and overshoot / (overshoot + 1), about 0.63 for the smaller
    /// constant; the result is then on the far side of the start.
    /// </summary>
    private static float Back(float v, float overshoot) => v * v * ((overshoot + 1f) * v - overshoot);

    /// <summary>
    /// At 0 the formula would give about -0.0005, so the ends are returned as they are.
    /// </summary>
    private static float Elastic(float v) =>
        v is 0f or 1f ? v : -MathF.Pow(2f, 10f * (v - 1f)) * MathF.Sin((v - 1f - ElasticShift) * MathF.Tau / ElasticPeriod);

    // Four parabolas of decreasing height, inverted.
    private static float Bounce(float v)
    {
        // The strength is the square of the width, so the first parabola reaches exactly 1 at v =
        // 1 / 2.75.
        const float strength = 7.5625f, width = 2.75f;
        // Picks the centre and lowest point of the parabola for v. Neighbours meet at 1: the
        // second is 0.5 / 2.75 wide on each side, which adds 0.25 to its 0.75.
        var (middle, height) = v < 1f / width ? (0f, 0f) : v < 2f / width ? (1.5f, 0.75f) : v < 2.5f / width ? (2.25f, 0.9375f) : (2.625f, 0.984375f);
        // For v = 0.5 the second parabola applies: u = 0.5 - 1.5 / 2.75, about -0.045, and the
        // result is 0.0156 + 0.75, about 0.766.
        var u = v - middle / width;
        return strength * u * u + height;
    }
}
