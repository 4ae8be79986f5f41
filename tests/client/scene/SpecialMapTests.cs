/*
 * Checks rules that hold on single kinds of map: the shared city, the populous town, the city war,
 * the quiz room, the tower map, the camp, fireworks and jump pads. Nearly all tests write their
 * tables and scripts, enter through EnterMap with the kind and the objects they need, and then
 * call Scene, a manager or LuaCallCS, or hand over a server message. They judge the outcome by
 * blocked places, by the positions of effects, by what the scripts noted and by the requests sent.
 */
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What only some maps have.</summary>
public sealed class SpecialMapTests : SceneTest
{
    /// <summary>
    /// Replaces the whole Mapsetting table by one row, so the map behaves as the given kind. The
    /// objects are written before Enter, because the map is loaded there. The player starts at (2,
    /// 2).
    /// </summary>
    private LocalPlayer EnterMap(int id, EMapAI kind, string objects = "")
    {
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {id},field,{(int)kind},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Map("field", objects);
        return Enter(id, 2, 2);
    }

    private static bool IsBlocked(float x, float z) => Scene.navigator!.IsBlocked(x, z, true);

    private static GS2U_dragon_city_info Borders(int count) =>
        new()
        {
            m_border_list = [.. Enumerable.Range(1, count)
            .Select(id => new dragon_city_border { m_server_id = (ushort)id, m_server_name = $"S{id}" })]
        };

    [Fact]
    public void Eight_gates_share_out_the_borders()
    {
        Scripts("StormDCManager = { OpenStormDCPanel = note 'panel' }");
        EnterMap(GameSceneManager.StormDCMapId, EMapAI.WildMap);
        Receive(Borders(10));
        Assert.Equal("panel", Noted);
        // Borders are dealt out in turn to gates numbered from 0: (id - 1) modulo 8. Borders 2 and
        // 10 both give 1, while 1 and 9 share gate 0, whose name therefore has two lines.
        Assert.Equal([2, 10], Scene.GetBorderListByTransIndex(1)!.Select(border => (int)border.m_server_id));
        Assert.Equal((2, 1, "S9"), (Scene.GetStormTransferDoorName(0).Split('\n').Length, Scene.GetTransIndexByBorderId(10),
            Scene.GetStormDCTransferName(9)));

        // A new list replaces the old one. With one border left, gate 1 has none, and its name
        // shrinks to two blanks.
        Receive(Borders(1));
        Assert.Equal((0, "  "), (Scene.GetStormDCTransferCanGoCount(1), Scene.GetStormTransferDoorName(1)));
    }

    /// <summary>
    /// The case names the moment of switching off: never, one frame after the list has arrived, or
    /// before it. In the middle case, townsfolk who already stand have to go and the others must
    /// not follow.
    /// </summary>
    [Theory, InlineData("", 6), InlineData("after", 0), InlineData("before", 0)]   // when they were switched off
    public void Townsfolk_that_nobody_wants_any_more_do_not_come(string off, int come)
    {
        EnterPopulousTown();
        if (off == "before") AutoRobotManager.Instance.EnableRobot(false);
        Receive(Townsfolk());
        Play(1);
        if (off == "after") AutoRobotManager.Instance.EnableRobot(false);
        Play(20);
        Assert.Equal(come, Scene.robotEntitys.Count);
    }

    /// <summary>
    /// The player's code is made from 6, which is also the last of the six townsfolk. Whichever
    /// comes first, the real player has to be found under that code, and five townsfolk remain.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_player_is_seen_although_its_double_strolls_here(bool doubleFirst)
    {
        Table("Character_Ambit", "Index,ID,Quality\n1_0,1,0");
        EnterPopulousTown();
        var code = CharacterUtils.GenerateCode(6, ObjectType.Player);
        if (doubleFirst) Receive(Townsfolk());
        Play(10);
        Receive(new GS2U_PlayerList { m_info_list = [new() { m_id = code, m_career = 1, m_x = 3, m_y = 3, m_hp = 1, m_maxhp = 1 }] });
        if (!doubleFirst) Receive(Townsfolk());
        Play(20);
        Assert.IsType<RemotePlayer>(Scene.FindEntity(code));
        Assert.Equal(5, Scene.robotEntitys.Count);
    }

    /// <summary>
    /// Columns and values have to match in order; the town's id is put in front of the values, so
    /// columns must begin with ID. High quality and the feature flag are set before the request
    /// goes out, and callers hand over Townsfolk only after that.
    /// </summary>
    private void EnterPopulousTown(string columns = "ID,ShowNum", string values = "6")
    {
        Table("CityModleShow", $"{columns}\n{Town},{values}");
        EnterMap(Town, EMapAI.MainCity);
        GameSettingManager.Instance.SetGameQuality((int)GameSettingManager.EGameQuality.High);
        Common.Root.m_feature[Common.Root.SupportFeatureHighPerformanceIndex] = true;
        AutoRobotManager.Instance.SendRequestRobotPlayerMsg();
    }

    /// <summary>
    /// Codes run from 1 to count. The default of 6 equals the default ShowNum above.
    /// </summary>
    private static GS2U_BasePlayerList Townsfolk(int count = 6) => new()
    {
        m_info_list = [.. Enumerable.Range(1, count).Select(id => new LookBasePlayerInfo
        {
            m_id = CharacterUtils.GenerateCode(id, ObjectType.Player), m_career = 1,
        })],
    };

    [Fact]
    public void Townsfolk_never_stand_on_the_same_place()
    {
        // 19 townsfolk share nine places, four in the first area and five in the second, so there
        // are always more people than room.
        EnterPopulousTown("ID,ShowNum,MoveBaseValue,Area1Points,Area2Points,LimitNum1,MoveNum1", "19,3,1 2 3 4,5 6 7 8 9,0 0,1 1");
        for (short place = 1; place <= 9; place++) AutoRobotManager.Instance.placeInfos[place] = new(place, 0, 5);
        Receive(Townsfolk(19));
        // Looks after every single frame, since two might share a place only for a moment.
        for (var i = 0; i < 100; i++)
        {
            Play(1);
            // Those who walk may cross each other and are left out. So are those still at the
            // origin, which is none of the nine places.
            var standing = Scene.robotEntitys.Where(robot => !robot.IsMoveState()).Select(robot => robot.position2d)
                .Where(place => place != Vector2.Zero).ToList();
            Assert.Equal(standing.Distinct().Count(), standing.Count);
        }
    }

    /// <summary>
    /// The script's answer decides whether the request is sent. The count takes only requests with
    /// exactly this server and index.
    /// </summary>
    [Theory, InlineData(false, 1), InlineData(true, 0)]
    public void Nobody_leaves_its_wedding_for_a_border(bool weds, int requests)
    {
        Scripts($"StormDCManager = {{ JudgeIsWedding = function() return {(weds ? "true" : "false")} end }}");
        Scene.ReqGoBorder(3, 211);
        Assert.Equal(requests, Requests<U2GS_dragon_city_border_enter>().Count(request => request is { m_server_id: 3, m_index: 211 }));
    }

    [Fact]
    public void The_lords_of_the_shared_city_stand_there_once()
    {
        Write("resources/Prefabs/Stone.tree.xml", "<Node/>");
        Engine.PackagedResources.Refresh();
        Table("Model", "ID,Name,Model,ModelLow\n9,stone,Stone,Stone");
        Table("globalSetupText", """
            Index,Param,Param2
            Proid,,1004 9 1
            statuaryid,"1,2,5,6,90|2,1,8,6,0",
            """);
        Scripts("""
            StormDCManager = {}
            function StormDCManager.GetStatueInfo(index)
              return {
                m_haveInfo = index == 1 and 1 or 0, m_guild_name = "Fox", m_server_name = "S1",
                m_chairman_ui = { m_career = 1004, m_name = "Ada" },
              }
            end
            """);
        EnterMap(GameSceneManager.StormDCMapId, EMapAI.WildMap);
        // Loaded twice with no frame in between: the second call has to notice statues that the
        // first has only just ordered.
        Scene.LoadStormDCStatue();
        Scene.LoadStormDCStatue();
        Play(3);
        // Of each statuaryid entry, the first number is the index given to the script, and the
        // third and fourth are the place. Index 1 has a lord, so [S1]Ada stands at (5, 6). Index 2
        // has none and stands nameless at (8, 6). Sorting by name puts the nameless one first.
        Assert.Equal([("", new Vector2(8, 6)), ("[S1]Ada", new Vector2(5, 6))],
            Scene.entities!.GetAll().OfType<StormDCCharacter>().Select(statue => (statue.Name ?? "", statue.position2d))
                .OrderBy(statue => statue.Item1));
    }

    [Theory, InlineData(EMapAI.Manor, true), InlineData(EMapAI.WildMap, false)]
    public void A_gate_of_the_city_war_stands_while_its_guardian_lives(EMapAI kind, bool isWar)
    {
        // Door 70 is listed twice, but only barrier 1 rises for it; barrier 2 stays down. Of the
        // two connected gates, 5 has a row in Dungeon_Teleport and 404 has none, so one transfer
        // door comes.
        Table("dcitywar", $"ID,DoorID,ConnectTrigger\n{Field},70 1 5; 70 2 6,0 5 9 9; 0 404 3 3");
        Table("Dungeon_Teleport", "ID,Type,Range\n5,4,1");
        EnterMap(Field, kind, Barrier(1, 6, 6) + Barrier(2, 12, 6));
        Scene.KingOfDragonCityLoadDoor(70);
        Scene.KingOfDragonCityCreatTeleport();
        Assert.Equal((isWar, false, isWar ? 1 : 0), (IsBlocked(6, 6), IsBlocked(12, 6), Scene.transferDoor.Count));

        // Closing the door takes away the barrier and the gate together. On the wild map neither
        // has come, and the call must do no harm.
        Scene.KingOfDragonCityCloseDoorDynamicBlocker(70);
        Play(2);
        Assert.Equal((false, 0), (IsBlocked(6, 6), Scene.transferDoor.Count));
    }

    [Fact]
    public void Laying_the_bridges_leaves_other_barriers_alone()
    {
        EnterMap(Field, EMapAI.GuildContendHegemony, Barrier(912, 5, 6) + Barrier(913, 9, 6) + Barrier(400, 13, 6) + Barrier(401, 17, 6));
        Scene.CloseOrOpenBlock(912, true);
        Scene.CloseOrOpenBlock(913, true);
        Scene.GuildContendHegemonyLayDownBridge();
        // 912 was up and goes down, and 401 was down and goes up. 913 and 400 keep the state they
        // had, which is why one of them was raised beforehand and the other was not.
        Assert.Equal([false, true, false, true], new[] { 5, 9, 13, 17 }.Select(x => IsBlocked(x, 6)));
    }

    [Fact]
    public void The_quiz_room_marks_the_sides_of_its_last_answer()
    {
        HaveEffects("Scenes/Fx_scene_xoroom_right", "Scenes/Fx_scene_xoroom_wrong", "Scenes/Fx_scene_xoroom_chuansong");
        Table("XoRoomBase", "ID,TransferEffectX,TransferEffectO\n3300002,1 2 3,4 5 6");
        EnterMap(Field, EMapAI.XORoom);
        Scene.LoadXoEffect(true);
        Play(70);
        Scene.LoadXoEffect(false);
        Play(70);
        // Single also shows that the marks of the first answer are gone. The last answer was
        // false, so the transfer effect lies at the place from TransferEffectO.
        Assert.True(Assert.Single(Effects("right")).x < Assert.Single(Effects("wrong")).x);
        Assert.Equal([new Vector3(4, 5, 6)], Effects("chuansong"));
    }

    [Fact]
    public void A_place_for_a_tower_is_told_to_the_scripts_and_marked()
    {
        Scripts("DemonicHuntingManager = { OnEnterBuildArea = note 'site' }");
        HaveEffects("Dungeon/Fx_Dungeon_longshenfangxiang", "UI/Fx_UI_tashengji");
        // The 3 in the trigger's arguments is what ties this place to site 3 in the calls below.
        EnterMap(Field, EMapAI.Tower, Element("Trigger", "Site", 9, 7, Texts("m_inArgs", "3")));
        var towers = GhostGoManager.Instance;
        towers.OnEnterBuildArea(3);
        towers.ShowUpLevelVfx(3, true);
        // Asked for twice, the mark must still appear once: the list of effects below has just two
        // entries, one for the site and one for the upgrade.
        towers.ShowUpLevelVfx(3, true);
        Play(2);
        Assert.Equal("site3", Noted);
        Assert.Equal([new Vector3(9, 0, 7), new Vector3(9, 3, 7)], Effects("Fx_"));

        // The two marks are taken away separately, the site's by leaving and the upgrade's by the
        // call with false.
        towers.OnOutBuildArea();
        towers.ShowUpLevelVfx(3, false);
        Play(2);
        Assert.Empty(Effects("Fx_"));
    }

    [Theory, InlineData("2"), InlineData]   // a message needn't name the site that is left
    public void Whoever_steps_from_one_building_site_into_the_next_is_still_on_one(params string[] last)
    {
        Scripts("DemonicHuntingManager = { OnEnterBuildArea = note 'site', OnOutBUildArea = note 'out' }");
        // The sites lie 3 apart and are 4 wide, so they overlap.
        static string Site(int number, float x, params string[] left) => Element("SpecTrigger", $"Site{number}", x, 10,
            Word("m_inMessageId", "ActiveArea") + Texts("m_inArgs", $"{number}")
            + Word("m_outMessageId", "DeActiveArea") + Texts("m_outArgs", left), "4,4,4");
        HaveEffects("Dungeon/Fx_Dungeon_longshenfangxiang");
        var player = EnterMap(Field, EMapAI.Tower, Site(1, 6, "1") + Site(2, 9, last));
        player.SetPosition(new Vector3(2, 0, 10), true);
        Play(3);
        player.MoveTo(new Vector3(10, 0, 10), 0);
        Play(60);
        // The player enters the second site before leaving the first. The late message about
        // leaving site 1 must not be taken for leaving the building area, so no out is noted yet.
        Assert.Equal("site1 site2", Noted);
        player.MoveTo(new Vector3(16, 0, 10), 0);
        Play(60);
        Assert.Equal("site1 site2 out", Noted);
    }

    [Fact]
    public void The_camp_has_one_barbecue_at_a_time()
    {
        HaveEffects("spit");
        Table("globalSetupText", "Index,Param,Param2\nfirst,Prefabs/VFX/spit,150 0 -200\nsecond,Prefabs/VFX/spit,300 0 0");
        EnterMap(Field, EMapAI.WildMap);
        LuaCallCS.LoadCampBBQLevel(2, "first");
        LuaCallCS.LoadCampBBQLevel(2, "second");
        Play(2);
        // The level is the same in both calls, so the second changes nothing and the first place
        // stays. Places are given in hundredths: 150 0 -200 becomes (1.5, 0, -2).
        Assert.Equal([new Vector3(1.5f, 0, -2)], Effects("spit"));
        // A new level replaces what stands there, and level 0 below removes it.
        LuaCallCS.LoadCampBBQLevel(3, "second");
        Play(2);
        Assert.Equal([new Vector3(3, 0, 0)], Effects("spit"));
        LuaCallCS.LoadCampBBQLevel(0, "second");
        Play(2);
        Assert.Empty(Effects("spit"));
    }

    /// <summary>
    /// Kind 4 is found among the small ones in FW_s. Kind 9 is the large one in FW_L, whose last
    /// number, 12, is the barrier that goes up at (9, 9).
    /// </summary>
    [Theory, InlineData(4, "small", false), InlineData(9, "large", true)]
    public void Fireworks_rise_from_the_player_and_the_large_one_lights_the_map(int kind, string effect, bool lights)
    {
        HaveEffects("other", "small", "large");
        Table("LoveEnga", $$"""
            ID,FW_s,FW_L
            {{Field}},"{3,other,90}{4,small,0}",9|large|45|x|12
            """);
        var player = EnterMap(Field, EMapAI.WildMap, Barrier(12, 9, 9));
        LuaCallCS.PlayDateFireworks(Field, kind, player.code);
        Play(1);
        Assert.Equal([player.position], Effects(effect));
        Assert.Equal(lights, IsBlocked(9, 9));
    }

    [Theory]
    [InlineData("a jump")]
    [InlineData("a teleport")]
    [InlineData("a revival")]
    [InlineData("the server")]
    public void Who_lands_in_a_barrier_that_has_gone_up_meanwhile_steps_out(string by)
    {
        var player = EnterMap(Field, EMapAI.WildMap, Barrier(12, 10, 2));
        player.SetPosition(new Vector3(2, 0, 2), true);
        // A jump or a teleport sets out while the way is still free, so that the barrier can rise
        // during it. A revival or a move by the server arrives only once the barrier stands.
        if (by == "a jump") player.JumpTo(new Vector3(10, 0, 2));
        if (by == "a teleport") Scene.Teleport(new Vector3(10, 0, 2), false);
        if (by == "a revival") Receive(new GS2U_Dead { m_deadActorCode = player.code });
        Play(5);
        Scene.SwitchBlockers(12, 12, true);
        // The result is dropped on purpose: reading takes the requests gathered so far, so the
        // last assertion sees only stops sent after the barrier has risen.
        Requests<U2GS_StopMove>();
        if (by == "a revival") Receive(new GS2U_PlayerRebornResult { m_playerID = player.code, m_x = 10, m_y = 2 });
        if (by == "the server") Receive(new GS2U_FlyMoveTo { m_id = player.code, m_posX = 10, m_posY = 2 });
        Play(40);
        Assert.False(IsBlocked(player.position.x, player.position.z));
        // The player must also be able to find a way from the place it has stepped out to.
        Assert.True(player.SetMoveTarget(new Vector2(12, 10), null));
        Assert.NotEmpty(Requests<U2GS_StopMove>());
    }

    [Fact]
    public void A_pad_throws_the_player_in_an_arc_and_tells_the_server_where_the_last_one_leads()
    {
        Table("globalSetup", "Index,Param\nJumpSpeed,5");
        HaveEffects("common/Fx_Common_jumpwing_slot_wing");
        var player = EnterMap(Field, EMapAI.WildMap, Pad(1, 5, 2, 15, 2) + Pad(2, 5, 15, 18, -1));
        player.Speed = 300;
        player.MoveTo(new Vector3(5, 0, 2), 0);
        var way = new List<Vector3>();
        for (var frame = 0; frame < 50; frame++)
        {
            Play(1);
            // The first place noted may already lie beyond the pad, so the length is measured from
            // there and not from x = 5.
            if (player.IsJumpState()) way.Add(player.position);
        }
        var length = 15 - way[0].x;
        // The arc is half as high as it is long, and the flight takes length / 5 seconds at ten
        // frames a second. A full jump of 10 would reach a height of 5 and take 20 frames.
        Assert.InRange(way.Max(place => place.y), length / 2 - 0.1f, length / 2 + 0.01f);
        Assert.InRange(way.Count, length / 5 * 10, length / 5 * 10 + 5);
        Assert.Equal(new Vector3(15, 0, 2), player.position);
        // The player lands at 15, the target of pad 1, but the one request names 18, the target of
        // pad 2, which ends the chain with -1.
        Assert.Equal(18, Assert.Single(Requests<U2GS_FlyMoveTo>()).m_posX);
        Assert.Empty(Effects("jumpwing"));

        // Having landed on pad 2, the player must be free to walk on and not be thrown again.
        player.MoveTo(new Vector3(17, 0, 2), 0);
        Play(10);
        Assert.Equal(new Vector2(17, 2), player.position2d);

        // The target's z is fixed at 2, so this serves only pads that throw onto that line.
        static string Pad(int id, float x, float z, int targetX, int next) =>
            Element("JumpTrigger", "Pad", x, z, Number("m_id", id) + Number("m_nextTriggerID", next) + $"""
            <m_vfxPath type="String" valueType="System.String" value=""/>
            <m_targetPosition type="NonAton" valueType="Vector3">
              <x type="Atom" valueType="System.Single" value="{targetX}"/><z type="Atom" valueType="System.Single" value="2"/>
            </m_targetPosition>
            """);
    }
}
