namespace Mirad.Engine;

/// <summary>Shows which part of something long is on the screen, and lets a finger move it.</summary>
public class Scrollbar : Selectable, IPotentialDrag, IDrag
{
    private float _value;
    private float _length = 0.2f;
    private bool _vertical = true;
    private RectTransform? _handle;

    public UiEvent<float> Changed { get; } = new();

    /// <summary>0 at the left or the bottom, 1 at the other end.</summary>
    public float Value
    {
        get => _value;
        set
        {
            value = Numbers.Clamp01(value);
            if (_value == value) return;
            _value = value;
            Show();
            Changed.Invoke(value);
        }
    }

    /// <summary>The handle's share of the bar.</summary>
    public float Length
    {
        get => _length;
        set
        {
            value = Numbers.Clamp01(value);
            if (_length == value) return;
            _length = value;
            Show();
        }
    }

    public bool Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            Show();
        }
    }

    /// <summary>The child "Handle" unless set.</summary>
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

    private void Follow(PointerEvent e)
    {
        if (!IsInteractable || _length >= 1 || Canvas.Above(Transform) is not { } canvas) return;
        var way = _handle != null && _handle.Parent is RectTransform parent ? parent : (RectTransform)Transform;
        var point = Rect.PointToNormalized(way.Rect, canvas.ScreenToLocal(e.Position, way));
        // The handle's middle goes to the finger.
        Value = ((_vertical ? point.y : point.x) - _length / 2) / (1 - _length);
    }

    private void Show()
    {
        if (_handle == null) return;
        var start = _value * (1 - _length);
        _handle.AnchorMin = _vertical ? new Vector2(0, start) : new Vector2(start, 0);
        _handle.AnchorMax = _vertical ? new Vector2(1, start + _length) : new Vector2(start + _length, 1);
    }

    protected override void OnReleased() => Changed.Clear();
}
