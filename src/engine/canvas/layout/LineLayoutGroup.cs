namespace Mirad.Engine;

/// <summary>Arranges its children in a line along one axis.</summary>
public abstract class LineLayoutGroup(Axis along) : LayoutGroup
{
    private float _spacing;
    private bool _controlsHeight;
    private bool _stretches;

    /// <summary>Between neighbours, in canvas units.</summary>
    public float Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Gives the children their preferred height; else they keep their own.</summary>
    public bool ControlsHeight
    {
        get => _controlsHeight;
        set => Set(ref _controlsHeight, value);
    }

    /// <summary>Stretches the children over the group's other axis.</summary>
    public bool Stretches
    {
        get => _stretches;
        set => Set(ref _stretches, value);
    }

    protected override float Measure(Axis axis)
    {
        float size = 0;
        foreach (var child in Children)
        {
            var own = Layout.SizeOf(child, axis, Controls(axis));
            size = axis == along ? size + own : Math.Max(size, own);
        }
        return size + Around(axis) + (axis == along ? Math.Max(0, Children.Count - 1) * _spacing : 0);
    }

    protected override void Arrange(Axis axis)
    {
        var next = axis == along ? StartOf(axis, Measure(axis) - Around(axis)) : 0;
        foreach (var child in Children)
        {
            var size = _stretches && axis != along
                ? RectTransform.Rect.Size[(int)axis] - Around(axis)
                : Layout.SizeOf(child, axis, Controls(axis));
            Put(child, axis, axis == along ? next : StartOf(axis, size), size);
            next += size + _spacing;
        }
    }

    private bool Controls(Axis axis) => axis == Axis.Vertical && _controlsHeight;
}
