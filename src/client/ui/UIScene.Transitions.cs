namespace Mirad;

// Short clips that play when a panel comes and goes.
public partial class UIScene
{
    /// <summary>A clip of the kind's name makes the panel play it.</summary>
    public enum TransType { Undefine, TransTo, TransFrom, TransBackTo, TransBackFrom, TransIn, TransOut, TransCount }

    public delegate void Callback();

    private bool m_needPlayShow;

    /// <summary>Called when a transition starts (false) and when it has ended (true).</summary>
    public virtual void OnTransition(TransType type, bool isEnd) { }

    public bool IsInTransition() => IsTransitionPlaying;

    public bool IsTransitionToHide() => false;

    private void InitAnimationPlayer() => Unbuilt.Report();

    private void PlayAnimation()
    {
        if (!m_needPlayShow) return;
        m_needPlayShow = false;
        Unbuilt.Report();
    }

    private void EndTransition() => Unbuilt.Report();

    private void CheckTransitionEnd() => Unbuilt.Report();

    private bool HasAnimation(TransType type) => false;

    private bool PlayInTransition(bool skipOneFrame) => Unbuilt.Report<bool>();

    private bool PlayFromTransition(bool skipOneFrame) => Unbuilt.Report<bool>();

    private bool PlayBackFromTransition(bool skipOneFrame) => Unbuilt.Report<bool>();
}
