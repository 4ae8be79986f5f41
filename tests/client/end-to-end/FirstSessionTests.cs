/*
 * Plays sessions through the panels: login, character creation, chat, walking, a trial map, logout
 * and reconnection. The servers start before the game, because StartServers also writes the files
 * and addresses that the game loads. Tap, Write, Type and PressBack push input events and step the
 * frames in which they are handled. What depends on a server's answer is awaited with Until, while
 * a plain assertion straight after an input demands the result within those few frames. ServerLog
 * gathers what the servers refuse, so a test that expects no refusal asserts that it is empty.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The way from the start of the game to the first map and back, as a player takes it, against the sample's servers.</summary>
public sealed class FirstSessionTests : EndToEndTest
{
    [Fact]
    public async Task Once_the_game_has_started_every_kind_of_control_clicks()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Until("LoginPanel");
        // The sound is stopped before each call, or the click of the previous control would still
        // be playing and satisfy the check.
        Assert.All([Button.ClickAudioCall, Toggle.ClickAudioCall, Dropdown.ClickAudioCall], click =>
        {
            SFXManager.Instance.StopAllSound();
            click!();
            Assert.True(SFXManager.Instance.IsPlaySoundByPrefix("ui_normal_click"));
        });
    }

    [Fact]
    public async Task A_player_can_log_in_and_talk_without_the_mouse()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Until("LoginPanel");
        Type("");
        // The panel finds this out by itself: the message has to stand there after the single step
        // of Type, with no wait for a server.
        Assert.Equal(LuaCallCS.String0("LoginNameMissing"), Find<Text>("LoginPanel", "Box/Message").Value);
        Type("Someone");
        Until("GameServerPanel");
        Tap(Find<Transform>("GameServerPanel", "Box/Rows").Child(0));
        Until("CreateRolePanel");
        Type("[~0]");
        // The refusal comes from the server and takes its time, hence the wait.
        Until(() => Find<Text>("CreateRolePanel", "Box/Message").Value == LuaCallCS.String0("CreateRefused"));
        // Four backspaces remove the four characters of "[~0]" before Return is pressed, so the
        // next message is about a missing name.
        Type("\b\b\b\b");
        Assert.Equal(LuaCallCS.String0("CreateNameMissing"), Find<Text>("CreateRolePanel", "Box/Message").Value);
        Type("Ilka");
        Until("NewMainMenuPanel");
        // The hint of the first task would catch the tap on the chat button.
        CSGuideManager.Instance.Hide();
        Tap("NewMainMenuPanel", "Chat");
        Until("ChatPanel");
        Type("Hello");
        Write("everybody");
        Tap("ChatPanel", "Box/Send");
        Type("Bye");
        // Three lines are expected: one sent with Return, one with the button, and a last one with
        // Return, which shows that the field still takes keys after the button was used.
        Until(() => Find<Transform>("ChatPanel", "Box/List/Content").GetAllInChildren<ChatInlineText>().Length == 3);
    }

    [Fact]
    public async Task A_proposed_name_gives_way_to_what_is_typed_and_return_takes_it()
    {
        await using var servers = await StartServers();
        // Set before the login, so that the delay is already in force when the panel for a new
        // character opens.
        servers.Tell(world => world.Answers[U2GS_requestCreateName.ID] = Answer.Late(1));
        GameStart.Start();
        LogIn("Someone");
        Until("CreateRolePanel");
        var name = Find<InputField>("CreateRolePanel", "Box/Name");
        Write("Il");
        // Twenty steps of 0.1 make two seconds, enough for the late proposal to arrive between the
        // two halves of the typed name. It must neither replace "Il" nor mix with "ka".
        Step(20);
        Write("ka");
        Assert.Equal("Ilka", name.Value);

        Tap("CreateRolePanel", "Box/Dice");
        Until(() => name.Value != "");
        // The typed text has to take the place of what stands in the field, not to be appended to
        // it.
        Write("Ann");
        Assert.Equal("Ann", name.Value);

        Tap("CreateRolePanel", "Box/Dice");
        // The tap lands beside the input field, and Return must accept the proposed name all the
        // same.
        Tap("CreateRolePanel", "Box/Label");
        Until(() => name.Value != "");
        Type("");
        Until("NewMainMenuPanel");
    }

    [Fact]
    public async Task A_new_player_makes_a_character_and_walks_into_the_city()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");

        Assert.Equal("Ilka", Find<Text>("NewMainMenuPanel", "Head/Name").Value);
        // The servers' world is asked as well, since the panel alone would only prove what the
        // client believes.
        Assert.Equal("Ilka", Assert.Single(servers.Ask(world => world.Players.Select(player => player.Hero.Name).ToList())));
        Assert.Equal("City", Scenes.ActiveName);
        Assert.Null(UIManager.Instance.FindUISceneByName("LoginPanel"));
        // Five past nine is 32,700 seconds into the day. Seclocal is subtracted so that the clock
        // shows 09:05 in whatever zone the test runs, and the extra day keeps the number positive
        // when Seclocal is larger than 32,700.
        LuaScriptManager.GetInstance().SetLuaServerTime(9 * 3600 + 5 * 60 + 86400 - (int)LuaScriptManager.GetInstance().Seclocal);
        // Refreshes the clock at once instead of waiting for its own turn.
        SinglePanelManger.Instance.SysInfoPanel!.UpdateNow();
        Step();
        Assert.EndsWith(" 09:05", Find<Text>("SysInfoPanel", "Time").Value);

        // Three places far from the middle must be reachable on foot from where a new player
        // stands.
        var player = GameSceneManager.Instance.localPlayer!;
        foreach (var meadow in (Vector2[])[new(-33, 33), new(-39, -9), new(27, -33)])
            Assert.NotNull(GameSceneManager.Instance.navigator!.GetPath(player.position2d, MapSource.Middle + meadow, true));
        // The way is about 2.83 long and gets 40 steps of 0.02, which is 0.8 seconds, so the
        // player needs a speed of at least 3.5. The short steps keep the movement fine enough to
        // end exactly on the target.
        var place = player.position2d + new Vector2(2, 2);
        Assert.NotNull(player.MoveTo(new Vector3(place.x, 0, place.y), 0));
        Step(40, 0.02f); // Who is faster than he should be is sent back.
        Assert.Equal(place, player.position2d);
        // The server has to arrive at the very same point, with no tolerance, unlike in Walk,
        // which accepts half a unit.
        Until(() => servers.Ask(world => world.Players.Single().DistanceTo(place.x, place.y)) == 0);
        // The guards look out of the gate.
        var guards = GameSceneManager.Instance.npcs.Where(npc => npc.dataId == 2004).ToList();
        // Comparing with two values also fixes the number of guards.
        Assert.Equal([180, 180], guards.Select(guard => MathF.Round(guard.transform!.EulerAngles.y)));

        Tap("NewMainMenuPanel", "Menu/Trial");
        // The scene changes before its panels are ready, so each is awaited on its own.
        Until(() => Scenes.ActiveName == "Trial");
        Until("NewMainMenuPanel");
        Until("MapNamePanel");
        Assert.Equal(LuaCallCS.String0("MapTrial"), Find<Text>("MapNamePanel", "HuanXian/MapName").Value);
        player.SetBattleHP(player.MaxHP / 2, HPUpdateType.Normal);
        Until(() => Find<Image>("NewMainMenuPanel", "Head/Health/Fill").FillAmount == 0.5f);
        LuaCallCS.SetAIControl((int)VeRazov.EAutoBattle.Auto);
        Until(() => Find<Text>("UseSkillPanel", "Panel/Panel/AutoAttack/Text").Value == LuaCallCS.String0("BranchAuto1460"));
        // Both buttons would lead out of the trial, so both must ask first. After a No the ten
        // steps give a wrongly started change of scene one second to show itself.
        foreach (var button in (string[])["Task", "Menu/Logout"])
        {
            Tap("NewMainMenuPanel", button);
            Assert.Equal(LuaCallCS.String0("FBLeaveDesc1"), Find<Text>("AskPanel", "Box/Label").Value);
            Tap("AskPanel", "Box/NoBtn");
            Step(10);
            Assert.Equal("Trial", Scenes.ActiveName);
        }
        BattleManager.Instance.ExitMap();
        Tap("BattleBasePanel", "Panel/BaseButton/Exit");
        Until("ExitBattlePanel");
        Tap("ExitBattlePanel", "Panel/NormalExit/Panel/bgBox/btnSite/Sure");
        Until(() => Scenes.ActiveName == "City");
        Until("NewMainMenuPanel");
        // The text is searched among all labels, because only its appearance matters here and not
        // the panel that shows it.
        Until(() => EngineObject.FindAllOfType<Text>().Any(text => text.Value == LuaCallCS.String0("TrialLost")));

        // In the city the same button leads straight to the login, without the question that the
        // trial asks.
        Tap("NewMainMenuPanel", "Menu/Logout");
        Until("LoginPanel");
        Assert.InRange(SizeWhilePressed(Find<Transform>("LoginPanel", "Box/Enter")), 0.5f, 0.95f);
        LogIn("Someone");
        // The account has a character by now, so the login leads to the choice of characters and
        // not to the creation of one.
        Until("ChooseRolePanel");
        Assert.Equal("Ilka", Find<Transform>("ChooseRolePanel", "Box/Rows").Child(0).Find("Name")!.GameObject.Get<Text>()!.Value);
        Tap("ChooseRolePanel", "Box/Enter");
        Until("NewMainMenuPanel");
        Assert.True(SinglePanelManger.Instance.inputControlPanel!.graphicRaycaster!.Enabled, "The control pad is still hidden.");

        Tap("NewMainMenuPanel", "Menu/Legend");
        Until("CinematicPanel");
        // The panel may be open before its button can be used, and a tap on an inactive button
        // would be lost.
        Until(() => Find<Button>("CinematicPanel", "ButtonSkip").IsActiveAndEnabled);
        Tap("CinematicPanel", "ButtonSkip");
        Until(() => SinglePanelManger.Instance.inputControlPanel.graphicRaycaster.Enabled);
        Assert.True(SinglePanelManger.Instance.SysInfoPanel.active, "The clock did not come back after the cinematic.");
        // Nothing in the whole session may have been refused by the servers.
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task A_taken_name_can_be_changed_and_the_back_key_leads_out_of_every_panel()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        foreach (var (button, panel) in new[] { ("Menu/Hero", "HeroPanel"), ("Menu/Settings", "SettingsPanel") })
        {
            Tap("NewMainMenuPanel", button);
            Until(panel);
            // No Until follows, so the panel has to close within the three steps of PressBack.
            PressBack();
            Assert.False(LuaCallCS.UIIsOpenByName(panel));
        }

        Tap("NewMainMenuPanel", "Menu/Logout");
        LogIn("Someone");
        Until("ChooseRolePanel");
        Tap("ChooseRolePanel", "Box/Create");
        // The name "ilka" collides with the existing "Ilka", which shows that names are compared
        // without regard to case.
        foreach (var name in (string[])["ilka", "[~0]"]) // The second would be a link in the chat.
        {
            // Both refusals show the same text. Without this reset the second wait would be
            // satisfied by the message of the first attempt.
            Find<Text>("CreateRolePanel", "Box/Message").Value = "";
            Find<InputField>("CreateRolePanel", "Box/Name").Value = name;
            Tap("CreateRolePanel", "Box/Create");
            Until(() => Find<Text>("CreateRolePanel", "Box/Message").Value == LuaCallCS.String0("CreateRefused"));
        }
        // The player sees one text for both cases, so the log is where the two reasons can be told
        // apart, and it has to list them in this order.
        Assert.Equal(["The character \"ilka\" is refused: the name is taken.",
            "The character \"[~0]\" is refused: the name has symbols that not everybody can read."], ServerLog);
        PressBack();
        Until("ChooseRolePanel");
        PressBack();
        Until("LoginPanel");
        // Leaving with the back key is the player's own wish and must not be reported like a lost
        // connection.
        Assert.False(SinglePanelManger.Instance.messageBoxPanel!.active);

        // The character that is still being created doesn't enter the world.
        servers.Tell(world => world.Answers[U2GS_RequestCreatePlayer.ID] = Answer.Late(1));
        LogIn("Someone");
        Until("ChooseRolePanel");
        Tap("ChooseRolePanel", "Box/Create");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Annika";
        Tap("CreateRolePanel", "Box/Create");
        // Pressed while the answer to the creation is outstanding. A single press now has to lead
        // to the login, whereas before it led from this panel to the choice of characters.
        PressBack();
        Until("LoginPanel");
    }

    /// <summary>
    /// LogIn has already tapped the row once. As soon as the client has turned to the port of the
    /// game server, the row is clicked again, and this second choice must not spoil the login that
    /// is under way.
    /// </summary>
    [Fact]
    public async Task A_server_that_is_chosen_again_before_it_has_answered_still_lets_the_player_in()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        LogIn("Someone");
        while (Networker.Instance.m_port != servers.GamePort) Step();
        Step(1, 1); // The interface takes no second click at once.
        // Invoked directly, without a finger, so that the click does not depend on the four extra
        // steps that Tap takes.
        Find<Button>("GameServerPanel", "Box/Rows/Row(Clone)").Clicked.Invoke();
        Until("CreateRolePanel");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = "Ilka";
        Tap("CreateRolePanel", "Box/Create");
        Until("NewMainMenuPanel");
        Assert.Empty(ServerLog);
    }

    /// <summary>
    /// Enters text without Return. It goes through the window like real typing, so it reaches the
    /// field that currently takes the keys.
    /// </summary>
    private void Write(string words)
    {
        Device.Window.Push(new InputEvent(InputEventKind.Text) { Text = words });
        Step();
    }

    /// <summary>
    /// Text and Return are pushed before the same step, so the line is complete when the key is
    /// handled.
    /// </summary>
    private void Type(string line)
    {
        Device.Window.Push(new InputEvent(InputEventKind.Text) { Text = line });
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Return });
        Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Return });
        Step();
    }

    /// <summary>
    /// Three steps follow, in which the panel can react and close.
    /// </summary>
    private void PressBack()
    {
        Device.Window.Push(new InputEvent(InputEventKind.KeyDown) { Key = KeyCode.Escape });
        Device.Window.Push(new InputEvent(InputEventKind.KeyUp) { Key = KeyCode.Escape });
        Step(3);
    }

    [Fact]
    public async Task A_window_that_gets_another_shape_just_before_a_logout_is_measured()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Device.Window.Resize(960, 720);
        // Only one step lies between the new shape and the logout, so the interface has hardly any
        // time to adapt before it is rebuilt.
        Step();
        GameSceneManager.Instance.HeartBeater!.BackToLogin();
        Until("LoginPanel");
        Assert.Equal(0.75f, UIManager.Instance.GetCanvasScaleFactor(), 3);
    }

    /// <summary>Outside of the city others wear a plainer model, which has to bring its own moves.</summary>
    [Fact]
    public async Task Another_player_in_the_field_is_seen_to_run()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // Sent without any panel, because the way into the field is not what this test is about.
        Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = 1002 });
        // Waits for the end of the entering too, as the messages below need a client that is
        // already on the map.
        Until(() => servers.Ask(world => world.Players.Single() is { Map.Plan.Id: 1002, IsEntering: false }));

        var (look, peer) = servers.Ask(world => (world.Players.Single().Look(), world.Players.Single().Peer!));
        // A copy of the player's own look under another code makes the client see a second player,
        // although the server's world has only one.
        look.m_id = Codes.Player(5000);
        var (from, to) = (Actor.Point(look.m_x, look.m_y), Actor.Point(look.m_x, look.m_y + 60));
        // The list goes first, since a movement can only be shown by an entity that the client
        // knows.
        servers.Tell(_ => peer.Send(new GS2U_PlayerList { m_info_list = [look] }));
        servers.Tell(_ => peer.Send(new GS2U_MoveInfo { m_id = look.m_id, m_posX = from.m_x, m_posY = from.m_y, m_posInfos = [from, to] }));

        // The entity and its animation may still be missing; the comparison with true makes that
        // count as not yet running.
        Until(() => GameSceneManager.Instance.FindEntity(look.m_id)?.animation?.animation?.IsPlaying("run_city") == true);
    }

    [Fact]
    public async Task A_cut_connection_is_restored_and_a_lost_server_leads_back_to_the_login()
    {
        // The test itself ends these servers halfway, so no using is needed.
        var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");

        var heart = GameSceneManager.Instance.HeartBeater!;
        servers.Ask(world => world.Players.Single().Peer!).Close();
        Until(() => !Networker.Instance.isConnected);
        // Lets the client notice the cut now and not at its next regular heartbeat; the attempt to
        // reconnect has to begin within this call.
        heart.SendHeartBeat(null, true);
        Assert.True(heart.IsConnecting());
        Until(() => !heart.IsConnecting());
        // The single player has a peer again, so the connection was given back to the same
        // character instead of adding a second one.
        Assert.NotNull(servers.Ask(world => world.Players.Single().Peer));

        servers.Ask(world => world.Players.Single().Peer!).Close();
        // With the servers gone there is nobody to reconnect to, and the same heartbeat now has to
        // end in the message box.
        await servers.DisposeAsync();
        Until(() => !Networker.Instance.isConnected);
        heart.SendHeartBeat(null, true);
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        Until("LoginPanel");
        Assert.Equal("chuangjianjiemian02", Scenes.ActiveName);
        // Failed attempts may leave any number of errors, even none, but only of this kind.
        Assert.All(Errors, error => Assert.Contains("Connection refused", error));
        Errors.Clear();
    }
}
