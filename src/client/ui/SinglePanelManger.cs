/*
 * Opens the long-lived panels and hands them out by class. Initialize opens those for the start-up
 * and CreateSinglePanels those that need the game's resources; both go through Open, which creates
 * a panel with UIManager and registers it with Add in the one dictionary that the properties read
 * through Get. SysInfoPanel is opened by its first reader instead. Reading a property is not free
 * of effects, since Get enables the panel's canvas.
 */
namespace Mirad;

/// <summary>The panels that exist until the program ends, one per class.</summary>
public sealed class SinglePanelManger : Singleton<SinglePanelManger>
{
    /// <summary>
    /// The key is the type argument given to Add, not the panel's runtime type, so Get and Remove
    /// must name the same class.
    /// </summary>
    private readonly Dictionary<Type, UIScene> m_DictUIPanels = [];

    public MessageBoxPanel? messageBoxPanel => Get<MessageBoxPanel>();
    public NewMessageBoxPanel? newMessageBoxPanel => Get<NewMessageBoxPanel>();
    public GameLoadingPanel? GameLoadingPanel => Get<GameLoadingPanel>();
    public UpdatingPanel? UpdatingPanel => Get<UpdatingPanel>();
    public DownLoadConfirmPanel? DownLoadConfirmPanel => Get<DownLoadConfirmPanel>();
    public RetransitionResourcesPanel? RetransitionResourcesPanel => Get<RetransitionResourcesPanel>();
    public ControlPadInput? inputControlPanel => Get<ControlPadInput>();
    public SceneTipPanel? sceneTipPanel => Get<SceneTipPanel>();
    public PopDialogPanel? popDialogPanel => Get<PopDialogPanel>();
    public HUD.TextFollowPanel? HudPanel => Get<HUD.TextFollowPanel>();

    public CinematicPanel? cinematicPanel
    {
        get
        {
            var panel = Get<CinematicPanel>();
            // The panel is opened inactive, so enabling its canvas in Get would not be enough to
            // show it.
            if (panel != null) panel.GameObject.SetActive(true);
            return panel;
        }
    }

    /// <summary>Opened at the first access.</summary>
    public SysInfoPanel? SysInfoPanel
    {
        get
        {
            // After Remove or CloseAll the key is gone, and the next access opens a new panel.
            if (!m_DictUIPanels.ContainsKey(typeof(SysInfoPanel)))
                Open<SysInfoPanel>("SysInfoPanel", 0, 96, true, false);
            return Get<SysInfoPanel>();
        }
    }

    /// <summary>Opens the panels that are shown during the start-up.</summary>
    public override void Initialize()
    {
        Open<UpdatingPanel>("LoginLoadingPanel", 0, 99, false, false);
        Open<MessageBoxPanel>("Default/UI/Prefabs/MessagePanels/MessageBoxPanel", 2, UISceneChain.MessageBoxPanel, true, false);
        Open<DownLoadConfirmPanel>("DownloadUserConfirm", 3, 2005, true, false);
        Open<NewMessageBoxPanel>("NewMessageBoxPanel", 3, 1501, true, false);
        // Keep this panel last: if it can't be opened the method returns here, and anything opened
        // below would be skipped.
        if (Open<RetransitionResourcesPanel>("FixResourcesPanel", 0, 99, false, false) is not { } repair) return;
        if (repair.GetChildComponent<Text>("RetransitionResources/Text") is { } label)
            label.Value = TextManager.Instance.GetStringByName("BranchAuto2952");
        repair.EnableRefreshResources(true);
    }

    /// <summary>
    /// Only forgets the panels; CloseAll closes them as well.
    /// </summary>
    public override void Uninitialize() => m_DictUIPanels.Clear();

    /// <summary>Opens the panels that need the game's resources.</summary>
    public void CreateSinglePanels()
    {
        Open<SceneTipPanel>("SceneTip", 0, UISceneChain.TextFollowPanel, true, false);
        Open<CinematicPanel>("CinematicPanel", UIManager.LayerUI_Cinematic, UISceneChain.CinematicPanel, true, false);
        // This panel and TextFollowPanel start active, while the others here stay hidden until
        // somebody shows them.
        Open<PopDialogPanel>("PopDialogPanel", 0, UISceneChain.UnDefine, true, true);
        Open<HUD.TextFollowPanel>("TextFollowPanel", 0, UISceneChain.TextFollowPanel, true, true);
        Open<GameLoadingPanel>("GameLoadingPanel", 1, UISceneChain.GameLoadingPanel, true, false);
        Open<ControlPadInput>("InputControlPanel", 0, UISceneChain.UnDefine, true, false);
    }

    /// <summary>Keeps the first panel of a class; a later one only becomes persistent.</summary>
    public bool Add<T>(T panel, bool active) where T : UIScene
    {
        // A second panel of a class is not tracked, so Get doesn't return it and CloseAll doesn't
        // close it.
        m_DictUIPanels.TryAdd(typeof(T), panel);
        panel.IsPersistentPanel = true;
        panel.SetActive(active);
        return true;
    }

    /// <summary>Removes and closes the panel of a class. False if there is none.</summary>
    public bool Remove<T>() where T : UIScene
    {
        // The entry goes first, so a Get during the closing already returns null.
        if (!m_DictUIPanels.Remove(typeof(T), out var panel)) return false;
        UIManager.Instance.CloseScene(panel);
        return true;
    }

    /// <summary>The panel of a class, with its canvas enabled; null if there is none.</summary>
    public T? Get<T>() where T : UIScene
    {
        if (!m_DictUIPanels.TryGetValue(typeof(T), out var panel) || panel == null) return null;
        panel.EnableCanvas(true);
        return panel as T;
    }

    public void CloseAll()
    {
        // Closing must not cause a panel to be added here, as a first read of SysInfoPanel would:
        // adding to the dictionary during the loop makes the enumeration throw.
        foreach (var panel in m_DictUIPanels.Values) UIManager.Instance.CloseScene(panel);
        m_DictUIPanels.Clear();
    }

    public void DestroyAll() => CloseAll();

    public void ShowSysInfo(bool show = true)
    {
        // Because the property opens a missing panel, even a call with false creates it before
        // hiding it.
        if (SysInfoPanel.OrNull() is { } panel) panel.GameObject.SetActive(show);
    }

    public void EnableCommonPanels(bool enable)
    {
        ShowSysInfo(enable);
        if (inputControlPanel.OrNull() is { } pad) pad.GameObject.SetActive(enable);
    }

    public void EnableRefreshResources(bool enable) => RetransitionResourcesPanel.OrNull()?.EnableRefreshResources(enable);

    public void ShowFixResourcePanel() => RetransitionResourcesPanel.OrNull()?.ShowFixAssetsMessage();

    /// <summary>Asks for confirmation before unbound money is spent, then runs the action.</summary>
    /// <returns>The question. Null if the action was run without one.</returns>
    public Question? ShowConsumeNotBindNoticePanel(int cost, Action? action)
    {
        // With nothing to pay, or after the player has turned the notice off, the action runs at
        // once, before this method returns.
        if (cost <= 0 || !GameSceneManager.Instance.ShowConsumeNotBindNotice)
        {
            action?.Invoke();
            return null;
        }
        // The box from the start-up may have been removed since, so it is opened again with the
        // same layer and order.
        var box = newMessageBoxPanel.OrNull() ?? Open<NewMessageBoxPanel>("NewMessageBoxPanel", 3, 1501, true, false);
        var texts = TextManager.Instance;
        return box?.Open(LuaCallCS.String1("Multilingualism_Text0007", cost),
            texts.GetStringByName("Multilingualism_Text0006"), texts.GetStringByName("Multilingualism_Text0005"),
            notAgain =>
            {
                // Cleared before the action runs, so a purchase started by that action is no
                // longer asked about either.
                if (notAgain) GameSceneManager.Instance.ShowConsumeNotBindNotice = false;
                action?.Invoke();
            }, null, true, texts.GetStringByName("Multilingualism_Text0004"), false);
    }

    private T? Open<T>(string name, int layer, int order, bool persistent, bool active) where T : UIScene, new()
    {
        var panel = UIManager.Instance.OpenScene<T>(name, layer, order, persistent, false);
        if (panel == null) return null;
        // Registers the panel first and then gives it the wanted active state.
        Add(panel, active);
        return panel;
    }
}
