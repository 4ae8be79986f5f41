namespace Mirad;

/// <summary>The reasons why touch input is disabled.</summary>
[Flags]
public enum EventDisableType
{
    None = 0,

    /// <summary>The cool-down after a button press.</summary>
    ButtonCD = 1,

    /// <summary>A panel's show or hide transition is running.</summary>
    InTransition = 2,
    Other = 3,
}

// Whether touches and the back key are handled, and the panels' ticks.
public sealed partial class UIManager
{
    private const float NotRead = -1;

    private readonly List<UIScene> m_inTransitionSceneCache = [];
    private EventDisableType m_eventDisableType;
    private bool m_isESActiveByButton = true;
    private bool m_isESActiveByTransition = true;
    // In unscaled time, because a hit may stop the game's time.
    private float m_lastHitTime;
    private float m_uiCDTime = NotRead;
    private float m_transitionTime;
    private float m_secondUpdateTime;

    /// <summary>True if touches are handled. Controls always get their events.</summary>
    public bool processEvents { get; private set; }

    /// <summary>Called by button handlers. Returning true starts the cool-down that ignores the second tap of a double tap.</summary>
    public bool CheckCanClick()
    {
        if (CSGuideManager.Instance.LimitClick) return false;
        if (m_uiCDTime == NotRead && globalSetupData.Get("UICDTime") is { } setting) m_uiCDTime = setting.Param / 1000f;
        if (Clock.UnscaledTime - m_lastHitTime <= m_uiCDTime) return false;
        m_lastHitTime = Clock.UnscaledTime;
        DeactiveEventSystem(EventDisableType.ButtonCD);
        return true;
    }

    /// <summary>Enables touch input again after the time limit of a reason.</summary>
    public void UpdateESComponentState(float deltaTime)
    {
        if (!m_isESActiveByButton && Clock.UnscaledTime - m_lastHitTime > m_uiCDTime)
            ActiveEventSystem(EventDisableType.ButtonCD);
        if (m_isESActiveByTransition)
        {
            m_transitionTime = 0;
            return;
        }
        m_transitionTime += deltaTime;
        if (m_transitionTime < 2 * m_uiCDTime) return;
        // A time limit for transitions that never end, which would otherwise disable touch input for good.
        ClearTransitionSceneCache();
        ActiveEventSystem(EventDisableType.InTransition);
    }

    public void AddToTransitionCache(UIScene scene)
    {
        if (m_inTransitionSceneCache.Contains(scene)) return;
        m_inTransitionSceneCache.Add(scene);
        DeactiveEventSystem(EventDisableType.InTransition);
    }

    public void DelFromTransitionCache(UIScene scene)
    {
        if (m_inTransitionSceneCache.Remove(scene) && m_inTransitionSceneCache.Count == 0)
            ActiveEventSystem(EventDisableType.InTransition);
    }

    public void ClearTransitionSceneCache() => m_inTransitionSceneCache.Clear();

    public void DeactiveEventSystem(EventDisableType type)
    {
        m_eventDisableType |= type;
        processEvents = false;
        SetActiveBy(type, false);
    }

    /// <summary>Removes a reason. Touch input is enabled when none is left.</summary>
    public void ActiveEventSystem(EventDisableType type)
    {
        m_eventDisableType &= ~type;
        if (m_eventDisableType == EventDisableType.None) processEvents = true;
        SetActiveBy(type, true);
    }

    private void SetActiveBy(EventDisableType type, bool active)
    {
        if (type == EventDisableType.InTransition) m_isESActiveByTransition = active;
        if (type == EventDisableType.ButtonCD) m_isESActiveByButton = active;
    }

    /// <summary>True while the transition of a non-persistent panel is running.</summary>
    public bool IsInTransition()
    {
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene != null && !scene.IsPersistentPanel && scene.IsInTransition()) return true;
        }
        return false;
    }

    /// <summary>Passes the back key to the open panels, from top to bottom. True if one has handled it.</summary>
    public bool OnEscKeyDown()
    {
        if (CSGuideManager.Instance.OnGuide && !GuidePanel.IsCovered) return false;
        var scenes = ListPool<UIScene>.Get();
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene != null && scene.IsActiveAndEnabled && !scene.IsHidden && scene.GameObject.Layer != LayerUtils.Hide) scenes.Add(scene);
        }
        scenes.Sort(static (a, b) => Height(b).CompareTo(Height(a)));
        var taken = scenes.Exists(static scene => scene != null && scene.OnESCKeyDown());
        ListPool<UIScene>.Release(scenes);
        // Shortly after a tap, the key may have been meant for a panel that is just closing.
        return taken || m_eventDisableType != EventDisableType.None;

        static (int Layer, int Order) Height(UIScene scene) => (scene.canvasChain?.cameraDepth ?? 0, scene.chainId);
    }

    public void Update(float dt)
    {
        FollowScreen();
        CheckHideLevelUIScene();
        CheakbeHideAsyncPanel();
        m_secondUpdateTime -= dt;
        if (m_secondUpdateTime > 0) return;
        m_secondUpdateTime = 1;
        // By index, because a panel may open or close others in its update.
        var scenes = ListPool<UIScene>.Get();
        scenes.AddRange(m_dicUIScenes.Values);
        foreach (var scene in scenes)
        {
            if (scene != null && scene.active) Safely.Run(static scene => scene.SecondUpdate(), scene);
        }
        ListPool<UIScene>.Release(scenes);
    }
}
