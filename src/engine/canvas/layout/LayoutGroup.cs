namespace Mirad.Engine;

/// <summary>Space between a group's edges and its children, in canvas units.</summary>
public record struct Padding(float Left, float Right, float Top, float Bottom);

/// <summary>Arranges its active children and overrides their positions.</summary>
[Needs(typeof(RectTransform))]
public abstract class LayoutGroup : Behaviour, ILayoutItem
{
    private Padding _padding;
    private TextAnchor _childAnchor;

    public Padding Padding
    {
        get => _padding;
        set => Set(ref _padding, value);
    }

    /// <summary>How the children are aligned if they don't fill the group.</summary>
    public TextAnchor ChildAnchor
    {
        get => _childAnchor;
        set => Set(ref _childAnchor, value);
    }

    public RectTransform RectTransform => (RectTransform)Transform;

    public float MinWidth => 0;

    public float MinHeight => 0;

    public float PreferredWidth
    {
        get
        {
            ReadChildren();
            return Measure(Axis.Horizontal);
        }
    }

    public float PreferredHeight
    {
        get
        {
            ReadChildren();
            return Measure(Axis.Vertical);
        }
    }

    /// <summary>The arranged children, in order. Valid until the next call.</summary>
    protected List<RectTransform> Children { get; } = [];

    /// <summary>Arranges the children along one axis.</summary>
    public void Place(Axis axis)
    {
        ReadChildren();
        Arrange(axis);
    }

    /// <summary>Arranges the children now instead of at the end of the frame.</summary>
    public void Place()
    {
        Place(Axis.Horizontal);
        Place(Axis.Vertical);
    }

    protected abstract float Measure(Axis axis);

    protected abstract void Arrange(Axis axis);

    protected float Before(Axis axis) => axis == Axis.Horizontal ? _padding.Left : _padding.Top;

    protected float Around(Axis axis) => axis == Axis.Horizontal ? _padding.Left + _padding.Right : _padding.Top + _padding.Bottom;

    /// <summary>The start of content of this size, measured from the left or top edge.</summary>
    protected float StartOf(Axis axis, float content)
    {
        var alignment = axis == Axis.Horizontal ? (int)_childAnchor % 3 : (int)_childAnchor / 3;
        return Before(axis) + (RectTransform.Rect.Size[(int)axis] - Around(axis) - content) * alignment * 0.5f;
    }

    /// <summary>Places a child at a distance from the left or top edge.</summary>
    protected static void Put(RectTransform child, Axis axis, float start, float size)
    {
        var i = (int)axis;
        var edge = axis == Axis.Horizontal ? 0 : 1;
        Vector2 min = child.AnchorMin, max = child.AnchorMax, delta = child.SizeDelta, position = child.AnchoredPosition;
        min[i] = max[i] = edge;
        delta[i] = size;
        position[i] = axis == Axis.Horizontal ? start + size * child.Pivot.x : -start - size * (1 - child.Pivot.y);
        child.AnchorMin = min;
        child.AnchorMax = max;
        child.SizeDelta = delta;
        if (!child.AnchoredPosition.Equals(position)) child.AnchoredPosition = position;
    }

    protected override void OnEnabled() => Layout.Mark(Transform);

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Layout.Mark(Transform);
    }

    private void ReadChildren()
    {
        Children.Clear();
        foreach (var child in Transform)
        {
            if (child is RectTransform rect && child.GameObject.ActiveSelf && child.Get<LayoutElement>() is not { Enabled: true, Ignore: true })
                Children.Add(rect);
        }
    }
}
