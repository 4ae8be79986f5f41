/*
 * Plays the boss activities of the client from entering a map to what the player sees: nearby
 * lists, the revive box with its paid and free ways back, boss talk, countdowns and the league
 * bonus. A test picks the map with Enter, acts through taps, Manager calls or server messages
 * given to Receive, lets time run with Pass, and then compares Line, Shows, Notices or Requests.
 * Line joins the texts below a path with a bar, so an expected string also fixes their order.
 * Requests hands out a message once, so a later check counts only what was sent since the previous
 * one.
 */
using Mirad.Engine;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

public sealed class BossPanelTests : ActivityTest
{
    /// <summary>
    /// Magnifier ends in a slash and takes a child name directly. ReviveBox has none, so it can be
    /// checked itself, and a child path has to start with a slash.
    /// </summary>
    private const string Magnifier = "MagnifierPanel/Panel/Magnifier/", ReviveBox = "WorldBossBattlePanel/YanmoReviveSettingPanel";
    private const string Said = "BossTalkPanel/Back/GameObject";

    /// <summary>
    /// Annika is there before the panel opens and Borghild comes afterwards, so the first check
    /// covers both the initial filling and the update of an open list.
    /// </summary>
    [Fact]
    public void The_magnifier_lists_the_characters_nearby_and_updates()
    {
        Enter(EMapAI.WildBoss);
        Stranger(21, "Annika", Blue);
        Beast(1, 31);
        var boss = Beast(2, 33);
        Manager.ShowMagnifierPanel();
        Pass(0.4);
        Stranger(22, "Borghild", Yellow);
        Assert.Equal("Annika | 777 | <color=#FF9A86>Borghild</color> | 777", Line(Magnifier + "ContextPanel/Player/ScrollView"));

        Receive(new GS2U_ActorDisapearList { m_info_list = [PlayerCode(21)] });
        Pass(1);
        Assert.Single(Rows(Magnifier + "ContextPanel/Player/ScrollView/Panel"));

        Tap(Magnifier + "ButtonPanel/Monster");
        // The boss was placed second but has to be listed first, which is why row 0 is the one to
        // tap for the walk to it.
        Assert.Equal("Old Ashmane | BOSS | Grey wolf | Common", Line(Magnifier + "ContextPanel/Monster/ScrollView"));
        Tap(Rows(Magnifier + "ContextPanel/Monster/ScrollView/Panel")[0]);
        Pass(3);
        Assert.InRange(Maths.Vector2.Distance(Me.position2d, boss.position2d), 0, 2);

        Manager.ShowMagnifierPanel();
        Pass(0.4);
        Tap(Magnifier + "Close");
        Assert.False(Shows(Magnifier + "Close"));

        Manager.ShowMagnifierPanel();
        Pass(1);
        // The panel is shown again 0.1 s after this call. Whatever the closing still has to do
        // must not hide the reopened panel.
        Panel<MagnifierPanel>("MagnifierPanel").ClosePanel();
        Pass(0.1);
        Manager.ShowMagnifierPanel();
        Pass(1);
        Assert.True(Shows(Magnifier + "Close"));
    }

    /// <summary>
    /// A tap while alive gives only a notice. After death the first of two taps calls for help and
    /// starts the cooldown that swallows the second, so Calls holds one rescue. The button shows 3
    /// to 5 after one second, and 6 s more are enough to end the wait.
    /// </summary>
    [Fact]
    public void Only_dead_players_can_call_for_rescue_and_with_a_cooldown()
    {
        const string Rescue = Magnifier + "btnlist/rescueBtn";
        Enter(EMapAI.WildBoss);
        Manager.ShowMagnifierPanel();
        Pass(0.4);
        Tap(Rescue);
        Assert.Contains("Only the fallen can call for help.", Notices);

        Kill(Me);
        Tap(Rescue);
        Tap(Rescue);
        Pass(1);
        Assert.Equal("rescue", Calls);
        Assert.Matches(@"Call for help\([345]\)", Line(Rescue));
        Pass(6);
        Tap(Rescue);
        Assert.Equal("rescue rescue", Calls);
    }

    /// <summary>
    /// With 19 coins against a price of 20 the purchase fails by one coin. The free request must be
    /// absent after 27 s and present after 30, which pins the half minute from both sides.
    /// </summary>
    [Fact]
    public void A_player_who_cannot_pay_is_revived_after_half_a_minute()
    {
        Enter(EMapAI.YanMoBoss);
        Script("coins = 19");
        Kill(Me);
        Assert.Contains("3 times | Attack bonus | +15% | Price | 20", Line(ReviveBox));
        Assert.Equal(Maths.Color.Red, At(ReviveBox + "/bgBox/PanelSite/ConsumeImage/ComUI_item_smallForCast/value").Get<Text>()!.Color);
        Tap(ReviveBox + "/bgBox/btnSite/Sure");
        Assert.Contains("You cannot pay for this.", Notices);

        Pass(27);
        Assert.Empty(Requests<U2GS_PlayerReborn>());
        Pass(3);
        Assert.Single(Requests<U2GS_PlayerReborn>());
    }

    [Fact]
    public void A_revival_can_be_bought_and_from_then_on_automatically()
    {
        Enter(EMapAI.YanMoBoss);
        Kill(Me);
        Tap(ReviveBox + "/bgBox/PanelSite/ComUI_choiceLabel");
        // A double tap: the box is still closing when the second one comes.
        for (var taps = 0; taps < 2; taps++) Tap(ReviveBox + "/bgBox/btnSite/Sure", 0);
        Step(5, 0.02f);
        Pass(0.5);
        // The two taps may lead to one purchase only, or the player would pay twice.
        Assert.Single(Requests<U2GS_RequestBuyWorldBossBuff>());
        Assert.False(Shows(ReviveBox));

        // The ticked choice outlives the box: the next death sends a new purchase at once and
        // shows no box.
        Manager.LocalPlayerDead();
        Assert.Single(Requests<U2GS_RequestBuyWorldBossBuff>());
        Assert.False(Shows(ReviveBox));
    }

    /// <summary>
    /// Result 7 counts as a refusal and leaves the box on show, while silence leaves it closed.
    /// Either way the free request follows, and it is repeated until the server confirms the
    /// revival of this player.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]   // the server does not answer
    public void A_player_who_was_not_revived_for_money_is_revived_for_free(bool isRefused)
    {
        Enter(EMapAI.YanMoBoss);
        Kill(Me);
        Tap(ReviveBox + "/bgBox/PanelSite/ComUI_choiceLabel");
        Tap(ReviveBox + "/bgBox/btnSite/Sure");
        if (isRefused) Receive(new GS2U_RequestBuyWorldBossBuffResult { m_result = 7, m_buffIndex = 1 });
        Pass(1);
        Assert.Equal(isRefused, Shows(ReviveBox));
        Pass(30);
        Assert.Single(Requests<U2GS_PlayerReborn>());
        // That answer may be lost too.
        Pass(30);
        Assert.Single(Requests<U2GS_PlayerReborn>());

        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code });
        Pass(31);
        Assert.Empty(Requests<U2GS_PlayerReborn>());
    }

    [Fact]
    public void The_open_box_updates_after_a_purchase_and_the_back_key_closes_it()
    {
        Enter(EMapAI.YanMoBoss);
        Tap("WorldBossBattlePanel/ReviveButton");
        Script("function VariantDataSetInfo.GetYanmoReviveCount() return 4 end");
        // m_result stays 0 here, which counts as success. The box then reads the replaced count
        // again: 4 times 5% gives +20%.
        Receive(new GS2U_RequestBuyWorldBossBuffResult { m_buffIndex = 1 });
        Assert.Contains("4 times | Attack bonus | +20%", Line(ReviveBox));

        var panel = Panel<YanMoBattle>("WorldBossBattlePanel");
        Assert.True(panel.OnESCKeyDown());
        Pass(0.5);
        // The back key returns true when it had a box to close and false once there is none.
        Assert.Equal((false, false), (Shows(ReviveBox), panel.OnESCKeyDown()));
    }

    [Fact]
    public void An_unanswered_payment_question_does_not_prevent_the_revival()
    {
        Enter(EMapAI.YanMoBoss);
        // The replaced check reports enough money and returns the cost as well. Together with the
        // flag below, this makes the client ask before it spends.
        Script("function PlayerInfo.CheckCurrencyEnough(_, cost) return true, cost end");
        Scene.ShowConsumeNotBindNotice = true;
        Kill(Me);
        Tap(ReviveBox + "/bgBox/btnSite/Sure");
        Assert.Contains("This costs", Line("NewMessageBoxPanel"));
        Pass(31);
        Assert.Single(Requests<U2GS_PlayerReborn>());
        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code });
        Pass(0.3);
        Assert.False(Shows("NewMessageBoxPanel/BG"));
    }

    /// <summary>
    /// The player dies at (9, 9) and stands at (2, 2) with full health 3 s later, so the change of
    /// place is visible. The client does this alone, without a request.
    /// </summary>
    [Fact]
    public void On_a_guide_map_the_revival_is_free_and_local()
    {
        Enter(EMapAI.NormalMain, "MapAi1_Type=9");
        Script("coins = 0");
        Me.SetPosition(new Maths.Vector3(9, 0, 9), true);
        Kill(Me);
        Assert.True(Shows(ReviveBox));
        Pass(3);
        Assert.False(Me.IsDead());
        Assert.Equal((1000, new Maths.Vector2(2, 2)), (Me.BattleHp, Me.position2d));
        Assert.Empty(Requests<U2GS_PlayerReborn>());
        Assert.False(Shows(ReviveBox));
    }

    /// <summary>
    /// The server's time starts the first countdown and the demon's arrival ends it. Its death
    /// starts one of 60 s with no further message. The patterns accept two values because a second
    /// may turn over before the check.
    /// </summary>
    [Fact]
    public void A_countdown_runs_until_the_demon_appears_and_again_after_its_death()
    {
        Enter(EMapAI.YanMoBoss);
        Receive(new GS2U_YanMoRefreshTime { m_timestamp = Now + 40 });
        Assert.Equal(YanMoBossState.WillOpen, Manager.GetWorldBossState());
        Assert.Matches("(39|40)", Assert.Single(Notices));

        var demon = Beast(1, 33);
        Pass(1);
        Assert.Equal(YanMoBossState.Opened, Manager.GetWorldBossState());
        Assert.Empty(Notices);
        Kill(demon);
        Assert.Matches("in (59|60)", Assert.Single(Notices));
    }

    /// <summary>
    /// Talk 10 starts at once and its reply follows it. Of the rest, 404 shows nothing and the
    /// second 11 adds nothing, so 11 and 12 wait and play as 12, then 11. A tip given after half a
    /// second comes before the reply.
    /// </summary>
    [Theory]
    [InlineData(false, "Who dares to wake the ashen mane?", "The answer", "Twelve", "Eleven")]
    [InlineData(true, "Who dares to wake the ashen mane?", "A tip", "The answer", "Twelve", "Eleven")]
    public void Queued_talks_play_newest_first_but_after_a_reply(bool isInterrupted, params string[] expected)
    {
        Enter(EMapAI.NormalMain, "MonsterTalk=13");
        Receive(new GS2U_MonsterTalk { m_talkIDList = [10, 11, 404, 12, 11] });
        List<string> shown = [];
        for (var i = 0; i < 150; i++)
        {
            if (isInterrupted && i == 5) Manager.SystemTip("A tip", 1);
            // A line is noted only when it differs from the last one, so 150 samples shrink to the
            // sequence of talks.
            if (Shows("BossTalkPanel/Back/Button") && shown.LastOrDefault() != Line(Said)) shown.Add(Line(Said));
            Pass(0.1);
        }
        Assert.Equal(expected, shown);
        Assert.Equal(0, At("BossTalkPanel/Back").Get<CanvasGroup>()!.Alpha, 2);
    }

    /// <summary>
    /// Row 21 has type 8 and lists kinds 30 and 31, so kind 31 says Eleven at the start of a
    /// transfer. Kind 32 is in neither list, and row 22 with type 9 stays silent at both moments.
    /// </summary>
    [Theory]
    [InlineData(31, BossTalkType.StartTransfer, "Eleven")]
    [InlineData(31, BossTalkType.EndTransfer, "")]
    [InlineData(32, BossTalkType.StartTransfer, "")]
    public void A_boss_says_the_line_that_the_map_lists_for_the_event(int kind, BossTalkType moment, string line)
    {
        Table("MonsterTalk", "ID,StringID,Time,PlayType,PlayParam\n21,Talk11,1000,8,30 31\n22,Talk12,1000,9,30");
        Enter(EMapAI.NormalMain, "MonsterTalk=21 22");
        GameSceneManager.BossTalk(Beast(1, kind), moment);
        Pass(0.5);
        Assert.Equal(line, Shows("BossTalkPanel/Back/Button") ? Line(Said) : "");
    }

    [Fact]
    public void The_bar_of_a_moving_boss_fills_and_disappears()
    {
        Enter(EMapAI.NormalMain);
        Manager.ShowBossTranProcess(5, "");
        Assert.Equal("The boss moves on in 5 s", Line("BossTransferProcess"));
        Pass(2);
        // Two of five seconds have passed, so the bar stands at 2 / 5 = 0.4.
        Assert.Equal(0.4f, At("BossTransferProcess/Panel/Slider").Get<Slider>()!.Value, 2);
        Pass(3.1);
        Assert.False(Shows("BossTransferProcess/Panel"));
    }

    /// <summary>
    /// The open and create times are moments, and the create time has already come, so it is not
    /// shown. The revive time is a plain number that does not run down.
    /// </summary>
    [Fact]
    public void A_countdown_disappears_at_its_end_and_a_plain_number_stays()
    {
        Enter(EMapAI.WildBoss);
        var panel = Panel<ActiveOpenTime>("ActiveOpenTime");
        panel.SetOpenTime((int)Now + 3);
        panel.SetCreateTime((int)Now);
        panel.SetReviveTime(45);
        Assert.Equal("Opens in | 3 | Revival in | 45", Line("ActiveOpenTime"));
        Pass(4);
        Assert.Equal("Revival in | 45", Line("ActiveOpenTime"));
    }

    /// <summary>
    /// 39600 s is 11:00:00 and still counts as a double hour, one second later does not, and
    /// neither does 9:59:59. With 37 players the bonus is 37%.
    /// </summary>
    [Theory]
    [InlineData(35999, "0%")]
    [InlineData(39600, "37%")]
    [InlineData(39601, "0%")]
    public void The_league_has_a_bonus_in_the_double_hours(int timeOfDay, string bonus)
    {
        Enter(EMapAI.ImmortalLeague);
        LuaScriptManager.GetInstance().SetLuaServerTime(Day + timeOfDay);
        Receive(new GS2U_MapPlayerCount { m_playerCount = 37 });
        Assert.Contains($"37 | Attack bonus | {bonus}", Line("ImmortalLeague"));
        Assert.Equal(bonus != "0%", Shows("ImmortalLeague/Panel/Double"));
    }
}
