/*
 * Keeps a carrier moving and adds the metres to its route distance, with the skill noted on entry
 * deciding when plain driving may resume.
 */
using ZuzOzidi;

namespace Mirad;

/// <summary>Drives on while a skill's clip plays.</summary>
public sealed class SA_CarrierMoveWithSkill() : SA_Move((SA_Condition.Move, EntityState.Move))
{
    private Skill? m_skill;

    public override uint stateID() => (uint)EntityState.MoveWithSkill;

    /// <summary>
    /// Only an unbreakable skill holds the state, and only until its current stage is finished.
    /// </summary>
    public override bool IsCanTransition(int condition) =>
        m_owner != null && (m_skill is not { CurState: { } stage, SkillDef.m_canBreak: false } || stage.IsFinish());

    public override void SA_OnFocusGain(StateAutomatState state, Entity host)
    {
        Begin(host);
        m_skill = m_owner.CurrentSkill;
        Enter();
    }

    public override void Update(float dt)
    {
        ((VeRazov.Carrier)m_owner).UpdateCurrentDistance(Move(dt));
        CheckSendRequest();
    }
}
