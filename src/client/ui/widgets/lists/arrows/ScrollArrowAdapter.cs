namespace Mirad;

/// <summary>
/// Shows an arrow at each end of a list with further items. Belongs on the list's content. For each arrow, a script is called
/// for those items, so that it can mark the arrow. "Top" and "down" mean left and right in a horizontal list.
/// </summary>
public abstract class ScrollArrowAdapter : Behaviour
{
    private const int None = -1;

    /// <summary>The list's spring may stop this many units before the end.</summary>
    private const float EndTolerance = 0.5f;

    private Transform? mTopArrowTf, mDownArrowTf;
    private LuaFunction? mTopRedCheckFunc, mDownRedCheckFunc;
    private ScrollRect? mScrollRect;
    private RectTransform? mChildRootTf, mRectTfOfScoll;
    private bool stopScrollCheck;
    private int waitFrame = None;
    private int lastTopRedIndex = None, lastDownRedIndex = None;

    /// <summary>The scroll distance at the end of the list.</summary>
    private float posMaxY;

    /// <summary>The items that were active at the last full check.</summary>
    protected readonly List<RectTransform> mItemsTf = [];

    /// <summary>The sizes of the list along its axis.</summary>
    protected float mTopPadding, mCellHight, mCellSpaceY;

    protected float mCellHightAdd => mCellHight + mCellSpaceY;
    private float mHalfCellHight => mCellHight / 2;

    protected virtual Axis Along => Axis.Vertical;

    protected float listShowHight => mRectTfOfScoll!.Rect.Size[(int)Along];

    protected float Scrolled => Along == Axis.Vertical ? mChildRootTf!.AnchoredPosition.y : -mChildRootTf!.AnchoredPosition.x;

    /// <summary>The number of items that fit into the view.</summary>
    protected virtual float mCanSeeItems => (listShowHight - mTopPadding) / mCellHightAdd;

    protected virtual int ItemCount => mItemsTf.Count;

    protected virtual float LineCount => ItemCount;

    /// <summary>True if the list has created all items that it will show.</summary>
    protected virtual bool IsComplete => true;

    protected virtual string LogPrefix => "";

    public virtual int FirstOfTopItemIndex
    {
        get
        {
            for (var i = 0; i < mItemsTf.Count; i++)
                if (mItemsTf[i] != null && Distance(mItemsTf[i]) >= Scrolled) return i;
            return 0;
        }
    }

    public virtual int LastOfDownItemIndex
    {
        get
        {
            for (var i = mItemsTf.Count - 1; i >= 0; i--)
                if (mItemsTf[i] != null && Distance(mItemsTf[i]) <= Scrolled + listShowHight) return i;
            return mItemsTf.Count - 1;
        }
    }

    /// <summary>Starts updating the arrows in two frames, when the layout is complete.</summary>
    public virtual void StartAutoShowArrow()
    {
        (stopScrollCheck, waitFrame) = (true, 1);
        if (mScrollRect == null) return;
        mScrollRect.Changed.Remove(ScrollUpOrDown);
        mScrollRect.Changed.Add(ScrollUpOrDown);
    }

    public void StopAutoShowArrow() => stopScrollCheck = true;

    /// <summary>Called when the items have changed.</summary>
    public virtual void Refresh() => (waitFrame, lastTopRedIndex, lastDownRedIndex) = (1, None, None);

    /// <summary>The next full check overwrites the value.</summary>
    public void SetPosMaxY(int value) => posMaxY = value;

    public void SetTopArrowShow(bool show) => LuaCallCS.SetActive(mTopArrowTf, show);

    public void SetDownArrowShow(bool show) => LuaCallCS.SetActive(mDownArrowTf, show);

    public int GetChildVisableCount()
    {
        var count = 0;
        for (var i = 0; mChildRootTf != null && i < mChildRootTf.ChildCount; i++)
            if (IsItem(mChildRootTf.Child(i))) count++;
        return count;
    }

    public void ScrollUpOrDown(Vector2 position)
    {
        if (stopScrollCheck) return;
        var (top, down) = (Scrolled >= mHalfCellHight + mTopPadding, Scrolled < posMaxY - EndTolerance);
        SetTopArrowShow(top);
        SetDownArrowShow(down);
        CheckArrowRedShow(top, down);
    }

    /// <returns>False if the content or the list is missing.</returns>
    protected bool Bind(Transform? content, Transform? list, Transform? topArrow, Transform? downArrow, LuaFunction? topCheck, LuaFunction? downCheck)
    {
        if (content == null || list == null) return false;
        (mChildRootTf, mRectTfOfScoll, mScrollRect) = ((RectTransform)content, (RectTransform)list, list.Get<ScrollRect>());
        (mTopArrowTf, mDownArrowTf, mTopRedCheckFunc, mDownRedCheckFunc) = (topArrow, downArrow, topCheck, downCheck);
        return true;
    }

    protected virtual bool IsItem(Transform child) => child.GameObject.ActiveSelf && child is RectTransform;

    /// <summary>Measures the list again, before each full check. By default, uses the grid on the same object.</summary>
    protected virtual void InitGridLayoutGroupParams()
    {
        if (Get<GridLayoutGroup>() is not { } grid) return;
        (mTopPadding, mCellHight, mCellSpaceY) = (PaddingOf(grid), grid.CellSize[(int)Along], grid.Spacing[(int)Along]);
    }

    protected float PaddingOf(LayoutGroup group) => Along == Axis.Vertical ? group.Padding.Top : group.Padding.Left;

    protected float Distance(RectTransform item) => MathF.Abs(item.AnchoredPosition[(int)Along]);

    protected override void OnFrame()
    {
        if (waitFrame > 0) waitFrame--;
        else if (waitFrame == 0 && mChildRootTf != null && mRectTfOfScoll != null) CheckAll(mChildRootTf);
    }

    private void CheckAll(RectTransform content)
    {
        InitGridLayoutGroupParams();
        InitItemsToList(content);
        waitFrame = IsComplete ? None : 1;
        if (!IsComplete) return;
        if (mCanSeeItems < ItemCount)
        {
            stopScrollCheck = false;
            ScrollUpOrDown(default);
            return;
        }
        stopScrollCheck = true;
        SetTopArrowShow(false);
        SetDownArrowShow(false);
    }

    private void InitItemsToList(RectTransform content)
    {
        mItemsTf.Clear();
        foreach (var child in content)
            if (IsItem(child)) mItemsTf.Add((RectTransform)child);
        posMaxY = mTopPadding + mCellHightAdd * LineCount - mCellSpaceY - listShowHight;
    }

    // Checks the hidden items from each end inwards, up to the first one that needs attention. Only runs if the item at the edge has changed.
    private void CheckArrowRedShow(bool bCheckUp, bool bCheckDown)
    {
        if (bCheckUp && mTopRedCheckFunc is not null && FirstOfTopItemIndex is var first && first != lastTopRedIndex)
        {
            lastTopRedIndex = first;
            for (var i = 0; i < first && !Ask(mTopRedCheckFunc, i, nameof(mTopRedCheckFunc)); i++) { }
        }
        if (bCheckDown && mDownRedCheckFunc is not null && LastOfDownItemIndex is var last && last != lastDownRedIndex)
        {
            lastDownRedIndex = last;
            for (var i = ItemCount - 1; i >= Math.Max(0, last) && !Ask(mDownRedCheckFunc, i, nameof(mDownRedCheckFunc)); i--) { }
        }
    }

    private bool Ask(LuaFunction check, int index, string name)
    {
        try
        {
            return check.CallInt_Bool(index);
        }
        catch (LuaException)
        {
            Log.Error($"{LogPrefix}Func {name}.CallInt_Bool Error:{index}");
            return false;
        }
    }
}
