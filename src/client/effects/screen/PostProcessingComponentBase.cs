namespace VisualEffect.PostProcessing;

/// <summary>One effect on the whole picture. Its settings stay as they were when it is switched off and on again.</summary>
public abstract class PostProcessingComponentBase
{
    public PostProcessingContext? context;

    // What OnEnable and OnDisable were last told.
    private bool _wasEnabled;

    /// <summary>Switched on, and with something to show.</summary>
    public virtual bool active => IsEnabled && context is { interrupted: false };

    internal bool IsEnabled => GetModel() is { enabled: true };

    public abstract PostProcessingModel? GetModel();

    /// <summary>What the camera has to draw for it beside the colours.</summary>
    public virtual int GetCameraFlags() => 0;

    public virtual void Enable(bool enable)
    {
        if (GetModel() is not { } model) return;
        model.enabled = enable;
        Observe();
    }

    /// <summary>Calls its hook when the settings were switched, also by somebody else.</summary>
    internal void Observe() => Report(IsEnabled);

    internal void Report(bool isEnabled)
    {
        if (isEnabled == _wasEnabled) return;
        _wasEnabled = isEnabled;
        if (isEnabled) OnEnable();
        else OnDisable();
    }

    public virtual void OnEnable() { }

    public virtual void OnUpdate(float dt) { }

    public virtual void OnFixUpdate() { }

    /// <summary>Gives back the pictures that it needed for this frame.</summary>
    public virtual void Release() { }

    /// <summary>Gives back what it needed from frame to frame.</summary>
    public virtual void OnDisable() { }

    /// <summary>Calls a listener for the last time.</summary>
    private protected static void CallOnce(ref VisualEffectAction? call)
    {
        var listener = call;
        call = null;
        listener?.Invoke();
    }
}
