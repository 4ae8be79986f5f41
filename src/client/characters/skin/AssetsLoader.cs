using Mirad;

namespace ZuzOzidi;

/// <summary>Loads templates by their path and hands out instances of them from a pool. The template is named after its path.</summary>
public static class AssetsLoader
{
    public delegate void PrefabPoolSettingsInitCallback(string filePath, PrefabPool prefabPool, SpawnPool rootPool);

    /// <summary>Sets up the pool that a spawn has just made for a template.</summary>
    public static PrefabPoolSettingsInitCallback? OnPrefabPoolSettingsInit;

    public static EngineObject? LoadPrefab(string filePath) => ResourcesManager.sharedInstance.SyncLoadAsset(filePath, AssetsUtils.m_extPrefab);

    public static bool TryGetPrefab(string filePath, SpawnPool pool, out Transform? prefab) =>
        pool.prefabs.TryGetValue(filePath, out prefab) && prefab != null;

    /// <summary>Whether the pool has the template.</summary>
    /// <param name="lifeTrimTimes">From 0 on, how many trim passes the template now outlives.</param>
    public static bool IsInPool(string filePath, SpawnPool pool, int lifeTrimTimes)
    {
        if (!TryGetPrefab(filePath, pool, out var prefab))
            return false;
        if (lifeTrimTimes >= 0 && pool.GetPrefabPool(prefab) is { } templates)
            templates.LifeTrimTimes = lifeTrimTimes;
        return true;
    }

    /// <summary>An instance of the template; without a pool the template itself.</summary>
    public static Transform PoolInstantiate(string filePath, Transform prefab, SpawnPool? pool)
    {
        if (pool == null)
            return prefab;
        PrefabPool? created = null;
        var instance = pool.Spawn(prefab, ref created);
        if (created is not null)
            OnPrefabPoolSettingsInit?.Invoke(filePath, created, pool);
        return instance;
    }

    /// <summary>An instance, loaded now if need be. Null when there is no such template.</summary>
    /// <param name="onLoadedCall">Hears of a template that was loaded, with its path.</param>
    public static Transform? LoadPrefabFromPool(string filePath, SpawnPool pool, Action<GameObject, string>? onLoadedCall)
    {
        if (TryGetPrefab(filePath, pool, out var prefab))
            return PoolInstantiate(filePath, prefab!, pool);
        return FromTemplate(LoadPrefab(Reviewed(filePath)), filePath, pool, onLoadedCall);
    }

    /// <summary>Calls back with an instance, at once when the template is pooled, or with null when there is no such template.</summary>
    public static void LoadPrefabFromPoolAsync(string filePath, Action<Transform?> asyncCallback, SpawnPool pool, Action<GameObject, string>? onLoadedCall)
    {
        if (TryGetPrefab(filePath, pool, out var prefab))
            asyncCallback(PoolInstantiate(filePath, prefab!, pool));
        else
            ResourcesManager.sharedInstance.AsyncLoadAsset(Reviewed(filePath), AssetsUtils.m_extPrefab,
                (template, _) => asyncCallback(FromTemplate(template, filePath, pool, onLoadedCall)), null, ClassesType.PREFAB);
    }

    /// <summary>Destroys the instances that are too many.</summary>
    /// <param name="all">Also those of templates that keep all of theirs otherwise.</param>
    public static void Sweep(SpawnPool? pool, bool all)
    {
        if (pool == null)
            return;
        foreach (var templates in pool.LockPrefabPoolsRef())
        {
            templates.cullDespawned |= all;
            templates.Sweep();
        }
        pool.UnlockPrefabPoolsRef();
    }

    // Two loads of one template may have run side by side; the second finds it pooled.
    private static Transform? FromTemplate(EngineObject? loaded, string filePath, SpawnPool pool, Action<GameObject, string>? onLoadedCall)
    {
        if (loaded is not GameObject template || template == null || pool == null)
            return null;
        if (!pool.prefabs.ContainsKey(filePath))
        {
            template.Name = filePath;
            onLoadedCall?.Invoke(template, filePath);
        }
        return PoolInstantiate(filePath, template.Transform, pool);
    }

    private static string Reviewed(string filePath) => ResourcesManager.sharedInstance.GetAssetReviewVersionPath(filePath, AssetsUtils.m_extPrefab);
}
