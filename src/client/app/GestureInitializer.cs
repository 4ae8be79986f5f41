/*
 * Forwards finger-down and finger-up events from Gestures to UIClickEffect, through two static
 * handlers that Initialize subscribes and Uninitialize removes.
 */
using Mirad;

namespace Common.CommonHelper;

/// <summary>Passes touches to the click effects of controls.</summary>
public sealed class GestureInitializer : Singleton<GestureInitializer>
{
    private bool _listening;

    public bool initialized => _listening;

    public override void Initialize()
    {
        // A second subscription would run both handlers twice for one touch, so repeated calls
        // must end here.
        if (_listening) return;
        _listening = true;
        Gestures.FingerDown += OnFingerDown;
        Gestures.FingerUp += OnFingerUp;
    }

    public override void Uninitialize()
    {
        if (!_listening) return;
        _listening = false;
        Gestures.FingerDown -= OnFingerDown;
        Gestures.FingerUp -= OnFingerUp;
    }

    private static void OnFingerDown(int finger, Vector2 screen) => UIClickEffect.Instance.OnGestureFingerDown(finger, screen);

    private static void OnFingerUp(int finger, Vector2 screen, float held) => UIClickEffect.Instance.OnGestureFingerUp(finger, screen, held);
}
