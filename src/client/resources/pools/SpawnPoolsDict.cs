using System.Diagnostics.CodeAnalysis;
using Common;

namespace Mirad;

/// <summary>The pools by name. A pool is added when its component is created, and removed when that is destroyed.</summary>
public sealed class SpawnPoolsDict
{
    private readonly Dictionary<string, SpawnPool> _pools = [];

    public bool ContainsKey(string poolName) => TryGetValue(poolName, out _);

    // A destroyed pool of an earlier game may still be listed.
    public bool TryGetValue(string poolName, [NotNullWhen(true)] out SpawnPool? pool) => _pools.TryGetValue(poolName, out pool) && pool != null;

    /// <summary>Creates a pool on its own object, which the skill editor's scene may contain already.</summary>
    public SpawnPool Create(string poolName)
    {
        var known = ClientProxy.UseSkillEditor ? GameObject.Find(poolName + "Pool").OrNull() : null;
        return (known ?? new GameObject(poolName + "Pool")).GetOrAdd<SpawnPool>();
    }

    internal void Add(SpawnPool pool)
    {
        if (!ContainsKey(pool.poolName))
            _pools[pool.poolName] = pool;
        else
            Log.Error($"A pool with the name '{pool.poolName}' already exists. "
                + "This should only happen if a SpawnPool with this name is added to a scene twice.");
    }

    internal bool Remove(SpawnPool pool)
    {
        if (_pools.GetValueOrDefault(pool.poolName) is { } known && ReferenceEquals(known, pool))
            return _pools.Remove(pool.poolName);
        Log.Error($"PoolManager: Unable to remove '{pool.poolName}'. Pool not in PoolManager");
        return false;
    }
}
