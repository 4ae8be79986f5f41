/*
 * Runs SA_Move's path walking while m_skill, taken from the owner on focus, decides whether steps
 * are allowed and when the state may be left. In each frame the walk moves first, and only then is
 * a skill marked IsWillBreak broken off.
 */
using VeRazov;
using ZuzOzidi;

namespace Mirad;

/// <summary>Walks while casting a skill that allows it.</summary>
public sealed class SA_MoveWithSkill() : SA_Move(
    (SA_Condition.StateEnd, EntityState.Idle), (SA_Condition.UseSkill, EntityState.UseSkill), (SA_Condition.HardControl, EntityState.HardControl))
{
    private Skill? m_skill;

    public override uint stateID() => (uint)EntityState.MoveWithSkill;

    /// <summary>
    /// A refused step returns before the path is touched, so the walk later continues to the same
    /// point.
    /// </summary>
    protected override bool CanMove() => m_skill?.CanMove() ?? true;

    public override bool IsCanTransition(int condition)
    {
        // The end of the walk isn't enough for StateEnd; the owner's current skill must be gone
        // too.
        if (m_owner == null || condition == SA_Condition.StateEnd && m_owner.CurrentSkill != null) return false;
        return m_skill?.CurState?.IsFinish() ?? true;
    }

    // Doesn't start the walk clip, so that the skill's own animation continues.
    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        Begin(host);
        m_skill = m_owner.CurrentSkill;
        (m_owner as Player)?.ResetFlyStateDelayTime();
        Enter();
    }

    public override void Refresh(bool flag) => Enter();

    public override void Update(float dt)
    {
        base.Update(dt);
        if (m_skill is { IsWillBreak: true }) m_skill.BreakSkill();
    }
}
