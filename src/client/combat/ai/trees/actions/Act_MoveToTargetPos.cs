namespace CharacterBT;

[NodeTip("移动至目标")]
public sealed class Act_MoveToTargetPos() : ActionNode(ActionType.MoveToTargetPos)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0 || Owner!.IsDead()) return EStatus.Failure;
        if (LivingTarget is not { } target) return EStatus.Break;
        // Zero means that there is no free position; it isn't a position on the map.
        var place = GetAttackPos(target);
        return place == Vector3.Zero ? EStatus.Failure : GoTo(place);
    }
}
