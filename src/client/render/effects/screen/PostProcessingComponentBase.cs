namespace VisualEffect.PostProcessing;

/// <summary>A post-processing effect. It keeps its settings when it is disabled and enabled again.</summary>
public abstract class PostProcessingComponentBase
{
    public PostProcessingContext? context;

    // The state last reported to OnEnable or OnDisable.
    private bool _wasEnabled;

    /// <summary>Enabled, and with something to show.</summary>
    public virtual bool active => IsEnabled && context is { interrupted: false };

    internal bool IsEnabled => GetModel() is { enabled: true };

    public abstract PostProcessingModel? GetModel();

    /// <summary>The depth textures that it needs from the camera.</summary>
    public virtual int GetCameraFlags() => 0;

    public virtual void Enable(bool enable)
    {
        if (GetModel() is not { } model) return;
        model.enabled = enable;
        Observe();
    }

    /// <summary>Calls OnEnable or OnDisable if the state has changed, no matter who changed it.</summary>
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

    /// <summary>Releases the temporary textures of this frame.</summary>
    public virtual void Release() { }

    /// <summary>Releases the resources kept between frames.</summary>
    public virtual void OnDisable() { }

    /// <summary>Clears the callback, then calls it.</summary>
    private protected static void CallOnce(ref VisualEffectAction? call)
    {
        var listener = call;
        call = null;
        listener?.Invoke();
    }
}
