
namespace Mirad;

// Synchronous loading.
public sealed partial class ResourcesManager
{
    // Referenced so that shared assets stay loaded for the whole run.
    private readonly List<EngineObject> m_globalObjects = [];

    // The invalid paths that were logged already.
    private readonly HashSet<string> m_tooShort = [];

    public EngineObject? SyncLoadAsset(string path, string extension) => SyncLoadAsset(path, extension, out _);

    /// <summary>Loads an asset of the catalogue, or a packaged resource if the catalogue lacks it. Null if its bundle isn't downloaded yet.</summary>
    public EngineObject? SyncLoadAsset(string path, string extension, out FileClasses? entry)
    {
        entry = null;
        if (string.IsNullOrEmpty(path)) return null;
        if (path.Length < AssetsPathManager.PathMinLength)
        {
            // Usually only a folder, because the name is empty in a table.
            var isAsset = PackagedResources.Has(path) || TryGetFileClasses(ResourcesUtils.GetAssetFullPath(path, extension), true, out _);
            if (isAsset && m_tooShort.Add(path))
                Log.Error($"{path} is not loaded: asset paths need at least {AssetsPathManager.PathMinLength} characters.");
            return null;
        }
        if (LoadMode > GameLoadMode.RESOURCESLOAD)
        {
            var exists = ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(path, extension), out entry);
            if (entry is not null)
            {
                if (!exists) return null;
                if (entry.m_type is ClassesType.PREFAB or ClassesType.CHARACTER_PREFAB)
                    DownLoadAssetHelper.IsAnimationAssetExistOrDownload(path, out _);
                return SyncLoadFileAssets(entry);
            }
        }
        return AssetsUtils.ResourcesLoad(path, extension);
    }

    /// <summary>Opens the entry's dependencies and its own bundle, and loads the asset.</summary>
    public EngineObject? SyncLoadFileAssets(FileClasses entry)
    {
        if (!DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(entry, null)) return null;
        SyncLoadDepengdencyBundleInfos(entry);
        return SyncLoadFileAssets(entry, out _);
    }

    public EngineObject? SyncLoadFileAssets(FileClasses entry, out AssetBundleInfo? record)
    {
        record = SyncLoadBundleInfo(entry, true);
        if (record?.bundle is not { } bundle) return null;
        if (entry.m_assetObject == null) entry.m_assetObject = bundle.Load(entry.NameInBundle, entry.AssetType);
        return entry.m_assetObject;
    }

    /// <summary>Loads an asset of the interface. Falls back to a packaged resource if the catalogue lacks it or its bundle is missing.</summary>
    public EngineObject? SyncLoadUIAsset(string path, string extension, bool invalidAssets = false)
    {
        var exists = DownLoadAssetHelper.IsUIAssetExistOrDownloadImmediate(ResourcesUtils.GetAssetFullPath(path, extension), out _);
        // Many panels have short paths, and all of those are packaged.
        var asset = exists && path.Length >= AssetsPathManager.PathMinLength ? SyncLoadAsset(path, extension) : null;
        return asset != null ? asset : AssetsUtils.ResourcesLoad(path, extension);
    }

    /// <summary>Opens the fonts, shaders and shared bundles of the current language for the whole run.</summary>
    public void LoadGlobalDependencyBundle()
    {
        var language = GameLocalVersion.Instance.CurLanguage.ToString();
        foreach (var entry in m_resClasses?.Values.ToArray() ?? [])
        {
            if (entry.m_type is not (ClassesType.GLOBAL_DEPENDENCY_ASSETS or ClassesType.SHADER or ClassesType.FONTS) || IsBundleInfoExist(entry))
                continue;
            if (entry.m_assetsPath.Contains("/Language", StringComparison.Ordinal)
                && !entry.m_assetsPath.Contains(language, StringComparison.Ordinal))
                continue;
            foreach (var dependency in DependenciesOf(entry))
                if (!IsBundleInfoExist(dependency))
                    Pin(AssetBundleLoader.Instance.SyncLoadAssetBundle(dependency, false));
            Pin(AssetBundleLoader.Instance.SyncLoadAssetBundle(entry, true));
        }

        void Pin(AssetBundleInfo? record)
        {
            if (record?.bundle is not { } bundle) return;
            record.RefCount = AssetBundleInfo.Pinned;
            m_globalObjects.AddRange(bundle.LoadAll());
        }
    }
}
