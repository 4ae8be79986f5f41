using Common;

namespace Mirad;

// The level itself, with its bundle and its lightmaps.
public sealed partial class SceneLoader
{
    private const string LevelFolder = "Assets/Scenes/output/", CopyFolder = "Assets/Scenes/output/Copys/", LevelExtName = ".kivo";

    private FileClasses? m_levelFileClasses;

    /// <param name="copy">The copy of the level that stays in memory beside other levels.</param>
    public static string PathOfLevel(string sceneName, bool copy) => (copy ? CopyFolder : LevelFolder) + sceneName + LevelExtName;

    public void SyncLoadSceneBundleInfo(string sceneName, bool copy)
    {
        m_levelFileClasses = null;
        if (ResourcesManager.sharedInstance.LoadMode == GameLoadMode.RESOURCESLOAD) return;
        if (FindLevel(sceneName, copy) is { } level)
        {
            ResourcesManager.sharedInstance.SyncLoadDepengdencyBundleInfos(level);
            if (ResourcesManager.sharedInstance.SyncLoadBundleInfo(level, true) is { } bundle)
            {
                bundle.willReleaseOnSceneLoad = bundle.immediatelyUnloadOnAsyncQueueEnd = true;
                return;
            }
        }
        // A listed bundle that isn't being downloaded was damaged or deleted.
        if (m_levelFileClasses is { } lost && DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(lost, null))
            RepairAssetHelper.ShowFixAssetsMessage(true);
    }

    /// <summary>Loads the level's bundle asynchronously; the action is called in any case.</summary>
    public void AsyncLoadSceneBundleInfo(string sceneName, Action? action)
    {
        m_levelFileClasses = null;
        var queued = FindLevel(sceneName, false) is { } level && ResourcesManager.sharedInstance.AsyncLoadFileAssets(level, (_, bundle) =>
        {
            if (bundle != null) bundle.willReleaseOnSceneLoad = bundle.immediatelyUnloadOnAsyncQueueEnd = false;
            action?.Invoke();
        }, kind: ClassesType.LEVEL);
        if (!queued) action?.Invoke();
    }

    private FileClasses? FindLevel(string sceneName, bool copy) =>
        ResourcesUtils.ExistAsset(PathOfLevel(sceneName, copy), out m_levelFileClasses) ? m_levelFileClasses : null;

    /// <summary>Returns the load operation, which finishes in the next frame.</summary>
    public AsyncOperation LoadScene(string sceneName, bool additive, bool countReferences, bool copy = false)
    {
        if (PackagedVariant(sceneName, copy) is { } variant) return Scenes.LoadAsync(variant, additive);
        if (countReferences) CountLevelReference(1);
        return Scenes.LoadAsync(sceneName, additive);
    }

    /// <summary>The packaged version of the level for the selected language, if there is one.</summary>
    private static string? PackagedVariant(string sceneName, bool copy)
    {
        var resources = ResourcesManager.sharedInstance;
        if (resources.LoadMode != GameLoadMode.RESOURCESLOAD || string.IsNullOrEmpty(resources.SelectedAssetsVersion))
            return null;
        var path = $"{AssetsUtils.MultAssetRoot}{resources.SelectedAssetsVersion}/output/{(copy ? "Copys/" : "")}{sceneName}";
        return PackagedResources.Has($"Scenes/{path}") ? path : null;
    }

    private void CountLevelReference(int change)
    {
        if (m_levelFileClasses is { } level)
            ResourcesManager.sharedInstance.UpdateDepengdencyBundleReferenceCount(level, change);
    }

    /// <summary>Assigns the level's own renderers to their parts of its lightmaps.</summary>
    public void DoSettingDefaultSceneObjectsLightmapInfo()
    {
        foreach (var renderer in EngineObject.FindAllOfType<MeshRenderer>())
            TakeLightmap(renderer, renderer.GameObject.Name, false);
        if (OptimizeManager.Instance.OnLowMemory()) LightingManager.Instance.ApplyDefaultLightmaps();
    }

    private void TakeLightmap(MeshRenderer renderer, string name, bool listAnyhow)
    {
        var known = LightingManager.Instance.SetLightmapIndexScaleOffset(m_levelName, name, renderer);
        if ((known || listAnyhow) && !m_listSceneMeshRenders.Contains(renderer)) m_listSceneMeshRenders.Add(renderer);
    }

    /// <summary>Drops the normals of the scenery's meshes on devices with little memory.</summary>
    public void HandleLowMemory()
    {
        if (!OptimizeManager.Instance.OnLowMemory()) return;
        foreach (var renderer in m_listSceneMeshRenders)
            if (renderer != null && renderer.Get<MeshFilter>()?.SharedMesh is { } mesh) mesh.Normals = [];
    }
}
