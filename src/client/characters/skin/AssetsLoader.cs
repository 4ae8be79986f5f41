using Common;
using Mirad;

namespace ZuzOzidi;

/// <summary>Loads templates by path, and provides pooled instances of them. A template is named after its path.</summary>
public static class AssetsLoader
{
    public delegate void PrefabPoolSettingsInitCallback(string filePath, PrefabPool prefabPool, SpawnPool rootPool);

    /// <summary>Configures the pool that was just created for a template.</summary>
    public static PrefabPoolSettingsInitCallback? OnPrefabPoolSettingsInit;

    /// <summary>Null when the file is missing or broken.</summary>
    public static EngineObject? Load(string filePath, string extension)
    {
        try
        {
            return ResourcesManager.sharedInstance.SyncLoadAsset(filePath, extension);
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, e);
            return null;
        }
    }

    public static EngineObject? LoadPrefab(string filePath) => Load(filePath, AssetsUtils.m_extPrefab);

    public static bool TryGetPrefab(string filePath, SpawnPool pool, out Transform? prefab) =>
        pool.prefabs.TryGetValue(filePath, out prefab) && prefab != null;

    /// <summary>Whether the pool has the template.</summary>
    /// <param name="lifeTrimTimes">From 0 on, sets how many trim passes the template survives.</param>
    public static bool IsInPool(string filePath, SpawnPool pool, int lifeTrimTimes)
    {
        if (!TryGetPrefab(filePath, pool, out var prefab)) return false;
        if (lifeTrimTimes >= 0 && pool.GetPrefabPool(prefab) is { } templates) templates.LifeTrimTimes = lifeTrimTimes;
        return true;
    }

    /// <summary>An instance of the template; without a pool the template itself.</summary>
    /// <param name="asyncLoadPrefabOnly">Only the template is needed: if it is pooled, it is returned itself.</param>
    public static Transform? PoolInstantiate(string filePath, Transform? prefab, SpawnPool? pool, bool asyncLoadPrefabOnly = false)
    {
        if (prefab == null || pool == null) return prefab;
        if (asyncLoadPrefabOnly && TryGetPrefab(filePath, pool, out var pooled)) return pooled;
        PrefabPool? created = null;
        var instance = pool.Spawn(prefab, ref created);
        if (created is not null) OnPrefabPoolSettingsInit?.Invoke(filePath, created, pool);
        return instance;
    }

    /// <summary>An instance, which is loaded now if necessary. Null when there is no such template.</summary>
    /// <param name="onLoadedCall">Called with the template and its path once it is loaded.</param>
    public static Transform? LoadPrefabFromPool(string filePath, SpawnPool pool, Action<GameObject, string>? onLoadedCall = null)
    {
        if (TryGetPrefab(filePath, pool, out var prefab)) return PoolInstantiate(filePath, prefab, pool);
        return FromTemplate(LoadPrefab(Reviewed(filePath)), filePath, pool, onLoadedCall);
    }

    /// <summary>Calls back with an instance: immediately if the template is pooled, or with null if it doesn't exist.</summary>
    /// <returns>False when there is no instance and none is being loaded.</returns>
    public static bool LoadPrefabFromPoolAsync(string filePath, Action<Transform?> asyncCallback, SpawnPool pool,
        Action<GameObject, string>? onLoadedCall = null)
    {
        if (!TryGetPrefab(filePath, pool, out var prefab))
        {
            return ResourcesManager.sharedInstance.AsyncLoadAsset(Reviewed(filePath), AssetsUtils.m_extPrefab,
                (template, _) => asyncCallback(FromTemplate(template, filePath, pool, onLoadedCall)), null, ClassesType.PREFAB);
        }
        try
        {
            asyncCallback(PoolInstantiate(filePath, prefab, pool));
        }
        catch (Exception e)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, e);
        }
        return true;
    }

    /// <summary>Destroys surplus instances.</summary>
    /// <param name="all">Includes templates that otherwise keep all of their instances.</param>
    public static void Sweep(SpawnPool? pool, bool all)
    {
        if (pool == null) return;
        foreach (var templates in pool.LockPrefabPoolsRef())
        {
            templates.cullDespawned |= all;
            templates.Sweep();
        }
        pool.UnlockPrefabPoolsRef();
    }

    // Two loads of one template may run at the same time; the second then finds it pooled.
    private static Transform? FromTemplate(EngineObject? loaded, string filePath, SpawnPool pool, Action<GameObject, string>? onLoadedCall)
    {
        if (loaded is not GameObject template || template == null || pool == null) return null;
        if (!pool.prefabs.ContainsKey(filePath))
        {
            template.Name = filePath;
            onLoadedCall?.Invoke(template, filePath);
        }
        return PoolInstantiate(filePath, template.Transform, pool);
    }

    private static string Reviewed(string filePath) => ResourcesManager.sharedInstance.GetAssetReviewVersionPath(filePath, AssetsUtils.m_extPrefab);
}
