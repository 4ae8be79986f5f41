/*
 * Empties the owner's enemy list and puts in the local player's code, keeping the same list
 * object.
 */
using Mirad;

namespace CharacterBT;

/// <summary>Makes the local player the only enemy.</summary>
[NodeTip("将主角设置为目标")]
public sealed class Act_SetTargetWithLocal() : ActionNode(ActionType.SetTargetWithLocal)
{
    public override EStatus Tick(float dt)
    {
        // Without a local player or target lists it fails before anything is cleared.
        if (Scene.localPlayer is not { } player || Owner?.TargetList is not { } lists) return EStatus.Failure;
        var enemies = lists[(int)Force.Enemy];
        enemies.Clear();
        enemies.Add(player.code);
        return EStatus.Success;
    }
}
