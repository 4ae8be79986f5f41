/*
 * Asks for an attack skill and then for that skill's main target, and stores both for
 * Act_AttackTarget only if neither is 0.
 */
using Mirad;

namespace CharacterBT;

[NodeTip("寻找攻击目标")]
public sealed class Act_FindAttackTarget() : ActionNode(ActionType.FindAttackTarget)
{
    public override EStatus Tick(float dt)
    {
        var skill = Owner!.GetAttackSkill();
        var target = skill == 0 ? 0 : CombatUtils.GetSkillMainTarget(Owner, skill, true);
        if (target == 0) return EStatus.Failure;
        (TargetCode, UseSkillID) = (target, skill);
        return EStatus.Success;
    }
}
