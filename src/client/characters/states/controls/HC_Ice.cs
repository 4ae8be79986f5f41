/*
 * Freezes the character and its mount in their present pose by setting the animation speed to 0,
 * and restores speed 1 when the state loses focus. Refresh applies the freeze again.
 */
using VeRazov;

namespace Mirad;

internal sealed class HC_Ice(Character owner) : SA_Child(owner)
{
    public override void SA_OnFocusGain(StateAutomatState state) => SetSpeed(0);

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => SetSpeed(1);

    public override bool Refresh(bool flag)
    {
        SetSpeed(0);
        return true;
    }

    private void SetSpeed(float speed)
    {
        m_owner.animation?.SetSpeed(speed, true);
        m_owner.MountPlayer?.SetSpeed(speed, true);
    }
}
