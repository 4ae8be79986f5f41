/*
 * Checks how a rectangle's anchors, offsets, pivot and size produce its position and extent inside
 * its parent. The constructor gives each test a canvas of 1280 by 720 with a box of 100 by 50 in
 * it. Positions are measured from the canvas centre, so its edges lie at 640 and 360 on either
 * side.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class RectTransformTests : GameTest
{
    private readonly RectTransform _canvas;
    private readonly RectTransform _box;

    public RectTransformTests()
    {
        _canvas = new GameObject("canvas").Add<RectTransform>();
        _canvas.SizeDelta = new(1280f, 720f);
        _box = new GameObject("box", typeof(RectTransform)).Get<RectTransform>()!;
        _box.SetParent(_canvas, false);
        _box.SizeDelta = new(100f, 50f);
    }

    /// <summary>
    /// Equal anchors leave the size alone and move the box to that point of the canvas. Split
    /// anchors add their distance to SizeDelta: 1280 + 100 = 1380 wide and 720 + 50 = 770 high.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0.5f, 0.5f, 0.5f, 0f, 0f, 100f, 50f)]
    [InlineData(0f, 0f, 0f, 0f, -640f, -360f, 100f, 50f)]
    [InlineData(1f, 1f, 1f, 1f, 640f, 360f, 100f, 50f)]
    [InlineData(0f, 0f, 1f, 1f, 0f, 0f, 1380f, 770f)]
    [InlineData(0f, 0.5f, 1f, 0.5f, 0f, 0f, 1380f, 50f)]
    public void Anchors_position_and_stretch(float left, float bottom, float right, float top, float x, float y, float width, float height)
    {
        (_box.AnchorMin, _box.AnchorMax) = (new(left, bottom), new(right, top));
        Assert.Equal((x, y), (_box.LocalPosition.x, _box.LocalPosition.y));
        Assert.Equal((width, height), (_box.Rect.Width, _box.Rect.Height));
    }

    [Fact]
    public void Offsets_move_one_corner_and_leave_the_other()
    {
        (_box.AnchorMin, _box.AnchorMax, _box.Pivot) = (Vector2.Zero, Vector2.One, new(0f, 1f));
        (_box.OffsetMin, _box.OffsetMax) = (new(10f, 20f), new(-30f, -40f));
        Span<Vector3> corners = stackalloc Vector3[4];
        _box.GetWorldCorners(corners);
        // The corners run from bottom left through top left and top right to bottom right. The
        // left edge is -640 + 10 = -630, the top 360 - 40 = 320.
        Assert.Equal([new(-630f, -340f), new(-630f, 320f), new(610f, 320f), new(610f, -340f)], corners.ToArray());
    }

    [Fact]
    public void Setting_the_local_position_updates_the_anchored_position()
    {
        _box.AnchorMin = _box.AnchorMax = Vector2.Zero;
        _box.LocalPosition = new(0f, 0f, 5f);
        // The anchor is the canvas corner at (-640, -360), so local zero lies 640 and 360 away
        // from it.
        Assert.Equal(new Vector3(640f, 360f, 5f), _box.AnchoredPosition3D);
        _canvas.SizeDelta = new(1000f, 720f);
        // The anchored position is what stays fixed: the corner moves to -500, and -500 + 640 =
        // 140.
        Assert.Equal(140f, _box.LocalPosition.x);
    }

    [Fact]
    public void The_size_version_changes_only_with_the_size()
    {
        var version = _box.SizeVersion;
        _box.AnchoredPosition = new(3f, 4f);
        // Both anchors are still the same point, so a narrower canvas cannot change the box's
        // size.
        _canvas.SizeDelta = new(1000f, 720f);
        Assert.Equal(version, _box.SizeVersion);
        _box.AnchorMax = Vector2.One;
        Assert.NotEqual(version, _box.SizeVersion);
    }

    [Fact]
    public void A_transform_keeps_its_position_when_it_becomes_a_rectangle()
    {
        var middle = new GameObject("middle").Transform;
        middle.SetParent(_canvas, false);
        middle.LocalPosition = new(10f, 20f, 0f);
        _box.SetParent(middle, false);
        _box.AnchorMax = Vector2.One;
        // A plain transform has no rectangle to stretch across, so only SizeDelta counts.
        Assert.Equal(100f, _box.Rect.Width);

        var rectangle = middle.GameObject.Add<RectTransform>();

        Assert.True(middle == null && rectangle == _box.Parent && rectangle.Parent == _canvas);
        Assert.Equal(new Vector2(10f, 20f), rectangle.AnchoredPosition);
        // The anchors now span half of the new parent's width of 100, which gives 50 + 100 = 150.
        Assert.Equal(150f, _box.Rect.Width);
        Assert.Equal(rectangle, _canvas.Child(_canvas.ChildCount - 1));
    }
}
