namespace Mirad;

/// <summary>
/// The interface of a map. One panel is opened per frame of the usual length; calls for them are queued until the last one exists.
/// This file opens and closes the panels, the others pass on events. A call does nothing if its panel doesn't exist.
/// </summary>
public sealed partial class BattleUIManager : Singleton<BattleUIManager>
{
    /// <summary>Opens a panel if this map has it.</summary>
    /// <returns>True if a panel was opened, so that the next one waits for the next frame.</returns>
    private delegate bool CreateUICache();

    /// <summary>The panels for which a slow frame has time.</summary>
    private const int MostPanelsInAFrame = 4;

    private readonly List<BattleUIScene> m_battleUIList = [];
    private readonly Stack<CreateUICache> m_initCache = [];
    private readonly HashSet<PanelRef> _references = [];
    private MapsettingData? m_map;
    private bool m_initFinish, m_openBattleValue;

    // A flag instead of a check for an empty stack, because the last opener may throw.
    private bool _isBuilding;

    /// <summary>True while a full-screen view is open, which delays opening further panels.</summary>
    public bool m_isPauseCreate => UIManager.Instance.ScreenHold.IsHeld;

    /// <summary>True if the map's PvP rules were already announced.</summary>
    public bool m_openPKType { get; set; }

    private static GameSceneManager Scene => GameSceneManager.Instance;

    public bool isInitFinished() => m_initFinish;

    /// <summary>Called for every map.</summary>
    public override void Initialize()
    {
        JoinSignals();
        InitUI();
        InitLuaFunc();
    }

    public override void Uninitialize()
    {
        LeaveSignals();
        DestroyUI();
        m_initFinish = false;
    }

    /// <summary>Opens the next panels and updates all open ones.</summary>
    public void UpdateUI(float dt)
    {
        if (_isBuilding && !m_isPauseCreate) BuildOn(Math.Min(Scene.UsualFrames(dt), MostPanelsInAFrame));
        else if (m_initFinish && m_cacheList.Count > 0 && Scene.IsLoadingAllOk) InitCache();
        for (var i = 0; i < m_battleUIList.Count; i++)
        {
            if (m_battleUIList[i] != null) Safely.Run(static one => one.panel.UpdateUI(one.dt), (panel: m_battleUIList[i], dt));
        }
    }

    /// <summary>Opens all panels at once, while the guide map is loading.</summary>
    public void PreCreateUI()
    {
        InitUI();
        if (!_isBuilding) return;
        while (m_initCache.TryPop(out var open)) open();
        Finish();
    }

    public void ShowBattleUI(bool show)
    {
        foreach (var panel in m_battleUIList)
        {
            if (panel == null || !panel.CanHide()) continue;
            if (show) panel.Show();
            else panel.Hide();
        }
    }

    private void InitUI()
    {
        if (m_initFinish) return;
        m_map = Scene.mapsettingData;
        if (m_map == null) return;
        if (m_map.Type == (int)ESceneMapType.MainCity) m_openPKType = m_openBattleValue = false;
        m_initCache.Clear();
        foreach (var open in OpenersOfMapKind().Concat(CommonOpeners())) m_initCache.Push(open);
        _isBuilding = true;
    }

    private void BuildOn(int panels)
    {
        while (panels > 0 && m_initCache.TryPop(out var open))
            if (open()) panels--;
        if (m_initCache.Count > 0) return;
        Finish();
        m_OnBattleUIInited?.Tell();
    }

    private void Finish()
    {
        (_isBuilding, m_initFinish) = (false, true);
        InitCache();
        InitMsgCache();
    }

    /// <summary>Opens a panel, or shows the open one again. A panel without a template is skipped.</summary>
    /// <param name="listed">If true, the panel is updated, hidden and closed with the others.</param>
    /// <param name="made">Called if the panel was not open yet.</param>
    /// <param name="found">Called for an open panel, instead of showing it again.</param>
    /// <returns>Always true, as the result of an opener.</returns>
    private bool Open<T>(PanelRef<T> reference, bool listed = true, Action<T>? made = null, Action<T>? found = null) where T : BattleUIScene, new()
    {
        _references.Add(reference);
        var old = reference.Find();
        if ((old ?? reference.Open()) is not { } panel) return true;
        if (old == null) made?.Invoke(panel);
        else if (found != null) found(panel);
        else panel.ShowUIScene();
        if (listed && !m_battleUIList.Contains(panel)) m_battleUIList.Add(panel);
        return true;
    }

    private void DestroyUI()
    {
        _isBuilding = false;
        m_initCache.Clear();
        m_cacheList.Clear();
        m_cacheMsg.Clear();
        foreach (var panel in m_battleUIList)
        {
            if (panel == null || panel.IsPersistentPanel) continue;
            panel.DestroyUI();
            UIManager.Instance.CloseScene(panel);
        }
        m_battleUIList.Clear();
        foreach (var reference in _references) reference.Clear();
        m_activeOpenTip = m_createBossTip = m_leaveTimeTip = pop = null;
    }
}
