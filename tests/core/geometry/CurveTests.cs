/*
 * Checks flight, pop-up and Bézier curves by comparing their values at chosen times with numbers
 * worked out by hand. Curves are read either at a time given outright or by time steps that the
 * curve adds up itself, so the order of the step calls within a test matters. A flight answers
 * null once its time is over, and Near turns an unexpected null into a failure before it compares
 * positions.
 */
using Mirad.Maths;
using Xunit;
using static Mirad.EasyMath;

namespace Mirad.Tests;

public sealed class CurveTests
{
    private const float QuarterTurn = MathF.PI / 2f;
    private static readonly Vector3 Target = new(8f, 0f, 0f);

    private static void Near(Vector3 expected, Vector3? actual)
    {
        Assert.NotNull(actual);
        Assert.True(Vector3.Distance(expected, actual.Value) < 1e-4f, $"{actual} instead of {expected}");
    }

    [Fact]
    public void An_arc_peaks_halfway_and_ends_at_the_target()
    {
        var curve = new ConstCurve(1f, default, Target, QuarterTurn);
        Near(new(4f, 3f, 0f), curve.UpdateCurvePosByNormalizedTime(0.5f));
        Near(Target, curve.UpdateCurvePosByNormalizedTime(1f));
        Assert.Null(curve.UpdateCurvePosByNormalizedTime(1.01f));
        // Same angle, half the distance: the peak drops from 3 to 0.75, so the height follows the
        // square of the distance.
        Near(new(2f, 0.75f, 0f), new ConstCurve(1f, default, Target / 2f, QuarterTurn).UpdateCurvePosByNormalizedTime(0.5f));
        // Times given outright do not move the curve's own clock, so the first step of 0.4 equals
        // time 0.4. The second step reaches 0.8, the third 1.2 and therefore null.
        Near(curve.UpdateCurvePosByNormalizedTime(0.4f)!.Value, curve.UpdateCurvePosByDeltaTime(0.4f));
        Assert.NotNull(curve.UpdateCurvePosByDeltaTime(0.4f));
        Assert.Null(curve.UpdateCurvePosByDeltaTime(0.4f));
        Near(new(1f, 0f, 0f), new Straightline(5f, default, Target).UpdateCurvePosByDeltaTime(0.1f));
    }

    [Fact]
    public void Every_flight_starts_at_the_start_and_arrives_at_the_target()
    {
        Vector3 start = new(1f, 2f, 3f), target = new(5f, 2f, -9f);
        // The order matters: index 3 and the last entry are picked out again after the loops.
        ConstCurve[] curves =
        [
            new Straightline(1f, start, target), new SerpentineCurve(1f, start, target), new UVNAxisCurve(1f, start, target, 1f),
            new LocalAxisCurve(1f, start, target, 1f), new UVNAxisCurve_Accelerate(1f, start, target, 1f),
        ];
        foreach (var curve in curves)
        {
            Near(start, curve.UpdateCurvePosByNormalizedTime(0f));
            // The waves are wherever they are at that moment; the ground below them is the target's.
            Near(target, curve is SerpentineCurve ? curve.UpdateCurvePosByNormalizedTime(1f)!.Value with { y = 2f }
                : curve.UpdateCurvePosByNormalizedTime(1f));
        }
        foreach (var curve in (ConstCurve[])[new UVNAxisCurve_Serpentine(1f, start, target), new UVNAxisCurve_Cyclone(1f, start, target)])
            Near(target, curve.UpdateCurvePosByNormalizedTime(1f));
        Near(target, curves[^1].UpdateCurvePosByNormalizedTime(0.57f));
        // After Clear, even time 0, which gave the start before, yields null.
        curves[3].Clear();
        Assert.Null(curves[3].UpdateCurvePosByNormalizedTime(0f));
    }

    [Fact]
    public void A_complex_curve_eases_ground_and_height_separately()
    {
        // At half time the ground has covered 10 × 0.5 = 5, the height only 10 × 0.5² = 2.5.
        var curve = new ComplexCurve(1f, default, new(10f, 10f, 0f), ComplexCurve.TweenType.linear, ComplexCurve.TweenType.easeInQuad);
        Near(new(5f, 2.5f, 0f), curve.UpdateCurvePosByDeltaTime(0.5f));
        var still = new ComplexCurve(1f, Vector3.One, Vector3.Up, ComplexCurve.TweenType.DEFAULT, ComplexCurve.TweenType.DEFAULT);
        Near(default, still.UpdateCurvePosByDeltaTime(0.5f));
        // The second step brings the clock to exactly 1, and reaching the duration already ends
        // this curve.
        Assert.Null(still.UpdateCurvePosByDeltaTime(0.5f));
    }

    [Fact]
    public void A_scaled_curve_bends_through_its_inner_point()
    {
        var curve = new ScaleableAnimeCurve(1f, new(5f, 0f, -0.05f), 0f, 0f);
        Near(new(0.91f, 0.49f, 0.49f), curve.EvaluateCurve(0.7f));
        // x follows 1 − 0.3² = 0.91, y and z follow 0.7² = 0.49. The scales 0 and -0.05 act as 0.1
        // and -0.1 here, hence 0.049 and -0.049.
        Near(new(0.91f * 5f, 0.049f, -0.049f), curve.ScaleCurvePosByCurrentTime(0.7f));
        Near(curve.ScaleCurvePosByCurrentTime(0.1f)!.Value, curve.ScaleCurvePosByDeltaTime(0.1f));
        Near(default, curve.EvaluateCurve(1f));
    }

    [Fact]
    public void A_number_pops_up_and_fades()
    {
        var curve = new PreSettingAnimeCurve(1f, 0f);
        Vector2 place = default;
        float alpha = -1f, scale = -1f;
        Assert.True(curve.UpdatePos(0.3f, ref place));
        Assert.Equal(new(100f, 40f), place);
        Assert.True(curve.UpdatePos(1f, ref place));
        Assert.Equal(new(100f, 0f), place);
        // Each call runs only if those before it returned false, so one true result fails the
        // whole line.
        Assert.False(curve.UpdateAlpha(0.2f, ref alpha) || curve.UpdateAlpha(0.95f, ref alpha) || curve.UpdateScale(0.7f, ref scale));
        Assert.True(curve.UpdateAlpha(0.6f, ref alpha) && curve.UpdateScale(0.1f, ref scale));
        Assert.Equal((0.5f, 3f), (alpha, scale), (a, b) => MathF.Abs(a.Item1 - b.Item1) < 1e-5f && MathF.Abs(a.Item2 - b.Item2) < 1e-5f);
        Assert.True(new PreSettingAnimeCurveUpgrade(1f, 0f).UpdatePos(1f, ref place));
        Assert.Equal(new(150f, -250f), place);
    }

    [Fact]
    public void Bezier_curves_interpolate_their_points()
    {
        Assert.Equal(new(0f, 200f), ThreePointBezierVec2.CurveUp.InterpolationPos(1.5f));
        Assert.Equal(new(0f, -150f), ThreePointBezierVec2.CurveDown.InterpolationPos(1f));
        // The weights at 0.5 are 1/4, 1/2 and 1/4: half of (0, 2) plus a quarter of (4, 0) is (1,
        // 1).
        Assert.Equal(new Vector2(1f, 1f),
            new UnlimitedPointBezier([default(Vector2), new Vector2(0f, 2f), new Vector2(4f, 0f)]).InterpolationPos(0.5f));
        // A first argument of 0 gives 1 even for C(0, 3), while C(5, 7) is 0. The factorial range
        // multiplies 5 · 4 · 3 and leaves out the 2.
        Assert.Equal((1u, 0u, 10u, 24310u, 60u), (Binomial.C(0, 3), Binomial.C(5, 7), Binomial.C(5, 2), Binomial.C(17, 9),
            Factorial.CalculateFactorialRange(5, 2)));
        // The term is 0.5 · 0.5 without the binomial coefficient 2; a time above 1 is answered
        // with -1.
        Assert.Equal((0.25f, -1f), (Binomial.BinomialNormalizeExpansion(0.5f, 2, 1), Binomial.BinomialNormalizeExpansion(1.2f, 2, 1)));
    }
}
