/*
 * Checks the panels of player fights: kill streaks and announcements, the ring with its gates,
 * areas, reports and result, and the portraits of both sides. Most scenarios enter a map, feed in
 * server messages, let time pass and read the panels. The order of messages matters, since a score
 * or an area may arrive before the fight starts and must appear later, and a result may arrive
 * while a report is opening or closing. The player belongs to Blue unless a test changes the camp,
 * which decides what is shown as own side and as enemy. Handlers put on the blocker signal are
 * taken off again right after the messages they observe.
 */
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class ContestPanelTests : ActivityTest
{
    private const string Result = "FightResultPanel/Panel", Heads = "PVPPanel/Panel/CenterTop/";

    /// <summary>
    /// The enemy camp comes first and the own camp second, so a panel has to sort by camp and not
    /// by position. Group 99 belongs to neither side, and its player must not appear. Fields left
    /// out count as 0, such as Ilka's kills.
    /// </summary>
    private static List<CroFightRingGroup> Camps() =>
    [
        new() { m_groupID = (byte)Yellow, m_score = 700,
            m_playerList = [new() { m_playerID = 5, m_name = "Foe", m_level = 9, m_office = 2, m_killNum = 3 }] },
        new() { m_groupID = (byte)Blue, m_score = 1000, m_playerList = [new() { m_playerID = Me.code, m_name = "Ilka", m_level = 5, m_office = 1 }] },
        new() { m_groupID = 99, m_playerList = [new() { m_name = "Stray" }] },
    ];

    /// <summary>
    /// A single kill is no streak and shows nothing, 40 and 105 keep their zeros, and 1234 is cut
    /// to 999.
    /// </summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(7, "7")]
    [InlineData(40, "40")]
    [InlineData(105, "105")]
    [InlineData(1234, "999")]
    public void A_streak_shows_its_digits_for_a_while(uint kills, string digits)
    {
        Enter(EMapAI.BattleField);
        Receive(new GS2U_BattlefieldKeepKill { m_num = kills });
        Receive(new GS2U_MapKillNum { m_killNum = 1 });
        Pass(1);
        Assert.Equal(digits, string.Concat(Texts("KillNumPanel/Panel/Combo_Num")));
        // Four seconds after the message the streak is gone, while the total from the other
        // message stays.
        Pass(3);
        Assert.Empty(Texts("KillNumPanel"));
        Assert.Equal("1 | Kills", Line("KillTotalPanel"));
    }

    [Fact]
    public void Kills_are_announced_in_order()
    {
        Enter(EMapAI.BattleField);
        foreach (var name in (string[])["A", "B", "C"]) Manager.KillEnemy(name);
        // The samples are taken at 0.7, 2.2, 3.7 and 5.2 s. Each of the three names fills its own
        // 1.5 s, and the last sample finds the panel empty.
        Pass(0.7);
        foreach (var expected in (string[])["You have slain A", "You have slain B", "You have slain C", ""])
        {
            Assert.Equal(expected, Line("KillPlayerPanel"));
            Pass(1.5);
        }
    }

    [Fact]
    public void The_ring_counts_down_then_shows_the_score_and_opens_its_gates()
    {
        Map("field", Element("DynamicBlocker", 120, 15, 15));
        Enter(EMapAI.Arena3v3);
        List<int> opened = [];
        GameSigDef.BlockerChange note = (id, open) => opened.Add((int)id);
        // Moving the player to Yellow turns Blue into the enemy, so both the order and the labels
        // of the score below depend on this line.
        Me.SetBaseProp(CharacterBaseAttribute.Camp, Yellow);
        Receive(new GS2U_CroFightRingMapState { m_state = (byte)EFightState.Ready, m_time = Now + 20 });
        Receive(new GS2U_CroFightRingScore
        {
            m_infoList = [new() { m_groupID = (byte)Blue, m_score = 1200, m_killNum = 7 },
            new() { m_groupID = 99, m_score = 5 }]
        });
        Pass(1);
        Assert.Matches("The gates open in (19|20) s", Assert.Single(Notices));
        // The score has already arrived, but it must wait for the fight to begin.
        Assert.Empty(Texts("FightPanel"));

        // The handler is attached only around this one message, so opened holds just the gates
        // that the change to Fight moves.
        GameSig.Dymic.slot_OnBlockChange += note;
        Receive(new GS2U_CroFightRingMapState { m_state = (byte)EFightState.Fight, m_time = Now + 200 });
        GameSig.Dymic.slot_OnBlockChange -= note;
        Pass(2);
        Assert.Equal([120], opened);
        Assert.Empty(Notices);
        // Blue's 1200 is shown uncut above the goal of 1000. Yellow had no entry and reads 0, and
        // group 99 is left out. Of the 200 s about two have gone, which leaves 03:18 or 03:19.
        Assert.Matches(@"^Enemy \| Kills: 7 \| Blue \| 1200/1000 \| Your side \| Kills: 0 \| Yellow \| 0/1000 \| 03:1[89]", Line("FightPanel"));
        Tap("FightPanel/Panel/Score");
        Assert.Single(Requests<U2GS_GetCroFightRingReport>());
    }

    /// <summary>
    /// Blue lights 101 to 108 and Yellow 109 to 116, eight for a full 1000. Yellow with 375 gets 8
    /// * 0.375 = 3 lights, 109 to 111. Progress above 1000 counts as full, and 0 lights none.
    /// </summary>
    [Theory]
    [InlineData(Yellow, 375, "109 110 111")]
    [InlineData(Blue, 1000, "101 102 103 104 105 106 107 108")]
    [InlineData(Blue, 5000, "101 102 103 104 105 106 107 108")]
    [InlineData(Blue, 0, "")]
    public void The_lights_of_an_area_show_its_capture_progress(uint taker, uint progress, string lights)
    {
        Map("field", string.Concat(Enumerable.Range(101, 16).Select(id => Element("DynamicBlocker", id, 18, 18))));
        Enter(EMapAI.Arena3v3);
        Manager.Uninitialize();
        Manager.Initialize();
        // The player arrives in the area before its panel exists and the server has said anything of it.
        Manager.ShowPointProcess(1);
        Pass(5);
        SortedSet<int> lit = [];
        // The lights of an area are its blockers.
        GameSigDef.BlockerChange note = (id, free) => _ = free ? lit.Remove((int)id) : lit.Add((int)id);
        GameSig.Dymic.slot_OnBlockChange += note;
        // Yellow starts at 900, so the second message also has to put out lights: the surplus ones
        // of Yellow, or its whole row when Blue takes over.
        Receive(new GS2U_CroFightRingArea
        {
            m_infoList = [new() { m_dataID = 1, m_groupID = (byte)Yellow, m_progressGroupID = (byte)Yellow,
            m_progress = 900 }]
        });
        Receive(new GS2U_CroFightRingArea
        {
            m_infoList = [new() { m_dataID = 1, m_groupID = (byte)Yellow, m_progressGroupID = (byte)taker,
            m_progress = progress }]
        });
        GameSig.Dymic.slot_OnBlockChange -= note;
        Assert.Equal(lights, string.Join(' ', lit));
        Assert.Equal(Math.Min(progress / 1000f, 1), At("PointProcessPanel/Panel/Panel/Process/Image").Get<Image>()!.FillAmount);
        Assert.Equal("Peak", Line("PointProcessPanel"));
    }

    [Fact]
    public void A_tap_on_an_area_walks_there()
    {
        const string Areas = "BattleGuidePanel/Panel/Fight/panel/ObjectGroup";
        Enter(EMapAI.Arena3v3);
        Receive(new GS2U_CroFightRingArea { m_infoList = [new() { m_dataID = 1, m_groupID = (byte)Blue }, new() { m_dataID = 2 }] });
        // The areas are known by now, but the guide stays empty until the fight starts.
        Assert.Empty(Texts("BattleGuidePanel"));
        Receive(new GS2U_CroFightRingMapState { m_state = (byte)EFightState.Fight, m_time = Now + 200 });
        // Area 1 belongs to Blue, the player's own camp. Area 2 has no group and therefore reads
        // as free.
        Assert.Equal("Peak | <color=#8CE88A>Ours</color> | Well | Free", Line(Areas));
        // The high speed lets the walk end within the 4 s below.
        Me.Speed = 500;
        Tap(Rows(Areas)[1].At("Object"));
        Pass(4);
        Assert.InRange(Vector2.Distance(Me.position2d, new Vector2(10, 5)), 0, 0.6f);
    }

    /// <summary>
    /// A report shows both camps and the best player but no verdict, and closing it must not ask to
    /// leave the map.
    /// </summary>
    [Fact]
    public void The_fight_continues_after_a_report_is_closed()
    {
        Enter(EMapAI.Arena3v3);
        Receive(new GS2U_GetCroFightRingReportRet { m_mvpPlayerID = 5, m_groupList = Camps() });
        Pass(0.5);
        Assert.Equal("Lv 5 | Ilka | Bronze | 0 | 0", Line(Result + "/Panel/Left/Group"));
        Assert.Equal("Lv 9 | Foe | Silver | 3 | 0", Line(Result + "/Panel/Right/Group"));
        Assert.Empty(Texts(Result + "/Panel/resultText"));
        Assert.True(Rows(Result + "/Panel/Right/Group")[0].At("SetPlayerHead_Prefabs/mvp").IsShown());
        Tap(Result + "/Panel/Close");
        Pass(0.2);
        Assert.False(Shows(Result));
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
    }

    /// <summary>
    /// The verdict comes from comparing the winning group with the player's camp. The result
    /// arrives 0.1 s after the report and has to replace its content, then leave by itself even if
    /// the portraits cannot be drawn.
    /// </summary>
    [Theory]
    [InlineData(Blue, "Victory", false)]
    [InlineData(Yellow, "Defeat", false)]
    [InlineData(Yellow, "Defeat", true)]
    public void The_result_leaves_the_ring_automatically_even_while_a_report_opens(uint winner, string verdict, bool isWithoutPortraits)
    {
        Enter(EMapAI.Arena3v3);
        if (isWithoutPortraits) Script("HeadManager = { CreateHead = function() error 'no portrait' end }");
        Receive(new GS2U_GetCroFightRingReportRet { m_groupList = Camps() });
        Pass(0.1);
        Receive(new GS2U_CroFightRingSettle { m_winGroupID = (byte)winner, m_score = 25, m_groupList = Camps() });
        Pass(0.5);
        Assert.Equal(verdict, Line(Result + "/Panel/resultText"));
        // A second row here would mean that the report's players were kept when the result came.
        Assert.Single(Rows(Result + "/Panel/Left/Group"));
        Pass(6);
        Assert.Equal(0u, Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
        Assert.Equal("settled", Calls);
        // Report and result each draw Ilka and Foe, so the failing script is called 2 * 2 = 4
        // times. RemoveAll counts these expected errors and takes them out of the list.
        Assert.Equal(isWithoutPortraits ? 4 : 0, Errors.RemoveAll(error => error.Contains("no portrait")));
    }

    [Fact]
    public void The_result_of_the_ring_stays_open_while_a_report_closes()
    {
        Enter(EMapAI.Arena3v3);
        Receive(new GS2U_GetCroFightRingReportRet { m_groupList = Camps() });
        Pass(1);
        // The back key starts to close the report just before the result comes. The end of that
        // closing must neither hide the result nor leave the ring early.
        Assert.True(UIManager.Instance.OnEscKeyDown());
        Receive(new GS2U_CroFightRingSettle { m_winGroupID = (byte)Blue, m_score = 25, m_groupList = Camps() });
        Pass(1);
        Assert.True(Shows(Result));
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
    }

    [Fact]
    public void Fighters_are_listed_by_side_with_their_health()
    {
        Enter(EMapAI.plunder);
        Stranger(21, "Annika", Blue);
        var foe = Stranger(22, "Foe", Yellow);
        Receive(new GS2U_ObjectHP { m_code = foe.code, m_value = 999 });
        Pass(0.2);
        Assert.Equal(["Ilka", "Annika"], Rows(Heads + "FriendGrid").Select(head => head.At<Text>("Name").Value));
        // 999 of 1000 health gives 99%, since the share is rounded down and only full health reads
        // 100%.
        Assert.EndsWith("Foe | Power | 777 | 99%", Line(Heads + "EnemyGrid"));
        Stranger(23, "Bran", Yellow, health: 250);
        Assert.EndsWith("Bran | Power | 777 | 25%", Line(Heads + "EnemyGrid"));
    }

    /// <summary>
    /// Foe is in Blue like the player, so the camp cannot decide the side here. Moving StartPoint1
    /// from 2.8 to 3.5 is enough to swap the two grids.
    /// </summary>
    [Theory]
    [InlineData(2.8f, "FriendGrid", "EnemyGrid")]
    [InlineData(3.5f, "EnemyGrid", "FriendGrid")]
    public void In_a_duel_each_portrait_is_on_the_side_where_its_player_starts(float start, string own, string other)
    {
        Ways("field", ("StartPoint1", start, 2), ("WayPoint1", 12, 2));
        Enter(EMapAI.Arena1v1);
        Stranger(22, "Foe", Blue);
        Receive(new GS2U_ActorDisapearList { m_info_list = [CharacterUtils.GenerateCode(22, ObjectType.Player)] });
        Pass(0.2);
        Stranger(22, "Foe", Blue);
        Assert.EndsWith("Ilka | Bronze | 100%", Line(Heads + own));
        Assert.EndsWith("Foe | Silver | 100%", Line(Heads + other));
        // Foe left and came back, and must still have one portrait, not two.
        Assert.Single(Rows(Heads + other));
    }

    /// <summary>
    /// A monster that is loaded while the panel is open gets no portrait. The panel is closed and
    /// opened again so that it finds the wolf at its start.
    /// </summary>
    [Fact]
    public void A_rival_monster_that_is_present_at_the_start_has_its_icon_as_portrait()
    {
        Enter(EMapAI.plunder);
        var code = CharacterUtils.GenerateCode(1, ObjectType.Monster);
        var wolf = Scene.LoadMirrorMonster(new() { m_id = code, m_dataId = 31, m_x = 6, m_z = 6, m_hp = 1000, m_maxHP = 1000, m_camp = Yellow })!;
        Pass(0.2);
        Assert.Empty(Rows(Heads + "EnemyGrid"));
        UIManager.Instance.CloseScene(Panel<PVPBattlePanel>("PVPPanel"), false);
        Pass(0.2);
        // The health update goes straight to the new panel, with no time passing in between, so
        // the portrait must already exist: 250 of 1000 is 25%.
        UIManager.Instance.OpenScene<PVPBattlePanel>("PVPPanel")!.CharacterHpUpdate(wolf, 250);

        var icon = Assert.Single(Rows(Heads + "EnemyGrid")).At<RawImage>("headIcon/RawImage");
        Assert.Equal((true, "31"), (icon.IsActiveAndEnabled, Path.GetFileName(icon.Picture?.Name)));
        Assert.EndsWith("Grey wolf | Power | 0 | 25%", Line(Heads + "EnemyGrid"));
    }

    [Fact]
    public void The_scripts_draw_the_portraits_of_a_duel()
    {
        // The stub logs its arguments and adds a named copy of the picture, but it does not apply
        // the scale itself.
        Script("""
            PlayerInfo.headID = 12
            HeadManager = { CreateHead = function(parent, head, career, _, scale)
              calls = calls .. ("%d %d %.2f "):format(head, career, scale)
              LuaCallCS.Instantiate(parent, parent:Find("RawImage")).Name = "HeadItem(Clone)"
            end }
            """);
        Enter(EMapAI.plunder);
        Stranger(22, "Foe", Yellow);
        // The player's head number comes from PlayerInfo, while the stranger's is 0.
        Assert.Equal("12 1 0.94 0 1 0.94", Calls);
        var holder = Rows(Heads + "EnemyGrid")[0].At("headIcon");
        // The plain picture has to be hidden once the scripts have added their own item, or both
        // would overlap.
        Assert.Equal((false, 0.94f), (holder.At("RawImage").IsShown(), holder.At("HeadItem(Clone)").LocalScale.x));
    }

    /// <summary>
    /// The wait ends between 2 and 4.2 s after the start, without a message from the server.
    /// </summary>
    [Fact]
    public void The_arena_blocks_combat_for_its_first_seconds()
    {
        Enter(EMapAI.Athletics);
        Pass(2);
        Assert.True(Scene.IsCombatWait);
        Pass(2.2);
        Assert.False(Scene.IsCombatWait);
    }
}
