/*
 * Checks on a 2160 by 960 screen that the control pad is drawn where the finger touches, to within
 * one pixel.
 */
using Mirad.Engine;
using Mirad.Maths;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class WideScreenTests() : MapScreenTest(width: 2160, height: 960)
{
    [Fact]
    public void The_control_pad_lies_under_the_finger()
    {
        Arrive();
        // A fixed pixel, not one read from the pad, so the background has to come to the finger.
        var finger = new Vector2(403, 327);
        Finger(InputEventKind.FingerDown, finger);
        Finger(InputEventKind.FingerMove, finger + new Vector2(30, 0), 0.3);
        Assert.Equal(0, Vector2.Distance(finger, OnScreen(At("InputControlPanel/DirectionBackground"))), 1f);
        Assert.Equal(0, Vector2.Distance(finger + new Vector2(30, 0), OnScreen(At("InputControlPanel/DirectionPoint"))), 1f);
        // The direction has length 1 although the finger moved just 30 pixels.
        Assert.Equal(new Vector2(1, 0), new Vector2(MathF.Round(PlayerController.curDir.x, 2), MathF.Round(PlayerController.curDir.y, 2)));
        Finger(InputEventKind.FingerUp, finger);
    }
}
