namespace Mirad;

/// <summary>Threads that process a queue of items in order. Can't be reused after <see cref="WaitForFinish"/>.</summary>
public class NormalThreadPool<T> where T : class
{
    private readonly ThreadPoolAction<T> _action;
    private readonly SyncQueue<T> _dataPool = new();
    private readonly Thread[] _threadList;

    // Released once per item, and at the end once per thread: a thread that finds no item then ends.
    private readonly SemaphoreSlim _threadManger = new(0);
    private readonly ManualResetEventSlim _running = new(true);

    public NormalThreadPool(int maxThreadCount, ThreadPoolAction<T> action, string name = "normal thread ")
    {
        _action = action;
        _threadList = [.. Enumerable.Range(0, Math.Max(1, maxThreadCount)).Select(i => new Thread(Run) { IsBackground = true, Name = name + i })];
        foreach (var thread in _threadList) thread.Start();
    }

    public void AddData(T item)
    {
        _dataPool.Enqueue(item);
        _threadManger.Release();
    }

    public void Pause() => _running.Reset();

    public void Resume() => _running.Set();

    /// <summary>Blocks until all items are processed.</summary>
    public void WaitForFinish()
    {
        Resume();
        _threadManger.Release(_threadList.Length);
        foreach (var thread in _threadList) thread.Join();
    }

    protected virtual T? GetTask() => _dataPool.Dequeue();

    private void Run()
    {
        while (true)
        {
            _threadManger.Wait();
            _running.Wait();
            if (GetTask() is not { } item) return;
            MyThread.Work(_action, item);
        }
    }
}
