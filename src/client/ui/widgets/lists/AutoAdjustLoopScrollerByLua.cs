namespace Mirad;

/// <summary>
/// Pages side by side, of which a swipe turns one at a time. Only a few exist, which a script fills for the pages around
/// the present one. Pages and slots count from 0 here and from 1 for scripts.
/// </summary>
public sealed class AutoAdjustLoopScrollerByLua : Behaviour, IBeginDrag, IDrag, IEndDrag
{
    public enum Arrangement { Horizontal = 0, Vertical = 1 }

    /// <summary>The page before, the present one and the next.</summary>
    internal const int FewestSlots = 3;

    private const int NoPage = -1;

    public Arrangement m_movement;
    public RectTransform? m_content;
    public GameObject? m_itemPrefab;

    /// <summary>Pixels that a swipe must exceed to turn a page.</summary>
    public int m_sensitivity;
    public int m_dataCount, m_showCount, m_cellPadiding, m_defaultIndex;

    /// <summary>Seconds that a page takes to slide into its place.</summary>
    public float m_duration;

    /// <summary>Returns a table with Init(slot, rectangle), Index(slot, page) and TweenFinish(slot, page).</summary>
    [NotData] public LuaFunction? m_initFunction;

    private readonly List<RectTransform> m_listItem = [];
    private LuaFunction? m_initItemFunc, m_indexFunc, m_tweenFinishFunc;

    /// <summary>The page in each slot.</summary>
    private int[] m_indexRecord = [];

    /// <summary>The slots whose page the script could not fill. They are hidden.</summary>
    private readonly HashSet<int> m_lostSlots = [];

    private float m_itemSize, m_beginPosition;
    private TweenAnchoredPosition? m_tweenPos;

    /// <summary>Where the content is to slide.</summary>
    private Vector3 m_movePosition;

    private int m_currIndex = NoPage, m_beginDragIndex;

    /// <summary>Scripts hear of no page until all slots have been filled once.</summary>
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
            ListScript.Run(m_initItemFunc, slot + 1, m_listItem[slot]);
        }
        m_itemPrefab!.SetActive(false);
    }

    /// <summary>Gives the slots the pages around the one in view, when that is another than before.</summary>
    public void RefreshScroll(int dataCount)
    {
        if (m_content == null) return;
        m_dataCount = dataCount;
        m_content.SizeDelta = GetContentSize();
        if (GetCurrIndex() == m_currIndex) return;
        m_currIndex = GetCurrIndex();
        MoveItemPos(CheckChangeIndex([.. Enumerable.Range(Math.Max(0, m_currIndex - 1), m_indexRecord.Length)]));
    }

    /// <summary>Gives the wanted pages that no slot holds to the slots whose page is not wanted, and returns those slots.</summary>
    public List<int> CheckChangeIndex(List<int> indexList)
    {
        var freed = Enumerable.Range(0, m_indexRecord.Length).Where(slot => !indexList.Contains(m_indexRecord[slot])).ToList();
        foreach (var (slot, page) in freed.Zip(indexList.Except(m_indexRecord).ToList())) m_indexRecord[slot] = page;
        return freed;
    }

    /// <param name="changeList">The slots that have to be filled anew.</param>
    public void MoveItemPos(List<int> changeList)
    {
        for (var slot = 0; slot < m_indexRecord.Length; slot++)
            Show(slot, fill: !m_isInitItem && changeList.Contains(slot));
    }

    /// <summary>Has all slots filled anew. When the page in view no longer exists, the last one takes its place.</summary>
    public void Refresh(int dataCount)
    {
        m_dataCount = dataCount;
        if (m_indexRecord.Contains(NoPage)) return;
        var last = Math.Max(0, dataCount - 1);
        if (GetCurrIndex() > last || PageAt(m_movePosition) > last) JumpTo(last);
        for (var slot = 0; slot < m_indexRecord.Length; slot++) Show(slot, fill: true);
        m_isInitItem = false;
        TweenFinish(null);
    }

    public void TweenFinish(TweenBase? tweener)
    {
        // After springing back from an end, the scroll view would keep moving.
        Get<ScrollRect>()?.StopMovement();
        RefreshScroll(m_dataCount);
        m_tweenFinishFunc?.CallWithOO_V(GetItemIdByIndex(m_currIndex) + 1, m_currIndex + 1);
    }

    /// <summary>The pages were moved, perhaps past the ones that exist.</summary>
    public void OnValueChange(Vector2 position) => RefreshScroll(m_dataCount);

    public void SetInitPage()
    {
        JumpTo(m_defaultIndex);
        Refresh(m_dataCount);
    }

    /// <param name="toRight">The pages move to the right, which shows the one before.</param>
    public void TurnPage(bool toRight) => SlideTo(m_currIndex + (toRight ? -1 : 1));

    public int GetCurrIndex() => PageAt(Content.AnchoredPosition);

    public Vector2 GetItemPosition(int index) => With(Vector2.Zero, index * Pitch);

    public Vector2 GetContentPosition(int index) => With(Content.AnchoredPosition, -index * Pitch);

    public Vector2 GetContentSize() => With(Content.SizeDelta, m_dataCount * Pitch - m_cellPadiding);

    /// <summary>The slot that holds a page; 0 when none does.</summary>
    public int GetItemIdByIndex(int index) => Math.Max(0, Array.IndexOf(m_indexRecord, index));

    public void OnBeginDrag(PointerEvent eventData)
    {
        (m_beginDragIndex, m_beginPosition) = (GetCurrIndex(), eventData.Position[Along]);
        // Stops a page that is still sliding, since it would work against the drag.
        LuaCallCS.SetEnabled(m_tweenPos, false);
        RefreshScroll(m_dataCount);
    }

    // A scroll view on the same object lets the pages follow the finger.
    public void OnDrag(PointerEvent eventData) { }

    public void OnEndDrag(PointerEvent eventData)
    {
        Get<ScrollRect>()?.StopMovement();
        AutoAdjust(eventData.Position[Along]);
    }

    /// <summary>Turns the page or slides it back, by where on the screen the finger was lifted.</summary>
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
        if (!fill || ListScript.Run(m_indexFunc, slot + 1, page + 1)) return;
        m_lostSlots.Add(slot);
        m_listItem[slot].GameObject.SetActive(false);
    }

    private Vector2 With(Vector2 vector, float along)
    {
        vector[Along] = along;
        return vector;
    }
}
