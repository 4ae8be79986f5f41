/*
 * Tests the character that GetCheckTarget returns; without one it fails.
 */
namespace CharacterBT;

[NodeTip("主人是否处于战斗状态")]
public sealed class Con_OwnerIsBattle() : Condition(ConditionType.OwnerIsBattle)
{
    public override EStatus Tick(float dt) => Is(GetCheckTarget()?.IsBattleState == true);
}
