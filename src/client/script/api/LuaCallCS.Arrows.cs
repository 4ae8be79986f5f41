/*
 * Attaches arrow adapters to scrollable lists on behalf of scripts. Each method obtains the
 * adapter for its kind of list from childRootTf through Required, passes the transforms, arrows
 * and red-dot callbacks to InitPanelTrans, and returns the adapter. When Required yields nothing,
 * InitPanelTrans is skipped and the caller gets null.
 */
namespace Mirad;

/// <summary>
/// Arrows at the ends of lists. The callbacks for red dots get the index, from 0, of an item that is scrolled out of view, and return
/// true to skip the remaining ones.
/// </summary>
public static partial class LuaCallCS
{
    public static ScrollArrowAdapterVertical? AddScrollArrowAdapterByLua(Transform? childRootTf, Transform? scrollRectTf, Transform? topArrowTf,
        Transform? downArrowTf, LuaFunction? topRedCheck = null, LuaFunction? downRedCheck = null, int girdColumn = 1)
    {
        // One column takes the plain adapter; any other count, 0 included, takes the grid one,
        // which derives from it and so fits the return type.
        var arrows = girdColumn == 1 ? Required<ScrollArrowAdapterVertical>(childRootTf) : Required<ScrollArrowAdapterVGird>(childRootTf);
        // The grid must be tested first: it is also a ScrollArrowAdapterVertical, and the branch
        // below would not pass the column count on.
        if (arrows is ScrollArrowAdapterVGird grid)
            grid.InitPanelTrans(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck, girdColumn);
        else if (arrows != null) arrows.InitPanelTrans(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
        return arrows;
    }

    public static ScrollArrowAdapterVerticalLayoutGroup? AddScrollArrowVerticalLayoutGroup(Transform? item, Transform? childRootTf,
        Transform? scrollRectTf, Transform? topArrowTf, Transform? downArrowTf, LuaFunction? topRedCheck = null, LuaFunction? downRedCheck = null)
    {
        if (Required<ScrollArrowAdapterVerticalLayoutGroup>(childRootTf) is not { } arrows) return null;
        arrows.InitPanelTrans(item, childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
        return arrows;
    }

    public static ScrollArrowAdapterHorizontal? AddScrollArrowAdapterByLuaH(Transform? childRootTf, Transform? scrollRectTf, Transform? leftArrowTf,
        Transform? rightArrowTf, LuaFunction? leftRedCheck = null, LuaFunction? rightRedCheck = null, int row = 1)
    {
        if (Required<ScrollArrowAdapterHorizontal>(childRootTf) is not { } arrows) return null;
        arrows.InitPanelTrans(childRootTf, scrollRectTf, leftArrowTf, rightArrowTf, leftRedCheck, rightRedCheck, row);
        return arrows;
    }

    public static LoopScrollArrowAdapterVertical? AddLoopScrollArrowAdapterByLua(Transform? childRootTf, Transform? scrollRectTf,
        LoopScrollerByLua? loopScrollBL, Transform? topArrowTf, Transform? downArrowTf, LuaFunction? topRedCheck = null,
        LuaFunction? downRedCheck = null, int girdColumn = 1)
    {
        var arrows = girdColumn == 1 ? Required<LoopScrollArrowAdapterVertical>(childRootTf) : Required<LoopScrollArrowAdapterVGird>(childRootTf);
        if (arrows == null) return null;
        // Set before InitPanelTrans, so the adapter has its column count when it is initialized.
        // The count is raised to at least 1: 3 stays 3, while 0 picks the grid adapter above but
        // is stored as 1.
        arrows.ShowColumn = Math.Max(1, girdColumn);
        arrows.InitPanelTrans(childRootTf, scrollRectTf, loopScrollBL, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
        return arrows;
    }
}
