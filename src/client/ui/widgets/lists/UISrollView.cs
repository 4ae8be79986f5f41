namespace Mirad;

/// <summary>A simple list: moves a child with the finger along one axis, and back into the view or to a page.</summary>
public sealed class UISrollView : Behaviour, IPointerDown, IBeginDrag, IDrag, IEndDrag, IPointerUp, IPointerClick
{
    public enum SrollViewType { SrollViewType_X = 1, SrollViewType_Y = 2, SrollViewAnim_PageX = 4, SrollViewAnim_PageY = 8 }

    /// <summary>Slide can be pulled past its ends, Fixation stops there.</summary>
    public enum SrollViewAnim { SrollViewAnim_Slide = 0, SrollViewAnim_Fixation = 1 }

    /// <summary>The rest after the last full page counts as a page if it is longer than this.</summary>
    private const float MinPageLength = 5;

    /// <summary>A list whose length hasn't changed for so many seconds is not being filled any more.</summary>
    private const float FillPause = 0.3f;

    /// <summary>In units per second.</summary>
    public float m_Speed = 1000;
    public SrollViewType m_eSrollViewType = SrollViewType.SrollViewType_X;
    public SrollViewAnim m_eSrollViewAnim;
    public GameObject? m_GridParent;
    public int m_PageSize;

    private Vector3 m_StartVe3;
    private Vector2 m_LastPosition;
    private PointerEvent? _finger;
    private bool m_bUpdateEnd;
    private float m_DesPoint;
    private float _length;
    private float _untilSettling;

    private RectTransform Grid => (RectTransform)m_GridParent!.Transform;

    private Rect View => ((RectTransform)Transform).Rect;

    private int Along =>
        (int)(m_eSrollViewType is SrollViewType.SrollViewType_X or SrollViewType.SrollViewAnim_PageX ? Axis.Horizontal : Axis.Vertical);

    private bool HasPages => m_PageSize >= 1 && m_eSrollViewType is SrollViewType.SrollViewAnim_PageX or SrollViewType.SrollViewAnim_PageY;

    /// <summary>The direction of scrolling forwards: to the left or up.</summary>
    private int ForwardSign => Along == (int)Axis.Horizontal ? -1 : 1;

    /// <summary>The grid's position at which its left or upper edge is that of the view.</summary>
    private float Home => ForwardSign < 0 ? View.XMin - Grid.Rect.XMin : View.YMax - Grid.Rect.YMax;

    private float Length => Grid.Rect.Size[Along];

    private float Hidden => Math.Max(0, Length - View.Size[Along]);

    /// <summary>The scroll distance from the start.</summary>
    private float Scrolled
    {
        get => (Grid.LocalPosition[Along] - Home) * ForwardSign;
        set
        {
            var position = Grid.LocalPosition;
            position[Along] = Home + value * ForwardSign;
            Grid.LocalPosition = position;
        }
    }

    /// <summary>Moves the grid to the view's lower left corner, using its original size.</summary>
    public void RestStart()
    {
        if (m_GridParent != null) Grid.LocalPosition = m_StartVe3;
    }

    /// <summary>From now on, the list stays where it is.</summary>
    public void UnInit() => Enabled = false;

    public void OnPointerDown(PointerEvent e) => (_finger, m_LastPosition, m_bUpdateEnd) = (e, e.Position, false);

    // A press on a button in the list only reaches that button.
    public void OnBeginDrag(PointerEvent e)
    {
        if (_finger is not { Dragging: true }) OnPointerDown(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (e != _finger || m_GridParent == null) return;
        var step = (e.Position - m_LastPosition)[Along] * ForwardSign / (Canvas.Above(Transform)?.ScaleFactor ?? 1);
        m_LastPosition = e.Position;
        var over = step < 0 ? -(Scrolled + step) : Scrolled + step - Hidden;
        if (over <= 0) Scrolled += step;
        else if (m_eSrollViewAnim == SrollViewAnim.SrollViewAnim_Fixation) Scrolled = step < 0 ? 0 : Hidden;
        else Scrolled += step * RubberBand(over, step);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (e != _finger) return;
        _finger = null;
        if (m_GridParent != null && m_eSrollViewAnim != SrollViewAnim.SrollViewAnim_Fixation) Settle();
    }

    public void OnEndDrag(PointerEvent e) => OnPointerUp(e);

    /// <summary>Does nothing, but keeps the click from what lies behind the list.</summary>
    public void OnPointerClick(PointerEvent e) { }

    protected override void OnCreated()
    {
        if (m_GridParent != null) m_StartVe3 = (Vector3)(View.Min - Grid.Rect.Min) with { z = Grid.LocalPosition.z };
    }

    // A hidden list isn't told that the finger was lifted.
    protected override void OnEnabled()
    {
        if (_finger is { } finger) OnPointerUp(finger);
    }

    protected override void OnFrame()
    {
        if (m_GridParent == null) return;
        // A list that has become shorter may be past its end, unless it is only filled again.
        if (Length < _length || Length > _length && _untilSettling > 0) _untilSettling = FillPause;
        else if (_untilSettling > 0 && _finger is null && (_untilSettling -= Clock.Delta) <= 0) Settle();
        _length = Length;
        if (!m_bUpdateEnd) return;
        var step = m_Speed * Clock.Delta;
        var next = Math.Clamp(m_DesPoint, Scrolled - step, Scrolled + step);
        (Scrolled, m_bUpdateEnd) = (next, next != m_DesPoint);
    }

    private void Settle() => (m_DesPoint, m_bUpdateEnd) = (HasPages ? NearestPage() : Math.Clamp(Scrolled, 0, Hidden), true);

    /// <summary>The part of a drag that is applied when the content is pulled past an end. It decreases to 0 at the view's pivot.</summary>
    private float RubberBand(float over, float step)
    {
        var room = MathF.Abs(step * ForwardSign > 0 ? View.Min[Along] : View.Max[Along]);
        return over < room ? 1 - over / room : 0;
    }

    private float NearestPage()
    {
        var last = Math.Max(0, MathF.Ceiling((Length - MinPageLength) / m_PageSize) - 1);
        return Math.Clamp(MathF.Floor(Scrolled / m_PageSize + 0.5f), 0, last) * m_PageSize;
    }
}
