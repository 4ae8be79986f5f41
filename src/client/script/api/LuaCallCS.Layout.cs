namespace Mirad;

/// <summary>Anchors, sizes and layout groups of UI objects, and the screen's edges.</summary>
public static partial class LuaCallCS
{
    private const int BottomLeft = 0, TopRight = 2;

    private static RectTransform? Rect(EngineObject? obj, string? childPath = null) => Target(obj, childPath) as RectTransform;

    /// <summary>The component of the object or of its child at this path, which has to exist.</summary>
    private static T? LayoutOf<T>(EngineObject? obj, string? path) where T : Component
    {
        if (GetTranformType(obj) == null) return null;
        var target = Target(obj, path);
        return target != null ? target.GameObject.Get<T>() : throw new ArgumentException($"{obj!.Name} has no child \"{path}\".", nameof(path));
    }

    public static void SetAnchoredPosition(EngineObject? obj, float x, float y)
    {
        var rect = Rect(obj);
        if (rect != null) rect.AnchoredPosition = new(x, y);
    }

    public static void SetAnchoredPosition3D(EngineObject? obj, float x, float y, float z)
    {
        var rect = Rect(obj);
        if (rect != null) rect.AnchoredPosition3D = new(x, y, z);
    }

    public static float GetAnchoredPositionX(EngineObject? obj) => Rect(obj)?.AnchoredPosition.x ?? 0;
    public static float GetAnchoredPositionY(EngineObject? obj) => Rect(obj)?.AnchoredPosition.y ?? 0;

    public static void SetAnchorsMin(EngineObject? obj, float x, float y)
    {
        var rect = Rect(obj);
        if (rect != null) rect.AnchorMin = new(x, y);
    }

    public static void SetAnchorsMax(EngineObject? obj, float x, float y)
    {
        var rect = Rect(obj);
        if (rect != null) rect.AnchorMax = new(x, y);
    }

    public static void SetAnchorMin(RectTransform? trans, float x, float y) => SetAnchorsMin(trans, x, y);
    public static void SetAnchorMax(RectTransform? trans, float x, float y) => SetAnchorsMax(trans, x, y);

    /// <summary>Sets pivot and anchors to the same point.</summary>
    public static void SetRectAnchors(EngineObject? rect, float xvalue, float yvalue)
    {
        if (Rect(rect) is { } place) place.AnchorMin = place.AnchorMax = place.Pivot = new(xvalue, yvalue);
    }

    public static void SetLayoutParent(EngineObject? obj)
    {
        var rect = Rect(obj);
        if (rect != null) rect.OffsetMin = rect.OffsetMax = Vector2.One;
    }

    public static float GetRectWidth(EngineObject? obj) => Rect(obj)?.Rect.Width ?? 0;
    public static float GetRectHeight(EngineObject? obj) => Rect(obj)?.Rect.Height ?? 0;
    public static float GetSizeDeltaX(RectTransform? trans) => trans == null ? 0 : trans.SizeDelta.x;
    public static float GetSizeDeltaX(EngineObject? obj) => GetSizeDeltaX(Rect(obj));
    public static float GetSizeDeltaY(RectTransform? trans) => trans == null ? 0 : trans.SizeDelta.y;
    public static float GetSizeDeltaY(EngineObject? obj) => GetSizeDeltaY(Rect(obj));

    /// <summary>Updates the layout first, which is expensive.</summary>
    public static float GetSizeDeltaXImmediate(EngineObject? obj) => SizeAfterLayout(obj).x;

    /// <inheritdoc cref="GetSizeDeltaXImmediate"/>
    public static float GetSizeDeltaYImmediate(EngineObject? obj) => SizeAfterLayout(obj).y;

    private static Vector2 SizeAfterLayout(EngineObject? obj)
    {
        var rect = Rect(obj);
        if (rect == null) return default;
        Layout.Rebuild(rect);
        return rect.SizeDelta;
    }

    public static float GetSizeDeltaWidth(Component com) => (com.Transform as RectTransform)?.SizeDelta.x ?? 0;
    public static float GetSizeDeltaHeight(Component com) => (com.Transform as RectTransform)?.SizeDelta.y ?? 0;

    public static void SetObjectSizeDelta(EngineObject? rectTransform, string? path, float width, float height)
    {
        var rect = Rect(rectTransform, path);
        if (rect != null) rect.SizeDelta = new(width, height);
    }

    public static void SetSizeDelta(Transform? transform, string? childPath, float width, float height) =>
        SetObjectSizeDelta(transform, childPath, width, height);

    /// <summary>Sets the preferred size of a layout element, or else the object's size; 0 keeps the current value.</summary>
    public static void SetSizeDelta(EngineObject? obj, float width, float height)
    {
        var rect = Rect(obj);
        if (obj is not LayoutElement && rect != null)
            (width, height) = (width == 0 ? rect.SizeDelta.x : width, height == 0 ? rect.SizeDelta.y : height);
        SetSizeDeltaFull(obj, width, height);
    }

    /// <summary>The same, but 0 is applied like any other value.</summary>
    public static void SetSizeDeltaFull(EngineObject? obj, float width, float height)
    {
        if (obj is LayoutElement element && element != null) (element.PreferredWidth, element.PreferredHeight) = (width, height);
        else SetObjectSizeDelta(obj, null, width, height);
    }

    /// <summary>The height of a group's rows with its padding, but without the spacing.</summary>
    public static float CalculateVLGHeigh(EngineObject? obj)
    {
        var group = TargetComponent<RowLayoutGroup>(obj);
        if (group == null) return 0;
        var height = group.Padding.Top + group.Padding.Bottom;
        for (var i = 0; i < group.Transform.ChildCount; i++)
        {
            var row = group.Transform.Child(i);
            if (row.GameObject.ActiveInHierarchy && row.Get<LayoutElement>()?.Ignore != true) height += ((RectTransform)row).SizeDelta.y;
        }
        return height;
    }

    public static float GetVLGSpacing(EngineObject? obj, string? path) => LayoutOf<RowLayoutGroup>(obj, path)?.Spacing ?? 0;
    public static float GetGLGSpacingY(EngineObject? obj, string? path) => LayoutOf<GridLayoutGroup>(obj, path)?.Spacing.y ?? 0;
    public static float GetGLGCellSizeY(EngineObject? obj, string? path) => LayoutOf<GridLayoutGroup>(obj, path)?.CellSize.y ?? 0;
    public static float GetGridLayoutCellSizeX(Transform? transform) => TargetComponent<GridLayoutGroup>(transform)?.CellSize.x ?? 0;
    public static float GetGridLayoutCellSizeY(Transform? transform) => TargetComponent<GridLayoutGroup>(transform)?.CellSize.y ?? 0;
    public static int GetGridLayoutPaddingTop(Transform? transform) => (int)(TargetComponent<GridLayoutGroup>(transform)?.Padding.Top ?? 0);

    public static float GetGridLayoutSpacingX(Transform? transform) =>
        TargetComponent<GridLayoutGroup>(transform)?.Spacing.x ?? TargetComponent<ColumnLayoutGroup>(transform)?.Spacing ?? 0;

    public static float GetGridLayoutSpacingY(Transform? transform) =>
        TargetComponent<GridLayoutGroup>(transform)?.Spacing.y ?? TargetComponent<RowLayoutGroup>(transform)?.Spacing ?? 0;

    public static void SetLayoutElementPre(EngineObject? obj, string? path, float valuex, float valuey)
    {
        var element = TargetComponent<LayoutElement>(obj, path);
        if (element != null) SetSizeDeltaFull(element, valuex, valuey);
    }

    public static float GetLayoutElementPreferredHeight(Transform? trans) => TargetComponent<LayoutElement>(trans)?.PreferredHeight ?? 0;

    /// <summary>Moves an object so that one of its corners touches a corner of another one.</summary>
    /// <param name="align">0 to 15: four times the other object's corner (clockwise from the bottom left) plus that of the moved one.</param>
    /// <param name="offsetx">Moves it further in the same direction.</param>
    public static void SetAlignPos(EngineObject? obj1, EngineObject? point, int align, float offsetx = 0, float offsety = 0)
    {
        var (moved, goal) = (Rect(obj1), Rect(point));
        if (moved == null || goal == null) return;
        ArgumentOutOfRangeException.ThrowIfNegative(align);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(align, 15);
        var way = Corner(goal, align / 4) - Corner(moved, (align % 4 + 3) % 4);
        moved.Translate(new Vector3(way.x + (way.x < 0 ? -offsetx : offsetx), way.y + (way.y < 0 ? -offsety : offsety), 0), Space.Self);
    }

    /// <summary>True if the object exceeds the screen's right or top edge.</summary>
    public static bool OverstepCanvas(EngineObject? obj1) => GetOverstepCanvasValue(obj1, 1) > 0 || GetOverstepCanvasValue(obj1, 2) > 0;

    /// <summary>The distance of an object's edge from the same edge of the screen, positive to the right or top.</summary>
    /// <param name="index">0 left, 1 top, 2 right, 3 bottom.</param>
    public static float GetOverstepCanvasValue(EngineObject? obj1, float index)
    {
        var rect = Rect(obj1);
        var screen = Rect(UIManager.Instance.GetCanvasChain(0)?.chainObject);
        if (rect == null || screen == null) return 0;
        return index switch
        {
            0 => (Corner(rect, BottomLeft) - Corner(screen, BottomLeft)).x,
            1 => (Corner(rect, TopRight) - Corner(screen, TopRight)).y,
            2 => (Corner(rect, TopRight) - Corner(screen, TopRight)).x,
            3 => (Corner(rect, BottomLeft) - Corner(screen, BottomLeft)).y,
            _ => 0,
        };
    }

    /// <summary>Moves an object back onto the screen if it exceeds this edge, numbered as above.</summary>
    public static void SetOverstepCanvasAline(EngineObject? obj1, float index)
    {
        var value = GetOverstepCanvasValue(obj1, index);
        var hangsOut = index is 0 or 3 ? value < 0 : value > 0;
        if (hangsOut) Rect(obj1)!.Position -= index is 0 or 2 ? new Vector3(value, 0, 0) : new Vector3(0, value, 0);
    }

    private static Vector3 Corner(RectTransform rect, int number)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return corners[number];
    }
}
