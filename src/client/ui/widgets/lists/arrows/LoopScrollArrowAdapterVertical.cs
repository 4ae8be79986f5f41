namespace Mirad;

/// <summary>The arrows of a <see cref="LoopScrollerByLua"/>. Its items are the list's entries, of which only some have a row.</summary>
public class LoopScrollArrowAdapterVertical : ScrollArrowAdapter
{
    public int ShowColumn = 1;

    private LoopScrollerByLua? mLoopScrollBL;
    private int mDataCount;

    /// <summary>The first entry of the first completely visible line.</summary>
    public override int FirstOfTopItemIndex => Math.Clamp((int)MathF.Ceiling(Scrolled / mCellHightAdd) * ShowColumn, 0, mDataCount);

    /// <summary>The last entry of the last line that is at least partly visible.</summary>
    public override int LastOfDownItemIndex => Math.Min(((int)((Scrolled + listShowHight) / mCellHightAdd) + 1) * ShowColumn, mDataCount) - 1;

    protected override int ItemCount => mDataCount;

    protected override bool IsComplete => mLoopScrollBL == null || mLoopScrollBL.IsFilled;

    protected override string LogPrefix => "LoopScroll ";

    public void InitPanelTrans(Transform? childRootTf, Transform? scrollRectTf, LoopScrollerByLua? loopScrollBL, Transform? topArrowTf,
        Transform? downArrowTf, LuaFunction? topRedCheck, LuaFunction? downRedCheck)
    {
        if (loopScrollBL == null || !Bind(childRootTf, scrollRectTf, topArrowTf, downArrowTf, topRedCheck, downRedCheck))
            return;
        mLoopScrollBL = loopScrollBL;
        InitGridLayoutGroupParams();
    }

    public override void StartAutoShowArrow()
    {
        base.Refresh();
        base.StartAutoShowArrow();
    }

    public override void Refresh() => StartAutoShowArrow();

    protected override bool IsItem(Transform child) => base.IsItem(child) && ((RectTransform)child).AnchoredPosition != LoopScrollerByLua.OffScreen;

    protected override void InitGridLayoutGroupParams()
    {
        if (mLoopScrollBL != null)
            (mCellHight, mCellSpaceY, mDataCount) = (mLoopScrollBL.cellHeight, mLoopScrollBL.cellPadiding, mLoopScrollBL.DataCount);
    }
}
