using Mirad;

namespace Common.CommonHelper;

/// <summary>Lets controls feel the fingers that press them.</summary>
public sealed class GestureInitializer : Singleton<GestureInitializer>
{
    private bool _listening;

    public bool initialized => _listening;

    public override void Initialize()
    {
        if (_listening) return;
        _listening = true;
        Gestures.FingerDown += UIClickEffect.Instance.OnFingerDown;
        Gestures.FingerUp += UIClickEffect.Instance.OnFingerUp;
    }

    public override void Uninitialize()
    {
        if (!_listening) return;
        _listening = false;
        Gestures.FingerDown -= UIClickEffect.Instance.OnFingerDown;
        Gestures.FingerUp -= UIClickEffect.Instance.OnFingerUp;
    }
}
