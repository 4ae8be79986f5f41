/*
 * Asks the owner whether it is local; IsNegation has no effect.
 */
namespace CharacterBT;

[NodeTip("是否是本地对象")]
public sealed class Con_IsLocal() : Condition(ConditionType.IsLocal)
{
    public override EStatus Tick(float dt) => Is(Owner!.IsLocal());
}
