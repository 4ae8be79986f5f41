/*
 * Starts coroutines for one behaviour and keeps them so that they can be stopped together; the
 * world's task list gets each started one too, to continue it in later frames.
 */
using System.Collections;

namespace Mirad.Engine;

/// <summary>The coroutines of one behaviour.</summary>
internal sealed class TaskList(Behaviour host)
{
    private readonly List<TimedTask> _tasks = [];

    public TimedTask Start(IEnumerator steps)
    {
        var task = new TimedTask(host, steps);
        if (!host.GameObject.ActiveInHierarchy)
        {
            Log.Error($"\"{host.Name}\" is not active, so its {host.GetType().Name} cannot start a task.");
            task.Stop();
            return task;
        }
        _tasks.RemoveAll(static task => task.Ended);
        _tasks.Add(task);
        World.Current.Tasks.Add(task);
        // The first step runs before Start returns, so the task may already have ended.
        task.Step();
        return task;
    }

    public void StopAll()
    {
        foreach (var task in _tasks) task.Stop();
        _tasks.Clear();
    }
}
