namespace Common;

/// <summary>Values by key that leave when nobody has used them for a while. For one thread.</summary>
public class DataCache<TKey, TValue> : IDisposable where TKey : notnull
{
    private readonly IGcSweepingStrategy _sweeper;
    private readonly IGcGenerationStrategy _gen;
    private readonly Action<TValue>? _releaseValueFunc;
    private readonly Func<TValue, DataCacheCollectableFlag>? _collectableFunc;
    private readonly Dictionary<TKey, Item> _tank = [];

    /// <param name="valueReleaser">Gets every value that leaves.</param>
    /// <param name="collectableFunc">May keep an entry that has grown old.</param>
    public DataCache(int sweepIntervalMS = -1, IGcSweepingStrategy? sweeper = null, IGcGenerationStrategy? gen = null,
        Action<TValue>? valueReleaser = null, Func<TValue, DataCacheCollectableFlag>? collectableFunc = null)
    {
        _sweeper = sweeper ?? new GcSweepingStrategy(sweepIntervalMS);
        _gen = gen ?? GcGenerationStrategy.sharedInstance;
        _releaseValueFunc = valueReleaser;
        _collectableFunc = collectableFunc;
    }

    private sealed class Item(TValue value, IGcGenerationStrategy strategy)
    {
        private int _lastTouchedTime = GcGenerationStrategy.Now;
        private int _livedTime;
        private int _generation = 1;

        public readonly TValue Value = value;
        public bool Immortal;

        public bool Collectable => !Immortal && strategy.Collectable(_generation, _lastTouchedTime);

        public void Touch()
        {
            var now = GcGenerationStrategy.Now;
            _livedTime += unchecked(now - _lastTouchedTime);
            _lastTouchedTime = now;
            if (_generation < strategy.GetMaxGenerationCount() && strategy.NextGeneration(_generation, _livedTime)) _generation++;
        }

        public bool Matches(Func<int, int, int, bool> predicate) => predicate(_generation, _lastTouchedTime, _livedTime);
    }

    public int Count => _tank.Count;

    /// <summary>False when the key is there already; its value stays, and counts as used.</summary>
    public bool Add(TKey key, TValue value)
    {
        if (value == null || Find(key) != null) return false;
        _tank.Add(key, new Item(value, _gen));
        return true;
    }

    public TValue? Get(TKey key, bool sweep = false)
    {
        var item = Find(key);
        if (sweep) Sweep(false);
        return item == null ? default : item.Value;
    }

    public bool TryGetValue(TKey key, out TValue? value, bool sweep = false)
    {
        var item = Find(key);
        value = item == null ? default : item.Value;
        if (item != null && sweep) Sweep(false);
        return item != null;
    }

    /// <summary>An immortal entry outlives every sweep but a forced one.</summary>
    public bool SetImmortal(TKey key, bool enable)
    {
        if (Find(key) is not { } item) return false;
        item.Immortal = enable;
        return true;
    }

    private Item? Find(TKey key)
    {
        if (!_tank.TryGetValue(key, out var item)) return null;
        item.Touch();
        return item;
    }

    public bool Remove(TKey key)
    {
        if (!_tank.Remove(key, out var item)) return false;
        _releaseValueFunc?.Invoke(item.Value);
        return true;
    }

    public int ForEachValue(Action<TValue> action)
    {
        foreach (var item in _tank.Values) action(item.Value);
        return Count;
    }

    public int ForEach<C>(Action<TKey, TValue, C> action, C ctx)
    {
        foreach (var (key, item) in _tank) action(key, item.Value, ctx);
        return Count;
    }

    public void Clear()
    {
        foreach (var item in _tank.Values) _releaseValueFunc?.Invoke(item.Value);
        _tank.Clear();
    }

    /// <summary>Keeps only the entries of whose generation, last use and age the function approves.</summary>
    public int Clear(Func<int, int, int, bool> keeps) => RemoveWhere(item => !item.Matches(keeps));

    /// <summary>Drops what has not been used for long.</summary>
    /// <param name="force">At once, and without regard for immortal entries.</param>
    /// <returns>How many entries left.</returns>
    public int Sweep(bool force)
    {
        if (!force && !_sweeper.Sweepable()) return 0;
        return RemoveWhere(item =>
        {
            if (force) item.Immortal = false;
            if (!item.Collectable) return false;
            var answer = _collectableFunc?.Invoke(item.Value) ?? DataCacheCollectableFlag.Yes;
            if ((answer & DataCacheCollectableFlag.No) == 0) return true;
            if ((answer & DataCacheCollectableFlag.Touching) != 0) item.Touch();
            return false;
        });
    }

    private int RemoveWhere(Predicate<Item> leaves)
    {
        var before = Count;
        // Removing does not disturb the walk over a dictionary.
        foreach (var (key, item) in _tank)
        {
            if (leaves(item)) Remove(key);
        }
        return before - Count;
    }

    public void Dispose()
    {
        Clear();
        GC.SuppressFinalize(this);
    }
}
