/*
 * Walks to the edge of the collection point's range rather than to its centre.
 */
using Mirad;

namespace CharacterBT;

[NodeTip("移动至采集目标")]
public sealed class Act_MoveToCollectionPos() : ActionNode(ActionType.MoveToCollectionPos)
{
    public override EStatus Tick(float dt)
    {
        if (TargetCode == 0) return EStatus.Failure;
        if (Scene.FindEntity(TargetCode) is not Collection point) return EStatus.Break;
        var reach = CollectionData.Get(point.dataId)?.Col_Range ?? 0;
        // With the point at the origin, the owner at (10, 0, 0) and a range of 2, the goal is (2,
        // 0, 0).
        return GoTo(point.position + (Owner!.position - point.position).Normalized * reach);
    }
}
