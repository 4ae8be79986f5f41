namespace Mirad;

// Dragging, the mouse wheel, springing back, inertia, and scrolling to the last message.
public sealed partial class ChatLoopScroll : IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>The root counts as being at rest within this distance of its position, in canvas units.</summary>
    private const float AtRest = 0.1f;

    /// <summary>From this distance on, the root counts as pulled down, and returns before the items move up.</summary>
    private const float Pulled = 0.5f;

    /// <summary>Slower movements, in units per frame, end the inertia and the scrolling to the last message.</summary>
    private const float MinInertia = 1, MinScrollStep = 0.05f;

    /// <summary>In units per second.</summary>
    private const float MinSpringStep = 1;

    private const float VelocityFollowing = 10, Stiffness = 0.55f;

    /// <summary>Units per step of the mouse wheel.</summary>
    private const float WheelStep = 60;

    /// <summary>The time for springing back, in seconds.</summary>
    public float m_Elasticity = 0.1f;

    /// <summary>If true, the list keeps moving after it was released.</summary>
    public bool m_Inertia = true;

    /// <summary>The duration of the inertia, in seconds.</summary>
    public float smoothTime = 0.3f;

    /// <summary>In units per frame.</summary>
    public Vector2 MoveToBottomSpeed = new(0, 20);

    private float m_Velocity, yVelocity;
    private float m_PointerStartLocalCursor;

    /// <summary>The items' last step, with which the inertia starts.</summary>
    private float m_PrevPosition;
    private PointerEvent? _finger;
    private bool m_AutoMoveToBottom, smooth;

    /// <summary>True if messages were added while a list with free space was being dragged.</summary>
    private bool _appendOnRelease;

    [NotData]
    public Vector2 velocity { get => new(0, m_Velocity); set => m_Velocity = value.y; }

    [NotData] public float elasticity { get => m_Elasticity; set => m_Elasticity = value; }
    [NotData] public bool inertia { get => m_Inertia; set => m_Inertia = value; }

    private bool m_Dragging => _finger is not null;

    /// <summary>How far the root is pulled up; negative if it is pulled down.</summary>
    private float Stretch
    {
        get => content.AnchoredPosition.y;
        set => SetContentAnchoredPosition(new Vector2(0, value));
    }

    public bool IsDragging() => m_Dragging;

    public void StopMovement() => m_Velocity = 0;

    public void MarkAutoMoveToBottom(bool move) => m_AutoMoveToBottom = move;

    public void SetContentAnchoredPosition(Vector2 position)
    {
        if (position.y != content.AnchoredPosition.y)
            content.AnchoredPosition = content.AnchoredPosition with { y = position.y };
    }

    public void OnPotentialDrag(PointerEvent e) => (m_AutoMoveToBottom, m_Velocity) = (false, 0);

    public void OnBeginDrag(PointerEvent e)
    {
        if (_finger is { Dragging: true }) return;
        (_finger, m_PointerStartLocalCursor, smooth) = (e, FingerHeight(e), true);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (e == _finger) _finger = null;
    }

    public void OnDrag(PointerEvent e)
    {
        if (e != _finger || DataCount <= 0) return;
        var finger = FingerHeight(e);
        var longest = Math.Max(0, content.Rect.Height - Marging.y);
        var step = Math.Clamp(finger - m_PointerStartLocalCursor, -longest, longest);
        if (step != 0)
        {
            var pull = ComputeContentRootOffset(ref step, DirectionOf(step));
            Stretch += pull - RubberDelta(pull, ViewHeight);
            LayoutItem(DirectionOf(step), step);
            if (Stretch > 0) OnBottomCall();
            else lastFramIsBottom = false;
        }
        (m_PointerStartLocalCursor, m_PrevPosition) = (finger, step);
    }

    public void OnScroll(PointerEvent e)
    {
        var step = -e.ScrollDelta.y * WheelStep;
        if (step < 0) m_AutoMoveToBottom = lastFramIsBottom = false;
        StopMovement();
        ComputeContentRootOffset(ref step, DirectionOf(step));
        LayoutItem(DirectionOf(step), step);
    }

    protected override void OnDisabled() => _finger = null;

    protected override void OnLateFrame()
    {
        var dt = Clock.UnscaledDelta;
        if (DataCount <= 0 || dt <= 0) return;
        if (m_Dragging)
        {
            if (m_Inertia) m_Velocity = Numbers.Lerp(m_Velocity, m_PrevPosition / dt, VelocityFollowing * dt);
            return;
        }
        if (_appendOnRelease)
        {
            AppendNew();
            (_appendOnRelease, m_AutoMoveToBottom) = (false, true);
        }
        if (MathF.Abs(Stretch) > AtRest) SpringBack(dt);
        else if (smooth && m_Velocity != 0 && m_PrevPosition != 0) Glide();
        if (m_AutoMoveToBottom) RunToBottom();
    }

    private static LayoutDirection DirectionOf(float step) => step > 0 ? LayoutDirection.Upward : LayoutDirection.Downward;

    private static float RubberDelta(float over, float view) =>
        view <= 0 ? 0 : MathF.Sign(over) * (1 - 1 / (MathF.Abs(over) * Stiffness / view + 1)) * view;

    private float FingerHeight(PointerEvent e) => Canvas.Above(Transform)?.ScreenToLocal(e.Position, viewRect).y ?? 0;

    private void SpringBack(float dt)
    {
        var stretch = Numbers.SmoothDamp(Stretch, 0, ref m_Velocity, m_Elasticity, dt);
        if (MathF.Abs(m_Velocity) < MinSpringStep) m_Velocity = 0;
        var isFlungDown = m_Velocity < 0 && stretch < 0;
        Stretch = isFlungDown || MathF.Abs(stretch) <= AtRest ? 0 : stretch;
        smooth = false;
    }

    private void Glide()
    {
        var step = Numbers.SmoothDamp(m_PrevPosition, 0, ref yVelocity, smoothTime, Clock.Delta);
        var reachedEnd = MathF.Abs(ComputeContentRootOffset(ref step, DirectionOf(step))) > AtRest;
        LayoutItem(DirectionOf(step), step);
        if (reachedEnd || MathF.Abs(step) <= MinInertia) (m_PrevPosition, yVelocity) = (0, 0);
        else m_PrevPosition = step;
    }

    private void RunToBottom()
    {
        var step = MoveToBottomSpeed.y;
        ComputeContentRootOffset(ref step, LayoutDirection.Upward);
        LayoutItem(LayoutDirection.Upward, step);
        m_AutoMoveToBottom = step >= MinScrollStep && !IsEmpty;
    }

    /// <summary>Divides a step between the items and the root, which only moves while an end of the list is visible.</summary>
    /// <param name="step">Receives the items' part.</param>
    /// <returns>The root's part.</returns>
    private float ComputeContentRootOffset(ref float step, LayoutDirection direction)
    {
        if (IsEmpty) return 0;
        if (!ShowsFirst || !ShowsLast || Head.Top - Tail.Bottom > content.Rect.Height)
            return direction == LayoutDirection.Upward ? ShareAtEnd(ref step) : ShareAtStart(ref step);
        // If all messages fit, they stay at the top.
        return Leave(ref step, -Head.Top);
    }

    private float ShareAtEnd(ref float step)
    {
        if (!ShowsLast) return 0;
        if (Stretch < -Pulled) return Leave(ref step, Math.Max(0, Stretch + step));
        var height = content.Rect.Height;
        return MathF.Abs(Tail.Bottom + step) <= height ? Leave(ref step, -height - Tail.Bottom) : 0;
    }

    private float ShareAtStart(ref float step)
    {
        if (!ShowsFirst) return 0;
        var beyondRest = Stretch + step;
        return Leave(ref step, Stretch <= -Pulled || beyondRest >= 0 ? 0 : Math.Max(beyondRest, -Head.Top));
    }

    /// <summary>Sets the items' part of a step, and returns the rest.</summary>
    private static float Leave(ref float step, float forItems)
    {
        var rest = step - forItems;
        step = forItems;
        return rest;
    }
}
