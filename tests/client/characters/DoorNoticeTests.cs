/*
 * Puts a player of level 5 next to a door that refuses him and compares the floating text with the
 * expected message. The kind of map decides which condition is checked: level, score or part in
 * the manor war.
 */
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>What a door says to those whom it doesn't let through.</summary>
public sealed class DoorNoticeTests : MapScreenTest
{
    /// <summary>
    /// Heavy maps name the score of 50 from EntryCond, the others the map. The manor cases fail
    /// because the player neither attacks nor defends a manor.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.WildMap, Field, 6, "TeleportTip")]
    [InlineData(EMapAI.Heavy, 2, 0, "Heaven_Desc8")]
    [InlineData(EMapAI.Manor, Town, 0, "ManorWar_MainDesc29")]
    [InlineData(EMapAI.Manor, 0, 0, "ManorWar_MainDesc29")]   // the way back
    public void A_door_says_which_condition_is_not_met(EMapAI kind, int target, int level, string text)
    {
        Kind(kind);
        Table("Dungeon_Teleport", $"ID,Type,Range,Scale,TargetMap,LVmin\n1,4,2,10000,{target},{level}");
        Table("HeavenBase", "ID,Stage,EntryCond\n1,2,1 50");
        Table("dcitywar", $"ID,Connect2\n{Field},{Field}");
        Fighter(10, 10).Level = 5;
        BattleManager.Instance.SetManorData(Field, 0, 0);
        var code = CharacterUtils.GenerateCode(1, ObjectType.Teleporter);
        Scene.LoadEntity<TransferDoor>(new CharacterUtils.TransferDoorInitInfo { m_id = code, m_dataId = 1, m_x = 11, m_z = 10 }, null);
        Pass(0.5);
        Assert.Equal(Say(text, kind == EMapAI.Heavy ? 50 : Say("MapField"), level), Floating);
    }
}
