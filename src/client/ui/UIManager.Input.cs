namespace Mirad;

/// <summary>The reasons why touch input is disabled.</summary>
[Flags]
public enum EventDisableType
{
    None = 0,

    /// <summary>A button was pressed a moment ago.</summary>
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
    // In the player's time, since a blow may stop the game's.
    private float m_lastHitTime;
    private float m_uiCDTime = NotRead;
    private float m_transitionTime;
    private float m_secondUpdateTime;

    /// <summary>Whether a touch may act now. The interface's controls still get their events.</summary>
    public bool processEvents { get; private set; }

    /// <summary>Asked by the handlers of buttons. True starts the cool-down that keeps a double tap from acting twice.</summary>
    public bool CheckCanClick()
    {
        if (CSGuideManager.Instance.LimitClick) return false;
        if (m_uiCDTime == NotRead && globalSetupData.Get("UICDTime") is { } setting) m_uiCDTime = setting.Param / 1000f;
        if (Clock.UnscaledTime - m_lastHitTime <= m_uiCDTime) return false;
        m_lastHitTime = Clock.UnscaledTime;
        DeactiveEventSystem(EventDisableType.ButtonCD);
        return true;
    }

    /// <summary>Enables touch input again when the time limit of a reason is over.</summary>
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
        // The limit for a transition that never ends. Without it the player could not touch anything any more.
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

    /// <summary>Removes one reason. Touch input is enabled again when none is left.</summary>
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

    /// <summary>Whether a panel that isn't always there is coming or going.</summary>
    public bool IsInTransition()
    {
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene != null && !scene.IsPersistentPanel && scene.IsInTransition()) return true;
        }
        return false;
    }

    /// <summary>Offers the back key to the open panels, from the top down. True when one took it.</summary>
    public bool OnEscKeyDown()
    {
        if (CSGuideManager.Instance.OnGuide) return false;
        var scenes = ListPool<UIScene>.Get();
        foreach (var scene in m_dicUIScenes.Values)
        {
            if (scene != null && scene.IsActiveAndEnabled) scenes.Add(scene);
        }
        scenes.Sort(static (a, b) => Height(b).CompareTo(Height(a)));
        var taken = scenes.Exists(static scene => scene != null && scene.OnESCKeyDown());
        ListPool<UIScene>.Release(scenes);
        return taken;

        static (int Layer, int Order) Height(UIScene scene) => (scene.canvasChain?.cameraDepth ?? 0, scene.chainId);
    }

    public void Update(float dt)
    {
        FollowScreen();
        CheckHideLevelUIScene();
        CheakbeHideAsyncPanel();
        m_secondUpdateTime -= dt;
        if (m_secondUpdateTime > 0) return;
        // By index, since a panel may open or close others in its tick.
        var scenes = ListPool<UIScene>.Get();
        scenes.AddRange(m_dicUIScenes.Values);
        foreach (var scene in scenes)
        {
            if (scene != null && scene.active) scene.SecondUpdate();
        }
        ListPool<UIScene>.Release(scenes);
        m_secondUpdateTime = 1;
    }
}
