namespace Mirad;

/// <summary>Threads that process a <see cref="DataPool{T,TLevel}"/>. The first of several only works on the most urgent level.</summary>
public class ThreadPool<T, TLevel> where T : class where TLevel : struct, Enum
{
    private readonly ThreadPoolAction<T> _action;
    private readonly DataPool<T, TLevel> _dataPool = new();
    private readonly MyThread[] _threadQueue;
    private readonly MyThread? _highPriorityThread;
    private volatile bool _pause;
    private volatile bool _stop;

    /// <param name="action">Processes an item. To retry it, it has to add the item again.</param>
    public ThreadPool(int maxThreadCount, ThreadPoolAction<T> action)
    {
        _action = action;
        _threadQueue = [.. Enumerable.Range(0, maxThreadCount).Select(id => new MyThread(id) { Name = "download thread: " + id })];
        _highPriorityThread = maxThreadCount > 1 ? _threadQueue[0] : null;
        foreach (var worker in _threadQueue) worker.Start(() => Run(worker));
    }

    /// <summary>The lock for the owner's own data. It is not held while an item is processed.</summary>
    public Lock Locker { get; } = new();

    public void AddData(T item, TLevel level, bool fail)
    {
        _dataPool.AddData(item, level, fail);
        if (!_pause) Wake();
    }

    public void AddFailData(T item) => _dataPool.AddFailData(item);

    public bool HasContainsData(T item, TLevel level) => _dataPool.HasContains(item, level);

    public int GetDataCount(TLevel level) => _dataPool.GetDataCount(level);

    public void ClearData(TLevel level) => _dataPool.ClearQueue(level);

    public void PauseLevel(TLevel level) => _dataPool.PauseLevel(level);

    public void ResumeLevel(TLevel level)
    {
        _dataPool.ResumeLevel(level);
        Wake();
    }

    public bool IsLevelPaused(TLevel level) => _dataPool.IsLevelPaused(level);

    public bool IsBaseResPaused() => _dataPool.IsBaseResPaused();

    public bool IsHighPriorityResPaused() => _dataPool.IsHighPriorityResPaused();

    public bool IsPaused() => _pause;

    /// <summary>Items that are being processed are finished.</summary>
    public void Pause() => _pause = true;

    public void Resume()
    {
        _pause = false;
        Wake();
    }

    /// <summary>Each thread ends after its current item.</summary>
    public void Stop()
    {
        _stop = true;
        Resume();
    }

    /// <summary>Drops the queued items. Doesn't wait.</summary>
    public void Join() => _dataPool.Clear();

    /// <summary>Ends the pool without waiting for its threads; <see cref="WaitForWorkers"/> does that.</summary>
    public void WaitForFinish()
    {
        Stop();
        Join();
    }

    public void WaitForWorkers()
    {
        foreach (var worker in _threadQueue) worker.Join();
    }

    protected virtual T? PopData() => _dataPool.PopData();

    private T? GetTask(MyThread worker) =>
        _pause || worker == _highPriorityThread && _dataPool.GetHighPriorityQueueCount() == 0 ? null : PopData();

    private void Run(MyThread worker)
    {
        while (!_stop)
        {
            if (GetTask(worker) is { } item)
                MyThread.Work(_action, item);
            else
                worker.Pause();
        }
    }

    private void Wake()
    {
        foreach (var worker in _threadQueue) worker.Resume();
    }
}
