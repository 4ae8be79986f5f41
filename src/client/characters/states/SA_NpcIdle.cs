/*
 * Loops the owner's IdleClip until a move begins, and plays it again on Refresh.
 */
using Mirad.Engine;
using VeRazov;
using ZuzOzidi;

namespace Mirad;

public sealed class SA_NpcIdle : CharacterAutomatState
{
    public SA_NpcIdle() => RegisterTransition(SA_Condition.Move, EntityState.Move);

    public override uint stateID() => (uint)EntityState.Idle;

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        // Unlike in SA_Idle, m_nextParam has no lower limit here: a 0 is passed on as a cross-fade
        // of 0.
        m_owner.PlayAnimation(m_owner.IdleClip, WrapMode.Loop, true, m_nextParam);
    }

    public override void Refresh(bool flag) =>
        m_owner.PlayAnimation(m_owner.IdleClip, WrapMode.Loop, true, AnimationPlayer.DefaultCrossFadeTime);
}
