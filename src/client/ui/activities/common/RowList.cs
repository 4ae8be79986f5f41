namespace Mirad;

/// <summary>Copies of a hidden template, in the order in which they were added.</summary>
internal sealed class RowList
{
    private readonly Transform _template;
    private readonly RectTransform _content;
    private readonly List<Transform> _rows = [];

    /// <param name="content">The parent of the rows; defaults to the template's own parent.</param>
    public RowList(Transform template, Transform? content = null)
    {
        _template = template;
        _content = (RectTransform)(content != null ? content : template.Parent!);
        template.Show(false);
    }

    public int Count => _rows.Count;

    public Transform this[int index] => _rows[index];

    /// <param name="look">Another template for this row.</param>
    public Transform Add(Transform? look = null)
    {
        var row = EngineObject.Clone((look != null ? look : _template).GameObject, _content).Transform;
        row.LocalScale = Vector3.One;
        row.Show(true);
        _rows.Add(row);
        return row;
    }

    public void Remove(Transform row)
    {
        if (_rows.Remove(row)) EngineObject.DestroyNow(row.GameObject);
    }

    public void Clear()
    {
        for (var i = _rows.Count - 1; i >= 0; i--) Remove(_rows[i]);
    }

    /// <summary>Resizes a vertical list to its rows, at least to the height of its view.</summary>
    public void Fit()
    {
        var (lines, step) = (_rows.Count, ((RectTransform)_template).Rect.Height);
        if (_content.Get<GridLayoutGroup>() is { } grid)
        {
            var columns = Math.Max(grid.Columns, 1);
            (lines, step) = ((lines + columns - 1) / columns, grid.CellSize.y + grid.Spacing.y);
        }
        else if (_content.Get<RowLayoutGroup>() is { } rows) step += rows.Spacing;
        _content.SizeDelta = new Vector2(_content.SizeDelta.x, Math.Max(lines * step, View.Rect.Height));
    }

    /// <summary>The same, and scrolls to the first row.</summary>
    public void FitAndRewind()
    {
        Fit();
        _content.SetY((_content.Pivot.y - 1) * _content.SizeDelta.y);
    }

    /// <summary>The same for a single row of cells that scrolls horizontally.</summary>
    public void FitSideways()
    {
        if (_content.Get<GridLayoutGroup>() is not { } grid) return;
        _content.SetWidth(Math.Max(_rows.Count * (grid.CellSize.x + grid.Spacing.x) - grid.Spacing.x, View.Rect.Width));
        _content.SetX(_content.Pivot.x * _content.SizeDelta.x);
    }

    private RectTransform View => (RectTransform)_content.Parent!;
}
