/*
 * Steps through the action list for the owner's dataId, playing each clip for its runTime until
 * the list or the total life time runs out.
 */
using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Plays its role in a couple's animation.</summary>
internal sealed class HC_DatingAnim(Character owner) : SA_Child(owner)
{
    private readonly float m_lifeTime = DatingActionManager.Instance.GetDatingLifeTime();
    private readonly List<DatingActionData.DatingActionAnim>? m_actionList = DatingActionManager.Instance.GetActionList(owner.dataId);
    private float m_runTime, m_animTime;
    private int m_animationIndex;

    /// <summary>
    /// A null or empty list or a zero life time makes Update do nothing, which is why it can use
    /// the list without a null check.
    /// </summary>
    private bool m_errorBreak => m_actionList is not { Count: > 0 } || m_lifeTime == 0;
    private bool m_timeOut => m_runTime >= m_lifeTime;

    public override void SA_OnFocusGain(StateAutomatState state) { }

    public override void Update(float dt)
    {
        if (m_errorBreak || m_timeOut || !DatingActionManager.Instance.IsDatingAction) return;
        m_runTime += dt;
        if (m_animationIndex >= m_actionList!.Count) return;
        var step = m_actionList[m_animationIndex];
        // A one-shot clip shorter than its step is started again until runTime is reached.
        if (!m_owner.IsPlaying(step.animName) || m_owner.IsPlayEnd())
            m_owner.PlayAnimation(step.animName, step.isLoop ? WrapMode.Loop : WrapMode.Once);
        m_animTime += dt;
        if (m_animTime < step.runTime) return;
        m_animTime = 0;
        m_animationIndex++;
    }
}
