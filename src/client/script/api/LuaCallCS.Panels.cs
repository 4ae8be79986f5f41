/*
 * Opens, shows, hides and closes panels through UIManager, which finds them by name. A panel that
 * already exists is reused, so opening it again only shows it and may change its script. The play
 * argument chooses between the panel's own ShowUIScene or HideUIScene and a bare change of the
 * active flag. Hiding keeps a panel available for the next lookup, while closing hands it to
 * CloseScene. AsyncAddChildPanel and CreatePrefabObj work differently: they put a clone under a
 * given parent and return or report the result.
 */
using Common;

namespace Mirad;

/// <summary>Opening, finding and closing panels by name.</summary>
public static partial class LuaCallCS
{
    private const int OrdinaryOrder = 100;

    /// <summary>Opens or shows a panel and attaches a script. Null if the name belongs to a panel without one.</summary>
    public static LuaUIBaseExecutor? TryOpenUIScene(string panelName, int sortLayerID, string luaPath, int cameraLayer = 0, bool play = true,
        bool persistentPanel = false)
    {
        // This search accepts only a panel that is a LuaUIBaseExecutor. If it finds one,
        // sortLayerID, cameraLayer and persistentPanel have no effect, because they are used only
        // by OpenScene.
        var panel = UIManager.Instance.FindUISceneByName<LuaUIBaseExecutor>(panelName);
        if (panel == null)
        {
            panel = UIManager.Instance.OpenScene<LuaUIBaseExecutor>(panelName, cameraLayer, sortLayerID, persistentPanel, play);
            if (panel != null && !string.IsNullOrEmpty(luaPath)) panel.LuaFilePath = luaPath;
            return panel;
        }
        // The path is set before the panel is shown, so ShowUIScene already runs with the new one.
        // An empty path keeps the script that the panel has.
        if (!string.IsNullOrEmpty(luaPath)) panel.LuaFilePath = luaPath;
        if (play) panel.ShowUIScene();
        else panel.SetActive(true);
        return panel;
    }

    /// <summary>Opens a panel asynchronously; the function gets the panel.</summary>
    public static void TryAsyncOpenUIScene(string prefabName, string luafilePath, int sortLayerID = OrdinaryOrder, LuaFunction? luaf = null,
        int cameraLayer = 0, bool play = true, bool showLoadingState = true, UIScene? parentObject = null, bool persistentPanel = false) =>
        UIManager.Instance.OpenSceneInLuaAsync(prefabName, luafilePath, luaf, cameraLayer, sortLayerID, play, showLoadingState, parentObject,
            persistentPanel);

    /// <summary>Loads a template asynchronously, including its download if necessary, and adds a clone to a parent.</summary>
    /// <param name="luaf">Gets true if the template exists.</param>
    /// <param name="childComponentTypeName">A component to add to the clone, or to its child at componentPath.</param>
    public static void AsyncAddChildPanel(Transform? parentTrans, string childPanelPath, string name, LuaFunction? luaf,
        string childComponentTypeName = "", string componentPath = "")
    {
        if (parentTrans == null || childPanelPath.Length == 0) return;
        // If a download is needed, NeedsDownload takes Load as its callback and nothing more
        // happens here. Otherwise the template can be loaded right away.
        if (!DownLoadAssetHelper.NeedsDownload(ResourcesUtils.GetAssetFullPath(childPanelPath, AssetsUtils.m_extPrefab), Load)) Load();

        void Load() => ResourcesManager.sharedInstance.AsyncLoadAsset(childPanelPath, AssetsUtils.m_extPrefab, (template, bundle) =>
        {
            // Disposes the function once it has been told the result, including on the early
            // return. It can therefore report only once, and nothing may keep it for later.
            using (luaf)
            {
                // The parent is tested again because loading takes time and it may have been
                // destroyed since the call. The comparison with null also catches a template that
                // is a GameObject by type but that the engine treats as gone.
                if (template is not GameObject prefab || prefab == null || parentTrans == null)
                {
                    luaf?.Tell(false);
                    return;
                }
                var child = EngineObject.Clone(prefab);
                if (bundle?.fileClasses is { } entry) child.GetOrAdd<AssetUse>().Entry = entry;
                child.Name = name;
                child.Transform.SetParent(parentTrans, false);
                KivoUtils.Reset(child.Transform);
                // Comes before the function is told, so that the script finds a clone that is
                // complete, with its name, parent and component.
                if (childComponentTypeName.Length > 0) AddChildComponent(child, componentPath, childComponentTypeName);
                if (luaf is not null)
                {
                    // Without a function the clone keeps the active state of its template.
                    child.SetActive(true);
                    luaf.Tell(true);
                }
                // Has to come last: it overrides both the activation above and whatever the
                // function did to the active state.
                if (UIManager.Instance.IgnoreAsyncLoadPanel()) child.SetActive(false);
            }
        });
    }

    /// <summary>Adds a clone of an object to a parent, or of a panel's template if the object is null.</summary>
    public static Transform? CreatePrefabObj(string? prefabPath, Transform? prefab, Transform? parent)
    {
        if (parent == null) return null;
        // A given object wins over the path. With neither there is nothing to clone, and the
        // result is null.
        var made = prefab != null ? EngineObject.Clone(prefab.GameObject)
            : string.IsNullOrEmpty(prefabPath) ? null : UIManager.Instance.SyncLoadUIPrefab(prefabPath);
        if (made == null) return null;
        made.SetActive(true);
        // Scale and local position are relative to the parent, so they are set after the move. The
        // clone then sits at the parent's origin wherever the template was.
        made.Transform.SetParent(parent);
        made.Transform.LocalScale = Vector3.One;
        made.Transform.LocalPosition = default;
        return made.Transform;
    }

    /// <summary>The same, but an open panel of any type is only shown.</summary>
    public static UIScene? ActiveUIScene(string panelName, int sortLayerID, string luaPath, int cameraLayer = 0, bool play = true)
    {
        // Searches without a type, so it also finds panels that have no script. For a panel that
        // is found, the luaPath, sortLayerID, cameraLayer and play arguments are ignored, and it
        // keeps its current script.
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        if (panel == null) return TryOpenUIScene(panelName, sortLayerID, luaPath, cameraLayer, play);
        panel.ShowUIScene();
        return panel;
    }

    public static LuaUIBaseExecutor? TryOpenPanel(string panelName, string luaPath = "", bool play = true) =>
        TryOpenUIScene(panelName, OrdinaryOrder, luaPath, 0, play);

    public static void TryCloseUIScene(string panelName, bool play = true)
    {
        // A panel that is still being opened can't be found by name yet. Without this step it
        // would appear after it had been closed.
        UIManager.Instance.StopOpening(panelName);
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        if (panel != null) UIManager.Instance.CloseScene(panel, play);
    }

    public static void TryClosePanel(string panelName, bool play = true) => TryCloseUIScene(panelName, play);

    /// <summary>
    /// Unlike the closing methods, this one skips HideUIScene by default and only clears the active
    /// flag.
    /// </summary>
    public static void TryHideUIScene(string panelName, bool play = false)
    {
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        if (panel == null) return;
        if (play) panel.HideUIScene();
        else panel.SetActive(false);
    }

    public static void TryHidePanel(string panelName, bool play = false) => TryHideUIScene(panelName, play);

    /// <summary>
    /// Never opens anything: a name without an existing panel is ignored. Use TryOpenPanel if the
    /// panel may have to be created.
    /// </summary>
    public static void TryShowUIScene(string panelName, bool play = false)
    {
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        if (panel == null) return;
        if (play) panel.ShowUIScene();
        else panel.SetActive(true);
    }

    public static void TryShowPanel(string panelName, bool play = false) => TryShowUIScene(panelName, play);

    /// <summary>Finds an open panel with a script, sets its active state, and moves it to another panel if one is given.</summary>
    public static UIScene? FindUISceneByName(string prefabName, bool active, UIScene? parentScene = null)
    {
        var panel = UIManager.Instance.FindUISceneByName<LuaUIBaseExecutor>(prefabName);
        if (panel == null) return null;
        panel.SetAlpha1();
        panel.SetActive(active);
        if (parentScene != null)
        {
            // Reset follows the move, so that it works on the placement under the new parent.
            panel.Transform.SetParent(parentScene.Transform);
            KivoUtils.Reset(panel.Transform);
        }
        return panel;
    }

    public static UIScene? ShowUISceneByName(string prefabName, bool active)
    {
        var panel = UIManager.Instance.FindUISceneByName<LuaUIBaseExecutor>(prefabName);
        if (panel == null) return null;
        // Passing false doesn't hide the panel; it just returns it unchanged. A panel that is
        // already active isn't shown a second time.
        if (active && !panel.active) panel.ShowUIScene();
        return panel;
    }

    /// <summary>
    /// Takes the parents into account, so a panel under a hidden parent doesn't count as open.
    /// OnlyFindActiveUIScene goes by the panel's own active value instead, and the two can differ.
    /// </summary>
    public static bool UIIsOpenByName(string panelName)
    {
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        return panel != null && panel.GameObject.ActiveInHierarchy;
    }

    public static UIScene? OnlyFindActiveUIScene(string panelName)
    {
        var panel = UIManager.Instance.FindUISceneByName(panelName);
        return panel != null && panel.active ? panel : null;
    }

    /// <summary>The horizontal scale of an open panel; 1 if it isn't open.</summary>
    public static float GetUiLocalScale(string uiname)
    {
        var panel = UIManager.Instance.FindUISceneByName(uiname);
        return panel == null ? 1 : panel.Transform.LocalScale.x;
    }

    public static void ModifyChatPanelCanvasChain(int chainId)
    {
        // A chat panel that doesn't exist at this moment is skipped, so one that is opened later
        // doesn't get this chain from here.
        foreach (var name in (string[])["Chat_MiniPanel", "Chat_MainPanel"])
            if (UIManager.Instance.FindUISceneByName(name) != null) UIManager.Instance.ModifyCanvasChain(name, chainId);
    }

    public static void SetCanvasChain0CameraUIActive(bool bActive) => KivoUtils.SetActiveSelf(UIManager.Instance.GetCameraUI(0)?.GameObject, bActive);

    /// <summary>
    /// Also false if there is no camera for chain 0.
    /// </summary>
    public static bool GetCanvasChain0CameraUIActive() => UIManager.Instance.GetCameraUI(0) is { } camera && camera.GameObject.ActiveSelf;
}
