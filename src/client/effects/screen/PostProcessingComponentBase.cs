namespace VisualEffect.PostProcessing;

/// <summary>
/// One effect on the whole picture. All that are on write what they want into one material, and a single pass draws them together. Its
/// settings stay as they were when it is switched off and on again.
/// </summary>
public abstract class PostProcessingComponentBase
{
    /// <summary>Switched on, and with something to show.</summary>
    public virtual bool active => GetModel().enabled;

    /// <summary>Takes its settings from the profile, before anything else.</summary>
    public abstract void Init(PostProcessingProfile profile);

    public abstract PostProcessingModel GetModel();

    public virtual void Enable(bool enable)
    {
        bool was = GetModel().enabled;
        GetModel().enabled = enable;
        if (was && !enable) OnDisable();
    }

    public virtual void OnUpdate(float dt) { }

    public virtual void OnFixUpdate() { }

    /// <summary>Writes the effect into the material that draws the picture.</summary>
    /// <param name="source">The picture as the camera has drawn it.</param>
    public abstract void Prepare(RenderTexture source, Material compose, Camera camera);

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
