using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>A break with three clips and a progress bar: begin, loop until the time is up, end.</summary>
internal abstract class MB_Timed(Character owner, EMoveBreakType reason) : MB_Child(owner, reason)
{
    private readonly List<MutilAnimation> _clips = [];
    private int m_animationIndex;
    private float m_loopTime;

    /// <summary>Seconds; 0 once it is done.</summary>
    protected float TimeLeft;

    protected void Start(string begin, string during, string end, bool collecting)
    {
        if (begin.Length > 0)
        {
            var first = m_owner.GetAnimationTime(begin, 1);
            _clips.Add(new MutilAnimation(begin, false, first));
            _clips.Add(new MutilAnimation(during, true, TimeLeft - first));
            _clips.Add(new MutilAnimation(end, false, m_owner.GetAnimationTime(end, 1)));
        }
        // Others too: the server tells of it later, which would end their clip.
        (m_owner as Player)?.SyncMountState(0);
        if (m_owner is LocalPlayer player)
        {
            // Also when it isn't riding yet, since the mount may be on its way.
            NetSender.Instance.SendMountChangeStatus(false);
            if (player.AI is { } ai)
            {
                ai.Operation = true;
                ai.ClearOperationTime();
            }
            BattleUIManager.Instance.ShowCollectionProcess(TimeLeft, collecting);
        }
        PlayNext();
    }

    private void PlayNext()
    {
        if (m_animationIndex >= _clips.Count) return;
        var clip = _clips[m_animationIndex++];
        m_owner.PlayAnimation(clip.m_animation, clip.m_isLoop ? WrapMode.Loop : WrapMode.Once);
        m_loopTime = 0;
    }

    public override void Update(float dt)
    {
        if (m_animationIndex > 0 && m_animationIndex < _clips.Count)
        {
            m_loopTime += dt;
            var playing = _clips[m_animationIndex - 1];
            if (playing.m_isLoop ? m_loopTime >= playing.m_time : m_owner.IsPlayEnd()) PlayNext();
        }
        if (TimeLeft == 0) return;
        TimeLeft = Math.Max(TimeLeft - dt, 0);
        if (TimeLeft == 0) Finish();
    }

    protected abstract void Finish();

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState)
    {
        // Nothing resumes it, not even if the server never confirms its end. That of others ends when the server says so.
        if (m_owner.IsLocalPlayer()) End();
        HideProcess();
    }

    protected void HideProcess()
    {
        if (m_owner is not LocalPlayer player) return;
        if (player.AI is { } ai) ai.Operation = false;
        BattleUIManager.Instance.HideCollectionProcess();
    }
}
