using Mirad;
using Mirad.Engine;

namespace ZuzOzidi;

/// <summary>Plays a model's clips by name. Clips that the model doesn't contain are loaded on first use.</summary>
public sealed class AnimationPlayer
{
    public const float DefaultCrossFadeTime = 0.1f;

    private ClipPlayer? m_animation;
    private string m_animationName = "";
    private WrapMode m_wrapMode;
    private AssetBundleInfo? m_animationsBundle;
    private float m_baseSpeed = 1;

    public ClipPlayer? animation => m_animation;

    /// <summary>The clip played last; "" for none.</summary>
    public string AnimationName { get => m_animationName; set => m_animationName = value; }
    public WrapMode WrapMode { get => m_wrapMode; set => m_wrapMode = value; }

    public void Initialize(ClipPlayer animationComponent)
    {
        m_animation = animationComponent;
        animationComponent.Enabled = true;
        animationComponent.Culling = CullingType.AlwaysAnimate;
        if (animationComponent.DefaultClip != null) return;
        animationComponent.DefaultClip = TrySyncFixedAnimationClip("idle");
        animationComponent.PlaysAutomatically = false;
    }

    /// <summary>Releases the model; the base speed is kept.</summary>
    public void Reset()
    {
        if (m_animation != null)
        {
            m_animation.Enabled = false;
            m_animation.Culling = CullingType.AlwaysAnimate;
        }
        m_animation = null;
        m_animationName = "";
        m_animationsBundle = null;
    }

    public void SetAnimationEnable(bool enable)
    {
        if (m_animation != null) m_animation.Enabled = enable;
    }

    public void SetCullingType(CullingType cullingType)
    {
        if (m_animation != null) m_animation.Culling = cullingType;
    }

    /// <summary>The state of the clip played last; null without one.</summary>
    public ClipState? animationState => m_animation == null || m_animationName.Length == 0 ? null : m_animation[m_animationName];

    public WrapMode AnimationWrapMode() => animationState?.Wrap ?? WrapMode.Default;

    public Clip? GetClip(string name) => m_animation == null ? null : m_animation.GetClip(name);

    public int GetClipCount() => m_animation == null ? 0 : m_animation.ClipCount;

    public bool HasClip(string name) => FindClip(name) != null;

    /// <summary>Seconds; 0 for a clip that doesn't exist.</summary>
    public float GetClipLength(string name) => FindClip(name) is { } clip ? clip.Length : 0;

    private Clip? FindClip(string name)
    {
        if (m_animation == null || string.IsNullOrEmpty(name)) return null;
        var clip = m_animation.GetClip(name);
        return clip != null ? clip : TrySyncFixedAnimationClip(name);
    }

    public void AddAnimationClip(Clip? clip)
    {
        if (clip != null && m_animation != null) m_animation.AddClip(clip, clip.Name);
    }

    /// <summary>Loads a clip that the model doesn't contain.</summary>
    public Clip? TrySyncFixedAnimationClip(string animationName)
    {
        if (m_animation == null) return null;
        m_animationsBundle ??= AnimationLoader.GetCacheAnimationBundle(m_animation.GameObject);
        var clip = m_animationsBundle?.bundle is { } bundle
            ? LoadClip(bundle, animationName)
            : AnimationLoader.GetCacheAnimationClip(m_animation.GameObject, animationName);
        AddAnimationClip(clip);
        return clip;
    }

    private static Clip? LoadClip(Bundle bundle, string name)
    {
        try
        {
            return bundle.Load<Clip>(name);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            return null;
        }
    }

    /// <param name="time">The start time within the clip, in seconds.</param>
    /// <returns>False for a clip that doesn't exist.</returns>
    public bool Play(string animationName, WrapMode wrapMode, bool isCrossFade, float crossFadeTime, float speed, float time)
    {
        if (!HasClip(animationName) || m_animation![animationName] is not { } state) return false;
        if (isCrossFade) m_animation.CrossFade(animationName, crossFadeTime);
        else m_animation.Play(animationName);
        m_animationName = animationName;
        m_wrapMode = wrapMode;
        state.Time = time;
        state.Wrap = wrapMode;
        state.Speed = m_baseSpeed * speed;
        return true;
    }

    /// <summary>Continues the clip that another model is playing.</summary>
    /// <param name="animationTime">Seconds; negative to continue at the other model's time.</param>
    public bool PlayFrom(ClipState? state, string defaultAnim, float animationTime)
    {
        if (state != null)
        {
            if (animationTime < 0) animationTime = state.Time;
            if (Play(state.Name, state.Wrap, false, 0, state.Speed, animationTime))
            {
                animationState!.Speed = state.Speed;
                return true;
            }
        }
        return Play(defaultAnim, WrapMode.Loop, true, 0.2f, 1, 0);
    }

    public bool IsLoop() => animationState is not { } state || state.Wrap == WrapMode.Loop;

    public bool IsPlayEnd() => animationState is not { } state || state.Time == 0 && !m_animation!.IsPlayingAny || state.NormalizedTime >= 1;

    public bool IsPlaying(string name) => animationState != null && m_animation!.IsPlaying(name);

    public bool ForceAnimationEnd()
    {
        if (m_animation == null) return true;
        m_animation.Wrap = WrapMode.Once;
        m_animation.Stop();
        return true;
    }

    public void SetAnimationTime(float time)
    {
        if (animationState is { } state) state.Time = time;
    }

    /// <param name="setBase">Use this speed for later clips too.</param>
    public void SetSpeed(float speed, bool setBase)
    {
        if (animationState is { } state) state.Speed = speed;
        if (setBase) m_baseSpeed = speed;
    }

    /// <summary>Applies the pose at that time immediately.</summary>
    public void Sample(float time)
    {
        if (m_animation == null) return;
        SetAnimationTime(time);
        m_animation.Sample();
    }

    /// <summary>Applies the first pose of a clip; the clip that is playing takes over again in the next frame.</summary>
    public void SampleStart(string clip)
    {
        if (m_animation != null) m_animation.Sample(clip, 0);
    }
}
