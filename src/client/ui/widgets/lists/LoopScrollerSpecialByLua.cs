namespace Mirad;

/// <summary>
/// A virtualised list with groups of rows, which are separated by a wider gap and a separator. It grows upwards from the origin
/// of its content, and has only a few slots, which a script fills. Slots and entries count from 1, rows from 0.
/// </summary>
public sealed class LoopScrollerSpecialByLua : Behaviour
{
    /// <summary>A selected entry is scrolled to the fourth visible row; at the end of the list, six rows are visible.</summary>
    private const int PlaceOfChoice = 4, RowsAtEnd = 6;

    private readonly List<Transform> m_listItem = [];
    private readonly List<int> m_listItemDataIndex = [];
    private ScrollRect? m_scrollRect;
    private Transform? m_separator, m_separator2, m_arrow;
    private LuaTable? m_dataList;
    private int m_lastSelectDataIndex;

    /// <summary>The content's position at the last refresh, and its number of groups.</summary>
    private float m_contentMoveY;
    private int m_specialCount;

    private int? m_currBottomIndex;

    [NotData] public UIScene? ins__ { get; set; }

    /// <summary>The path of the scroll view in the panel. Its content has "Item1" and "Img_Separator"; "Img_Arrow" is its sibling.</summary>
    public string m_insPath { get; set; } = "";

    public RectTransform? m_content { get; set; }
    public int m_dataCount { get; set; }
    public int m_showCount { get; set => field = Math.Min(value, ListScript.MostRows); }
    public float m_cellHeight { get; set; }

    /// <summary>The gap within a group, and the gap between two groups.</summary>
    public float m_cellSpacingYNormal { get; set; }
    public float m_cellSpacingYSpecial { get; set; }

    /// <summary>The number of rows in a group.</summary>
    public int m_specialInterval { get; set => field = Math.Min(value, ListScript.MostRows); }

    /// <summary>The distance from a group's last row to its separator.</summary>
    public float m_separatorMoveY { get; set; }

    /// <summary>Called with a slot and its entry.</summary>
    [NotData] public LuaFunction? m_setItemData { get; set; }

    /// <summary>Called after the slots were created.</summary>
    [NotData] public LuaFunction? m_initItem { get; set; }

    private int GroupRows => Math.Max(1, m_specialInterval);
    private float Pitch => m_cellHeight + m_cellSpacingYNormal;
    private float ExtraGap => m_cellSpacingYSpecial - m_cellSpacingYNormal;

    public void Init()
    {
        m_scrollRect = LuaCallCS.GetScrollView(ins__, m_insPath);
        m_content = m_scrollRect.OrNull()?.Content;
        if (m_scrollRect == null || m_content == null) return;
        m_arrow = LuaCallCS.GetChild(m_scrollRect.Transform.Parent, "Img_Arrow", false);
        m_showCount = Math.Max(m_listItem.Count, Math.Max(1, GroupsOf(m_showCount)) * GroupRows);
        m_separator = LuaCallCS.GetChild(m_content, "Img_Separator");
        MakeSlots();
        m_scrollRect.Changed.Remove(OnValueChanged);
        m_scrollRect.Changed.Add(OnValueChanged);
        m_initItem?.Tell();
    }

    /// <param name="refresh">If true, fills the slots even if the list has moved by less than a row.</param>
    public void RefreshScroll(LuaTable? dataList, int dataCount, bool refresh = true)
    {
        if (m_scrollRect == null || m_content == null || dataList is null) return;
        if (m_listItemDataIndex.Count != m_listItem.Count)
            throw new InvalidOperationException($"The list at \"{m_insPath}\" was reset: call Init first.");
        m_contentMoveY = m_content.AnchoredPosition.y;
        var row = Math.Max(0, GetIndex() - 1);
        if (!refresh && row == m_currBottomIndex) return;
        (m_currBottomIndex, m_dataList, m_dataCount, m_specialCount) = (row, dataList, dataCount, GroupsOf(dataCount));
        m_content.SizeDelta = new Vector2(0, dataCount * Pitch + (m_specialCount - 1) * ExtraGap - m_cellSpacingYNormal);
        LuaCallCS.SetActive(m_arrow, row > 0);
        // One row before the view is kept too.
        var first = Math.Max(1, row);
        for (var slot = 1; slot <= m_listItem.Count; slot++) Fill(slot, first + slot - 1);
        PlaceSeparators(first);
    }

    public void MoveToSelect(int dataIndex)
    {
        if (m_content == null) return;
        var y = dataIndex <= PlaceOfChoice ? 0
            : dataIndex > m_dataCount - RowsAtEnd / 2 ? m_cellSpacingYNormal + GetContentPosY(Math.Max(0, m_dataCount - RowsAtEnd))
            : GetContentPosY(dataIndex - PlaceOfChoice);
        m_content.AnchoredPosition = new Vector2(0, y);
        OnValueChanged(default);
    }

    /// <summary>Resets the data and the selection. The slots are kept for the next <see cref="Init"/>.</summary>
    public void ResetData()
    {
        (m_showCount, m_lastSelectDataIndex, m_dataList, m_contentMoveY) = (0, 0, null, 0);
        m_listItemDataIndex.Clear();
    }

    public void OnValueChanged(Vector2 position) => RefreshScroll(m_dataList, m_dataCount, false);

    public int GetListItemCount() => m_listItem.Count;

    /// <summary>The entry in a slot; 0 for none.</summary>
    public int GetListDataIndex(int index) => m_listItemDataIndex.ElementAtOrDefault(index - 1);

    public void SetListDataIndex(int index, int value)
    {
        if (HasSlot(index)) m_listItemDataIndex[index - 1] = value;
    }

    public int GetLastSelectDataIndex() => m_lastSelectDataIndex;

    public void SetLastSelectDataIndex(int index) => m_lastSelectDataIndex = index;

    public bool CompareDataIndexAndLastSelect(int index) => HasSlot(index) && GetListDataIndex(index) == m_lastSelectDataIndex;

    /// <summary>The entry at the content's origin.</summary>
    public int GetIndex()
    {
        var scrolled = -m_contentMoveY;
        return (int)((m_cellSpacingYNormal / 2 + scrolled - ExtraGap * GetSpecialIntervalCountByPosY((int)scrolled)) / Pitch) + 1;
    }

    /// <summary>The number of full groups within a length.</summary>
    public int GetSpecialIntervalCountByPosY(int posY) => posY / Math.Max(1, (int)(GroupRows * Pitch + ExtraGap));

    /// <summary>The content's position at which a row is at the origin.</summary>
    public float GetContentPosY(int index) => -(index * Pitch + index / GroupRows * ExtraGap);

    private bool HasSlot(int slot) => slot >= 1 && slot <= m_listItemDataIndex.Count;

    private int GroupsOf(int rows) => (Math.Max(0, rows) + GroupRows - 1) / GroupRows;

    private void MakeSlots()
    {
        var model = LuaCallCS.GetChild(m_content, "Item1") ?? throw new InvalidOperationException($"The list at \"{m_insPath}\" has no \"Item1\".");
        for (var row = m_listItem.Count; row < m_showCount; row++)
        {
            m_listItem.Add(row == 0 ? model : LuaCallCS.Clone(model, $"Item{row + 1}", m_content)!);
            m_listItem[row].LocalPosition = Vector3.Down * GetContentPosY(row);
        }
        m_listItemDataIndex.Clear();
        m_listItemDataIndex.AddRange(new int[m_listItem.Count]);
    }

    private void Fill(int slot, int entry)
    {
        var item = m_listItem[slot - 1];
        item.GameObject.SetActive(entry <= m_dataCount);
        if (entry > m_dataCount) return;
        item.LocalPosition = Vector3.Down * GetContentPosY(entry - 1);
        if (GetListDataIndex(slot) != entry) EventSystem.ForgetClicks(item);
        SetListDataIndex(slot, entry);
        if (m_setItemData?.Tell(slot, entry) == false) item.GameObject.SetActive(false);
    }

    /// <summary>Positions the separators. Two are enough for the visible gaps.</summary>
    private void PlaceSeparators(int firstEntry)
    {
        if (m_separator == null) return;
        var end = GroupsOf(firstEntry) * GroupRows;
        PlaceSeparator(m_separator, end);
        if (m_separator2 == null && end + GroupRows < m_dataCount)
        {
            m_separator2 = LuaCallCS.Clone(m_separator, "Separator2", m_content)!;
            m_separator2.LocalRotation = m_separator.LocalRotation;
        }
        PlaceSeparator(m_separator2, end + GroupRows);
    }

    /// <param name="entry">The last entry of a group. There is no gap after the last group.</param>
    private void PlaceSeparator(Transform? separator, int entry)
    {
        LuaCallCS.SetActive(separator, entry < m_dataCount);
        LuaCallCS.SetPosition(separator, 0, m_separatorMoveY - GetContentPosY(entry - 1), 0);
    }
}
