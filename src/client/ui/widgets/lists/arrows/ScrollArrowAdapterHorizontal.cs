/*
 * Runs the inherited arrow logic along the horizontal axis, for items laid out in one or more
 * rows. InitPanelTrans only binds the objects; StartAutoShowArrow or Refresh must follow to
 * schedule the first full check.
 */
namespace Mirad;

/// <summary>The arrows of a horizontal grid.</summary>
public sealed class ScrollArrowAdapterHorizontal : ScrollArrowAdapter
{
    private int mRow = 1;

    public int FirstOfLeftItemIndex => FirstOfTopItemIndex;

    public int LastOfRightItemIndex => LastOfDownItemIndex;

    protected override Axis Along => Axis.Horizontal;

    protected override float mCanSeeItems => mRow == 1 ? base.mCanSeeItems : 2 * MathF.Ceiling(base.mCanSeeItems);

    protected override float LineCount => (float)ItemCount / mRow;

    public void InitPanelTrans(Transform? childRootTf, Transform? scrollRectTf, Transform? leftArrowTf, Transform? rightArrowTf,
        LuaFunction? leftRedCheck, LuaFunction? rightRedCheck, int row)
    {
        // At least 1, because LineCount divides by it.
        if (Bind(childRootTf, scrollRectTf, leftArrowTf, rightArrowTf, leftRedCheck, rightRedCheck))
            mRow = Math.Max(1, row);
    }

    public void SetLeftArrowShow(bool show) => SetTopArrowShow(show);

    public void SetRightArrowShow(bool show) => SetDownArrowShow(show);

    /// <summary>
    /// The grid gives ignored children no cell, so counting them would shift the indices passed to
    /// the scripts.
    /// </summary>
    protected override bool IsItem(Transform child) => base.IsItem(child) && child.Get<LayoutElement>() is not { Ignore: true };
}
