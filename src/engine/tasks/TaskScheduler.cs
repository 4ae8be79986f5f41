namespace Mirad.Engine;

/// <summary>All running coroutines, in the order of their start.</summary>
internal sealed class TaskScheduler
{
    private readonly List<TimedTask> _tasks = [];

    public void Add(TimedTask task) => _tasks.Add(task);

    public void Run(bool endOfFrame)
    {
        var count = _tasks.Count;
        for (var i = 0; i < count; i++) _tasks[i].Continue(endOfFrame);
        _tasks.RemoveAll(static task => task.Ended);
    }
}
