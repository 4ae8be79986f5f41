namespace Mirad.Engine;

/// <summary>
/// Touch callbacks. Scripts may set a list to null, which removes all callbacks, and add new ones afterwards.
/// </summary>
public static class Gestures
{
    private const float TapSeconds = 0.3f;
    private const float LongPressSeconds = 0.6f;

    /// <summary>How far a finger may move and still count as held still, as a fraction of the screen's height.</summary>
    private const float MaxTapMovement = 0.02f;
    private static readonly Dictionary<int, (Vector2 Start, bool Moved, bool Reported)> _fingers = [];

    /// <summary>Finger and position in pixels.</summary>
    public static Action<int, Vector2>? FingerDown { get; set; }

    /// <summary>Finger, position and how long it was held, in seconds.</summary>
    public static Action<int, Vector2, float>? FingerUp { get; set; }

    /// <summary>A short touch that ends near its start.</summary>
    public static Action<int, Vector2>? Tap { get; set; }

    /// <summary>Raised once while a finger is held still, before it is released.</summary>
    public static Action<int, Vector2>? LongPress { get; set; }

    internal static void Reset()
    {
        (FingerDown, FingerUp, Tap, LongPress) = (null, null, null, null);
        _fingers.Clear();
    }

    /// <summary>Raises the callbacks for this frame's touches, after the interface has handled its events.</summary>
    internal static void Raise()
    {
        foreach (var touch in Input.Touches)
        {
            if (touch.Phase == TouchPhase.Began)
            {
                _fingers[touch.FingerId] = (touch.Position, false, false);
                Guard(FingerDown, touch, static (call, t) => call(t.FingerId, t.Position));
                continue;
            }
            if (!_fingers.TryGetValue(touch.FingerId, out var finger)) continue;
            finger.Moved |= Vector2.Distance(touch.Position, finger.Start) > MaxTapMovement * Screen.Height;
            if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
            {
                _fingers.Remove(touch.FingerId);
                Guard(FingerUp, touch, static (call, t) => call(t.FingerId, t.Position, t.Held));
                if (touch.Phase == TouchPhase.Ended && !finger.Moved && touch.Held <= TapSeconds)
                    Guard(Tap, touch, static (call, t) => call(t.FingerId, t.Position));
                continue;
            }
            if (!finger.Moved && !finger.Reported && touch.Held >= LongPressSeconds)
            {
                finger.Reported = true;
                Guard(LongPress, touch, static (call, t) => call(t.FingerId, t.Position));
            }
            _fingers[touch.FingerId] = finger;
        }
    }

    // One failing callback must not stop the others or the frame.
    private static void Guard<T>(T? calls, Touch touch, Action<T, Touch> call) where T : Delegate
    {
        if (calls == null) return;
        foreach (var one in Delegate.EnumerateInvocationList(calls))
        {
            try
            {
                call(one, touch);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
