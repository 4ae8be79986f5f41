namespace Mirad;

// When fingers and the back key may act, and the panels' ticks.
public sealed partial class UIManager
{
    private readonly List<UIScene> m_inTransitionSceneCache = [];

    /// <summary>Whether a touch may act now. The interface itself still gets its events.</summary>
    public bool processEvents { get; private set; }

    /// <summary>Asked by the handlers of buttons. True starts the cool-down that keeps a double tap from acting twice.</summary>
    public bool CheckCanClick() => Unbuilt.Report<bool>();

    public void UpdateESComponentState(float deltaTime) => Unbuilt.Report();

    public void AddToTransitionCache(UIScene scene) => Unbuilt.Report();

    public void DelFromTransitionCache(UIScene scene) => Unbuilt.Report();

    public void ClearTransitionSceneCache() => m_inTransitionSceneCache.Clear();

    public void DeactiveEventSystem(EventDisableType type) => Unbuilt.Report();

    public void ActiveEventSystem(EventDisableType type) => Unbuilt.Report();

    public bool IsInTransition() => Unbuilt.Report<bool>();

    /// <summary>Offers the back key to the open panels, from the top down. True when one took it.</summary>
    public bool OnEscKeyDown() => Unbuilt.Report<bool>();

    public void Update(float dt) => Unbuilt.Report();
}
