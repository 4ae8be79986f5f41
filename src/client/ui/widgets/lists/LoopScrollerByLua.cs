namespace Mirad;

/// <summary>
/// A virtualised list in which only the visible rows exist. Scripts create and fill the rows; a row that leaves the view is
/// reused for an index that enters it. Indices count from 0.
/// </summary>
public sealed class LoopScrollerByLua : Behaviour, IEndDrag
{
    public enum Arrangement { Horizontal, Vertical, Grid }

    /// <summary>The position of unused rows: moving them is cheaper than disabling them.</summary>
    internal static readonly Vector2 OffScreen = new(2000, 2000);

    private readonly List<LoopScrollerIndexByLua> _itemList = [];
    private readonly List<LoopScrollerIndexByLua> _unUsed = [];
    private int _index = -1;
    private int _dataCount;
    private int _openCount;

    public Arrangement _movement = Arrangement.Horizontal;
    public int cellPadiding = 5, gridHPading = 5;
    public int cellWidth = 266, cellHeight = 510;
    public int viewCount = 6;
    public int colCount = 5;
    public GameObject? itemPrefab;
    public RectTransform? _content;
    public LuaFunction? getIndexLuaTabel, endLuaTabel;
    public bool isAutoAdjust;

    public ScrollRect? scrollRect { get; set; }

    /// <summary>True if missing rows are created, a few per frame.</summary>
    [NotData]
    public bool Actived { get; set; }

    /// <summary>The maximum number of rows at a time.</summary>
    public int OpenCount { get => _openCount; set => _openCount = viewCount = Math.Min(value, ListScript.MostRows); }

    [NotData]
    public int DataCount
    {
        get => _dataCount;
        set
        {
            _dataCount = value;
            viewCount = Math.Min(value, value < viewCount ? value : _openCount);
            UpdateTotalWidth();
        }
    }

    /// <summary>The range of existing rows; the end is exclusive.</summary>
    private int First => Math.Max(0, _index);
    private int End => Math.Min(First + viewCount, _dataCount);

    /// <summary>True if every visible index has its row.</summary>
    internal bool IsFilled => _itemList.Count >= End - First;

    private RectTransform Content => _content != null ? _content : throw new InvalidOperationException($"The list {Name} has no content yet.");
    private int pitchV => cellPadiding + cellHeight;
    private int pitchH => cellPadiding + cellWidth;
    private int pitchC => gridHPading + cellWidth;

    public void Init(LuaFunction? function)
    {
        getIndexLuaTabel = function;
        Actived = true;
    }

    public void InitEndFunc(LuaFunction? endFunction, bool autoAdjust)
    {
        endLuaTabel = endFunction;
        isAutoAdjust = autoAdjust;
    }

    public void UpdateTotalWidth()
    {
        var size = Content.SizeDelta;
        var rows = (_dataCount + colCount - 1) / colCount;
        Content.SizeDelta = _movement switch
        {
            Arrangement.Horizontal => new(Length(cellWidth, cellPadiding, _dataCount), Math.Max(0, size.y)),
            Arrangement.Vertical => new(Math.Max(0, size.x), Length(cellHeight, cellPadiding, _dataCount)),
            _ => new(Length(cellWidth, gridHPading, colCount), Length(cellHeight, cellPadiding, rows)),
        };
    }

    private static int Length(int cell, int gap, int count) => Math.Max(0, cell * count + gap * (count - 1));

    /// <summary>The first visible index.</summary>
    public int GetPosIndex()
    {
        var (x, y) = (Content.AnchoredPosition.x, Content.AnchoredPosition.y);
        return _movement switch
        {
            Arrangement.Horizontal => Floor(x / -pitchH),
            // Less than half a unit past the start is rounded to the start.
            Arrangement.Vertical => Floor((y < 0 ? MathF.Floor(y + 0.5f) : y) / pitchV),
            _ => Math.Max(0, Floor(y / pitchV) * colCount),
        };
    }

    private static int Floor(float value) => (int)MathF.Floor(value);

    public Vector2 GetPosition(int i) => _movement switch
    {
        Arrangement.Horizontal => new(i * pitchH, 0),
        Arrangement.Vertical => new(0, -i * pitchV),
        _ => new(i % colCount * pitchC, -(i / colCount) * pitchV),
    };

    private bool Exists(int index) => index >= 0 && index < _dataCount;

    /// <summary>Fills all visible rows again.</summary>
    public void Refresh(bool dirty = false)
    {
        Actived = true;
        _index = GetPosIndex();
        HideAllExcept(First, End);
        for (var i = First; i < End; i++)
            if (!RefreshDataAtIndex(i, false)) CreateItem(i);
    }

    /// <summary>Called when the list was scrolled.</summary>
    public void OnValueChange(Vector2 position)
    {
        var start = GetPosIndex();
        if (start == _index) return;
        _index = start;
        HideAllExcept(First, End);
        foreach (var row in _itemList) row.PositionIndex = row.PositionIndex;
    }

    protected override void OnLateFrame()
    {
        // Their entries have not come back in this frame.
        foreach (var row in _unUsed)
            if (row != null) EventSystem.ForgetPresses(row.Transform);
        if (!Actived || IsFilled) return;
        var left = _movement == Arrangement.Grid ? colCount : 1;
        for (var i = First; i < End && left > 0; i++)
            if (Find(i) is null)
            {
                CreateItem(i);
                left--;
            }
    }

    private LoopScrollerIndexByLua? Find(int index)
    {
        foreach (var row in _itemList)
            if (row.PositionIndex == index) return row;
        return null;
    }

    public bool RefreshDataAtIndex(int index, bool bCheckOut = true)
    {
        if (bCheckOut && !Exists(index) || Find(index) is not { } row) return false;
        row.ContentIndex = index;
        return true;
    }

    private void HideAllExcept(int start, int end)
    {
        for (var i = _itemList.Count - 1; i >= 0; i--)
        {
            var row = _itemList[i];
            if (row != null && row.PositionIndex >= start && row.PositionIndex < end) continue;
            _itemList.RemoveAt(i);
            if (row == null) continue;
            row.Clear(row.PositionIndex);
            _unUsed.Add(row);
            row.MoveOffScreen();
        }
    }

    public void CreateItem(int index)
    {
        if (itemPrefab == null) return;
        var row = TakeUnused(index);
        if (row == null) row = AddChild(Content, itemPrefab)!.Add<LoopScrollerIndexByLua>();
        // The row is registered before scripts are called: if they fail, the next frame must not create another one.
        row.Scroller = this;
        row.PositionIndex = index;
        _itemList.Add(row);
        if (!row.IsBound) TryBind(row);
        if (row.IsBound) row.ContentIndex = index;
    }

    /// <summary>Preferably the row that had this entry, as the player may be tapping on it.</summary>
    private LoopScrollerIndexByLua? TakeUnused(int index)
    {
        // Scripts may have destroyed some rows.
        _unUsed.RemoveAll(static row => row == null);
        if (_unUsed.Count == 0) return null;
        var i = _unUsed.Count - 1;
        while (i > 0 && _unUsed[i].PositionIndex != index) i--;
        var row = _unUsed[i];
        _unUsed.RemoveAt(i);
        if (row.PositionIndex != index) EventSystem.ForgetClicks(row.Transform);
        return row;
    }

    private void TryBind(LoopScrollerIndexByLua row)
    {
        try
        {
            row.IsBound = Bind(row);
        }
        catch (LuaException) { }
        row.HasFailed = !row.IsBound;
    }

    // A script returns a table and the row's functions, or a table that contains them. A row without either is only shown.
    private bool Bind(LoopScrollerIndexByLua row) => getIndexLuaTabel?.Call() switch
    {
        [var table, var init, var index, var clear] =>
            row.InitWithFunction((LuaTable?)table, (LuaFunction?)init, (LuaFunction?)index, (LuaFunction?)clear),
        [var table, var init, var index] => row.InitWithFunction((LuaTable?)table, (LuaFunction?)init, (LuaFunction?)index),
        // The function is called again, because the first result was only used to find out the type of script.
        [_] => row.Init((LuaTable?)getIndexLuaTabel.CallWithV_O()),
        _ => true,
    };

    public static GameObject? AddChild(Transform? parent, GameObject? prefab)
    {
        if (prefab == null) return null;
        var copy = EngineObject.Clone(prefab);
        if (parent == null) return copy;
        copy.Transform.SetParent(parent, false);
        copy.Layer = parent.GameObject.Layer;
        copy.SetActive(true);
        return copy;
    }

    public void Clear() => HideAllExcept(0, 0);

    public void ResetPosition()
    {
        var position = Content.AnchoredPosition;
        MoveContent(_movement == Arrangement.Horizontal ? new(0, position.y) : new(position.x, 0));
    }

    public void SetPositionWithIndex(int index)
    {
        // Scripts number these rows from the end of a list with the maximum length.
        const int end = 250, margin = 65;
        var place = GetPosition(end - index);
        MoveContent(new(-place.x, -place.y + margin));
    }

    private void MoveContent(Vector2 position)
    {
        Content.AnchoredPosition = position;
        OnValueChange(default);
        if (scrollRect != null) scrollRect.StopMovement();
    }

    /// <summary>Scrolls a row to the top. The first one is 1.</summary>
    public void ScrollToIndex(int index)
    {
        // Slightly off the start, so that the scroll view notices a change.
        const float start = 0.1f;
        Content.AnchoredPosition3D = _movement switch
        {
            Arrangement.Horizontal => new(Math.Min(start, (1 - index) * pitchH), 0, 0),
            Arrangement.Vertical => new(0, Math.Max(start, (index - 1) * pitchV), 0),
            _ => new(0, Math.Max(start, (index - 1) / colCount * pitchV), 0),
        };
    }

    /// <summary>Destroys all rows. The list stays empty until it is set up again.</summary>
    public void Reset()
    {
        foreach (var row in _itemList.Concat(_unUsed))
            if (row != null) Destroy(row.GameObject);
        _itemList.Clear();
        _unUsed.Clear();
        viewCount = 0;
        itemPrefab = null;
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (scrollRect != null) scrollRect.OnEndDrag(eventData);
        if (!isAutoAdjust) return;
        var next = GetPosIndexSpecial() + 2;
        if (next == _dataCount) next--;
        endLuaTabel?.TellNumber(next == 0 ? 1 : next);
    }

    /// <summary>The first visible index; a row counts as visible until it has nearly left the view.</summary>
    public int GetPosIndexSpecial()
    {
        const float nearly = 50;
        var (x, y) = (Content.AnchoredPosition.x + nearly, Content.AnchoredPosition.y + nearly);
        return _movement switch
        {
            Arrangement.Horizontal => Floor(x / -pitchH),
            Arrangement.Vertical => Floor(y / pitchV),
            _ => Floor(y / pitchV) * colCount,
        };
    }

    protected override void OnDestroyed() => getIndexLuaTabel?.Dispose();
}
