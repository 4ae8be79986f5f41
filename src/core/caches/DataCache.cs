/*
 * Keeps values by key and evicts those left unused for too long. Lookups go through Find, which
 * touches the entry: that renews its last use and can raise its generation, and the generation
 * strategy uses both to decide about expiry. Nothing runs in the background; expired entries leave
 * only when a caller invokes Sweep or asks a lookup to sweep, and the sweeping strategy can
 * decline an unforced pass. Values go to the release function whether they expired, were removed
 * by key or were cleared.
 */
namespace Common;

/// <summary>A cache that evicts entries after some time without use. Not thread-safe.</summary>
public class DataCache<TKey, TValue> : IDisposable where TKey : notnull
{
    private readonly IGcSweepingStrategy _sweeper;
    private readonly IGcGenerationStrategy _gen;
    private readonly Action<TValue>? _releaseValueFunc;
    private readonly Func<TValue, DataCacheCollectableFlag>? _collectableFunc;
    private readonly Collections.Generic.Dictionary<TKey, Item> _tank = new();

    /// <param name="valueReleaser">Called with every evicted value.</param>
    /// <param name="collectableFunc">May prevent the eviction of an expired entry.</param>
    public DataCache(int sweepIntervalMS = -1, IGcSweepingStrategy? sweeper = null, IGcGenerationStrategy? gen = null,
        Action<TValue>? valueReleaser = null, Func<TValue, DataCacheCollectableFlag>? collectableFunc = null)
    {
        _sweeper = sweeper ?? new GcSweepingStrategy(sweepIntervalMS);
        _gen = gen ?? GcGenerationStrategy.sharedInstance;
        _releaseValueFunc = valueReleaser;
        _collectableFunc = collectableFunc;
    }

    private sealed class Item
    {
        private readonly DataCache<TKey, TValue> owner;

        public TValue value = default!;
        public int lastTouchedTime;
        public int livedTime;
        public int generation;
        public bool immortal;

        public Item(TValue source, DataCache<TKey, TValue> owner)
        {
            this.owner = owner;
            // Generation starts at 1, since under the default strategy generation 0 would expire
            // after a single idle millisecond.
            Assign(source, 1, GcGenerationStrategy.Now);
        }

        public void Assign(TValue source, int gen, int now) =>
            (value, generation, livedTime, lastTouchedTime) = (source, gen, 0, now < 1 ? GcGenerationStrategy.Now : now);

        public bool Collectable() => !immortal && owner._gen.Collectable(generation, lastTouchedTime);

        /// <summary>
        /// livedTime sums the gaps between touches, and one touch raises the generation by at most
        /// 1. Under the default strategy, an entry of generation 1 touched 61 s after it was added
        /// has lived 61000 &gt; 60000, so it becomes generation 2 and then expires after more than
        /// 120 s without use.
        /// </summary>
        public void Touch()
        {
            var now = GcGenerationStrategy.Now;
            // The unchecked difference stays right when the tick count wraps to negative values.
            livedTime += unchecked(now - lastTouchedTime);
            lastTouchedTime = now;
            if (generation < owner._gen.GetMaxGenerationCount() && owner._gen.NextGeneration(generation, livedTime))
                generation++;
        }
    }

    public int Count => _tank.Count;

    /// <summary>False if the key exists; its value is kept and counts as used.</summary>
    public bool Add(TKey key, TValue value)
    {
        // A refused value isn't released; it stays with the caller.
        if (value == null || Find(key) != null) return false;
        _tank.Add(key, new Item(value, this));
        return true;
    }

    public TValue? Get(TKey key, bool sweep = false)
    {
        // The entry is touched before the sweep, so the default strategy can't evict the value
        // about to be returned. A miss sweeps too, unlike in TryGetValue.
        var item = Find(key);
        if (sweep) Sweep(false);
        return item == null ? default : item.value;
    }

    public bool TryGetValue(TKey key, out TValue? value, bool sweep = false)
    {
        var item = Find(key);
        value = item == null ? default : item.value;
        if (item != null && sweep) Sweep(false);
        return item != null;
    }

    /// <summary>An immortal entry outlives every sweep but a forced one.</summary>
    public bool SetImmortal(TKey key, bool enable)
    {
        if (Find(key) is not { } item) return false;
        item.immortal = enable;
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
        if (!_tank.TryGetValue(key, out var item)) return false;
        // The entry leaves the table before its value is released, so a releaser that looks up
        // this key finds nothing.
        _tank.Remove(key);
        _releaseValueFunc?.Invoke(item.value);
        return true;
    }

    public int ForEachValue(Action<TValue> action)
    {
        // Iterating doesn't touch the entries, so it doesn't delay their expiry.
        foreach (var item in _tank.Values) action(item.value);
        return Count;
    }

    public int ForEach<C>(Action<TKey, TValue, C> action, C ctx)
    {
        foreach (var (key, item) in _tank) action(key, item.value, ctx);
        return Count;
    }

    public void Clear()
    {
        foreach (var item in _tank.Values) _releaseValueFunc?.Invoke(item.value);
        _tank.Clear();
    }

    /// <summary>Removes all entries for which the function, given generation, last use and age, returns false.</summary>
    public int Clear(Func<int, int, int, bool> keeps) => RemoveWhere(item => !keeps(item.generation, item.lastTouchedTime, item.livedTime));

    /// <summary>Evicts expired entries.</summary>
    /// <param name="force">Evicts immediately, including immortal entries.</param>
    /// <returns>The number of evicted entries.</returns>
    public int Sweep(bool force)
    {
        if (!force && !_sweeper.Sweepable()) return 0;
        return RemoveWhere(item =>
        {
            if (force) item.immortal = false;
            if (!item.Collectable()) return false;
            var answer = _collectableFunc?.Invoke(item.value) ?? DataCacheCollectableFlag.Yes;
            // Just the No bit blocks eviction: Touching alone (8) still evicts, while No with
            // Touching (9) keeps the entry and restarts its idle time.
            if ((answer & DataCacheCollectableFlag.No) == 0) return true;
            if ((answer & DataCacheCollectableFlag.Touching) != 0) item.Touch();
            return false;
        });
    }

    private int RemoveWhere(Predicate<Item> leaves)
    {
        var before = Count;
        // Relies on the cursor staying usable after its current entry is removed; check this
        // before replacing the dictionary type.
        for (var cursor = _tank.Begin(); cursor; cursor.Next())
        {
            if (leaves(cursor.Value!)) Remove(cursor.Key!);
        }
        return before - Count;
    }

    public void Dispose()
    {
        Clear();
        GC.SuppressFinalize(this);
    }
}

/// <summary>Decides about an expired entry: <see cref="No"/> keeps it, together with <see cref="Touching"/> as if it had just been used.</summary>
[Flags]
public enum DataCacheCollectableFlag
{
    None = 0,
    No = 1,
    Yes = 2,
    Collectable = 4,
    Touching = 8,
}
