/*
 * Uses the skill UseSkillID on the character TargetCode; nodes such as Act_FindAttackTarget set
 * both beforehand.
 */
using VeRazov;

namespace CharacterBT;

[NodeTip("打它！")]
public sealed class Act_AttackTarget() : ActionNode(ActionType.AttackTarget)
{
    public override EStatus Tick(float dt)
    {
        if (UseSkillID == 0 || Scene.FindEntity(TargetCode) is not Character target) return EStatus.Failure;
        Owner!.UseSkill(UseSkillID, target);
        return EStatus.Success;
    }
}
