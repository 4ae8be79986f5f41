namespace Mirad;

/// <summary>A tween of a three-dimensional value.</summary>
public abstract class TweenVector : TweenBase
{
    public Vector3 from;
    public Vector3 to;

    /// <summary>The property itself.</summary>
    [NotData]
    public abstract Vector3 value { get; set; }

    /// <summary>The value that the tween has left or found itself.</summary>
    protected Vector3 Known { get; private set; }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    public void SetCurrentValueToStart() => value = from;

    public void SetCurrentValueToEnd() => value = to;

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = from * (1f - factor) + to * factor;
        Known = value;
    }

    /// <summary>Starts a tween from the current value.</summary>
    protected static T BeginTo<T>(GameObject go, float duration, Vector3 target) where T : TweenVector, new()
    {
        var tween = Begin<T>(go, duration);
        tween.from = tween.Known = tween.value;
        tween.to = tween.EndFor(target);
        tween.EndAtOnceWithoutDuration();
        return tween;
    }

    /// <summary>The end value for a target. Derived classes may adjust it.</summary>
    protected virtual Vector3 EndFor(Vector3 target) => target;
}
