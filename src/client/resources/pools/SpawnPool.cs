namespace Mirad;

/// <summary>Pools the instances of any number of templates. They are children of the pool's own object.</summary>
public sealed class SpawnPool : Behaviour
{
    private readonly List<PrefabPool> _prefabPools = [];
    private readonly Dictionary<Transform, PrefabPool> _spawnedPoolDict = [];

    public string poolName { get; set; } = "";

    public Transform group => Transform;

    /// <summary>The templates by name.</summary>
    public PrefabsDict prefabs { get; } = new();

    /// <summary>Passed to the pools of new templates: shows and hides instances instead of activating and deactivating them.</summary>
    [NotData] public SetActiveAction? m_setActiveAction { get; set; }

    public SetActiveAction? SetActiveAction { set => m_setActiveAction = value; }

    /// <summary>Returns an instance of the template, at the pool's position.</summary>
    /// <param name="created">The template's pool if this call created it, so that the caller can set it up.</param>
    public Transform Spawn(Transform template, ref PrefabPool? created) => Spawn(template, Vector3.Zero, Quaternion.Identity, ref created);

    /// <inheritdoc cref="Spawn(Transform, ref PrefabPool?)"/>
    public Transform Spawn(Transform template, Vector3 position, Quaternion rotation, ref PrefabPool? created)
    {
        var pool = GetPrefabPool(template);
        if (pool is null) CreatePrefabPool(created = pool = new(template));
        var instance = pool.SpawnInstance(position, rotation);
        if (instance.Parent != group) instance.SetParent(group);
        _spawnedPoolDict[instance] = pool;
        return instance;
    }

    /// <summary>Returns an instance to the pool, and its template's pool; null if it belongs to another pool.</summary>
    public PrefabPool? Despawn(Transform instance)
    {
        if (!_spawnedPoolDict.TryGetValue(instance, out var pool)) return null;
        if (pool.IsSpawned(instance))
        {
            pool.DespawnInstance(instance);
            _spawnedPoolDict.Remove(instance);
        }
        return pool;
    }

    public void DespawnAll()
    {
        foreach (var instance in _spawnedPoolDict.Keys.ToArray()) Despawn(instance);
    }

    /// <summary>Adds a template's pool and creates its first instances. Does nothing for a known template.</summary>
    public void CreatePrefabPool(PrefabPool prefabPool)
    {
        if (prefabPool.prefab.OrNull() is not { } template || GetPrefabPool(template) is not null) return;
        prefabPool.spawnPool = this;
        prefabPool.prefabName = template.Name;
        prefabPool.m_setActiveAction ??= m_setActiveAction;
        _prefabPools.Add(prefabPool);
        prefabs.Add(template);
        prefabPool.PreloadInstances();
    }

    /// <summary>The pool that an instance came from.</summary>
    public PrefabPool? GetPrefabPool(GameObject? instance) => instance == null ? null : _spawnedPoolDict.GetValueOrDefault(instance.Transform);

    /// <summary>The pool of a template.</summary>
    public PrefabPool? GetPrefabPool(Transform? template)
    {
        if (template != null)
            foreach (var pool in _prefabPools)
                if (ReferenceEquals(pool.prefabGO, template.GameObject)) return pool;
        return null;
    }

    /// <summary>A trim pass: unused templates lose one of their remaining passes, and are destroyed at 0.</summary>
    public int TrimUnusedPools(Action<Transform>? trimCallback = null)
    {
        var trimmed = 0;
        var pools = ListPool<PrefabPool>.Get();
        foreach (var pool in _prefabPools)
            if (pool.cullDespawned) pools.Add(pool);
        foreach (var pool in pools)
        {
            pool.LifeTrimTimes--;
            if (TrimUnusedPrefabPool(pool, trimCallback))
                trimmed++;
            else
                pool.markActiveTrimInCulling();
        }
        ListPool<PrefabPool>.Release(pools);
        return trimmed;
    }

    /// <summary>Destroys the pool of an unused template that has no passes left.</summary>
    public bool TrimUnusedPrefabPool(PrefabPool? pool, Action<Transform>? trimCallback = null)
    {
        if (pool is not { spawnedCount: 0, cullingActived: false, LifeTrimTimes: <= 0, prefab: { } template } || template == null)
            return false;
        trimCallback?.Invoke(template);
        Destroy(pool);
        return true;
    }

    public bool IsTrimingUnusedPools() => _prefabPools.Exists(pool => pool.cullingActived);

    /// <summary>Adds to the idle time of unused templates, and destroys one of the expired ones, or all of them.</summary>
    public void UpdateLiftTime(float seconds, bool all)
    {
        for (var i = _prefabPools.Count - 1; i >= 0; i--)
        {
            var pool = _prefabPools[i];
            if (pool.LifeTrimTimes > 0 || pool.spawnedCount > 0)
            {
                pool.LifeTime = 0f;
                continue;
            }
            pool.LifeTime += seconds;
            if (pool.CanDestructByLimitLifeTime() && TrimUnusedPrefabPool(pool) && !all) return;
        }
    }

    /// <summary>The pools themselves, not a copy. None may be added or removed during the enumeration.</summary>
    public List<PrefabPool> LockPrefabPoolsRef() => _prefabPools;

    /// <summary>Ends an enumeration of the pools.</summary>
    public void UnlockPrefabPoolsRef() { }

    internal void Destroy(PrefabPool pool)
    {
        _prefabPools.Remove(pool);
        prefabs.Remove(pool.prefabName);
        pool.SelfDestruct();
    }

    protected override void OnCreated()
    {
        if (poolName.Length == 0) poolName = GameObject.Name.Replace("Pool", "").Replace("(Clone)", "");
        PoolManager.Pools.Add(this);
    }

    protected override void OnDestroyed()
    {
        PoolManager.Pools.Remove(this);
        _spawnedPoolDict.Clear();
        foreach (var pool in _prefabPools.ToArray()) pool.SelfDestruct();
        _prefabPools.Clear();
        prefabs.Clear();
    }
}
