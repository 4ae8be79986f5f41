namespace CharacterBT;

[NodeTip("移动至目标")]
public sealed class Act_MoveToTargetPos() : ActionNode(ActionType.MoveToTargetPos)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0 || Owner!.IsDead()) return EStatus.Failure;
        return LivingTarget is { } target ? GoTo(GetAttackPos(target)) : EStatus.Break;
    }
}
