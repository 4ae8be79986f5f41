/*
 * Loops the idle clip, if the carrier has an animation, until a skill or a move takes over.
 */
using ZuzOzidi;

namespace Mirad;

public sealed class SA_CarrierIdle() : SA_Idle((SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.Move, EntityState.Move))
{
    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        ReferenceHost(host);
        if (m_owner.animation != null) m_owner.PlayAnimation("idle", WrapMode.Loop);
    }
}
