namespace GBUI;

public enum eUIAnimMode
{
    Once = 0,
    Loop = 1,

    /// <summary>Back and forth, endlessly.</summary>
    Spring = 2,

    /// <summary>Back and forth once.</summary>
    Return = 3,

    /// <summary>No mode.</summary>
    Count = 4,
}

public enum eUIAnimState
{
    UNOCCUPIED = 0,
    Ready = 1,

    /// <summary>Started, but not updated yet.</summary>
    Begin = 2,
    Over = 3,
    Flying = 4,
    Paused = 5,

    /// <summary>No mode is set.</summary>
    Error = 6,
}

/// <summary>Animates a value between two ends by a fixed step per frame. Does nothing until a mode and a speed are set.</summary>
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

    /// <summary>Changing the mode resets the progress.</summary>
    public eUIAnimMode AnimModeProp
    {
        get => AnimMode;
        set
        {
            AnimMode = value;
            if (value != AnimRunMode?.AnimModeProp) AnimRunMode = NewDriver(value) ?? AnimRunMode;
            NotifyDriver();
        }
    }

    /// <summary>The progress per frame.</summary>
    public float SpeedProp
    {
        get => Speed;
        set
        {
            Speed = Numbers.Clamp01(value);
            NotifyDriver();
        }
    }

    public bool InversionProp
    {
        get => _inversion;
        set
        {
            _inversion = value;
            NotifyDriver();
        }
    }

    public eUIAnimState AnimStateProp => AnimRunMode?.State ?? eUIAnimState.Error;

    public T CurrentValue => Current;

    /// <summary>True if the first value is applied before it plays.</summary>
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

    private void NotifyDriver()
    {
        if (AnimRunMode is not null) (AnimRunMode.Speed, AnimRunMode.Inversion) = (Speed, _inversion);
    }
}
