/*
 * Plays fights against a tutorial boss and checks what its death or its loss of health brings
 * about. The constructor writes the tables these fights share; Begin then adds the rows of one
 * map, enters it and gives the player a camp and full health. Tests write their own tables and
 * scripts before they call Begin, then kill or hurt the chief and let time run with Pass.
 */
using CharacterBT;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>The maps of the tutorial: what their bosses leave behind, and the companion who fights along.</summary>
public sealed class GuideFightTests : MapScreenTest
{
    /// <summary>
    /// AmongPlayers and FireDemon are not monsters or items but values for the guide parameter of
    /// Begin, which puts them into the column MapAi1_Type.
    /// </summary>
    private const int Chief = 32, Blade = 2001, Pelt = 2002, Wings = 2003, Companion = 5, AmongPlayers = 6, FireDemon = 9;

    public GuideFightTests()
    {
        LoadDice();
        Table("MonsterBase", $"ID,Name,MonsterType,ModelScal,Camp,DieEffect,AttrBase\n31,wolf,0,1,2,999,1 1000\n{Chief},chief,4,1,2,999,1 1000");
        Table("ExpDistribution", "ID,StandardMoney\n5,10");
        Table("Item", $"ID,Name,ItemType\n1001,Gold,2\n{Blade},Blade,5\n{Pelt},Pelt,2\n{Wings},Wings,2");
        Table("EquipBase", $"ID,Part,Model\n{Blade},1,15");
        Table("WingBaseNew", "ID,Model\n7,0");
        Table("Character_Create", "ID,Career,Strengthen,Show_Wing\n1,1,3,7");
        // Of the chief's two entries only the one numbered 1 shows up in the first test: blade and
        // wings drop, the pelt does not, and 404, which has no row in Item, leaves nothing. The
        // suit line leads from a dropped item to what is worn, so Wings end as wing 7.
        Settings("globalSetupText", $"""
            YD_bossdropItem,{Chief} 2 {Pelt}; {Chief} 1 {Blade} {Wings} 404
            YD_bossdropSuit,{Blade} {Blade}; {Wings} 7
            """);
    }

    private LocalPlayer Begin(int map, int guide)
    {
        Table("Mapsetting", $"""
            ID,Type,MapRes,MapAi,MapAi1_Type,PathGrid,WayPoint,MapInfo_Loc,OnClient,TimeLimit,CorpseRemain
            {map},1,field,1,{guide},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,1,300,1
            """);
        // The index joins MapAi and MapAi1_Type of the map: guide 6 gives 1_6.
        Table("MapAISetting", $"Index,ID\n1_{guide},1");
        Table("DungeonBaseNew", $"ID,Type\n{map},1");
        LoadPlayer().Level = 5;
        var player = Enter(map, 10, 10);
        player.SetBaseProp(CharacterBaseAttribute.Camp, 1u);
        // The argument is evaluated first, so the maximum is already 1000 when the health is
        // raised to it.
        player.SetBattleHP(player.MaxHP = 1000, HPUpdateType.Normal);
        Pass(6);
        return player;
    }

    [Fact]
    public void The_first_boss_leaves_a_heap_of_gold_and_a_suit_that_is_worn_at_once()
    {
        var player = Begin(GameSceneManager.GuideMapId, 0);
        CombatUtils.TriggerDead(Wolf(1, 12, 10, kind: Chief), player);
        Pass(0.2);
        // Sorting the texts keeps the check independent of the order in which the drops fell.
        var heap = Scene.dropItems.CountBy(drop => drop.dataId).Select(pair => $"{pair.Key}x{pair.Value}");
        Assert.Equal("1001x48 2001x1 2003x1", string.Join(' ', heap.Order()));
        Pass(11);
        Assert.Equal((0, 15, 7), (Scene.dropItems.Count, player.EquipmentWeaponId, player.WingId));
    }

    [Fact]
    public void The_guide_map_for_fights_among_players_ends_when_the_player_has_fetched_the_last_drop()
    {
        Script("PushItemManager = { ShowPushWithConfigID = function(item, quality) pushed = (pushed or '') .. item .. ':' .. quality .. ' ' end }");
        var player = Begin(Field, AmongPlayers);
        // Two pelts in one entry make a single drop, so two drops are expected below. The 4 of the
        // blade comes back as its pushed quality.
        BattleManager.Instance.BossDrop = [new() { m_itemID = Pelt, m_count = 2 }];
        BattleManager.Instance.EquipDrop = [new() { m_cfg_id = Blade, m_character = 4 }];
        CombatUtils.TriggerDead(Wolf(1, 12, 10, kind: Chief), player);
        Pass(9);
        Assert.Equal(2, Scene.dropItems.Count);
        // Runs over a copy, because fetching a drop may change the list.
        foreach (var drop in Scene.dropItems.ToArray())
        {
            player.SetPosition(drop.position, true);
            Pass(1);
        }
        Assert.Equal("2002:1 2001:4 ", Global("pushed"));
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
        Pass(6);
        Assert.Single(Requests<U2GS_RequestEnterMap>());
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(FireDemon, true)]
    public void A_weak_boss_brings_a_companion_who_fights_and_rises_again_at_its_place(int guide, bool blessed)
    {
        Table("Character_Ambit", "Index,ID,SpeedWalk\n1_0,1,200");
        Table("BuffBase", "ID,TimePara\n30008,60000 60000 1 1");
        // Positions are in hundredths: 500 600 is where the companion appears, (5, 6), and 300 400
        // where it rises again, (3, 4).
        Table("AIPlayerBase", $"""
            ID,Name,Prof,Skill,AttrBase,AI,POSITION,AIResurrection,Aiguwu
            {Companion},Friend,1,{Slash} 1,1 500; 3 100; 15 100; 86 500,9,500 600,300 400,1
            """);
        Tree(9, new Act_FindAttackTarget(), new Act_MoveToTargetPos(), new Act_AttackTarget());
        Table("CampRelation", "Index,ID,DestCamp,Relation\n0_2,0,2,2\n1_2,1,2,2\n2_1,2,1,2\n2_0,2,0,2");
        Begin(Field, guide);
        var chief = Wolf(1, 14, 6, kind: Chief);
        var call = new MapElement.AITriggerData { type = MapElement.EAITriggerType.WithHpAddGuidePlayer, active = "90", param = $"{Companion}" };
        chief.InitAITrigger([new MapElement.AITrigger { m_characterID = 1, m_data = [call] }]);
        // 900 of 1000 is exactly the 90 percent of the trigger, so reaching the threshold is
        // enough.
        chief.SetBattleHP(900, HPUpdateType.Skill);
        var companion = Assert.IsType<GuidePlayer>(Assert.Single(Scene.remotePlayers));
        Assert.Equal((new Vector2(5, 6), 500), (companion.position2d, companion.BattleHp));
        Pass(4);
        Assert.InRange(chief.BattleHp, 1, 800);

        CombatUtils.TriggerDead(companion, chief);
        Pass(1);
        Assert.Same(companion, Scene.FindEntity(companion.code));
        companion.OnRevive();
        Assert.Equal((false, new Vector2(3, 4), blessed), (companion.IsDead(), companion.position2d, companion.GetBuffWithConfig(30008) != null));
        Assert.True(companion.HasFlag(ECharacterFlag.Render));
    }
}
