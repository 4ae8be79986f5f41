namespace Mirad;

/// <summary>
/// A button with additional events for presses, releases and double clicks. Clicks are delayed for a moment, so that the
/// first half of a double click isn't reported as a click.
/// </summary>
public sealed class MultiEventButton : Button
{
    public float m_doubleClickInterval = 0.25f;

    private UiEvent m_OnDown = new(), m_OnUp = new(), m_OnDoubleClick = new();
    private float m_curTime;
    private PointerEvent? tmpEvent;

    public UiEvent onDown { get => m_OnDown; set => m_OnDown = value; }
    public UiEvent onUp { get => m_OnUp; set => m_OnUp = value; }
    public UiEvent OnDoubleClick { get => m_OnDoubleClick; set => m_OnDoubleClick = value; }

    public void PointerDown() => Fire(onDown);
    public void PointerUp() => Fire(onUp);
    public void DoubleClick() => Fire(OnDoubleClick);

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        PointerDown();
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        PointerUp();
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (tmpEvent is null)
        {
            tmpEvent = e;
            m_curTime = m_doubleClickInterval;
            return;
        }
        tmpEvent = null;
        DoubleClick();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (tmpEvent is not { } click) return;
        m_curTime -= Clock.Delta;
        if (m_curTime > 0) return;
        tmpEvent = null;
        base.OnPointerClick(click);
    }

    // Drops a delayed click. Otherwise it would fire when the button is next enabled.
    protected override void OnDisabled()
    {
        base.OnDisabled();
        tmpEvent = null;
    }

    private void Fire(UiEvent what)
    {
        if (IsActiveAndEnabled && IsInteractable) what.Invoke();
    }
}
