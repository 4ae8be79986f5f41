using Common;

namespace Mirad;

// Clearing the screen for cinematics and dialogues, and hiding the world behind full-screen panels.
public sealed partial class UIManager
{
    /// <summary>Sorting orders that are never hidden: notices, and panels above everything else.</summary>
    private const int NoticeOrder = 2000;
    private const int TopmostOrder = 10000;
    private const string LoadingPanelName = "LoadingPanel";

    /// <summary>Holders that go on after a dialogue, and so can't keep its panel away.</summary>
    private const Holder WaitsForDialogue = Holder.Dialogue | Holder.CountDown | Holder.GameEnd;

    private readonly List<UIScene> m_hideLevelUIScene = [];

    /// <summary>The panel of a dialogue that a script or a great skill has hidden. Without it, the player can't end the dialogue.</summary>
    private UIScene? _clearedDialogue;

    /// <summary>True while the world isn't drawn, because a panel covers it.</summary>
    public bool HasHideCharactersSceneOpen { get; private set; }

    /// <summary>The holders that have cleared the screen.</summary>
    public Hold ScreenHold { get; private set; } = new();

    /// <summary>For scripts: <see cref="ClearScreen(Holder, int, bool, string)"/>.</summary>
    public void HideTopScene(int id, bool ignoreMain = false, string ignoreName = "") => ClearScreen(Holder.Script, id, ignoreMain, ignoreName);

    /// <summary>For scripts: <see cref="ClearScreen(Holder, UIScene?, string)"/>.</summary>
    public void HideAllUIScene(UIScene? controlScene, string ignorePanel) => ClearScreen(Holder.Script, controlScene, ignorePanel);

    /// <summary>Ends the scripts' hold on the screen, and that of a finished fight: what follows it is up to the scripts.</summary>
    public void ShowBeHideScene(bool useAnimtion = false) => GiveScreenBack(Holder.Script | Holder.GameEnd);

    /// <summary>Hides the open panels above a sorting order.</summary>
    /// <param name="ignoreName">Panels whose names are contained in this text stay visible.</param>
    public void ClearScreen(Holder who, int above, bool ignoreMain = false, string ignoreName = "") => HideUIScenes(who, scene =>
        scene.chainId is not (NoticeOrder or TopmostOrder)
        && scene.chainId > above
        && !(ignoreMain && scene.chainId == UISceneChain.MainInterfaceChain)
        && !ignoreName.Contains(scene.GameObject.Name)
        && scene is not GuidePanel);

    /// <summary>Closes or hides the panels that the player has opened above a sorting order, except those that would be shown again.</summary>
    public void PutAwayTopScene(int above, string ignoreName = "") => ClearScreen(Holder.None, above, true, ignoreName);

    /// <summary>Hides all open panels except one object and one name.</summary>
    public void ClearScreen(Holder who, UIScene? controlScene, string ignorePanel)
    {
        var ignored = FindUISceneByName(ignorePanel);
        HideUIScenes(who, scene => !ReferenceEquals(scene, ignored) && !ReferenceEquals(scene, controlScene));
    }

    /// <summary>Shows the hidden panels again, if they are to be shown again and no other holder hides them.</summary>
    public void GiveScreenBack(Holder who)
    {
        ScreenHold.Set(who, false);
        var returns = false;
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene == null || !scene.IsHiddenBy(who)) continue;
            scene.Hide(who, false);
            returns |= !scene.IsHidden;
        }
        if (returns) GameSceneManager.Instance.ClosePhotoPanel();
        ShowDialogueAgain();
    }

    private void ShowDialogueAgain()
    {
        if (_clearedDialogue == null) return;
        var goesOn = GameSceneManager.Instance.IsTalking;
        if (goesOn && (ScreenHold.Holders & ~WaitsForDialogue) != Holder.None) return;
        if (goesOn && !IsOnScreen(_clearedDialogue)) _clearedDialogue.ShowUIScene();
        _clearedDialogue = null;
    }

    // A parked panel stays active.
    private static bool IsOnScreen(UIScene scene) => scene.active && !scene.IsImpossiblePosition();

    /// <summary>Leaves the screen as it is to another holder.</summary>
    public void HandScreenOver(Holder from, Holder to)
    {
        if (!ScreenHold.IsHeldBy(from)) return;
        ScreenHold.Set(to, true);
        foreach (var scene in m_dicUIScenes.Values)
            if (scene != null && scene.IsHiddenBy(from)) scene.Hide(to, true);
        GiveScreenBack(from);
    }

    /// <summary>Hides a panel that opens on a cleared screen until that is given back.</summary>
    public void HideWithScreen(string panel) => FindUISceneByName(panel)?.Hide(ScreenHold.Holders, true);

    /// <summary>Shows a panel on a cleared screen, or hides it there. In the end, the panels of the map are shown again.</summary>
    public void ShowOnClearedScreen(UIScene panel, bool show)
    {
        if (!show && !(ScreenHold.IsHeld && IsNeedReShowPanel(panel)))
        {
            panel.HideUIScene();
            return;
        }
        panel.Hide(ScreenHold.Holders, !show);
        if (show) panel.ShowUIScene();
    }

    /// <summary>Hides the main menu until the dialogue gives the screen back.</summary>
    public void HideMainMenuUIScene() => m_mainmenuUIScene.OrNull()?.Hide(Holder.Dialogue, true);

    /// <summary>Enables the world's camera only while no panel covers it.</summary>
    public void CheckHideLevelUIScene() => HideSceneLevel(m_hideLevelUIScene.Exists(static scene =>
        scene != null && scene.IsActiveAndEnabled && !scene.IsHidden && !scene.IsImpossiblePosition() && !scene.IsInTransition()));

    /// <summary>True if an open panel pauses automatic tasks.</summary>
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

    /// <summary>True if a panel with at least this order is open, which interrupts the scripts' automatic play.</summary>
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
            // What must be answered stays on the screen.
            if (scene == null || scene.IsAsChild || !enable && scene == Questions.Shown?.Box) continue;
            scene.EnableCanvas(enable);
            if (!enable && scene.IsActiveAndEnabled && scene.IsPersistentPanel) scene.SetActive(false);
        }
        ListPool<UIScene>.Release(scenes);
        if (!enable) return;
        if (SinglePanelManger.Instance.HudPanel.OrNull() is { } hud) hud.SetActive(true);
        ShowWithText("TestVersionPanel", "TestVersion/Text", "BranchAuto2953");
        ShowWithText("DownloadAssetsPanel", "Center/WarningLabel", "BranchAuto2999");
        if (DebugPanel.Instance.OrNull() is { IsUsed: true } debug) debug.SetActive(true);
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
        if (who is Holder.Script or Holder.GreatSkill && scene.GameObject.Name == DialogueAction.Panel && IsOnScreen(scene))
            _clearedDialogue = scene;
        if (!IsNeedReShowPanel(scene)) scene.SetActive(false);
        else if (who != Holder.None) scene.Hide(who, true);
    }

    private void HideSceneLevel(bool hideLevel)
    {
        // The main menu may have been closed together with the panel that hid the world.
        if (hideLevel == HasHideCharactersSceneOpen || hideLevel && m_mainmenuUIScene == null) return;
        // A cinematic needs the world, so it is drawn even behind an open full-screen panel.
        if (hideLevel && GetCameraUI(LayerUI_Cinematic) is { Enabled: true, GameObject.ActiveInHierarchy: true }) return;
        HasHideCharactersSceneOpen = hideLevel;
        CameraManager.Instance.ShowLayers();
        m_mainmenuUIScene.OrNull()?.Hide(Holder.Cover, hideLevel);
    }
}
