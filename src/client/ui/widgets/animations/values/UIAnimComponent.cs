namespace GBUI;

/// <summary>Moves a progress between 0 and 1 by one step a frame. Its kinds differ in what they do at the ends.</summary>
public abstract class UIAnimComponent(eUIAnimMode mode)
{
    /// <summary>An animation that runs once goes from 1 down to 0.</summary>
    public bool Inversion;

    public float Speed = 0.01f;

    protected float Current;
    protected bool IsRewind;

    public eUIAnimState State { get; set; } = eUIAnimState.Ready;

    public float CurrentValue => Current;

    public eUIAnimMode AnimModeProp => mode;

    public void Update()
    {
        if (State is not (eUIAnimState.Begin or eUIAnimState.Flying)) return;
        State = eUIAnimState.Flying;
        Step();
    }

    public void Play()
    {
        IsRewind = false;
        Replay();
    }

    public void Pause() => State = eUIAnimState.Paused;

    public virtual void Stop() => GoToStart(eUIAnimState.Paused);

    public void Replay() => GoToStart(eUIAnimState.Begin);

    public void Reset() => GoToStart(eUIAnimState.Ready);

    /// <summary>Goes on from where it stands; one that runs once goes back.</summary>
    public void Rewind() => (State, IsRewind) = (eUIAnimState.Begin, true);

    protected abstract void Step();

    protected virtual void GoToStart(eUIAnimState state) => (State, Current) = (state, 0);
}
