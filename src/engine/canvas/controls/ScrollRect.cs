namespace Mirad.Engine;

public enum ScrollMovement
{
    /// <summary>Unlimited.</summary>
    Free = 0,

    /// <summary>Can be pulled past its end and springs back.</summary>
    Elastic = 1,

    /// <summary>Stops at its end.</summary>
    Clamped = 2,
}

/// <summary>Scrolls a content that is larger than its viewport.</summary>
[Needs(typeof(RectTransform))]
public class ScrollRect : Behaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// <summary>Seconds that an overstretched content takes for most of its way back.</summary>
    private const float SpringTime = 0.1f;

    /// <summary>The fraction of its speed that a released content keeps after a second.</summary>
    private const float Deceleration = 0.135f;

    private Vector2 _pressPoint;
    private Vector2 _pressPosition;
    private Vector2 _velocity;
    private Vector2 _lastPosition;
    private Vector2 _reportedPosition = new(float.NaN, float.NaN);
    private Vector2 _reportedNormalized;
    private PointerEvent? _finger;
    private RectTransform? _content;
    private bool _hasLooked;

    /// <summary>Defaults to the child "Content".</summary>
    public RectTransform? Content
    {
        // A list on a hidden page is set up before its OnCreated.
        get => _hasLooked ? _content : Transform.Find("Content") as RectTransform;
        set => (_content, _hasLooked) = (value, true);
    }

    /// <summary>Defaults to the object itself.</summary>
    public RectTransform? Viewport { get; set; }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>Keeps moving after the finger was lifted.</summary>
    public bool Inertia { get; set; } = true;

    /// <summary>Units per step of the mouse wheel.</summary>
    public float WheelStep { get; set; } = 60;

    public Scrollbar? HorizontalBar { get; set; }

    public Scrollbar? VerticalBar { get; set; }

    /// <summary>Raised with the normalised position whenever the content moved, also past its end, where that value stays the same.</summary>
    public UiEvent<Vector2> Changed { get; } = new();

    /// <summary>Called after <see cref="Changed"/>. Scripts replace it, which must not remove the listeners that fill the content.</summary>
    public Action<Vector2>? Listener { get; set; }

    /// <summary>Units per second.</summary>
    [NotData]
    public Vector2 Velocity
    {
        get => _velocity;
        set => _velocity = value;
    }

    /// <summary>0 at the left and bottom end, 1 at the right and top end.</summary>
    [NotData]
    public Vector2 NormalizedPosition
    {
        get => new(Normalized(0), Normalized(1));
        set
        {
            SetNormalized(0, value.x);
            SetNormalized(1, value.y);
        }
    }

    [NotData]
    public float HorizontalNormalizedPosition
    {
        get => Normalized(0);
        set => SetNormalized(0, value);
    }

    [NotData]
    public float VerticalNormalizedPosition
    {
        get => Normalized(1);
        set => SetNormalized(1, value);
    }

    private RectTransform View => Viewport != null ? Viewport : (RectTransform)Transform;

    public void StopMovement() => _velocity = Vector2.Zero;

    public virtual void OnPotentialDrag(PointerEvent e) => StopMovement();

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (_finger is { Dragging: true } || Content == null || !IsActiveAndEnabled || Canvas.Above(Transform) is not { } canvas) return;
        _finger = e;
        _pressPoint = canvas.ScreenToLocal(e.Position, View);
        _pressPosition = Content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (e != _finger || Content == null || Canvas.Above(Transform) is not { } canvas) return;
        var offset = canvas.ScreenToLocal(e.Position, View) - _pressPoint;
        var target = _pressPosition + new Vector2(Horizontal ? offset.x : 0, Vertical ? offset.y : 0);
        var over = Overstretch(target - Content.AnchoredPosition);
        if (Movement != ScrollMovement.Free) target += over;
        if (Movement == ScrollMovement.Elastic)
            target -= new Vector2(RubberBand(over.x, View.Rect.Width), RubberBand(over.y, View.Rect.Height));
        Content.AnchoredPosition = target;
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        if (e == _finger) _finger = null;
    }

    public virtual void OnScroll(PointerEvent e)
    {
        if (Content == null || !IsActiveAndEnabled) return;
        var step = Vertical ? new Vector2(0, -e.ScrollDelta.y) : new Vector2(e.ScrollDelta.y, 0);
        var offset = step * WheelStep;
        Content.AnchoredPosition += offset + (Movement == ScrollMovement.Free ? Vector2.Zero : Overstretch(offset));
        StopMovement();
    }

    protected override void OnCreated() => Content = Content.OrNull() ?? Transform.Find("Content") as RectTransform;

    protected override void OnFirstFrame()
    {
        if (HorizontalBar != null) HorizontalBar.Changed.Add(value => HorizontalNormalizedPosition = value);
        if (VerticalBar != null) VerticalBar.Changed.Add(value => VerticalNormalizedPosition = value);
    }

    protected override void OnDisabled()
    {
        _finger = null;
        StopMovement();
    }

    protected override void OnLateFrame()
    {
        if (Content == null) return;
        var delta = Clock.UnscaledDelta;
        var position = Content.AnchoredPosition;
        if (_finger is not null)
        {
            if (delta > 0) _velocity = Vector2.Lerp(_velocity, (position - _lastPosition) / delta, delta * 10);
        }
        else if (delta > 0)
            ApplyInertia(delta, position);
        _lastPosition = Content.AnchoredPosition;
        Report();
    }

    private void ApplyInertia(float delta, Vector2 position)
    {
        var over = Movement == ScrollMovement.Free ? Vector2.Zero : Overstretch(Vector2.Zero);
        if (_velocity == Vector2.Zero && over == Vector2.Zero) return;
        for (var axis = 0; axis < 2; axis++)
        {
            if (over[axis] != 0 && Movement == ScrollMovement.Elastic)
            {
                var speed = _velocity[axis];
                position[axis] = Numbers.SmoothDamp(position[axis], position[axis] + over[axis], ref speed, SpringTime, delta);
                _velocity[axis] = MathF.Abs(speed) < 1 ? 0 : speed;
                if (_velocity[axis] == 0) position[axis] = Content!.AnchoredPosition[axis] + over[axis];
            }
            else
            {
                _velocity[axis] = Inertia && MathF.Abs(_velocity[axis]) > 1 ? _velocity[axis] * MathF.Pow(Deceleration, delta) : 0;
                position[axis] += _velocity[axis] * delta + (Movement == ScrollMovement.Clamped ? over[axis] : 0);
            }
        }
        Content!.AnchoredPosition = position;
        if (Movement == ScrollMovement.Clamped) Content.AnchoredPosition += Overstretch(Vector2.Zero);
    }

    private void Report()
    {
        var (view, content) = (View.Rect.Size, Content!.Rect.Size);
        if (HorizontalBar != null) HorizontalBar.Length = content.x <= 0 ? 1 : view.x / content.x;
        if (VerticalBar != null) VerticalBar.Length = content.y <= 0 ? 1 : view.y / content.y;
        var (position, normalized) = (Content.AnchoredPosition, NormalizedPosition);
        if (position.Equals(_reportedPosition) && normalized.Equals(_reportedNormalized)) return;
        (_reportedPosition, _reportedNormalized) = (position, normalized);
        if (HorizontalBar != null) HorizontalBar.Value = normalized.x;
        if (VerticalBar != null) VerticalBar.Value = normalized.y;
        Changed.Invoke(normalized);
        Listener?.Invoke(normalized);
    }

    /// <summary>The content's rectangle in the viewport's space.</summary>
    private Rect ContentInView()
    {
        var content = Content!;
        var rect = content.Rect;
        Vector2 a = View.InverseTransformPoint(content.TransformPoint(rect.Min));
        Vector2 b = View.InverseTransformPoint(content.TransformPoint(rect.Max));
        return Rect.FromEdges(a.x, a.y, b.x, b.y);
    }

    /// <summary>How far the content, after this move, has to go back to fill the viewport again.</summary>
    private Vector2 Overstretch(Vector2 move)
    {
        if (Content == null) return Vector2.Zero;
        var view = View.Rect;
        var content = ContentInView();
        var back = Vector2.Zero;
        if (Horizontal) back.x = Correction(content.XMin + move.x, content.XMax + move.x, view.XMin, view.XMax, false);
        if (Vertical)
            back.y = Correction(content.YMin + move.y, content.YMax + move.y, view.YMin, view.YMax, Content.Pivot.y > 0);
        return back;
    }

    /// <summary>A content smaller than its viewport is aligned left, and at the top unless it grows from the bottom.</summary>
    private static float Correction(float from, float to, float viewFrom, float viewTo, bool atEnd)
    {
        const float tolerance = 0.01f;
        var shorter = to - from <= viewTo - viewFrom;
        float back;
        if (shorter)
            back = atEnd ? viewTo - to : viewFrom - from;
        else if (from > viewFrom)
            back = viewFrom - from;
        else if (to < viewTo)
            back = viewTo - to;
        else
            return 0;
        return MathF.Abs(back) < tolerance ? 0 : back;
    }

    /// <summary>The further the content is pulled past its end, the less it moves.</summary>
    private static float RubberBand(float over, float view) =>
        over == 0 || view <= 0 ? 0 : (1 - 1 / (MathF.Abs(over) * 0.55f / view + 1)) * view * MathF.Sign(over);

    private float Normalized(int axis)
    {
        if (Content == null) return axis;
        var view = View.Rect;
        var content = ContentInView();
        var hidden = content.Size[axis] - view.Size[axis];
        return hidden <= 0.01f ? axis : Numbers.Clamp01((view.Min[axis] - content.Min[axis]) / hidden);
    }

    private void SetNormalized(int axis, float value)
    {
        if (Content == null) return;
        var view = View.Rect;
        var content = ContentInView();
        var hidden = content.Size[axis] - view.Size[axis];
        // What fits stays at its start, as it may only grow once the layout has seen it.
        var offset = hidden > 0 ? view.Min[axis] - value * hidden - content.Min[axis] : Overstretch(Vector2.Zero)[axis];
        if (MathF.Abs(offset) < 0.01f) return;
        var position = Content.AnchoredPosition;
        position[axis] += offset;
        Content.AnchoredPosition = position;
        _velocity[axis] = 0;
    }
}
