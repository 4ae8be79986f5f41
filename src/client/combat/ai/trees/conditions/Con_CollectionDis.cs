using Mirad;

namespace CharacterBT;

/// <summary>Can the owner reach the point where it is going to collect?</summary>
[NodeTip("采集位置距离是否足够")]
public sealed class Con_CollectionDis() : Condition(ConditionType.CollectionDis)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        if (Scene.FindEntity(TargetCode) is not Collection point) return EStatus.Break;
        return Is(point.GetDistance2d(Owner!.position) <= (CollectionData.Get(point.dataId)?.Col_Range ?? 0));
    }
}
