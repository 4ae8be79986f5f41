using System.Diagnostics.CodeAnalysis;

namespace Mirad;

/// <summary>
/// Threads that work through items, the most urgent level first and within it the items that failed before. Any thread may add.
/// </summary>
public class WorkerPool<T> where T : class
{
    private sealed class Level
    {
        public readonly Queue<T> Again = new();
        public readonly Queue<T> Fresh = new();
        public bool IsPaused;
        public int Count => Again.Count + Fresh.Count;
    }

    private readonly Level[] _levels;
    private readonly Action<T> _action;
    private readonly Thread[] _threads;
    private readonly object _lock = new();
    private bool _isPaused;
    private bool _isFinishing;
    private bool _isStopped;

    /// <param name="action">Runs on the pool's threads. Its failures are logged; it adds an item again itself when another try makes sense.</param>
    /// <param name="urgentWorkers">So many of the threads only work while there is something on level 0.</param>
    public WorkerPool(int threads, Action<T> action, int levels = 1, int urgentWorkers = 0, string name = "Worker")
    {
        _levels = [.. Enumerable.Range(0, levels).Select(_ => new Level())];
        _action = action;
        _threads = [.. Enumerable.Range(0, threads).Select(i => new Thread(() => Work(i < urgentWorkers)) { IsBackground = true, Name = $"{name} {i}" })];
        foreach (var thread in _threads)
            thread.Start();
    }

    public bool IsPaused
    {
        get
        {
            lock (_lock)
                return _isPaused;
        }
    }

    /// <param name="again">Comes before the fresh items of its level.</param>
    public void Add(T item, int level = 0, bool again = false)
    {
        lock (_lock)
        {
            (again ? _levels[level].Again : _levels[level].Fresh).Enqueue(item);
            Monitor.PulseAll(_lock);
        }
    }

    public int CountOf(int level)
    {
        lock (_lock)
            return _levels[level].Count;
    }

    public bool Contains(T item, int level)
    {
        lock (_lock)
            return _levels[level].Again.Contains(item) || _levels[level].Fresh.Contains(item);
    }

    public void Clear(int level)
    {
        lock (_lock)
        {
            _levels[level].Again.Clear();
            _levels[level].Fresh.Clear();
        }
    }

    /// <summary>Items that are being worked on go on to their end.</summary>
    public void Pause(bool paused = true) => Change(() => _isPaused = paused);

    public void PauseLevel(int level, bool paused = true) => Change(() => _levels[level].IsPaused = paused);

    public bool IsLevelPaused(int level)
    {
        lock (_lock)
            return _levels[level].IsPaused;
    }

    /// <summary>Returns once everything added was worked on. The pool ends with it.</summary>
    public void Finish()
    {
        Change(() => _isFinishing = true);
        Join();
    }

    /// <summary>Drops what waits. Threads end after what they are at.</summary>
    public void Stop() => Change(() => _isStopped = true);

    /// <summary>Waits for the threads of a pool that was stopped.</summary>
    public void Join()
    {
        foreach (var thread in _threads)
            thread.Join();
    }

    /// <summary>Under the pool's lock: whether an item is still to be worked on. The answer may mark it as taken.</summary>
    protected virtual bool Accept(T item) => true;

    /// <summary>Under the pool's lock; its threads look again afterwards.</summary>
    protected void Change(Action change)
    {
        lock (_lock)
        {
            change();
            Monitor.PulseAll(_lock);
        }
    }

    private void Work(bool onlyUrgent)
    {
        while (Take(onlyUrgent, out var item))
        {
            try
            {
                _action(item);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    private bool Take(bool onlyUrgent, [NotNullWhen(true)] out T? item)
    {
        item = null;
        lock (_lock)
        {
            while (!_isStopped)
            {
                if (!_isPaused && (!onlyUrgent || _levels[0].Count > 0) && TryPop(out item))
                    return true;
                if (_isFinishing && !_isPaused)
                    return false;
                Monitor.Wait(_lock);
            }
        }
        return false;
    }

    private bool TryPop([NotNullWhen(true)] out T? item)
    {
        foreach (var level in _levels)
            while (!level.IsPaused && (level.Again.TryDequeue(out item) || level.Fresh.TryDequeue(out item)))
                if (Accept(item))
                    return true;
        item = null;
        return false;
    }
}
