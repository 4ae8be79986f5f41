using System.Collections;

namespace Mirad.Engine;

/// <summary>
/// A component with hooks that run during the frame. Exceptions in a hook are logged. OnCreated and OnEnabled run immediately when it is
/// added or activated, OnFirstFrame before its first frame.
/// </summary>
public abstract class Behaviour : Component
{
    private bool _enabled = true;
    private bool _created;
    private bool _ended;

    /// <summary>True between the calls of OnEnabled and OnDisabled. The frame's hook lists check this flag.</summary>
    internal bool IsOn { get; private set; }

    /// <summary>True once OnFirstFrame has run; OnFrame only runs after that.</summary>
    internal bool IsStarted { get; set; }

    /// <summary>The hooks that its class overrides, set when it is created.</summary>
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

    /// <summary>Called once, at the start of the first frame in which the behaviour is enabled.</summary>
    protected virtual void OnFirstFrame() { }

    /// <summary>Called every <see cref="Clock.FixedDelta"/>: not at all, once or several times in a frame.</summary>
    protected virtual void OnFixedStep() { }

    protected virtual void OnFrame() { }

    /// <summary>Called after all OnFrame hooks, coroutines and animations.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnDisabled() { }

    /// <summary>Only called if OnCreated was.</summary>
    protected virtual void OnDestroyed() { }

    /// <summary>A capsule entered a trigger. Called on both objects, in a fixed step.</summary>
    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerStay(Collider other) { }
    protected virtual void OnTriggerExit(Collider other) { }

    /// <summary>Called when the object or one above it got a new parent.</summary>
    protected virtual void OnParentChanged() { }

    /// <summary>Called with true when the program goes to the background, with false when it returns.</summary>
    protected virtual void OnPause(bool paused) { }

    protected virtual void OnQuit() { }

    /// <summary>Called on the camera's object before culling.</summary>
    protected virtual void OnBeforeCull() { }

    /// <summary>Called on the camera's object before it renders.</summary>
    protected virtual void OnBeforeRender() { }

    /// <summary>An image effect on the camera's object. Overrides have to write the target; null means the window.</summary>
    protected virtual void OnAfterRender(RenderTexture source, RenderTexture? target) { }

    /// <summary>
    /// Starts a coroutine and runs its first step immediately. It stops when this behaviour's object becomes inactive; on an inactive one it
    /// never starts, which is logged.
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
            World.Current.Register(this);
            Run(Call.Created);
        }
        // OnCreated may have disabled or destroyed the behaviour.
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
        // OnDestroyed may destroy the object again.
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

    /// <summary>The hooks as static delegates, so that calling them allocates nothing.</summary>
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
