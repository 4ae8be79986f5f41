using VisualEffect.PostProcessing;

namespace VisualEffect;

/// <summary>Effects on the whole picture.</summary>
public partial class VisualEffectManager : Mirad.Singleton<VisualEffectManager>
{
    /// <summary>Turns an effect on or off; null when there is none of that type.</summary>
    public PostProcessingComponentBase? EnableVisualEffect(CVisualEffectType type, bool enable) => Unbuilt.Report<PostProcessingComponentBase?>();
    /// <param name="except">-1 to stop them all.</param>
    public void StopAllEffect(int except) => Unbuilt.Report();
    public bool IsEffectComponentEnabled(int type) => Unbuilt.Report<bool>();
    public void Init(Camera camera) => Unbuilt.Report();

    /// <summary>Clears the picture before the camera draws, although the camera itself clears nothing.</summary>
    public void EnableManualClearFlag(bool enable) => IsManualClearFlagEnabled = enable;
    public bool IsManualClearFlagEnabled { get; private set; }
}
