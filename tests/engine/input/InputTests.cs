/*
 * Queues window events in a headless window, steps frames and compares what Input and Gestures
 * then report. Finger and the direct Push calls add events, and Step runs the frame that takes
 * them in, so events pushed between two steps arrive together. When a press and a release arrive
 * together, Input spreads them over later frames so that each phase can be seen.
 */
using Mirad.Devices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public class InputTests : GameTest
{
    private readonly HeadlessWindow _window = HeadlessDevice.Use().Window;

    [Fact]
    public void A_tap_within_one_frame_is_reported_in_two()
    {
        // The handlers log the gestures while the loop collects the phases of Input.Touches, so
        // one run checks both views of the same events.
        List<string> events = [];
        Gestures.FingerDown = (finger, at) => events.Add($"down {finger} {at.x}");
        Gestures.FingerUp = (finger, at, held) => events.Add($"up {finger} {at.x} {held:0.0}");
        Gestures.Tap = (_, _) => events.Add("tap");
        // These three events are queued before the first step. Frame one reports Began, frame two
        // Ended, frame three Began for the press at 90, and the last two Stationary. The release
        // therefore comes one step of 0.1 s after the press, which is the held time in the log.
        Finger(InputEventKind.FingerDown, 0, 10);
        Finger(InputEventKind.FingerUp, 0, 11);
        Finger(InputEventKind.FingerDown, 0, 90);
        List<TouchPhase> phases = [];
        for (var i = 0; i < 5; i++)
        {
            Step(seconds: 0.1f);
            foreach (var touch in Input.Touches) phases.Add(touch.Phase);
        }
        Assert.Equal([TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Stationary, TouchPhase.Stationary], phases);
        Assert.Equal(["down 0 10", "up 0 11 0.1", "tap", "down 0 90"], events);
    }

    /// <summary>Each word is a frame: d is down, m a move, u up, and f the loss of the focus.</summary>
    [Theory]
    [InlineData("d d u", "Began Stationary Ended")] // The mouse and a pen at once are one finger.
    [InlineData("d dmu d u", "Began Ended Began Ended")]
    [InlineData("d fm m u", "Began Canceled")]
    [InlineData("d umd u", "Began Ended Began Ended")]
    [InlineData("d fud u", "Began Canceled Began Ended")]
    [InlineData("d uf", "Began Ended")]
    public void A_finger_is_down_until_it_is_lifted_or_the_focus_is_lost(string frames, string phases)
    {
        List<TouchPhase> seen = [];
        // The two empty words add frames without events, in which phases that were held back can
        // still appear. In "d umd u" the second frame takes the release, the third the new press,
        // and the last release ends it.
        foreach (var frame in frames.Split(' ').Append("").Append(""))
        {
            foreach (var happened in frame)
            {
                var kind = happened switch
                {
                    'd' => InputEventKind.FingerDown,
                    'm' => InputEventKind.FingerMove,
                    'u' => InputEventKind.FingerUp,
                    _ => InputEventKind.FocusLost,
                };
                Finger(kind, 0, 10);
            }
            Step();
            foreach (var touch in Input.Touches) seen.Add(touch.Phase);
        }
        Assert.Equal(phases, string.Join(' ', seen));
    }

    [Fact]
    public void A_held_key_is_pressed_once_and_typed_repeatedly()
    {
        _window.Push(new(InputEventKind.KeyDown) { Key = KeyCode.Backspace });
        _window.Push(new(InputEventKind.Text) { Text = "永" });
        Step();
        Assert.True(Input.KeyDown("backspace") && Input.Key(KeyCode.Backspace));
        // The backspace key adds \b to the typed text by itself, in the order of the events and so
        // ahead of the text event.
        Assert.Equal("\b永", Input.TypedText);
        _window.Push(new(InputEventKind.KeyDown) { Key = KeyCode.Backspace, IsRepeat = true });
        Step();
        // A repeat counts as typing but not as a new press.
        Assert.False(Input.KeyDown(KeyCode.Backspace));
        Assert.True(Input.KeyTyped(KeyCode.Backspace));
        Assert.Equal("\b", Input.TypedText);
        // The window that gets the focus also receives the key's release.
        _window.Push(new(InputEventKind.FocusLost));
        Step();
        Assert.True(Input.KeyUp(KeyCode.Backspace) && !Input.AnyKey);
        // An unknown key name reads as not held and does not throw.
        Assert.False(Input.Key("no such key"));
    }

    private void Finger(InputEventKind kind, int finger, float x) => _window.Push(new(kind) { Finger = finger, Position = new Vector2(x, 50) });
}
