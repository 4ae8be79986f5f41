/*
 * Places children in a grid whose cell counts come from a fixed column or row number, or else from
 * the room available. Measure reports the size the grid wants and Arrange positions each child,
 * both through Cells and Length. Without fixed counts, the result depends on the rectangle's
 * current size, so that must be set before Arrange runs.
 */
namespace Mirad.Engine;

/// <summary>Arranges its children in cells of equal size.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    private Vector2 _cellSize = new(100, 100);
    private Vector2 _spacing;
    private bool _downFirst;
    private int _columns;
    private int _rows;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => Set(ref _cellSize, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Set(ref _spacing, value);
    }

    /// <summary>Fills columns first instead of rows.</summary>
    public bool DownFirst
    {
        get => _downFirst;
        set => Set(ref _downFirst, value);
    }

    /// <summary>0 means as many as fit.</summary>
    public int Columns
    {
        get => _columns;
        set => Set(ref _columns, value);
    }

    /// <summary>0 means as many as needed.</summary>
    public int Rows
    {
        get => _rows;
        set => Set(ref _rows, value);
    }

    protected override float Measure(Axis axis)
    {
        // Only the width is measured as free; the height follows from the columns that fit the
        // current width, unless the grid fills downwards.
        var (columns, rows) = Cells(axis == Axis.Horizontal);
        var count = axis == Axis.Horizontal ? columns : rows;
        return Around(axis) + Length(axis, count);
    }

    protected override void Arrange(Axis axis)
    {
        var (columns, rows) = Cells(false);
        var start = StartOf(axis, Length(axis, axis == Axis.Horizontal ? columns : rows));
        var step = _cellSize[(int)axis] + _spacing[(int)axis];
        for (var i = 0; i < Children.Count; i++)
        {
            // With 3 columns, child 4 lands in column 1, row 1, counted from 0.
            var (column, row) = _downFirst ? (i / rows, i % rows) : (i % columns, i / columns);
            Put(Children[i], axis, start + step * (axis == Axis.Horizontal ? column : row), _cellSize[(int)axis]);
        }
    }

    private float Length(Axis axis, int count) => count * _cellSize[(int)axis] + Math.Max(0, count - 1) * _spacing[(int)axis];

    /// <summary>The number of columns and rows. If its width is free, the grid is about square.</summary>
    private (int Columns, int Rows) Cells(bool free)
    {
        // At least 1, so no divisor below is zero; an empty grid measures as one cell.
        var count = Math.Max(1, Children.Count);
        // Columns wins if both counts are set.
        if (_columns > 0) return (Math.Min(_columns, count), DivideRoundingUp(count, _columns));
        if (_rows > 0) return (DivideRoundingUp(count, _rows), Math.Min(_rows, count));
        var axis = _downFirst ? Axis.Vertical : Axis.Horizontal;
        var room = RectTransform.Rect.Size[(int)axis] - Around(axis) + _spacing[(int)axis];
        // One spacing was added to the room because n cells have n - 1 gaps: 320 wide with cells
        // of 100 and spacing 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a cell
        // that just fits.
        var fit = free ? (int)MathF.Ceiling(MathF.Sqrt(count)) : (int)((room + 0.01f) / (_cellSize[(int)axis] + _spacing[(int)axis]));
        fit = Math.Clamp(fit, 1, count);
        return _downFirst ? (DivideRoundingUp(count, fit), fit) : (fit, DivideRoundingUp(count, fit));
    }

    private static int DivideRoundingUp(int count, int each) => (count + each - 1) / each;
}
