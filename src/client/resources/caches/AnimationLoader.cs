using Common;

namespace Mirad;

/// <summary>Finds the shared animations of models, and keeps them loaded while a model that uses them is pooled.</summary>
public static class AnimationLoader
{
    private const string TableFile = "PrefabsInfo/PrefabsAnimationsInfo.bin";

    private static Dictionary<string, PefabSerializeInfo>? m_dicPefabSerializeInfos;

    // By the template's instance id.
    private static readonly Dictionary<int, AssetBundleInfo> m_dicAnimationBundles = [];
    private static readonly Dictionary<string, Clip> m_dicAnimations = new(StringComparer.Ordinal);

    /// <summary>By the model's path; null before the table is read.</summary>
    public static IReadOnlyDictionary<string, PefabSerializeInfo>? DicPefabSerializeInfos => m_dicPefabSerializeInfos;

    public static IReadOnlyDictionary<int, AssetBundleInfo> DicAnimationBundles => m_dicAnimationBundles;

    public static GameLoadMode LoadMode => ResourcesManager.sharedInstance.LoadMode;

    /// <summary>The pool of the scene's models.</summary>
    public static SpawnPool? Pool => PoolManager.Pools.TryGetValue(nameof(EPoolName.Scene), out var pool) ? pool : null;

    /// <summary>Reads the table once.</summary>
    public static void LoadPrefabAnimationInfos()
    {
        if (m_dicPefabSerializeInfos is not null) return;
        m_dicPefabSerializeInfos = new(StringComparer.Ordinal);
        ResourceTable.Read(TableFile, ReadTable, static (_, error) => Log.Exception(error));

        static void ReadTable(BinaryReader reader)
        {
            for (var count = BinarySerializer.Read_Count(reader); count > 0; count--)
                m_dicPefabSerializeInfos![BinarySerializer.Read_String(reader)] = new(BinarySerializer.Read_String(reader));
        }
    }

    /// <summary>The asset that contains a model's shared animations; empty if it has none.</summary>
    public static string GetModleAnimationPath(string modelPath) => m_dicPefabSerializeInfos?.GetValueOrDefault(modelPath)?.prefabPath ?? "";

    /// <summary>The folder of a model's single clips; empty if it has none.</summary>
    public static string GetModleAnimationRoot(string modelPath) => m_dicPefabSerializeInfos?.GetValueOrDefault(modelPath)?.prefabRoot ?? "";

    /// <summary>The bundle with the animations of a pooled model, opened if necessary. Null without bundles.</summary>
    public static AssetBundleInfo? GetCacheAnimationBundle(GameObject instance)
    {
        if (LoadMode == GameLoadMode.RESOURCESLOAD || Pool.OrNull()?.GetPrefabPool(instance) is not { prefabGO: { } template } pool)
            return null;
        if (m_dicAnimationBundles.TryGetValue(template.InstanceId, out var cached)) return cached;
        var path = GetModleAnimationPath(pool.prefabName);
        if (path.Length == 0 || !ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(path, ""), out var entry) || entry is null)
            return null;
        var record = ResourcesManager.sharedInstance.SyncLoadBundleInfo(entry, false);
        CacheAnimationBundle(instance, record);
        return record;
    }

    /// <summary>Keeps the bundle open for as long as the model's template is pooled.</summary>
    public static void CacheAnimationBundle(GameObject? instance, AssetBundleInfo? record)
    {
        if (instance == null || record is null) return;
        var template = Pool.OrNull()?.GetPrefabPool(instance)?.prefabGO;
        m_dicAnimationBundles.TryAdd((template != null ? template : instance).InstanceId, record);
        record.willReleaseOnSceneLoad = record.immediatelyUnloadOnAsyncQueueEnd = false;
    }

    /// <summary>A clip of a pooled model, from the packaged resources. Null with bundles.</summary>
    public static Clip? GetCacheAnimationClip(GameObject instance, string clipName)
    {
        if (LoadMode != GameLoadMode.RESOURCESLOAD) return null;
        // The skill editor's models come from no pool and are named after their template.
        var modelPath = ClientProxy.UseSkillEditor ? instance.Name.Split("(Clone")[0] : Pool.OrNull()?.GetPrefabPool(instance)?.prefabName;
        return string.IsNullOrEmpty(modelPath) ? null : GetCacheAnimationClip(modelPath, clipName);
    }

    /// <inheritdoc cref="GetCacheAnimationClip(GameObject, string)"/>
    public static Clip? GetCacheAnimationClip(string modelPath, string clipName)
    {
        var root = GetModleAnimationRoot(modelPath);
        if (root.Length == 0) return null;
        var path = root + clipName;
        if (!m_dicAnimations.TryGetValue(path, out var clip) && AssetsUtils.ResourcesLoad(path, AssetsUtils.m_extAnim) is Clip loaded)
            m_dicAnimations[path] = clip = loaded;
        return clip;
    }

    /// <summary>Called when a template leaves the pool. Releases its animations unless another template uses them.</summary>
    public static void UnloadAnimatinBundle(PrefabPool pool)
    {
        if (pool.prefabGO.OrNull() is { } template && m_dicAnimationBundles.Remove(template.InstanceId, out var record))
            record.immediatelyUnloadOnAsyncQueueEnd = !m_dicAnimationBundles.ContainsValue(record);
    }

    /// <summary>Releases the bundles whose templates are no longer pooled. They are closed when another map loads.</summary>
    public static void CheckAnimationBundleLifeTime()
    {
        if (Pool.OrNull() is not { } models || m_dicAnimationBundles.Count == 0) return;
        var pooled = new HashSet<int>();
        foreach (var pool in models.LockPrefabPoolsRef())
            if (pool.prefabGO.OrNull() is { } template) pooled.Add(template.InstanceId);
        models.UnlockPrefabPoolsRef();

        foreach (var record in m_dicAnimationBundles.Values) record.willReleaseOnSceneLoad = true;
        foreach (var id in m_dicAnimationBundles.Keys.Where(id => !pooled.Contains(id)).ToArray())
            m_dicAnimationBundles.Remove(id);
        foreach (var record in m_dicAnimationBundles.Values)
            record.willReleaseOnSceneLoad = record.immediatelyUnloadOnAsyncQueueEnd = false;
    }

    /// <summary>Clears the cached clips. They are loaded again on their next use.</summary>
    public static void CheckAnimationsLifeTime()
    {
        if (Pool.OrNull() is not null) m_dicAnimations.Clear();
    }
}
