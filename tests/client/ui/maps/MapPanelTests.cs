/*
 * Drives the small map, the large map, the tower's own map and the panel with the map's name by
 * taps, keys, scripts and server messages, and checks what is then on screen, where the player
 * stands and what was sent to the server. A test that needs tables, settings, a kind of map or
 * walls sets them up before the player arrives through Arrive or OpenLarge. It then acts, lets
 * time pass and looks at the result. OnMap links the two sides: it turns ground positions into
 * screen positions, both to aim taps and to check where marks are drawn.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class MapPanelTests : MapScreenTest
{
    /// <summary>
    /// Large has no slash at its end because it is itself passed to Shows, while Box ends with one
    /// so that the names of children can be appended.
    /// </summary>
    private const string Large = "WorldMapPanel/Panel", Box = Large + "/Panel/", WorldTab = Box + "ComUI_tabBarGroup_left/btn2";
    private const string OmenTab = Box + "ComUI_tabBarGroup_left/btn3";
    /// <summary>
    /// Both the place to tap and, with "/List" appended, the parent of the list of lines.
    /// </summary>
    private const string Lines = "MapNamePanel/HuanXian";

    /// <summary>Converts a position of the test map, which is 20 metres wide, to a position on a map panel.</summary>
    private static Vector2 OnMap(string panel, float x, float z)
    {
        // The picture has the same path below each panel that is passed in, so the name of the
        // panel is enough to find it.
        var picture = (RectTransform)At(panel + "/Panel/Panel/Map");
        // Rect.Min is added because local positions count from the pivot and not from the corner.
        // For (5, 15) the result is a quarter of the width and three quarters of the height from
        // that corner.
        var place = picture.Rect.Min + picture.Rect.Size * new Vector2(x / 20, z / 20);
        // The result is in the same screen space as OnScreen, so the two can be compared and
        // either can be tapped.
        return Canvas.Above(picture)!.ViewCamera!.WorldToScreen(picture.TransformPoint(place));
    }

    /// <summary>The sprites of the static marks, without their atlas.</summary>
    private static string[] Places(string panel) =>
        [.. Seen<Image>(panel + "/Panel/Panel/Map/ManorObject").Select(mark => mark.Sprite!.Name.Split('_', 2)[1])];

    // Unused ones are moved off screen.
    private static int MarksOnSmallMap =>
        Seen<Image>("MiniMapPanel/Panel/Panel/Map").Count(mark => mark.RectTransform.AnchoredPosition.x < 5000);

    /// <summary>
    /// Without a way the trigger has just its number. With one it also carries the Teleport message
    /// and its arguments: Trigger(14, 3, 17, "2,0") is named Trigger14, stands at (3, 17) and
    /// passes "2,0".
    /// </summary>
    private static string Trigger(int id, float x, float z, string? way = null) =>
        MapText.Element("Trigger", $"Trigger{id}", x, z, MapText.Number("m_id", id)
        + (way == null ? "" : """<m_inMessageId type="String" valueType="System.String" value="Teleport"/>""" + MapText.Texts("m_inArgs", way)));

    /// <summary>
    /// Allows 0.6 metres, since a walk need not end exactly on its target.
    /// </summary>
    private static void StandsAt(float x, float z) => Assert.InRange(Vector2.Distance(Me.position2d, new(x, z)), 0, 0.6f);

    /// <summary>
    /// Opens the large map the way a player does, by a tap on the small one. The level matters to
    /// tests with level limits: the default of 5 meets a limit of 5 and fails one of 6.
    /// </summary>
    private void OpenLarge(int level = 5)
    {
        // The raised speed lets walks across the map end within the time that the tests pass, for
        // example the 7.8 metres from (10, 10) to (15, 4).
        Arrive(level).SetBattleProp(CharacterBattleAttribute.Speed, 500L);
        Tap("MiniMapPanel/Panel", 1);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_on_the_large_map_walks_there_whatever_another_finger_does(bool hasOther)
    {
        OpenLarge();
        // This finger goes down first, at another place, and stays down during the tap. The tap
        // must still be recognised and must lead to its own position, not to (5, 15).
        if (hasOther) Finger(InputEventKind.FingerDown, OnMap("WorldMapPanel", 5, 15), finger: 1);
        Tap(OnMap("WorldMapPanel", 15, 4), 0.4);
        // The points of the path must be there while the player is walking and be gone after the
        // arrival.
        Assert.NotEmpty(Seen<Image>(Box + "Map/Point"));
        Pass(4);
        StandsAt(15, 4);
        Assert.Empty(Seen<Image>(Box + "Map/Point"));
        // The player's own mark has to follow the walk as well, to within 20 units on the screen.
        Assert.InRange(Vector2.Distance(OnScreen(At(Box + "Map/Self/Self")), OnMap("WorldMapPanel", 15, 4)), 0, 20);

        Tap(Box + "Close");
        Assert.False(Shows(Large));
    }

    [Fact]
    public void The_line_of_an_automatic_walk_ends_with_it()
    {
        OpenLarge();
        // The walk is started on the character itself and not by a tap, so the map learns of the
        // path from the call of UpdateWorldMap below.
        Me.MoveTo(new Vector3(14, 0, 10), 0);
        Pass(0.2);
        // A path of two points, from where the player is by now to the target of the walk. The
        // walk does not know about this line, yet its end has to remove it.
        Manager.UpdateWorldMap([Me.position2d, new(14, 10)]);
        Assert.NotEmpty(Seen<Image>(Box + "Map/Point"));
        Pass(3);
        Assert.Empty(Seen<Image>(Box + "Map/Point"));
    }

    [Theory]
    [InlineData(0.5, false)]
    [InlineData(2, true)]
    [InlineData(-100, true)] // the server has set the clock back since
    public void The_tap_that_ends_a_dialogue_does_not_open_the_large_map_but_later_ones_do(double secondsAgo, bool opens)
    {
        Arrive();
        // Derived from the server time, as the age of the dialogue is counted on that clock. With
        // -100 the dialogue ends 100 seconds in the future; a plain check for a small age would
        // take -100 for recent and keep the map shut until the clock has caught up.
        TaskManager.Instance.CloseDialogTime = LuaScriptManager.GetInstance().serverTime - secondsAgo;
        Tap("MiniMapPanel/Panel", 1);
        Assert.Equal(opens, Shows(Large));
    }

    [Fact]
    public void An_unreachable_target_shows_no_path_on_the_map()
    {
        // Blocks a circle of 1.5 metres around (4, 16), so the target below lies inside the wall
        // and not just behind it.
        Walls((x, z) => Vector2.Distance(new(x, z), new(4, 16)) < 1.5f);
        OpenLarge();
        // This walk draws a path first, so the test also shows that the failed order removes a
        // line that is already there.
        Tap(OnMap("WorldMapPanel", 15, 4), 0.4);
        Assert.False(Me.SetMoveTarget(new(4, 16), null));
        Pass(0.3);
        Assert.Empty(Seen<Image>(Box + "Map/Point"));
    }

    /// <summary>
    /// The ground begins at (5, 5) here. A player at (10, 10) is then 5 metres from its corner, a
    /// quarter of its 20 metres, which is where OnMap puts (5, 5). A picture that ignored the
    /// origin would have the mark in its middle.
    /// </summary>
    [Fact]
    public void The_picture_of_a_map_covers_its_ground_at_any_origin()
    {
        Ground("field", new Vector3(5, 0, 5), [.. Enumerable.Repeat(new string('.', 40), 40)]);
        OpenLarge();
        Assert.InRange(Vector2.Distance(OnScreen(At(Box + "Map/Self/Self")), OnMap("WorldMapPanel", 5, 5)), 0, 20);
    }

    [Fact]
    public void Selecting_an_entry_of_the_list_walks_there()
    {
        // The third and fourth value of the entry are the position to walk to, (4, 16). The second
        // entry cannot be read; it must be left out without taking the first one with it, hence
        // the single text expected below.
        Table("MapAutoMove", $$"""
            ID,BaseOpen,MapAutoLv,MapAutoMove
            {{Field}},1,1 1 4,"{1,31,4,16,1,1}|{damaged}"
            """);
        OpenLarge(level: 11);
        var entry = Assert.Single(Seen<Text>(Box + "CharacterType/0/View"));
        Assert.EndsWith(" Lv.8", entry.Value);
        Tap(OnScreen(entry.Transform), 4);
        StandsAt(4, 16);
        // Leads away from the entry while it remains the one selected last. Tapping it again must
        // start a new walk, although the selection does not change.
        Tap(OnMap("WorldMapPanel", 10, 10), 3);
        StandsAt(10, 10);
        Tap(OnScreen(entry.Transform), 4);
        StandsAt(4, 16);
    }

    [Fact]
    public void Marks_are_added_and_removed_with_their_characters()
    {
        OpenLarge();
        // The map has marks of its own, so the test compares with this count instead of expecting
        // a fixed number.
        var before = MarksOnSmallMap;
        var wolf = Wolf(1, 5, 5);
        Assert.Equal(before + 1, MarksOnSmallMap);
        // The wolf dies in two messages, first the loss of its health and then its death. The mark
        // is expected to be gone after the time that passes below.
        Receive(new GS2U_ObjectHP { m_code = wolf.code, m_value = 0 });
        Receive(new GS2U_Dead { m_deadActorCode = wolf.code });
        Pass(3);
        Assert.Equal(before, MarksOnSmallMap);
        // A second wolf after the first is gone: a mark that was put away must come back into view
        // when it is needed again.
        Wolf(2, 11, 10);
        Pass(0.2);
        Assert.Equal(before + 1, MarksOnSmallMap);
        // Removes the wolf without a death. No time passes before the check, so the mark has to go
        // within this call.
        Scene.UnloadMonster(true);
        Assert.Equal(before, MarksOnSmallMap);
    }

    [Fact]
    public void A_revived_player_is_shown_on_the_small_map_again()
    {
        // Set before the arrival, as the map's rules have to be in place when the other player
        // dies.
        Kind(EMapAI.WildMap, "CorpseRemain", "1");
        Arrive();
        var alone = MarksOnSmallMap;
        var other = Stranger(9, 12, 12);
        Assert.Equal(alone + 1, MarksOnSmallMap);
        Receive(new GS2U_Dead { m_deadActorCode = other.code });
        Pass(1);
        Assert.Equal(alone, MarksOnSmallMap);
        // Brings back the same player by its code. The mark was taken away on death, so the
        // revival has to add it again although no new character appears.
        Receive(new GS2U_PlayerRebornResult { m_playerID = other.code, m_x = 12, m_y = 12 });
        Pass(0.2);
        Assert.Equal(alone + 1, MarksOnSmallMap);
    }

    [Fact]
    public void In_free_for_all_mode_friends_are_marked_as_enemies()
    {
        Arrive();
        Stranger(9, 12, 12);
        Assert.Equal((1, 0), (Marks("YouFang"), Marks("DiRen")));
        // The message is about the player's own mode and says nothing of the stranger. The
        // stranger's mark must change its sprite all the same, and no second mark may appear: (1,
        // 0) turns into (0, 1).
        Receive(new GS2U_pk_mode_change { m_player_id = Me.code, m_mode = (byte)PKFlag.Entire });
        Assert.Equal((0, 1), (Marks("YouFang"), Marks("DiRen")));

        // Compares the end of the name because the atlas stands before it. A mark without a sprite
        // gives null, which is not equal to true and so is not counted.
        static int Marks(string sprite) => Seen<Image>("MiniMapPanel/Panel/Panel/Map").Count(mark => mark.Sprite?.Name.EndsWith(sprite) == true);
    }

    [Fact]
    public void The_companion_of_new_players_has_a_mark_too()
    {
        Table("AIPlayerBase", "ID,Prof,Name,AttrBase,POSITION\n9,1,Mira,1 500; 86 500,1200 1200");
        Kind(EMapAI.WildMap, "CorpseRemain", "1");
        Arrive();
        var alone = MarksOnSmallMap;
        // Creates the companion on the client, without a message from the server, so its mark
        // cannot depend on one.
        BattleManager.Instance.CreateGuidePlayer(9);
        Assert.Equal(alone + 1, MarksOnSmallMap);
        var companion = Assert.Single(Scene.remotePlayers);
        Receive(new GS2U_Dead { m_deadActorCode = companion.code });
        Pass(1);
        Assert.Equal(alone, MarksOnSmallMap);
        // The revival is called on the character itself, unlike that of a real player, which comes
        // with GS2U_PlayerRebornResult. Both ways have to bring back the mark.
        companion.OnRevive();
        Pass(0.2);
        Assert.Equal(alone + 1, MarksOnSmallMap);
    }

    /// <summary>
    /// The player has level 5. A map that is open from level 5 is offered, one that is not open is
    /// refused whatever the level, and one from level 6 is refused with the 6 in the text.
    /// </summary>
    [Theory]
    [InlineData(1, 5, null)]
    [InlineData(0, 5, "cantJionThisMap")]
    [InlineData(1, 6, "joinMapLevelLimet")]
    public void The_world_map_offers_travel_to_another_map(int isOpen, int level, string? refusal)
    {
        Table("Mapsetting", $"""
            ID,Name,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,MiniMap,Level_min
            {Field},MapField,1,field,105,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,Textures/png/Maps/Field|0|0|65,
            {Town},MapCity,0,town,999,,,,,{level}
            """);
        // The fourth value is the switch under test; the level limit comes from the last column of
        // Mapsetting above.
        Table("WorldMap", $"ID,Name,MapType,EnterLimit,ImagePosition\n{Town},MapCity,2,{isOpen},-120 10");
        OpenLarge();
        Tap(WorldTab);
        Tap(Box + $"World/Grid/{Town}");
        Assert.Equal(refusal == null ? "" : Say(refusal, level), Floating);
        Assert.Equal(refusal == null, Shows("ExitBattlePanel/Panel/NormalExit"));
        // A refused map shows its reason and no question, so there is nothing to confirm.
        if (refusal != null) return;

        // The request is sent after the question is confirmed. It must go out once, and the large
        // map closes with it.
        Tap("ExitBattlePanel/Panel/NormalExit/Panel/bgBox/btnSite/Sure", 1);
        Assert.Equal((uint)Town, Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
        Assert.False(Shows(Large));
    }

    /// <summary>
    /// Each entry has two conditions, and the player has level 5. "1 6" fails on the level, so its
    /// text is shown and not that of the second condition. "1 5" passes, and then "4 3" fails with
    /// its own text and the 3. "4 -1" passes too, and the question is asked.
    /// </summary>
    [Theory]
    [InlineData("1 6; 4 3", "Demon_Desc1", 6)]
    [InlineData("1 5; 4 3", "Demon_Desc4", 3)]
    [InlineData("1 5; 4 -1", null, 0)]
    public void The_omen_maps_have_their_own_tab_and_conditions(string entry, string? refusal, int needed)
    {
        Table("Mapsetting", $"""
            ID,Name,Type,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,MiniMap
            {Field},MapField,1,field,105,field_PathGrid.bytes,field_wayPoint.bytes,field_MapInfo.xml,Textures/png/Maps/Field|0|0|65
            77,MapTrial,1,town,{(int)EMapAI.Expedition}
            """);
        // Both maps are in the table, but with the types 2 and 5. The tab must list the one of
        // type 5 alone.
        Table("WorldMap", $"ID,Name,MapType,EnterLimit\n{Field},MapField,2,1\n77,MapTrial,5,1");
        Table("Demon", $"ID,Entry\n77,{entry}");
        OpenLarge();
        // The tab is not left to the game to show; the test makes it visible so that it can be
        // tapped.
        At(OmenTab).GameObject.SetActive(true);
        Pass(0.1);
        Tap(OmenTab);
        Assert.Equal(Say("MapTrial"), Line(Box + "World/Grid"));
        Tap(Box + "World/Grid/77");
        Assert.Equal((refusal == null ? "" : Say(refusal, needed), refusal == null), (Floating, Shows("ExitBattlePanel/Panel/NormalExit")));
    }

    [Fact]
    public void The_back_key_closes_the_question_before_the_map_and_both_open_again()
    {
        OpenLarge();
        // Asks the question while the large map is open, so that two panels could take the back
        // key.
        Manager.ExitBattle();
        Pass(0.5);
        foreach (var panel in (string[])["ExitBattlePanel", "WorldMapPanel"])
        {
            Assert.True(At(panel).Get<UIScene>()!.OnESCKeyDown());
            Pass(0.5);
            // A panel that is closed must show nothing and must return false, so that the key
            // stays free for the panel below it.
            Assert.Equal(("", false), (Line(panel), At(panel).Get<UIScene>()!.OnESCKeyDown()));
        }
        Tap("MiniMapPanel/Panel", 1);
        // The picture must have its sprite again after the map was closed and reopened.
        Assert.NotNull(At(Box + "Map").Get<Image>()!.Sprite.OrNull());
    }

    [Fact]
    public void Herbs_and_contested_areas_have_their_own_marks()
    {
        Table("Model", "ID,Model\n1,PlaceHolder/PlaceHolder_Character");
        // Both herbs use the same sprite and differ in the column show: 6 has 1 and 7 has 0. One
        // flag is therefore expected for two herbs.
        Table("Collection", "ID,Model,Scale,show,Lujin\n6,1,10000,1,ic_QiZhi\n7,1,10000,0,ic_QiZhi");
        Arrive();
        Receive(new GS2U_CollectionList { m_collectionList = [Herb(6), Herb(7)] });
        // The same area is filled twice, first for owner 0 and then for owner 1. The second call
        // has to change the mark and not add another.
        foreach (var owner in (int[])[0, 1]) Manager.FillMapFightArea(2, new Vector2(4, 4), owner);
        Pass(0.3);
        var marks = Seen<Image>("MiniMapPanel/Panel/Panel/Map").Select(mark => mark.Sprite?.Name.Split('/')[^1] ?? "");
        // In ordinal order capitals come before small letters, which puts "03_KF_Lan002" first.
        Assert.Equal(["03_KF_Lan002", "03_ic_QiZhi"], marks.Where(mark => mark.Contains("KF_") || mark.Contains("QiZhi"))
            .Order(StringComparer.Ordinal));

        static LookInfoCollection Herb(uint row) =>
            new() { m_id = CharacterUtils.GenerateCode((int)row, ObjectType.Collection), m_dataID = row, m_x = 8, m_y = 8 };
    }

    [Fact]
    public void The_world_map_shows_the_owners_of_the_wild_maps()
    {
        Table("WorldMap", $"ID,Name,MapType,EnterLimit\n{Town},MapCity,1,1");
        OpenLarge();
        Tap(WorldTab);
        // Arrives while the world map is already shown, so the texts of an existing entry must be
        // filled in. Map 99 is not in the table and must be passed over.
        Receive(new GS2U_GetMapInfoRet
        {
            m_mapList = [new() { m_dataID = Town, m_pkType = 2, m_guildName = "Owls", m_guildNum = 7 },
            new() { m_dataID = 99 }]
        });
        Assert.Equal($"{Say("MapCity")} | {Say("WildAuto_Desc32", 7)} | {Say("WildAuto_Desc33", "Owls")}", Line(Box + $"World/Grid/{Town}"));
    }

    [Fact]
    public void The_world_map_is_locked_for_new_players()
    {
        // The player has level 5, one below the 6 set here. The tap must show the reason and leave
        // the page closed.
        Settings("globalSetup", "WorldMap_Open,6");
        OpenLarge();
        Tap(WorldTab);
        Assert.Equal((Say("WorldMap_OpenDesc1", 6), false), (Floating, Shows(Box + "World")));
    }

    /// <summary>
    /// The player arrives in both cases. With a range of 2 the script is told true; no distance can
    /// be within -1, so there it is told false.
    /// </summary>
    [Theory]
    [InlineData(2f, true)]
    [InlineData(-1f, false)]
    public void Scripts_send_the_player_to_a_position_and_are_notified_within_the_range(float range, bool near)
    {
        Arrive().SetBattleProp(CharacterBattleAttribute.Speed, 500L);
        // The callback is the one place where near is assigned, and the answer it gets is the
        // value checked below.
        Script($"BattleUIManager.Instance:MoveToHolyWarRelicsTargetByPos(14, 12, function(answer) near = answer end, {range})");
        Pass(3);
        StandsAt(14, 12);
        Assert.Equal(near, Global("near"));
    }

    /// <summary>
    /// The second value of an entry in MapAutoMove is the number of its point. 31 is found, while
    /// 32 matches no entry.
    /// </summary>
    [Theory]
    [InlineData(31, true)]
    [InlineData(32, false)]     // the map has no such point
    public void Scripts_send_the_player_to_a_named_point_and_are_notified_of_its_arrival(int point, bool arrives)
    {
        Table("MapAutoMove", $"ID,MapAutoMove\n{Field},\"{{1,31,4,16,1,1}}\"");
        Arrive().SetBattleProp(CharacterBattleAttribute.Speed, 500L);
        // arrived gets a value beforehand because the function is not called for the missing
        // point.
        Script($"arrived = false\nBattleUIManager.Instance:MoveToSeaFightNPC({point}, function() arrived = true end)");
        Pass(4);
        Assert.Equal(arrives, Global("arrived"));
    }

    [Fact]
    public void The_player_walks_to_a_character_known_only_to_the_server()
    {
        Arrive().SetBattleProp(CharacterBattleAttribute.Speed, 500L);
        // No such character is in the scene, so its position has to be asked for first; the walk
        // begins with the answer.
        Manager.MoveToTarget(901);
        Assert.Equal(901ul, Assert.Single(Requests<U2GS_GetObjectPos>()).m_objectID);
        // This message has hundredths of a metre, and its m_y is the z of the scene: 450 and 1525
        // become (4.5, 15.25).
        Receive(new GS2U_ObjectPos { m_objectID = 901, m_posInfo = new() { m_x = 450, m_y = 1525 } });
        Pass(4);
        StandsAt(4.5f, 15.25f);
    }

    [Fact]
    public void Characters_known_only_to_the_server_are_marked_once()
    {
        OpenLarge();
        // The same list comes twice, as with repeated answers of the server. The mark must be
        // found again by its object and moved, not added a second time.
        for (var answer = 0; answer < 2; answer++)
            Manager.FillMapObject([new() { m_objectID = 901, m_relation = 2, m_posInfo = new() { m_x = 400, m_y = 1500 } }], null);
        var mark = Assert.Single(Seen<Image>(Box + "Map/EnemyPlayer"));
        Assert.InRange(Vector2.Distance(OnMap("WorldMapPanel", 4, 15), OnScreen(mark.Transform)), 0, 1);
    }

    /// <summary>
    /// The small map shows the two grounds and the exit, the large one the two grounds and the
    /// buildings. Gates have type 15 and a pillar type 16; building 43 has type 0 and gets no mark.
    /// </summary>
    [Fact]
    public void A_manor_shows_its_grounds_gates_pillars_and_exits()
    {
        Settings("globalSetupText", "MapControl,102 1 6000 1");
        Kind(EMapAI.Manor);
        // The grounds refer to the triggers 12 and 13 by number. The entry for 12 gives its ground
        // a name, while the one for 13 has one value more and leaves its ground without.
        Table("ManorWar", """
            ID,level,FightGround,DefendGround,TriggerName
            1,2,12 0 0,13 0 0,"{12,""Attackers"",1}|{13,""Odd"",1,2}"
            2,3
            """);
        Table("MonsterBase", "ID,Name,MonsterType\n41,MapCity,15\n42,MapTrial,16\n43,MapField,0");
        // Two triggers have a way, but one exit is expected: the table above has a row 2 and no
        // row 9.
        Map("field", Trigger(12, 3, 3) + Trigger(13, 17, 17) + Trigger(14, 3, 17, "2,0") + Trigger(15, 17, 3, "9,0"));
        Arrive();
        Manager.SetManorState(0, 0, 1);
        Tap("MiniMapPanel/Panel", 1);
        Receive(new GS2U_AllMapObjectsInfoResult
        {
            m_otherInfoList = [Building(41, 6, 1), Building(41, 9, 0), Building(42, 12, 1, "S3_abc", "Wolves"), Building(43, 15, 1)],
        });
        Assert.Equal(["ic_YingDi", "ic_YingDi", "ic_ChuanSong001"], Places("MiniMapPanel"));
        Assert.Equal(["ic_YingDi", "ic_YingDi", "ic_ChengBao", "ic_ChengBaoCH", "ic_LongZhu"], Places("WorldMapPanel"));
        // Five marks give four texts, as the second ground has no name. The gate that no longer
        // stands has a different sprite and text. The owner of the pillar is on a line of its own,
        // with the server's name cut from "S3_abc" to "S3".
        Assert.Equal($"Attackers | {Say("MapCity")} | {Say("ManorWar_MainDesc19", Say("MapCity"))} | {Say("MapTrial")}\nS3<Wolves>",
            Line(Box + "Map/ManorObject"));

        // Positions are sent in hundredths of a metre, so x is given in metres and multiplied;
        // each building stands at z = 13.
        static OtherMapObject Building(uint kind, int x, byte stands, string server = "", string guild = "") =>
            new()
            {
                m_monsterDataID = kind, m_isAlive = stands, m_server_name = server, m_guildName = guild,
                m_posInfo = new() { m_x = 100 * x, m_y = 1300 }
            };
    }

    [Fact]
    public void The_maps_show_the_stations_of_an_escort_and_where_its_car_is()
    {
        Table("CarBase", "ID,Type,ModelBase,Scale\n1,1,11,100");
        Table("Model", "ID,Model\n11,PlaceHolder/PlaceHolder_Character");
        Arrive();
        var code = CharacterUtils.GenerateCode(1, ObjectType.Carrier);
        // Tells the client of the player's escort before the car and the stations arrive.
        Receive(new GS2U_convoyTransData { m_playerID = Me.code, m_recMapDataID = Field });
        LookInfoVehicle look = new() { m_id = code, m_dataID = 1, m_x = 5, m_y = 5, m_owern_id = Me.code, m_hp = 9, m_maxHp = 9 };
        Receive(new GS2U_VehicleList { m_info_list = [look] });
        Pass(0.5);
        Receive(new GS2U_sendConvoyNpcInfo { m_x = 4, m_y = 4, m_x1 = 16, m_y1 = 16 });
        Tap("MiniMapPanel/Panel", 1);
        ((Character)Scene.FindEntity(code)!).RayCastToGroundXOZ(new(15, 10));
        // The car was sent at (5, 5) and has since been moved to (15, 10) in the scene alone. Both
        // maps must read its position from there and not from the message.
        foreach (var panel in (string[])["MiniMapPanel", "WorldMapPanel"])
        {
            Assert.Equal(["ic_YunBiao01", "ic_YunBiao02", "ic_BiaoChe"], Places(panel));
            // The car comes after the two stations, so it is the last mark.
            var car = Seen<Image>(panel + "/Panel/Panel/Map/ManorObject")[^1];
            Assert.InRange(Vector2.Distance(OnScreen(car.Transform), OnMap(panel, 15, 10)), 0, 20);
        }
    }

    [Fact]
    public void A_gate_of_the_storm_city_is_listed_for_each_border_behind_it()
    {
        // Set before the table, which takes the number of the map from it.
        MapId = GameSceneManager.StormDCMapId;
        Kind(EMapAI.MainCity);
        Table("Npc", "ID,name\n4001,MapTrial");
        // Just the first two gates have a position. The borders 3 to 8 are behind gates without
        // one and are not listed.
        Table("MapAutoMove", $$"""
            ID,BaseOpen,MapAutoMove
            {{MapId}},3,"{1,4001,4,16,0,3}|{1,4001,16,16,0,3}"
            """);
        // They are distributed over eight gates, so the ninth is behind the first.
        var borders = Enumerable.Range(1, 9).Select(id => new dragon_city_border { m_server_id = (ushort)id, m_server_name = $"S{id}" });
        Receive(new GS2U_dragon_city_info { m_border_list = [.. borders] });
        OpenLarge();
        string Border(int id) => Say("longchengbianjing01", $"S{id}");
        // The list has an entry for each border, so the first gate appears twice, for 1 and 9. The
        // map has one mark for each gate and joins the names with a line break.
        Assert.Equal($"{Border(1)} | {Border(9)} | {Border(2)}", Line(Box + "CharacterType/2/View"));
        Assert.Equal($"{Border(1)}\n{Border(9)} | {Border(2)}", Line(Box + "Map/ManorObject"));
        // Index 1 is border 9, which must lead to the first gate at (4, 16).
        Tap(OnScreen(Seen<Text>(Box + "CharacterType/2/View")[1].Transform), 4);
        StandsAt(4, 16);
    }

    /// <summary>
    /// 52 is the second entry of row 1 and is found. 53 is in row 2, which is not searched, so it
    /// gets no name.
    /// </summary>
    [Theory]
    [InlineData(52, "MapTrial")]
    [InlineData(53, "")]
    public void A_dragon_is_named_by_the_first_row_of_its_table(int monster, string key)
    {
        Table("FightMap", "ID,NameString\n1,\"{51,\"\"MapCity\"\"}|{52,\"\"MapTrial\"\"}\"\n2,\"{53,\"\"MapField\"\"}\"");
        Assert.Equal(Say(key), WorldMapPanel.GetDragonName(monster));
    }

    [Fact]
    public void The_name_of_the_map_slides_out_and_in()
    {
        Arrive();
        // The position at rest is taken before the first click, and both directions are compared
        // with it.
        var (panel, home) = (At("MapNamePanel").Get<MapNamePanel>()!, OnScreen(At(Lines)).x);
        foreach (var isAway in (bool[])[true, false])
        {
            // The second comes while it slides.
            panel.OnClickHidePanel();
            // Must be ignored. If it counted, it would undo the first click, and the panel would
            // be back where it was.
            panel.OnClickHidePanel();
            Pass(0.5);
            Assert.Equal(isAway, OnScreen(At(Lines)).x > home + 1);
        }
    }

    [Fact]
    public void The_map_of_the_tower_is_opened_by_a_double_tap()
    {
        Kind(EMapAI.Tower);
        Write("Scripts/ui/DemonicHuntingPanel/GhostBuildPanel.lua", "return {}");
        Write("resources/GhostBuildPanel.ui.xml", "<Node/>");
        // Has to follow the two writes, so that the panel's script and layout are found when the
        // map opens.
        PackagedResources.Refresh();
        OpenLarge();
        Assert.EndsWith($"{Say("BranchAuto2281")} | {Say("BranchAuto1463")} | {Say("BranchAuto1464")}", Line("GhostMapPanel/Panel/Panel/Desc/Manor"));
        var place = OnMap("GhostMapPanel", 15, 4);
        // A single tap must not start a walk: the player is still at (10, 10). The next two taps
        // are 0.2 apart and together count as a double tap.
        Tap(place, 2);
        StandsAt(10, 10);
        Tap(place, 0.2);
        Tap(place, 4);
        StandsAt(15, 4);
        Tap("GhostMapPanel/Panel/Panel/Close");
        Assert.False(Shows("GhostMapPanel/Panel"));

        Manager.OpenWorldMap(true);
        Pass(0.5);
        // This map does not take the back key and stays open, unlike the large map. The death of
        // the player does close it.
        Assert.False(At("GhostMapPanel").Get<UIScene>()!.OnESCKeyDown());
        Pass(0.5);
        Assert.True(Shows("GhostMapPanel/Panel"));
        Manager.LocalPlayerDead();
        Pass(0.5);
        Assert.False(Shows("GhostMapPanel/Panel"));
    }

    [Fact]
    public void The_name_of_the_map_lists_its_other_lines()
    {
        Settings("globalSetupText", $"MapAI_ScenesShow_gvg,{(int)EMapAI.WildMap}");
        Arrive();
        Manager.SetLine(1);
        // The full line comes first and is refused, then the one with room is chosen.
        foreach (var chosen in (int[])[1, 0])
        {
            // Reading the requests also removes them. This drops earlier ones, so that the count
            // below covers the taps alone.
            Requests<U2GS_GetMapLineInfo>();
            // The answer takes a while.
            for (var taps = 0; taps < 2; taps++) Tap(Lines);
            // The second tap comes before the answer and must not ask again.
            Assert.Single(Requests<U2GS_GetMapLineInfo>());
            // The panel also asks on its own, for a hint.
            Manager.ShowPKType();
            var lines = new GS2U_GetMapLineInfoRet
            {
                m_line_list = [new() { m_line = 1 }, new() { m_line = 2 }, new() { m_line = 3, m_player_num = 50 }],
            };
            Receive(lines);
            Pass(0.2);
            var entries = Seen<Text>(Lines + "/List");
            Assert.Equal(2, entries.Count);
            Tap(OnScreen(entries[chosen].Transform));
            if (chosen == 1) Assert.Equal(Say("SwitchingLine6"), Floating);
            // The answer to the panel's own question. It must not open the list again, which was
            // closed by the choice.
            Receive(lines);
            Assert.False(Shows(Lines + "/List"));
        }
        Tap(Lines);
        Receive(new GS2U_GetMapLineInfoRet { m_line_list = [new() { m_line = 1 }, new() { m_line = 2 }] });
        Assert.True(Shows(Lines + "/List"));
        // The open list takes the back key before anything else does.
        Assert.True(UIManager.Instance.OnEscKeyDown());
        Assert.False(Shows(Lines + "/List"));
        Assert.Equal(2, Assert.Single(Requests<U2GS_ChangeMapLine>()).m_line);
        Receive(new GS2U_ChangeMapLineRet { m_err_code = 1 });
        ExpectError("换线失败：1");
        Pass(0.3);
        Assert.Contains("code 1", Floating);
        // The response may arrive after the panel has closed.
        UIManager.Instance.CloseAllScene(true);
        // Passes if nothing is thrown: the answer finds no panel to fill.
        Receive(new GS2U_GetMapLineInfoRet { m_line_list = [new() { m_line = 1 }, new() { m_line = 2 }] });
    }
}
