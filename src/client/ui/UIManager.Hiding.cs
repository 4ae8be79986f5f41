using Common;

namespace Mirad;

// Clearing the screen for cinematics and dialogues, and hiding the world behind full-screen panels.
public sealed partial class UIManager
{
    /// <summary>Sorting orders that are never hidden: notices, and whatever is drawn above everything else.</summary>
    private const int NoticeOrder = 2000;
    private const int TopmostOrder = 10000;
    private const string LoadingPanelName = "LoadingPanel";

    /// <summary>Panels that stopped drawing, each with those that it makes room for.</summary>
    private readonly Dictionary<string, (UIScene Scene, Hold Hold)> m_dicHideUIScenes = [];

    private readonly List<UIScene> m_hideLevelUIScene = [];

    /// <summary>The world isn't drawn, because a panel covers it.</summary>
    public bool HasHideCharactersSceneOpen { get; private set; }

    /// <summary>Who has the screen to itself.</summary>
    public Hold ScreenHold { get; private set; } = new();

    /// <summary>The scripts' own <see cref="ClearScreen(Holder, int, bool, string)"/>.</summary>
    public void HideTopScene(int id, bool ignoreMain = false, string ignoreName = "") => ClearScreen(Holder.Script, id, ignoreMain, ignoreName);

    /// <summary>The scripts' own <see cref="ClearScreen(Holder, UIScene?, string)"/>.</summary>
    public void HideAllUIScene(UIScene? controlScene, string ignorePanel) => ClearScreen(Holder.Script, controlScene, ignorePanel);

    /// <summary>The scripts need the screen no longer.</summary>
    public void ShowBeHideScene(bool useAnimtion = false) => GiveScreenBack(Holder.Script);

    /// <summary>Hides the open panels above a sorting order.</summary>
    /// <param name="ignoreName">Panels whose names are a part of this text stay.</param>
    public void ClearScreen(Holder who, int above, bool ignoreMain = false, string ignoreName = "") => HideUIScenes(who, scene =>
        scene.chainId is not (NoticeOrder or TopmostOrder)
        && scene.chainId > above
        && !(ignoreMain && scene.chainId == UISceneChain.MainInterfaceChain)
        && !ignoreName.Contains(scene.GameObject.Name)
        && scene is not GuidePanel);

    /// <summary>Puts away what the player has opened above a sorting order. Panels that would return stay.</summary>
    public void PutAwayTopScene(int above, string ignoreName = "") => ClearScreen(Holder.None, above, true, ignoreName);

    /// <summary>Hides all open panels but one and the one of a name.</summary>
    public void ClearScreen(Holder who, UIScene? controlScene, string ignorePanel)
    {
        var ignored = FindUISceneByName(ignorePanel);
        HideUIScenes(who, scene => !ReferenceEquals(scene, ignored) && !ReferenceEquals(scene, controlScene));
    }

    /// <summary>Brings back the panels that are meant to return and that nobody else has hidden.</summary>
    public void GiveScreenBack(Holder who)
    {
        ScreenHold.Set(who, false);
        var returns = false;
        foreach (var (name, (scene, hold)) in m_dicHideUIScenes)
        {
            hold.Set(who, false);
            if (hold.IsHeld) continue;
            m_dicHideUIScenes.Remove(name);
            if (scene != null) scene.EnableRender(true);
            returns = true;
        }
        if (returns) GameSceneManager.Instance.ClosePhotoPanel();
    }

    public void HideMainMenuUIScene()
    {
        if (m_mainmenuUIScene != null) m_mainmenuUIScene.EnableRender(false);
    }

    /// <summary>Draws the world only while no panel covers it.</summary>
    public void CheckHideLevelUIScene() => HideSceneLevel(m_hideLevelUIScene.Exists(static scene =>
        scene != null && scene.IsActiveAndEnabled && !scene.IsImpossiblePosition() && !scene.IsInTransition()));

    /// <summary>Whether a panel is open that automatic tasks have to wait for.</summary>
    public bool IsHaveStopTaskPanel()
    {
        foreach (var (name, scene) in m_dicUIScenes)
        {
            if (scene != null && m_stopTaskPanelName.Contains(name) && scene.IsActiveAndEnabled && !scene.IsImpossiblePosition()
                && !scene.IsTransitionToHide())
                return true;
        }
        return false;
    }

    /// <summary>Whether the scripts count an open panel from this order on as lying over the automatic play.</summary>
    public bool IsOtherUIOpen(int id, bool ignoreMain = false)
    {
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene == null || scene.chainId < id || scene.chainId == TopmostOrder || !scene.active) continue;
            if (LuaScriptManager.GetInstance().CallPushOOS("AutohostManager.CheckPanelOverHostPanel", scene.chainId, scene.GameObject.Name) == "true")
                return true;
        }
        return false;
    }

    public void EnableAllSceneCanvas(bool enable)
    {
        var scenes = ListPool<UIScene>.Get();
        scenes.AddRange(m_dicUIScenes.Values);
        foreach (var scene in scenes)
        {
            if (scene == null || scene.IsAsChild) continue;
            scene.EnableCanvas(enable);
            if (!enable && scene.IsActiveAndEnabled && scene.IsPersistentPanel) scene.SetActive(false);
        }
        ListPool<UIScene>.Release(scenes);
        if (!enable) return;
        if (SinglePanelManger.Instance.HudPanel.OrNull() is { } hud) hud.SetActive(true);
        ShowWithText("TestVersionPanel", "TestVersion/Text", "BranchAuto2953");
        ShowWithText("DownloadAssetsPanel", "Center/WarningLabel", "BranchAuto2999");
        if (FindUISceneByName("DebugPanel") is { } debug) debug.SetActive(true);
    }

    private void ShowWithText(string panel, string child, string textKey)
    {
        if (FindUISceneByName(panel) is not { } scene) return;
        if (scene.GetChildComponent<Text>(child) is { } label)
            label.Value = TextManager.Instance.GetStringByName(textKey);
        scene.SetActive(true);
    }

    internal void RemoveHideLevelUIScene(UIScene scene) => m_hideLevelUIScene.Remove(scene);

    private void AddHideLevelUIScene(string prefabName, UIScene scene)
    {
        if (m_hideLevelPanelName.Contains(prefabName) && !m_hideLevelUIScene.Contains(scene))
            m_hideLevelUIScene.Add(scene);
    }

    private void HideUIScenes(Holder who, Predicate<UIScene> isMeant)
    {
        ScreenHold.Set(who, true);
        var scenes = ListPool<UIScene>.Get();
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene == null || scene is GameLoadingPanel || scene.GameObject.Name == LoadingPanelName) continue;
            if (scene.CanHide() && scene.active && isMeant(scene)) scenes.Add(scene);
        }
        DoHideUIScenes(who, scenes);
        ListPool<UIScene>.Release(scenes);
        CheckHideLevelUIScene();
    }

    private void DoHideUIScenes(Holder who, List<UIScene> list)
    {
        // Hiding a panel may make it close another one. Panels that are shown again later are hidden last, if they still exist then.
        foreach (var scene in list.OrderBy(IsNeedReShowPanel))
        {
            try
            {
                if (scene != null) HideForFullScreen(who, scene);
            }
            catch (Exception e)
            {
                LogException(e);
            }
        }
    }

    private bool IsNeedReShowPanel(UIScene scene) => scene.IsShownAgain || m_needReShowPanels?.Contains(scene.GameObject.Name) == true;

    private void HideForFullScreen(Holder who, UIScene scene)
    {
        if (!IsNeedReShowPanel(scene))
        {
            scene.SetActive(false);
            return;
        }
        if (who == Holder.None) return;
        scene.EnableRender(false);
        var name = scene.GameObject.Name;
        // Another panel of this name may have been closed since it was hidden.
        if (!m_dicHideUIScenes.TryGetValue(name, out var hidden) || hidden.Scene != scene) m_dicHideUIScenes[name] = hidden = (scene, new());
        hidden.Hold.Set(who, true);
    }

    private void HideSceneLevel(bool hideLevel)
    {
        // The main menu may be gone together with the panel that hid the world.
        if (hideLevel == HasHideCharactersSceneOpen || hideLevel && m_mainmenuUIScene == null) return;
        // A cinematic needs the world, so it is drawn even behind an open full-screen panel.
        if (hideLevel && GetCameraUI(LayerUI_Cinematic) is { Enabled: true, GameObject.ActiveInHierarchy: true }) return;
        HasHideCharactersSceneOpen = hideLevel;
        CameraManager.Instance.ShowLayers();
        // What a cinematic or a dialogue has hidden comes back with its end, and not with the panel that covered the world.
        if (!m_dicHideUIScenes.ContainsKey(MainMenuName)) m_mainmenuUIScene.OrNull()?.EnableRender(!hideLevel);
    }
}
