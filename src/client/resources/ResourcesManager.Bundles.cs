
namespace Mirad;

public sealed partial class ResourcesManager
{
    private const int IdleTicksAtStart = 10;
    private const int IdleTicks = 30;

    // In the order in which they were opened.
    private readonly List<AssetBundleInfo> m_assetBundleInfos = [];
    private int m_unloadBunleInteralTime = IdleTicksAtStart;
    private bool m_enableImmediatelyBundle = true;

    public IReadOnlyList<AssetBundleInfo> AssetsBundleInfos => m_assetBundleInfos;

    public int AssetsBundleInfosCount => m_assetBundleInfos.Count;

    public void AddBundleInfo(AssetBundleInfo? record)
    {
        if (record is not null) m_assetBundleInfos.Add(record);
    }

    /// <summary>The open bundle of an entry, or null.</summary>
    public AssetBundleInfo? GetBundleInfo(FileClasses? entry) => entry is null ? null : GetBundleInfo(entry.m_fileCode, entry.m_assetsCode);

    public AssetBundleInfo? GetBundleInfo(uint fileCode, uint assetCode)
    {
        foreach (var record in m_assetBundleInfos)
            if (record.fileClasses is { } entry && (entry.m_fileCode == fileCode || entry.m_assetsCode == assetCode))
                return record;
        return null;
    }

    public bool IsBundleInfoExist(FileClasses? entry) => GetBundleInfo(entry) is not null;

    /// <summary>The bundle of an entry, opened if necessary.</summary>
    public AssetBundleInfo? SyncLoadBundleInfo(FileClasses entry, bool autoUnload)
    {
        if (GetBundleInfo(entry) is { } open) return open;
        var record = AssetBundleLoader.Instance.SyncLoadAssetBundle(entry, autoUnload);
        if (record is not null) m_unloadBunleInteralTime = IdleTicks;
        return record;
    }

    /// <summary>Opens everything that an entry depends on.</summary>
    public void SyncLoadDepengdencyBundleInfos(FileClasses entry)
    {
        foreach (var dependency in DependenciesOf(entry)) SyncLoadBundleInfo(dependency, true);
    }

    /// <summary>Changes the reference count of a bundle.</summary>
    public void UpdateBundleReferenceCount(FileClasses? entry, int delta, bool includeDependencies)
    {
        if (entry is null) return;
        GetBundleInfo(entry)?.AddRefs(delta);
        if (includeDependencies) UpdateDepengdencyBundleReferenceCount(entry, delta);
        m_unloadBunleInteralTime = IdleTicks;
    }

    public void UpdateDepengdencyBundleReferenceCount(FileClasses entry, int delta)
    {
        foreach (var dependency in DependenciesOf(entry)) GetBundleInfo(dependency)?.AddRefs(delta);
    }

    /// <summary>Changes the reference counts of a template's bundle and its dependencies.</summary>
    public void UpdateTemplateReferenceCount(string path, int delta) => UpdateBundleReferenceCount(GetTemplateEntry(path), delta, true);

    /// <summary>Closes a bundle even if it is in use, as soon as no load reads from it.</summary>
    public void ReleaseAssetBundleInfo(FileClasses entry, bool unloadAll, bool releaseDependency)
    {
        Release(entry);
        if (releaseDependency)
            foreach (var dependency in DependenciesOf(entry)) Release(dependency);

        void Release(FileClasses of)
        {
            if (GetBundleInfo(of) is { } record) record.RunAfterReads(() => Close(record, unloadAll));
        }
    }

    /// <summary>Called when another map loads. Closes the unused bundles of the old map, and the idle ones.</summary>
    public void ReleaseAssetsBundleInfos(bool unloadAll)
    {
        for (var i = m_assetBundleInfos.Count - 1; i >= 0; i--)
            if (m_assetBundleInfos[i] is { IsUnused: true, willReleaseOnSceneLoad: true } record)
                Close(record, unloadAll);
        ReleaseImmediatelyUnloadBundle(true);
    }

    /// <summary>Closes the newest idle bundle, or all of them.</summary>
    public void ReleaseImmediatelyUnloadBundle(bool forceUnloadAll)
    {
        for (var i = m_assetBundleInfos.Count - 1; i >= 0; i--)
        {
            if (m_assetBundleInfos[i] is not { IsUnused: true, immediatelyUnloadOnAsyncQueueEnd: true } record)
                continue;
            Close(record, record.UnloadsObjects);
            if (!forceUnloadAll) return;
        }
    }

    /// <summary>Closes a bundle unless it is pinned for the whole run or a load reads from it.</summary>
    public void UnloadBundle(AssetBundleInfo? record, bool unloadAll)
    {
        if (record is { IsAlwaysPinned: false, IsBeingRead: false }) Close(record, unloadAll);
    }

    public void UnloadBundle(string path, string extension, bool unloadAll) =>
        UnloadBundle(GetBundleInfo(GetAssetFileClasses(path, extension)), unloadAll);

    /// <summary>Enables closing idle bundles automatically.</summary>
    public void EnableImmediatelyBundle(bool enable) => m_enableImmediatelyBundle = enable;

    private FileClasses? GetTemplateEntry(string path) =>
        path.Length > 0 && TryGetFileClasses(ResourcesUtils.GetAssetFullPath(path, AssetsUtils.m_extPrefab), true, out var entry) ? entry : null;

    private void Close(AssetBundleInfo? record, bool unloadAll)
    {
        if (record is null) return;
        m_assetBundleInfos.Remove(record);
        record.Unload(unloadAll);
    }

    private void CloseIdleBundles()
    {
        if (m_enableImmediatelyBundle && --m_unloadBunleInteralTime <= 0) ReleaseImmediatelyUnloadBundle(false);
    }

    /// <summary>All direct and indirect dependencies of an entry, each once and after its own dependencies.</summary>
    internal FileClasses[] DependenciesOf(FileClasses entry) =>
        entry.m_dependencyFiles is null ? [] : entry.AllDependencies ??= FindDependencies(entry);

    private FileClasses[] FindDependencies(FileClasses entry)
    {
        var found = new List<FileClasses>();
        var seen = new HashSet<FileClasses> { entry };
        Walk(entry);
        return [.. found];

        void Walk(FileClasses parent)
        {
            foreach (var code in parent.m_dependencyFiles ?? [])
            {
                if (m_resClasses?.GetValueOrDefault(code) is not { } dependency || !seen.Add(dependency)) continue;
                Walk(dependency);
                found.Add(dependency);
            }
        }
    }
}
