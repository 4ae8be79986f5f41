/*
 * Turns linear progress into eased progress for tweens. Sample clamps the input, then picks a
 * curve; a method without its own case stays linear. Ease-out and bounce-out mirror their
 * counterparts by running them backwards.
 */
using static Mirad.TweenBase;

namespace Mirad;

/// <summary>The six basic easing functions from 0 to 1.</summary>
internal static class Easing
{
    private const float Quarter = MathF.PI / 2, Turn = MathF.PI * 2;

    /// <param name="steeper">If true, the three eased functions are steeper.</param>
    public static float Sample(float t, Method method, bool steeper = false)
    {
        t = Numbers.Clamp01(t);
        return method switch
        {
            Method.EaseIn => Sharpened(1 - MathF.Sin(Quarter * (1 - t)), steeper),
            Method.EaseOut => 1 - Sharpened(1 - MathF.Sin(Quarter * t), steeper),
            Method.EaseInOut => InOut(t, steeper),
            Method.BounceIn => Bounce(t),
            Method.BounceOut => 1 - Bounce(1 - t),
            _ => t,
        };
    }

    /// <summary>A fall and three bounces, each with a quarter of the previous height.</summary>
    public static float Bounce(float t) => t switch
    {
        < 0.363636f => Hop(t, 0, 0),
        < 0.727272f => Hop(t, 0.545454f, 0.75f),
        < 0.90909f => Hop(t, 0.818181f, 0.9375f),
        _ => Hop(t, 0.9545454f, 0.984375f),
    };

    /// <summary>
    /// A parabola with its low point at the middle; the second hop dips to 0.75 at 0.545454 and is
    /// back at about 1 by 0.727272.
    /// </summary>
    private static float Hop(float t, float middle, float lowest) => 7.5625f * (t - middle) * (t - middle) + lowest;

    /// <summary>
    /// Squaring a value between 0 and 1 keeps both ends fixed and lowers the rest, as 0.5 becomes
    /// 0.25.
    /// </summary>
    private static float Sharpened(float value, bool steeper) => steeper ? value * value : value;

    private static float InOut(float t, bool steeper)
    {
        var value = t - MathF.Sin(Turn * t) / Turn;
        if (!steeper) return value;
        var fromMiddle = 2 * value - 1;
        var toEnd = 1 - MathF.Abs(fromMiddle);
        // Squares the distance to the nearer end, keeping both halves symmetric: t = 0.25 gives
        // about 0.091 before and 0.017 after.
        return MathF.Sign(fromMiddle) * (1 - toEnd * toEnd) / 2 + 0.5f;
    }
}
