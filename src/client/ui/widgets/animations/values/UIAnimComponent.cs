namespace GBUI;

/// <summary>Moves a progress between 0 and 1 by one step a frame. Its kinds differ in what they do at the ends.</summary>
public abstract class UIAnimComponent(eUIAnimMode mode)
{
    /// <summary>An animation that runs once goes from 1 down to 0.</summary>
    public bool Inversion;

    public float Speed = 0.01f;

    protected float Current;
    protected bool IsRewind;
    protected eUIAnimState AnimState = eUIAnimState.Ready;

    public eUIAnimState State { get => AnimState; set => AnimState = value; }

    public float CurrentValue => Current;

    public eUIAnimMode AnimModeProp => mode;

    public void Update()
    {
        StateManager();
        if (AnimState == eUIAnimState.Flying) Step();
    }

    /// <summary>Changes the state of a started animation to running in its first frame.</summary>
    public void StateManager()
    {
        if (AnimState == eUIAnimState.Begin) AnimState = eUIAnimState.Flying;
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
