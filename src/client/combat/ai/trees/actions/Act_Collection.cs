/*
 * Starts collecting at the point in TargetCode, which Act_FindCollectionTarget chooses with the
 * same IsFree test.
 */
using Mirad;
using VeRazov;

namespace CharacterBT;

[NodeTip("采蘑菇咯！")]
public sealed class Act_Collection() : ActionNode(ActionType.Collection)
{
    /// <summary>May it collect there?</summary>
    internal static bool IsFree(Collection point, Character owner) =>
        point.State == CollectionState.Idle && (point.PlayerID == 0 || point.PlayerID == owner.code);

    public override EStatus Tick(float dt)
    {
        // Tested again, since the point may have been taken or removed while the owner walked to
        // it.
        if (Scene.FindEntity(TargetCode) is not Collection point || !IsFree(point, Owner!)) return EStatus.Failure;
        Owner!.StartLocalCollect(point.code);
        return EStatus.Success;
    }
}
