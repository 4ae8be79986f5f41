namespace Mirad;

/// <summary>Animates a slider. A value above 1 fills it several times, as for experience over several levels.</summary>
public sealed class TweenSliderValue : TweenBase
{
    public delegate void OnValueUpdate(float value);

    public float from;
    public float to;

    private Slider? slider;

    /// <summary>The value that the tween has left or found itself.</summary>
    private float _known;

    /// <summary>Called with the whole value; the slider only shows its fraction.</summary>
    [NotData]
    public OnValueUpdate? onValueUpdate { get; set; }

    [NotData]
    public float value
    {
        get => Bar.OrNull()?.Value ?? 0f;
        set
        {
            if (Bar.OrNull() is { } bar) bar.Value = value - MathF.Truncate(value);
            onValueUpdate?.Invoke(value);
        }
    }

    private Slider? Bar => slider != null ? slider : slider = GameObject.Get<Slider>();

    public static TweenSliderValue Begin(GameObject go, float duration, float pos)
    {
        var tween = Begin<TweenSliderValue>(go, duration);
        (tween.from, tween.to) = (tween._known = tween.value, pos);
        tween.EndAtOnceWithoutDuration();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = value;

    public override void SetEndToCurrentValue() => to = value;

    public void SetCurrentValueToStart() => value = from;

    public void SetCurrentValueToEnd() => value = to;

    protected override void OnEnabled()
    {
        if (!IsInterrupted || value != _known) from = to = value;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        value = from * (1f - factor) + to * factor;
        _known = value;
    }
}
