/*
 * Plays small maps, written as text with MapText, and checks what their elements do to the player
 * and the monsters. A test sets up its tables, loads the map with Map, places a Fighter or Wolf,
 * then walks it or changes its health and lets time pass with Fight. Results are read from the
 * scene, the running cinematics and the requests to the server. Tables and map come before the
 * fighter, and nothing is checked until Fight has given the scene time to react.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What a map does about its monsters, the player's health and its ways out.</summary>
public sealed class MapRuleTests : CinematicTest
{
    /// <summary>
    /// A camera move from frame 0 to frame 60. Both clips use it, so they differ in nothing but
    /// their names.
    /// </summary>
    private const string Pan = "camera\n0 place 0 5 0\n60 place 10 5 0\n";

    public MapRuleTests()
    {
        Cinematic("field", $"clip Ours\n{Pan}clip Theirs\n{Pan}");
        Rules("CinematicBin", "field.byte");
        // Camp 1 has relation 1 to itself, and camps 1 and 2 have relation 2 to each other; the
        // tests take the first for friends and the second for enemies.
        Table("CampRelation", "Index,ID,DestCamp,Relation\n1_1,1,1,1\n1_2,1,2,2\n2_1,2,1,2");
    }

    private static bool IsBlocked(float x, float z) => Scene.navigator!.IsBlocked(x, z, true);

    /// <summary>
    /// MoveTo just starts the walk; the time that Fight lets pass makes it happen, so callers can
    /// check the result at once. The speed of 600 stays on the character afterwards.
    /// </summary>
    private void Walk(Character who, float x, float z)
    {
        who.Speed = 600;
        who.MoveTo(new Vector3(x, 0, z), 0);
        Fight(1.5);
    }

    /// <summary>
    /// The trigger at (10, 10) switches on barrier 7 at (5, 15), so a blocked cell there means that
    /// it has fired. The player crosses it first without effect, then a wolf walks in, and the wolf
    /// of camp 1 alone fires it.
    /// </summary>
    [Theory, InlineData(1, true), InlineData(2, false)]
    public void A_trigger_for_friends_lets_the_player_and_enemies_pass(uint camp, bool fires)
    {
        Map("field", Barrier(7, 5, 15) + Element("Trigger", "Goal", 10, 10, Word("m_inMessageId", "ActiveMapObject") + Texts("m_inArgs", "7")
            + """<m_isFriendCollide type="Atom" valueType="System.Boolean" value="True"/>"""));
        Walk(Fighter(10, 6), 10, 13);
        Assert.False(IsBlocked(5, 15));
        Walk(Wolf(1, 15, 10, camp: camp), 10, 10);
        Assert.Equal(fires, IsBlocked(5, 15));
    }

    /// <summary>
    /// The cinematic names monster 101; 102 is of the same kind 31 but must not start it. The
    /// pooled row first removes another wolf, so that the monster may be built from a used object
    /// and must still be recognised.
    /// </summary>
    [Theory, InlineData(101, false, true), InlineData(101, true, true), InlineData(102, false, false)]
    public void A_cinematic_waits_for_its_own_friendly_monster_to_walk_in(int walker, bool pooled, bool plays)
    {
        Map("field", Element("CinematicTrigger", "Cinematic", 10, 10, Word("m_cinematicName", "Ours") + Number("m_triggerMonsterId", 101))
            + Element("MonsterStub", "Own", 15, 10, Number("m_id", 101) + Number("m_dataId", 31))
            + Element("MonsterStub", "Other", 10, 15, Number("m_id", 102) + Number("m_dataId", 31)));
        Fighter();
        if (pooled) Scene.PostRemove(Wolf(1, 18, 18).code);
        // These messages make the two stubs bring out their monsters.
        foreach (var id in (int[])[101, 102]) Receive(new GS2U_Trigger { m_id = id });
        Fight(0.5);
        // Without this the monsters could walk about by themselves and enter the trigger before
        // the test sends them.
        foreach (var monster in Scene.monsters) monster.SetAIControl(false);
        Walk((Character)Scene.FindEntity(MonsterCode(walker))!, 10, 10);
        Assert.Equal(plays, !Cinematics.IsCinematicEnd("Ours"));

        // It comes back into view.
        Fight(4);
        // The monster is removed and brought out again under the same code. Walking in a second
        // time must not replay the cinematic, which has had time to end.
        Scene.PostRemove(MonsterCode(walker));
        Receive(new GS2U_Trigger { m_id = walker });
        Fight(0.5);
        var again = (Character)Scene.FindEntity(MonsterCode(walker))!;
        ((Monster)again).SetAIControl(false);
        Walk(again, 10, 10);
        Assert.True(Cinematics.IsCinematicEnd("Ours"));
    }

    /// <summary>
    /// The text holds pairs of career and cinematic. The player gets the one that follows 1, and
    /// the blank before Ours must not spoil the name.
    /// </summary>
    [Fact]
    public void Each_career_sees_its_own_cinematic()
    {
        Map("field", Element("CinematicTriggerWithCareer", "Cinematic", 10, 10, Word("m_cinematicName", "2|Theirs|1| Ours")));
        Walk(Fighter(10, 6), 10, 10);
        Assert.False(Cinematics.IsCinematicEnd("Ours"));
    }

    /// <summary>
    /// The rule fires trigger 2 at 50 percent, although the player is nowhere near it. Of 1000
    /// health 501 is still too much, 500 is enough, and a further fall to 100 sends nothing.
    /// </summary>
    [Fact]
    public void Half_of_the_players_health_sets_a_trigger_off_once()
    {
        Map("field", Rule("WithHpActiveTrigger", "50", "2") + Sender(2, 18, 18, "EnterXOXArea"));
        var player = Fighter();
        foreach (var (health, requests) in ((long, int)[])[(501, 0), (500, 1), (100, 0)])
        {
            player.SetBattleHP(health, HPUpdateType.Skill);
            Fight(0.2);
            // The count drops back to 0 in the last round, so Requests hands out what was sent
            // since it was last asked.
            Assert.Equal(requests, Requests<U2GS_XOEnterArea>().Count);
        }
    }

    /// <summary>
    /// "5O" ends in a letter, not a zero. The error is expected before the health changes, so the
    /// rule is checked on loading and not at each hit. The element is -1 because Rule writes no id.
    /// </summary>
    [Theory, InlineData("5O", "2"), InlineData("50", "x")]
    public void A_rule_with_a_wrong_number_is_told_once_and_costs_nothing_else(string active, string param)
    {
        Map("field", Rule("WithHpActiveTrigger", active, param));
        var player = Fighter();
        ExpectError($"Rule WithHpActiveTrigger of the map's element -1 is left out: \"{active}\" with \"{param}\".");
        player.SetBattleHP(400, HPUpdateType.Skill);
        Assert.Equal(400, player.BattleHp);
    }

    /// <summary>
    /// Both rows fall to 400, below the 50 percent of the rule; the cause of the loss alone decides
    /// whether buff 900 is given.
    /// </summary>
    [Theory, InlineData(HPUpdateType.Skill, true), InlineData(HPUpdateType.Buff, false)]
    public void A_weak_player_is_helped_unless_a_buff_has_hurt_it(HPUpdateType cause, bool helped)
    {
        Table("BuffBase", "ID,TimePara\n900,60000 60000 1 1");
        Map("field", Rule("WithHpAddBuff", "50", "900"));
        var player = Fighter();
        player.SetBattleHP(400, cause);
        Fight(0.2);
        Assert.Equal(helped, player.GetBuffWithConfig(900) != null);
    }

    /// <summary>
    /// Changing shape replaces the player's controller while it stands in the trigger, which looks
    /// like one body leaving and another coming in. Entering and two changes must make one request;
    /// really walking out to (2, 2) and back makes the next.
    /// </summary>
    [Fact]
    public void Who_changes_shape_in_a_trigger_has_not_entered_it_again()
    {
        HaveBodies();
        Table("Model", "ID,Model,ModelLow\n7,Players/Bones,Players/Bones");
        Table("TransformModel", "ID,Model,ModelScal\n7,7,1");
        Map("field", Sender(1, 10, 10, "EnterXOXArea"));
        var player = Fighter();
        Walk(player, 10, 10);
        var body = player.Controller;
        player.TransformID = 7;
        Fight(1);
        Assert.NotEqual(body, player.Controller);
        player.TransformID = 0;
        Fight(1);
        Assert.Single(Requests<U2GS_XOEnterArea>());
        Walk(player, 2, 2);
        Walk(player, 10, 10);
        Assert.Single(Requests<U2GS_XOEnterArea>());
    }

    /// <summary>
    /// The player is already on the pad when it is opened, so no new entry takes place and opening
    /// itself must throw it to x = 16.
    /// </summary>
    [Fact]
    public void A_pad_that_is_switched_on_throws_who_stands_on_it()
    {
        Table("globalSetup", "Index,Param\nJumpSpeed,10");
        Map("field", Element("JumpTrigger", "Pad", 10, 10, Number("m_id", 4) + Word("m_vfxPath", "") + Point("m_targetPosition", 16, 0, 10)));
        var player = Fighter(10, 6);
        Receive(new GS2U_Trigger { m_id = 4, m_op = 1 });
        Walk(player, 10, 10);
        Assert.Equal(10, player.position.x);
        Scene.OpenTeleport(4);
        Fight(2);
        Assert.Equal(16, player.position.x);
    }

    /// <summary>
    /// The pad is open before the walk. The callback must run once in all: the throw takes over
    /// from the walk and must neither swallow its end nor report it twice.
    /// </summary>
    [Fact]
    public void A_walk_to_a_pad_ends_with_its_throw()
    {
        Table("globalSetup", "Index,Param\nJumpSpeed,10");
        Map("field", Element("JumpTrigger", "Pad", 10, 10, Number("m_id", 4) + Word("m_vfxPath", "") + Point("m_targetPosition", 16, 0, 10)));
        var player = Fighter(10, 6);
        Receive(new GS2U_Trigger { m_id = 4, m_op = 0 });
        Scene.OpenTeleport(4);
        var ends = 0;
        player.SetMoveTarget(new Vector2(10, 10), () => ends++);
        Fight(8);
        Assert.Equal((16, 1), (player.position.x, ends));
    }

    /// <summary>
    /// Route 1 leads to trigger 5 on this map, at (12, 4). Route 2 is for Town, so it leads to the
    /// trigger whose id is that map, at (4, 12). Route 3 is barred on this map: the call returns
    /// false and the player stays where it started.
    /// </summary>
    [Theory, InlineData(1, 12, 4), InlineData(2, 4, 12), InlineData(3, 2, 2)]
    public void A_route_leads_to_its_trigger_or_to_the_way_out_to_its_map(int route, float x, float z)
    {
        Table("UIMoveWay", $"ID,Map,Trigger,NoMoveMap\n1,{Field},5,\n2,{Town},5,\n3,0,5,{Field}");
        Map("field", Element("Trigger", "Shop", 12, 4, Number("m_id", 5)) + Element("Trigger", "Exit", 4, 12, Number("m_id", Town)));
        var player = Fighter();
        player.Speed = 600;
        Assert.Equal(route != 3, Scene.LocalPlayerMoveTo(route));
        Fight(3);
        Assert.InRange(player.GetDistance2d(new Vector3(x, 0, z)), 0, 0.5f);
    }

    /// <summary>
    /// The door's m_dataId selects row 5 of Dungeon_Teleport, whose TargetMap must be the map in
    /// the request. MapInfo_Loc names the file that Map's elements are read from here.
    /// </summary>
    [Fact]
    public void A_door_of_the_maps_own_file_leads_on()
    {
        Table("Dungeon_Teleport", $"ID,Type,Range,TargetMap\n5,4,1,{Town}");
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Town},town,999
            """);
        Map("field", Element("TransferDoorTrap", "Door", 8, 2, Number("m_id", 1) + Number("m_dataId", 5)));
        Walk(Fighter(), 8, 2);
        Fight(2);
        Assert.Equal((uint)Town, Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
    }
}
