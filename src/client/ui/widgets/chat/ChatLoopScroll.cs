namespace Mirad;

/// <summary>
/// The list of chat messages, which differ in height. Only those near the view exist, and scrolling moves them one by one;
/// their root moves only while the list is pulled over an end. The view's upper edge is at 0, its lower one below that.
/// </summary>
public sealed partial class ChatLoopScroll : Behaviour
{
    /// <summary>Which way the items move; later messages come into view as they move up.</summary>
    public enum LayoutDirection { Downward = 0, Upward = 1 }

    /// <summary>From the top; their indices follow each other.</summary>
    private readonly List<ChatContentItem> chatContentItems = [];
    private readonly Queue<ChatContentItem> itemPoolList = [];
    private LuaFunction? loadItemFunction, clearItemFunction, onBottomCallback;
    private bool lastFramIsBottom;

    /// <summary>The root of the items, as high as the view. The child "Content" unless set.</summary>
    public RectTransform? m_Content;

    /// <summary>The list's own rectangle unless set.</summary>
    public RectTransform? m_ViewRect;

    public Transform? childPrefab;

    /// <summary>The first and the last message. Both 0 means none.</summary>
    public int m_DataStartIndex, m_DataEndIndex;

    /// <summary>x: how far out of the view an item must be to be used again. y: how far beyond the view items are laid out.</summary>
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

    /// <summary>The function gets an item's rectangle and index. It fills the item and sets its height.</summary>
    public void SetLoadFunction(LuaFunction? luaFunction) => loadItemFunction = luaFunction;

    public void SetClearFunction(LuaFunction? luaFunction) => clearItemFunction = luaFunction;

    /// <summary>The function is called when the last message comes into view.</summary>
    public void SetOnBottomCallback(LuaFunction? luaFunction) => onBottomCallback = luaFunction;

    public void SetChildPrefab(Transform? template) => childPrefab = template;

    /// <summary>Whether the reader has scrolled away from the last message.</summary>
    public bool IsLock() => !m_AutoMoveToBottom && !IsEmpty && (!ShowsLast || Tail.Top <= -ViewHeight);

    /// <summary>Whether there is room below the last message.</summary>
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

    /// <summary>Fills the view from its lower edge up. Too few messages stand at its top.</summary>
    /// <param name="layoutDir">Downward only empties the list.</param>
    /// <param name="fromIndex">The lowest message; -1 is the last.</param>
    public void InitializeList(int layoutDir, int fromIndex = -1)
    {
        Clear();
        var lowest = fromIndex == -1 ? m_DataEndIndex : fromIndex;
        if ((LayoutDirection)layoutDir != LayoutDirection.Upward || DataCount <= 0 || lowest < m_DataStartIndex) return;
        if (InitializeItem(lowest, LayoutDirection.Upward, new Vector2(0, -ViewHeight)) is null) return;
        FillTop();
        if (ShowsFirst && Head.Top < 0) AlineItem(Head, LayoutDirection.Downward);
    }

    /// <summary>Lays the list out anew, after the view has changed its size.</summary>
    public void ResetSize()
    {
        if (!IsEmpty) InitializeList((int)LayoutDirection.Upward, Tail.ContenIndex);
    }

    /// <summary>New messages have come. The list follows them unless the reader has scrolled away.</summary>
    /// <param name="force">Follows them even so.</param>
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
            _appendsWhenLetGo |= free;
            if (!free) m_AutoMoveToBottom = force;
        }
        else if (force || !locked)
        {
            if (free) AppendNew();
            m_AutoMoveToBottom = true;
        }
    }

    /// <summary>An item has changed its height: those below it move.</summary>
    /// <param name="scrollBotton">Shows the end of the list when the item is one of the last two.</param>
    public void ResizeIndex(RectTransform rect, bool scrollBotton)
    {
        var index = chatContentItems.FindIndex(item => item.rect == rect);
        if (index < 0) return;
        for (var i = index + 1; i < chatContentItems.Count; i++)
            chatContentItems[i].SetPosition(Below(chatContentItems[i - 1]));
        if (scrollBotton && index >= chatContentItems.Count - 2) m_AutoMoveToBottom = true;
    }

    /// <summary>Adds an item that stands on a point as the new first one, or hangs from it as the new last one. Null without a template.</summary>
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
        onBottomCallback?.CallV_V();
    }

    /// <summary>Stacks the items from the one with this index on, beginning at the view's upper edge.</summary>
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

    /// <summary>Moves a point on by the gap between two items.</summary>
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

    /// <summary>Scrolls by a step. Items that leave the view on one side come back on the other.</summary>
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
        if (!item.IsLost) item.RefreshImmediate();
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
