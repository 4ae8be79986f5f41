namespace Mirad;

/// <summary>Long lists that scripts fill row by row.</summary>
public static partial class LuaCallCS
{
    /// <param name="addPath">The object that gets the list.</param>
    /// <param name="layoutType">1 from top to bottom, anything else from left to right.</param>
    public static LoopScrollerByLua? AddLoopScroller(UIScene uiscene, LuaFunction? initFunction, string addPath, string scrollPath,
        string prefabPath, string childRootPath, int dataCount = 6, int showCount = 6, int layoutType = 1, int padding = 5) =>
        AddLoopScrollerWithEndDrag(uiscene, initFunction, null, false, addPath, scrollPath, prefabPath, childRootPath, dataCount, showCount, layoutType, padding);

    public static LoopScrollerByLua? AddLoopScrollerWithEndDrag(UIScene uiscene, LuaFunction? initFunction, LuaFunction? endFunction, bool autoAdjust,
        string addPath, string scrollPath, string prefabPath, string childRootPath, int dataCount = 6, int showCount = 6, int layoutType = 1, int padding = 5)
    {
        var list = NewList(uiscene, initFunction, addPath, showCount);
        if (list == null) return null;
        list.InitEndFunc(endFunction, autoAdjust);
        list._movement = layoutType == 1 ? LoopScrollerByLua.Arrangement.Vertical : LoopScrollerByLua.Arrangement.Horizontal;
        return SetUp(list, uiscene, scrollPath, prefabPath, childRootPath, dataCount, padding, padding);
    }

    public static LoopScrollerByLua? AddLoopGridScroller(UIScene uiscene, LuaFunction? initFunction, string addPath, string scrollPath,
        string prefabPath, string childRootPath, int dataCount = 10, int showCount = 15, int colCount = 5, int padding = 5, int gridHPading = 0)
    {
        var list = NewList(uiscene, initFunction, addPath, showCount);
        if (list == null) return null;
        list._movement = LoopScrollerByLua.Arrangement.Grid;
        list.colCount = colCount;
        return SetUp(list, uiscene, scrollPath, prefabPath, childRootPath, dataCount, padding, gridHPading == 0 ? padding : gridHPading);
    }

    private static LoopScrollerByLua? NewList(UIScene panel, LuaFunction? factory, string path, int shown)
    {
        if (AddComponent(panel.GetChild(path), nameof(LoopScrollerByLua)) is not LoopScrollerByLua list) return null;
        list.Init(factory);
        list.OpenCount = shown;
        return list;
    }

    private static LoopScrollerByLua SetUp(LoopScrollerByLua list, UIScene panel, string scrollPath, string prefabPath, string contentPath,
        int dataCount, int padding, int columnPadding)
    {
        list.itemPrefab = panel.GetChild(prefabPath) ?? throw new ArgumentException($"{panel.Name} has no row template at \"{prefabPath}\".");
        var cell = ((RectTransform)list.itemPrefab.Transform).SizeDelta;
        (list.cellWidth, list.cellHeight) = ((int)cell.x, (int)cell.y);
        (list.cellPadiding, list.gridHPading) = (padding, columnPadding);
        list._content = panel.Transform.Find(contentPath) as RectTransform;
        list.DataCount = dataCount;
        var view = panel.GetChildComponent<ScrollRect>(scrollPath);
        if (view != null) view.Changed.Add(list.OnValueChange);
        list.OnValueChange(default);
        list.scrollRect = view;
        return list;
    }
}
