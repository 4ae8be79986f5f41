using Common;
using VeRazov;

namespace Mirad;

/// <summary>
/// The interface of a map. Its panels are opened one in a frame; what is reported for them until the last one is there is kept,
/// and told them then. This file builds and ends it, the others pass on what happens.
/// </summary>
public sealed partial class BattleUIManager : Singleton<BattleUIManager>
{
    private static readonly string[] s_hookNames =
    [
        "OnMonsterCreate", "OnMonsterDead", "OnBossDead", "OnLocalPlayerDead", "OnLocalPlayerRevive", "OnPlayerEntityInited", "OnMonsterEntityInited",
        "OnCharacterHpUpdate", "OnBattleUIInited", "OnScreenChange",
    ];

    private readonly List<BattleUIScene> m_battleUIList = [];
    private readonly List<MapPanel> m_initCache = [];
    private readonly List<Action> m_cacheList = [];
    private readonly Dictionary<string, LuaFunction> _hooks = [];
    private MapsettingData? m_map;
    private bool m_initFinish;

    /// <summary>No panels are made while a full-screen view has the screen for itself.</summary>
    public bool m_isPauseCreate { get; set; }

    /// <summary>The aim of the fight was announced on this map.</summary>
    public bool m_openPKType { get; set; }

    public bool isInitFinished() => m_initFinish;

    /// <summary>Called on every map.</summary>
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

    /// <summary>Opens the next panel, and has all of them move.</summary>
    public void UpdateUI(float dt)
    {
        if (m_initCache.Count > 0 && !m_isPauseCreate)
        {
            while (m_initCache.Count > 0 && !OpenNext()) { }
            if (m_initCache.Count == 0)
            {
                Finish();
                Call("OnBattleUIInited");
            }
        }
        for (var i = 0; i < m_battleUIList.Count; i++)
        {
            if (m_battleUIList[i] != null) m_battleUIList[i].UpdateUI(dt);
        }
    }

    /// <summary>Opens all panels at once, while the first lesson's map still loads.</summary>
    public void PreCreateUI()
    {
        InitUI();
        if (m_initCache.Count == 0) return;
        while (m_initCache.Count > 0) OpenNext();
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

    /// <summary>The open panel of a class; null when this map has none.</summary>
    internal T? Panel<T>() where T : BattleUIScene
    {
        foreach (var panel in m_battleUIList)
        {
            if (panel != null && panel.GetType() == typeof(T)) return (T)panel;
        }
        return null;
    }

    private void InitUI()
    {
        if (m_initFinish) return;
        m_isPauseCreate = false;
        m_initCache.Clear();
        m_map = GameSceneManager.Instance.mapsettingData;
        if (m_map == null) return;
        if (m_map.Type == 0) m_openPKType = false;
        foreach (var panel in MapPanel.All)
        {
            if (panel.IsWanted(GameSceneManager.Instance)) m_initCache.Add(panel);
        }
    }

    private bool OpenNext()
    {
        var next = m_initCache[0];
        m_initCache.RemoveAt(0);
        return Open(next);
    }

    private bool Open(MapPanel wanted)
    {
        // Without a template the map goes on without the panel.
        if (wanted.Open() is not { } panel) return false;
        if (!m_battleUIList.Contains(panel)) m_battleUIList.Add(panel);
        return true;
    }

    private void Finish()
    {
        m_initFinish = true;
        var early = m_cacheList.ToArray();
        m_cacheList.Clear();
        foreach (var call in early) call();
    }

    /// <summary>Keeps a call until all panels are there. False when they are.</summary>
    private bool TooEarly(Action call)
    {
        if (m_initFinish) return false;
        m_cacheList.Add(call);
        return true;
    }

    private void DestroyUI()
    {
        m_cacheList.Clear();
        m_initCache.Clear();
        foreach (var panel in m_battleUIList)
        {
            if (panel == null || panel.IsPersistentPanel) continue;
            panel.DestroyUI();
            UIManager.Instance.CloseScene(panel);
        }
        m_battleUIList.Clear();
    }

    /// <summary>Scripts may listen in too.</summary>
    private void InitLuaFunc()
    {
        if (_hooks.Count > 0 || LuaConfigManager.Instance.GetCfg("CSInfoToLua") is not { } script) return;
        foreach (var name in s_hookNames)
        {
            if (script.Get<LuaFunction>(name) is { } hook) _hooks.Add(name, hook);
        }
    }

    private void Call(string hook, params ReadOnlySpan<object?> arguments)
    {
        if (_hooks.TryGetValue(hook, out var function)) function.Call(arguments);
    }
}
