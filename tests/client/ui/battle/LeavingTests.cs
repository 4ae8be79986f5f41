/*
 * Checks leaving a map through its question and countdown, and the revival after a death: waiting,
 * tapping, paying, refusals and failing scripts. The constructor provides the ways to revive and
 * Lua stubs for the purse. Die chooses the ways, enters the map and kills the player, while
 * DieAgain only repeats the death. Results are read from the requests sent to the server, mostly
 * through Revivals, which empties what it reads.
 */
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Leaving a map, and revival after a death.</summary>
public sealed class LeavingTests : MapScreenTest
{
    private const string Exit = "BattleBasePanel/Panel/BaseButton/Exit", Question = "ExitBattlePanel/Panel/NormalExit";
    private const string Sure = Question + "/Panel/bgBox/btnSite/Sure", Cancel = Question + "/Panel/bgBox/btnSite/Cancel";
    private const string Dead = "DeadPanel/Panel", Site = Dead + "/Panel/bgBox/PanelSite/";

    public LeavingTests()
    {
        Settings("globalSetup", "Battlefield_Quittime,3");
        // Way 1 revives by itself after 3 seconds, or after 8 for a second death within 60
        // seconds. Way 2 waits for a tap, way 3 costs 40, and way 4 is like way 1 without the
        // wait.
        Table("Revive", """
            ID,ReviveType,ReviveTime,RevivePointType,DeathAddReviveTime,ReviveConsume
            1,1,3000,1,2 8000 60,
            2,3,0,1,,
            4,1,0,1,,
            3,2,0,2,,2 1 40
            """);
        // The purse can be changed later by a test; lacks stays nil until a script is asked how to
        // get more of a currency.
        Script("""
            purse = 100
            PlayerInfo = { CheckCurrencyEnough = function(_, price) return purse >= price, 0 end }
            GetItemWayManger = { show = function(currency) lacks = currency end }
            """);
    }

    /// <summary>
    /// Reading takes the requests away, so each check sees only those sent since the last one.
    /// Store the result if it is needed twice.
    /// </summary>
    private List<int> Revivals => [.. Requests<U2GS_PlayerReborn>().Select(request => (int)request.m_reviveID)];

    private void Die(string ways, EMapAI kind = EMapAI.WildMap)
    {
        Kind(kind, "ReviveID", ways);
        Arrive();
        DieAgain();
    }

    /// <summary>
    /// Reports the death straight to the manager, without a server message. The 0.4 seconds let the
    /// panel open and already count towards the wait.
    /// </summary>
    private void DieAgain()
    {
        Manager.LocalPlayerDead();
        Pass(0.4);
    }

    [Fact]
    public void A_script_that_fails_when_it_hears_of_the_player_s_death_does_not_prevent_the_revival()
    {
        Script("""
            local function slip() error "slip" end
            CSInfoToLua = { OnLocalPlayerDead = slip, OnLocalPlayerRevive = slip, OnPlayerEntityInited = slip, OnCharacterHpUpdate = slip }
            PlayerInfo.RefreshPlayerHP = slip
            BaseTeamManager = { GetPlayerTeamId = slip }
            """);
        Kind(EMapAI.WildMap, "ReviveID", "1");
        Arrive();
        Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        Pass(1);
        Assert.True(Shows(Dead));
        Receive(new GS2U_PlayerRebornResult { m_playerID = Me.code, m_x = 8, m_y = 9 });
        Pass(1);
        Assert.Equal((false, 1000, false), (Me.IsDead(), Me.BattleHp, Shows(Dead)));
        // Errors may be logged, but only those raised by the failing stubs; they are removed once
        // checked.
        Assert.All(Errors, error => Assert.StartsWith("once.lua:1: slip", error));
        Errors.Clear();
    }

    [Fact]
    public void A_text_with_a_wrong_placeholder_does_not_prevent_the_revival()
    {
        // The text asks for a second value although only the killer's name is given. TextManager
        // has to be created anew to read the replaced file.
        Write("GenerateData/Text.bin", Sample.TextTable.FromCsv([("texts.csv", "key,EN_US\nHeaven_Desc44,Slain by {1}")]).First().Bytes);
        TextManager.Destroy();
        TextManager.Create();
        Kind(EMapAI.WildMap, "ReviveID", "1");
        Arrive();
        Receive(new GS2U_Dead { m_deadActorCode = Me.code, m_killerName = "Bran" });
        Pass(1);
        Assert.True(Shows(Dead));
        // Together with the second before, this exceeds the 3 seconds of way 1, so the request
        // must have been sent despite the bad text.
        Pass(4);
        Assert.Equal([1], Revivals);
        ExpectError("\"Slain by {1}\" with 1 values");
    }

    [Theory]
    [InlineData(EMapAI.Team, 0)]
    [InlineData(EMapAI.WildMap, 3)]     // leaving is delayed on maps with other players
    public void The_map_is_left_after_the_player_confirms(EMapAI kind, int wait)
    {
        Kind(kind);
        Arrive();
        Tap(Exit);
        // Waiting 5 seconds is longer than the countdown of 3, so a countdown that went on after
        // Cancel would be noticed.
        Tap(Cancel, 5);
        Assert.False(Shows(Question));
        Assert.Empty(Requests<U2GS_RequestEnterMap>());

        Tap(Exit);
        Tap(Sure, 0.1);
        // A second tap on the same answer must not lead to a second request, which Single checks
        // below.
        Tap(Sure);
        if (wait > 0) Assert.Empty(Requests<U2GS_RequestEnterMap>());
        Pass(wait + 0.5);
        Assert.Equal(0u, Assert.Single(Requests<U2GS_RequestEnterMap>()).m_mapDataID);
    }

    /// <summary>
    /// For a change of line the id is the line and the map stays the current one; for a change of
    /// boss the id is the map and the line is 0.
    /// </summary>
    [Theory]
    [InlineData(ExitType.ChangeLine, 4u, (uint)Field, 4)]
    [InlineData(ExitType.ChangeBoss, 777u, 777u, 0)]
    public void A_move_to_another_boss_waits_like_leaving(ExitType type, uint id, uint map, int line)
    {
        Arrive();
        Script($"LuaCallCS.ChangeMap({(int)type}, {id})");
        Pass(0.5);
        Tap(Sure, 2);
        Assert.Matches(Say("BranchAuto1468", "[23]"), Line("PopTipsPanel"));
        Assert.Empty(Requests<U2GS_EnterWildBOSS>());
        Pass(2);
        var request = Assert.Single(Requests<U2GS_EnterWildBOSS>());
        Assert.Equal((map, line), (request.m_mapDataID, (int)request.m_lineNum));
    }

    [Fact]
    public void The_player_can_cancel_leaving_during_the_countdown()
    {
        // A longer countdown leaves time to cancel after 2 seconds; the 10 seconds after the tap
        // would outlast what remains of it.
        Settings("globalSetup", "Battlefield_Quittime,9");
        Arrive();
        Tap(Exit);
        Tap(Sure, 2);
        var button = Seen<Mirad.Engine.Image>("PopTipsPanel").Single(image => image.Name == "Button");
        Tap(OnScreen(button.Transform), 10);
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
        Assert.Equal("", Line("PopTipsPanel"));
    }

    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 3)]     // deaths are counted for each character
    public void Repeated_deaths_lengthen_the_wait_for_a_revival(bool logsOut, int wait)
    {
        Die("1");
        Assert.False(Shows(Site + "btnGroup"));
        Pass(3);
        Assert.Equal([1], Revivals);
        // Ends the first death. Without this step the next one would count as the same death and
        // not lengthen the wait.
        Manager.LocalPlayerRevive();
        Pass(0.5);
        Assert.False(Shows(Dead));

        if (logsOut) Scene.localPlayer!.BackToLogin();
        DieAgain();
        // With the 0.4 seconds of DieAgain this stops 1.6 seconds before the wait ends, and the
        // next step goes 0.4 beyond it. For a wait of 8 the checks fall at 6.4 and 8.4 seconds.
        Pass(wait - 2);
        Assert.Empty(Revivals);
        Pass(2);
        Assert.Equal([1], Revivals);
    }

    [Fact]
    public void A_death_is_counted_once_when_the_server_refuses_the_revival()
    {
        Die("1");
        Pass(3);
        Assert.Equal([1], Revivals);
        // No revival came in between, so this is still the first death: the request follows after
        // 3 seconds, not 8.
        DieAgain();
        Pass(4);
        Assert.Equal([1], Revivals);
    }

    [Theory]
    [InlineData("1", true, 3)]
    [InlineData("1", false, 2)]    // the server does not answer
    [InlineData("4", true, 3)]     // immediately
    [InlineData("4", false, 2)]
    [InlineData("3", true, 3)]     // paid automatically
    [InlineData("3", false, 2)]
    [InlineData("1 3", true, 5)]   // in turn
    [InlineData("4 3", true, 5)]
    public void A_player_who_is_not_revived_sees_the_panel_and_asks_again_later(string ways, bool isRefused, int requests)
    {
        GameSettingManager.Instance.AutomaticResurrection = ways.Contains('3');
        Die(ways);
        var asked = new List<int>();
        // Covers 18 seconds in steps of 0.1, so that a refusal can follow each request at once.
        for (var i = 0; i < 180; i++)
        {
            Pass(0.1);
            var now = Revivals;
            asked.AddRange(now);
            // A refusal is played as a new report of the death; without it the client gets no
            // answer at all.
            if (now.Count > 0 && isRefused) Manager.LocalPlayerDead();
        }
        Assert.True(Shows(Dead));
        // The upper limit of 9 makes sure that the client pauses between its attempts instead of
        // asking at each step.
        Assert.InRange(asked.Count, requests, 9);
        Assert.Equal(ways.Split(' ').Length, asked.Distinct().Count());
    }

    [Theory]
    [InlineData(EMapAI.TheSeaOfDemons, "TheSeaOfDemonsManager", "emzh_desc14")]
    [InlineData(EMapAI.ColdWindForest, "ColdWindForestManager", "hfsl_desc14")]
    public void On_maps_with_floors_the_scripts_return_the_revival_floor(EMapAI kind, string script, string key)
    {
        // Division with / gives a floating-point number in Lua, yet the text has to show a plain
        // 3.
        Script(script + " = { GetRevFloor = function() return 6 / 2 end }");
        Die("1", kind);
        Assert.Equal(Say(key, 3), Line(Site + "Auto/des"));
    }

    [Fact]
    public void After_closing_the_panel_a_button_opens_it_again()
    {
        // Way 2 never revives by itself, so the panel can be closed and opened again at leisure.
        Die("2");
        Tap(Dead + "/Panel/quitBtn");
        Assert.False(Shows(Dead));
        Tap("BattleBasePanel/Panel/OpenReborn");
        Assert.False(Shows("BattleBasePanel/Panel/OpenReborn"));
        Tap(Site + "btnGroup/normalBtn");
        Assert.Equal([2], Revivals);
    }

    [Theory]
    [InlineData(40, true)]
    [InlineData(39, false)]
    public void Reviving_on_the_spot_uses_the_currency_available_at_the_tap(int purse, bool paid)
    {
        Die("2 3");
        Assert.Contains("40", Line(Site + "btnGroup/costBtn"));
        // Changed after the panel has shown its price, so only a check made at the tap sees the
        // new amount: 40 is just enough, 39 is not.
        Script($"purse = {purse}");
        Tap(Site + "btnGroup/costBtn");
        // The answer takes a while.
        if (paid) Tap(Site + "btnGroup/costBtn");
        Assert.Equal(paid ? [3] : [], Revivals);
        Assert.Equal(paid, Global("lacks") == null);
    }

    [Fact]
    public void Automatic_payment_skips_the_panel()
    {
        Script("GameSettingData = { SetDoAutomaticResurrection = function() isStored = true end }");
        Die("2 3");
        Tap(Site + "ComUI_choiceLabel");
        Assert.Equal(true, Global("isStored"));
        Manager.LocalPlayerRevive();
        Pass(0.5);

        GameSettingManager.Instance.AutomaticResurrection = true;
        DieAgain();
        // The request is sent within the 0.4 seconds of DieAgain, with the free way 2 left unused.
        Assert.Equal([3], Revivals);
        Assert.False(Shows(Dead));
    }

    [Theory]
    [InlineData("2 3", "OkBtn", 3)]
    [InlineData("2 3", "NoBtn", 2)]    // declining the price chooses the free revival
    [InlineData("1 3", "OkBtn", 3)]
    [InlineData("1 3", "NoBtn", 1)]    // after its wait
    [InlineData("4 3", "OkBtn", 3)]
    [InlineData("4 3", "NoBtn", 4)]
    public void The_question_before_an_automatic_payment_can_be_declined(string ways, string answer, int way)
    {
        // The second value returned is the price instead of 0. Together with the notice switched
        // on below, this brings up the question before paying.
        Script("PlayerInfo = { CheckCurrencyEnough = function(_, price) return true, price end }");
        Scene.ShowConsumeNotBindNotice = GameSettingManager.Instance.AutomaticResurrection = true;
        Die(ways);
        Pass(4);
        // Four seconds would be enough for ways 1 and 4, so an open question holds back the free
        // revival too.
        Assert.Empty(Revivals);
        Assert.Contains("40", Line("NewMessageBoxPanel/BG/bgBox"));
        Tap("NewMessageBoxPanel/BG/bgBox/btnSite/" + answer);
        // Declining only returns to the free way, and way 2 still needs its own tap.
        if (way == 2) Tap(Site + "btnGroup/normalBtn");
        Pass(4);
        Assert.Equal([way], Revivals);
    }

    [Fact]
    public void The_question_about_the_price_closes_when_the_player_is_revived()
    {
        Script("PlayerInfo = { CheckCurrencyEnough = function(_, price) return true, price end }");
        Scene.ShowConsumeNotBindNotice = true;
        Die("1 3");
        Tap(Site + "btnGroup/costBtn");
        Assert.True(Shows("NewMessageBoxPanel/BG"));
        // The revival arrives while the question is open and unanswered, and has to close it.
        Manager.LocalPlayerRevive();
        Pass(0.5);
        Assert.False(Shows("NewMessageBoxPanel/BG"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_death_before_the_panels_exist_is_shown_unless_already_revived(bool revived)
    {
        Kind(EMapAI.WildMap, "ReviveID", "2");
        LoadPlayer();
        // The player is placed without Arrive, so the death, and in one case the revival, is
        // reported before the panels have been built.
        Fighter(10, 10, MapId);
        Manager.LocalPlayerDead();
        if (revived) Manager.LocalPlayerRevive();
        // Gives the manager time to finish its initialization, after which the panel may appear
        // only if the player is still dead.
        Pass(6);
        Assert.Equal((true, !revived), (Manager.isInitFinished(), Shows(Dead)));
    }
}
