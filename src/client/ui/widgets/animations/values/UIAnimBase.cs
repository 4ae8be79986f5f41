namespace GBUI;

public enum eUIAnimMode
{
    Once = 0,
    Loop = 1,

    /// <summary>To and fro without an end.</summary>
    Spring = 2,

    /// <summary>There and back once.</summary>
    Return = 3,

    /// <summary>None of them.</summary>
    Count = 4,
}

public enum eUIAnimState
{
    UNOCCUPIED = 0,
    Ready = 1,

    /// <summary>Started, but it has not made a step yet.</summary>
    Begin = 2,
    Over = 3,
    Flying = 4,
    Paused = 5,

    /// <summary>No mode has been chosen.</summary>
    Error = 6,
}

/// <summary>Moves a value between two ends by a fixed step a frame. It does nothing until a mode and a speed are chosen.</summary>
public abstract class UIAnimBase<T> : Behaviour where T : struct
{
    public T Begin, End;

    /// <summary>The value that <see cref="Nonuse"/> restores.</summary>
    public T OrgainValue;

    protected UIAnimComponent? AnimRunMode;
    protected eUIAnimMode AnimMode;
    protected float Speed;
    protected T Current;

    private bool _inversion;

    /// <summary>Another mode forgets the progress.</summary>
    public eUIAnimMode AnimModeProp
    {
        get => AnimMode;
        set
        {
            AnimMode = value;
            if (value != AnimRunMode?.AnimModeProp) AnimRunMode = NewDriver(value) ?? AnimRunMode;
            TellDriver();
        }
    }

    /// <summary>The share of the way that a frame covers.</summary>
    public float SpeedProp
    {
        get => Speed;
        set
        {
            Speed = Numbers.Clamp01(value);
            TellDriver();
        }
    }

    public bool InversionProp
    {
        get => _inversion;
        set
        {
            _inversion = value;
            TellDriver();
        }
    }

    public eUIAnimState AnimStateProp => AnimRunMode?.State ?? eUIAnimState.Error;

    public T CurrentValue => Current;

    /// <summary>Whether the first value is shown before it plays.</summary>
    protected virtual bool ShowsWhenReady => false;

    public void Play() => AnimRunMode?.Play();
    public void Stop() => AnimRunMode?.Stop();
    public void Pause() => AnimRunMode?.Pause();
    public void Replay() => AnimRunMode?.Replay();
    public void Rewind() => AnimRunMode?.Rewind();

    /// <summary>Restores the original value. A running animation overwrites it in the next frame.</summary>
    public virtual void Nonuse() => Apply(OrgainValue);

    protected abstract T Between(T begin, T end, float progress);

    protected virtual void Apply(T value) { }

    protected virtual void Show(T value) => Apply(value);

    protected override void OnFrame()
    {
        if (AnimRunMode is not { } driver || driver.State == eUIAnimState.Ready && !ShowsWhenReady) return;
        Current = Between(Begin, End, driver.CurrentValue);
        driver.Update();
        Show(Current);
    }

    private static UIAnimComponent? NewDriver(eUIAnimMode mode) => mode switch
    {
        eUIAnimMode.Once => new UIAnimOnce(),
        eUIAnimMode.Loop => new UIAnimLoop(),
        eUIAnimMode.Spring => new UIAnimSpring(),
        eUIAnimMode.Return => new UIAnimReturn(),
        _ => null,
    };

    private void TellDriver()
    {
        if (AnimRunMode is not null) (AnimRunMode.Speed, AnimRunMode.Inversion) = (Speed, _inversion);
    }
}
