/*
 * Checks vectors, quaternions, matrices, colours, curves and random numbers against values worked
 * out by hand or by a second route. The tests share no objects, and Near supplies the tolerance
 * for the vector comparisons. Together they fix the conventions other code depends on: rotation
 * order, matrix layout, clip range and rounding.
 */
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class MathsTests
{
    /// <summary>
    /// Compares by the length of the difference, so angles must match as numbers: 359.9999 would
    /// not pass for 0.
    /// </summary>
    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True((expected - actual).Length < 0.001f, $"expected {expected}, got {actual}");

    /// <summary>
    /// At x = 90 and x = 270, y and z turn about the same line, so many pairs give one rotation;
    /// the expected pair has z = 0. The case with 350 requires results counted from 0 to 360, not
    /// -10.
    /// </summary>
    [Theory]
    [InlineData(30f, 40f, 50f)]
    [InlineData(350f, 10f, 200f)]
    [InlineData(90f, 45f, 0f)]
    [InlineData(270f, 300f, 0f)]
    public void Euler_angles_survive_the_conversion_to_a_quaternion(float x, float y, float z) =>
        Near(new(x, y, z), Quaternion.Euler(x, y, z).EulerAngles);

    [Fact]
    public void Euler_angles_are_applied_in_the_order_z_x_y()
    {
        // The rightmost factor acts first, so this turns about z, then x, then y.
        var q = Quaternion.AngleAxis(40f, Vector3.Up) * Quaternion.AngleAxis(30f, Vector3.Right) * Quaternion.AngleAxis(50f, Vector3.Forward);
        Assert.True(q == Quaternion.Euler(30f, 40f, 50f));
        Near(Vector3.Right, Quaternion.Euler(0f, 90f, 0f) * Vector3.Forward);
        Near(Vector3.Down, Quaternion.Euler(90f, 0f, 0f) * Vector3.Forward);
    }

    [Theory]
    [InlineData(1f, 2f, 3f)]
    [InlineData(0f, 0f, -1f)]
    [InlineData(0f, 1f, 0f)]
    [InlineData(-3f, -1f, -2f)]
    public void Look_and_FromTo_rotate_to_the_given_direction(float x, float y, float z)
    {
        var direction = new Vector3(x, y, z);
        Near(direction.Normalized, Quaternion.Look(direction) * Vector3.Forward);
        // For (0, 0, -1) the two directions are opposite and their cross product is zero, so the
        // rotation axis has to be chosen some other way.
        Near(direction.Normalized, Quaternion.FromTo(Vector3.Forward, direction) * Vector3.Forward);
        // Look must not roll: the right axis stays level. Straight up is left out, because there
        // the up direction gives no hint of where right lies.
        if (y != 1f) Assert.True((Quaternion.Look(direction) * Vector3.Right).y is < 0.001f and > -0.001f);
    }

    [Fact]
    public void A_matrix_and_its_inverse_transform_points()
    {
        var rotation = Quaternion.Euler(10f, 20f, 30f);
        var matrix = Matrix4x4.Trs(new(1f, 2f, 3f), rotation, new(2f, 3f, 4f));
        var point = new Vector3(5f, 6f, 7f);
        // Scale comes first, then rotation, then translation: (5, 6, 7) becomes (10, 18, 28), is
        // turned and then moved by (1, 2, 3).
        var moved = new Vector3(1f, 2f, 3f) + rotation * Vector3.Scale(point, new(2f, 3f, 4f));
        Near(moved, matrix.MultiplyPoint(point));
        Near(point, matrix.Inverse.MultiplyPoint(moved));
        // The left factor acts last, so it doubles the translation as well.
        Near(moved * 2f, (Matrix4x4.Scale(new(2f, 2f, 2f)) * matrix).MultiplyPoint(point));
        // The single index runs down the columns: 12 is the x translation, and row 1, column 2 is
        // 1 + 2 * 4 = 9.
        Assert.Equal(1f, matrix[12]);
        Assert.Equal(matrix.m12, matrix[9]);
        Assert.True(matrix.Rotation == rotation);
        var parent = Matrix4x4.Trs(new(7f, 8f, 9f), Quaternion.Euler(40f, 50f, 60f), new(1f, 2f, 3f));
        Matrix4x4.Trs(parent, new(1f, 2f, 3f), rotation, new(2f, 3f, 4f), out var below);
        for (var i = 0; i < 16; i++) Assert.Equal((parent * matrix)[i], below[i], 0.0001f);
    }

    [Fact]
    public void Projections_map_to_clip_space_from_minus_one_to_one()
    {
        // With 90 degrees of height the view is 1 high and 2 wide to each side at distance 1, so
        // (2, 1, -1) is a corner of the near plane. The view looks along negative z.
        var perspective = Matrix4x4.Perspective(90f, 2f, 1f, 10f);
        Near(new(1f, 1f, -1f), perspective.ProjectPoint(new(2f, 1f, -1f)));
        Near(new(0f, 0f, 1f), perspective.ProjectPoint(new(0f, 0f, -10f)));
        Near(new(-1f, 1f, 1f), Matrix4x4.Orthographic(-3f, 3f, -2f, 2f, 0f, 8f).MultiplyPoint(new(-3f, 2f, -8f)));
    }

    [Fact]
    public void SmoothDamp_from_rest_follows_its_formula()
    {
        // Here x = 0.64. From rest, 6 units above the target, the result is 4 + 6 * 1.64 / 1.898,
        // about 9.184; the polynomial stands in for the exponential function.
        var x = 2f * 0.016f / 0.05f;
        var velocity = Vector3.Zero;
        var moved = Vector3.SmoothDamp(new(10f, 0f, 0f), new(4f, 0f, 0f), ref velocity, 0.05f, 0.016f);
        Assert.Equal(4f + 6f * (1f + x) / (1f + x + 0.48f * x * x + 0.235f * x * x * x), moved.x, 0.0001f);
        var speed = 0f;
        Assert.Equal(moved.x, Numbers.SmoothDamp(10f, 4f, ref speed, 0.05f, 0.016f), 0.0001f);
    }

    /// <summary>
    /// Short forms double each digit, so the final 8 in "#f008" is hex 88, which is 136.
    /// </summary>
    [Theory]
    [InlineData("#f00", 255, 0, 0, 255)]
    [InlineData("#f008", 255, 0, 0, 136)]
    [InlineData("#ECD69C", 236, 214, 156, 255)]
    [InlineData("#01020304", 1, 2, 3, 4)]
    [InlineData("Orange", 255, 165, 0, 255)]
    public void Colours_are_parsed_from_hex_and_names(string text, byte r, byte g, byte b, byte a)
    {
        Assert.True(Color32.TryParse(text, out var color));
        Assert.Equal(new(r, g, b, a), color);
    }

    [Theory]
    [InlineData("")]
    [InlineData("#12345")]
    [InlineData("#ggg")]
    [InlineData("reddish")]
    public void An_invalid_colour_is_refused(string text) => Assert.False(Color.TryParse(text, out _));

    [Fact]
    public void Bytes_survive_the_conversion_to_a_colour_and_fractions_are_truncated()
    {
        // The conversion back truncates, so a fraction rounded slightly low would lose a whole
        // step; hence the test of all 256 values. 0.5 * 255 = 127.5 gives 127.
        for (var i = 0; i < 256; i++) Assert.Equal(i, ((Color32)(Color)new Color32((byte)i, 0, 0)).r);
        Assert.Equal(127, ((Color32)new Color(0.5f, 0f, 0f)).r);
    }

    [Fact]
    public void A_curve_is_smooth_between_its_keys_and_constant_outside()
    {
        // The keys are passed in reverse, so the curve has to sort them. With flat tangents, time
        // 0.5 is a quarter of the way: 3 * 0.0625 - 2 * 0.015625 = 0.15625, times 10 is 1.5625.
        var curve = new Curve(new CurveKey(2f, 10f, 0f, 0f), new CurveKey(0f, 0f, 0f, 0f));
        Assert.Equal([0f, 0f, 1.5625f, 5f, 10f, 10f], new[] { -1f, 0f, 0.5f, 1f, 2f, 3f }.Select(curve.Evaluate));
        Assert.Equal(2.5f, Curve.Linear((0f, 0f), (2f, 10f)).Evaluate(0.5f), 0.0001f);
        Assert.Equal(2f, curve.Length);
    }

    [Fact]
    public void Random_numbers_stay_within_their_range()
    {
        Dice.Seed = 7;
        // The upper bound is excluded: -2 to 3 gives five values. Setting the same seed again must
        // repeat the sequence.
        var rolls = Enumerable.Range(0, 2000).Select(_ => Dice.Range(-2, 3)).ToList();
        Assert.Equal([-2, -1, 0, 1, 2], rolls.Distinct().Order());
        Dice.Seed = 7;
        Assert.Equal(rolls[..10], Enumerable.Range(0, 10).Select(_ => Dice.Range(-2, 3)));
        Assert.Equal(int.MaxValue - 1, Dice.Range(int.MaxValue - 1, int.MaxValue));
    }
}
