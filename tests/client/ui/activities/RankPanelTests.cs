/*
 * Checks the damage tables and rankings of several maps: the client's own damage list, the world
 * boss rankings, the area ranking with its drop owner, and the ranks of the wilds. Data comes in
 * two ways: tests change the client's damage records and report the change, or answer the panels'
 * requests with server messages. Request and response are separate steps, so a test can lose,
 * delay or mix them. The panels are read as one line of text, where order, shortened names and
 * shortened numbers all matter.
 */
using Mirad.Engine;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

public sealed class RankPanelTests : ActivityTest
{
    /// <summary>
    /// The small and the large ranking of the world boss share one server message, which is why
    /// several tests check both places.
    /// </summary>
    private const string Small = "WorldBossRankList/Panel/HurtSort/", Large = "WorldBossRankPanel/Panel", Wild = "WildMapRankPanel/Panel/Panel/";

    /// <summary>
    /// The record has to be set up before it can be fetched. Callers change the returned object
    /// directly and the tables show these changes, so it is shared with the manager.
    /// </summary>
    private static DamageSaveInfo Record(Character character)
    {
        BattleManager.Instance.InitDamageInfo(character.code);
        return BattleManager.Instance.GetDamageInfo(character.code);
    }

    /// <summary>
    /// Ranks follow from the order of the names, starting at 1. The player's own rank is left
    /// unset, which the large ranking shows as None.
    /// </summary>
    private static GS2U_WorldBossRankList Ranking(params string[] names) => new()
    {
        m_myDamage = 9999,
        m_rankList = [.. names.Select((name, i) => new WorldBossRankInfo { m_rank = (ushort)(i + 1), m_playerName = name, m_damage = 123456,
            m_battleValue = 7 })],
    };

    [Fact]
    public void Damage_is_updated_at_once_and_sorted_once_a_second()
    {
        const string Grid = "BattleDamagePanel/Panel/DamagePanel/Mask/ScrollRect/Grid";
        Enter(EMapAI.NormalMain, "OnClient=1");
        var (mine, other) = (Record(Me), Record(Stranger(21, "Annika", Blue)));
        (mine.Hurt, other.Hurt, other.Bruise) = (100000, 5, 7);
        Tap("BattleDamagePanel/Open");
        Assert.Equal("Ilka | 100000 | 0 | 0 | 0 | Annik... | 5 | 0 | 7 | 0", Line(Grid));
        // Red marks the best value of a column. The columns that hold nothing but zeros have no
        // best, so just two cells are red.
        var red = At(Grid).GetAllInChildren<Text>().Where(cell => cell.Color.r > 0.7f && cell.Color.g < 0.2f);
        Assert.Equal(["100000", "7"], red.Select(cell => cell.Value));

        // This first report uses up the sorting for the current second. The next one, right after
        // it, changes the number in its row but leaves the order as it was.
        Manager.UpdateBattleDamage(other.m_code);
        other.Hurt = 123456;
        Manager.UpdateBattleDamage(other.m_code);
        Assert.StartsWith("Ilka | 100000 | 0 | 0 | 0 | Annik... | 120k", Line(Grid));
        // After more than a second the same report may sort again, and 123456 moves above 100000.
        Pass(1.1);
        Manager.UpdateBattleDamage(other.m_code);
        Assert.StartsWith("Annik... | 120k", Line(Grid));
        Tap("BattleDamagePanel/Panel/DamagePanel/Close");
        Assert.False(Shows(Grid));
    }

    [Fact]
    public void The_back_key_closes_the_damage()
    {
        Enter(EMapAI.NormalMain, "OnClient=1");
        Tap("BattleDamagePanel/Open");
        // The return value says whether the key was used. The second press, made after the panel
        // has closed, finds nothing to close and gives false.
        Assert.True(UIManager.Instance.OnEscKeyDown());
        Pass(0.5);
        Assert.Equal((false, false), (Shows("BattleDamagePanel/Panel"), UIManager.Instance.OnEscKeyDown()));
    }

    [Fact]
    public void The_back_key_closes_the_rewards_before_the_ranks_of_the_wilds()
    {
        Enter(EMapAI.WildMap);
        UIManager.Instance.OpenScene<WildMapRankPanel>("WildMapRankPanel", 0, 130)!.ShowRankPanel();
        Pass(0.4);
        Tap(Wild + "Reward");
        // The first press takes the preview in front and the ranks stay; the second one closes the
        // ranks. Half a second lets each panel finish closing.
        foreach (var ranksStay in (bool[])[true, false])
        {
            Assert.True(UIManager.Instance.OnEscKeyDown());
            Pass(0.5);
            Assert.Equal((false, ranksStay), (Shows(Wild + "RewardPreview/Panel"), Shows(Wild + "Close")));
        }
    }

    [Fact]
    public void The_scroll_shows_the_current_damage_each_time_it_opens()
    {
        const string Scroll = "ResultDamagePanel/Panel/Panel/";
        Enter(EMapAI.NormalMain);
        Manager.ShowResultDamage();
        // The second round has a different damage, so a scroll that kept its first contents would
        // fail.
        foreach (var damage in (uint[])[50, 80])
        {
            Record(Me).Hurt = damage;
            Tap(Scroll + "LeftButton");
            Pass(0.3);
            Assert.Equal($"Ilka | {damage} | 0 | 0 | 0", Line(Scroll + "InfoPanel/ScrollRect/Grid"));
            // The scroll unrolls by its fill amount: 1 is fully open, and close to 0 it is rolled
            // up again.
            Assert.Equal(1, At(Scroll + "InfoPanel").Get<Image>()!.FillAmount);
            // Beside the scroll.
            At("ResultDamagePanel/Panel/BG").Get<CanvasEventListener>()!.onDown!(null!);
            Pass(0.8);
            Assert.InRange(At(Scroll + "InfoPanel").Get<Image>()!.FillAmount, 0, 0.02f);
        }
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)] // The client has no damage records of a fight that ran on the server.
    public void The_settlement_is_passed_to_the_scripts_and_shows_the_scroll(int onClient, bool hasScroll)
    {
        // The kind may reach the script as a float; math.tointeger makes it appear as 1 and not as
        // 1.0.
        Script("FBInfo = { Settlement = function(kind) calls = 'settlement ' .. math.tointeger(kind) end }");
        Enter(EMapAI.NormalMain, $"OnClient={onClient}");
        Scene.OpenSettlement();
        Pass(0.3);
        Assert.Equal(("settlement 1", hasScroll), (Calls, Panel<ResultDamagePanel>("ResultDamagePanel") != null));
    }

    [Fact]
    public void The_small_ranking_updates_without_opening_the_large_one()
    {
        Enter(EMapAI.YanMoBoss);
        Tap(Small + "HurtTitleBar");
        Pass(5);
        // Opened, the small ranking asks for three entries at once and again within 5 s.
        Assert.Equal([3, 3], Requests<U2GS_GetWorldBossRank>().Select(request => (int)request.m_number));
        Receive(Ranking("Ann"));
        Assert.Equal("Damage ranking | 1.Ann | 12.3×10k | Yours | 9999", Line(Small + "HurtSortContext"));
        // The response is of the same type that fills the large ranking, which nobody has asked
        // for here.
        Assert.False(Shows(Large));

        Tap(Small + "HurtSortContext/Owner");
        // Folding the small ranking has to end its polling. Eleven seconds would have covered at
        // least two more rounds.
        Pass(11);
        Assert.Empty(Requests<U2GS_GetWorldBossRank>());
    }

    [Fact]
    public void A_large_ranking_that_was_lost_does_not_open_with_the_response_to_the_small_one()
    {
        Enter(EMapAI.YanMoBoss);
        Tap(Small + "HurtTitleBar");
        Manager.ShowDamageRank();
        // The request for the large ranking gets no response, and after 12 s it must count as
        // lost. Three rows are what the small ranking asks for.
        Pass(12);
        Receive(Ranking("A", "B", "C"));
        Pass(0.3);
        Assert.False(Shows(Large));
    }

    [Fact]
    public void Each_ranking_gets_the_response_to_its_own_request()
    {
        Enter(EMapAI.YanMoBoss);
        Tap(Small + "HurtTitleBar");
        Manager.ShowDamageRank();
        Pass(5);
        Assert.Equal([3, 10, 3], Requests<U2GS_GetWorldBossRank>().Select(request => (int)request.m_number));
        // Nothing in the message set by Ranking tells which request it answers. Four rows are too
        // many for a request of three, so they belong to the large ranking, and the three rows
        // that follow belong to the small one.
        Receive(Ranking("A", "B", "C", "D"));
        Receive(Ranking("A", "B", "E"));
        Pass(0.3);
        Assert.Equal(4, Rows(Large + "/Panel/ScrollView/Panel").Count);
        Assert.Contains("3.E", Line(Small + "HurtSortContext"));
    }

    [Fact]
    public void The_large_ranking_opens_with_its_response_and_has_three_medals()
    {
        Enter(EMapAI.YanMoBoss);
        Manager.ShowDamageRank();
        Pass(0.1);
        Assert.Equal(10, Assert.Single(Requests<U2GS_GetWorldBossRank>()).m_number);
        // A second response replaces the rows of the first one; otherwise Old would make five
        // rows.
        Receive(Ranking("Old"));
        Receive(Ranking("A", "B", "C", "D"));
        Pass(0.3);
        var rows = Rows(Large + "/Panel/ScrollView/Panel");
        // The first three have a medal in place of the number. That is why the text of the next
        // check has a 4 before D but no 3 before C.
        Assert.Equal([true, true, true, false], rows.Select(row => row.At("Num/Image").IsShown()));
        Assert.EndsWith("C | No guild | 7 | 123456 | 4 | D | No guild | 7 | 123456", Line(Large + "/Panel/ScrollView"));
        Assert.Equal("Your rank | None | Yours | 9999", Line(Large + "/Panel/Owner"));
        Write("resources/WorldBossRewardPanel.ui.xml", "<Node/>");
        Write("Scripts/ui/WorldBossPanel/WorldBossRewardPanel.lua", "return { awake = function() calls = calls .. 'rewards ' end }");
        // The two files were written after the client had started, so the packaged resources are
        // read again before the button asks for the panel.
        PackagedResources.Refresh();
        Tap(Large + "/Panel/Reward");
        Panel<UIScene>("WorldBossRewardPanel").HideUIScene();
        Tap(Large + "/Panel/Reward");
        // The panel was hidden and opened again, but awake ran once: it is reused and not built a
        // second time.
        Assert.Equal(("rewards", true), (Calls, Shows("WorldBossRewardPanel")));
        Tap(Large + "/Panel/Close");
        Assert.False(Shows(Large));
    }

    [Fact]
    public void The_ranking_of_an_area_marks_who_owns_the_drop_until_the_area_is_left()
    {
        Enter(EMapAI.TranslateTheOmen);
        var leader = Stranger(21, "Annika", Yellow);
        // A code other than 0 marks the entry as the one that gets the drop.
        demonRankInfo Entry(string name, int rank, ulong damage, ulong code = 0) =>
            new() { m_name = name, m_rank = (ushort)rank, m_damage = damage, m_playerID = code, m_isAward = (byte)(code != 0 ? 1 : 0) };
        Receive(new GS2U_sendDemonRank
        {
            m_damage = 9999,
            m_rank_list = [Entry("D", 4, 123456), Entry("A", 1, 250_000_000, leader.code), Entry("B", 2, 125_000_000)]
        });
        // Rows are sorted by rank, and numbers are cut to whole ten thousands or hundred millions:
        // 123456 becomes 120k and 250,000,000 becomes 200M. The player has no rank and gets a
        // dash.
        Assert.Equal("Damage ranking | A | 200M | Loot | B | 100M | 4 | D | 120k | - | Ilka | 9999", Line("TheOmenRankPanel"));
        // Bars are relative to the best: 125 of 250 million is half.
        Assert.Equal(0.5f, Rows("TheOmenRankPanel/Panel/Panel/grid")[1].Get<Slider>()!.Value);
        Assert.Equal((1u, 0u), (leader.DropOwn, Me.DropOwn));
        // The owner leaves view and returns as a new object with the same code. The mark has to be
        // set again from the last ranking, as no new one has arrived.
        Receive(new GS2U_ActorDisapearList { m_info_list = [leader.code] });
        Pass(0.2);
        leader = Stranger(21, "Annika", Yellow);
        Assert.Equal(1u, leader.DropOwn);

        // A new ranking replaces the old one completely: one row is left, and the mark moves from
        // the former owner to the player.
        Receive(new GS2U_sendDemonRank { m_rank = 1, m_rank_list = [Entry("Ilka", 1, 0, Me.code)] });
        Assert.Single(Rows("TheOmenRankPanel/Panel/Panel/grid"));
        Assert.Equal((0u, 1u), (leader.DropOwn, Me.DropOwn));
        Receive(new GS2U_exitDemonAreaResult());
        Assert.Equal(0u, Me.DropOwn);
        Assert.False(Shows("TheOmenRankPanel/Panel"));
    }

    [Fact]
    public void On_cross_server_maps_a_name_includes_its_server_and_is_shortened_by_the_scripts()
    {
        // The stubs make their work visible: brackets around the server, dots after a shortened
        // name.
        Script("""
            WorldServerManager = {
              GetServerIDByName = function(server) return "[" .. server .. "]" end,
              GetSubName = function(name, letters) return name:sub(1, letters) .. "..." end,
            }
            """);
        Enter(EMapAI.Expedition);
        Receive(new GS2U_sendDemonRank
        {
            m_rank_list = [new() { m_name = "Bo", m_serverName = "3", m_rank = 1 },
                new() { m_name = "Wilhelmina of the Marsh", m_serverName = "4", m_rank = 2 }],
        });
        // The short name stays whole. How many letters of the long one are kept is left open
        // beyond the first seven.
        Assert.Matches(@"\[3\]Bo \| 0 \| \[4\]Wilhelm[a-z ]*\.\.\. \|", Line("TheOmenRankPanel"));
    }

    [Theory]
    [InlineData(1, "【Ann】")]
    [InlineData(2, "【Bo】【Cy】")]
    public void The_result_of_an_area_names_its_winners_and_skips_unknown_rewards(uint rank, string winners)
    {
        Enter(EMapAI.TranslateTheOmen);
        // For rank 1 the winner is the first name, for rank 2 the names in the list. Item 404 is
        // in no table and is skipped without leaving a gap before the next reward.
        UIManager.Instance.OpenScene<TheOmenResultPanel>("TheOmenResultPanel")!
            .ShowResultPanel("Ann", 0, ["Bo", "Cy"], rank, [new() { m_type = 11, m_amount = 300 }],
                [new() { m_itemID = 404 }, new() { m_itemID = 501, m_num = 2 }]);
        Assert.EndsWith($"{winners} | Ann takes the loot. | Your rank: {rank} | x300 | x2", Line("TheOmenResultPanel"));
        Pass(0.5);
        Tap("TheOmenResultPanel/Panel/Panel/closeButton");
        Assert.False(Shows("TheOmenResultPanel/Panel"));
    }

    [Fact]
    public void The_ranks_of_the_wilds_request_the_selected_tab_and_preview_the_rewards()
    {
        Enter(EMapAI.WildMap);
        var panel = UIManager.Instance.OpenScene<WildMapRankPanel>("WildMapRankPanel", 0, 130)!;
        panel.ShowRankPanel();
        Pass(0.4);
        Tap(Wild + "Reward");
        Assert.Equal(
            "The last blow | The last blow | x1 | For damage | Rank 1 | x5 | x900 | x2 "
            + "| For damage | Ranks 2 to 10 | x300 | For damage | From rank 11 on | x1",
            Line(Wild + "RewardPreview/Panel/ScrollView"));
        // The click is raised on the background itself, which lies behind the preview and closes
        // it.
        At(Wild + "RewardPreview/BackGround").Get<Button>()!.Clicked.Invoke();
        Pass(0.4);

        Tap(Wild + "ToggleGroup/1");
        // The ranks were requested on opening for the first tab and now for the second, whose
        // number on the server is one higher than its node name.
        Assert.Equal([1, 2], Requests<U2GS_GetWildAutoRankInfo>().Select(request => (int)request.m_topType));
        Assert.False(Shows(Wild + "Reward"));
        // The rows are given in the wrong order and have to be sorted by rank. Rank 1 has no
        // number in the text, while rank 5 has.
        panel.FillRankList(2, 9, 4, [new() { m_rank = 5, m_name = "E", m_value = 6 }, new() { m_rank = 1, m_name = "A", m_value = 8 }]);
        Assert.Equal("A | 0 | 8 | 5 | E | 0 | 6", Line(Wild + "ScrollView"));
        Assert.Equal("Your rank | 9 | Yours | 4", Line(Wild + "Owner"));

        Tap(Wild + "Close");
        Assert.False(Shows(Wild + "Close"));
        panel.ShowRankPanel();
        Pass(0.4);
        // Reopening starts at the first tab again, even though the second was selected on closing.
        Assert.Equal(1, Assert.Single(Requests<U2GS_GetWildAutoRankInfo>()).m_topType);
    }
}
