/*
 * Succeeds while Scene.IsCombatWait is true, whoever the owner is.
 */
namespace CharacterBT;

[NodeTip("游戏暂停检测")]
public sealed class Con_IsPause() : Condition(ConditionType.IsPause)
{
    public override EStatus Tick(float dt) => Is(Scene.IsCombatWait);
}
