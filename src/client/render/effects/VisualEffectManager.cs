using Common;
using Mirad;
using VisualEffect.PostProcessing;

namespace VisualEffect;

/// <summary>
/// Controls post-processing effects. A caller enables one, gets its component and configures that; the component may end it by itself.
/// </summary>
public sealed class VisualEffectManager : Singleton<VisualEffectManager>
{
    private PostProcessingBehaviour? m_postProcessing;

    /// <summary>Null before the first camera is set, and after it was destroyed.</summary>
    public PostProcessingBehaviour? PostProcessBehaviour => m_postProcessing != null ? m_postProcessing : null;

    public EnvironmentEffect? EnvironmentEffect { get; private set; }

    /// <summary>Applies to this camera from now on.</summary>
    public void Init(Camera? camera)
    {
        if (camera == null) return;
        m_postProcessing = camera.GameObject.GetOrAdd<PostProcessingBehaviour>();
        m_postProcessing.Init(camera);
        m_postProcessing.profile ??= PostProcessingProfile.Load(camera);
        m_postProcessing.PrepareComponents();
        EnvironmentEffect = new();
    }

    public void SetDepthTextureModel(int mode)
    {
        if (PostProcessBehaviour.OrNull() is { } effects) effects.DepthTextureModel = mode;
    }

    /// <summary>The component of the effect, or null if there is none of that type. While memory is low nothing can be enabled.</summary>
    public PostProcessingComponentBase? EnableVisualEffect(CVisualEffectType type, bool enable)
    {
        enable &= !OptimizeManager.Instance.OnLowMemory();
        if (PostProcessBehaviour.OrNull() is not { } effects || effects.Find(type) is not { } component) return null;
        if (enable) effects.Enabled = true;
        var changes = component.active != enable;
        // Disabling also applies to an effect that is on but has nothing to show.
        if (changes || !enable) component.Enable(enable);
        if (changes) GameSig.Scene.emit_onVisualEffectEnabled((int)type, enable);
        return component;
    }

    /// <param name="ignoreEffect">-1 to stop them all.</param>
    public void StopAllEffect(int ignoreEffect)
    {
        foreach (var type in Enum.GetValues<CVisualEffectType>())
            if ((int)type != ignoreEffect) EnableVisualEffect(type, false);
    }

    /// <summary>Also null for the wiggle effect, which starts and ends by itself.</summary>
    public PostProcessingComponentBase? GetVisualEffect(int type) =>
        type == (int)CVisualEffectType.Wiggle ? null : PostProcessBehaviour.OrNull()?.Find((CVisualEffectType)type);

    public bool IsEffectComponentEnabled(int type) => GetVisualEffect(type)?.active == true;
}
