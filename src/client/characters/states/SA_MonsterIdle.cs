/*
 * Starts the idle loop without SA_Idle's own focus setup, so m_switchIdelAnimation stays false and
 * the inherited Update does no more than turn the character to the camera.
 */
using Mirad.Engine;
using ZuzOzidi;

namespace Mirad;

public sealed class SA_MonsterIdle : SA_Idle
{
    // A dying monster finishes reacting to its last hit first.
    public override bool IsCanTransition(int condition) =>
        condition != SA_Condition.Dead || m_owner.actionCmdController?.GetCmdType() != (int)EActionCmdId.BeAttacked;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        PlayIdleAnimation();
        Listeners.Tell(m_owner.IdleAction);
    }

    private void PlayIdleAnimation() => m_owner.PlayAnimation("idle", WrapMode.Loop);
}
