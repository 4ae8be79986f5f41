/*
 * Lends out point lists, sorted into sub-pools by capacity in powers of two. Allocate rounds the
 * request up and creates the sub-pool on first use; Free finds the sub-pool again by the list's
 * own capacity, so a list needs no record of where it came from.
 */
using System.Numerics;
using Vector2 = Mirad.Maths.Vector2;

namespace ZuzOzidi;

/// <summary>A pool of point lists. The last user of a path returns it. Main thread only.</summary>
public sealed class Path2dPool
{
    public record struct Settings(int pathLength, int maxPathNum, bool extendAble);

    /// <summary>
    /// The lengths have to be powers of two, because they are looked up by the rounded capacity.
    /// </summary>
    private static readonly Dictionary<int, Settings> DefaultSettings = new Settings[]
    {
        new(2, 64, true), new(4, 64, true), new(8, 32, true), new(16, 32, true), new(32, 8, true),
    }.ToDictionary(settings => settings.pathLength);

    private readonly Dictionary<int, Path2dSubPool> m_bPool = [];

    public static Path2dPool sharedInstance { get; } = new();

    /// <summary>An empty list with this capacity; null if the pool is exhausted.</summary>
    public List<Vector2>? Allocate(int capacity)
    {
        var key = AlignToBlock(capacity);
        if (!m_bPool.TryGetValue(key, out var pool)) m_bPool[key] = pool = CreateAllocator(key);
        return pool.Allocate();
    }

    /// <summary>
    /// If no pool has the list's capacity, the list is left to the garbage collector. The caller's
    /// variable becomes null either way, so it can't keep using a returned list.
    /// </summary>
    public void Free(ref List<Vector2>? list)
    {
        // A list that has grown belongs to another pool now.
        if (list is not null && m_bPool.TryGetValue(list.Capacity, out var pool)) pool.Free(list);
        list = null;
    }

    public Path2dSubPool? TryGet(int capacity) => m_bPool.GetValueOrDefault(AlignToBlock(capacity));

    public Path2dSubPool AddPool(int capacity, int maxnum, bool extendAble)
    {
        var key = AlignToBlock(capacity);
        // An existing pool is returned unchanged and the other arguments are ignored.
        if (!m_bPool.TryGetValue(key, out var pool)) m_bPool[key] = pool = new(key, maxnum, extendAble);
        return pool;
    }

    public int GetTotalSize() => m_bPool.Values.Sum(pool => pool.GetTotalSize());

    public void Sweep()
    {
        foreach (var pool in m_bPool.Values) pool.Sweep();
    }

    /// <summary>
    /// 5 becomes 8, and 8 stays 8.
    /// </summary>
    public static int AlignToBlock(int capacity) => (int)BitOperations.RoundUpToPowerOf2((uint)capacity);

    public static int NextPowerOf2(int value) => Math.Max(1, AlignToBlock(Math.Max(value, 0)));

    private static Path2dSubPool CreateAllocator(int key) => DefaultSettings.TryGetValue(key, out var settings)
        ? new(settings.pathLength, settings.maxPathNum, settings.extendAble)
        : new(key, 8, true);
}
