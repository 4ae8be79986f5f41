/*
 * Goes through Scene.dropItems and leaves the code of its choice in TargetCode for later nodes; it
 * doesn't move the owner itself.
 */
using Mirad;
using VeRazov;

namespace CharacterBT;

/// <summary>Chooses the farthest item that can be picked up: near ones fly to the player anyway.</summary>
[NodeTip("寻找拾取物品")]
public sealed class Act_FindPickTarget() : ActionNode(ActionType.FindPickTarget)
{
    public override EStatus Tick(float dt)
    {
        if (BackmapNewData.Get((int)Scene.currentMapAI)?.AUTOGET == 1 || GetCheckTarget() is not { } middle)
            return EStatus.Failure;
        Character? farthest = null;
        foreach (var character in Scene.dropItems)
        {
            // An item with PlayerID 0 is open to anybody, another one only to the player whose
            // code it carries.
            if (character is not DropItem { IsClient: false } item || item.IsDead() || item.PlayerID != 0 && item.PlayerID != Owner!.code)
                continue;
            if (farthest == null || item.GetDistance2d(middle.position) > farthest.GetDistance2d(middle.position))
                farthest = item;
        }
        if (farthest == null) return EStatus.Failure;
        TargetCode = farthest.code;
        return EStatus.Success;
    }
}
