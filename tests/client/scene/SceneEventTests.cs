/*
 * Enters small maps made of written objects and checks what follows when their triggers are set
 * off: a gate closes, monsters appear, a cinematic plays or the server gets a request. Enter
 * writes the cinematics, the map table and the objects before it brings the player in, and Fire
 * adds a trigger at (10, 10) and walks into it. StandAt puts the player somewhere and lets time
 * pass so that the trigger can act. The tests then read the scene, the blocked ground or the
 * requests that were sent.
 */
using MapElement;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;
using ZuzOzidi;
using static Mirad.Tests.MapText;

namespace Mirad.Tests;

/// <summary>What the scene does with the messages of its triggers.</summary>
public sealed class SceneEventTests : CinematicTest
{
    /// <summary>
    /// There are four clips here, each with a camera that moves between keys 0 and 20. A name with
    /// a blank has to stand in quotes.
    /// </summary>
    private const string TwoCinematics = "clip Intro\ncamera\n0 place 0 5 0\n20 place 10 5 0\nclip Leap\ncamera\n0 place 0 5 0\n20 place 10 5 0\n"
        + "clip \"Grand Leap\"\ncamera\n0 place 0 5 0\n20 place 10 5 0\nclip " + LongName + "\ncamera\n0 place 0 5 0\n20 place 10 5 0";
    private const string LongName = "The_first_meeting_with_the_dragon_in_the_cave_below_the_mountain";

    /// <summary>
    /// Files and tables come first because Fighter enters the map and reads them. clientRun fills
    /// the OnClient column, which decides whether triggers act here or are reported to the server.
    /// Calls with a map number and a place go to the inherited Enter instead.
    /// </summary>
    private LocalPlayer Enter(string objects, EMapAI kind = EMapAI.NormalMain, bool clientRun = true, string entryCinematic = "")
    {
        Cinematic("field", TwoCinematics);
        Table("Mapsetting", $"""
            ID,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient,CinematicBin,EnterCinematicName
            {Field},1,field,{(int)kind},field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,{(clientRun ? 1 : 0)},field.byte,{entryCinematic}
            {Town},1,town,999,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0,,
            """);
        Map("field", objects);
        return Fighter();
    }

    /// <summary>Enters a map with one trigger, and walks into that.</summary>
    private LocalPlayer Fire(string message, string[] values, string objects = "", EMapAI kind = EMapAI.NormalMain, bool clientRun = true)
    {
        var player = Enter(Sender(1, 10, 10, message, values) + objects, kind, clientRun);
        StandAt(10, 10);
        return player;
    }

    /// <summary>
    /// The player is set down without crossing the ground between, so no trigger on the way is
    /// touched. The 0.4 seconds give the one at the new place time to act.
    /// </summary>
    private void StandAt(float x, float z)
    {
        Scene.localPlayer!.SetPosition(new Vector3(x, 0, z), true);
        Fight(0.4);
    }

    private static bool IsBlocked(float x, float z) => Scene.navigator!.IsBlocked(x, z, true);

    [Theory, InlineData(1), InlineData(9)]   // not all have appeared before the second time
    public void A_pack_behind_two_doors_is_a_wave_for_each_door_however_often_the_player_turns_back(int monsters)
    {
        // Both triggers name the same monsters, and the last monster has two stubs. Neither of
        // these may add to the count of waves.
        string[] pack = [.. Enumerable.Range(101, monsters).Select(id => $"{id}")];
        // Nothing refers to the triggers, so they have no numbers.
        Enter(Sender(-1, 10, 10, "ActiveMapObject", pack) + Sender(-1, 18, 5, "ActiveMapObject", pack)
            + string.Concat(((string[])[.. pack, pack[^1]]).Select(Stub)));
        // Two triggers make a total of two waves. The first door gives 1/2, leaving and returning
        // changes nothing, the second door gives 2/2, and the first door again keeps that.
        var waves = "";
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(10, 10), (5, 5), (10, 10), (18, 5), (10, 10)])
        {
            StandAt(x, z);
            waves += $"{Scene.CurWave}/{Scene.TotalWave} ";
        }
        Assert.Equal("1/2 1/2 1/2 2/2 2/2 ", waves);

        static string Stub(string id) => Element("MonsterStub", "Wolf", 15, 15, Number("m_id", int.Parse(id)) + Number("m_dataId", 31));
    }

    [Theory]
    [InlineData(EMapAI.Dating, 1)]
    [InlineData(EMapAI.NormalMain, 0)]
    public void A_script_begins_a_date_with_the_cinematic_of_its_map_and_the_server_hears_of_its_end(EMapAI kind, int dates)
    {
        DatingActionManager.Create();
        Enter("", kind, clientRun: false, entryCinematic: "Intro");
        // Entering has started the cinematic of the map; it is ended here so that the script can
        // be the one to play it.
        Cinematics.EndCinematic(true);
        // The result is dropped on purpose: reading the requests clears them, so the counts below
        // start at zero.
        Requests<U2GS_TrystStart>();
        LuaCallCS.PlayDatingCinematic();
        // On a dating map the clip is now running and nothing has been sent. On another kind of
        // map the call starts nothing, so the clip counts as ended.
        Assert.Equal((dates == 0, 0), (LuaCallCS.IsCinematicEndByName("Intro"), Requests<U2GS_TrystStart>().Count));
        Fight(2);
        // The request goes out once the clip is over, and only for the dating map.
        Assert.Equal((true, dates), (LuaCallCS.IsCinematicEndByName("Intro"), Requests<U2GS_TrystStart>().Count));
    }

    [Fact]
    public void A_date_begins_although_its_cinematic_is_missing()
    {
        DatingActionManager.Create();
        Enter("", EMapAI.Dating, clientRun: false, entryCinematic: "Lost");
        Requests<U2GS_TrystStart>();
        LuaCallCS.PlayDatingCinematic();
        // No time passes between the call and this check: with no clip to wait for, the request is
        // sent at once.
        Assert.Single(Requests<U2GS_TrystStart>());
        ExpectError("no cinematic \"Lost\"");
    }

    [Fact]
    public void A_function_of_the_city_shows_its_button_and_opens_for_who_was_sent_there()
    {
        Scripts("");
        // Each function notes its word and its argument, so Noted is a record of the calls in
        // their order.
        Write("Scripts/functions.lua", "return { showInMainMenu = note 'show', hideInMainMenu = note 'hide', openPanel = note 'open' }");
        Scene.InitUITriggerManager("functions.lua");
        var player = Enter(Element("UITrigger", "Shop", 8, 2, Number("m_id", 4) + """
            <m_msgContent type="Enum" valueType="MapElement.UITrigger+EUITriggerContent" value="Casino"/>
            """, "0,0,0"));
        // The trigger is at x 8 and x 2 lies outside it, so the player comes and goes twice.
        // Casino reaches the script as 14.
        foreach (var x in (ReadOnlySpan<float>)[8, 2, 8, 2]) StandAt(x, 2);
        Assert.Equal("show14 hide show14 hide", Noted);

        player.Speed = 600;
        UIManager.Instance.HideTopScene(20);
        // Being sent to the trigger differs from walking into it: on arrival the panel opens by
        // itself, and then the button shows as usual.
        Assert.True(Scene.LocalPlayerMoveToTrigger(4));
        Fight(2);
        Assert.Equal(("show14 hide show14 hide open14 show14", 0), (Noted, Scene.DestinationTriggerID));
        Assert.False(UIManager.Instance.ScreenHold.IsHeld);
        // Asked again while the player already stands on the trigger, it returns false.
        Assert.False(Scene.LocalPlayerMoveToTrigger(4));
    }

    [Fact]
    public void The_button_of_a_function_that_the_player_left_during_a_cinematic_is_hidden_on_the_next_map()
    {
        Scripts("");
        Write("Scripts/functions.lua", "return { showInMainMenu = note 'show', hideInMainMenu = note 'hide', openPanel = note 'open' }");
        Scene.InitUITriggerManager("functions.lua");
        // Both triggers lie at one place, so the step that shows the button also starts the
        // cinematic.
        Enter(Element("UITrigger", "Shop", 8, 2, Number("m_id", 4), "0,0,0") + Sender(2, 8, 2, "CinematicTrigger", "Intro"));
        StandAt(8, 2);
        // The player leaves while the cinematic runs, and no hide is noted. The call is still owed
        // and has to come with the change of map.
        StandAt(2, 2);
        Assert.Equal("show1", Noted);
        Enter(Town, 16, 16);
        Assert.Equal("show1 hide", Noted);
    }

    [Theory, InlineData("DialogueTrigger"), InlineData("CinematicTrigger"), InlineData("JumpTrigger")]
    public void The_place_where_the_player_stood_on_the_last_map_sets_off_nothing(string kind)
    {
        const string Lines = """<m_cutSceneIDLIst type="List" valueType="System.Collections.Generic.List`1[System.Int32]">""";
        Enter("");
        // The player's last place in the town is exactly where the trigger lies on the map that is
        // entered next. A position left over from the town would set it off.
        Enter(Town, 16, 16);
        Enter(Element(kind, "Surprise", 16, 16, kind switch
        {
            "DialogueTrigger" => Lines + Number("item", 5) + "</m_cutSceneIDLIst>",
            "CinematicTrigger" => Word("m_cinematicName", "Intro"),
            _ => Point("m_targetPosition", 5, 0, 5),
        }));
        Fight(0.5);
        Assert.False(IsSetOff());
        StandAt(16, 16);
        Assert.True(IsSetOff());

        // Dialogue and cinematic triggers switch themselves off when they act. A jump has no such
        // mark here, so the request that it sends is looked for.
        bool IsSetOff() => Assert.Single(Scene.TriggerObjects) switch
        {
            DialogueTrigger talk => !talk.enableTrigger,
            CinematicTrigger cinematic => !cinematic.enableTrigger,
            _ => Requests<U2GS_FlyMoveTo>().Count > 0,
        };
    }

    [Theory, InlineData(1), InlineData(4)]
    public void Whoever_stands_in_a_gate_that_closes_gets_through_it(float thickness)
    {
        // Barrier writes a circle; the replacements make it a box of the given thickness along x
        // and a length of 8 along z.
        var player = Enter(Barrier(7, 10, 10).Replace("Circle", "AABB").Replace("</component>",
            $"""<m_size type="NonAton" valueType="Mirad.Maths.Vector2">{Number("x", thickness)}{Number("y", 8f)}</m_size></component>"""));
        StandAt(10, 10);
        var twin = CharacterUtils.GenerateCode(9, ObjectType.Player);
        Receive(new GS2U_MirroList { m_info_list = [new() { m_id = twin, m_typeFrom = 1, m_career = 1, m_x = 10, m_y = 9, m_hp = 9, m_maxhp = 9 }] });
        Character[] group = [player, Wolf(1, 10, 11), (Character)Scene.FindEntity(twin)!];
        // All look along x, which is the side on which they are expected to come out.
        foreach (var character in group) character.SetDirection(Vector3.Right);
        Receive(new GS2U_Trigger { m_id = 7 });
        Fight(0.2);
        Assert.True(IsBlocked(10, 10));
        // The gate's middle is at x 10, so its far edge is half the thickness away. A thickness of
        // 1 allows 10.5 to 11.5, and one of 4 allows 12 to 13.
        Assert.All(group, character => Assert.InRange(character.position.x, 10 + thickness / 2, 11 + thickness / 2));
        // A player who was left inside the blocked ground could find no way on from there.
        Assert.True(player.SetMoveTarget(new(16, 10), null));
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(2, false)]     // the area's number
    [InlineData(5, true)]
    public void The_server_hears_who_comes_into_the_area_of_a_boss_and_who_leaves_it(int wolf, bool byDoor)
    {
        Table("AIPlayerBase", "ID,Prof,POSITION\n2,1,600 500");
        // The area number is turned into a monster here: area 2 belongs to monster 31, which is
        // the number the server must be told.
        Table("Demon", $"ID,MonsterBorn\n{Field},1 30; 2 31");
        Enter(Element("SpecTrigger", "Lair", 10, 10, Word("m_inMessageId", "ActiveBossArea") + Texts("m_inArgs", "2")
            + Word("m_outMessageId", "DeActiveBossArea") + Texts("m_outArgs", "2"))
            + Element("MonsterStub", "Wolf", 15, 15, Number("m_id", 2) + Number("m_dataId", 31)), EMapAI.WildMap, clientRun: false);
        var dead = Wolf(wolf, 12, 12);
        StandAt(10, 10);
        // The death of a wolf inside the area must not count as leaving it, even when the wolf has
        // the same number as the area.
        Scene.ActiveDeadTrigger(dead);
        Fight(0.2);
        Assert.Equal((31u, 31), (Assert.Single(Requests<U2GS_enterDemonArea>()).m_bossID, BattleManager.Instance.CurBossAreaIDClient));
        Assert.Empty(Requests<U2GS_exitDemonArea>());
        // A teleport has to end the visit just as a step out of the area does, with a single
        // request in both cases.
        if (byDoor) Scene.Teleport(new Vector3(2, 0, 2), false);
        else StandAt(2, 2);
        Fight(2);
        Assert.Equal((31u, 0), (Assert.Single(Requests<U2GS_exitDemonArea>()).m_bossID, BattleManager.Instance.CurBossAreaIDClient));
    }

    /// <summary>
    /// A Trigger opens its gate again upon deaths, a SpecTrigger upon leaving. If the closing
    /// message also names a monster, as 101 in "7,101", the death of that monster is what counts
    /// for both kinds.
    /// </summary>
    [Theory]
    [InlineData("Trigger", "7", 5, true)]           // names nobody, so any death will do
    [InlineData("Trigger", "7,101", 5, false)]
    [InlineData("SpecTrigger", "7", 5, false)]      // waits for the player to leave
    [InlineData("SpecTrigger", "7,101", 101, true)]
    public void A_gate_that_closes_behind_the_player_opens_when_whom_its_trigger_names_is_dead(string kind, string closes, int dead, bool opens)
    {
        Enter(Element(kind, "Gate", 10, 10, Word("m_inMessageId", "ActiveMapObject") + Texts("m_inArgs", closes.Split(','))
                + Word("m_outMessageId", "DeActiveMapObject") + Texts("m_outArgs", "7"))
            + Barrier(7, 5, 15) + Element("MonsterStub", "Wolf", 15, 15, Number("m_id", 101) + Number("m_dataId", 31)));
        StandAt(10, 10);
        Assert.True(IsBlocked(5, 15));
        // Monster 101 exists if the trigger has called it up, and then it is the one that dies.
        // Number 5 is on no stub, so a wolf is made for it.
        Scene.ActiveDeadTrigger(Scene.FindEntity(MonsterCode(dead)) ?? Wolf(dead, 12, 12));
        Fight(0.2);
        Assert.Equal(opens, !IsBlocked(5, 15));
    }

    /// <summary>
    /// An entry is a career and a skill: with "1@2001" the player, who has career 1, gets the
    /// skill, and with "2@2001" it does not.
    /// </summary>
    [Theory, InlineData("2@1001,1@2001", true), InlineData("2@2001", false)]
    public void A_skill_is_given_to_its_career_alone(string text, bool given) =>
        Assert.Equal(given, Fire("AddSkill", [text]).skillComponent!.GetSkillData(Bite) != null);

    [Theory, InlineData("EnterXOXArea", 2), InlineData("EnterXOOArea", 1)]
    public void The_server_hears_which_answer_the_player_stands_on(string message, int side)
    {
        Fire(message, ["0"]);
        Assert.Equal(side, Assert.Single(Requests<U2GS_XOEnterArea>()).m_type);
    }

    [Theory, InlineData("ActiveArea", 1), InlineData("DeActiveArea", 2)]
    public void The_server_hears_of_the_points_of_the_arena(string message, int type)
    {
        Fire(message, ["3"], kind: EMapAI.Arena3v3, clientRun: false);
        // The number of the point comes from the trigger's value, and the type tells coming in, 1,
        // from going out, 2.
        Assert.Equal([(3, type)], Requests<U2GS_CroFightRingInOutArea>().Select(request => ((int)request.m_dataID, (int)request.m_type)));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Triggers_of_the_server_are_set_off_by_whoever_runs_the_map(bool clientRun)
    {
        // Twenty numbers, 2 to 21, of which only 2 is on the map. It closes the gate from afar,
        // since the player never goes to (18, 18).
        uint[] ids = [.. Enumerable.Range(2, 20).Select(id => (uint)id)];
        Fire("ActiveServerTrigger", Array.ConvertAll(ids, id => $"{id}"), Sender(2, 18, 18, "ActiveMapObject", "7") + Barrier(7, 5, 15),
            clientRun: clientRun);
        Assert.Equal(clientRun, IsBlocked(5, 15));
        // The numbers may be spread over several requests, so they are strung together first; none
        // may be lost or change places.
        Assert.Equal(clientRun ? [] : ids, Requests<U2GS_MoveTrigger>().SelectMany(request => request.m_info!).Select(info => info.m_triggerId));
    }

    [Fact]
    public void The_camera_goes_where_a_stub_says()
    {
        Fire("ActiveCameraControl", ["2"], Element("CameraStub", "View", 0, 0,
            Number("m_id", 2) + Number("m_cameraDistance", 6f) + Number("m_cameraPitch", 20f) + Number("m_cameraYaw", 70f)
                + Number("m_cameraChangeSpeed", 1f)));
        // The camera moves there gradually, so it needs time before distance, pitch and yaw can be
        // compared.
        Fight(1.5);
        var camera = CameraManager.Instance.cameraControl!;
        Near(new(6, 20, 70), new(camera.GetFollowDistance(), camera.GetPitch(), camera.GetYaw()));
    }

    [Fact]
    public void Helpers_are_added_up_to_the_first_zero_in_the_list()
    {
        Table("AIPlayerBase", "ID,Prof,POSITION\n3,1,500 500\n5,1,600 500\n7,1,700 500");
        Fire("AddAIPlayer", ["3", "5", "0", "7"]);
        // 3 and 5 come before the zero and are added; 7 comes after it and is not. The table
        // counts in hundredths, so 500 is x 5.
        Assert.Equal([5f, 6f], Scene.remotePlayers.Select(helper => helper.position.x).Order());
    }

    [Fact]
    public void What_belongs_to_a_wedding_does_nothing_for_a_guest()
    {
        // The table gives trigger 1 to the wedding alone. Trigger 2 is not listed and must still
        // close its gate for a guest.
        Table("LoveWedding", $"ID,TriggerOnlyWedding\n{Field},1");
        Fire("ActiveMapObject", ["7"], Sender(2, 15, 5, "ActiveMapObject", "8") + Barrier(7, 5, 15) + Barrier(8, 15, 15), EMapAI.TripleHouse);
        StandAt(15, 5);
        Assert.Equal((false, true), (IsBlocked(5, 15), IsBlocked(15, 15)));
    }

    [Fact]
    public void A_cinematic_holds_the_fight_and_plays_once()
    {
        Enter(Element("CinematicTrigger", "Cinematic", 10, 10, Word("m_cinematicName", "Intro")));
        StandAt(10, 10);
        // While the clip runs the fight waits. The same pair is reversed below, after a second
        // visit that must not start the clip again.
        Assert.Equal((false, true), (Cinematics.IsCinematicEnd("Intro"), Scene.IsCombatWait));
        Fight(1);
        StandAt(2, 2);
        StandAt(10, 10);
        Assert.Equal((true, false), (Cinematics.IsCinematicEnd("Intro"), Scene.IsCombatWait));
    }

    [Theory, InlineData("CinematicTrigger"), InlineData("CinematicJumperTrigger")]
    public void A_cinematic_that_several_boxes_at_one_place_name_plays_once(string kind)
    {
        // Four boxes are entered in the same moment, two for each clip.
        Enter(string.Concat(((string[])["Intro", "Intro", "Leap", "Leap"]).Select(name =>
            Element(kind, name, 10, 10, Word("m_cinematicName", name) + Number("m_playerCareerID", 1)))));
        List<string> seen = [];
        GameSig.Dymic.slot_OnCinematicEnd += seen.Add;
        StandAt(10, 10);
        Fight(5);
        // One end is reported per name, and the second clip has waited for the first instead of
        // being dropped.
        Assert.Equal(["Intro", "Leap"], seen);
    }

    [Theory, InlineData(0), InlineData(4)]
    public void The_death_of_a_monster_or_boss_sets_off_a_cinematic_and_others_follow(int monsterType)
    {
        Table("MonsterBase", $"ID,Name,Type,MonsterType,Model,ModelScal,Camp,DieEffect,AttrBase\n31,wolf,0 0,{monsterType},1,1,2,999,1 1000");
        // The trigger calls up monster 101 and, once that is dead, sets off object 2. That is a
        // cinematic whose box the player is not in, and the blanks around its name must not
        // matter.
        Enter(Element("Trigger", "Wave", 10, 10, Number("m_id", 1) + Word("m_inMessageId", "ActiveMapObject") + Texts("m_inArgs", "101")
                + Word("m_outMessageId", "ActiveMapObject") + Texts("m_outArgs", "2"))
            + Element("MonsterStub", "Wolf", 15, 15, Number("m_id", 101) + Number("m_dataId", 31))
            + Element("CinematicTrigger", "Cinematic", 18, 2, Number("m_id", 2) + Word("m_cinematicName", " Intro "))
            + Element("CinematicTrigger", "Other", 18, 18, Number("m_id", 3) + Word("m_cinematicName", "Leap"))
            + Sender(4, 5, 15, "ActiveMapObject", "3"));
        StandAt(10, 10);
        Scene.ActiveDeadTrigger(Assert.Single(Scene.monsters));
        Fight(0.3);
        Assert.False(Cinematics.IsCinematicEnd("Intro"));
        Fight(1);
        // Trigger 4 sets off object 3, the second cinematic, so that one must still be free to
        // play after the first.
        StandAt(5, 15);
        Assert.False(Cinematics.IsCinematicEnd("Leap"));
    }

    [Theory]
    [InlineData(1, "Leap", true)]
    [InlineData(2, "Leap", false)]
    [InlineData(1, "Lost", false)]
    [InlineData(1, "Grand Leap", true)]
    [InlineData(1, "", false)]
    public void A_leap_has_a_cinematic_for_its_career_and_carries_the_others_without(int career, string name, bool hasCinematic)
    {
        var player = Enter(Element("CinematicJumperTrigger", "Leap", 10, 10,
            Word("m_cinematicName", name) + Number("m_playerCareerID", career) + Point("m_playerFinalPosition", 16.5f, 0, 3)));
        StandAt(10, 10);
        // A clip that never started counts as ended. This covers the wrong career, an unknown name
        // and no name at all.
        Assert.Equal(hasCinematic, !Cinematics.IsCinematicEnd(name));
        Fight(6);
        // Whatever became of the clip, the player has to be at the final position, so a leap
        // cannot leave it behind.
        Assert.Equal(new Vector2(16.5f, 3), player.position2d);
        if (name == "Lost") ExpectError("no cinematic \"Lost\"");
    }

    [Fact]
    public void A_leap_that_ends_in_front_of_the_way_back_leaves_the_choice_to_the_player()
    {
        var player = Enter(Element("CinematicJumperTrigger", "There", 10, 10, Point("m_playerFinalPosition", 16, 0, 3))
            + Element("CinematicJumperTrigger", "Back", 16, 3, Point("m_playerFinalPosition", 10, 0, 10)));
        StandAt(10, 10);
        // The leap lands inside the box of the way back. The six seconds would be enough for a
        // second leap, so the player still being there shows that none began.
        Fight(6);
        Assert.Equal(new Vector2(16, 3), player.position2d);
        // The player has to leave the box first; only coming into it anew sets off the way back.
        StandAt(2, 2);
        StandAt(16, 3);
        Fight(6);
        Assert.Equal(new Vector2(10, 10), player.position2d);
    }

    [Theory, InlineData("Grand Leap", "0"), InlineData("Leap ", "0"), InlineData(LongName)]
    public void The_values_of_a_trigger_may_be_long_texts_with_blanks_and_the_last_ones_may_be_missing(string name, params string[] others)
    {
        // The leaving message has no values at all, and with the long name the cinematic has only
        // the first of its own. The map must load all the same.
        Enter(Element("Trigger", "Story", 10, 10, Word("m_inMessageId", "CinematicTrigger") + Texts("m_inArgs", [name, .. others])
            + Word("m_outMessageId", "EnterXOXArea")));
        StandAt(10, 10);
        Assert.False(Cinematics.IsCinematicEnd(name.Trim()));
    }

    [Fact]
    public void What_was_triggered_in_the_last_moment_on_a_map_does_not_happen_on_the_next()
    {
        Enter("");
        Enter(Town, 16, 16);
        // No fight runs between this message and the next map, so it is still waiting when the
        // gate with the same number appears.
        Receive(new GS2U_Trigger { m_id = 7 });
        Enter(Barrier(7, 10, 10));
        Fight(0.2);
        Assert.False(IsBlocked(10, 10));
    }

    [Theory, InlineData("Leap"), InlineData("Lost")]
    public void What_follows_a_cinematic_also_happens_when_the_map_lacks_it(string name)
    {
        // The rule sets off object 2 at the end of the named clip. The player never stands there,
        // so a request can only come from the rule.
        Enter(Element("CinematicTrigger", "Scene", 10, 10, Word("m_cinematicName", name)) + Rule("CinemaEndTrigger", name, "2")
            + Sender(2, 18, 18, "EnterXOXArea"));
        StandAt(10, 10);
        Fight(6);
        Assert.Single(Requests<U2GS_XOEnterArea>());
        if (name == "Lost") ExpectError("no cinematic \"Lost\"");
    }

    [Fact]
    public void The_monster_of_a_stub_is_of_the_first_camp_and_a_friend_is_of_its_own()
    {
        Fire("ActiveMapObject", ["101"], Element("MonsterStub", "Wolf", 15, 15, Number("m_id", 101) + Number("m_dataId", 31)));
        Scene.CreateFriendMonster(31, new Vector3(4, 0, 4));
        Fight(0.2);
        // The stub's monster gets its code from the stub's number, 101. The friend has no stub and
        // gets its code from its data number, 31.
        Assert.Equal([(MonsterCode(101), 1), (MonsterCode(31), 2)], Scene.monsters.Select(monster => (monster.code, (int)monster.CampId)));
    }

    [Fact]
    public void Only_an_object_whose_whole_code_is_named_is_deleted()
    {
        Enter(Sender(1, 10, 10, "DeleteObject", "77"));
        // Two monsters share the number 77: Wolf builds a full code around it, while the one
        // loaded next has 77 as its whole code. Only the latter may go.
        var wolf = Wolf(77, 15, 15);
        Scene.LoadMonster(new() { m_id = 77, m_dataId = 31, m_hp = 1 });
        Assert.Equal(2, Scene.monsters.Count);
        StandAt(10, 10);
        Assert.Equal([wolf], Scene.monsters);
        Assert.Null(Scene.FindEntity(77));
    }

    [Fact]
    public void A_guide_map_dresses_the_player_in_what_its_career_shows()
    {
        Table("Character_Create", "ID,Career,Strengthen,Show_Equip,Show_Wing\n1,1,3,2001,7\n2,2,5,2002,8");
        Table("Item", "ID,ItemType\n2001,5\n2002,5");
        Table("EquipBase", "ID,Part,Model\n2001,1,15\n2002,1,16");
        Table("WingBaseNew", "ID,Model\n7,0\n8,0");
        var player = Fire("GuideSceneEquip", ["0"]);
        // Career 1 leads to item 2001, and that to weapon model 15. The wing is kept as its own
        // number, 7, and not as the model in its row.
        Assert.Equal((15, 7), (player.EquipmentWeaponId, player.WingId));
    }
}
