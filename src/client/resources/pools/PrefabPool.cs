namespace Mirad;

/// <summary>The instances of one template: those in use, and the hidden ones that can be reused.</summary>
public sealed class PrefabPool(Transform prefab)
{
    /// <summary>The settings of a template's pool.</summary>
    public record Settings
    {
        public int preloadAmount { get; init; } = 1;
        public bool cullDespawned { get; init; }
        public int cullAbove { get; init; } = 50;
        public int cullMaxPerPass { get; init; } = 5;
        public float limitLiftTime { get; init; } = 120f;
        public Action<PrefabPool>? onPreDestroy { get; init; }
        public Action<PrefabPool>? onPostDestroy { get; init; }
        public Action<PrefabPool>? onNotifyCulled { get; init; }
    }

    private static readonly Settings DefaultSettings = new() { cullAbove = 100, limitLiftTime = 0f };

    // The lists keep the order, the sets make look-ups fast.
    private readonly List<Transform> _spawned = [];
    private readonly HashSet<Transform> _spawnedSet = [];
    private readonly List<Transform> _despawned = [];
    private Settings _settings = DefaultSettings;
    private bool activeTrimInCulling;

    public Transform? prefab { get; private set; } = prefab;

    public GameObject? prefabGO { get; private set; } = prefab.GameObject;

    /// <summary>The template's name, which is the path of its asset.</summary>
    public string prefabName { get; internal set; } = "";

    public SpawnPool? spawnPool { get; internal set; }

    /// <summary>Shows and hides instances instead of activating and deactivating them.</summary>
    public SetActiveAction? m_setActiveAction { get; set; }

    /// <summary>The number of trim passes that the unused pool still survives.</summary>
    public int LifeTrimTimes { get; set; }

    /// <summary>Seconds since the last use.</summary>
    public float LifeTime { get; set; }

    /// <summary>If true, surplus instances are destroyed, and the pool itself when it is unused.</summary>
    public bool cullDespawned { get; set; }

    public bool cullingActived { get; private set; }

    public int totalCount => _spawned.Count + _despawned.Count;

    public int spawnedCount => _spawned.Count;

    public void ApplySettings(Settings settings)
    {
        _settings = settings;
        cullDespawned = settings.cullDespawned;
    }

    /// <summary>Creates instances up to the preload count.</summary>
    public void PreloadInstances()
    {
        if (prefab == null)
        {
            Log.Error($"SpawnPool {spawnPool.OrNull()?.poolName} ({prefabName}): Prefab cannot be null.");
            return;
        }
        while (totalCount < _settings.preloadAmount) DespawnInstance(SpawnNew(Vector3.Zero, Quaternion.Identity));
    }

    /// <summary>Returns the instance that has been unused the longest, or a new one.</summary>
    public Transform SpawnInstance(Vector3 position, Quaternion rotation)
    {
        Transform instance;
        if (_despawned.Count == 0)
        {
            instance = SpawnNew(position, rotation);
        }
        else
        {
            instance = _despawned[0];
            _despawned.RemoveAt(0);
            if (instance == null)
                throw new InvalidOperationException($"Make sure you didn't delete a despawned instance directly.   _prefabName: {prefabName}");
            _spawned.Add(instance);
            _spawnedSet.Add(instance);
            instance.Position = position;
            instance.Rotation = rotation;
        }
        SetActive(instance, true);
        return instance;
    }

    /// <summary>Without a position, the instance starts at the pool's.</summary>
    public Transform SpawnNew(Vector3 position, Quaternion rotation)
    {
        var group = spawnPool!.group;
        var instance = EngineObject.Clone(prefab!,
            position == Vector3.Zero ? group.Position : position, rotation == Quaternion.Identity ? group.Rotation : rotation, group);
        _spawned.Add(instance);
        _spawnedSet.Add(instance);
        return instance;
    }

    public bool IsSpawned(Transform instance) => _spawnedSet.Contains(instance);

    /// <summary>Hides the instance and keeps it for reuse.</summary>
    public bool DespawnInstance(Transform instance)
    {
        // An instance that is in the list twice would be handed out to two users.
        if (!_spawnedSet.Remove(instance)) return true;
        _spawned.Remove(instance);
        _despawned.Add(instance);
        SetActive(instance, false);
        Sweep();
        return true;
    }

    /// <summary>Destroys the surplus instances, the longest unused first.</summary>
    public void Sweep()
    {
        if (cullingActived || !cullDespawned || totalCount <= _settings.cullAbove) return;
        cullingActived = true;
        if (spawnPool is { GameObject.ActiveInHierarchy: true }) CullDespawnedImmediate();
    }

    public bool CanDestructByLimitLifeTime() => cullDespawned && LifeTime > _settings.limitLiftTime;

    /// <summary>Makes the running culling destroy the pool if it is unused then.</summary>
    public void markActiveTrimInCulling() => activeTrimInCulling = cullingActived;

    /// <summary>Destroys all instances. The template's asset is released by the hook that is called afterwards.</summary>
    public void SelfDestruct()
    {
        _settings.onPreDestroy?.Invoke(this);
        foreach (var instance in (IEnumerable<Transform>)[.. _despawned, .. _spawned])
            if (instance != null) EngineObject.Destroy(instance.GameObject);
        _spawned.Clear();
        _spawnedSet.Clear();
        _despawned.Clear();
        _settings.onPostDestroy?.Invoke(this);
        (prefab, prefabGO, spawnPool) = (null, null, null);
    }

    private void CullDespawnedImmediate()
    {
        while (prefab != null && totalCount > _settings.cullAbove && _despawned.Count > 0)
        {
            var oldest = _despawned[0];
            _despawned.RemoveAt(0);
            if (oldest != null) EngineObject.Destroy(oldest.GameObject);
            _settings.onNotifyCulled?.Invoke(this);
        }
        cullingActived = false;
        if (activeTrimInCulling && _spawned.Count == 0 && prefab != null) spawnPool!.Destroy(this);
        activeTrimInCulling = false;
    }

    private void SetActive(Transform instance, bool active)
    {
        if (m_setActiveAction is { } show)
            show(instance.GameObject, active);
        else
            instance.GameObject.SetActive(active);
    }
}
