/*
 * Converts between entries and lines of ShowColumn entries, so that the inherited check for arrows
 * and the scroll end count whole lines.
 */
namespace Mirad;

/// <summary>The arrows of a <see cref="LoopScrollerByLua"/> with a grid.</summary>
public sealed class LoopScrollArrowAdapterVGird : LoopScrollArrowAdapterVertical
{
    /// <summary>
    /// Partly visible lines don't count: 3.6 lines of 4 columns hold 12 entries, so a 13th brings
    /// up the arrows.
    /// </summary>
    protected override float mCanSeeItems => ShowColumn * MathF.Floor(base.mCanSeeItems);

    protected override float LineCount => MathF.Ceiling((float)ItemCount / ShowColumn);

    public void InitPanelTrans(Transform? childRootTf, Transform? scrollRectTf, LoopScrollerByLua? loopScrollBL, Transform? topArrowTf,
        Transform? downArrowTf, LuaFunction? topRedCheck, LuaFunction? downRedCheck, int showColumn)
    {
        ShowColumn = Math.Max(1, showColumn);
        InitPanelTrans(childRootTf, scrollRectTf, loopScrollBL, topArrowTf, downArrowTf, topRedCheck, downRedCheck);
    }
}
