using System.Collections;

namespace Mirad.Engine;

/// <summary>
/// A part that takes part in the frame. Override the hooks; each runs guarded, so that a failing one is logged and the
/// others go on. Created and enabled run inside the call that adds or activates, the first-frame hook before the first frame.
/// </summary>
public abstract class Behaviour : Component
{
    bool _enabled = true;
    bool _created;

    /// <summary>Whether the enabled hook has run and the disabled one has not: the flag that the frame's lists look at.</summary>
    internal bool IsOn { get; private set; }

    /// <summary>Whether the first-frame hook has run. Frames come only after it.</summary>
    internal bool IsStarted { get; set; }

    internal TaskList? Tasks { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            Refresh();
        }
    }

    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && GameObject.ActiveInHierarchy;

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, at the start of the first frame in which the behaviour is on.</summary>
    protected internal virtual void OnFirstFrame() { }

    /// <summary>At even steps of <see cref="Clock.FixedDelta"/>: none, one or several in a frame.</summary>
    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnFrame() { }

    /// <summary>After all frames, timed tasks and animations.</summary>
    protected internal virtual void OnLateFrame() { }

    protected internal virtual void OnDisabled() { }

    /// <summary>Only for behaviours whose created hook ran.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnTriggerEnter(Collider other) { }
    protected internal virtual void OnTriggerStay(Collider other) { }
    protected internal virtual void OnTriggerExit(Collider other) { }

    /// <summary>The object, or one above it, hangs below another parent now.</summary>
    protected internal virtual void OnParentChanged() { }

    /// <summary>The program went to the background (true) or came back.</summary>
    protected internal virtual void OnPause(bool paused) { }

    protected internal virtual void OnQuit() { }

    /// <summary>On a camera's object, before it picks what it sees.</summary>
    protected internal virtual void OnBeforeCull() { }

    /// <summary>On a camera's object, before it draws.</summary>
    protected internal virtual void OnBeforeRender() { }

    /// <summary>On a camera's object, to work its finished picture over. Whoever overrides it has to fill the target; null is the window.</summary>
    protected internal virtual void OnAfterRender(RenderTexture source, RenderTexture? target) { }

    /// <summary>Runs the first step at once. The task lives as long as this behaviour's object is active.</summary>
    public TimedTask StartTask(IEnumerator steps) => (Tasks ??= new(this)).Start(steps);

    public void StopTask(TimedTask? task) => task?.Stop();

    public void StopAllTasks() => Tasks?.StopAll();

    internal override bool IsSwitchedOn => _enabled;

    internal override void Refresh()
    {
        if (IsDestroyed)
            return;
        if (!_created && GameObject.ActiveInHierarchy)
        {
            _created = true;
            World.Current.Enlist(this);
            Run(static b => b.OnCreated());
        }
        // A created hook may have switched the behaviour off or destroyed it.
        var on = _created && IsActiveAndEnabled;
        if (on != IsOn)
        {
            IsOn = on;
            if (on)
            {
                if (!IsStarted)
                    World.Current.AwaitFirstFrame(this);
                Run(static b => b.OnEnabled());
            }
            else
            {
                Run(static b => b.OnDisabled());
            }
        }
        if (Tasks != null && !GameObject.ActiveInHierarchy)
            Tasks.StopAll();
    }

    internal void RunDestroyed()
    {
        Tasks?.StopAll();
        if (_created)
            Run(static b => b.OnDestroyed());
    }

    internal void Run(Action<Behaviour> hook)
    {
        try
        {
            hook(this);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }
}
