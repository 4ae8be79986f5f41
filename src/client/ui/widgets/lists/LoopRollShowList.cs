namespace Mirad;

/// <summary>A ticker: a few rows that scroll up endlessly, while a script fills them with its entries in turn.</summary>
public sealed class LoopRollShowList : Behaviour
{
    private LuaFunction? m_indexFunc, m_clearFunc;
    private float m_height;

    /// <summary>The entry in the first row. Scripts get this value plus 1, so the first call passes 0.</summary>
    private int m_currDataIndex = -1;

    public int m_dataCount { get; set; }

    public int m_showCount { get; set => field = Math.Min(value, ListScript.MostRows); }

    public float m_space { get; set; }

    /// <summary>In units per second.</summary>
    public float m_speed { get; set; }

    public Transform? m_itemPrefab { get; set; }

    /// <summary>Returns a table with Index(entry, row) and Clear().</summary>
    [NotData] public LuaFunction? m_initFunction { get; set; }

    private RectTransform m_rtf => (RectTransform)Transform;

    private float Pitch => m_height + m_space;

    public void Init()
    {
        if (Get<GridLayoutGroup>() is { } grid) (m_height, m_space) = (grid.CellSize.y, grid.Spacing.y);
        if (ListScript.From(m_initFunction) is { } script)
            (m_indexFunc, m_clearFunc) = (script.RawGet("Index") as LuaFunction, script.RawGet("Clear") as LuaFunction);
        RefreshItem();
    }

    public void Refresh(int dataCount)
    {
        m_dataCount = dataCount;
        RefreshItem();
    }

    /// <summary>The new entries are used from the next row on.</summary>
    public void InsetData(int dataCount) => m_dataCount = dataCount;

    /// <summary>Creates the rows, for a list whose template has only one.</summary>
    public void InitItem()
    {
        for (var i = 0; i < m_showCount; i++)
            if (LuaCallCS.Clone(m_itemPrefab, $"Item{i + 1}", Transform) is RectTransform row)
                row.AnchoredPosition = GetItemPosition(i);
        LuaCallCS.SetActive(m_itemPrefab, false);
    }

    public Vector2 GetItemPosition(int index) => new(0, index * Pitch);

    public int GetTopIndex() => Pitch > 0 ? (int)Math.Max(0, m_rtf.AnchoredPosition.y / Pitch) : 0;

    protected override void OnFrame()
    {
        // Stops while a row is pressed, so that the tap opens the entry on which it began.
        if (m_dataCount <= 0 || EventSystem.IsPressed(Transform)) return;
        var y = m_rtf.AnchoredPosition.y + m_speed * Clock.Delta;
        m_rtf.AnchoredPosition = new Vector2(0, y < Pitch ? y : 0);
        if (y < Pitch) return;
        m_currDataIndex = (m_currDataIndex + 1) % m_dataCount;
        RefreshItem();
    }

    private void RefreshItem()
    {
        m_clearFunc?.Tell();
        for (var row = 0; row < m_showCount && m_dataCount > 0; row++)
            m_indexFunc?.Tell((m_currDataIndex + row) % m_dataCount + 1, row + 1);
    }
}
