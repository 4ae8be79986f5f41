using Network.Messages;

namespace Mirad.Sample;

/// <summary>The chain of main tasks: each hero is at one of them, until it has done the last.</summary>
public sealed partial class GameServer
{
    private const uint NotYet = 1;
    private const float TaskReach = 6; // Metres from the person or the place.

    private void AnswerTasks()
    {
        _requests.On<U2GS_TaskProgressUpdate>((client, report) =>
        {
            if (client.Player is not { } player) return;
            // Kills are counted here; talks and work only the client sees.
            if (TaskOf(player) is { Monster: 0 } task && task.Id == report.m_taskID && IsAt(player, task))
            {
                Advance(player, task);
                Gather(player, task);
            }
            else client.Peer.Send(new GS2U_TaskProgressUpdate { m_taskID = report.m_taskID, m_errorCode = NotYet });
        });
        _requests.On<U2GS_TaskComplete>((client, request) =>
        {
            if (client.Player is not { } player) return;
            var task = TaskOf(player);
            var isDone = task?.Id == request.m_taskID && player.Hero.TaskProgress >= task.Count;
            client.Peer.Send(new GS2U_TaskComplete { m_taskID = request.m_taskID, m_errorCode = isDone ? 0 : NotYet });
            if (!isDone) return;
            (player.Hero.Task, player.Hero.TaskProgress) = (task!.Next, 0);
            SendTasks(player);
        });
    }

    private TaskPlan? TaskOf(Player player) => player.Hero.Task is { } id ? _plan.Tasks.Find(task => task.Id == id) : _plan.Tasks.FirstOrDefault();

    private static bool IsAt(Player player, TaskPlan task) => player.Map.Plan.Id == task.Map && player.DistanceTo(task.X, task.Z) <= TaskReach;

    private void SendTasks(Player player) => player.Peer?.Send(new GS2U_TaskInfo
    {
        m_acceptedList = TaskOf(player) is { } task ? [new() { m_taskID = task.Id, m_progress = player.Hero.TaskProgress }] : [],
    });

    /// <summary>Who works where something grows picks it, even if somebody else was there just now.</summary>
    private void Gather(Player player, TaskPlan task)
    {
        if (player.Map.Plan.Collections.Find(find => (find.X, find.Z) == (task.X, task.Z)) is not { } here) return;
        var code = player.Map.Collections.FirstOrDefault(live => live.Value == here).Key;
        if (code != 0) PickUp(player, code, here);
        else Give(player, here);
    }

    private void CountKill(Player player, Monster monster)
    {
        if (TaskOf(player) is { } task && task.Monster == monster.Plan.Data) Advance(player, task);
    }

    private static void Advance(Player player, TaskPlan task)
    {
        if (player.Hero.TaskProgress >= task.Count) return;
        player.Peer?.Send(new GS2U_TaskProgressUpdate { m_taskID = task.Id, m_progress = ++player.Hero.TaskProgress });
    }
}
