/*
 * Plays out dungeon and battle maps on a headless client and reads the resulting panels as text,
 * colours and slider values. Each test enters a map of some kind, with options such as MapAi1_Type
 * or MapStage that choose the aim of the fight. It then feeds in server messages or calls the
 * managers directly, lets game time run with Pass, and checks what is on screen. The options have
 * to be given on entry, and time usually has to pass before a check, since several panels change
 * only as the clock runs. BattleManager holds the star and stage state that the panels show.
 */
using Common;
using MapElement;
using Mirad.Engine;
using Mirad.Maths;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class DungeonPanelTests : ActivityTest
{
    /// <summary>
    /// Two different nodes are called startPanel: the one under Info is seen while the details are
    /// collapsed, the one under Pages is the star tab inside the details. Mixing up the prefixes
    /// would turn a check into its opposite.
    /// </summary>
    private const string Info = "MainLineInfoAndStarPanel/panel/", Pages = Info + "DetailPanel/Panel/", Aim = Pages + "battlePanel";

    /// <summary>
    /// Sets the remaining health through the server's message, not the amount lost: with 1000
    /// points of life, 379 leaves a character at 37%.
    /// </summary>
    private static void Hurt(Character character, ulong health) => Receive(new GS2U_ObjectHP { m_code = character.code, m_value = health });

    [Theory]
    [InlineData(EMapAI.NormalMain, "BattleDamagePanel MainLineInfoAndStarPanel")]
    [InlineData(EMapAI.Arena3v3, "BattleGuidePanel FightPanel FightResultPanel KillNumPanel KillTotalPanel PointProcessPanel ProtectFriendPanel")]
    [InlineData(EMapAI.YanMoBoss, "ActiveOpenTime WorldBossBattlePanel WorldBossRankList WorldBossRankPanel")]
    [InlineData(EMapAI.Expedition, "KillNumPanel KillPlayerPanel KillTotalPanel MagnifierPanel TheOmenRankPanel")]
    [InlineData(EMapAI.TripleHouse, "BanquetPanel")]
    [InlineData(EMapAI.MainCity, "")]
    public void A_map_has_the_panels_of_its_kind(EMapAI kind, string expected)
    {
        // These four are taken out of the result so that the expected strings list just what
        // depends on the map kind. Except works on sets, so a panel that was open twice would be
        // listed once.
        string[] everywhere = ["BossTalkPanel", "BossTransferProcess", "MarryNoticePanel", "SuperBarragePanel"];
        Enter(kind);
        var open = EngineObject.FindAllOfType<ActivityPanel>().Select(panel => panel.Name).Except(everywhere);
        // The order in which objects are found is no part of the test; ordinal sorting gives a
        // string that doesn't depend on it or on the culture.
        Assert.Equal(expected, string.Join(' ', open.Order(StringComparer.Ordinal)));
    }

    [Fact]
    public void A_star_is_lost_with_its_condition_and_the_panel_collapses_once()
    {
        Enter(EMapAI.NormalMain, "OnClient=1");
        var star = At(Pages + "startPanel/GradeInfo/m_grid/Second").Get<Text>()!;
        // The colour is taken before the condition fails, so the test needs no knowledge of the
        // actual colours.
        var lit = star.Color;
        Assert.StartsWith("The Sunken Ring | Win the fight | Health 100%, 50% for a star", Line(Info + "DetailPanel"));
        // 400 of 1000 points is 40%, below the 50% that the star demands. The star is evaluated
        // again by the explicit UpdateStarCondition call that follows.
        Me.SetBattleHP(400, HPUpdateType.Normal);
        BattleManager.Instance.UpdateStarCondition(EStarType.HP, 0);
        Assert.Equal("Health 40%, 50% for a star", star.Value);
        Assert.NotEqual(lit, star.Color);

        // The screen is cleared for longer than the details normally stay open. Time spent hidden
        // must not count, so the details are still expanded when the screen is given back and
        // collapse 4.5 s later.
        UIManager.Instance.ClearScreen(Holder.Dialogue, 20);
        Pass(5);
        UIManager.Instance.GiveScreenBack(Holder.Dialogue);
        Assert.False(Shows(Info + "startPanel"));
        Pass(4.5);
        Assert.StartsWith("0 s left, ", BattleManager.Instance.GetStarText(1)); // This map has no time limit.
        Assert.True(Shows(Info + "startPanel"));
        Tap(Info + "openButton");
        // Ten seconds is well beyond the first delay, so details that the player has opened by
        // hand would have collapsed again by now if that happened more than once.
        Pass(10);
        Assert.False(Shows(Info + "startPanel"));
        Assert.Equal(0, ((RectTransform)At(Info + "DetailPanel")).AnchoredPosition.x);
    }

    [Theory]
    [InlineData(31)]
    [InlineData(33)]   // a boss
    public void A_sparring_match_shows_only_its_own_opponent(int kind)
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=1");
        var (opponent, other) = (Beast(1, kind), Beast(2, kind));
        // 30 is the percentage to reach and shows up as the first number in 30%/37%. The second
        // beast is of the same kind and gets a lower health, 10%, which would appear here if the
        // panel matched by kind and not by character.
        Manager.StartCompared(opponent, 30);
        Hurt(opponent, 379);
        Hurt(other, 100);
        Pass(5);
        Assert.EndsWith("30%/37%", Line(Aim));
        Tap(Info + "DetailPanel/ToggleGroup/ToggleStar");
        Assert.True(Shows(Pages + "startPanel"));
    }

    [Fact]
    public void The_bar_of_a_fleeing_boss_shows_its_progress_along_the_route()
    {
        // The escape has two legs, StartPoint1 to Stand and Behind to End, and one stop between
        // them. Each leg fills half of the bar, whatever its length: 8 units for the first, 10 for
        // the second.
        Ways("field", ("StartPoint1", 2, 2), ("Stand", 10, 2), ("Behind", 10, 4), ("End", 10, 14));
        var ways = $"{PathUtils.STREAMINGASSETS_PATH}/MapInfo/field_";
        // The monsters' way points are read from a file of their own, so the same points are
        // supplied under both names before the map is entered.
        File.Copy(ways + "wayPoint.bytes", ways + "monsterWayPoint.bytes");
        Map("field", Element("AITrigger", 1, 0, 0, """<m_characterID type="Atom" valueType="System.Int32" value="1"/>"""));
        Enter(EMapAI.NormalMain, "MapAi1_Type=2");
        ((AITrigger)Scene.FindSceneObject(1)!).m_data.Add(new() { type = EAITriggerType.WayPointInBattle, active = "1" });
        var boss = Beast(1, 33, 2, 2);
        var bar = At(Aim + "/EscapePanel/Panel/Background/Slider").Get<Slider>()!;

        Manager.StartEscape(boss);
        Assert.Single(Rows(Aim + "/EscapePanel/Panel/PointGrid"));
        // The boss stands at the very start, where its progress is zero, yet the bar keeps a small
        // visible rest of 0.05.
        Assert.Equal(0.05f, bar.Value);
        // x = 6 is halfway from 2 to 10 on the first leg, and half of the first half is 0.25.
        Assert.Equal(0.25f, BarWithBossAt(6, 2), 2);

        Manager.StartCounterAttack(2);
        Assert.Contains("Fighting back", Texts(Aim));
        // While the boss fights back its movement does not count: it has gone to the start of the
        // second leg, but the bar stays at 0.25.
        Assert.Equal(0.25f, BarWithBossAt(10, 4), 2);
        Manager.StartEscape(boss);
        // z = 9 is halfway from 4 to 14 on the second leg: 0.5 for the finished leg plus 0.25.
        Assert.Equal(0.75f, BarWithBossAt(10, 9), 2);

        // More escapes than the route has legs.
        Manager.StartEscape(boss);
        Manager.EscapeSuccess();
        Assert.Contains("Escaped", Texts(Aim));

        // Moves the boss and lets a moment pass before reading, because the slider follows the
        // position with the running clock and not within SetPosition.
        float BarWithBossAt(float x, float z)
        {
            boss.SetPosition(new Vector3(x, 0, z), true);
            Pass(0.1);
            return bar.Value;
        }
    }

    [Fact]
    public void Kills_reported_before_the_panel_exists_are_counted()
    {
        // The list has a repeated monster, 31, and one without a table entry, 404. The panel is
        // expected to keep the first count for 31, which is 10, and to leave out 404.
        Enter(EMapAI.NormalMain, "MapAi1_Type=3", "Success=7", "SuccessParam=31 10; 33 1; 31 4; 404 1");
        // Taking the manager down and up again opens a gap in which the message arrives before
        // there is a panel. The kills have to be kept until the panel is built, within the 4 s
        // that follow.
        Manager.Uninitialize();
        Step();
        Manager.Initialize();
        // Monster 32 is no target of this map, so its nine kills must not appear anywhere.
        Receive(new GS2U_DungeonMonsterKilledInfo { m_info = [new() { m_monster_id = 33, m_num = 1 }, new() { m_monster_id = 32, m_num = 9 }] });
        Pass(4);
        Assert.Equal("Grey wolf | 0/10 | Old Ashmane | 1/1", Line(Aim));
        // Red marks a target that is still open, green one that is complete.
        Assert.Equal([Color.Red, Color.Green], Rows(Aim + "/BoomPanel/HeadGroup").Select(head => head.At<Text>("Name/Num").Color));
    }

    [Fact]
    public void A_race_for_kills_names_the_rival_and_has_the_stars_on_its_other_tab()
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=4", "FriendId=31", "Friend2Id=32");
        // The two numbers are easily swapped: m_num_f belongs to the rival and m_num_p to the
        // player. The rival's name comes from Friend2Id, as 32 is the Tusker and 31 the Grey wolf.
        Receive(new GS2U_DungeonKillInfo { m_num_f = 3, m_num_p = 5 });
        Assert.Equal("Who kills more? | You: 5 | Tusker: 3", Line(Aim));
        Tap(Info + "DetailPanel/ToggleGroup/ToggleStar");
        Assert.False(Shows(Aim));
        Assert.True(Shows(Pages + "startPanel"));
    }

    [Fact]
    public void Living_enemies_are_counted_and_a_hit_on_a_protected_monster_is_announced()
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=5", "MonsterMax=20", "FriendId=32");
        // The friend is in the player's camp, so three beasts make two enemies.
        var (wolf, other, friend) = (Beast(1, 31), Beast(2, 31), Beast(3, 32, camp: Blue));
        Assert.Equal("Enemies: 2/20", Texts(Aim)[0]);
        Kill(wolf);
        Assert.Equal("Enemies: 1/20", Texts(Aim)[0]);
        // An enemy that leaves view without dying also reduces the count, though it takes a
        // moment, unlike a kill.
        Receive(new GS2U_ActorDisapearList { m_info_list = [other.code] });
        Pass(0.2);
        Assert.Equal("Enemies: 0/20", Texts(Aim)[0]);
        Assert.Equal("Tusker", Line("ProtectFriendPanel"));

        // A notice can still be on screen at the next sample; the set keeps it once.
        HashSet<string> cries = [];
        foreach (var health in (ulong[])[600, 500, 300, 95])
        {
            Hurt(friend, health);
            Pass(0.5);
            cries.UnionWith(Notices);
        }
        // Only 500 and 95 of the four values give a cry. 600 is above half, 300 lies between the
        // two thresholds, and 95 of 1000 is cut to 9%.
        Assert.Equal(["Tusker is down to 50% health!", "Tusker is down to 9% health!"], cries);
        Kill(friend);
        Pass(1);
        Assert.Contains("Tusker has fallen.", Notices);
    }

    [Fact]
    public void A_protected_monster_that_comes_into_view_wounded_is_shown_so()
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=5", "FriendId=32");
        // No hit is reported here: the health comes with the appearance itself, so the slider has
        // to be filled from it when the row is made.
        Beast(3, 32, camp: Blue, health: 300);
        Assert.Equal(0.3f, Assert.Single(Rows("ProtectFriendPanel/Panel/HeadGroup")).At<Slider>("Hp").Value, 2);
    }

    [Fact]
    public void A_dead_player_can_spectate_a_living_team_member()
    {
        Enter(EMapAI.Team);
        // With just an opponent around there is nobody to watch, so the death brings no question.
        Stranger(21, "Foe", Yellow);
        Manager.LocalPlayerDead();
        Assert.False(Shows("FriendViewPanel/Panel/MessageBox"));

        var mate = Stranger(22, "Annika", Blue);
        Kill(Me);
        Tap("FriendViewPanel/Panel/MessageBox/Panel/SureOrCancel/SureBtn");
        Assert.False(Shows("FriendViewPanel/Panel/MessageBox"));
        Assert.Equal(mate.code, CameraManager.Instance.GetCameraTarget());
        var other = Stranger(23, "Berta", Blue);
        // When the watched member dies, the camera has to pass on to the next living one without
        // asking again.
        Kill(mate);
        Pass(1);
        Assert.Equal(other.code, CameraManager.Instance.GetCameraTarget());
        // The server reports the same death again when it refuses a revival.
        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code, m_result = 1 });
        Pass(0.5);
        Assert.False(Shows("FriendViewPanel/Panel/MessageBox"));
        Me.OnRevive();
        Assert.Equal(Me.code, CameraManager.Instance.GetCameraTarget());
    }

    [Fact]
    public void A_stage_counts_down_and_announces_the_next_difficulty()
    {
        Enter(EMapAI.Sprite, "MapStage=1 2");
        Assert.False(Shows("BattleStagePanel/panel"));
        // The panel stays hidden until a stage is set. The pattern accepts 34 or 35 s because the
        // second may or may not have turned.
        BattleManager.Instance.CurMapStage = 1;
        Pass(1.5);
        Assert.Matches(@"^Easy \| 3[45] s left to reach Hard$", Line("BattleStagePanel"));

        // The passed stage is entered before the current one changes, so that the change is seen
        // as a success and announces the higher difficulty.
        BattleManager.Instance.SuccessStageList = [1];
        BattleManager.Instance.CurMapStage = 2;
        Assert.Equal("Hard | Hold out | The difficulty rises: Hard", Line("BattleStagePanel"));
        BattleManager.Instance.FailStageList = [2];
        Assert.Contains("Too slow", Texts("BattleStagePanel"));
    }

    [Theory]
    [InlineData(0, "Grey wolf | 30 s for waves 1 to 5: Silver")]
    [InlineData(1, "Tusker | 30 s for waves 6 to 9: Gold")]
    [InlineData(2, "Old Ashmane | There is no higher grade to reach.")]
    public void A_sea_fight_shows_the_boss_and_the_waves_of_its_grade(int passed, string expected)
    {
        Enter(EMapAI.SeaFight, "MapStage=21 22 23");
        LuaScriptManager.GetInstance().SetLuaServerTime(Day);
        // Stages 21 up to the one before the current count as passed. With two passed the list is
        // 21 and 22, the current stage is 23, and nothing follows it on the map.
        BattleManager.Instance.SuccessStageList = [.. Enumerable.Range(21, passed).Select(stage => (uint)stage)];
        BattleManager.Instance.CurMapStage = (uint)(21 + passed);
        Assert.StartsWith(expected, Line("BattleStagePanel"));
    }

    /// <summary>
    /// Percentages and stars are rounded down: 7999 of 10000 is 79% and three stars, not four. At
    /// 120% the stars stop at five. Damage is cut to whole units of W, so 25678 gives 2W while 9999
    /// is written out.
    /// </summary>
    [Theory]
    [InlineData(7999, 25678, "Very good | Damage 2W (79%)", 3)]
    [InlineData(1500, 9999, "Keep going | Damage 9999 (15%)", 0)]
    [InlineData(12000, 10000, "Masterly | Damage 1W (120%)", 5)]
    public void A_trial_has_a_star_for_each_fifth_of_its_score(uint score, int damage, string expected, int stars)
    {
        Enter(EMapAI.NormalMain);
        var panel = UIManager.Instance.OpenScene<UnchartedTrialBattleUI>("UnchartedTrialBattleUI")!;
        panel.RefreshSchedule(score, 10000);
        panel.ComputeDamage(damage);
        Pass(2.2);
        Assert.Equal(expected, Line(panel.Name));
        // The stars stay in the grid in either state and differ by their sprite, so the lit ones
        // are found by comparing it.
        var lit = SpriteLoader.CreateSprite("UI/Atlas/UniversalTextures/MJZL_TU02", false);
        Assert.Equal(stars, Rows(panel.Name + "/Prompt/Group/statisticsHurt/grid").Count(star => star.Get<Image>()!.Sprite == lit));
    }


    [Fact]
    public void The_stars_alone_update_with_their_conditions_if_requested()
    {
        Enter(EMapAI.NormalMain, "OnClient=1");
        var panel = UIManager.Instance.OpenScene<BattleStarInfo>("BattleStarInfo")!;
        Pass(0.1);
        // A lost star is white here, so a star counts as lit when it has another colour.
        bool[] Lit() => [.. Rows("BattleStarInfo/BattleStarInfo/GradeInfo/m_grid").Select(star => star.Get<Text>()!.Color != Color.White)];
        Assert.Equal([false, true, false], Lit());
        Me.SetBattleHP(400, HPUpdateType.Normal);
        BattleManager.Instance.UpdateStarCondition(EStarType.HP, 0);
        // This panel is opened by the test on its own; the new state is fetched by this call,
        // after the condition has been evaluated.
        panel.UpdateData();
        Assert.Equal([false, false, false], Lit());
        Assert.StartsWith("Win the fight | Health 40%, 50% for a star", Line("BattleStarInfo"));
    }
}
