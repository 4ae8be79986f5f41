namespace Mirad.Engine;

/// <summary>
/// A transform with a rectangle. The anchors are fractions of the parent's rectangle, all other values are units relative
/// to them. Equal anchors give a fixed size, different ones stretch the rectangle.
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

    public RectTransform() => _localPositionIsDue = true;

    /// <summary>The canvas on the same object, cached because everything in it reads it often.</summary>
    internal Canvas? Canvas { get; set; }

    public Vector2 AnchorMin { get => _anchorMin; set => Change(ref _anchorMin, value); }

    public Vector2 AnchorMax { get => _anchorMax; set => Change(ref _anchorMax, value); }

    /// <summary>The rotation centre and origin of the position, as a fraction of the rectangle.</summary>
    public Vector2 Pivot { get => _pivot; set => Change(ref _pivot, value); }

    /// <summary>The size minus the distance of the anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Change(ref _sizeDelta, value); }

    /// <summary>The pivot relative to the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set
        {
            // Moving changes no size, so the rectangles below stay valid.
            if (!_localPositionIsDue) _localPosition += (Vector3)(value - _anchoredPosition);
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

    /// <summary>The lower left corner relative to the lower left anchor.</summary>
    [NotData]
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var offset = value - OffsetMin;
            AnchoredPosition += offset * (Vector2.One - _pivot);
            SizeDelta -= offset;
        }
    }

    /// <summary>The upper right corner relative to the upper right anchor.</summary>
    [NotData]
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var offset = value - OffsetMax;
            AnchoredPosition += offset * _pivot;
            SizeDelta += offset;
        }
    }

    /// <summary>Relative to its own pivot.</summary>
    public Rect Rect
    {
        get
        {
            if (_localPositionIsDue) ComputeLocalPosition();
            return new(Vector2.Zero - _size * _pivot, _size);
        }
    }

    /// <summary>Incremented whenever the size changes.</summary>
    internal int SizeVersion
    {
        get
        {
            if (_localPositionIsDue) ComputeLocalPosition();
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
        if (_localPositionIsDue) return;
        _localPositionIsDue = true;
        MarkStale();
        MarkChildRectangles();
    }

    private protected override void MarkMoved()
    {
        base.MarkMoved();
        MarkRectangle();
    }

    private protected override void ComputeLocalPosition()
    {
        _localPositionIsDue = false;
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
        _localPositionIsDue = false;
        MarkRectangle();
    }
}
