/*
 * Runs HC_Fall with the clip "daodi" and tells the owner's StandUpAction listeners when focus is
 * lost.
 */
using VeRazov;

namespace Mirad;

internal sealed class HC_LieDown(Character owner) : HC_Fall(owner, "daodi", EHardControlType.LieDown)
{
    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => Listeners.Tell(m_owner.StandUpAction);
}
