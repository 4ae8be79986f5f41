namespace Mirad.Engine;

/// <summary>A control whose handle a finger moves along a line.</summary>
public abstract class SlidingControl : Selectable, IPotentialDrag, IDrag
{
    private bool _vertical;
    private RectTransform? _handle;

    protected SlidingControl(bool vertical) => _vertical = vertical;

    public UiEvent<float> Changed { get; } = new();

    public bool Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            Show();
        }
    }

    /// <summary>Stands at the value inside of its parent, whose length is the finger's way. The child "Handle" unless set.</summary>
    public RectTransform? Handle
    {
        get => _handle;
        set
        {
            _handle = value;
            Show();
        }
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Follow(e);
    }

    // The handle shall follow the finger from the first pixel.
    public void OnPotentialDrag(PointerEvent e) => e.UseDragThreshold = false;

    public void OnDrag(PointerEvent e) => Follow(e);

    protected override void OnCreated()
    {
        if (_handle == null) _handle = Transform.Find("Handle") as RectTransform;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    /// <summary>Puts the parts where the value is.</summary>
    protected abstract void Show();

    /// <summary>Takes the value from the finger's place, which is 0 at the start of the way and 1 at its end.</summary>
    protected abstract void MoveTo(float place);

    /// <summary>The part whose parent is the finger's way.</summary>
    protected virtual RectTransform? Moved => _handle;

    private void Follow(PointerEvent e)
    {
        if (!IsInteractable || Canvas.Above(Transform) is not { } canvas) return;
        var way = Moved is { } part && part != null && part.Parent is RectTransform parent ? parent : (RectTransform)Transform;
        var point = Rect.PointToNormalized(way.Rect, canvas.ScreenToLocal(e.Position, way));
        MoveTo(_vertical ? point.y : point.x);
    }
}
