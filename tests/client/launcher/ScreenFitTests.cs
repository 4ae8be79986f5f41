/*
 * Checks the lowered resolution for slow phones and the layout around a screen cutout. The layout
 * test goes through Measure, which sets the screen size, restarts the game and runs the launcher's
 * check; only then does it create objects with adapters and step a frame. Screen size and
 * orientation outlive a test, so Dispose puts them back.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ScreenFitTests : GameTest
{
    private readonly ScriptedHost _host = new();

    /// <summary>
    /// The screen shrinks until one side reaches its limit of 1280 or 720, and the width gets one
    /// extra pixel: 2340 x 1080 becomes 1560 + 1 by 720, while the squarer 2048 x 1536 stops at
    /// 1280 + 1 by 960. Zeros mean a null result.
    /// </summary>
    [Theory]
    [InlineData(2560, 1440, "Mali-T760", 1281, 720)]
    [InlineData(2340, 1080, "Adreno (TM) 506", 1561, 720)]
    [InlineData(2048, 1536, "PowerVR", 1281, 960)]
    [InlineData(2560, 1440, "Adreno (TM) 630", 0, 0)]
    [InlineData(1600, 900, "Mali-T760", 0, 0)]
    public void Slow_phones_with_large_screens_get_a_lower_resolution(int width, int height, string graphics, int newWidth, int newHeight) =>
        Assert.Equal((newWidth, newHeight), Launcher.Launcher.Lowered(width, height, graphics) ?? default);

    /// <summary>
    /// With an unknown cutout the shape decides: 1560 / 720 is about 2.17 and shifts, 1440 / 720 is
    /// 2 and does not.
    /// </summary>
    [Theory]
    [InlineData(1280, Cutout.Present, 72)]
    [InlineData(1560, Cutout.Unknown, 72)]
    [InlineData(1440, Cutout.Unknown, 0)]
    [InlineData(1560, Cutout.Absent, 0)]
    public void Buttons_avoid_the_cutout_and_backgrounds_fill_the_screen(int width, Cutout cutout, float shift)
    {
        Measure(width, cutout);
        var (left, right) = (ButtonAt(0), ButtonAt(1));
        var background = new GameObject("Background").Add<IphoneXAdapter>();
        var place = (RectTransform)new GameObject("List", typeof(RectTransform), typeof(ScrollRect)).Transform;
        place.OffsetMin = place.OffsetMax = Vector2.Zero;
        place.GameObject.Add<IphoneXListRectAdapter>();
        Step();
        Assert.Equal((shift, 0f), (left.AnchoredPosition.x, right.AnchoredPosition.x));
        Assert.Equal(width / 1280f, background.Transform.LocalScale.x, 3);
        Assert.Equal((shift, 0f), (place.OffsetMin.x, place.OffsetMax.x));

        // Turned round, the right edge has to move inwards by the same amount, and the left one
        // returns to 0.
        Screen.Orientation = ScreenOrientation.LandscapeRight;
        Step();
        Assert.Equal((0f, -shift), (left.AnchoredPosition.x, right.AnchoredPosition.x));
        Assert.Equal((0f, -shift), (place.OffsetMin.x, place.OffsetMax.x));
    }

    public override void Dispose()
    {
        // Measure writes an answer into the host, so this comes before the host is disposed.
        Measure(1280, Cutout.Absent);
        Screen.Orientation = ScreenOrientation.LandscapeLeft;
        _host.Dispose();
        base.Dispose();
    }

    private static RectTransform ButtonAt(float side)
    {
        var button = (RectTransform)new GameObject("Button", typeof(RectTransform)).Transform;
        button.AnchorMin = button.AnchorMax = new(side, 0);
        button.AnchoredPosition = Vector2.Zero;
        button.GameObject.Add<IphoneXBtnPosAdapter>();
        return button;
    }

    private void Measure(int width, Cutout cutout)
    {
        HeadlessDevice.Use(width, 720);
        Restart();
        _host.Answers["getCutout"] = (int)cutout;
        Launcher.Launcher.CheckResoulution();
    }
}
