/*
 * Measures the way from the owner to the place that GetAttackPos gives for the target, and returns
 * Break if no living target is found.
 */
namespace CharacterBT;

/// <summary>Is the owner close enough to its attack position?</summary>
[NodeTip("攻击位置距离是否足够")]
public sealed class Con_TargetDis() : Condition(ConditionType.TargetDis)
{
    /// <summary>
    /// Walking stops within 0.01 of the goal, so a smaller value might not be met even after
    /// arriving.
    /// </summary>
    [EditorNode("检测距离")]
    public float Dis = 0.1f;

    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        return LivingTarget is { } target ? Is(Owner!.GetDistance2d(GetAttackPos(target)) <= Dis) : EStatus.Break;
    }

    protected internal override void Exchange(NodeStream stream)
    {
        base.Exchange(stream);
        stream.Value(ref Dis);
    }
}
