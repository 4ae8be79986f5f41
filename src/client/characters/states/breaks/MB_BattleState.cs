/*
 * Plays one clip for entering or leaving battle and clears its break flag once the clip ends or
 * focus is lost, which lets MB_Child accept StateEnd.
 */
using Mirad.Engine;
using VeRazov;

namespace Mirad;

/// <summary>Draws or puts away the weapon.</summary>
internal sealed class MB_BattleState(Character owner) : MB_Child(owner, EMoveBreakType.InBattleState)
{
    public override void SA_OnFocusGain(StateAutomatState state)
    {
        // On a mount or in flight no clip is started here.
        if (!m_owner.IsOnMount() && !m_owner.IsInFlyState())
            m_owner.PlayAnimation(m_owner.IsBattleState ? "fightbegin" : "fightend", WrapMode.Once);
    }

    public override void Update(float dt)
    {
        if (m_owner.IsPlayEnd()) End();
    }

    public override bool Refresh(bool flag)
    {
        if (m_owner.IsOnMount()) m_owner.PlayAnimation("idle");
        return false;
    }

    public override void SA_OnFocusLost(StateAutomatState state, StateAutomatState? nextState) => End();
}
