namespace Mirad;

/// <summary>The arrows of a group of rows or of columns, whose items are all like one model.</summary>
public sealed class ScrollArrowAdapterVerticalLayoutGroup : ScrollArrowAdapter
{
    private RectTransform? mItem;
    private LineLayoutGroup? gLayoutGroup;

    protected override Axis Along => gLayoutGroup is ColumnLayoutGroup ? Axis.Horizontal : Axis.Vertical;

    public void InitPanelTrans(Transform? item, Transform? childRootTf, Transform? scrollRectTf, Transform? topArrowTf, Transform? downArrowTf,
        LuaFunction? topRedCheck, LuaFunction? downRedCheck)
    {
        if (!Bind(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck)) return;
        (mItem, gLayoutGroup) = (item as RectTransform, childRootTf!.Get<LineLayoutGroup>());
        InitGridLayoutGroupParams();
    }

    protected override void InitGridLayoutGroupParams()
    {
        if (mItem != null && gLayoutGroup != null) Metrics = (PaddingOf(gLayoutGroup), mItem.Rect.Size[(int)Along], gLayoutGroup.Spacing);
    }
}
