/*
 * Puts scrolling lists on objects of a panel and hands them to scripts, which get null if there is
 * no panel. Vertical, horizontal and grid lists take the same path: NewList gets the component and
 * initialises it, the caller sets the arrangement, and SetUp measures the row template, connects
 * the scroll view and makes the first pass. That order matters, because the first pass already
 * runs inside SetUp. The special and the paged list use component types of their own and are
 * filled in field by field. A missing row template throws instead of giving null.
 */
namespace Mirad;

/// <summary>Virtualised lists whose rows are filled by scripts.</summary>
public static partial class LuaCallCS
{
    private const int FromTopToBottom = 1;

    /// <param name="addPath">The path of the object that gets the list.</param>
    /// <param name="layoutType">1 for vertical, anything else for horizontal.</param>
    public static LoopScrollerByLua? AddLoopScroller(UIScene? uiscene, LuaFunction? initFunction, string addPath, string scrollPath,
        string prefabPath, string childRootPath, int dataCount = 6, int showCount = 6, int layoutType = 1, int padding = 5)
    {
        var list = NewList(uiscene, initFunction, addPath, showCount);
        if (list == null) return null;
        list._movement = layoutType == FromTopToBottom ? LoopScrollerByLua.Arrangement.Vertical : LoopScrollerByLua.Arrangement.Horizontal;
        // The panel can't be null here, since NewList returns null without one. One padding serves
        // for both directions.
        return SetUp(list, uiscene!, scrollPath, prefabPath, childRootPath, dataCount, padding, padding);
    }

    public static LoopScrollerByLua? AddLoopScrollerWithEndDrag(UIScene? uiscene, LuaFunction? initFunction, LuaFunction? endFunction,
        bool autoAdjust,
        string addPath, string scrollPath, string prefabPath, string childRootPath, int dataCount = 6, int showCount = 6, int layoutType = 1,
        int padding = 5)
    {
        var list = AddLoopScroller(uiscene, initFunction, addPath, scrollPath, prefabPath, childRootPath, dataCount, showCount, layoutType, padding);
        // The first pass over the rows has already run inside AddLoopScroller when the end
        // function is registered, so that pass can't depend on it.
        if (list != null) list.InitEndFunc(endFunction, autoAdjust);
        return list;
    }

    public static LoopScrollerByLua? AddLoopGridScroller(UIScene? uiscene, LuaFunction? initFunction, string addPath, string scrollPath,
        string prefabPath, string childRootPath, int dataCount = 10, int showCount = 15, int colCount = 5, int padding = 5, int gridHPading = 0)
    {
        var list = NewList(uiscene, initFunction, addPath, showCount);
        if (list == null) return null;
        list._movement = LoopScrollerByLua.Arrangement.Grid;
        // The column count must be set before SetUp, which runs the list's handler for the first
        // time.
        list.colCount = colCount;
        // A gridHPading of 0 means "same as padding": with padding 5, 0 gives 5 and 8 gives 8.
        // Columns without a gap therefore need padding 0 as well.
        return SetUp(list, uiscene!, scrollPath, prefabPath, childRootPath, dataCount, padding, gridHPading == 0 ? padding : gridHPading);
    }

    /// <summary>A list with groups of rows. The script calls its Init.</summary>
    public static LoopScrollerSpecialByLua? AddLoopScrollerSpecial(UIScene? uiscene, int dataCount, string scrollPath, float cellHeight,
        float cellSpacingYNomal, int showCount, float cellSpacingYSpecial, int specialInterval, float separatorMoveY, LuaFunction? setItemData,
        LuaFunction? initItem)
    {
        // The component is added to the scroll object itself, not to a separate addPath as for the
        // other lists. The assignments below just store the settings; no row is built before the
        // script calls Init.
        if (uiscene == null || uiscene.GetChild(scrollPath)?.Add<LoopScrollerSpecialByLua>() is not { } list)
            return null;
        (list.ins__, list.m_insPath, list.m_dataCount, list.m_showCount) = (uiscene, scrollPath, dataCount, showCount);
        (list.m_cellHeight, list.m_cellSpacingYNormal, list.m_cellSpacingYSpecial) = (cellHeight, cellSpacingYNomal, cellSpacingYSpecial);
        (list.m_specialInterval, list.m_separatorMoveY) = (specialInterval, separatorMoveY);
        (list.m_setItemData, list.m_initItem) = (setItemData, initItem);
        return list;
    }

    /// <summary>Pages that are turned by swiping.</summary>
    /// <param name="scrollPath">Unused; scripts pass it as for the other lists.</param>
    /// <param name="defaultIndex">The first page to show, from 1.</param>
    public static AutoAdjustLoopScrollerByLua? AddAutoAdjustLoopScroller(UIScene? uiscene, LuaFunction? initFunction, string addPath,
        string scrollPath,
        string prefabPath, string childRootPath, int dataCount = 6, int showCount = 6, int sensitivity = 100, int layoutType = 1, int padding = 5,
        float duration = 0.5f, int defaultIndex = 1)
    {
        if (uiscene == null || Required<AutoAdjustLoopScrollerByLua>(uiscene.GetChild(addPath)) is not { } pages)
            return null;
        // All settings are stored before Init runs. The shown count is clamped to the range from
        // MinSlots to MostRows, and the default page changes from counting from 1 to counting from
        // 0, so page 1 is stored as 0.
        pages.m_movement = layoutType == FromTopToBottom ? AutoAdjustLoopScrollerByLua.Arrangement.Vertical
            : AutoAdjustLoopScrollerByLua.Arrangement.Horizontal;
        (pages.m_itemPrefab, pages.m_content) = (RowTemplate(uiscene, prefabPath), Rect(uiscene, childRootPath));
        (pages.m_initFunction, pages.m_showCount) = (initFunction, Math.Clamp(showCount, AutoAdjustLoopScrollerByLua.MinSlots, ListScript.MostRows));
        (pages.m_sensitivity, pages.m_cellPadiding, pages.m_duration, pages.m_defaultIndex) = (sensitivity, padding, duration, defaultIndex - 1);
        pages.m_dataCount = dataCount;
        // Init, the refresh with the row count and the choice of the first page run in this order,
        // so the start page is set on pages that have already been refreshed.
        pages.Init();
        pages.RefreshScroll(dataCount);
        pages.SetInitPage();
        return pages;
    }

    /// <summary>
    /// Throws for a wrong path, naming the panel and the path, so that a mistake in a script shows
    /// up here and not later as a null template.
    /// </summary>
    private static GameObject RowTemplate(UIScene panel, string path) =>
        panel.GetChild(path) ?? throw new ArgumentException($"{panel.Name} has no row template at \"{path}\".");

    /// <summary>
    /// First step of the vertical, horizontal and grid lists. It passes the script's row function
    /// to Init and stores the number of rows to show; arrangement, sizes and data are still unset
    /// when it returns.
    /// </summary>
    private static LoopScrollerByLua? NewList(UIScene? panel, LuaFunction? factory, string path, int shown)
    {
        if (panel == null || Required<LoopScrollerByLua>(panel.GetChild(path)) is not { } list) return null;
        list.Init(factory);
        list.OpenCount = shown;
        return list;
    }

    /// <summary>
    /// Last step of the same lists. The arrangement, and for grids the column count, must be set
    /// before the call.
    /// </summary>
    private static LoopScrollerByLua SetUp(LoopScrollerByLua list, UIScene panel, string scrollPath, string prefabPath, string contentPath,
        int dataCount, int padding, int columnPadding)
    {
        list.itemPrefab = RowTemplate(panel, prefabPath);
        // The cell size comes from the template's own rectangle, cut to whole units: 99.8 becomes
        // 99. The template must have a RectTransform, or the cast throws.
        var cell = ((RectTransform)list.itemPrefab.Transform).SizeDelta;
        (list.cellWidth, list.cellHeight) = ((int)cell.x, (int)cell.y);
        (list.cellPadiding, list.gridHPading) = (padding, columnPadding);
        // A wrong path, or an object without a RectTransform, leaves the content null here without
        // an exception.
        list._content = panel.Transform.Find(contentPath) as RectTransform;
        list.DataCount = dataCount;
        var view = panel.GetChildComponent<ScrollRect>(scrollPath);
        // Without a ScrollRect at this path the list still gets its first pass below, but
        // scrolling is not reported to it.
        if (view != null) view.Changed.Add(list.OnValueChange);
        // Called by hand because no scroll event has come yet. Template, cell size, paddings,
        // content and row count must all be assigned above this line.
        list.OnValueChange(default);
        // Assigned after the first pass, so the handler runs once before this method has given the
        // list its scroll view. Keep that in mind when moving either line.
        list.scrollRect = view;
        return list;
    }
}
