namespace Mirad;

/// <summary>
/// The list of chat messages, which have different heights. Only those near the view exist, and scrolling moves them one by one;
/// their root only moves while the list is pulled past an end. The view's upper edge is at 0, its lower edge below that.
/// </summary>
public sealed partial class ChatLoopScroll : Behaviour
{
    /// <summary>The direction in which the items move. Moving up shows later messages.</summary>
    public enum LayoutDirection { Downward = 0, Upward = 1 }

    /// <summary>From the top, with consecutive indices.</summary>
    private readonly List<ChatContentItem> chatContentItems = [];
    private readonly Queue<ChatContentItem> itemPoolList = [];
    private LuaFunction? loadItemFunction, clearItemFunction, onBottomCallback;
    private bool lastFramIsBottom;

    /// <summary>The root of the items, as high as the view. Defaults to the child "Content".</summary>
    public RectTransform? m_Content;

    /// <summary>Defaults to the list's own rectangle.</summary>
    public RectTransform? m_ViewRect;

    public Transform? childPrefab;

    /// <summary>The indices of the first and the last message. Both 0 means that there is none.</summary>
    public int m_DataStartIndex, m_DataEndIndex;

    /// <summary>x: the distance from the view at which an item is reused. y: how far beyond the view items are created.</summary>
    public Vector2 Marging;

    public float Spacing = 4;

    public int DataCount => m_DataStartIndex == 0 && m_DataEndIndex == 0 ? 0 : m_DataEndIndex - m_DataStartIndex + 1;

    public RectTransform viewRect => m_ViewRect != null ? m_ViewRect : (RectTransform)Transform;

    [NotData]
    public RectTransform content
    {
        get => m_Content != null ? m_Content : m_Content = Transform.Find("Content") as RectTransform
            ?? throw new InvalidOperationException($"The chat list \"{Name}\" has no content.");
        set => m_Content = value;
    }

    private float ViewHeight => viewRect.Rect.Height;
    private bool IsEmpty => chatContentItems.Count == 0;
    private ChatContentItem Head => chatContentItems[0];
    private ChatContentItem Tail => chatContentItems[^1];
    private bool ShowsFirst => Head.ContenIndex <= m_DataStartIndex;
    private bool ShowsLast => Tail.ContenIndex >= m_DataEndIndex;

    /// <summary>The function gets an item's rectangle and index, fills the item and sets its height.</summary>
    public void SetLoadFunction(LuaFunction? luaFunction) => loadItemFunction = luaFunction;

    public void SetClearFunction(LuaFunction? luaFunction) => clearItemFunction = luaFunction;

    /// <summary>The function is called when the last message comes into view.</summary>
    public void SetOnBottomCallback(LuaFunction? luaFunction) => onBottomCallback = luaFunction;

    public void SetChildPrefab(Transform? template) => childPrefab = template;

    /// <summary>True if the player has scrolled away from the last message.</summary>
    public bool IsLock() => !m_AutoMoveToBottom && !IsEmpty && (!ShowsLast || Tail.Top <= -ViewHeight);

    /// <summary>True if there is space below the last message.</summary>
    public bool ViewFreeSpace() => IsEmpty || ShowsLast && Tail.Bottom - Spacing + ViewHeight > Spacing;

    public void Clear()
    {
        foreach (var item in chatContentItems)
        {
            item.Clear();
            item.GameObject.SetActive(false);
            itemPoolList.Enqueue(item);
        }
        chatContentItems.Clear();
    }

    /// <summary>Fills the view from its lower edge upwards. If there are too few messages, they are aligned to the top.</summary>
    /// <param name="layoutDir">Downward only clears the list.</param>
    /// <param name="fromIndex">The index of the lowest message; -1 for the last.</param>
    public void InitializeList(int layoutDir, int fromIndex = -1)
    {
        Clear();
        var lowest = fromIndex == -1 ? m_DataEndIndex : fromIndex;
        if ((LayoutDirection)layoutDir != LayoutDirection.Upward || DataCount <= 0 || lowest < m_DataStartIndex) return;
        if (InitializeItem(lowest, LayoutDirection.Upward, new Vector2(0, -ViewHeight)) is null) return;
        FillTop();
        if (ShowsFirst && Head.Top < 0) AlineItem(Head, LayoutDirection.Downward);
    }

    /// <summary>Updates the layout after the view was resized.</summary>
    public void ResetSize()
    {
        if (!IsEmpty) InitializeList((int)LayoutDirection.Upward, Tail.ContenIndex);
    }

    /// <summary>Called for new messages. Scrolls to them unless the player has scrolled away.</summary>
    /// <param name="force">If true, always scrolls to them.</param>
    public void ExpandEndIndex(int endIndex, bool force = false)
    {
        if (endIndex < m_DataEndIndex)
        {
            Log.Error($"Expand Error Old EndIndex  Is {m_DataEndIndex} ,New EndIndex Is {endIndex}");
            return;
        }
        var (free, locked) = (ViewFreeSpace(), IsLock());
        m_DataEndIndex = endIndex;
        if (m_Dragging)
        {
            _appendOnRelease |= free;
            if (!free) m_AutoMoveToBottom = force;
        }
        else if (force || !locked)
        {
            if (free) AppendNew();
            m_AutoMoveToBottom = true;
        }
    }

    /// <summary>Called when an item's height has changed: moves the items below it.</summary>
    /// <param name="scrollBotton">If true, scrolls to the end of the list if the item is one of the last two.</param>
    public void ResizeIndex(RectTransform rect, bool scrollBotton)
    {
        var index = chatContentItems.FindIndex(item => item.rect == rect);
        if (index < 0) return;
        for (var i = index + 1; i < chatContentItems.Count; i++)
            chatContentItems[i].SetPosition(Below(chatContentItems[i - 1]));
        if (scrollBotton && index >= chatContentItems.Count - 2) m_AutoMoveToBottom = true;
    }

    /// <summary>Adds an item above a point as the new first one, or below it as the new last one. Null without a template.</summary>
    public ChatContentItem? InitializeItem(int index, LayoutDirection layoutDir, Vector2 basePosition)
    {
        if (TakeItem() is not { } item) return null;
        item.ContenIndex = index;
        var upward = layoutDir == LayoutDirection.Upward;
        item.SetPosition(upward ? basePosition + Vector2.Up * item.ItemHeigh : basePosition);
        chatContentItems.Insert(upward ? 0 : chatContentItems.Count, item);
        return item;
    }

    public void OnBottomCall()
    {
        if (lastFramIsBottom) return;
        lastFramIsBottom = true;
        onBottomCallback?.Tell();
    }

    /// <summary>Stacks the items from this index on, starting at the view's upper edge.</summary>
    public void AlineItem(int dataIndex, LayoutDirection dir) => AlineItem(chatContentItems.Find(item => item.ContenIndex == dataIndex), dir);

    public void AlineItem(ChatContentItem? first, LayoutDirection dir)
    {
        var point = Vector2.Zero;
        foreach (var item in chatContentItems.SkipWhile(item => item != first))
        {
            item.SetPosition(point);
            point = Beside(item.Bottom, dir);
        }
    }

    /// <summary>Moves a point by the gap between two items.</summary>
    public void GetNextItemBasePosition(ref Vector2 pos, LayoutDirection dir) => pos.y += dir == LayoutDirection.Upward ? Spacing : -Spacing;

    private Vector2 Above(ChatContentItem item) => Beside(item.Top, LayoutDirection.Upward);
    private Vector2 Below(ChatContentItem item) => Beside(item.Bottom, LayoutDirection.Downward);

    private Vector2 Beside(float edge, LayoutDirection dir)
    {
        var point = new Vector2(0, edge);
        GetNextItemBasePosition(ref point, dir);
        return point;
    }

    private ChatContentItem? TakeItem()
    {
        if (!itemPoolList.TryDequeue(out var item))
        {
            if (childPrefab == null) return null;
            item = ChatContentItem.CreateItemInstance(childPrefab);
            item.SetLoadFunction(loadItemFunction);
            item.SetClearFunction(clearItemFunction);
            item.Transform.SetParent(content, false);
            item.Transform.LocalScale = Vector3.One;
        }
        item.GameObject.SetActive(true);
        return item;
    }

    private void AppendNew()
    {
        var first = Math.Max(1, m_DataStartIndex);
        if (IsEmpty && first <= m_DataEndIndex) InitializeItem(first, LayoutDirection.Downward, Vector2.Zero);
        if (!IsEmpty) FillBottom();
    }

    private void FillTop()
    {
        while (!ShowsFirst && Head.Top < Marging.y)
            if (InitializeItem(Head.ContenIndex - 1, LayoutDirection.Upward, Above(Head)) is null) return;
    }

    private void FillBottom()
    {
        while (!ShowsLast && Tail.Top > -ViewHeight - Marging.y)
            if (InitializeItem(Tail.ContenIndex + 1, LayoutDirection.Downward, Below(Tail)) is null) return;
    }

    private void MoveItems(float step)
    {
        foreach (var item in chatContentItems) item.SetDragPosition(new Vector2(0, step));
    }

    /// <summary>Scrolls by a step. Items that leave the view on one side are reused on the other.</summary>
    private void LayoutItem(LayoutDirection direction, float step)
    {
        if (IsEmpty) return;
        if (direction == LayoutDirection.Upward) MoveUp(step);
        else MoveDown(step);
    }

    private void MoveDown(float step)
    {
        if (ShowsFirst && Head.Top < 0)
        {
            Log.Error($"#######firstNode.Value.GetPositon():{Head.GetPositon()}  firstNode.Value.ContenIndex :{Head.ContenIndex}");
            smooth = false;
            return;
        }
        MoveItems(step);
        while (!ShowsFirst && Tail.Top < -ViewHeight - Marging.x - Spacing) MoveToFirst(Tail);
        FillTop();
        CloseGapAtTop();
    }

    private void MoveUp(float step)
    {
        MoveItems(step);
        while (!ShowsLast && Head.Bottom > Marging.x + Spacing) MoveToLast(Head);
        FillBottom();
        CloseGapAtBottom();
        if (ShowsLast && Tail.Top > -ViewHeight) OnBottomCall();
    }

    // A long step can move past an end of the list whose position was only known after the layout.
    private void CloseGapAtTop()
    {
        if (!ShowsFirst || Head.Top >= 0) return;
        MoveItems(-Head.Top);
        FillBottom();
    }

    private void CloseGapAtBottom()
    {
        var gap = Tail.Bottom + content.Rect.Height;
        if (!ShowsLast || gap <= 0 || ShowsFirst && Head.Top == 0) return;
        MoveItems(-gap);
        FillTop();
        CloseGapAtTop();
    }

    private void MoveToFirst(ChatContentItem item)
    {
        var (index, foot) = (Head.ContenIndex - 1, Above(Head));
        chatContentItems.Remove(item);
        chatContentItems.Insert(0, item);
        item.ContenIndex = index;
        // The position depends on the height, which a script may only set correctly after it has filled in the new text.
        if (!item.HasFailed) item.RefreshImmediate();
        item.SetPosition(foot + Vector2.Up * item.ItemHeigh);
    }

    private void MoveToLast(ChatContentItem item)
    {
        var (index, place) = (Tail.ContenIndex + 1, Below(Tail));
        chatContentItems.Remove(item);
        chatContentItems.Add(item);
        item.SetPosition(place);
        item.ContenIndex = index;
    }
}
