namespace Mirad.Engine;

/// <summary>
/// A place that is a rectangle in the one above it. The anchors are fractions of the parent's rectangle, all other numbers
/// are units from there; equal anchors fix the size, different ones stretch it.
/// </summary>
public class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100f, 100f);
    private Vector2 _size;
    private int _sizeVersion;

    public RectTransform() => _placeIsDue = true;

    /// <summary>The canvas on the same object. Everything in it asks for this often.</summary>
    internal Canvas? Canvas { get; set; }

    public Vector2 AnchorMin { get => _anchorMin; set => Change(ref _anchorMin, value); }

    public Vector2 AnchorMax { get => _anchorMax; set => Change(ref _anchorMax, value); }

    /// <summary>The point of the rectangle, in fractions, that its position names and that it turns about.</summary>
    public Vector2 Pivot { get => _pivot; set => Change(ref _pivot, value); }

    /// <summary>How much larger the rectangle is than the distance of its anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Change(ref _sizeDelta, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set
        {
            // Moving changes no size, so the rectangles below stay valid.
            if (!_placeIsDue) _localPosition += (Vector3)(value - _anchoredPosition);
            _anchoredPosition = value;
            MarkStale();
            OnMoved();
        }
    }

    [NotData]
    public Vector3 AnchoredPosition3D
    {
        get => new(_anchoredPosition.x, _anchoredPosition.y, _localPosition.z);
        set
        {
            _localPosition.z = value.z;
            AnchoredPosition = value;
        }
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    [NotData]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var way = value - OffsetMin;
            AnchoredPosition += way * (Vector2.One - _pivot);
            SizeDelta -= way;
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    [NotData]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var way = value - OffsetMax;
            AnchoredPosition += way * _pivot;
            SizeDelta += way;
        }
    }

    /// <summary>The rectangle about its own pivot.</summary>
    public Rect Rect
    {
        get
        {
            if (_placeIsDue) WorkOutPlace();
            return new(Vector2.Zero - _size * _pivot, _size);
        }
    }

    /// <summary>Counts up whenever the rectangle has got another size.</summary>
    internal int SizeVersion
    {
        get
        {
            if (_placeIsDue) WorkOutPlace();
            return _sizeVersion;
        }
    }

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        for (var i = 0; i < 4; i++) corners[i] = TransformPoint(corners[i]);
    }

    /// <inheritdoc cref="GetWorldCorners"/>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = new(rect.XMin, rect.YMin);
        corners[1] = new(rect.XMin, rect.YMax);
        corners[2] = new(rect.XMax, rect.YMax);
        corners[3] = new(rect.XMax, rect.YMin);
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field.Equals(value)) return;
        field = value;
        MarkRectangle();
        Canvas.MarkResized(this);
    }

    private protected override void OnMoved() => Canvas.MarkMoved(this);

    internal override void OnChildrenChanged() => Canvas.MarkTreeDirty(this);

    internal void MarkRectangle()
    {
        if (_placeIsDue) return;
        _placeIsDue = true;
        MarkStale();
        MarkChildRectangles();
    }

    private protected override void MarkMoved()
    {
        base.MarkMoved();
        MarkRectangle();
    }

    private protected override void WorkOutPlace()
    {
        _placeIsDue = false;
        var size = _sizeDelta;
        var position = _anchoredPosition;
        if (Parent is RectTransform parent)
        {
            var around = parent.Rect;
            size += (_anchorMax - _anchorMin) * around.Size;
            position += around.Min + around.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
        }
        (_localPosition.x, _localPosition.y) = (position.x, position.y);
        if (size.Equals(_size)) return;
        _size = size;
        _sizeVersion++;
    }

    private protected override void MoveLocally(Vector3 position)
    {
        _anchoredPosition += (Vector2)(position - _localPosition);
        _localPosition = position;
    }

    internal override void CopyData(Component source, Cloning cloning)
    {
        var other = (RectTransform)source;
        (_anchorMin, _anchorMax, _pivot) = (other._anchorMin, other._anchorMax, other._pivot);
        (_anchoredPosition, _sizeDelta) = (other._anchoredPosition, other._sizeDelta);
        base.CopyData(source, cloning);
        _placeIsDue = false;
        MarkRectangle();
    }
}
