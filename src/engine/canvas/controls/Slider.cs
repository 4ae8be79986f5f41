namespace Mirad.Engine;

/// <summary>Lets a finger choose a number between two others.</summary>
public class Slider : Selectable, IPotentialDrag, IDrag
{
    private float _min;
    private float _max = 1;
    private float _value;
    private bool _wholeNumbers;
    private bool _vertical;
    private RectTransform? _fill;
    private RectTransform? _handle;

    public UiEvent<float> Changed { get; } = new();

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            Value = _value;
            Show();
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            Value = _value;
            Show();
        }
    }

    public float Value
    {
        get => _value;
        set
        {
            value = Math.Clamp(_wholeNumbers ? MathF.Round(value) : value, Math.Min(_min, _max), Math.Max(_min, _max));
            if (_value == value) return;
            _value = value;
            Show();
            Changed.Invoke(value);
        }
    }

    /// <summary>0 at the smallest value, 1 at the largest.</summary>
    [NotData]
    public float NormalizedValue
    {
        get => _max == _min ? 0 : (_value - _min) / (_max - _min);
        set => Value = Numbers.Lerp(_min, _max, value);
    }

    public bool WholeNumbers
    {
        get => _wholeNumbers;
        set
        {
            _wholeNumbers = value;
            Value = _value;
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

    /// <summary>Stretched from the start to the value inside of its parent. The child "Fill" unless set.</summary>
    public RectTransform? Fill
    {
        get => _fill;
        set
        {
            _fill = value;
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
        if (_fill == null) _fill = Transform.Find("Fill") as RectTransform;
        if (_handle == null) _handle = Transform.Find("Handle") as RectTransform;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    private void Follow(PointerEvent e)
    {
        var part = _handle != null ? _handle : _fill;
        var way = part != null && part.Parent is RectTransform parent ? parent : (RectTransform)Transform;
        if (!IsInteractable || Canvas.Above(Transform) is not { } canvas) return;
        var point = Rect.PointToNormalized(way.Rect, canvas.ScreenToLocal(e.Position, way));
        NormalizedValue = Numbers.Clamp01(_vertical ? point.y : point.x);
    }

    private void Show()
    {
        var place = NormalizedValue;
        var end = _vertical ? new Vector2(1, place) : new Vector2(place, 1);
        if (_fill != null)
        {
            _fill.AnchorMin = Vector2.Zero;
            _fill.AnchorMax = end;
        }
        if (_handle != null)
        {
            _handle.AnchorMin = _vertical ? new Vector2(0, place) : new Vector2(place, 0);
            _handle.AnchorMax = end;
        }
    }

    protected override void OnReleased() => Changed.Clear();
}
