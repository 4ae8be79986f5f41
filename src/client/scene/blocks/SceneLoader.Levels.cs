using Common;

namespace Mirad;

// The level itself, with its bundle and its lightmaps.
public sealed partial class SceneLoader
{
    private const string LevelFolder = "Assets/Scenes/output/", CopyFolder = "Assets/Scenes/output/Copys/", LevelExtName = ".kivo";

    private FileClasses? m_levelFileClasses;

    /// <param name="copy">The level's twin that stands beside other levels.</param>
    public void SyncLoadSceneBundleInfo(string sceneName, bool copy)
    {
        m_levelFileClasses = null;
        if (ResourcesManager.sharedInstance.LoadMode == GameLoadMode.RESOURCESLOAD || FindLevel(copy ? CopyFolder : LevelFolder, sceneName) is not { } level) return;
        ResourcesManager.sharedInstance.SyncLoadDepengdencyBundleInfos(level);
        if (ResourcesManager.sharedInstance.SyncLoadBundleInfo(level, true) is { } bundle)
            bundle.willReleaseOnSceneLoad = bundle.immediatelyUnloadOnAsyncQueueEnd = true;
    }

    /// <summary>Loads the level's bundle over the next frames; the action runs in any case.</summary>
    public void AsyncLoadSceneBundleInfo(string sceneName, Action? action)
    {
        m_levelFileClasses = null;
        bool queued = FindLevel(LevelFolder, sceneName) is { } level && ResourcesManager.sharedInstance.AsyncLoadFileAssets(level, (_, bundle) =>
        {
            if (bundle != null) bundle.willReleaseOnSceneLoad = bundle.immediatelyUnloadOnAsyncQueueEnd = false;
            action?.Invoke();
        });
        if (!queued) action?.Invoke();
    }

    private FileClasses? FindLevel(string folder, string sceneName) =>
        ResourcesUtils.ExistAsset(folder + sceneName + LevelExtName, out m_levelFileClasses) ? m_levelFileClasses : null;

    /// <summary>Answers the load, which ends in the next frame.</summary>
    public AsyncOperation LoadScene(string sceneName, bool additive, bool countReferences)
    {
        if (countReferences) CountLevelReference(1);
        return Scenes.LoadAsync(sceneName, additive);
    }

    private void CountLevelReference(int change)
    {
        if (m_levelFileClasses is { } level) ResourcesManager.sharedInstance.UpdateDepengdencyBundleReferenceCount(level, change);
    }

    /// <summary>Gives the level's own renderers their places in its lightmaps.</summary>
    public void DoSettingDefaultSceneObjectsLightmapInfo()
    {
        foreach (var renderer in EngineObject.FindAllOfType<MeshRenderer>()) TakeLightmap(renderer, renderer.GameObject.Name, false);
        if (OptimizeManager.Instance.OnLowMemory()) LightingManager.Instance.ApplyDefaultLightmaps();
    }

    internal void TakeLightmap(MeshRenderer renderer, string name, bool listAnyhow)
    {
        bool known = LightingManager.Instance.SetLightmapIndexScaleOffset(m_levelName, name, renderer);
        if ((known || listAnyhow) && !m_listSceneMeshRenders.Contains(renderer)) m_listSceneMeshRenders.Add(renderer);
    }

    /// <summary>Gives up the normals of the scenery where memory is short.</summary>
    public void HandleLowMemory()
    {
        if (!OptimizeManager.Instance.OnLowMemory()) return;
        foreach (var renderer in m_listSceneMeshRenders)
            if (renderer != null && renderer.Get<MeshFilter>()?.SharedMesh is { } mesh) mesh.Normals = [];
    }
}
