using System.Collections;

namespace Mirad.Engine;

/// <summary>
/// A part that takes part in the frame. Override the hooks; each runs guarded, so that a failing one is logged and the
/// others go on. Created and enabled run inside the call that adds or activates, the first-frame hook before the first frame.
/// </summary>
public abstract class Behaviour : Component
{
    private bool _enabled = true;
    private bool _created;
    private bool _ended;

    /// <summary>Whether the enabled hook has run and the disabled one has not: the flag that the frame's lists look at.</summary>
    internal bool IsOn { get; private set; }

    /// <summary>Whether the first-frame hook has run. Frames come only after it.</summary>
    internal bool IsStarted { get; set; }

    /// <summary>The hooks that its class overrides, known once it has been created.</summary>
    internal Hook Overrides { get; private set; }

    internal TaskList? Tasks { get; private set; }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;
            _enabled = value;
            Refresh();
        }
    }

    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && GameObject.ActiveInHierarchy;

    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }

    /// <summary>Once, at the start of the first frame in which the behaviour is on.</summary>
    protected virtual void OnFirstFrame() { }

    /// <summary>At even steps of <see cref="Clock.FixedDelta"/>: none, one or several in a frame.</summary>
    protected virtual void OnFixedStep() { }

    protected virtual void OnFrame() { }

    /// <summary>After all frames, timed tasks and animations.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnDisabled() { }

    /// <summary>Only for behaviours whose created hook ran.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>A capsule came into a trigger: both objects hear of it, in a fixed step.</summary>
    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerStay(Collider other) { }
    protected virtual void OnTriggerExit(Collider other) { }

    /// <summary>The object, or one above it, hangs below another parent now.</summary>
    protected virtual void OnParentChanged() { }

    /// <summary>The program went to the background (true) or came back.</summary>
    protected virtual void OnPause(bool paused) { }

    protected virtual void OnQuit() { }

    /// <summary>On a camera's object, before it picks what it sees.</summary>
    protected virtual void OnBeforeCull() { }

    /// <summary>On a camera's object, before it draws.</summary>
    protected virtual void OnBeforeRender() { }

    /// <summary>On a camera's object, to work its finished picture over. Whoever overrides it has to fill the target; null is the window.</summary>
    protected virtual void OnAfterRender(RenderTexture source, RenderTexture? target) { }

    /// <summary>
    /// Runs the first step at once. The task lives as long as this behaviour's object is active; on an inactive one it ends before
    /// it begins, with a line in the log.
    /// </summary>
    public TimedTask StartTask(IEnumerator steps) => (Tasks ??= new(this)).Start(steps);

    public void StopTask(TimedTask? task) => task?.Stop();

    public void StopAllTasks() => Tasks?.StopAll();

    internal override void Refresh()
    {
        if (_ended) return;
        if (!_created && GameObject.ActiveInHierarchy)
        {
            _created = true;
            Overrides = Hooks.Of(GetType());
            World.Current.Enlist(this);
            Run(Call.Created);
        }
        // A created hook may have switched the behaviour off or destroyed it.
        var on = _created && IsActiveAndEnabled;
        if (on != IsOn)
        {
            IsOn = on;
            if (on)
            {
                if (!IsStarted) World.Current.AwaitFirstFrame(this);
                Run(Call.Enabled);
            }
            else
            {
                Run(Call.Disabled);
            }
        }
        if (Tasks != null && !GameObject.ActiveInHierarchy) Tasks.StopAll();
    }

    internal void RunDestroyed()
    {
        // The hook itself may destroy the object once more.
        if (_ended) return;
        _ended = true;
        Tasks?.StopAll();
        if (_created) Run(Call.Destroyed);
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

    /// <summary>The hooks as the frame's lists call them.</summary>
    internal static class Call
    {
        public static readonly Action<Behaviour> Created = static b => b.OnCreated();
        public static readonly Action<Behaviour> Enabled = static b => b.OnEnabled();
        public static readonly Action<Behaviour> FirstFrame = static b => b.OnFirstFrame();
        public static readonly Action<Behaviour> FixedStep = static b => b.OnFixedStep();
        public static readonly Action<Behaviour> Frame = static b => b.OnFrame();
        public static readonly Action<Behaviour> LateFrame = static b => b.OnLateFrame();
        public static readonly Action<Behaviour> Disabled = static b => b.OnDisabled();
        public static readonly Action<Behaviour> Destroyed = static b => b.OnDestroyed();
        public static readonly Action<Behaviour> ParentChanged = static b => b.OnParentChanged();
        public static readonly Action<Behaviour> Paused = static b => b.OnPause(true);
        public static readonly Action<Behaviour> Resumed = static b => b.OnPause(false);
        public static readonly Action<Behaviour> Quit = static b => b.OnQuit();
        public static readonly Action<Behaviour> BeforeCull = static b => b.OnBeforeCull();
        public static readonly Action<Behaviour> BeforeRender = static b => b.OnBeforeRender();
        public static readonly Action<Behaviour, Collider> TriggerEnter = static (b, other) => b.OnTriggerEnter(other);
        public static readonly Action<Behaviour, Collider> TriggerStay = static (b, other) => b.OnTriggerStay(other);
        public static readonly Action<Behaviour, Collider> TriggerExit = static (b, other) => b.OnTriggerExit(other);

        public static void AfterRender(Behaviour behaviour, RenderTexture source, RenderTexture? target) => behaviour.OnAfterRender(source, target);
    }
}
