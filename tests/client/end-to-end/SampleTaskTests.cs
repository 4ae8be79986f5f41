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

    [Fact]
    public async Task A_player_talks_slays_wolves_and_comes_back()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Step(10);
        Assert.False(Tasks.isInTaskAction);
        // Neither a talk from afar nor a task that isn't done counts.
        Tasks.SendGuideTaskUpdate(101);
        Networker.Instance.SendMessage(new U2GS_TaskComplete { m_taskID = 101 });

        Tap(Menu, "Task");
        Listen("Old Wen", "Ilka", "Old Wen");
        Until(() => LuaCallCS.GetGuideId() == 101);
        Assert.Equal("Slay grey wolves(0/2)", Find<Text>(Menu, "Task/Hint").Value);
        Assert.DoesNotContain(EngineObject.FindAllOfType<BattleUIScene>(), panel => panel.active && panel.GameObject.Layer == LayerUtils.Hide);
        Step(6);
        Tap(Menu, "Menu/Settings");
        Until(() => CSGuideManager.Instance.panel!.Step == GuidePanel.StepStatue.show);
        Tap(Menu, "Menu/Settings");
        Assert.False(LuaCallCS.UIIsOpenByName("SettingsPanel"));

        Tap(Menu, "Task");
        Until(() => Scenes.ActiveName == "Field");
        Until(() => Tasks.GetCurrentTask()?.GetCurrentAction() is KillMonsterAction);
        servers.Ask(world => world.Players.Single().Map.Monsters.Select(monster => monster.Hp = 1).ToList());
        Until(() => Tasks.GetCurrentTaskID() == 103);
        Until(() => LuaCallCS.UIIsOpenByName("TaskExplorePanel"));
        Listen("Ilka", "Old Wen");
        // The last one leads to the herb that the fox follows.
        Until(() => Tasks.GetCurrentTaskID() == 104);
        Until(() => Tasks.GetMainTask() == null);

        Until(() => Find<Text>(Menu, "Task/Name") is { IsActiveAndEnabled: true, Value: "All tasks are done" });
        Until(() => GameSceneManager.Instance.localPlayer!.Pet != null);
        Assert.Equal(0u, servers.Ask(world => world.Players.Single().Hero.Task));
        Assert.Empty(ServerLog);
    }

    [Fact]
    public async Task A_dialogue_steps_aside_for_a_cinematic_and_goes_on_with_its_next_line()
    {
        await using var servers = await StartServers();
        GameStart.Start();
        Create("Ilka");
        Step(10);
        Tap(Menu, "Task");
        Listen("Old Wen");
        string cinematic = Path.Combine(Common.PathUtils.STREAMINGASSETS_PATH, "aside.byte");
        File.WriteAllBytes(cinematic, Sample.CinematicFile.FromText("aside", "clip A\ncamera\n15 zoom 30"));
        Assert.True(UniCinematic.CinematicManager.Instance.LoadCinematic(cinematic));
        Assert.True(GameSceneManager.Instance.TryStartCinematic("A", 0, null));
        Step(2);
        Assert.False(UIManager.Instance.FindUISceneByName(Dialogue)!.active);

        Step(8);
        Listen("Old Wen");
        Until(() => Tasks.GetCurrentTaskID() == 102 && UIManager.Instance.FindUISceneByName(Menu)!.active);
    }

    private void Listen(params string[] speakers)
    {
        Until(() => Tasks.GetCurrentTask()?.GetCurrentAction() is DialogueAction);
        foreach (string speaker in speakers)
        {
            Step(3);
            Assert.Equal(speaker, Find<Text>(Dialogue, "Box/Name").Value);
            Tap(Dialogue, "Next");
        }
    }
}
