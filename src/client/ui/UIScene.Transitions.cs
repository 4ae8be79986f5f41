using System.Collections;
using Common;
using ZuzOzidi;

namespace Mirad;

// Short clips that play when a panel comes and goes. A template has them when its root carries a clip player with clips
// of the names below.
public partial class UIScene
{
    /// <summary>TransOut, TransTo and TransBackTo show a panel; TransIn, TransFrom and TransBackFrom hide it. The first one there is plays.</summary>
    public enum TransType { Undefine, TransTo, TransFrom, TransBackTo, TransBackFrom, TransIn, TransOut, TransCount }

    public delegate void Callback();

    private const float CrossFadeTime = 0.2f;

    /// <summary>Seconds into a clip at which its first pose is taken, since its first frames are empty.</summary>
    private const float FirstSample = 0.1f;

    /// <summary>Seconds until a clip has moved its panel to the start.</summary>
    private const float InvisibleTime = 0.02f;

    private AnimationPlayer? m_animationPlayer;
    private TransType m_curTransType;
    private Callback? onTransitionEndCallBack;
    private bool m_needPlayShow;
    private bool m_isCallInitAnim;

    /// <summary>The clip has not started yet. Its player reports the same state as for a finished one.</summary>
    private bool _clipWaits;

    /// <summary>Called when a transition starts (false) and when it has ended (true).</summary>
    public virtual void OnTransition(TransType type, bool isEnd) { }

    public bool IsInTransition() => m_animationPlayer is not null && IsTransitionPlaying;

    public bool IsTransitionToHide() =>
        IsInTransition() && (IsPlaying(TransType.TransIn) || IsPlaying(TransType.TransFrom) || IsPlaying(TransType.TransBackFrom));

    public static string GetTransTypeAnimationName(TransType type) =>
        (type is > TransType.Undefine and < TransType.TransCount ? type : TransType.Undefine).ToString();

    /// <summary>Looks for clips once. A panel without a clip player that is on never gets transitions.</summary>
    private void InitAnimationPlayer()
    {
        if (m_isCallInitAnim) return;
        m_isCallInitAnim = true;
        if (Get<ClipPlayer>() is not { Enabled: true } clips) return;
        m_animationPlayer = new AnimationPlayer();
        m_animationPlayer.Initialize(clips);
    }

    /// <summary>Plays the show transition that waits, unless another one still runs.</summary>
    private void PlayAnimation()
    {
        if (!m_needPlayShow || IsInTransition()) return;
        if (HasAnimation(TransType.TransOut)) PlayOutTransition(false);
        else if (HasAnimation(TransType.TransTo)) PlayToTransition(false);
        else if (HasAnimation(TransType.TransBackTo)) PlayBackToTransition(false);
        m_needPlayShow = false;
    }

    /// <summary>False when the panel has no clip to leave with.</summary>
    private bool PlayHideTransition()
    {
        if (HasAnimation(TransType.TransIn)) PlayInTransition(false);
        else if (HasAnimation(TransType.TransFrom)) PlayFromTransition(false);
        else if (HasAnimation(TransType.TransBackFrom)) PlayBackFromTransition(false);
        else return false;
        return true;
    }

    /// <param name="skipOneFrame">The clip starts at the end of this frame, and the panel is invisible until then; likewise below.</param>
    /// <returns>False when the clip can't start. Its end has been reported then.</returns>
    internal bool PlayOutTransition(bool skipOneFrame)
    {
        if (!StartTransition(TransType.TransOut, skipOneFrame)) return false;
        m_animationPlayer!.Sample(FirstSample);
        return true;
    }

    internal bool PlayToTransition(bool skipOneFrame) => StartUnseen(TransType.TransTo, skipOneFrame);

    internal bool PlayBackToTransition(bool skipOneFrame) => StartUnseen(TransType.TransBackTo, skipOneFrame);

    internal bool PlayInTransition(bool skipOneFrame) => StartTransition(TransType.TransIn, skipOneFrame);

    internal bool PlayFromTransition(bool skipOneFrame) => StartTransition(TransType.TransFrom, skipOneFrame);

    internal bool PlayBackFromTransition(bool skipOneFrame) => StartTransition(TransType.TransBackFrom, skipOneFrame);

    private bool HasAnimation(TransType type) => m_animationPlayer is not null && m_animationPlayer.HasClip(GetTransTypeAnimationName(type));

    private bool IsPlaying(TransType type) => HasAnimation(type) && m_animationPlayer!.IsPlaying(GetTransTypeAnimationName(type));

    private bool StartUnseen(TransType type, bool skipOneFrame)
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

    /// <summary>Reports a clip that came to its end.</summary>
    private void CheckTransitionEnd()
    {
        if (!IsInTransition() || _clipWaits || !m_animationPlayer!.IsPlayEnd()) return;
        m_animationPlayer.ForceAnimationEnd();
        UIManager.Instance.DelFromTransitionCache(this);
        var callback = onTransitionEndCallBack;
        onTransitionEndCallBack = null;
        callback?.Invoke();
    }

    /// <summary>The panel is shown again while it leaves.</summary>
    private void StopLeaving()
    {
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
            // The next time it may come without a clip, and has to stand in its place.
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

    /// <summary>The panel was disabled while a clip was playing.</summary>
    private void CutTransition()
    {
        if (!IsInTransition()) return;
        m_animationPlayer!.ForceAnimationEnd();
        canvasChain?.OnTransitionEnd(m_curTransType, this);
        Transform.LocalPosition = Vector3.Zero;
        UIManager.Instance.DelFromTransitionCache(this);
    }
}
