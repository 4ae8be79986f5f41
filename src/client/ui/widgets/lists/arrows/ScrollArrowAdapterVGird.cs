/*
 * Adapts the one-column arrow logic to several columns by scaling the visible count up by the
 * columns and the item count down to lines.
 */
namespace Mirad;

/// <summary>The arrows of a grid with several columns.</summary>
public sealed class ScrollArrowAdapterVGird : ScrollArrowAdapterVertical
{
    public int ShowColumn = 1;

    protected override float mCanSeeItems => base.mCanSeeItems * ShowColumn;

    /// <summary>
    /// A partly filled last line counts as a whole one: 7 items in 3 columns give 3 lines.
    /// </summary>
    protected override float LineCount => MathF.Ceiling((float)ItemCount / ShowColumn);

    public void InitPanelTrans(Transform? childRootTf, Transform? scrollRectTf, Transform? topArrowTf, Transform? downArrowTf,
        LuaFunction? topRedCheck, LuaFunction? downRedCheck, int showColumn)
    {
        // At least 1, because LineCount divides by it.
        ShowColumn = Math.Max(1, showColumn);
        InitPanelTrans(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
    }
}
