namespace Mirad.Engine;

/// <summary>A control with a handle that is dragged along a line.</summary>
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

    /// <summary>Moves within its parent, whose length is the track. Defaults to the child "Handle".</summary>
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
        MoveToPointer(e);
    }

    // The handle has to follow the finger from the first pixel.
    public void OnPotentialDrag(PointerEvent e) => e.UseDragThreshold = false;

    public void OnDrag(PointerEvent e) => MoveToPointer(e);

    protected override void OnCreated()
    {
        if (_handle == null) _handle = Transform.Find("Handle") as RectTransform;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    /// <summary>Moves the parts to the current value.</summary>
    protected abstract void Show();

    /// <summary>Sets the value from the finger's position on the track: 0 at its start, 1 at its end.</summary>
    protected abstract void MoveTo(float position);

    /// <summary>The part whose parent is the track.</summary>
    protected virtual RectTransform? Moved => _handle;

    private void MoveToPointer(PointerEvent e)
    {
        if (!IsInteractable || Canvas.Above(Transform) is not { } canvas) return;
        var track = Moved is { } part && part != null && part.Parent is RectTransform parent ? parent : (RectTransform)Transform;
        var point = Rect.PointToNormalized(track.Rect, canvas.ScreenToLocal(e.Position, track));
        MoveTo(_vertical ? point.y : point.x);
    }
}
