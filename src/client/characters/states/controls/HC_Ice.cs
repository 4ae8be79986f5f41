using VeRazov;

namespace Mirad;

internal sealed class HC_Ice(Character owner) : SA_Child(owner)
{
    public override void SA_OnFocusGain(StateAutomatState state) => m_owner.animation?.SetSpeed(0, true);

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => m_owner.animation?.SetSpeed(1, true);
}
