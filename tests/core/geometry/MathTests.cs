/*
 * Pins down the results of the math helpers: fast approximations, 2D shape tests, boxes and
 * frustums, interpolators, easing and matrices. Expected values are written out as numbers, and a
 * tolerance is given where rounding may differ. The approximations are compared exactly instead,
 * so a more precise implementation would fail here too. Boxes and interpolators keep state between
 * calls, so in their tests the sequence of calls is part of what is checked.
 */
using Common;
using Math3d;
using MathEx;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class MathTests
{
    [Fact]
    public void Fast_functions_keep_their_constants()
    {
        // The results lie about 0.17 % below the true 1, 0.5 and 2.
        Assert.Equal([0.9983081f, 0.49915406f, 1.9966162f], new[] { 1f, 4f, 0.25f }.Select(MathLib.InvSqrt));
        // The tiny 1e-40 is treated like zero.
        Assert.Equal([0f, 0f, 1.9966162f], new[] { 0f, 1e-40f, 4f }.Select(MathLib.FastSqrt1));
        // This variant is coarser: 9 gives 3.125 and 2 gives 1.5. It ignores the sign, so -4 gives
        // 2, and for 0 it returns a tiny positive number instead of 0.
        Assert.Equal([3.125f, 2f, 1.5f, 2f, 8.131516e-20f], new[] { 9f, 4f, 2f, -4f, 0f }.Select(MathLib.FastSqrt2));
        // Halves go to the even neighbour: 2.5 becomes 2, but 3.5 becomes 4.
        Assert.Equal([2, 4, -2, 1], new[] { 2.5f, 3.5f, -2.5f, 1.2f }.Select(MathLib.FloatToInt));
        // The result is the exponent of the float, rounded down: 0.75 lies between 1/2 and 1 and
        // gives -1. Zero has an exponent field of 0, which minus the bias of 127 gives -127.
        Assert.Equal([0, -1, -127], new[] { 1f, 0.75f, 0f }.Select(MathLib.IntLog2));
        Assert.Equal([0f, 0f, 1f], new[] { -3f, -0f, 1.7f }.Select(MathLib.Clamp01));
        Assert.Equal(-5f, MathLib.IntToFloat(-5));
        // Powers of two stay as they are, others go up to the next one, and 0 counts as 1.
        Assert.Equal([1u, 1u, 8u, 1u << 31], new[] { 0u, 1u, 5u, 1u << 31 }.Select(MathLib.Right_PowerOf2));
        // Angles end up from 0 up to but not including 360. A ratio with 0 as its second number is
        // 0 instead of a division by zero, and 7 to 5 stops at 1.
        Assert.Equal((330f, 0f, 0f, 1f), (MathLib.NormalizeAngle(-30), MathLib.NormalizeAngle(720), MathLib.CalculateRatio(5, 0),
            MathLib.CalculateRatio(7, 5)));
    }

    /// <summary>
    /// Height is ignored, as (1, 5, 0) shows, and the left side counts as 270, not -90. A vector
    /// without any ground direction falls back to 90.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1, 0)]
    [InlineData(1, 5, 0, 90)]
    [InlineData(0, 0, -1, 180)]
    [InlineData(-1, 0, 0, 270)]
    [InlineData(0, 1, 0, 90)]   // straight up faces nowhere
    public void Yaw_is_measured_from_z_to_x(float x, float y, float z, float degrees) =>
        Assert.Equal(degrees, MathLib.CalculateYaw(new(x, y, z)) * Numbers.RadiansToDegrees, 0.001f);

    /// <summary>
    /// The sector opens 45 degrees to either side of the x axis. At (3, 3.5) the centre is 0.5 / √2
    /// ≈ 0.35 beyond the edge, less than the radius of 1, whereas (0, 3) is 2.1 away. A circle
    /// centred on the tip does not count as meeting.
    /// </summary>
    [Theory]
    [InlineData(3f, 0f, true)]
    [InlineData(0f, 3f, false)]
    [InlineData(3f, 3.5f, true)]     // over the edge, but touching it
    [InlineData(0f, 0f, false)]
    [InlineData(-1f, 0f, false)]
    public void Sector_overlaps_circle(float x, float y, bool meets)
    {
        var sector = new Math2d.Sector(default, 5f, Vector2.Right, MathF.PI / 4f);
        Assert.Equal(meets, Math2d.CollisionTest(sector, new Math2d.Circle(new(x, y), 1f)));
    }

    /// <summary>
    /// The sector takes half the angle, so 432 degrees arrive as 216, more than the half turn that
    /// already covers everything.
    /// </summary>
    [Theory]
    [InlineData(360)]
    [InlineData(432)]   // a skill's angle grows with its caster
    public void A_full_circle_overlaps_whoever_is_behind(float degrees)
    {
        for (var i = 0; i < 100; i++)
        {
            // The loop counter serves as an angle in radians, which spreads the directions. The
            // circle sits exactly opposite each of them, where rounding could tip the angle test
            // either way.
            var dir = new Vector2(MathF.Sin(i), MathF.Cos(i)).Normalized;
            var circle = new Math2d.Sector(default, 5f, dir, degrees / 2f * Numbers.DegreesToRadians);
            Assert.True(Math2d.CollisionTest(circle, new Math2d.Circle(dir * -3f, 1f)));
        }
    }

    [Fact]
    public void Box_overlaps_only_in_front_of_its_back()
    {
        var box = new Math2d.Obb(default, Vector2.Right, 2f, 4f);
        Assert.True(Math2d.CollisionTest(box, new Vector2(2, 1)));
        Assert.False(Math2d.CollisionTest(box, new Vector2(2.01f, 0)));
        Assert.True(Math2d.CollisionTest(box, new Math2d.Circle(new(2.5f, 0), 1f)));
        Assert.False(Math2d.CollisionTest(box, new Math2d.Circle(new(-2.5f, 0), 1f)));
        // With 0 as its last argument the box begins at its position: 1 to the side and 6 ahead is
        // still inside, 0.1 behind is not.
        var ahead = new Math2d.Obb(default, Vector2.Up, 1f, 6f, 0);
        Assert.True(Math2d.CollisionTest(ahead, new Vector2(1, 6)));
        Assert.False(Math2d.CollisionTest(ahead, new Vector2(0, -0.1f)));
    }

    /// <summary>
    /// The circle has radius 1 around the origin. Null means that the endless line misses it, an
    /// empty array that only the segment does. Points come in the order from start to end, a
    /// tangent gives one, and a segment without length inside the circle gives its own position
    /// although that is not on the rim.
    /// </summary>
    public static TheoryData<Vector2, Vector2, Vector2[]?> Segments => new()
    {
        { new(-2, 0), new(2, 0), [new(-1, 0), new(1, 0)] },
        { new(0, 0), new(2, 0), [new(1, 0)] },
        { new(-2, 1), new(2, 1), [new(0, 1)] },
        { new(-2, 2), new(2, 2), null },
        { new(2, 0), new(3, 0), [] },
        { new(0.5f, 0), new(0.5f, 0), [new(0.5f, 0)] },
    };

    [Theory, MemberData(nameof(Segments))]
    public void Segment_intersects_circle(Vector2 start, Vector2 end, Vector2[]? points) =>
        Assert.Equal(points, Math2d.Intersect_LineSegment_Circle(new(default, 1f), new(start, end)));

    [Fact]
    public void Rotated_boxes_overlap_unless_a_plane_separates_them()
    {
        // The second argument is the full size, so each box reaches 0.5 from its centre. Two of
        // them touch at a distance of exactly 1, and touching counts as overlap.
        var box = new OBB(Vector3.Zero, Vector3.One);
        Assert.True(box.Intersects(new OBB(new(1f, 0, 0), Vector3.One)));
        Assert.False(box.Intersects(new OBB(new(1.01f, 0, 0), Vector3.One)));
        // Turned by 45 degrees, a box reaches √0.5 ≈ 0.707 along x. Together with the other 0.5
        // that is 1.207, between the two distances tried.
        Assert.True(box.Intersects(Turned(1.2f)));
        Assert.False(box.Intersects(Turned(1.25f)));

        // Edge against edge: only the plane along both edges parts them.
        var tipped = new OBB(Vector3.Zero, Vector3.One);
        tipped.Transform(Matrix4x4.Trs(new(1.15f, 1.15f, 0), Maths.Quaternion.Euler(45, 0, 45), Vector3.One));
        Assert.False(box.Intersects(tipped));

        static OBB Turned(float x)
        {
            var turned = new OBB(Vector3.Zero, Vector3.One);
            turned.Transform(Matrix4x4.Trs(new(x, 0, 0), Maths.Quaternion.AngleAxis(45, Vector3.Up), Vector3.One));
            return turned;
        }
    }

    [Fact]
    public void Moving_a_box_scales_it_and_starts_from_its_own_centre()
    {
        var box = new OBB(new Vector3(1, 0, 0), new Vector3(2, 4, 6));
        var twice = Matrix4x4.Trs(new(10, 0, 0), Maths.Quaternion.Identity, new(2, 2, 2));
        // Each call places the centre anew from the one given at construction: 1 · 2 + 10 = 12
        // both times, not 34 after the second. The extents do build up, from (1, 2, 3) through (2,
        // 4, 6) to (4, 8, 12), while the axes keep length one.
        box.Transform(twice);
        box.Transform(twice);
        Assert.Equal(new Vector3(12, 0, 0), box.center);
        Assert.Equal(new Vector3(4, 8, 12), box.extents);
        Assert.Equal(Vector3.Right, box.xAxis);
    }

    [Fact]
    public void A_frustum_contains_boxes_in_front_of_the_camera()
    {
        // The camera looks along z, its view along -z.
        var view = Matrix4x4.Scale(new(1, 1, -1));
        var frustum = new ViewFrustum(Matrix4x4.Perspective(60, 1, 0.3f, 100) * view, false);
        Assert.True(frustum.IntersectsWithoutBoxTest(new Bounds(new(0, 0, 10), Vector3.One)));
        Assert.False(frustum.IntersectsWithoutBoxTest(new Bounds(new(0, 0, -10), Vector3.One)));
        // The box spans 101.5 to 102.5 along z and so lies wholly behind the far plane at 100.
        Assert.False(frustum.IntersectsWithoutBoxTest(new Bounds(new(0, 0, 102), Vector3.One)));
        // At a depth of 11 the view is 11 · tan 30° ≈ 6.4 wide to each side, so a box that begins
        // at x = 9 is outside.
        Assert.False(frustum.IntersectsWithoutBoxTest(new AABB(new(9, 0, 10), new(10, 1, 11))));
        // A frustum made without a matrix lets the same box through.
        Assert.True(new ViewFrustum().IntersectsWithoutBoxTest(new AABB(new(9, 0, 10), new(10, 1, 11))));
    }

    [Fact]
    public void Interpolators_end_exactly_on_their_target()
    {
        var speed = new Interpolator_Linear();
        speed.SetDest(10);
        // The sign of the speed does not decide the direction: the value still climbs towards 10,
        // and the step from 8 to 12 is cut off there.
        speed.SetSpeed(-4);
        Assert.Equal([4f, 8f, 10f, 10f], Steps(4, () => { speed.Update(1); return speed.Get(); }));
        Assert.False(speed.IsRunning());

        var timed = new Interpolator_SimpleLinear();
        timed.SetInitial(0, 10, 2);
        Assert.Equal([2.5f, 5f, 7.5f, 10f], Steps(4, () => { timed.Update(0.5f); return timed.Get(); }));
        // A duration of zero must not lead to a division by it; the first update lands on the
        // target.
        timed.SetInitial(0, 10, 0);
        timed.Update(0.1f);
        Assert.Equal(10f, timed.Get());

        var turn = new Interpolator_Quaternion();
        var target = Maths.Quaternion.AngleAxis(90, Vector3.Up);
        turn.SetInitial(Maths.Quaternion.Identity, target, 1);
        turn.Update(0.5f);
        Assert.Equal(45f, Maths.Quaternion.Angle(Maths.Quaternion.Identity, turn.Get()), 0.01f);
        // This step passes the end, 0.5 + 0.6 = 1.1, and the one after it must not move the turn
        // any further.
        turn.Update(0.6f);
        turn.Update(0.1f);
        Assert.Equal(target.w, turn.Get().w, 1e-6f);

        static float[] Steps(int count, Func<float> step) => [.. Enumerable.Range(0, count).Select(_ => step())];
    }

    // The values come from the closed formulas of each curve at 0.3 and 0.8, from 2 to 12.
    [Theory]
    [InlineData("easeOutCubic", 8.57f, 11.92f)]
    [InlineData("easeInOutQuart", 2.648f, 11.872f)]
    [InlineData("easeInSine", 3.089935f, 8.90983f)]
    [InlineData("easeInOutExpo", 2.3125f, 11.921875f)]
    [InlineData("easeOutCirc", 9.141428f, 11.797959f)]
    [InlineData("easeOutBounce", 8.80625f, 11.4f)]
    [InlineData("easeInBounce", 2.69375f, 8.975f)]
    [InlineData("easeOutBack", 11.071323f, 12.46451f)]
    [InlineData("easeInOutElastic", 1.84375f, 11.921875f)]
    public void Easing_follows_its_formula(string name, float at03, float at08)
    {
        // The curve is looked up by name, so a renamed method fails only at run time. The delegate
        // takes start, end and time: easeOutCubic at 0.3 is 2 + 10 · (1 − 0.7³) = 8.57.
        var ease = typeof(EasyMath).GetMethod(name)!.CreateDelegate<Func<float, float, float, float>>();
        Assert.Equal(at03, ease(2, 12, 0.3f), 0.001f);
        Assert.Equal(at08, ease(2, 12, 0.8f), 0.001f);
        // The wide tolerance leaves room for formulas that stop just short of the end, such as 1 −
        // 2^-11 for an exponential one, which gives 11.995.
        Assert.Equal(12f, ease(2, 12, 1f), 0.02f);
    }

    [Fact]
    public void Helpers_convert_bytes_colours_and_powers_of_two()
    {
        // Above 2^30 the result is uint.MaxValue, not 2^31.
        Assert.Equal([1u, 1u, 2u, 4u, 1u << 30, uint.MaxValue], new[] { 0u, 1u, 2u, 3u, 1u << 30, (1u << 30) + 1 }.Select(EasyMath.NextPowerOf2));
        // The lowest byte comes first, and bytes beyond the end of the array count as zero.
        Assert.Equal((0x34, 0x0302u), (EasyMath.BytesToUInt16([0x34], 0), EasyMath.BytesToUInt32([1, 2, 3], 1)));
        // Half of 255 is cut off to 127, hence 7f and not 80.
        Assert.Equal("ff7f00", EasyMath.DecodeColorToString(new(1, 0.5f, 0)));
        // The angle takes the short way round and is not wrapped: from 350 it goes forward 10
        // degrees to 360, from 10 it goes back to 0.
        Assert.Equal((360f, 0f), (EasyMath.clerp(350, 10, 0.5f), EasyMath.clerp(10, 350, 0.5f)));
        Assert.True(new Vector3(0, 0, 2f / 3f) == EasyMath.rollingY(new(1, 0, 0), 1f / 3f, 1));
    }

    [Theory]
    [InlineData(0, 2, 3, 2, false)]
    [InlineData(0, 1, 3, 1, true)]      // touches
    [InlineData(2, 0, 4, 0, false)]     // points at it, but ends before
    [InlineData(0.5f, 0, 0.5f, 0, true)]
    public void Circle_overlaps_segment(float x1, float y1, float x2, float y2, bool meets)
    {
        Math2d.LineSegment line = new(new(x1, y1), new(x2, y2));
        // Touching counts, and a segment without length is tested as a point.
        Assert.Equal(meets, Math2d.CollisionTest(new Math2d.Circle(default, 1), line));
        // The endless line is another matter.
        Assert.Equal(MathF.Abs(y1) <= 1, Math2d.Intersect_Line_Circle(new(default, 1), line) != null);
    }

    [Fact]
    public void Matrices_scale_then_rotate_then_translate()
    {
        Vector3 scale = new(2, 3, 4), way = new(5, 6, 7), point = new(1, 1, 1);
        var turn = Maths.Quaternion.Euler(0, 90, 0);
        MathLib.CreateFromSRT(out var matrix, scale, turn, way);
        // (1, 1, 1) is scaled to (2, 3, 4), turned to (4, 3, -2) and moved to (9, 9, 5). Turning
        // before scaling would give (7, 9, 3).
        Near(new(9, 9, 5), MathLib.TransformCoord(matrix, point));
        // The point's z is left out, so its share of 4 along x is missing.
        Near(new(5, 9, 5), MathLib.TransformCoordXY(matrix, point));
        MathLib.ToMatrix4(out var quarter, turn);
        MathLib.Mul(out var half, quarter, quarter);
        Near(new(-1, 1, -1), MathLib.TransformCoord(half, point));
        MathLib.ToMatrix3(out var small, turn);
        MathLib.Mul(out var smallHalf, small, small);
        Assert.Equal((-1, 1, -1), (MathF.Round(smallHalf.m00), MathF.Round(smallHalf.m11), MathF.Round(smallHalf.m22)));
    }

    [Fact]
    public void Directions_have_length_one_and_a_default()
    {
        Vector3 start = new(1, 5, 1), end = new(4, 9, 5);
        Near(new(0.6f, 0, 0.8f), MathLib.GetDirection_XOZ(start, end));
        // Straight above one another there is no ground direction, and Left is the agreed answer.
        Near(Vector3.Left, MathLib.GetDirection_XOZ(start, start + Vector3.Up));
        Assert.Equal(5, MathLib.GetDistance_XOZ(start, end));
        // For equal points the 2D version returns (1, 1), whose length is not one.
        Assert.Equal((new Vector2(0.6f, 0.8f), Vector2.One), (MathLib.GetDirection(new(0, 0), new(3, 4)), MathLib.GetDirection(default, default)));
        Assert.Equal(1, MathLib.GetDirectionFast(new(0, 0), new(3, 4)).Length, 0.01f);
    }

    [Fact]
    public void A_box_returns_its_corners_and_points_their_covariance()
    {
        var box = new OBB(new Vector3(1, 2, 3), new Vector3(2, 4, 6));
        var corners = new List<Vector3>();
        box.GetCorners(corners);
        Assert.Equal((8, new Vector3(0, 0, 0), new Vector3(2, 4, 6)), (corners.Distinct().Count(),
            corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max)));
        // The corners lie 1, 2 and 3 from the centre along the axes, so the squares 1, 4 and 9 are
        // averaged over all 8 points, not divided by 7. The mixed terms cancel by symmetry.
        var spread = OBB.GetConvarianceMatrix(corners);
        Assert.Equal((1, 4, 9, 0, 0), (spread.m00, spread.m11, spread.m22, spread.m01, spread.m12));
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"{actual} is not {expected}");
}
