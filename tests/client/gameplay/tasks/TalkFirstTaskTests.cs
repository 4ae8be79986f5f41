/*
 * Follows tasks that begin with a dialogue: the walk to the elder, the talk, then work or a
 * dungeon, and the report to the server. The Lua panels are stubs: they append each call to the
 * global string calls, and they count as finished only when a test sets talked or worked to true.
 * WalkAndTalk runs the shared first half and returns just after the dialogue has closed, so a test
 * can check what comes next.
 */
using Mirad.Engine;
using Mirad.Sample;
using Network.Messages;
using VeRazov;
using Xunit;
using static Mirad.TaskManager;

namespace Mirad.Tests;

/// <summary>Tasks that go on after their dialogue, from the walk to the last word to the server.</summary>
public sealed class TalkFirstTaskTests : MapScreenTest
{
    private const int Elder = 50, Work = 1, Delve = 2, Story = 3, Dungeon = 77;

    public TalkFirstTaskTests()
    {
        // Delve and Story differ only in their type, 2 and 0, which decides who opens the dungeon.
        // Work takes 3 seconds and plays the clip dig.
        Table("Task", $"""
            ID,type,target_type,target_num,scenes,trigerid,task_cutsenceid,time,mapid,act2
            {Work},2,{(int)ETargetType.DialogAndExplore},1,{Field},{Elder},4,3,,dig
            {Delve},2,{(int)ETargetType.DialogAndDungeon},1,{Field},{Elder},4,,{Dungeon}
            {Story},0,{(int)ETargetType.DialogAndDungeon},1,{Field},{Elder},4,,{Dungeon}
            """);
        // The body that WalkAndTalk puts on the player has number 11, so this row gives the player
        // a model that clips can be added to.
        Table("Model", "ID,Model,ModelLow\n11,Hero,Hero");
        Write("resources/Prefabs/Hero.tree.xml", "<Node/>");
        PackagedResources.Refresh();
        Map("field", TaskTests.Person(15, 10));
        Write("Scripts/ui/TaskPanel/TaskDialoguePanel.lua", """
            return {
              Enter = function(lines) talked, calls = false, calls .. "talk" .. lines[0] end,
              EnterByReplayTask = function() talked = false end,
              CheckFinish = function() return talked == true end,
            }
            """);
        Write("Scripts/ui/TaskPanel/TaskExplorePanel.lua", """
            return { Enter = function(seconds) calls = calls .. " work" .. seconds end, CheckFinish = function() return worked == true end }
            """);
        // calls has to be a string before a panel appends to it, since Lua can't join nil.
        Script("calls = ''; FBProg = { CopyOrTask = function(map) calls = calls .. ' copy' .. map end }");
        TaskManager.Create();
        UniCinematic.CinematicManager.Create();
    }

    private static TaskManager Tasks => TaskManager.Instance;
    /// <summary>
    /// The buttons are hidden by their layer while the panel itself stays open.
    /// </summary>
    private static bool ShowsButtons => At("BattleBasePanel").GameObject.Layer != LayerUtils.Hide;

    private void WalkAndTalk(int task, bool isKilled = false)
    {
        Arrive();
        Me.SetBaseProp(CharacterBaseAttribute.EquipmentBody, 11f);
        Pass(1);
        // The model has no clips, so those that the work and its end should play are added here.
        foreach (var clip in (ReadOnlySpan<string>)["idle", "dig"]) Me.animation!.AddAnimationClip(new Clip { Name = clip });
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = (uint)task }] });
        Tasks.DealTask(task);
        Pass(4);
        Assert.Equal(("talk4", true, false), (Global("calls"), Shows("TaskDialoguePanel"), ShowsButtons));
        // The player stops short of the elder at x = 15 or reaches it at most.
        Assert.InRange(Me.position.x, 13, 15);
        // Death has to come before the dialogue ends, so that the work begins with a dead player.
        if (isKilled) Receive(new GS2U_Dead { m_deadActorCode = Me.code });
        Script("talked = true");
        Pass(1);
        Assert.False(Shows("TaskDialoguePanel"));
    }

    [Fact]
    public void The_dead_do_not_move_at_work()
    {
        WalkAndTalk(Work, isKilled: true);
        // The work panel opens all the same; only the movement is left out.
        Assert.Equal(("talk4 work3", false), (Global("calls"), Me.animation!.IsPlaying("dig")));
    }

    [Fact]
    public void Work_follows_the_dialogue_and_is_reported_when_it_is_done()
    {
        WalkAndTalk(Work);
        Assert.Equal("talk4 work3", Global("calls"));
        Assert.Empty(Requests<U2GS_TaskProgressUpdate>());
        Assert.Equal("dig", Me.animation!.AnimationName);

        // The cinematic is running after half a second and over a second later. Meanwhile the work
        // panel is only hidden, and then it returns to its layer with the work still going on.
        UniCinematic.CinematicManager.Instance.LoadCinematic(CinematicTest.Cinematic("field", "clip Intro\ncamera\n30 zoom 20"));
        Assert.True(Scene.TryStartCinematic("Intro"));
        Pass(0.5);
        Assert.Equal(LayerUtils.Hide, At("TaskExplorePanel").GameObject.Layer);
        Pass(1);
        Assert.Equal((true, LayerUtils.UI), (Shows("TaskExplorePanel"), At("TaskExplorePanel").GameObject.Layer));
        Script("worked = true");
        Pass(1);
        Assert.Equal((uint)Work, Assert.Single(Requests<U2GS_TaskProgressUpdate>()).m_taskID);
        Assert.Equal("idle", Me.animation.AnimationName);
        Assert.Equal((false, false, true), (Tasks.isInTaskAction, IsOpen("TaskExplorePanel"), ShowsButtons));

        // The answer was lost with the line, and the list tells it.
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = Work, m_progress = 1 }] });
        // The progress of 1 has reached target_num, so dealing with the task hands it in and does
        // not start the walk again.
        Tasks.DealTask(Work);
        Assert.Single(Requests<U2GS_TaskComplete>());
    }

    [Fact]
    public void Work_that_is_done_is_reported_although_a_panel_has_opened_meanwhile()
    {
        WalkAndTalk(Work);
        // The panel has the trait stops-tasks, so opening it interrupts the task action. The work
        // was already going on, and its end must still be reported.
        Write("PrefabsInfo/UIPrefabPath.bin", PanelTable.FromCsv("panels.csv", "panel,template,traits,with\nShop,,stops-tasks,"));
        Write("resources/Shop.ui.xml", "<Node a=\"fill\"/>");
        PackagedResources.Refresh();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        UIManager.Instance.OpenScene<UIScene>("Shop");
        Script("worked = true");
        Pass(1);
        Assert.Single(Requests<U2GS_TaskProgressUpdate>());
    }

    [Fact]
    public void A_task_that_is_given_again_when_it_is_handed_in_can_be_begun_at_once()
    {
        // This task has a second dialogue for handing in. With progress 1 it starts there, and the
        // elder is near enough to need no long walk.
        Table("Task", $"""
            ID,type,target_type,target_num,scenes,trigerid,task_cutsenceid,rewardtrigerid,reward_cutsenceid
            {Work},2,{(int)ETargetType.Dialog},1,{Field},{Elder},4,{Elder},5
            """);
        Arrive().SetPosition(new(14, 0, 10), true);
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = Work, m_progress = 1 }] });
        Tasks.DealTask(Work);
        Pass(1);
        Script("talked = true");
        Pass(1);
        Assert.Single(Requests<U2GS_TaskComplete>());
        // The server gives the same task again under the same id, now without progress. Nothing
        // left over from handing it in may block the new start.
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = Work }] });
        Tasks.DealTask(Work);
        Assert.True(Tasks.isInTaskAction);
    }

    [Fact]
    public void The_dialogue_of_a_task_waits_for_that_of_the_map()
    {
        Arrive().SetPosition(new(14, 0, 10), true);
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = Work }] });
        // The map's dialogue is queued first. Two seconds later only talk7 has been called, and
        // the task's talk4 follows once that one is finished.
        Scene.DoWaitDialogue([7]);
        Tasks.DealTask(Work);
        Pass(2);
        Assert.Equal("talk7", Global("calls"));
        Script("talked = true");
        Pass(2);
        Assert.Equal("talk7talk4", Global("calls"));
    }

    [Theory, InlineData(true, EAutoBattle.Close), InlineData(false, EAutoBattle.Semi)]
    public void Who_likes_to_fight_by_itself_keeps_to_a_task_on_arrival(bool hasTask, EAutoBattle level)
    {
        // The wish to fight is stored under the player's code and has to be there before Fighter
        // brings the player in.
        StoredSettings.SetInt($"{LoadPlayer().code}AIControl", (int)EAutoBattle.Semi);
        Fighter(2, 10);
        Receive(new GS2U_TaskInfo { m_acceptedList = [new() { m_taskID = Work }] });
        Assert.False(Manager.isInitFinished());
        // The task is taken up while the arrival is still going on; the loop then waits up to 6
        // seconds for its end. With a task the stored Semi gives way to Close, without one it is
        // applied.
        if (hasTask) Tasks.DealTask(Work);
        for (var tenths = 0; tenths < 60 && !Manager.isInitFinished(); tenths++) Pass(0.1);
        Assert.Equal((hasTask, (int)level), (Tasks.isInTaskAction, Me.AI!.Level));
    }

    [Theory]
    [InlineData(Delve, "talk4", (uint)Dungeon)]
    [InlineData(Story, "talk4 copy77", null)] // For a main task the scripts choose the way in.
    public void A_dungeon_is_asked_for_after_the_dialogue(int task, string calls, uint? asked)
    {
        WalkAndTalk(task);
        // SingleOrDefault gives null if nothing was asked and throws on a second request, so a
        // dungeon that is asked for twice fails too.
        Assert.Equal((calls, asked), (Global("calls"), Requests<U2GS_EnterCopyMap>().SingleOrDefault()?.m_dungeonID));
        // Whoever opens the dungeon, the task action is over, the dungeon is marked as ready and
        // the buttons are back.
        Assert.Equal((false, ETaskEnterDungeon.Ready, true), (Tasks.isInTaskAction, Tasks.taskDungeonState, ShowsButtons));
    }
}
