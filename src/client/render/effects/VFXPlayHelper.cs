using ZuzOzidi;

namespace Mirad;

/// <summary>Moves or scales the effect that is playing on this object over time. Used by scripts.</summary>
public sealed class VFXPlayHelper : Behaviour
{
    [Flags]
    public enum PlayType { None, ChangePosition = 1, ChangeScale = 2 }

    private PlayType _type;
    private VFXBase? _vfx;
    private Vector3 _fromPos, _toPos;
    private float _fromScale = 1, _toScale = 1;
    private object? _callbackPos, _callbackScale;
    private float _time, _curTime;

    // The pooled object plays different effects over time, so its current one has to be looked up.
    private void FindEffect()
    {
        var playing = VFXManager.Instance.Find(effect => effect.gameObject == GameObject);
        // A change of the last effect may have been interrupted by its removal.
        if (playing != _vfx) (_type, _callbackPos, _callbackScale) = (PlayType.None, null, null);
        _vfx = playing;
    }

    /// <param name="callback">A script's function or an action, called once at the end.</param>
    public void ChangePosition(Vector3 point, float time, object? callback)
    {
        FindEffect();
        (_fromPos, _toPos, _callbackPos) = (Transform.Position, point, callback);
        Start(PlayType.ChangePosition, time);
    }

    /// <inheritdoc cref="ChangePosition"/>
    public void ChangeScale(float scale, float time, object? callback)
    {
        FindEffect();
        (_fromScale, _toScale, _callbackScale) = (_vfx?.ScaleSize ?? _fromScale, scale, callback);
        Start(PlayType.ChangeScale, time);
    }

    private void Start(PlayType change, float time)
    {
        _type |= change;
        (_time, _curTime) = (time, 0);
    }

    protected override void OnFrame()
    {
        if (_type == PlayType.None || _vfx is not { id: not VFXBase.InvalidId }) return;
        var ended = _curTime > _time;
        var done = _time > 0 ? Math.Clamp(_curTime / _time, 0, 1) : 1;
        _curTime += Clock.Delta;
        if ((_type & PlayType.ChangePosition) != 0) Transform.Position = Vector3.Lerp(_fromPos, _toPos, done);
        if ((_type & PlayType.ChangeScale) != 0)
            (_vfx as VFXffect)?.SetScaleSizeInLua(_fromScale + (_toScale - _fromScale) * done);
        if (!ended) return;
        // A callback may start the next change.
        var (moved, scaled) = (_callbackPos, _callbackScale);
        (_type, _callbackPos, _callbackScale) = (PlayType.None, null, null);
        Call(moved);
        Call(scaled);
    }

    private static void Call(object? callback)
    {
        if (callback is LuaFunction function) function.Tell();
        else if (callback is Action action) action();
        else if (callback != null) Log.Error("Please check the param.");
    }
}
