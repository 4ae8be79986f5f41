using System.Collections;
using Common;
using ZuzOzidi;

namespace Mirad;

// Clips that play when a panel is shown or hidden. A template has them if its root has a clip player with clips
// of the names below.
public partial class UIScene
{
    /// <summary>TransOut, TransTo and TransBackTo show a panel; TransIn, TransFrom and TransBackFrom hide it. The first existing one plays.</summary>
    public enum TransType { Undefine, TransTo, TransFrom, TransBackTo, TransBackFrom, TransIn, TransOut, TransCount }

    public delegate void Callback();

    private const float CrossFadeTime = 0.2f;

    /// <summary>The time at which a clip's first pose is sampled, in seconds, because its first frames are empty.</summary>
    private const float FirstSample = 0.1f;

    /// <summary>Seconds until a clip has moved its panel to the start position.</summary>
    private const float InvisibleTime = 0.02f;

    private AnimationPlayer? m_animationPlayer;
    private TransType m_curTransType;
    private Callback? onTransitionEndCallBack;
    private bool m_needPlayShow;
    private bool m_isCallInitAnim;

    /// <summary>True until the clip has started. Its player reports the same state as for a finished one.</summary>
    private bool _clipWaits;

    /// <summary>Called when a transition starts (false) and when it has ended (true).</summary>
    public virtual void OnTransition(TransType type, bool isEnd) { }

    public bool IsInTransition() => m_animationPlayer is not null && IsTransitionPlaying;

    public bool IsTransitionToHide() =>
        IsInTransition() && (IsPlaying(TransType.TransIn) || IsPlaying(TransType.TransFrom) || IsPlaying(TransType.TransBackFrom));

    public static string GetTransTypeAnimationName(TransType type) =>
        (type is > TransType.Undefine and < TransType.TransCount ? type : TransType.Undefine).ToString();

    /// <summary>Searches the clips once. A panel without an enabled clip player never has transitions.</summary>
    private void InitAnimationPlayer()
    {
        if (m_isCallInitAnim) return;
        m_isCallInitAnim = true;
        if (Get<ClipPlayer>() is not { Enabled: true } clips) return;
        m_animationPlayer = new AnimationPlayer();
        m_animationPlayer.Initialize(clips);
    }

    /// <summary>Plays the pending show transition, unless another one is still running.</summary>
    private void PlayAnimation()
    {
        if (!m_needPlayShow || IsInTransition()) return;
        if (HasAnimation(TransType.TransOut)) PlayOutTransition(false);
        else if (HasAnimation(TransType.TransTo)) PlayToTransition(false);
        else if (HasAnimation(TransType.TransBackTo)) PlayBackToTransition(false);
        m_needPlayShow = false;
    }

    /// <summary>False if the panel has no hide transition.</summary>
    private bool PlayHideTransition()
    {
        if (HasAnimation(TransType.TransIn)) PlayInTransition(false);
        else if (HasAnimation(TransType.TransFrom)) PlayFromTransition(false);
        else if (HasAnimation(TransType.TransBackFrom)) PlayBackFromTransition(false);
        else return false;
        return true;
    }

    /// <param name="skipOneFrame">If true, the clip starts at the end of this frame. The panel stays invisible until then.</param>
    /// <returns>False if the clip can't start. Its end was reported in that case.</returns>
    internal bool PlayOutTransition(bool skipOneFrame)
    {
        if (!StartTransition(TransType.TransOut, skipOneFrame)) return false;
        m_animationPlayer!.Sample(FirstSample);
        return true;
    }

    internal bool PlayToTransition(bool skipOneFrame) => StartHidden(TransType.TransTo, skipOneFrame);

    internal bool PlayBackToTransition(bool skipOneFrame) => StartHidden(TransType.TransBackTo, skipOneFrame);

    internal bool PlayInTransition(bool skipOneFrame) => StartTransition(TransType.TransIn, skipOneFrame);

    internal bool PlayFromTransition(bool skipOneFrame) => StartTransition(TransType.TransFrom, skipOneFrame);

    internal bool PlayBackFromTransition(bool skipOneFrame) => StartTransition(TransType.TransBackFrom, skipOneFrame);

    private bool HasAnimation(TransType type) => m_animationPlayer is not null && m_animationPlayer.HasClip(GetTransTypeAnimationName(type));

    private bool IsPlaying(TransType type) => HasAnimation(type) && m_animationPlayer!.IsPlaying(GetTransTypeAnimationName(type));

    private bool StartHidden(TransType type, bool skipOneFrame)
    {
        if (!StartTransition(type, skipOneFrame)) return false;
        SetInvisible();
        Root.PostCall(SetVisible, InvisibleTime);
        return true;
    }

    private bool StartTransition(TransType type, bool skipOneFrame)
    {
        m_curTransType = type;
        OnTransition(type, false);
        canvasChain?.OnTransitionStart(type, this);
        if (PlayTransition(type, () => EndTransition(type), skipOneFrame)) return true;
        EndTransition(type);
        return false;
    }

    private bool PlayTransition(TransType type, Callback notifyCallback, bool skipOneFrame)
    {
        m_animationPlayer?.ForceAnimationEnd();
        if (!HasAnimation(type)) return false;
        if (!skipOneFrame) return PlayAnimation(type, notifyCallback);
        SetInvisible();
        _clipWaits = true;
        StartTask(_PostPlayTransition(type, notifyCallback));
        return true;
    }

    private IEnumerator _PostPlayTransition(TransType type, Callback notifyCallback)
    {
        yield return Wait.EndOfFrame;
        SetActive(true);
        PlayAnimation(type, notifyCallback);
        SetVisible();
    }

    private bool PlayAnimation(TransType type, Callback notifyCallback)
    {
        (onTransitionEndCallBack, _clipWaits) = (notifyCallback, false);
        if (!m_animationPlayer!.Play(GetTransTypeAnimationName(type), WrapMode.ClampForever, false, CrossFadeTime, 1, 0))
            return false;
        UIManager.Instance.AddToTransitionCache(this);
        return true;
    }

    /// <summary>Reports the end of a finished clip.</summary>
    private void CheckTransitionEnd()
    {
        if (!IsInTransition() || _clipWaits || !m_animationPlayer!.IsPlayEnd()) return;
        m_animationPlayer.ForceAnimationEnd();
        UIManager.Instance.DelFromTransitionCache(this);
        var callback = onTransitionEndCallBack;
        onTransitionEndCallBack = null;
        callback?.Invoke();
    }

    /// <summary>Stops the hide transition, because the panel is shown again.</summary>
    private void CancelClosing()
    {
        if (DestroyWhenFinish || !IsTransitionToHide()) return;
        var type = m_curTransType;
        (m_curTransType, onTransitionEndCallBack) = (TransType.Undefine, null);
        m_animationPlayer!.ForceAnimationEnd();
        UIManager.Instance.DelFromTransitionCache(this);
        canvasChain?.OnTransitionCut(this);
        OnTransition(type, true);
        m_animationPlayer.SampleStart(GetTransTypeAnimationName(type));
    }

    private void EndTransition(TransType type)
    {
        if (m_curTransType == TransType.Undefine) return;
        try
        {
            OnTransition(type, true);
            canvasChain?.OnTransitionEnd(type, this);
            // The next time, the panel may be shown without a clip, so its position is restored.
            if (type is TransType.TransIn or TransType.TransFrom or TransType.TransBackFrom && !DestroyWhenFinish)
                m_animationPlayer?.SampleStart(GetTransTypeAnimationName(type));
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx("Exception", e.ToString());
        }
        finally
        {
            m_curTransType = TransType.Undefine;
        }
    }

    /// <summary>Ends the transition of a panel that was disabled meanwhile.</summary>
    private void CutTransition()
    {
        if (!IsInTransition()) return;
        m_animationPlayer!.ForceAnimationEnd();
        canvasChain?.OnTransitionEnd(m_curTransType, this);
        Transform.LocalPosition = Vector3.Zero;
        UIManager.Instance.DelFromTransitionCache(this);
    }
}
