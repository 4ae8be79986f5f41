/*
 * Shows a long row or column of dungeons with a limited number of cells. The first frame counts
 * the dungeons, sizes the content and subscribes to the scroll rectangle. When scrolling changes
 * the first visible index, cells outside the window go to a queue, and indices without a cell get
 * one from that queue or a new one. Subclasses supply the count and the type of cell, and may
 * change the positions.
 */
namespace Mirad;

/// <summary>A virtualised list of dungeons. Functions of the script table FBProg fill the cells.</summary>
public abstract class DungeonList : Behaviour
{
    public enum Arrangement { Horizontal = 0, Vertical = 1 }

    public Arrangement _movement;
    public int cellPadiding, cellWidth, cellHeight;

    /// <summary>The maximum number of cells at a time.</summary>
    public int viewCount;
    public GameObject? itemPrefab;
    public RectTransform? _content;

    private readonly List<DungeonCell> _itemList = [];
    private readonly Queue<DungeonCell> _unUsedQueue = [];
    /// <summary>
    /// Null until the first update, so that even index 0 counts as a change and the list gets
    /// filled.
    /// </summary>
    private int? _index;
    private int _dataCount;

    [NotData]
    public int DataCount
    {
        get => _dataCount;
        set
        {
            _dataCount = value;
            UpdateTotalWidth();
        }
    }

    private bool IsVertical => _movement == Arrangement.Vertical;

    /// <summary>
    /// The distance between the starts of neighbouring cells, such as 130 + 9 = 139 for a vertical
    /// list.
    /// </summary>
    private int Pitch => cellPadiding + (IsVertical ? cellHeight : cellWidth);

    public static GameObject? AddChild(Transform? parent, GameObject? template) => LoopScrollerByLua.AddChild(parent, template);

    /// <summary>The first visible cell.</summary>
    public int GetPosIndex() =>
        _content == null ? 0 : (int)MathF.Floor((IsVertical ? _content.AnchoredPosition.y : -_content.AnchoredPosition.x) / Pitch);

    public virtual Vector3 GetPosition(int i) => IsVertical ? new(0, -i * Pitch, 0) : new(i * Pitch, 0, 0);

    public void UpdateTotalWidth()
    {
        if (_content == null) return;
        // The last cell has no gap after it: 3 cells of 266 with gaps of 10 take 3 * 276 - 10 =
        // 818.
        var length = _dataCount * Pitch - cellPadiding;
        _content.SizeDelta = IsVertical ? _content.SizeDelta with { y = length } : _content.SizeDelta with { x = length };
    }

    /// <summary>Called when the list was scrolled.</summary>
    public virtual void OnValueChange(Vector2 pos)
    {
        var first = GetPosIndex();
        if (first == _index) return;
        _index = first;
        // Runs backwards, because RemoveAt shifts the elements behind the removed one.
        for (var i = _itemList.Count - 1; i >= 0; i--)
        {
            if (_itemList[i].Index >= first && _itemList[i].Index < first + viewCount) continue;
            _unUsedQueue.Enqueue(_itemList[i]);
            _itemList.RemoveAt(i);
        }
        // The window can begin before 0 or reach past the last dungeon, so each index is checked
        // against both ends.
        foreach (var index in Enumerable.Range(first, Math.Max(0, viewCount)))
            if (index >= 0 && index < _dataCount && !_itemList.Exists(cell => cell.Index == index)) CreateItem(index);
    }

    public void CreateItem(int index)
    {
        if (!_unUsedQueue.TryDequeue(out var cell))
        {
            if (AddChild(_content, itemPrefab) is not { } made) return;
            cell = CellOf(made);
        }
        _itemList.Add(cell);
        // Scroll has to be set before Index, whose setter asks the list for the position.
        cell.Scroll = this;
        cell.Index = index;
    }

    protected abstract int CountDungeons();

    protected abstract DungeonCell CellOf(GameObject made);

    protected override void OnFirstFrame()
    {
        DataCount = CountDungeons();
        _content.OrNull()?.GetInParent<ScrollRect>()?.Changed.Add(OnValueChange);
        OnValueChange(Vector2.Zero);
    }
}
