using System.Runtime.CompilerServices;

namespace Mirad;

/// <summary>Queues of items for workers. The most urgent level comes first, and within a level the items that failed before. Thread-safe.</summary>
/// <typeparam name="TLevel">Ordered from the most urgent to the least. The last member stands for all levels.</typeparam>
public sealed class DataPool<T, TLevel> where T : class where TLevel : struct, Enum
{
    private static readonly int All = Enum.GetValues<TLevel>().Length - 1;

    private readonly Level[] _levels = [.. Enumerable.Range(0, All).Select(_ => new Level())];
    private readonly SyncQueue<T> _allFailQueue = new();
    private readonly Lock _lockObj = new();

    private Level High => _levels[0];

    private Level Low => _levels[^1];

    /// <summary>Any other value than a single level adds to the least urgent one.</summary>
    public void AddData(T item, TLevel level, bool fail)
    {
        var chosen = Find(level) ?? Low;
        lock (_lockObj)
            (fail ? chosen.FailQueue : chosen.Queue).Enqueue(item);
    }

    /// <summary>Stores an item that failed for good. It is never processed again.</summary>
    public void AddFailData(T item) => _allFailQueue.Enqueue(item);

    /// <summary>Null if all levels are empty or paused.</summary>
    public T? PopData()
    {
        lock (_lockObj)
            foreach (var level in _levels)
                if (!level.IsPaused && (level.FailQueue.Dequeue() ?? level.Queue.Dequeue()) is { } item) return item;
        return null;
    }

    public int GetDataCount(TLevel level)
    {
        lock (_lockObj)
            return Find(level) is { } found ? found.Queue.Count + found.FailQueue.Count : 0;
    }

    public int GetHighPriorityQueueCount() => GetDataCount(default);

    public bool HasContains(T item, TLevel level)
    {
        lock (_lockObj)
            return Find(level) is { } found && (found.Queue.Contains(item) || found.FailQueue.Contains(item));
    }

    public void ClearQueue(TLevel level)
    {
        lock (_lockObj)
            Find(level)?.Clear();
    }

    public void Clear()
    {
        lock (_lockObj)
            foreach (var level in _levels) level.Clear();
        _allFailQueue.Clear();
    }

    public void PauseLevel(TLevel level) => SetLevelPause(level, true);

    public void ResumeLevel(TLevel level) => SetLevelPause(level, false);

    public bool IsLevelPaused(TLevel level) => Find(level) is { IsPaused: true };

    public bool IsBaseResPaused() => Low.IsPaused;

    public bool IsHighPriorityResPaused() => High.IsPaused;

    private void SetLevelPause(TLevel level, bool pause)
    {
        var number = Unsafe.BitCast<TLevel, int>(level);
        for (var i = 0; i < All; i++)
            if (number == i || number == All) _levels[i].IsPaused = pause;
    }

    private Level? Find(TLevel level) => Unsafe.BitCast<TLevel, int>(level) is >= 0 and var number && number < All ? _levels[number] : null;

    private sealed class Level
    {
        public readonly SyncQueue<T> Queue = new(), FailQueue = new();
        public volatile bool IsPaused;

        public void Clear()
        {
            Queue.Clear();
            FailQueue.Clear();
        }
    }
}
