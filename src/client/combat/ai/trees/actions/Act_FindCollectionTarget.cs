/*
 * Stores in TargetCode the nearest collection point that the owner may use, for
 * Act_MoveToCollectionPos and Act_Collection.
 */
using Mirad;

namespace CharacterBT;

[NodeTip("寻找采集物品")]
public sealed class Act_FindCollectionTarget() : ActionNode(ActionType.FindCollectionTarget)
{
    public override EStatus Tick(float dt)
    {
        Collection? nearest = null;
        foreach (var character in Scene.collections)
        {
            if (character is not Collection point || !Act_Collection.IsFree(point, Owner!) || point.IsDead()) continue;
            // Strictly less, so of two equally near points the one earlier in the list stays.
            if (nearest == null || point.GetDistance2d(Owner!.position) < nearest.GetDistance2d(Owner.position))
                nearest = point;
        }
        if (nearest == null) return EStatus.Failure;
        TargetCode = nearest.code;
        return EStatus.Success;
    }
}
