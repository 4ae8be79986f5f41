/*
 * Asks GetAttackPos for a place to attack the target from, and keeps it in the owner's BTData.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Is there a position to attack from?</summary>
[NodeTip("攻击位置检测")]
public sealed class Con_AttackPos() : Condition(ConditionType.AttackPos)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        // Break means that a target was set but no living one is found; Failure, that none was
        // set.
        if (LivingTarget is not { } target) return EStatus.Break;
        var place = GetAttackPos(target);
        // On failure BTData keeps its previous position.
        if (place == Vector3.Zero) return EStatus.Failure;
        Owner!.BTData?.Set((int)BTDataType.AttackPos, place);
        return EStatus.Success;
    }
}
