/*
 * Takes the measures for the scroll arrows from a template item and the layout group of the
 * content. InitPanelTrans reads them only if the transforms could be bound, and
 * InitGridLayoutGroupParams reads them again through the same method.
 */
namespace Mirad;

/// <summary>The arrows of a row or column layout whose items all have the size of a template.</summary>
public sealed class ScrollArrowAdapterVerticalLayoutGroup : ScrollArrowAdapter
{
    public enum LayoutType { Horizontal = 0, Vertical = 1 }

    private RectTransform? mItem;
    private LayoutType currLayout = LayoutType.Vertical;
    private LineLayoutGroup? gLayoutGroup;

    protected override Axis Along => currLayout == LayoutType.Horizontal ? Axis.Horizontal : Axis.Vertical;

    public void InitPanelTrans(Transform? item, Transform? childRootTf, Transform? scrollRectTf, Transform? topArrowTf, Transform? downArrowTf,
        LuaFunction? topRedCheck, LuaFunction? downRedCheck)
    {
        if (!Bind(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck)) return;
        (mItem, gLayoutGroup) = (item as RectTransform, childRootTf!.Get<LineLayoutGroup>());
        InitVerticalData();
    }

    protected override void InitGridLayoutGroupParams() => InitVerticalData();

    private void InitVerticalData()
    {
        // Without a template or a layout group, the earlier measures stay in place.
        if (mItem == null || gLayoutGroup == null) return;
        // Has to come before the next line, where Along uses currLayout to pick the width or the
        // height of the template.
        currLayout = gLayoutGroup is ColumnLayoutGroup ? LayoutType.Horizontal : LayoutType.Vertical;
        (mTopPadding, mCellHight, mCellSpaceY) = (PaddingOf(gLayoutGroup), mItem.Rect.Size[(int)Along], gLayoutGroup.Spacing);
    }
}
