namespace Mirad;

/// <summary>Shrinks widgets while they are pressed.</summary>
public sealed class UIClickEffect : Singleton<UIClickEffect>
{
    public const string ClickEffectTag = "UI_ClickEffect";

    // One scale for each frame.
    private static readonly float[] m_DownScales = [0.95f, 0.9f], m_UpScales = [1, 1.1f, 1.05f, 1];

    private readonly List<UIClickItem> m_ItemList = [];
    private readonly Dictionary<RectTransform, UIClickItem> m_ClickItemCache = new(ReferenceEqualityComparer.Instance);
    private RectTransform? m_CurObj;

    public void Update()
    {
        for (var i = m_ItemList.Count - 1; i >= 0; i--)
        {
            m_ItemList[i].Update();
            if (!m_ItemList[i].CanRelease) continue;
            m_ClickItemCache.Remove(m_ItemList[i].AttackedObj);
            m_ItemList.RemoveAt(i);
        }
    }

    public void OnFingerDown(RectTransform? pressed)
    {
        // Only one release is heard for two fingers.
        if (pressed != m_CurObj) OnFingerUp();
        m_CurObj = pressed;
        if (pressed == null) return;
        if (m_ClickItemCache.TryGetValue(pressed, out var known)) known.OnFingerDownAgain();
        else m_ItemList.Add(m_ClickItemCache[pressed] = new(pressed, m_DownScales, m_UpScales));
    }

    public void OnFingerUp()
    {
        if (m_CurObj != null) m_ClickItemCache.GetValueOrDefault(m_CurObj)?.OnFingerUp();
        m_CurObj = null;
    }

    public void OnGestureFingerDown(int finger, Vector2 position)
    {
        if (CheckHitUI(finger, out var pressed) && pressed != null && pressed.Tag == ClickEffectTag)
            OnFingerDown(pressed.Get<RectTransform>());
    }

    public void OnGestureFingerUp(int finger, Vector2 position, float heldTime) => OnFingerUp();

    /// <summary>Is the finger over a widget, and over which? Always false while the UI ignores input.</summary>
    public bool CheckHitUI(int finger, out GameObject? pressed)
    {
        pressed = null;
        if (!UIManager.Instance.processEvents || EventSystem.Current is not { } events || !events.IsOverInterface(finger))
            return false;
        // Uses the widget under the finger, since it isn't selected yet in this frame.
        pressed = EventSystem.HandlerOf<ISelect>(events.PointerOf(finger)?.Current);
        return true;
    }
}
