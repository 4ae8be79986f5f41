/*
 * Plays the client against servers that run inside the test and disturbs it on its way to a map. A
 * test starts both sides, creates a character, causes a mishap and then waits until the client
 * shows the map where the server has the player. Servers.Ask reads the server's world and
 * Servers.Tell changes it, while Step and Until let the game go on. Many tests end with a walk or
 * an empty server log, to show that both sides agree again. The helpers at the end take the
 * world's single player, so they need exactly one there.
 */
using Mirad.Engine;
using Mirad.Sample;
using Network;
using Network.Messages;
using VeRazov;
using Xunit;

namespace Mirad.Tests;

/// <summary>Whatever comes between a player and a map, it ends up where the server has it, and sees who is there.</summary>
public sealed class BrokenJourneyTests : EndToEndTest
{
    private const uint City = 1001, Field = 1002, Trial = 1003;

    /// <summary>
    /// CutWhileLoading has no branch of its own in the test: it is the plain course of asking for
    /// the city, waiting until loading begins and cutting the line.
    /// </summary>
    public enum Mishap
    {
        CutWhileLoading, EntryForgotten, AnswerLost, AnotherWishWhileLoading, CutBehindAGate, CutWhileLoadingTheFirstMap,
        CutWhileTheNextCharacterEnters, CutAfterTheTrial,
    }

    private static GameSceneManager Scene => GameSceneManager.Instance;

    [Theory]
    [InlineData(Mishap.CutWhileLoading)]
    [InlineData(Mishap.EntryForgotten)]
    [InlineData(Mishap.AnswerLost)]
    [InlineData(Mishap.AnotherWishWhileLoading)]
    [InlineData(Mishap.CutBehindAGate)]
    [InlineData(Mishap.CutWhileLoadingTheFirstMap)]
    [InlineData(Mishap.CutWhileTheNextCharacterEnters)]
    [InlineData(Mishap.CutAfterTheTrial)]   // where nobody has a name over the head
    public async Task The_player_arrives_in_the_city(Mishap mishap)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        // The map the player leaves, still null when the first map is the one disturbed. Return
        // needs it, and only after EntryForgotten, where it has been set.
        GameMap? left = null;
        if (mishap == Mishap.CutWhileLoadingTheFirstMap)
        {
            // Unlike Create, this returns before the first map has loaded, so the cut can fall
            // into that load.
            BeginToCreate("Ilka");
        }
        else
        {
            Create("Ilka");
            var from = mishap == Mishap.CutAfterTheTrial ? Trial : Field;
            Ask(from);
            // The first journey has to be over completely. Otherwise the later wait for a load to
            // begin could be met by this one.
            Until(() => Scene.mapId == from && Scene.IsLoadingAllOk);
            Until("NewMainMenuPanel");
            left = servers.Ask(world => world.Players.Single().Map);
            if (mishap == Mishap.CutWhileTheNextCharacterEnters) CreateAnother("Annika");
            else if (mishap == Mishap.CutBehindAGate) StepThroughGate(servers);
            else Ask(mishap == Mishap.AnotherWishWhileLoading ? Trial : City);
        }

        // In the other cases the client has noticed the change of map and is loading when the
        // mishap strikes. Here it hasn't even seen the answer.
        if (mishap == Mishap.AnswerLost) LoseTheAnswer(servers);
        else Until(() => !Scene.IsLoadingAllOk);
        // The second wish replaces the first while the trial's map is still loading. This is the
        // one case without a cut.
        if (mishap == Mishap.AnotherWishWhileLoading) Ask(City);
        else Cut(servers);
        // The server now has the player back on the old map, yet the journey must still end in the
        // city.
        if (mishap == Mishap.EntryForgotten) Return(servers, left!);

        // The scene's name and the end of loading don't tell whether the server has sent its
        // surroundings. An Npc among the entities does.
        Until(() => Scenes.ActiveName == "City" && Scene.IsLoadingAllOk && Scene.entities!.GetAll().OfType<Npc>().Any());
        Until("NewMainMenuPanel");
        Walk(2, -8);
        Assert.Equal((City, "City"), (servers.Ask(world => world.Players.Single().Map.Plan.Id), Scenes.ActiveName));
        // The label over the head must be there again and visible, also after the trial, where
        // names are not shown.
        Assert.Contains(UIManager.Instance.FindUISceneByName("TextFollowPanel")!.GameObject.GetAllInChildren<Text>(),
            text => text.IsActiveAndEnabled && text.Value == Scene.localPlayer!.Name);
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task Who_loses_the_connection_on_the_way_to_another_line_is_not_refused_there()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Ask(Field);
        Until(() => Scenes.ActiveName == "Field");
        Until("NewMainMenuPanel");
        NetSender.Instance.SendRequestEnterLine(2);
        Until(() => !Scene.IsLoadingAllOk);
        Cut(servers);
        Until(() => Scene.IsOnMap);
        Step();
        Assert.DoesNotContain(EngineObject.FindAllOfType<Text>(), text => text.Value == LuaCallCS.String0("CommonError"));
        ExpectError("换线失败");
        Assert.Equal(2, servers.Ask(world => world.Players.Single().Map.Line));
    }

    /// <summary>
    /// Request sends the message directly, Menu taps the button as a player would, and Gate walks
    /// to the door in the scene.
    /// </summary>
    public enum Way { Request, Menu, Gate }

    [Theory]
    [InlineData(Way.Request, DeadLine.Closed)]
    [InlineData(Way.Request, DeadLine.KnownToBeClosed)]
    [InlineData(Way.Request, DeadLine.Silent)]
    [InlineData(Way.Menu, DeadLine.Closed)]
    [InlineData(Way.Menu, DeadLine.Silent)]
    [InlineData(Way.Gate, DeadLine.Silent)]
    public async Task A_way_that_is_taken_on_a_dead_line_opens_when_the_line_is_back(Way way, DeadLine line)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // The line dies before the way is taken, so the wish itself meets the dead connection.
        Lose(line, servers);
        switch (way)
        {
            case Way.Request: Ask(Field); break;
            case Way.Menu: Tap("NewMainMenuPanel", "Menu/Trial"); break;
            case Way.Gate:
                Until(() => Scene.transferDoor.Count > 0);
                var gate = Scene.transferDoor.Single();
                // Walk counts from the middle of the map, so the gate's absolute position is
                // turned into an offset: a gate 3 to the right of the middle is reached with (3,
                // 0).
                Walk(gate.position2d.x - MapSource.Middle.x, gate.position2d.y - MapSource.Middle.y);
                break;
        }
        Step(2);
        // The wish was made two frames ago, and only now does the client find the line dead. It
        // has to remember the wish until the line is restored.
        Scene.HeartBeater!.SetHeartBeatOutTime();
        Until(() => Scenes.ActiveName == (way == Way.Menu ? "Trial" : "Field") && Scene.HasArrived);
        Until("NewMainMenuPanel");
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_refused_or_late_way_leaves_the_player_where_the_server_has_it(bool isLate)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // A late answer still means that the server has moved the player, so the journey ends in
        // the field. A refusal leaves it in the city.
        Answers(servers, U2GS_RequestEnterMap.ID, isLate ? Answer.Late(3) : Answer.No(new GS2U_RequestEnterMapResult { m_result = 1 }));
        Ask(Field);
        Step(10);
        Walk(2, -8);
        // The special answer would otherwise still apply to requests made after the reconnection.
        servers.Tell(world => world.Answers.Clear());
        Cut(servers);
        Until(() => !Scene.HeartBeater!.IsConnecting());
        Step(40);
        Until("NewMainMenuPanel");
        Assert.Equal((isLate ? Field : City, isLate ? "Field" : "City"),
            (servers.Ask(world => world.Players.Single().Map.Plan.Id), Scenes.ActiveName));
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_never_arrives_on_a_map_is_told_and_logs_in_there(bool isRefused)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        // The server has already agreed to the change of map, and it is the entry that fails. That
        // is why the player finds itself in the field after logging in again.
        Answers(servers, U2GS_EnterMap.ID, isRefused ? Answer.No(new GS2U_EnterMapResult { m_result = 1 }) : Answer.Silence);
        Ask(Field);
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        LogInAgain();
        Until(() => Scenes.ActiveName == "Field" && Scene.HasArrived);
        Until("NewMainMenuPanel");
        Walk(2, -8);
    }

    [Fact]
    public async Task The_dead_stay_dead_after_a_lost_connection_and_revive_on_the_next_map()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Ask(Field);
        Until(() => Scenes.ActiveName == "Field" && Scene.monsters.Count > 0);
        Until("BattleDamagePanel");
        Assert.False(Find<Button>("BattleDamagePanel", "Open").IsActiveAndEnabled); // Only the client's own fights are counted.

        // This is the server's own object, so it is used only inside Tell and Ask from here on.
        var hero = servers.Ask(world => world.Players.Single());
        // Damage equal to the hero's whole health kills it with one blow.
        servers.Tell(_ => hero.Map.ApplyDamage(hero, hero.Map.Monsters.First(), 0, hero.Hp, 0));
        Until(() => Scene.localPlayer!.IsDead());
        Cut(servers);
        Until(() => !Scene.HeartBeater!.IsConnecting());
        // The client was dead before the cut as well, so the check means something only once the
        // server's answers have come in.
        AwaitAllAnswers();
        Assert.True(Scene.localPlayer!.IsDead());

        Ask(City);
        Until(() => Scenes.ActiveName == "City" && Scene.IsLoadingAllOk && !Scene.localPlayer.IsDead());
        // The change of map must revive the player on the server too, not just in the client.
        Assert.False(servers.Ask(_ => hero.IsDead));
    }

    [Fact]
    public async Task A_task_continues_after_a_lost_connection()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Until(() => TaskManager.Instance.GetCurrentTaskID() == 101);
        Tap("NewMainMenuPanel", "Task");
        // The cut falls while the character is walking to its task. The dialogue must then open
        // without a second tap.
        Until(() => Scene.localPlayer!.IsMoveState());
        Cut(servers);
        Until(() => !Scene.HeartBeater!.IsConnecting());
        Until(() => LuaCallCS.UIIsOpenByName("TaskDialoguePanel"));
    }

    /// <summary>
    /// The number of frames sets how far the load has come when the servers restart, from its
    /// beginning to the wait for the last answer.
    /// </summary>
    [Theory]
    [InlineData(true, 1)]   // the login's scene is still there
    [InlineData(true, 12)]
    [InlineData(false, 4)]
    [InlineData(false, 16)] // only the answer is missing, and it never comes
    public async Task Who_loses_the_session_while_a_map_loads_can_log_in_again(bool isFirstMap, int frames)
    {
        // These servers are handed to RestartServers, and the test disposes of the ones it gets
        // back.
        var servers = await StartServers();
        GameStart.Start();
        if (isFirstMap) BeginToCreate("Ilka");
        else
        {
            Create("Ilka");
            Ask(Field);
        }
        Until(() => !Scene.IsLoadingAllOk);
        Step(frames);
        await using var restarted = await RestartServers(servers);
        Until(() => SinglePanelManger.Instance.messageBoxPanel is { active: true });
        // Behind this last message nobody tries again.
        Step(230);
        // A paused heartbeat shows that the client has given up and waits for the button.
        Assert.True(Scene.HeartBeater!.IsPaused());
        Tap(SinglePanelManger.Instance.messageBoxPanel!.Transform.Find("OkBtn")!);
        Until("LoginPanel");
        // So long would the rest of the map take.
        Step(60);
        LogInAgain();
        Until("NewMainMenuPanel");
        Walk(2, -8);
    }

    [Fact]
    public async Task Who_loses_the_character_to_another_window_while_a_map_loads_gets_it_back()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        BeginToCreate("Ilka");
        Until(() => !Scene.IsLoadingAllOk);
        // This does to the player what a login from another window does: the login count rises,
        // the unfinished entry is dropped and the old line is closed. The client must then win the
        // character back without a message to confirm.
        servers.Tell(world =>
        {
            var player = world.Players.Single();
            player.Login++;
            player.IsLoading = player.IsEntering = player.IsNewlyLoggedIn = false;
            player.Peer!.Close();
        });
        Until("NewMainMenuPanel");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task An_error_while_reconnecting_leads_to_another_attempt(bool isSilent)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Cut(servers);
        if (isSilent)
        {
            // Only the client gets time here, so its attempt to reconnect stays unanswered for 120
            // frames.
            for (var frame = 0; frame < 120; frame++) StepAlone();
        }
        else
        {
            // The answer that lets the player in is still on its way then.
            Until(() => servers.Ask(world => world.Players.Single().Peer != null));
            // The peer is set again as soon as the server has taken the player back, so this
            // closes the second connection and not the first.
            servers.Tell(world => world.Players.Single().Peer!.Close());
        }

        // A connected line is not enough: the entities must have come back as well, which shows
        // that the session is restored.
        Until(() => !Scene.HeartBeater!.IsConnecting() && Networker.Instance.isConnected && Scene.entities!.GetAll().OfType<Npc>().Any());
        Walk(2, -8);
        Assert.Empty(ServerLog);
    }

    /// <summary>
    /// The two messages have to go before the base class is disposed. They are matched as whole
    /// texts, so any other error stays in the list.
    /// </summary>
    public override void Dispose()
    {
        // A request may meet the connection that the test has just cut.
        Errors.RemoveAll(static error => error is "TcpClient.Connected == false" or "SocketClient.OnDisconnected: Exception, Broken pipe");
        base.Dispose();
    }

    // The first beat may be answered by the one that the restored session sent itself.
    private void AwaitAllAnswers()
    {
        for (var beat = 0; beat < 2; beat++)
        {
            // Declared inside the loop, so each beat waits for its own answer.
            var answered = false;
            Scene.HeartBeater!.SendHeartBeat(() => answered = true, true);
            Until(() => answered);
        }
    }

    // The first character's line is dead by then, so it can't log out.
    private void CreateAnother(string name)
    {
        // The old line is dropped before the return to the login, and the next character is
        // created through the panels like a player's second one.
        Networker.Instance.Disconnect(false);
        Scene.HeartBeater!.BackToLogin();
        LogIn("Someone");
        Until("ChooseRolePanel");
        Tap("ChooseRolePanel", "Box/Create");
        Find<InputField>("CreateRolePanel", "Box/Name").Value = name;
        Tap("CreateRolePanel", "Box/Create");
    }

    private static void StepThroughGate(Servers servers)
    {
        // The server is told that the player stands at the gate, which saves the walk. The
        // position must be set before the teleporter is used.
        servers.Tell(world =>
        {
            var player = world.Players.Single();
            (player.X, player.Z) = (player.Map.Plan.Gates[0].X, player.Map.Plan.Gates[0].Z);
        });
        NetSender.Instance.SendUseTeleporter(Codes.Teleporter(1));
    }

    // Not every server keeps an entry that the client hasn't completed.
    private static void Return(Servers servers, GameMap map) => servers.Tell(world =>
    {
        var player = world.Players.Single();
        (player.Map, player.IsLoading, player.IsEntering) = (map, false, false);
    });

    /// <summary>
    /// The answer stays in force for this kind of request until it is replaced or cleared.
    /// </summary>
    private static void Answers(Servers servers, ushort request, Answer answer) => servers.Tell(world => world.Answers[request] = answer);

    /// <summary>
    /// This only sends the wish. Whoever calls it has to wait for the load or the arrival.
    /// </summary>
    private static void Ask(uint map) => Networker.Instance.SendMessage(new U2GS_RequestEnterMap { m_mapDataID = map });

    // The game does not run meanwhile, so it never takes the answer from its connection.
    private static void LoseTheAnswer(Servers servers)
    {
        // The servers alone get a tenth of a second, enough to move the player to the city, as the
        // next check makes sure.
        servers.Advance(0.1);
        Assert.Equal(City, servers.Ask(world => world.Players.Single().Map.Plan.Id));
    }

    /// <summary>
    /// Closing the peer ends the server's side. Setting the heartbeat out of time makes the client
    /// notice now and not after a real timeout.
    /// </summary>
    private static void Cut(Servers servers)
    {
        servers.Tell(world => world.Players.Single().Peer!.Close());
        Scene.HeartBeater!.SetHeartBeatOutTime();
    }
}
