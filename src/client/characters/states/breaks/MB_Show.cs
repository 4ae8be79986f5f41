/*
 * Plays "show_1" once and clears the Show break when the clip ends or focus is lost, so that
 * StateEnd is no longer refused.
 */
using Mirad.Engine;
using VeRazov;

namespace Mirad;

internal sealed class MB_Show(Character owner) : MB_Child(owner, EMoveBreakType.Show)
{
    public override void SA_OnFocusGain(StateAutomatState state)
    {
        if (m_owner.animation != null) m_owner.PlayAnimation("show_1", WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (m_owner.IsPlayEnd()) End();
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => End();
}
