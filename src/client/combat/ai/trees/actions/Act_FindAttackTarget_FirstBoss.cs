/*
 * Like Act_FindAttackTarget, but takes the first boss among all the skill's targets, or else the
 * first target.
 */
using Mirad;
using VeRazov;

namespace CharacterBT;

[NodeTip("寻找攻击目标(优先攻击Boss)")]
public sealed class Act_FindAttackTarget_FirstBoss() : ActionNode(ActionType.FindAttackTarget_FirstBoss)
{
    public override EStatus Tick(float dt)
    {
        var skill = Owner!.GetAttackSkill();
        if (skill == 0 || CombatUtils.GetSkillTarget(Owner, skill, true) is not { Count: > 0 } targets)
            return EStatus.Failure;
        // Find returns 0 when no target is a boss, and then targets[0] is used.
        var boss = targets.Find(static code => Scene.FindEntity(code) is Character other && other.IsMonsterBoss());
        (TargetCode, UseSkillID) = (boss != 0 ? boss : targets[0], skill);
        return EStatus.Success;
    }
}
