namespace Mirad.Engine;

/// <summary>Updates layout groups, once a frame and only after a change.</summary>
public static class Layout
{
    /// <summary>Arranges everything below the rectangle now, for code that needs the sizes at once.</summary>
    public static void Rebuild(RectTransform rect)
    {
        // Widths first, because a text's height depends on its width.
        Arrange(rect, Axis.Horizontal);
        Arrange(rect, Axis.Vertical);
    }

    /// <summary>Marks the groups above this transform to be arranged again before the next picture, because its size may have changed.</summary>
    public static void Mark(Transform transform)
    {
        RectTransform? top = null;
        for (var current = transform; current != null; current = current.Parent)
        {
            if (current is RectTransform rect && IsArranged(rect))
                top = rect;
            else if (!ReferenceEquals(current, transform))
                break;
        }
        if (top != null && !Canvases.Current.DirtyLayouts.Contains(top)) Canvases.Current.DirtyLayouts.Add(top);
    }

    internal static void RebuildDirty()
    {
        var dirty = Canvases.Current.DirtyLayouts;
        for (var i = 0; i < dirty.Count; i++)
        {
            if (dirty[i] != null && dirty[i].GameObject.ActiveInHierarchy) Rebuild(dirty[i]);
        }
        dirty.Clear();
    }

    /// <summary>The size that a group gives to a child.</summary>
    internal static float SizeOf(RectTransform child, Axis axis, bool controlled)
    {
        var element = child.Get<LayoutElement>();
        var preferred = element == null ? -1 : axis == Axis.Horizontal ? element.PreferredWidth : element.PreferredHeight;
        var min = element == null ? -1 : axis == Axis.Horizontal ? element.MinWidth : element.MinHeight;
        if (preferred < 0)
            preferred = controlled || Fits(child, axis) ? PreferredSize(child, axis) : child.Rect.Size[(int)axis];
        return Math.Max(preferred, min);
    }

    internal static float PreferredSize(RectTransform rect, Axis axis)
    {
        float size = 0;
        foreach (var part in rect.GameObject.Components)
        {
            if (part is ILayoutItem item and Behaviour { Enabled: true })
                size = Math.Max(size, axis == Axis.Horizontal ? Math.Max(item.MinWidth, item.PreferredWidth)
                    : Math.Max(item.MinHeight, item.PreferredHeight));
        }
        return size;
    }

    /// <summary>Sets a rectangle's size along one axis.</summary>
    internal static void SetSize(RectTransform rect, Axis axis, float size)
    {
        var around = rect.Parent is RectTransform parent ? parent.Rect.Size[(int)axis] : 0;
        var delta = rect.SizeDelta;
        delta[(int)axis] = size - around * (rect.AnchorMax[(int)axis] - rect.AnchorMin[(int)axis]);
        rect.SizeDelta = delta;
    }

    private static void Arrange(RectTransform rect, Axis axis)
    {
        if (Fits(rect, axis)) SetSize(rect, axis, PreferredSize(rect, axis));
        var group = rect.Get<LayoutGroup>();
        if (group is { Enabled: true }) group.Place(axis);
        foreach (var child in rect)
        {
            if (child is RectTransform inner && child.GameObject.ActiveSelf) Arrange(inner, axis);
        }
    }

    private static bool Fits(RectTransform rect, Axis axis) =>
        rect.Get<ContentFitter>() is { Enabled: true } fitter && (axis == Axis.Horizontal ? fitter.Width : fitter.Height);

    private static bool IsArranged(RectTransform rect) =>
        rect.Get<LayoutGroup>() is { Enabled: true } || rect.Get<ContentFitter>() is { Enabled: true };
}

/// <summary>Also the index of the axis in a vector.</summary>
public enum Axis { Horizontal = 0, Vertical = 1 }
