namespace Mirad;

/// <summary>
/// A pager that is turned by swiping. Only a few slots exist, which a script fills for the pages around
/// the current one. Pages and slots count from 0 here, and from 1 in scripts.
/// </summary>
public sealed class AutoAdjustLoopScrollerByLua : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    public enum Arrangement { Horizontal = 0, Vertical = 1 }

    /// <summary>The previous, the current and the next page.</summary>
    internal const int MinSlots = 3;

    private const int NoPage = -1;

    public Arrangement m_movement;
    public RectTransform? m_content;
    public GameObject? m_itemPrefab;

    /// <summary>The minimum length of a swipe, in pixels.</summary>
    public int m_sensitivity;
    public int m_dataCount, m_showCount, m_cellPadiding, m_defaultIndex;

    /// <summary>The duration of turning a page, in seconds.</summary>
    public float m_duration;

    /// <summary>Returns a table with Init(slot, rectangle), Index(slot, page) and TweenFinish(slot, page).</summary>
    [NotData] public LuaFunction? m_initFunction;

    private readonly List<RectTransform> m_listItem = [];
    private LuaFunction? m_initItemFunc, m_indexFunc, m_tweenFinishFunc;

    /// <summary>The page in each slot.</summary>
    private int[] m_indexRecord = [];

    /// <summary>The slots whose page the script has failed to fill. They are hidden.</summary>
    private readonly HashSet<int> m_lostSlots = [];

    private float m_itemSize, m_beginPosition;
    private TweenAnchoredPosition? m_tweenPos;

    /// <summary>The target position of the content.</summary>
    private Vector3 m_movePosition;

    private int m_currIndex = NoPage, m_beginDragIndex;

    /// <summary>The page of which a script is being told.</summary>
    private int _announced = NoPage;

    /// <summary>Scripts aren't notified of pages until all slots were filled once.</summary>
    private bool m_isInitItem;

    private RectTransform Content => m_content != null ? m_content : throw new InvalidOperationException($"The list {Name} has no content.");
    private int Along => (int)(m_movement == Arrangement.Vertical ? Axis.Vertical : Axis.Horizontal);
    private float Pitch => m_itemSize + m_cellPadiding;

    public void Init()
    {
        ResetData();
        InitFunction();
        InitData();
        InitItem();
        if (Get<ScrollRect>() is not { } view) return;
        view.Changed.Remove(OnValueChange);
        view.Changed.Add(OnValueChange);
    }

    public void ResetData()
    {
        m_listItem.ForEach(LuaCallCS.DestroyObj);
        m_listItem.Clear();
        m_lostSlots.Clear();
        (m_indexRecord, m_currIndex, m_isInitItem) = ([], NoPage, true);
    }

    public void InitFunction()
    {
        if (ListScript.From(m_initFunction) is not { } script) return;
        (m_initItemFunc, m_indexFunc) = (script["Init"] as LuaFunction, script["Index"] as LuaFunction);
        m_tweenFinishFunc = script["TweenFinish"] as LuaFunction;
    }

    public void InitData()
    {
        m_indexRecord = [.. Enumerable.Repeat(NoPage, m_showCount)];
        m_itemSize = ((RectTransform)m_itemPrefab!.Transform).SizeDelta[Along];
    }

    public void InitItem()
    {
        for (var slot = 0; slot < m_showCount; slot++)
        {
            m_listItem.Add((RectTransform)LuaCallCS.Clone(m_itemPrefab, $"Item{slot + 1}", Content)!);
            m_listItem[slot].AnchoredPosition = GetItemPosition(slot);
            m_initItemFunc?.Tell(slot + 1, m_listItem[slot]);
        }
        m_itemPrefab!.SetActive(false);
    }

    /// <summary>Assigns the pages around the visible one to the slots, if the visible one has changed.</summary>
    public void RefreshScroll(int dataCount)
    {
        if (m_content == null) return;
        m_dataCount = dataCount;
        m_content.SizeDelta = GetContentSize();
        if (GetCurrIndex() == m_currIndex) return;
        m_currIndex = GetCurrIndex();
        MoveItemPos(CheckChangeIndex([.. Enumerable.Range(Math.Max(0, m_currIndex - 1), m_indexRecord.Length)]));
    }

    /// <summary>Assigns the needed pages without a slot to the slots that are no longer needed, and returns these slots.</summary>
    public List<int> CheckChangeIndex(List<int> indexList)
    {
        var freed = Enumerable.Range(0, m_indexRecord.Length).Where(slot => !indexList.Contains(m_indexRecord[slot])).ToList();
        foreach (var (slot, page) in freed.Zip(indexList.Except(m_indexRecord).ToList())) m_indexRecord[slot] = page;
        return freed;
    }

    /// <param name="changeList">The slots that have to be filled again.</param>
    public void MoveItemPos(List<int> changeList)
    {
        for (var slot = 0; slot < m_indexRecord.Length; slot++)
            Show(slot, fill: !m_isInitItem && changeList.Contains(slot));
    }

    /// <summary>Fills all slots again. If the visible page no longer exists, the last one is shown, unless there are none.</summary>
    public void Refresh(int dataCount)
    {
        var wasEmpty = m_dataCount == 0;
        m_dataCount = dataCount;
        if (m_indexRecord.Contains(NoPage)) return;
        // A scroll view moves an empty content to its start.
        if (wasEmpty) JumpTo(PageAt(m_movePosition));
        var last = Math.Max(0, dataCount - 1);
        if (dataCount > 0 && (GetCurrIndex() > last || PageAt(m_movePosition) > last)) JumpTo(last);
        for (var slot = 0; slot < m_indexRecord.Length; slot++) Show(slot, fill: true);
        m_isInitItem = false;
        TweenFinish(null);
    }

    public void TweenFinish(TweenBase? tweener)
    {
        // After springing back from an end, the scroll view would keep moving.
        Get<ScrollRect>()?.StopMovement();
        RefreshScroll(m_dataCount);
        // The script may refresh the pages, which ends here again.
        if (_announced == m_currIndex) return;
        var before = _announced;
        _announced = m_currIndex;
        m_tweenFinishFunc?.Tell(GetItemIdByIndex(m_currIndex) + 1, m_currIndex + 1);
        _announced = before;
    }

    /// <summary>Called when the pages were moved, possibly past the existing ones.</summary>
    public void OnValueChange(Vector2 position) => RefreshScroll(m_dataCount);

    public void SetInitPage()
    {
        JumpTo(m_defaultIndex);
        Refresh(m_dataCount);
    }

    /// <param name="toRight">True to move the pages to the right, which shows the previous one.</param>
    public void TurnPage(bool toRight) => SlideTo(m_currIndex + (toRight ? -1 : 1));

    public int GetCurrIndex() => PageAt(Content.AnchoredPosition);

    public Vector2 GetItemPosition(int index) => With(Vector2.Zero, index * Pitch);

    public Vector2 GetContentPosition(int index) => With(Content.AnchoredPosition, -index * Pitch);

    public Vector2 GetContentSize() => With(Content.SizeDelta, m_dataCount * Pitch - m_cellPadiding);

    /// <summary>The slot of a page; 0 if there is none.</summary>
    public int GetItemIdByIndex(int index) => Math.Max(0, Array.IndexOf(m_indexRecord, index));

    public void OnBeginDrag(PointerEvent eventData)
    {
        (m_beginDragIndex, m_beginPosition) = (GetCurrIndex(), eventData.Position[Along]);
        // Stops a running animation, because it would work against the drag.
        LuaCallCS.SetEnabled(m_tweenPos, false);
        RefreshScroll(m_dataCount);
    }

    // A scroll view on the same object moves the pages with the finger.
    public void OnDrag(PointerEvent eventData) { }

    public void OnEndDrag(PointerEvent eventData)
    {
        Get<ScrollRect>()?.StopMovement();
        AutoAdjust(eventData.Position[Along]);
    }

    /// <summary>Turns the page or moves it back, depending on where the finger was lifted.</summary>
    public void AutoAdjust(float position)
    {
        var way = position - m_beginPosition;
        SlideTo(m_beginDragIndex - (MathF.Abs(way) > m_sensitivity ? MathF.Sign(way) : 0));
    }

    public void MoveToPosition()
    {
        m_tweenPos = TweenAnchoredPosition.Begin(Content.GameObject, m_duration, m_movePosition);
        m_tweenPos.onFinish = TweenFinish;
        if (!m_tweenPos.Enabled) TweenFinish(m_tweenPos);
    }

    private int PageAt(Vector2 position) => Pitch <= 0 ? 0 : (int)((MathF.Abs(position[Along]) + m_cellPadiding) / Pitch + 0.5f);

    private void JumpTo(int page)
    {
        m_movePosition = GetContentPosition(page);
        m_tweenPos = TweenAnchoredPosition.Begin(Content.GameObject, 0, m_movePosition);
    }

    private void SlideTo(int page)
    {
        m_movePosition = GetContentPosition(Math.Clamp(page, 0, Math.Max(0, m_dataCount - 1)));
        MoveToPosition();
    }

    private void Show(int slot, bool fill)
    {
        var page = m_indexRecord[slot];
        if (fill) m_lostSlots.Remove(slot);
        m_listItem[slot].GameObject.SetActive(page < m_dataCount && !m_lostSlots.Contains(slot));
        if (page >= m_dataCount) return;
        m_listItem[slot].AnchoredPosition = GetItemPosition(page);
        if (!fill || m_indexFunc?.Tell(slot + 1, page + 1) != false) return;
        m_lostSlots.Add(slot);
        m_listItem[slot].GameObject.SetActive(false);
    }

    private Vector2 With(Vector2 vector, float along)
    {
        vector[Along] = along;
        return vector;
    }
}
