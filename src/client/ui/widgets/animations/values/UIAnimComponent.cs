namespace GBUI;

/// <summary>Advances a progress between 0 and 1 by one step per frame. Subclasses differ in their behaviour at the ends.</summary>
public abstract class UIAnimComponent(eUIAnimMode mode)
{
    /// <summary>If true, an animation with the mode Once goes from 1 to 0.</summary>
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

    /// <summary>Continues from the current progress; the mode Once plays backwards.</summary>
    public void Rewind() => (State, IsRewind) = (eUIAnimState.Begin, true);

    protected abstract void Step();

    protected virtual void GoToStart(eUIAnimState state) => (State, Current) = (state, 0);
}
