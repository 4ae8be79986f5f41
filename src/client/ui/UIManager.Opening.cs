using Common;

namespace Mirad;

// Opening, finding and closing panels.
public sealed partial class UIManager
{
    private const string MainMenuName = "NewMainMenuPanel";

    private static UIScene? m_mainmenuUIScene;

    private readonly Dictionary<string, UIScene> m_dicUIScenes = [];

    /// <summary>Opens a panel, or shows the open one of this name again. Null if it has no template.</summary>
    /// <param name="persistentPanel">If true, the panel stays open when all panels are closed.</param>
    /// <param name="play">If true, plays its show transition.</param>
    public T? OpenScene<T>(string prefabName, bool persistentPanel = false, bool play = true) where T : UIScene, new() =>
        OpenScene<T>(prefabName, LayerUI_0, UISceneChain.UnDefine, persistentPanel, play);

    public T? OpenScene<T>(string prefabName, int cameraLayer, int sortLayerID, bool persistentPanel = false, bool play = true) where T : UIScene,
        new() =>
        OpenSceneInternal<T>(prefabName, cameraLayer, sortLayerID, play, persistentPanel);

    /// <param name="mayBeMissing">If true, a missing panel is not logged.</param>
    public T? OpenSceneInternal<T>(string prefabName, int cameralayer, int sortLayerID, bool play, bool persistentPanel, bool mayBeMissing = false)
        where T : UIScene, new()
    {
        if (FindUISceneByName(prefabName) is { } open)
        {
            if (play) open.ShowUIScene();
            return open as T;
        }
        if (m_listCanvasChains.Count == 0) return null;
        var chain = GetCanvasChain(cameralayer)
            ?? throw new ArgumentOutOfRangeException(nameof(cameralayer), cameralayer,
                $"\"{prefabName}\" cannot open on a camera layer that does not exist.");
        var hasEntry = m_dicUIPrefabPath.TryGetValue(prefabName, out var info);
        var path = hasEntry ? info.prefabPath : prefabName;
        if (ResourcesManager.sharedInstance.SyncLoadUIAsset(path, AssetsUtils.m_extPrefab, true) is not GameObject template)
        {
            if (!mayBeMissing)
                Log.Error($"There is no panel \"{prefabName}\": {path}{AssetsUtils.m_extPrefab} is missing.{Lua.Caller}");
            return null;
        }

        var panel = MakePanel<T>(EngineObject.Clone(template, chain.chainObject.Transform), prefabName);
        if (hasEntry && UseAsChildOfMainmenuPanel(info, prefabName)) panel.SetAsChild(m_mainmenuUIScene);
        else
        {
            panel.SetParent(chain);
            panel.Init(sortLayerID);
        }
        panel.NewInstanceId();
        panel.IsPersistentPanel = persistentPanel || info.persistentPanel;
        EnCacheUIScene(panel, prefabName);
        Show(panel, play);
        return panel;
    }

    /// <summary>The open panel of this name, or null.</summary>
    public UIScene? FindUISceneByName(string? name)
    {
        if (string.IsNullOrEmpty(name) || !m_dicUIScenes.TryGetValue(name, out var scene)) return null;
        if (scene != null) return scene;
        // The panel's object was destroyed without closing the panel.
        ForgetUIScene(name, m_dicUIScenes[name]);
        return null;
    }

    public T? FindUISceneByName<T>(string? name) where T : UIScene => FindUISceneByName(name) as T;

    /// <summary>Closes a panel, optionally with its transition. False if it isn't open under its own name.</summary>
    public bool CloseScene(UIScene? scene, bool play = true) => CloseSceneInternal(scene, play);

    /// <summary>Closes all panels except the persistent ones, and answers "no" to questions that may wait.</summary>
    public void CloseAllScene(bool allPanel = false)
    {
        Questions.Decline();
        _waiting.RemoveAll(open => allPanel || !open.Persistent);
        ScreenHold = new();
        var scenes = ListPool<UIScene>.Get();
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (allPanel || !scene.IsPersistentPanel) scenes.Add(scene);
            // Whoever has cleared the screen ends without giving it back.
            else if (scene != null && scene.IsHidden) scene.Hide(~Holder.Cover, false);
        }
        foreach (var scene in scenes)
        {
            try
            {
                if (scene != null) CloseSceneInternal(scene, false);
            }
            catch (Exception e)
            {
                LogException(e);
            }
        }
        ListPool<UIScene>.Release(scenes);
        m_dicUIObjects.Clear();
        ClearTransitionSceneCache();
        ActiveEventSystem(EventDisableType.InTransition);
    }

    /// <summary>Moves an open panel to another camera layer.</summary>
    public void ModifyCanvasChain(string prefabName, int m_chainId)
    {
        if (FindUISceneByName(prefabName) is not { } scene || scene.chainId == m_chainId || GetCanvasChain(m_chainId) is not { } chain)
            return;
        scene.Transform.SetParent(chain.chainObject.Transform, false);
        KivoUtils.SetLayer(scene.Transform, LayerUtils.UILayers[chain.cameraDepth], recursive: true);
    }

    private static T MakePanel<T>(GameObject instance, string name) where T : UIScene, new()
    {
        instance.Name = name;
        return KivoUtils.RequireComponent<T>(instance);
    }

    /// <summary>Some panels become children of the main menu. On the guide map, the skill buttons are a panel of their own.</summary>
    private static bool UseAsChildOfMainmenuPanel(UIPrefabInfo prefabInfo, string prefabName) =>
        m_mainmenuUIScene != null && prefabInfo.childOfMainmenuPanel && !(prefabName == "UseSkillPanel" && GameSceneManager.Instance.IsGuideScene);

    private void EnCacheUIScene(UIScene? scene, string prefabName)
    {
        if (scene == null) return;
        if (FindUISceneByName(prefabName) is { } other)
        {
            if (ReferenceEquals(other, scene)) return;
            CloseSceneInternal(other, false);
        }
        m_dicUIScenes[prefabName] = scene;
        UpdateUIPrefabBundleRef(prefabName, 1, scene.IsPersistentPanel);
        AddHideLevelUIScene(prefabName, scene);
        if (prefabName == MainMenuName) m_mainmenuUIScene = scene;
        if (m_deactiveOutScreenPanelName.Contains(prefabName)) scene.UseImpossiblePositionReplaceDisactive();
    }

    private bool DeCacheUIScene(UIScene? scene, string prefabName)
    {
        if (scene == null || !m_dicUIScenes.TryGetValue(prefabName, out var cached) || !ReferenceEquals(cached, scene))
            return false;
        ForgetUIScene(prefabName, scene);
        return true;
    }

    private void ForgetUIScene(string prefabName, UIScene scene)
    {
        m_dicUIScenes.Remove(prefabName);
        UpdateUIPrefabBundleRef(prefabName, -1, scene.IsPersistentPanel);
    }

    /// <summary>Updates the reference count of a panel's bundle. Persistent panels only reference the bundles that theirs depends on.</summary>
    private void UpdateUIPrefabBundleRef(string prefabName, int addCount, bool isPersistentPanel)
    {
        if (!m_dicUIPrefabPath.TryGetValue(prefabName, out var info)) return;
        var resources = ResourcesManager.sharedInstance;
        if (resources.GetAssetFileClasses(info.prefabPath, AssetsUtils.m_extPrefab) is not { } entry) return;
        if (!isPersistentPanel)
        {
            resources.UpdateBundleReferenceCount(entry, addCount, true);
            return;
        }
        resources.UpdateDepengdencyBundleReferenceCount(entry, addCount);
        resources.ReleaseAssetBundleInfo(entry, false, false);
    }

    private bool CloseSceneInternal(UIScene? scene, bool play) =>
        scene != null && DeCacheUIScene(scene, scene.GameObject.Name) && DestorySceneInternal(scene, play);

    private static bool DestorySceneInternal(UIScene scene, bool play)
    {
        scene.DestroyWhenFinish = true;
        if (scene.IsInTransition() || (play && scene.active)) scene.HideUIScene();
        else scene.DestroyThis();
        return true;
    }
}
