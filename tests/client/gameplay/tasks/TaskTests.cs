/*
 * Tests how the client's TaskManager takes in the server's task messages, picks the next step of a
 * task, leads the player there and reports back. The constructor writes a small world of tables,
 * two maps and Lua scripts, then creates the manager. A test usually enters the town, receives a
 * task list through Have, deals a task and lets frames pass with Play. It then compares the
 * manager's state, the Lua calls gathered in Noted and the messages returned by Requests. Reading
 * Requests also empties it, so a later check sees newer messages only.
 */
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Network.Messages;
using UniCinematic;
using VeRazov;
using Xunit;
using static Mirad.TaskManager;

namespace Mirad.Tests;

public sealed class TaskTests : SceneTest
{
    private const int Elder = 50, Talk = 1, Hunt = 2, Journey = 3, Delve = 4, FarTalk = 5, Other = 6, Last = 9, Descend = 8, Entrance = 60,
        ForGuild = 17, FarJourney = 18, TalkAnywhere = 19;

    /// <summary>
    /// The data is written before the manager is created and given tasks.lua. Tests that need other
    /// rows or another map write them again before they call Enter.
    /// </summary>
    public TaskTests()
    {
        const string Reward = "rewardauto,rewardtrigerid,reward_cutsenceid";
        // Values are matched to the header by position, and a row may stop early, which leaves its
        // remaining columns empty. Hunt reads as type 2, group 1, target type 1, three to reach,
        // in the town at (15, 15), with the Elder as rewardtrigerid.
        Table("Task", $"""
            ID,type,task_groupid,target_type,target_num,scenes,trigerid,task_cutsenceid,pos_x,pos_z,mapid,battleauto,{Reward}
            {Talk},0,0,0,1,{Town},{Elder},1,,,,1,1
            {Hunt},2,1,1,3,{Town},,,15,15,,1,1,{Elder},1
            {Journey},0,0,8,1,{Town},,,12,6
            {Delve},6,0,9,1,{Town},{Elder},1,,,77
            {FarTalk},0,0,0,1,{Field},{Elder},1
            {Other},2,0,12,2
            {Descend},0,0,2,1,{Town},{Entrance},,,,77
            7,2,1,12,1
            13,1,0,12,2
            15,1,0,12,2
            {ForGuild},7,0,12,2
            {FarJourney},0,0,8,1,{Field},,,12,6
            {TalkAnywhere},0,0,0,1,,{Elder},1
            """);
        // Task 9 is named as the last task but has no row above, so dealing it starts nothing.
        Table("globalSetup", $"Index,Param\nLastTask,{Last}\nThreadTrigger,{Entrance}");
        Map("town", Person(10, 10));
        Map("field", Person(4, 5));
        // A function made by note records its word and argument, so an update of task 13 is heard
        // as "progress13". RefreshAutoMark empties following before it deals the task, so a
        // refresh raised by that very call finds nothing to start again.
        Write("Scripts/tasks.lua", """
            return {
              TaskListMsgCall = note "list", TaskProgressUpdateMsgCall = note "progress", OpenTargetUI = note "target", CloseUI = note "close",
              activeInfoListMsgCall = note "activities", activeInfoUpdateMsgCall = note "activity",
              RefreshAutoMark = function()
                local task = following
                following = nil
                if task then TaskManager.Instance:DealTask(task) end
              end,
            }
            """);
        // canEnter is a Lua global that is read when the function is called, so a test can still
        // set the answer after this.
        Scripts("GuideTask = {}; FBProg = { CopyOrTask = note 'copy' }; FBManager = { isCanEnterMap = function() return canEnter end }");
        TaskManager.Create();
        Tasks.SetLuaCallback("tasks.lua");
    }

    private static TaskManager Tasks => TaskManager.Instance;

    /// <summary>
    /// Builds the map entry of one person. The rotation 0,0,0,1 turns nothing, so the person faces
    /// along z; the places where a talk is held are measured from that.
    /// </summary>
    internal static string Person(int x, int z) => $"""
        <Object type="Object" name="[NpcStub]"><Object type="Object" name="NpcStub{Elder}">
          <component type="Transform" value="{x},0,{z},0,0,0,1"/>
          <component type="Component" valueType="MapElement.NpcStub">
            <m_id type="Atom" valueType="System.Int32" value="{Elder}"/><m_dataId type="Atom" valueType="System.Int32" value="{Elder}"/>
          </component>
        </Object></Object>
        """;

    /// <summary>
    /// Plays the server's full task list. It replaces what the manager held, so a task that is left
    /// out is gone.
    /// </summary>
    private static void Have(params (int Id, uint Progress)[] tasks) =>
        Receive(new GS2U_TaskInfo
        {
            m_acceptedList = [.. tasks.Select(task => new TaskProgress { m_taskID = (uint)task.Id,
            m_progress = task.Progress })]
        });

    /// <summary>
    /// Plays the server's update of one count. With an error code other than 0 the manager has to
    /// leave its count as it was.
    /// </summary>
    private static void Progress(int id, uint progress, uint error = 0) =>
        Receive(new GS2U_TaskProgressUpdate { m_taskID = (uint)id, m_progress = progress, m_errorCode = error });

    /// <summary>
    /// Covers a repeated ID (15) and one without a row (404), which turns up in neither list. Award
    /// tasks are ordered by task_groupid: Other has group 0 and comes first, while 7 and Hunt share
    /// group 1 and keep the order in which they were received.
    /// </summary>
    [Fact]
    public void Tasks_are_sorted_into_their_lists()
    {
        Have((15, 1), (7, 0), (13, 0), (15, 2), (Hunt, 0), (404, 0), (Other, 0), (Talk, 0), (Delve, 0));
        Progress(13, 2);
        Progress(Talk, 1, error: 5);

        Assert.Equal([(13u, 2u), (15u, 1u), (15u, 2u)], Tasks.GetDailyTaskList().Select(task => (task.m_taskID, task.m_progress)));
        Assert.Equal([Other, 7, Hunt], Tasks.GetAwardTaskList().Select(task => (int)task.m_taskID));
        // Talk stays at 0 because its update carried an error. The daily task 13 gives -1 here
        // although its count is 2.
        Assert.Equal((Talk, 0, 0, -1), (Tasks.GetCurrentTaskID(), Tasks.GetCurProgress(Talk), Tasks.GetCurProgress(Delve), Tasks.GetCurProgress(13)));
        // Task 13 has reached its target_num of 2. For 15 the answer is no: its first entry stands
        // at 1, though the second stands at 2.
        Assert.Equal((true, false), (Tasks.CanGetActiveReward(13), Tasks.CanGetActiveReward(15)));

        Have();
        Assert.Equal((0, Talk), (Tasks.GetCurrentTaskID(), Tasks.MainTaskData?.ID ?? Talk));
        Assert.Empty(Tasks.GetAwardTaskList());
        // Two lists were received but one is heard, as the empty one is not passed on to the
        // scripts. Neither is the refused update of Talk.
        Assert.Equal("list progress13", Noted);
    }

    /// <summary>
    /// The expected step follows from the count. Hunt needs 3, so 2 leads to its own position and 3
    /// to the Elder. Other needs 2 and has no place to go, so at 1 the target window opens instead.
    /// A full count without a rewardtrigerid is handed in at once.
    /// </summary>
    [Theory]
    [InlineData(Talk, 0, Journey, typeof(GoToTriggerAction), false, "close")] // Any main task stands for the player's own.
    [InlineData(Talk, 1, Talk, null, true, "")]
    [InlineData(Hunt, 2, Hunt, typeof(GoToPositionAction), false, "close")]
    [InlineData(Hunt, 3, Hunt, typeof(GoToTriggerAction), false, "close")] // Back to whom it is handed in.
    [InlineData(Other, 1, Other, null, false, "target6 close")]
    [InlineData(Other, 2, Other, null, true, "")]
    [InlineData(Talk, 0, Last, null, false, "")]
    public void Dealing_a_task_begins_with_what_is_left_of_it(int had, uint progress, int dealt, Type? step, bool handedIn, string heard)
    {
        Enter(Town, 2, 2);
        Have((had, progress));
        Tasks.DealTask(dealt);

        Assert.Equal(step, Tasks.GetCurrentTask()?.GetCurrentAction()?.GetType());
        Assert.Equal(handedIn ? [(uint)had] : [], Requests<U2GS_TaskComplete>().Select(request => request.m_taskID));
        Assert.Equal($"list {heard}".Trim(), Noted);
    }

    /// <summary>
    /// The 5 for Other and the 2 of 3 for Hunt must both leave the hunt running. The 3 then ends
    /// it, whether it comes as an update or within a new list. The client itself sends no progress,
    /// since these counts come from the server.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // after a lost connection
    public void Only_its_own_count_ends_a_hunt(bool comesWithTheList)
    {
        Enter(Town, 2, 2);
        Have((Hunt, 0), (Other, 0));
        Tasks.DealTask(Hunt);
        Progress(Other, 5);
        Progress(Hunt, 2);
        Play(1);
        Assert.Equal(1, Tasks.GetTaskAutoMark(Hunt));

        if (comesWithTheList) Have((Hunt, 3));
        else Progress(Hunt, 3);
        Play(1);
        Assert.False(Tasks.isInTaskAction);
        Assert.Empty(Requests<U2GS_TaskProgressUpdate>());
    }

    /// <summary>
    /// The full count arrives twice more while the player walks to the Elder, once as an update and
    /// once in a list. Were either taken for a fresh completion, the walk would be cut off before
    /// the task is handed in.
    /// </summary>
    [Fact]
    public void A_full_count_that_comes_again_does_not_end_the_way_back()
    {
        Enter(Town, 2, 2);
        Have((Hunt, 3));
        Tasks.DealTask(Hunt);
        Progress(Hunt, 3);
        Have((Hunt, 3), (Other, 0));
        Play(2);
        Assert.IsType<GoToTriggerAction>(Tasks.GetCurrentTask()?.GetCurrentAction());
    }

    /// <summary>
    /// Dealing a task marks that the player has begun, and the next list then goes on by itself.
    /// The manager outlives the login, so BackToLogin has to clear that mark.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]   // the next character has not asked for that
    public void One_task_leads_to_the_next_once_the_player_has_begun(bool logsOut, bool goesOn)
    {
        var player = Enter(Town, 2, 2);
        Have((Hunt, 0));
        Tasks.DealTask(Hunt);
        if (logsOut) player.BackToLogin();
        Have((Hunt, 0));
        Assert.Equal(goesOn, Tasks.IsAutoTask(Hunt));
    }

    /// <summary>
    /// Clearing the target ends the step without counting as an arrival, so no progress is sent.
    /// CheakAndDoTask answers true here, yet no step runs after it.
    /// </summary>
    [Fact]
    public void A_player_who_stops_on_the_way_to_a_task_is_not_sent_again()
    {
        var player = Enter(Town, 2, 2);
        Have((Talk, 0));
        Tasks.DealMainTask();
        Play(3);
        player.ClearMoveTarget();
        Play(3);

        Assert.True(Tasks.CheakAndDoTask(Talk));
        Assert.False(Tasks.isInTaskAction);
        Assert.Empty(Requests<U2GS_TaskProgressUpdate>());
    }

    /// <summary>
    /// The move to (4, 2) takes the place of the task's walk. The step and the PathFinding flag
    /// must both be gone afterwards, so that the second DealTask starts from a clean state and sets
    /// the player walking again.
    /// </summary>
    [Theory]
    [InlineData(Talk)]
    [InlineData(Hunt)]
    public void A_task_can_be_taken_up_again_after_the_player_has_walked_elsewhere(int task)
    {
        var player = Enter(Town, 2, 2);
        Have((task, 0));
        Tasks.DealTask(task);
        Play(3);
        Assert.True(player.SetMoveTarget(new(4, 2), null));
        Play(30);
        Assert.Equal((false, false), (Tasks.isInTaskAction, player.HasFlag(ECharacterFlag.PathFinding)));
        Tasks.DealTask(task);
        Play(3);
        Assert.True(player.IsMoveState());
    }

    [Fact]
    public void The_sign_of_being_led_ends_with_the_walk_to_a_trigger()
    {
        Scripts("signs = { playPathFindingVFX = note 'on', stopPathFindingVFX = note 'off' }");
        UIVFXManager.Instance.SetLuaCallback((LuaTable)LuaConfigManager.Instance.G_Table!["signs"]!);
        var player = Enter(Town, 2, 2);
        Assert.True(Scene.LocalPlayerMoveToTrigger(Elder));
        Assert.EndsWith("on", Noted);
        Play(100);
        Assert.EndsWith("on off", Noted);
        // A dead player is refused the walk, and the record still ends with "off": the sign may
        // only be switched on for a walk that really begins.
        player.Dead();
        Assert.False(Scene.LocalPlayerMoveToTrigger(Elder));
        Assert.EndsWith("off", Noted);
    }

    /// <summary>
    /// Talk walks to a trigger and Hunt to a position, so both ways of leading are tried. A step
    /// that stayed open here would wait for an arrival that cannot come.
    /// </summary>
    [Theory]
    [InlineData(Talk)]
    [InlineData(Hunt)]
    public void A_player_who_cannot_walk_is_not_led_to_a_task(int task)
    {
        var player = Enter(Town, 2, 2);
        Have((task, 0));
        player.Dead();
        Tasks.DealTask(task);
        Play(3);

        Assert.Equal((false, false), (Tasks.isInTaskAction, player.HasFlag(ECharacterFlag.PathFinding)));
    }

    /// <summary>
    /// FarTalk lies in the field while the player is in the town. Only a true from isCanEnterMap
    /// leads to a request; a missing answer counts as a refusal. The step is over in all three
    /// cases, which leaves the manager free for another task.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    [InlineData(null, false)]
    public void A_map_without_a_gate_is_asked_for_when_the_scripts_allow(bool? answer, bool asks)
    {
        Enter(Town, 2, 2);
        LuaConfigManager.Instance.G_Table!.LocalLuaTable!["canEnter"] = answer;
        Have((FarTalk, 0));
        Tasks.DealMainTask();
        Play(4);

        Assert.False(Tasks.isInTaskAction);
        Assert.Equal(asks ? [(uint)Field] : [], Requests<U2GS_RequestEnterMap>().Select(request => request.m_mapDataID));
    }

    /// <summary>
    /// Even Journey, whose map the player is already on, begins with a request. After the server's
    /// answer the current map decides: Journey is in the right one and moves the player to its own
    /// (12, 6), while FarJourney is still in the town, so the player stands at the server's (3, 3)
    /// and the task stays open.
    /// </summary>
    [Theory]
    [InlineData(Journey, 12, 6)]
    [InlineData(FarJourney, 3, 3)] // The server has refused the other map.
    public void A_journey_ends_at_its_own_place_on_its_map_whatever_the_server_says(int task, float x, float z)
    {
        var player = Enter(Town, 2, 2);
        Have((task, 0));
        Tasks.DealMainTask();
        Assert.Single(Requests<U2GS_RequestEnterMap>());
        // Meanwhile the answer may just take a while.
        Tasks.DealMainTask();
        Assert.Empty(Requests<U2GS_RequestEnterMap>());
        // After 110 frames without an answer the request no longer blocks, and the same call asks
        // once more.
        Play(110);
        Tasks.DealMainTask();
        Assert.Single(Requests<U2GS_RequestEnterMap>());
        Scene.EnterMapResult(3, 3, 1);
        Play(2);

        Assert.Equal(new Vector2(x, z), player.position2d);
        Assert.Equal(task == FarJourney, Tasks.isInTaskAction);
    }

    /// <summary>
    /// Drives a single step by hand, with its task set before Initialize and Enter. Delve's mapid
    /// of 77 becomes the requested dungeon, while Talk is of type 0 and goes to FBProg.CopyOrTask.
    /// </summary>
    [Theory]
    [InlineData(Delve, "", 77u)]
    [InlineData(Talk, "copy0", null)] // For a main task the scripts choose the way in.
    public void A_tasks_dungeon_is_asked_for(int task, string noted, uint? asked)
    {
        Enter(Town, 2, 2);
        var step = new TranslateSceneAction();
        step.SetRelevantTask(new DialogueAndTranslateTask(TaskData.Get(task)!));
        step.Initialize();
        step.Enter();

        Assert.Equal((noted, asked), (Noted, Requests<U2GS_EnterCopyMap>().SingleOrDefault()?.m_dungeonID));
        // The step finishes as Exception even though the request went out. What lasts is the
        // manager's Ready state, which the result of the dungeon is later judged by.
        Assert.Equal((TaskActionState.Exception, ETaskEnterDungeon.Ready), (step.GetActionState(), Tasks.taskDungeonState));
    }

    /// <summary>
    /// The entrance is a sphere of radius 2 around (14, 12). A player at (13, 12) is 1 away and
    /// inside from the start, so the panel must open without the edge being crossed.
    /// </summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(13, 12)] // Who stands in the entrance already does not come into it again.
    public void The_way_to_the_story_dungeon_ends_with_its_panel(float x, float z)
    {
        Map("town", $"""
            <Object type="Object" name="[UITrigger]"><Object type="Object" name="Trigger{Entrance}">
              <component type="Transform" value="14,0,12,0,0,0,1"/>
              <component type="SphereCollider" value="True,0,0,0,2"/>
              <component type="Component" valueType="MapElement.UITrigger">{MapText.Number("m_id", Entrance)}</component>
            </Object></Object>
            """);
        Write("Scripts/places.lua", "return { openPanel = note 'panel' }");
        var player = Enter(Town, x, z);
        Scene.InitUITriggerManager("places.lua");
        Have((Descend, 0));
        Tasks.DealMainTask();
        Play(80);

        // The dungeon offered is Descend's mapid. Reaching the panel does not fulfil the task, so
        // no progress may be sent below.
        Assert.Equal(("list close close panel1", 77), (Noted, Scene.m_TriggerMainDungeonID));
        Assert.InRange(Vector2.Distance(player.position2d, new(14, 12)), 0, 1.01f);
        Assert.False(Tasks.isInTaskAction || player.HasFlag(ECharacterFlag.PathFinding));
        Assert.Empty(Requests<U2GS_TaskProgressUpdate>());
    }

    /// <summary>
    /// The server names (12, 14). The player stays at (2, 2) only when the field was both asked for
    /// and loaded. With nothing asked for (0), or with the town that the player was already in, the
    /// server's place is taken.
    /// </summary>
    [Theory, InlineData(Field, 2, 2), InlineData(0, 12, 14), InlineData(Town, 12, 14)]
    public void Only_in_the_dungeon_that_was_asked_for_the_player_keeps_its_place(int asked, float x, float z)
    {
        // Both maps have the same scenery.
        Table("Mapsetting", $"""
            ID,MapRes,MapAi,PathGrid,WayPoint,MapInfo_Loc,OnClient
            {Town},town,1,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0
            {Field},town,1,town_PathGrid.bytes,town_wayPoint.bytes,town_MapInfo.xml,0
            """);
        var player = Enter(Town, 2, 2);
        Tasks.AwaitDungeon(asked);
        Scene.LoadScene(asked == Field ? Field : Town);
        Play(60);
        Scene.EnterMapResult(12, 14, 1);
        Assert.Equal(new Vector2(x, z), player.position2d);
    }

    [Theory]
    [InlineData(true, false, 0)]
    [InlineData(false, true, Town)]
    public void Who_wins_a_tasks_dungeon_stays_where_it_is(bool won, bool isPutBack, int failedMap)
    {
        Enter(Town, 2, 2);
        Tasks.taskDungeonState = ETaskEnterDungeon.Ready;
        Scene.EnterMapResult(3, 3, 1);
        if (won) Tasks.BattleWin();
        else Tasks.BattleFail();

        // The order of the two calls matters. A win spares the player one reset and the first call
        // uses that up, so the second answers true again. A loss answers true both times and keeps
        // the town as lastFailMapID.
        Assert.Equal((isPutBack, failedMap, true), (Tasks.NeedResetPosition(), Tasks.lastFailMapID, Tasks.NeedResetPosition()));
    }

    /// <summary>
    /// A talk is held 2 units from the person. In the field, (4, 5) gives (4, 7), straight ahead.
    /// In the town, (10, 10) would give (10, 12), where the wall is, so the place is turned by 30
    /// degrees: 10 + 2 sin 30° = 11 and 10 + 2 cos 30° = 11.73. Hunt has its own position until its
    /// count is full, and a finished Talk yields the player's own place.
    /// </summary>
    [Theory]
    [InlineData(Talk, 0, 11, 11.73f)] // Straight in front of the person stands a wall.
    [InlineData(TalkAnywhere, 0, 11, 11.73f)]
    [InlineData(FarTalk, 0, 4, 7)]
    [InlineData(Hunt, 0, 15, 15)]
    [InlineData(Hunt, 3, 11, 11.73f)]
    [InlineData(Talk, 1, 2, 2)]
    public void A_task_goes_on_at_a_free_place(int task, uint progress, float x, float z)
    {
        Ground("town", [.. Enumerable.Range(0, 40).Select(line => line is 15 or 16 ? new string('.', 19) + "##" + new string('.', 19)
            : new string('.', 40))]);
        Enter(Town, 2, 2);
        Have((task, progress));

        Assert.InRange(Vector2.Distance(new(x, z), Tasks.GetTaskNextDealPos(task)), 0, 0.01f);
    }

    [Theory, InlineData(null), InlineData(Hunt)]
    public void A_cinematic_is_reported_when_it_has_been_watched_to_its_end(int? following)
    {
        Table("Task", $"ID,type,target_type,target_num,scenes,animation\n{Talk},0,6,1,{Town},Dawn\n{Hunt},2,1,3,{Town},");
        Write("Cinematics/town.byte", CinematicFile.FromText("town", "clip Dawn\ncamera\n30 place 1 2 3"));
        CinematicManager.Create();
        Enter(Town, 2, 2);
        Assert.True(CinematicManager.Instance.LoadCinematic(ResourcesUtils.GetAssetRealPath("Cinematics/town.byte")));
        Have((Talk, 0));
        Tasks.DealMainTask();
        Play(5);
        Assert.Equal((true, 0), (Scene.IsCombatWait, Requests<U2GS_TaskProgressUpdate>().Count));
        // Set while the cinematic runs, so that a later refresh deals Hunt through
        // RefreshAutoMark. Talk's progress must still be sent exactly once, although the scripts
        // have turned to another task.
        LuaConfigManager.Instance.G_Table!.LocalLuaTable!["following"] = following;
        Play(15);
        Assert.Equal((false, 1), (Scene.IsCombatWait, Requests<U2GS_TaskProgressUpdate>().Count));
    }

    /// <summary>
    /// With no clip to play there is no end to wait for. The task is reported as if watched and the
    /// lack is logged, or the player would be stuck.
    /// </summary>
    [Fact]
    public void A_task_does_not_wait_for_a_cinematic_that_the_map_lacks()
    {
        Table("Task", $"ID,type,target_type,target_num,scenes,animation\n{Talk},0,6,1,{Town},Dawn");
        CinematicManager.Create();
        Enter(Town, 2, 2);
        Have((Talk, 0));
        Tasks.DealMainTask();
        Play(5);
        Assert.Single(Requests<U2GS_TaskProgressUpdate>());
        ExpectError("no cinematic \"Dawn\"");
    }

    [Fact]
    public void The_people_of_a_task_come_and_go_as_the_server_says()
    {
        Table("Npc", $"ID,type,modelid,multiple\n{Elder},0,1,100");
        // The entry leaves m_showState at 0, so the person is hidden when the map is entered.
        Receive(new GS2U_TaskNpcList { m_taskNpcList = [new() { m_npcID = Elder }] });
        Enter(Town, 2, 2);
        Assert.Empty(Scene.npcs);
        // The second 1 repeats the first and must not add a second person; the 0 then removes the
        // one there is.
        foreach (var shown in (byte[])[1, 1, 0])
        {
            Receive(new GS2U_TaskNpcUpdate { m_taskNpc = new() { m_npcID = Elder, m_showState = shown } });
            Play(2);
            Assert.Equal(shown, Scene.npcs.Count);
        }
    }

    /// <summary>
    /// Round 0 means that no guild task is running, so its count is forgotten and read as -1. The
    /// stage rewards are taken over either way.
    /// </summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(0, false)]
    public void A_guild_task_lasts_as_long_as_its_round(byte round, bool kept)
    {
        Have((ForGuild, 0));
        Progress(ForGuild, 1);
        Receive(new GS2U_GuildTaskSync { m_cur_rid = round, m_award_part_list = [1, 0] });

        Assert.Equal((kept ? 1 : -1, round), (Tasks.GetCurProgress(ForGuild), Tasks.GetCurrentGuildTaskSchedule()));
        Assert.Equal([1, 0], Tasks.GetGuildTaskStageReward());
    }

    /// <summary>
    /// Other has target_type 12 and so belongs to activity 12. Hunt has target_type 1, but activity
    /// 1 was only in the first list, which the second replaced, so the answer is null.
    /// </summary>
    [Fact]
    public void The_activity_of_a_task_is_that_of_its_target()
    {
        Receive(new GS2U_ActiveInfoList { m_activeInfoList = [new() { m_activeID = 1, m_usedCount = 9 }] });
        Receive(new GS2U_ActiveInfoList { m_activeInfoList = [new() { m_activeID = 12, m_usedCount = 1 }] });
        Receive(new GS2U_ActiveInfoUpdate { m_activeInfo = new() { m_activeID = 12, m_usedCount = 2 } });

        Assert.Equal((2u, null), (Tasks.GetActiveInfoByTaskID(Other)!.m_usedCount, Tasks.GetActiveInfoByTaskID(Hunt)));
        Assert.Equal("activities activities activity12", Noted);
    }

    /// <summary>
    /// The wall fills 34 of 40 cells and leaves a gap at one end, which the way points lead
    /// through. The straight line from (2, 2) to Hunt's (15, 15) is cut by it, so a flight is
    /// offered; without the wall it is not.
    /// </summary>
    [Theory]
    [InlineData(FarTalk, 0, false, true)]
    [InlineData(Hunt, 0, true, true)]
    [InlineData(Hunt, 0, false, false)] // the way is straight
    [InlineData(FarTalk, 1, false, false)] // nothing is left to do there
    public void A_flight_is_offered_to_other_maps_and_round_corners(int task, uint progress, bool hasWall, bool flies)
    {
        if (hasWall)
            Ground("town", [.. Enumerable.Range(0, 40).Select(line => (line is 20 or 21 ? new string('#', 34) : "").PadRight(40, '.'))]);
        Ways("town", ("South", 2, 3), ("Gap", 19, 7), ("Behind", 19, 13));
        Enter(Town, 2, 2);
        Have((task, progress));
        Assert.Equal(flies, Tasks.GetCanUseFly(task));
    }
}
