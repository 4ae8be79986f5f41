using Mirad;

namespace VeRazov;

// Decides what happens when a skill is requested while another one runs.
public partial class Player
{
    protected enum SkillChoice { None, AsAsked, Next, ByPet }

    /// <summary>Tells the running skill to end or to change if the request calls for that.</summary>
    /// <param name="next">The next skill of the combo.</param>
    protected SkillChoice ChooseSkill(uint id, out uint next)
    {
        next = 0;
        if (skillComponent is not { } skills || skills.GetSkillProto(id, 1) is not { m_showType: var type })
            return SkillChoice.None;
        next = skills.GetNextSkillID(id);
        if (type == SkillShowType.PassiveSkill) return SkillChoice.AsAsked;
        if (type == SkillShowType.ReforceSkill && m_pet != null) return SkillChoice.ByPet;
        if (CurrentSkill is { } running)
        {
            var waits = type is SkillShowType.BaseSkill or SkillShowType.Pursuit
                || type == SkillShowType.ActiveSkill && running.SkillDef?.m_showType != SkillShowType.BaseSkill;
            if (waits)
            {
                running.SetChangeSkillID(next);
                return SkillChoice.None;
            }
            if (BreaksIn(type))
            {
                running.SetWillBreak(true);
                return SkillChoice.Next;
            }
        }
        return !IsUseSkilling() && IsCanUseSkill() ? SkillChoice.Next : SkillChoice.None;
    }

    /// <summary>Does a skill of this type interrupt the running one?</summary>
    protected virtual bool BreaksIn(SkillShowType type) => type is SkillShowType.ActiveSkill or SkillShowType.XPSkill or SkillShowType.ForwardRoll;
}
