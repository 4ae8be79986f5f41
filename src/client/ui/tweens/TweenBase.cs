namespace Mirad;

/// <summary>
/// Animates a property of an object from a start to an end value. Runs while it is enabled, and disables itself at the end.
/// Subclasses define the property.
/// </summary>
public abstract class TweenBase : Behaviour
{
    public enum Style { Once, Loop, PingPong }

    /// <summary>The first six are all treated as linear, except in tweens derived from <see cref="GameUI.TweenBase"/>.</summary>
    public enum Method
    {
        Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut,
        QuadEaseOut, QuadEaseIn, QuadEaseInOut, QuadEaseOutIn, ExpoEaseOut, ExpoEaseIn, ExpoEaseInOut, ExpoEaseOutIn,
        CubicEaseOut, CubicEaseIn, CubicEaseInOut, CubicEaseOutIn, QuartEaseOut, QuartEaseIn, QuartEaseInOut, QuartEaseOutIn,
        QuintEaseOut, QuintEaseIn, QuintEaseInOut, QuintEaseOutIn, CircEaseOut, CircEaseIn, CircEaseInOut, CircEaseOutIn,
        SineEaseOut, SineEaseIn, SineEaseInOut, SineEaseOutIn, ElasticEaseOut, ElasticEaseIn, ElasticEaseInOut, ElasticEaseOutIn,
        BounceEaseOut, BounceEaseIn, BounceEaseInOut, BounceEaseOutIn, BackEaseOut, BackEaseIn, BackEaseInOut, BackEaseOutIn,
    }

    public delegate void OnFinish(TweenBase tween);

    private delegate float Ease(float start, float end, float value);

    // A tween without a duration ends after its first frame.
    private const float Immediate = 1000f;

    // In the order of the methods that are not linear.
    private static readonly (Ease Out, Ease In, Ease InOut)[] Families =
    [
        (EasyMath.easeOutQuad, EasyMath.easeInQuad, EasyMath.easeInOutQuad), (EasyMath.easeOutExpo, EasyMath.easeInExpo, EasyMath.easeInOutExpo),
        (EasyMath.easeOutCubic, EasyMath.easeInCubic, EasyMath.easeInOutCubic),
            (EasyMath.easeOutQuart, EasyMath.easeInQuart, EasyMath.easeInOutQuart),
        (EasyMath.easeOutQuint, EasyMath.easeInQuint, EasyMath.easeInOutQuint), (EasyMath.easeOutCirc, EasyMath.easeInCirc, EasyMath.easeInOutCirc),
        (EasyMath.easeOutSine, EasyMath.easeInSine, EasyMath.easeInOutSine), (EasyMath.easeOutElastic, EasyMath.easeInElastic, ElasticInOut),
        (EasyMath.easeOutBounce, EasyMath.easeInBounce, EasyMath.easeInOutBounce),
            (EasyMath.easeOutBack, EasyMath.easeInBack, EasyMath.easeInOutBack),
    ];

    public Method method;
    public Style style;

    /// <summary>An additional easing curve, applied after the method; null for none.</summary>
    public Curve? animationCurve;

    public bool m_useAnimation = true;
    public bool ignoreTimeScale = true;

    /// <summary>In seconds.</summary>
    public float delay;

    public float duration = 1f;

    /// <summary>Tweens with a group are ignored by <see cref="Begin{T}"/>.</summary>
    public int tweenGroup;

    /// <summary>Receives the message <see cref="callWhenFinished"/> at the end.</summary>
    public GameObject? eventReceiver;

    public string callWhenFinished = "";

    private bool mStarted;

    /// <summary>True from <see cref="Begin{T}"/> to the end.</summary>
    private bool _hasGoal;
    private float mStartTime;
    private float mFactor;

    /// <summary>The speed, whose sign is the direction, and the duration for which it was computed.</summary>
    private float mAmountPerDelta = Immediate, mDuration;

    /// <summary>The tween whose end is being reported.</summary>
    public static TweenBase? current { get; private set; }

    [NotData]
    public OnFinish? onFinish { get; set; }

    /// <summary>The progress per second; negative in reverse.</summary>
    public float amountPerDelta
    {
        get
        {
            if (mDuration != duration)
                (mDuration, mAmountPerDelta) = (duration, MathF.CopySign(duration > 0f ? 1f / duration : Immediate, mAmountPerDelta));
            return mAmountPerDelta;
        }
    }

    /// <summary>From 0 to 1.</summary>
    [NotData]
    public float tweenFactor { get => mFactor; set => mFactor = Numbers.Clamp01(value); }

    /// <summary>
    /// True if it was hidden before its end, or from its start, and continues when it is enabled, unless somebody else has changed the property.
    /// </summary>
    protected bool IsInterrupted => _hasGoal || mFactor is > 0f and < 1f;

    /// <summary>Resets the object's tween of this type to its start, or adds one.</summary>
    public static T Begin<T>(GameObject go, float duration) where T : TweenBase, new()
    {
        var tween = Array.Find(go.GetAll<T>(), one => one.tweenGroup == 0) ?? go.Add<T>();
        (tween.duration, tween.style, tween.animationCurve) = (duration, Style.Once, null);
        (tween.eventReceiver, tween.callWhenFinished) = (null, "");
        (tween.mStarted, tween.mFactor) = (false, 0f);
        tween.Head(forward: true);
        tween.Enabled = true;
        tween._hasGoal = true;
        return tween;
    }

    public void SetStyle(int value) => style = (Style)value;

    public void SetFactor(float value) => mFactor = value;

    public void Play() => Play(true);

    public void Play(bool forward)
    {
        Head(forward);
        Enabled = true;
        // If its own end has restarted it, it continues in the next frame. Without a duration, it would end within its end.
        if (current != this) Advance();
    }

    public void PlayForward() => Play(true);

    public void PlayReverse() => Play(false);

    /// <summary>Reverses the direction; at the start, plays forward.</summary>
    public void Toggle()
    {
        Head(forward: mFactor <= 0f || amountPerDelta < 0f);
        Enabled = true;
    }

    /// <summary>Resets it to the start of the current direction.</summary>
    public void ResetToBeginning() => Reset2Beginning(amountPerDelta > 0f);

    /// <param name="active">If true, to the start, otherwise to the end.</param>
    public void Reset2Beginning(bool active)
    {
        mStarted = false;
        mFactor = active ? 0f : 1f;
        Sample(mFactor, false);
    }

    /// <summary>Applies the value at this progress.</summary>
    public void Sample(float factor, bool isFinished)
    {
        var value = Eased(Numbers.Clamp01(factor));
        OnUpdate(m_useAnimation && animationCurve is { } curve ? curve.Evaluate(value) : value, isFinished);
    }

    public virtual void SetStartToCurrentValue() { }

    public virtual void SetEndToCurrentValue() { }

    protected abstract void OnUpdate(float factor, bool isFinished);

    /// <summary>Ends a tween without a duration immediately.</summary>
    protected void EndAtOnceWithoutDuration()
    {
        if (duration > 0f) return;
        Sample(1f, true);
        (Enabled, _hasGoal) = (false, false);
    }

    protected override void OnFrame() => Advance();

    protected override void OnDisabled() => mStarted = false;

    protected virtual float Eased(float value)
    {
        var kind = method - Method.QuadEaseOut;
        if (kind < 0 || kind >= Families.Length * 4 || value is 0f or 1f) return value;
        var family = Families[kind / 4];
        return (kind % 4) switch
        {
            0 => family.Out(0f, 1f, value),
            1 => family.In(0f, 1f, value),
            2 => family.InOut(0f, 1f, value),
            _ => value < 0.5f ? family.Out(0f, 0.5f, value * 2f) : family.In(0.5f, 1f, value * 2f - 1f),
        };
    }

    private void Head(bool forward) => mAmountPerDelta = MathF.CopySign(amountPerDelta, forward ? 1f : -1f);

    private void Advance()
    {
        var (now, delta) = ignoreTimeScale ? (Clock.UnscaledTime, Clock.UnscaledDelta) : (Clock.Time, Clock.Delta);
        if (!mStarted) (mStarted, mStartTime) = (true, now + delay);
        if (now < mStartTime) return;
        mFactor += style == Style.Once && duration <= 0f ? amountPerDelta : amountPerDelta * delta;
        if (style == Style.Once && (duration <= 0f || mFactor is > 1f or < 0f))
        {
            mFactor = Numbers.Clamp01(mFactor);
            Sample(mFactor, true);
            (Enabled, _hasGoal) = (false, false);
            NotifyEnd();
            return;
        }
        if (style == Style.Loop && mFactor > 1f)
            mFactor -= MathF.Floor(mFactor);
        else if (style == Style.PingPong && mFactor is > 1f or < 0f)
        {
            var beyond = MathF.Abs(mFactor) % 1f;
            Head(forward: mFactor < 0f);
            mFactor = mFactor > 1f ? 1f - beyond : beyond;
        }
        Sample(mFactor, false);
    }

    // A listener may start other tweens, which may end at once and so call this again.
    private void NotifyEnd()
    {
        if (current == this) return;
        var before = current;
        current = this;
        try
        {
            if (callWhenFinished.Length > 0) eventReceiver.OrNull()?.SendMessage(callWhenFinished, this);
            onFinish?.Invoke(this);
        }
        finally
        {
            current = before;
        }
    }

    // Uses a longer period than the function in EasyMath.
    private static float ElasticInOut(float start, float end, float value)
    {
        const float period = 0.45f;
        if (value is <= 0 or >= 1) return value <= 0 ? start : end;
        var fromMiddle = 2 * value - 1;
        var swing = 0.5f * MathF.Pow(2, -10 * MathF.Abs(fromMiddle)) * MathF.Sin((fromMiddle - period / 4) * MathF.Tau / period);
        return start + (end - start) * (fromMiddle < 0 ? -swing : 1 + swing);
    }
}
