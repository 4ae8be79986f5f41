/*
 * Runs short Lua snippets against the functions of LuaCallCS and checks what they leave behind in
 * the player, the scene, the panels and the requests to the server. A typical test writes its
 * tables, map or files first, lets the player arrive with Arrive(), runs a snippet with Script(),
 * lets time go by with Pass() or Step(), and then asserts. The preparation has to come first,
 * because the arrival and the snippets read it. Lua reports back through the global text named
 * calls, which a test reads with Global("calls").
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions for the local player, the session and the scene.</summary>
public sealed class ScriptServiceTests : MapScreenTest
{
    /// <summary>
    /// xUnit builds a new instance for every case, so calls starts empty each time. called 'a' does
    /// not run anything yet: it returns a function that appends "a" when it is called. Because it
    /// appends, a callback that runs twice shows up as "aa".
    /// </summary>
    public ScriptServiceTests() => Script("""
        cs, calls = LuaCallCS, ""
        function called(name) return function() calls = calls .. name end end
        """);

    private static bool IsLed => Me.HasFlag(ECharacterFlag.PathFinding);

    /// <summary>
    /// The player starts at (10, 10). A stop in the same script comes before any frame has passed,
    /// so x stays at 10. WriteMoveTo walks without setting the PathFinding flag, and during a led
    /// walk it does not replace the target: the last case still ends at 14, not at 9.
    /// </summary>
    [Theory]
    [InlineData("cs.LocalPlayerMoveTo(LuaStructInit.GetVector3(14, 0, 10), 77)", true, 14)]
    [InlineData("cs.tLocalPlayerMoveTo(14, 10)", true, 14)]
    [InlineData("cs.LocalPlayerWriteMoveTo(14, 10)", false, 14)]
    [InlineData("cs.LocalPlayerMoveTo(LuaStructInit.GetVector3(14, 0, 10), 77); cs.LocalPlayerStop()", false, 10)]
    [InlineData("cs.tLocalPlayerMoveTo(14, 10); cs.LocalPlayerWriteMoveTo(9, 10)", true, 14)]   // goes on from there
    public void A_script_moves_the_player(string script, bool isLed, float x)
    {
        Arrive();
        Script(script);
        Assert.Equal(isLed, IsLed);
        // The time is enough for the four units to x = 14. The flag has to be gone afterwards in
        // the led cases too, so arriving must clear it.
        Pass(3);
        Assert.False(IsLed);
        Assert.Equal(x, LuaCallCS.GetLocalPlayerPosX(), 0.5f);
    }

    [Fact]
    public void A_player_who_is_sent_somewhere_again_in_a_jump_still_arrives_there()
    {
        const string Send = "cs.LocalPlayerMoveTo(LuaStructInit.GetVector3(16, 0, 10), 77)";
        Arrive();
        Script(Send);
        // The jump heads for 13, which lies on the way to 16. After 0.1 the player is still in the
        // air, as the first value of the next assertion confirms, so the second order arrives in
        // mid-jump.
        Me.JumpTo(new Vector3(13, 0, 10));
        Pass(0.1);
        Script(Send);
        Assert.Equal((true, true, 77), (Me.IsJumpState(), IsLed, Scene.DestinationTriggerID));
        Pass(4);
        // Arrival resets the destination trigger from 77 to 0, so a repeated order must neither
        // lose the target nor leave the trigger set.
        Assert.Equal((16, false, 0), (Me.position.x, IsLed, Scene.DestinationTriggerID));
    }

    [Theory]
    [InlineData("LocalPlayerWriteMoveTo")]
    [InlineData("tLocalPlayerMoveTo")]
    [InlineData("LocalPlayerFlyTo")]
    public void A_player_goes_nowhere_if_the_script_divided_by_zero(string call)
    {
        Arrive();
        // Lua raises no error here: 1 / 0 is infinity and 0 / 0 is not a number, so both values
        // reach the C# function. The calls stand on two lines so that the line number in each
        // logged error tells them apart.
        Script($"cs.{call}(1 / 0, 10)\ncs.{call}(10, 0 / 0)");
        Pass(1);
        Assert.Equal(new Vector2(10, 10), Me.position2d);
        // Each message ends with the place in the script in parentheses. Cutting from the last
        // parenthesis leaves just that, for example "(once.lua:2)".
        Assert.Equal(["(once.lua:1)", "(once.lua:2)"],
            Errors.Where(error => error.Contains("is no place")).Select(error => error[error.LastIndexOf('(')..].Trim()));
        Errors.Clear();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Stopping_tells_nothing_to_a_player_who_cannot_walk(bool isDead)
    {
        // The blocked area spans x 14 to 17 and z 9 to 12. The living player is put inside it at
        // (15.5, 10), while the dead one stays outside at (10, 10), so each case has a different
        // reason for being unable to walk.
        Walls((x, z) => x is > 14 and < 17 && z is > 9 and < 12);
        Arrive();
        if (isDead) Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        else Me.SetPosition(new Vector3(15.5f, 0, 10), true);
        // Read after the death or the move, so one expected value serves both cases.
        var place = Me.position2d;
        Script("cs.LocalPlayerStop()");
        Pass(0.5);
        Assert.Equal(("", place), (Floating, Me.position2d));
    }

    [Fact]
    public void The_sign_for_automatic_walking_goes_with_a_death()
    {
        // These callbacks assign to calls instead of appending, so it shows whether the sign is
        // currently on: "walks" after a start, empty after a stop.
        Script("""
            import_type("UIVFXManager").Instance:SetLuaCallback {
              playPathFindingVFX = function() calls = "walks" end, stopPathFindingVFX = function() calls = "" end }
            """);
        Arrive();
        Script("cs.tLocalPlayerMoveTo(18, 10)");
        Assert.Equal("walks", Global("calls"));
        // The player dies while still on the way to 18, so the sign has to be taken down by the
        // death and not by an arrival.
        Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        Pass(2);
        Assert.Equal("", Global("calls"));
    }

    [Theory]
    [InlineData("Dating", 1)]
    [InlineData("ProposeMarriage", 2)]
    [InlineData("LoveTree", 3)]
    [InlineData("LoveLock", 4)]
    [InlineData("OrderFuture", 5)]
    [InlineData("Wedding", 6)]
    [InlineData("ArtiNpc", 7)]
    public void The_player_is_sent_to_the_trigger_that_the_feature_table_lists(string place, int trigger)
    {
        // Every column holds a different number, so a function that reads the wrong column sends
        // the player to the wrong trigger and fails. ArtiNpc is the exception: its trigger 7 comes
        // from the FactionNPC row of the settings below.
        Table("LoveRomance", """
            ID,DateWithCPTrigger,ProposeMarriageTrigger,LoveTreeTrigger,LoveLockTrigger,OrderFutureTrigger,WeddingTrigger
            1,1,2,3,4,5,6
            """);
        Settings("globalSetup", "FactionNPC,7");
        // The map holds only the trigger of the current case, at (16, 10), under the number that
        // the table or the setting names.
        Map("field", MapText.Element("UITrigger", "Place", 16, 10, MapText.Number("m_id", trigger), "0,0,0"));
        Arrive();
        Script($"calls = cs.LocalPlayerMoveTo{place}Trigger()");
        Assert.Equal((true, true, trigger), (Global("calls"), IsLed, Scene.DestinationTriggerID));
        Pass(3);
        // The range accepts a stop up to two units short of the trigger's centre at 16, but hardly
        // any overshoot.
        Assert.InRange(Me.position.x, 14, 16.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_flight_moves_the_player_at_once_and_notifies_the_server(bool isDead)
    {
        Arrive();
        if (isDead) Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        // No frame passes between this call and the checks, so both the request and the new
        // position must be there at once, for a dead player too. The second coordinate, 4, travels
        // as m_posY but is the map's z.
        Script("cs.LocalPlayerFlyTo(15.5, 4)");
        var flight = Assert.Single(Requests<U2GS_FlyMoveTo>());
        Assert.Equal((Me.code, 15.5f, 4, new Vector2(15.5f, 4)), (flight.m_id, flight.m_posX, flight.m_posY, Me.position2d));
    }

    [Fact]
    public void A_flight_to_a_place_without_ground_does_not_end_below_the_map()
    {
        Arrive();
        // With no ground found at (500, 500), the height falls back to 0.
        Script("cs.LocalPlayerFlyTo(500, 500)");
        Assert.Equal(0, Me.position.y);
    }

    [Fact]
    public void Auto_battle_set_by_a_script_is_not_stored()
    {
        Arrive(60);
        Script("cs.SetAIControl(3)");
        // The level changes in memory only. A stored choice would appear under the character's
        // code followed by "AIControl".
        Assert.Equal(((int)EAutoBattle.Auto, false), (Me.AI!.Level, StoredSettings.Has(Me.code + "AIControl")));
    }

    [Fact]
    public void Only_the_last_callback_of_a_currency_check_is_called_and_only_once()
    {
        // Stands in for the script side of the check. It only records what C# passes on, and the
        // answer is given by hand further down.
        Script("PlayerInfo = { CSCallCheckCurrencyEnough = function(kind, count, notice) calls = ('%d %d %s'):format(kind, count, notice) end }");
        var answers = new List<string>();
        // Both checks ask for the same thing and differ only in their callback. The second
        // replaces the first, so the result 4, 9 goes to "second". That uses the callback up, and
        // the later result 2, 0 reaches nobody.
        foreach (var name in (string[])["first", "second"])
            LuaCallCS.CSCallCheckCurrencyEnough(11, 50, true, (code, more) => answers.Add($"{name} {code} {more}"));
        Script("cs.CheckCurrencyResultCall(4, 9); cs.CheckCurrencyResultCall(2, 0)");
        Assert.Equal(("11 50 true", "second 4 9"), (Global("calls"), Assert.Single(answers)));
    }

    /// <summary>
    /// With 0 frames the function runs inside the call itself, so "a" is there before the first
    /// frame. Without a number it runs after one frame: in the second case the texts are "", "a"
    /// and "ab". In the third case the stale id is stopped a second time, which must not hit the
    /// call of b that was started after it.
    /// </summary>
    [Theory]
    [InlineData("cs.PostCallLuaFunction(called 'a', 0)", "a a a")]
    [InlineData("cs.PostCallLuaFunction(called 'b', 2); cs.PostCallLuaFunction(called 'a')", " a ab")]
    [InlineData("local id = cs.PostCallLuaFunction(called 'a'); cs.TryToStopCoroutine(id); cs.PostCallLuaFunction(called 'b'); "
        + "cs.TryToStopCoroutine(id)", " b b")]
    [InlineData("local ids = {}; for i = 1, 50 do ids[i] = cs.PostCallLuaFunction(called(i)) end; for i = 1, 49 do cs.TryToStopCoroutine(ids[i]) end",
        " 50 50")]
    public void A_delayed_call_runs_after_its_frames_unless_stopped(string script, string afterEachFrame)
    {
        Script(script);
        var seen = new List<object?>();
        // Step() stands in the loop's increment, so the first value is read before any frame has
        // run and the next two after one and two frames.
        for (var frame = 0; frame < 3; frame++, Step()) seen.Add(Global("calls"));
        Assert.Equal(afterEachFrame, string.Join(' ', seen));
    }

    [Fact]
    public void Delayed_calls_run_after_a_change_of_map_has_stopped_others()
    {
        // first is overwritten in every round and ends up with the id of the fiftieth call.
        Script("for i = 1, 50 do first = cs.PostCallLuaFunction(called 'old') end");
        Root.UILoadingCoro!.StopAllTasks();
        // As many new calls are started as were stopped, and then the stale id is stopped. Fifty
        // dots and no "old" prove that none of the new calls was mistaken for it.
        Script("for i = 1, 50 do cs.PostCallLuaFunction(called '.') end; cs.TryToStopCoroutine(first)");
        Step();
        Assert.Equal(new string('.', 50), Global("calls"));
    }

    [Fact]
    public void A_failing_delayed_call_is_logged_and_the_next_one_runs()
    {
        // Both calls are due in the same frame, with the failing one first, so its error must not
        // end the handling of the others.
        Script("cs.PostCallLuaFunction(function() error 'broken' end); cs.PostCallLuaFunction(called 'a')");
        Step();
        Assert.Equal("a", Global("calls"));
        Assert.NotEqual(0, Errors.RemoveAll(error => error.Contains("broken")));
    }

    /// <summary>
    /// Monsters, summons and other players go in both cases and the NPC stays in both. The teleport
    /// door is what differs: it survives in a WildMap and is removed in a Melee map.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.WildMap, 1)]
    [InlineData(EMapAI.Melee, 0)]
    public void Reconnecting_removes_the_objects_that_the_server_sends_again(EMapAI kind, int doors)
    {
        Kind(kind);
        // The NPC and the door loaded below refer to rows 5 and 6 of these tables.
        Table("Npc", "ID,modelid\n5,1");
        Table("Dungeon_Teleport", "ID,Scale\n6,10000");
        Arrive();
        Wolf(1, 12, 12);
        Stranger(2, 8, 8);
        Receive(new GS2U_SummonList { m_info_list = [new() { m_id = MonsterCode(5), m_dataID = 31, m_hp = 9, m_owern_id = Me.code }] });
        Scene.LoadNpc(new() { m_id = CharacterUtils.GenerateCode(3, ObjectType.Npc), m_dataId = 5, m_x = 9, m_z = 9 });
        Scene.LoadTransferDoor(new() { m_id = CharacterUtils.GenerateCode(4, ObjectType.MachineTrap), m_dataId = 6, m_x = 3, m_z = 3 });
        Pass(0.5);
        // Confirms that the summon really appeared, since the check for empty lists further down
        // would otherwise prove nothing about it.
        Assert.Single(Scene.summons);
        Script("cs.HeartResume()");
        Pass(0.5);
        Assert.Empty(Scene.monsters.Concat(Scene.summons).Concat(Scene.remotePlayers));
        Assert.Equal((1, doors), (Scene.npcs.Count, Scene.transferDoor.Count));
        // The map is resumed in place, so the server must not be asked to enter one.
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
    }

    /// <summary>
    /// Either condition is enough on its own: variant 3 while RequestServer is false, or variant 0
    /// while it is true. Both lead to one request for map 0, which is the way out.
    /// </summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(0, true)]
    public void A_map_that_cannot_be_resumed_is_exited(int variant, bool wasSettled)
    {
        Kind(EMapAI.WildMap, variant: variant);
        Arrive();
        BattleManager.Instance.RequestServer = wasSettled;
        Script("cs.HeartResume()");
        Assert.Equal(0, (int)Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
    }

    /// <summary>
    /// The numbers after the answers are the maps that must be requested again: 5 in the WildMap, 0
    /// in the LoversFB. The last case names none, so maps is empty and no further request may be
    /// sent.
    /// </summary>
    [Theory]
    [InlineData(EMapAI.WildMap, 1, 5)]
    [InlineData(EMapAI.LoversFB, 1, 0)]
    [InlineData(EMapAI.WildMap, 2)] // refused, and then the server leads the player somewhere else
    public void A_map_that_is_still_loading_is_asked_for_again(EMapAI kind, int answers, params int[] maps)
    {
        Kind(kind);
        Arrive();
        NetSender.Instance.SendRequestEnterMap(5, 0);
        for (var i = 0; i < answers; i++) Network.Networker.Instance.Kept.OnReceived(GS2U_RequestEnterMapResult.ID);
        // Reading the requests also takes them off the list, so the comparison at the end sees
        // only what was sent after this point.
        Assert.Single(Requests<U2GS_RequestEnterMap>());
        Scene.LoadingFlag = GameSceneManager.ELoadingStep.EnterMapResult;
        // A second tap is answered too, and after a login the server may say again where the player is.
        Network.Networker.Instance.Kept.OnReceived(GS2U_RequestEnterMapResult.ID);
        Script("cs.HeartResume()");
        Assert.Equal(maps, Requests<U2GS_RequestEnterMap>().Select(request => (int)request.m_mapDataID));
    }

    [Fact]
    public void Changing_the_language_restarts_the_game()
    {
        using var host = new ScriptedHost();
        // The current language is set again, so the restart does not depend on a real change. It
        // waits: nothing has happened after nine frames, and it has come by the twelfth.
        Script("cs.SetLanguage(cs.GetLanguageType())");
        Step(9);
        Assert.Empty(host.CallsOf("restarAPP"));
        Step(3);
        Assert.Single(host.CallsOf("restarAPP"));
    }

    [Theory]
    [InlineData(0, "4G")]
    [InlineData(1, "wifi")]
    public void The_server_receives_the_device_data(int connection, string network)
    {
        // The scripted host answers the question about the connection with the number of the case
        // and so decides the network name: 0 gives "4G", 1 gives "wifi".
        using var host = new ScriptedHost { Answers = { ["getConnectedType"] = connection } };
        Script("cs.SendClientInfoToServer()");
        var info = Assert.Single(Requests<U2GS_ClientHardInfo>());
        Assert.Equal((network, Device.OperatingSystem), (info.m_network, info.m_systemSoftware));
    }

    /// <summary>
    /// The ID column is compared with the level. Level 15 lies between 10 and 20 and takes the rows
    /// of 20, while 99 lies above them all and takes the highest, 30. Of the holy pills only those
    /// of Element 1 count, ordered by ItemID: at level 15 the items 4 and 3 come out as "3 4", and
    /// item 9 of Element 2 is dropped.
    /// </summary>
    [Theory]
    [InlineData(5, "10", "1 2")]
    [InlineData(15, "20 20", "3 4")]
    [InlineData(99, "30", "5")]
    public void Pills_depend_on_the_player_s_level(int level, string weapon, string holy)
    {
        Table("WeaponPillNew", "Index,ID\na,10\nb,20\nc,20\nd,30");
        Table("HallowsPillNew", "Index,ID,Element,ItemID\na,10,1,2\nb,10,1,1\nc,20,1,4\nd,20,2,9\ne,20,1,3\nf,30,1,5");
        LoadPlayer().Level = level;
        Assert.Equal(weapon, string.Join(' ', LuaCallCS.GetCurrLvWeaponPillData().Select(row => row.ID)));
        Assert.Equal(holy, string.Join(' ', LuaCallCS.GetCurrLvHolyPillData(1).Select(row => row.ItemID)));
    }

    /// <summary>
    /// The columns are PlayUI, PlayLevelMax, MapLimit and AreaLimit. The area is a centre and a
    /// half width: "15 15 5" spans 10 to 20 and includes the player at (10, 10) on its lower edge,
    /// while "5 10 5" ends at x = 10. The player's level passes a maximum of 9 but not one of 4,
    /// and PlayUI must equal the 1 passed in.
    /// </summary>
    [Theory]
    [InlineData("1,9,2001001,15 15 5", "cinematic")]
    [InlineData("1,9,2001001,5 10 5", "")]          // The upper edge lies outside.
    [InlineData("1,9,0,", "")]                      // Only in the city.
    [InlineData("1,4,2001001,", "")]
    [InlineData("2,9,2001001,", "")]
    public void An_item_has_a_cinematic_only_at_its_position_and_level(string row, string cinematic)
    {
        Table("ItemCinematics", $"ID,ItemCinematics,PlayUI,PlayLevelMax,MapLimit,AreaLimit\n7,cinematic,{row}");
        Arrive();
        Assert.Equal(cinematic, LuaCallCS.CheckItemCinematic(7, 1));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // with the map
    public void A_looping_cinematic_of_a_script_ends_and_gives_the_screen_back(bool byScript)
    {
        CinematicTest.Cinematic("sky", "clip Sky loops\ncamera\n0 place 0 5 0\n10 place 9 5 0");
        Arrive();
        Script("cs.PlayCinematicLoadCheck('sky', 'Sky', called 'end', false)");
        Pass(2);
        // The clip loops, so it never ends by itself: until something stops it, the callback stays
        // silent and the screen stays held.
        Assert.Equal(("", true), (Global("calls"), UIManager.Instance.ScreenHold.IsHeld));
        if (byScript) Script("cs.EndCurrentCinematic()");
        else Enter(MapId, 10, 10);
        // Exactly "end" means that the callback ran once, whichever way the cinematic was stopped.
        Assert.Equal(("end", false), (Global("calls"), UIManager.Instance.ScreenHold.IsHeld));
    }

    [Fact]
    public void A_full_screen_view_disables_the_scene_camera_and_a_shield_blocks_touches()
    {
        Arrive();
        var camera = CameraManager.Instance.mainCamera!;
        Script("cs.SetSceneCameraActive(false)");
        Assert.Equal((false, false, true), (camera.IsActiveAndEnabled, LuaCallCS.GetCanvasChain0CameraUIActive(), IsOpen("DragonUnHitPanel")));
        // Setting ignoreNames to nil from Lua must leave an empty collection in C#, because
        // Assert.Empty below would fail on null.
        Script("cs.ignoreNames = nil; cs.SetSceneCameraActive(true)");
        Assert.Equal((true, true, false), (camera.IsActiveAndEnabled, LuaCallCS.GetCanvasChain0CameraUIActive(), IsOpen("DragonUnHitPanel")));
        Assert.Empty(LuaCallCS.ignoreNames);
    }

    /// <summary>
    /// The lens goes back only if a view was begun and the map is still the same. After a change of
    /// map, or without a beginning, the value 20 set below stays.
    /// </summary>
    [Theory]
    [InlineData("cs.EnableCameraMove(-1, true)", false, true)]
    [InlineData("cs.EnableCameraMove(-1, true)", true, false)]
    [InlineData("", false, false)]
    public void A_view_of_a_character_ends_with_the_lens_that_its_map_had(string begin, bool changesMap, bool isRestored)
    {
        // Both maps share the same resources, so the change between them is a matter of the ID
        // alone.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc
            {Field},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            {Town},field,1,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml
            """);
        Arrive();
        Script(begin);
        if (changesMap) Enter(Town, 10, 10);
        var camera = CameraManager.Instance.mainCamera!;
        var before = camera.FieldOfView;
        camera.FieldOfView = 20;
        Script("cs.EnableCameraMove(-1, false)");
        Assert.Equal(isRestored ? before : 20, camera.FieldOfView);
    }

    [Fact]
    public void After_a_camera_sway_the_camera_is_reset_and_follows_the_player()
    {
        Arrive();
        var control = CameraManager.Instance.mainCamera!.Get<CameraControl>()!;
        var place = control.Transform.Position;
        Script("cs.EnableCameraMove(-1, true)");
        Assert.Equal("curve", Motions());
        // Moves the camera by hand, so that returning to the old place is the work of the script
        // call and not just a lack of movement.
        control.Transform.Position += Vector3.One;
        Script("cs.EnableCameraMove(-1, false)");
        Assert.Equal(("follow", place), (Motions(), control.Transform.Position));

        // Joins the names of the active motions. If both ran at once the text would be
        // "curvefollow", so each comparison also proves that the other motion is off.
        string Motions() => (control.GetMotion(CAMERA_MOTION.ANIMATION_CURVE) ? "curve" : "")
            + (control.GetMotion(CAMERA_MOTION.SIMPLE_FOLLOW) ? "follow" : "");
    }

    /// <summary>
    /// Type 2 uses ModelUIScaleX, which is 2, directly, and type 1 uses 360 times that, 720. Both
    /// are then multiplied by the scale factor of the canvas.
    /// </summary>
    [Theory]
    [InlineData(1, 720)]
    [InlineData(2, 2)]
    public void A_platform_is_shown_under_a_panel_s_model_until_released(int type, float scale)
    {
        Write("resources/Prefabs/Platforms/RoundStand.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("ShowPlatform", $"ID,Type,TypePara,ModelUIScaleX,ModelUIPositionY\n1,{type},Prefabs/Platforms/RoundStand,2,-30");
        Arrive();
        var place = new GameObject("Place").Transform;
        // The table has no row 2, so nothing is created and the result is null.
        Assert.Null(LuaCallCS.CreateCommonFootPlatform(2, place, 0));
        LuaConfigManager.Instance.G_Table!.LocalLuaTable!["place"] = place;
        Script("cs.CreateCommonFootPlatform(1, place, 0)");
        var platform = place.Child(0);
        Assert.Equal((scale * UIManager.Instance.GetCanvasScaleFactor(), -30), (platform.LocalScale.x, platform.LocalPosition.y));
        LuaCallCS.ReleaseCommonFootPlatform(platform);
        // The count is taken after a frame, so the release need not take effect at once.
        Step();
        Assert.Equal(0, place.ChildCount);
    }

    [Fact]
    public void A_screenshot_is_shared_as_a_file()
    {
        using var host = new ScriptedHost { Answers = { ["ZelmFBImageShare"] = "" } };
        Script("calls = cs.ShareFullScreenImage()");
        var file = Assert.Single(host.CallsOf("ZelmFBImageShare"));
        // The name carries the date and the time, as in yyyy-MM-dd_HH-mm-ss.
        Assert.Matches(@"/Tavelo2-\d{4}(-\d\d){2}_\d\d(-\d\d){2}\.png$", file);
        // A PNG file begins with one byte that is not text, followed by the letters PNG, hence the
        // characters 1 to 3.
        Assert.Equal((true, "PNG"), (Global("calls"), File.ReadAllText(file)[1..4]));
    }

    [Fact]
    public void A_screenshot_that_cannot_be_written_is_not_called_shared()
    {
        using var host = new ScriptedHost();
        // A folder stands in its way.
        Directory.CreateDirectory(ResourcesUtils.InDataFolder($"Tavelo2-{WallClock.LocalNow:yyyy-MM-dd_HH-mm-ss}.png.new"));
        Script("calls = cs.ShareFullScreenImage()");
        Assert.Equal(false, Global("calls"));
        Assert.Empty(host.CallsOf("ZelmFBImageShare"));
        Assert.NotEmpty(Errors);
        Errors.Clear();
    }

    [Fact]
    public void A_script_warns_of_a_full_disk_after_a_while()
    {
        Arrive();
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        // The tip has a delay of 1: the box is still closed at 0.5 and open at 1.5.
        Script("cs.ShowDiskInsufficientTip(1)");
        Pass(0.5);
        Assert.False(box.active);
        Pass(1);
        Assert.True(box.active);
        Assert.Contains(box.GameObject.GetAllInChildren<Text>(), text => text.Value == Say("QuitClear"));
    }

    [Fact]
    public void The_local_player_plays_the_voice_line_of_its_career()
    {
        Write("resources/Sounds/line.wav", BattleSpeechTests.Silence(seconds: 1));
        PackagedResources.Refresh();
        Arrive();
        // The row's key is the player's own dataId, so this table can only be written after the
        // arrival.
        Table("CharacterSwitch", $"ID,UiShowSound\n{Me.dataId},Sounds/line");
        Script("cs.PlayLocalUISound()");
        Assert.True(SFXManager.Instance.IsPlayingSound("line"));
    }

    [Fact]
    public void A_camp_fire_is_created_only_once()
    {
        Write("resources/Prefabs/VFX/fire.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("globalSetupText", "Index,Param2,Param\nFire,100 0 250,Prefabs/VFX/fire");
        Arrive();
        Script("cs.LoadCampFire 'Fire'");
        var fire = LuaCallCS.campFireVFX!;
        Script("cs.LoadCampFire 'Fire'");
        // The position in the table is in hundredths: "100 0 250" becomes (1, 0, 2.5). The second
        // load must keep the very same object.
        Assert.Equal((fire, new Vector3(1, 0, 2.5f)), (LuaCallCS.campFireVFX, fire.transform!.Position));
        Script("cs.ClearCurCampFire()");
        Assert.Null(LuaCallCS.campFireVFX);
    }

    [Fact]
    public void A_barbecue_is_shown_again_on_the_next_line_of_the_same_map()
    {
        Write("resources/Prefabs/VFX/grill.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Table("globalSetupText", "Index,Param2,Param\nGrill,100 0 250,Prefabs/VFX/grill");
        Arrive();
        for (var line = 1; line <= 2; line++)
        {
            // Called twice to show that a repetition adds no second effect. The second round of
            // the loop shows that after entering the same map again the effect is not wrongly
            // taken for one that still stands.
            Script("cs.LoadCampBBQLevel(2, 'Grill'); cs.LoadCampBBQLevel(2, 'Grill')");
            Assert.Single(Effects("grill"));
            Enter(MapId, 10, 10);
            Assert.Empty(Effects("grill"));
        }
    }

    [Theory]
    [InlineData("cs.ShowLocalInfoText 'A rope'", "LocalInfoPanel", "A rope")]
    [InlineData("cs.ShowMarryNotice '0￥plain￥Ilka and Annika'", "MarryNoticePanel", "Ilka and Annika")]
    public void A_notice_that_comes_before_the_panels_is_shown_with_them(string script, string panel, string text)
    {
        // Creates the player without an arrival, so the panels are not ready when the notice
        // comes, as the next line confirms.
        Fighter();
        Assert.False(Manager.isInitFinished());
        Script(script);
        // The limit of 60 rounds turns an initialisation that never finishes into a failed
        // assertion instead of an endless loop. Of the marriage notice, only the third part
        // between the ￥ signs is shown.
        for (var frames = 0; frames < 60 && !Manager.isInitFinished(); frames++) Pass(0.1);
        Pass(0.5);
        Assert.Equal(text, Line(panel));
    }

    [Fact]
    public void A_countdown_calls_back_in_a_city_too_which_has_no_notices()
    {
        Kind(EMapAI.MainCity);
        Arrive();
        Script("cs.PopCountDownTip('Gate {0}', 2, called 'end')");
        // Halfway through the countdown of 2 the callback must still be silent.
        Pass(1);
        Assert.Equal("", Global("calls"));
        Pass(2);
        Assert.Equal("end", Global("calls"));
    }

    [Fact]
    public void A_countdown_of_a_script_calls_back_once_at_its_end()
    {
        Arrive();
        Script("cs.PopCountDownTip('Gate {0}', 2, called 'end')");
        Pass(0.6);
        // The remaining seconds replace {0}, so the line ends in 1 or 2 at this point.
        Assert.Matches("^Gate .*[12]$", Line("PopTipsPanel"));
        Pass(4);
        Assert.Equal(("end", ""), (Global("calls"), Line("PopTipsPanel")));
    }

    [Fact]
    public void Scripts_read_and_reinforce_a_guarded_building()
    {
        Arrive();
        var building = Wolf(1, 12, 12);
        building.SetBattleHP(400, HPUpdateType.Normal);
        // The code is cast to long so that it stands in the script as a plain integer. No building
        // has the code 5: setting its HUD is harmless, and its health reads as 0 of 1.
        Script($"""
            local code = {(long)building.code}
            cs.SetGuardGuildBuildHUD(code, 3)
            cs.SetGuardGuildBuildHUD(5, 3)
            local function health(of) return cs.GetGuardGuildBuildHP(of) .. "/" .. cs.GetGuardGuildBuildMaxHP(of) end
            calls = health(code) .. " " .. health(5)
            """);
        Pass(0.3);
        Assert.Equal(($"400/{building.MaxHP} 0/1", 3), (Global("calls"), building.GetBaseProp<float>(CharacterBaseAttribute.Reinforce)));
    }

    [Fact]
    public void A_building_that_is_reinforced_before_it_is_built_stays_so()
    {
        Arrive();
        Receive(new GS2U_MonsterList { m_info_list = [new() { m_id = MonsterCode(2), m_dataID = 31, m_x = 8, m_y = 8, m_hp = 100, m_maxhp = 100 }] });
        // No frame has passed since the list arrived, so the building does not exist yet. The
        // value has to be kept until it is built.
        Script($"cs.SetGuardGuildBuildHUD({(long)MonsterCode(2)}, 3)");
        Pass(0.5);
        Assert.Equal(3u, Scene.monsters.Single().Reinforce);
    }

    [Fact]
    public void Scripts_read_the_heights_of_one_curve_after_another()
    {
        Write("AnimCurves/CurvesBin.bin", Sample.CurveStoreFile.FromText("curves.txt", """
            curve Open Hermite
            node 0 1 0
            node 0 2 1
            curve Ring Hermite closed
            node 0 3 0
            node 0 4 1
            """));
        Curves3D.CurvesPlayer.Create();
        // At 2 the open curve gives the height of its last node, 2, while the closed one is back
        // at its first, 3. Ring must not be answered from Open, and _canvesName holds the name
        // asked for last.
        Script("calls = ('%g %g %s'):format(cs.GetCanvesValue('Open', 2), cs.GetCanvesValue('Ring', 2), cs._canvesName)");
        Assert.Equal("2 3 Ring", Global("calls"));
    }
}
