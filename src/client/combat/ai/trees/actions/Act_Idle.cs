/*
 * Succeeds at once without doing anything, so a selector stops here.
 */
namespace CharacterBT;

[NodeTip("歇一会儿")]
public sealed class Act_Idle() : ActionNode(ActionType.Idle)
{
    public override EStatus Tick(float dt) => EStatus.Success;
}
