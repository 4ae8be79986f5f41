using Network.Messages;

namespace Mirad.Sample;

/// <summary>The chain of main tasks. Each hero has one of them at a time.</summary>
public sealed partial class GameServer
{
    private const uint NotCompleted = 1;
    private const float TaskRange = 6; // Metres from the NPC or point.
    private const float PickRange = 1;

    private void RegisterTasks()
    {
        _requests.On<U2GS_TaskProgressUpdate>((client, report) =>
        {
            if (client.Player is not { } player) return;
            // The server counts kills; talking and gathering are reported by the client.
            if (TaskOf(player) is { Monster: 0 } task && task.Id == report.m_taskID && IsAt(player, task))
            {
                AddProgress(player, task);
                PickUpTarget(player, task);
            }
            else client.Peer.Send(new GS2U_TaskProgressUpdate { m_taskID = report.m_taskID, m_errorCode = NotCompleted });
        });
        _requests.On<U2GS_TaskComplete>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var task = TaskOf(player);
            var isDone = task?.Id == request.m_taskID && player.Hero.TaskProgress >= task.Count;
            client.Peer.Send(new GS2U_TaskComplete { m_taskID = request.m_taskID, m_errorCode = isDone ? 0 : NotCompleted });
            if (!isDone) return;
            player.Hero.DoneTasks.Add(task!.Id);
            (player.Hero.Task, player.Hero.TaskProgress) = (task.Next, 0);
            SendTasks(player);
        });
    }

    private TaskPlan? TaskOf(Player player) => player.Hero.Task is { } id ? _plan.Tasks.Find(task => task.Id == id) : _plan.Tasks.FirstOrDefault();

    /// <summary>Finds the next task for a hero whose chain had ended, or whose task is gone, as the tables may have changed.</summary>
    private void ContinueTasks(Hero hero)
    {
        if (hero.Task is not { } current) return;
        // Older servers didn't save this list.
        if (hero.DoneTasks.Count == 0) hero.DoneTasks.AddRange(_plan.Tasks.TakeWhile(task => task.Id != current).Select(task => task.Id));
        if (_plan.Tasks.Exists(task => task.Id == current)) return;
        (hero.Task, hero.TaskProgress) = (_plan.Tasks.Find(task => !hero.DoneTasks.Contains(task.Id))?.Id ?? 0, 0);
    }

    private static bool IsAt(Player player, TaskPlan task) => player.Map.Plan.Id == task.Map && IsNear(player, task.X, task.Z, TaskRange);

    private void SendTasks(Player player) => player.Peer?.Send(new GS2U_TaskInfo
    {
        m_acceptedList = TaskOf(player) is { } task ? [new() { m_taskID = task.Id, m_progress = player.Hero.TaskProgress }] : [],
    });

    /// <summary>Picks up the object beside the task's point. The player gets it even if somebody else has just taken it.</summary>
    private void PickUpTarget(Player player, TaskPlan task)
    {
        if (player.Map.Plan.Collections.Find(one => float.Hypot(one.X - task.X, one.Z - task.Z) <= PickRange) is not { } here) return;
        var code = player.Map.Collections.FirstOrDefault(live => live.Value == here).Key;
        if (code != 0) PickUp(player, code, here);
        else Give(player, here);
    }

    private void CountKill(Player player, Monster monster)
    {
        if (TaskOf(player) is { } task && task.Monster == monster.Plan.Data) AddProgress(player, task);
    }

    /// <summary>Where the client runs the fight, it doesn't tell who falls, so the victory counts for the whole hunt.</summary>
    private void CountVictory(Player player)
    {
        if (TaskOf(player) is { Monster: not 0 } task && task.Map == player.Map.Plan.Id) AddProgress(player, task, task.Count);
    }

    private static void AddProgress(Player player, TaskPlan task, uint steps = 1)
    {
        if (player.Hero.TaskProgress >= task.Count) return;
        player.Hero.TaskProgress = Math.Min(player.Hero.TaskProgress + steps, task.Count);
        player.Peer?.Send(new GS2U_TaskProgressUpdate { m_taskID = task.Id, m_progress = player.Hero.TaskProgress });
    }
}
