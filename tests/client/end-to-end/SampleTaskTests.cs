/*
 * Plays the sample's tasks from 101 to 104 through the real client, with one test for each way a
 * talk, a fight or a logout can go. A test starts the servers first, then the game, creates a
 * character, and drives it with taps and walks while Until and Step let the game run on. The
 * client's side is read from its singletons, while the server's world is read with servers.Ask and
 * changed with servers.Tell. Dialogues go through Listen, which checks who speaks before it taps
 * on to the next line.
 */
using Mirad.Engine;
using Network;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>The sample's chain of tasks, played against its servers.</summary>
public sealed class SampleTaskTests : EndToEndTest
{
    private const string Menu = "NewMainMenuPanel", Dialogue = "TaskDialoguePanel";

    private static TaskManager Tasks => TaskManager.Instance;

    /// <summary>
    /// Looks at the inner object of the map panel, so it tells whether the map is really active in
    /// the hierarchy and not just whether the panel counts as open.
    /// </summary>
    private static bool IsMapOpen() => Find<Transform>("WorldMapPanel", "Panel").GameObject.ActiveInHierarchy;

    [Theory, InlineData(false), InlineData(true)]   // one of them stands further away
    public async Task Who_comes_from_behind_looks_at_the_giver(bool isSecondHero)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        using var first = isSecondHero ? new Bystander(servers) : null;
        // The other hero has to be in the world before Ilka is created. Without a bystander the
        // condition holds at once.
        Until(() =>
        {
            first?.Listen();
            return first is null or { Self: not null };
        });
        Create("Ilka");
        Walk(20, -2);
        Tap(Menu, "Task");
        Until(() => LuaCallCS.UIIsOpenByName(Dialogue), seconds: 0.02f);
        // Leaves time for the turn to end before the angle is measured.
        Step(20);
        var (player, giver) = (GameSceneManager.Instance.localPlayer!, GameSceneManager.Instance.FindSceneObject(2001)!);
        // An angle of 0 means that the player looks straight at the giver, 180 that it has its
        // back to him.
        Assert.InRange(Maths.Vector3.Angle(player.transform!.Forward, giver.Transform.Position - player.position), 0, 10);
    }

    [Fact]
    public async Task A_player_talks_slays_wolves_and_comes_back()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        BeginToCreate("Ilka");
        Until(() => IsShown(101));
        Assert.False(Tasks.isInTaskAction);
        // Neither a talk from afar nor a task that isn't done counts.
        Tasks.SendGuideTaskUpdate(101);
        // Goes past TaskManager, straight to the server. That it had no effect shows below, where
        // the whole talk of task 101 is still to be played.
        Networker.Instance.SendMessage(new U2GS_TaskComplete { m_taskID = 101 });

        Tap(Menu, "Task");
        Listen("Old Wen", "Ilka", "Old Wen");
        Until(() => IsShown(102));
        // Two wolves are needed, which is also the progress that the friend must have reached
        // further down.
        Assert.Equal("Slay grey wolves (0/2)", Find<Text>(Menu, "Task/Hint").Value);
        // No active battle panel may be left on the hidden layer once the dialogue has closed.
        Assert.DoesNotContain(EngineObject.FindAllOfType<BattleUIScene>(), panel => panel.active && panel.GameObject.Layer == LayerUtils.Hide);
        // Guide 102 is showing, so a tap on a button it does not point to must open nothing.
        Tap(Menu, "Menu/Settings");
        Assert.False(LuaCallCS.UIIsOpenByName("SettingsPanel"));

        Tap(Menu, "Task");
        Until(() => Scenes.ActiveName == "Field");
        // A hint that comes while the map is open closes it.
        Until(() => LuaCallCS.UIIsOpenByName("WorldMapPanel"));
        BattleUIManager.Instance.OpenWorldMap(true);
        Assert.True(IsMapOpen());
        Until(() => IsShown(103));
        Until(() => !IsMapOpen());
        // Auto battle is off once the hint is up, so the loop below has to tap the skill button
        // itself.
        Assert.Equal((int)VeRazov.EAutoBattle.Close, GameSceneManager.Instance.localPlayer!.AI!.Level);
        // Somebody else has hit the wolves before, and has them counted too.
        var friend = servers.Ask(world =>
        {
            // The helper exists only in the server's world and has no client. With 1 Hp left a
            // wolf falls to the next hit, and being among its hunters is what earns the helper the
            // kill.
            var (map, career) = (world.Players.Single().Map, world.Players.Single().Career);
            var helper = new Sample.Player(new() { Task = 102 }, career) { Map = map };
            foreach (var monster in map.Monsters)
            {
                monster.Hp = 1;
                monster.Hunters.Add(helper);
            }
            return helper;
        });
        Until(() =>
        {
            // The id is asked again before each tap, so that no skill is used after the task has
            // moved on.
            if (Tasks.GetCurrentTaskID() == 102) Tap("UseSkillPanel", "Panel/Panel/Normal/Button_SkillBase");
            return Tasks.GetCurrentTaskID() == 103;
        });
        Assert.Equal(2u, friend.Hero.TaskProgress);
        Until(() => servers.Ask(world => world.Players.Single().Hero.Gold) > 0);
        Assert.False(Tasks.isInTaskAction);
        Tap(Menu, "Task");
        Until(() => LuaCallCS.UIIsOpenByName("TaskExplorePanel"));
        // Without speakers this only waits until the dialogue is the current action. Escape then
        // has to be handled by it, and the task must still go on to 104.
        Listen();
        Assert.True(UIManager.Instance.OnEscKeyDown());
        // The last one leads to the herb that the fox follows.
        Until(() => Tasks.GetCurrentTaskID() == 104);
        Tap(Menu, "Task");
        Until(() => Tasks.GetMainTask() == null);

        Until(() => Find<Text>(Menu, "Task/Name") is { IsActiveAndEnabled: true, Value: "All tasks are done" });
        Until(() => GameSceneManager.Instance.localPlayer!.Pet != null);
        // On the server, 0 stands for a hero without a task.
        Assert.Equal(0u, servers.Ask(world => world.Players.Single().Hero.Task));
        Assert.Empty(ServerLog);
    }

    [Theory]
    [InlineData(3, -3)]
    [InlineData(5.6f, -1.6f)]  // Behind him.
    public async Task Who_stops_beside_somebody_that_waits_for_a_talk_is_spoken_to_once(float x, float z)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Walk(x, z);
        // These are the first two of the three lines. The last one is kept back until the server's
        // idea of the position has changed, because the talk is reported when it ends.
        Listen("Old Wen", "Ilka");
        // A server that sees the player elsewhere names no next task.
        servers.Tell(world => world.Players.Single().X += 50);
        Listen("Old Wen");
        Step(30);
        // The player still stands beside him with task 101 open, which must not start the talk
        // again.
        Assert.Equal((101, false), (Tasks.GetCurrentTaskID(), Tasks.isInTaskAction));
    }

    [Fact]
    public async Task In_a_talk_the_player_turns_to_whom_it_talks_and_not_to_who_takes_the_task_back()
    {
        await using var servers = await StartServers();
        // The gate to the field takes it back.
        Write("GenerateData/Task.bin", Sample.TableFile.FromCsv("Task.csv", """
            ID,task_nameid,task_desid,target_num,scenes,trigerid,task_cutsenceid,rewardtrigerid,reward_cutsenceid,guide_gettask
            101,TaskKeeper,TaskKeeperHint,1,1001,2001,1011 1012 1013,1002,1031,101
            """));
        GameStart.Start();
        Create("Ilka");
        Walk(3, -3);
        Until(() => Tasks.isInTaskAction);
        Step(20);
        var (player, wen) = (GameSceneManager.Instance.localPlayer!, GameSceneManager.Instance.FindSceneObject(2001)!);
        // In the table above the talk is with 2001 and the reward comes from 1002, so facing 2001
        // shows that the first of them decides.
        Assert.InRange(Maths.Vector3.Angle(player.GetFacingDirection(), wen.Transform.Position - player.position), 0, 10);
    }

    [Fact]
    public async Task A_hero_is_saved_every_minute_and_gets_tasks_that_were_added_after_its_last_one()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("สมหญิง"); // Not all vowels in it are letters.
        servers.Tell(world =>
        {
            // With no current task and 101 to 103 done, 104 is the only one of the chain left to
            // give at the next login.
            var hero = world.Players.Single().Hero;
            (hero.Gold, hero.Task) = (77, 0);
            hero.DoneTasks.AddRange([101, 102, 103]);
        });
        // These steps have to span more than the minute between two saves.
        Step(610);
        // A new store reads the file itself, so the gold cannot come from the running server's
        // memory.
        Assert.Equal(77u, Assert.Single(new Sample.HeroStore(Folder + "/characters.json").Of("Someone")).Gold);

        GameSceneManager.Instance.HeartBeater!.BackToLogin();
        LogInAgain();
        Until(() => Tasks.GetCurrentTaskID() == 104);
    }

    /// <summary>
    /// What becomes of the client's report that the talk is over: the server answers with an error,
    /// the connection goes silent, or the answer is delayed.
    /// </summary>
    public enum Report { Refused, Lost, Late }

    [Theory]
    [InlineData(Report.Refused)]
    [InlineData(Report.Lost)]
    [InlineData(Report.Late)]
    public async Task A_talk_counts_once_and_is_only_repeated_if_the_server_has_not_accepted_it(Report report)
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Tap(Menu, "Task");
        // The server is changed only once the talk has begun, so the way there is normal and just
        // the report at its end is affected.
        Until(() => Tasks.GetCurrentTask()?.GetCurrentAction() is DialogueAction);
        if (report == Report.Lost) Lose(DeadLine.Silent, servers);
        else servers.Tell(world => world.Answers[U2GS_TaskProgressUpdate.ID] = report == Report.Late
            ? Sample.Answer.Late(1) : Sample.Answer.No(new GS2U_TaskProgressUpdate { m_taskID = 101, m_errorCode = 1 }));
        Listen("Old Wen", "Ilka", "Old Wen");
        Until(() => !Tasks.isInTaskAction);
        if (report == Report.Lost)
        {
            servers.Tell(world => world.Answers.Clear());
            // Makes the client take the connection for dead and connect again. Task 102 must then
            // follow without a second talk.
            GameSceneManager.Instance.HeartBeater!.SetHeartBeatOutTime();
            Until(() => !GameSceneManager.Instance.HeartBeater.IsConnecting());
        }
        else
        {
            Tap(Menu, "Task"); // Before the server's answer, or after it.
            if (report == Report.Refused)
            {
                // After a refusal the tap starts the talk anew, and all three lines have to be
                // heard again.
                Until(() => Tasks.GetCurrentTask()?.GetCurrentAction() is DialogueAction);
                servers.Tell(world => world.Answers.Clear());
                Listen("Old Wen", "Ilka", "Old Wen");
            }
        }
        Until(() => Tasks.GetCurrentTaskID() == 102);
    }

    [Fact]
    public async Task Who_logs_out_during_a_dialogue_does_not_see_the_clock_at_the_login()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Step(10);
        Tap(Menu, "Task");
        Until("TaskDialoguePanel");
        // During the dialogue the clock is hidden but still active, a state that the logout has to
        // end.
        Assert.True(SinglePanelManger.Instance.SysInfoPanel is { active: true, IsHidden: true });
        GameSceneManager.Instance.HeartBeater!.BackToLogin();
        Until("LoginPanel");
        Assert.False(SinglePanelManger.Instance.SysInfoPanel!.active);
    }

    /// <summary>
    /// The id is compared first, so the panel is only touched when a guide is current. The id alone
    /// is not enough, as the panel may not have reached its shown step yet.
    /// </summary>
    private static bool IsShown(int guide) =>
        LuaCallCS.GetGuideId() == guide && CSGuideManager.Instance.panel!.Step == GuidePanel.StepStatue.show;

    [Fact]
    public async Task A_dialogue_steps_aside_for_a_cinematic_and_goes_on_with_its_next_line()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Step(10);
        Tap(Menu, "Task");
        Listen("Old Wen");
        // The cinematic is written while the game runs and loaded by its path; "A" below is the
        // clip named in its text.
        var cinematic = Path.Combine(Common.PathUtils.STREAMINGASSETS_PATH, "aside.byte");
        File.WriteAllBytes(cinematic, Sample.CinematicFile.FromText("aside", "clip A\ncamera\n15 zoom 30"));
        Assert.True(UniCinematic.CinematicManager.Instance.LoadCinematic(cinematic));
        Assert.True(GameSceneManager.Instance.TryStartCinematic("A", 0, null));
        Step(2);
        Assert.False(UIManager.Instance.FindUISceneByName(Dialogue)!.active);

        Step(8);
        // Ilka's line was up when the cinematic began. It is passed over, so the third line, Old
        // Wen's again, comes next.
        Listen("Old Wen");
        Until(() => Tasks.GetCurrentTaskID() == 102 && UIManager.Instance.FindUISceneByName(Menu)!.active);
    }

    /// <summary>
    /// Waits once for a dialogue to begin, then for each name checks the speaker and taps Next.
    /// Fewer names than lines leave the dialogue open at the following line.
    /// </summary>
    private void Listen(params string[] speakers)
    {
        Until(() => Tasks.GetCurrentTask()?.GetCurrentAction() is DialogueAction);
        foreach (var speaker in speakers)
        {
            // Gives the panel time to show the new line before its speaker is read.
            Step(3);
            Assert.Equal(speaker, Find<Text>(Dialogue, "Box/Name").Value);
            Tap(Dialogue, "Next");
        }
    }
}
