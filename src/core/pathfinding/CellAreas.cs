namespace Mirad;

/// <summary>
/// The connected areas of free cells, updated when the grid changes. They tell without a search that there is no path, which characters
/// check in every frame.
/// </summary>
internal sealed class CellAreas(PathGirdData cells, bool checkDynamic)
{
    public const int Blocked = 0;

    private readonly int[] _areas = new int[cells.numberOfColumns * cells.numberOfRows];
    private readonly Stack<int> _open = new();
    private int _changes = -1;

    /// <summary>The area id of a cell.</summary>
    public int Of(int cell)
    {
        if (_changes != (checkDynamic ? cells.Changes : 0)) Number();
        return _areas[cell];
    }

    private void Number()
    {
        _changes = checkDynamic ? cells.Changes : 0;
        Array.Clear(_areas);
        var areas = 0;
        for (var cell = 0; cell < _areas.Length; cell++)
        {
            if (!IsNew(cell)) continue;
            _areas[cell] = ++areas;
            _open.Push(cell);
            while (_open.TryPop(out var next))
            {
                var column = next % cells.numberOfColumns;
                if (column > 0) Add(next - 1);
                if (column < cells.numberOfColumns - 1) Add(next + 1);
                Add(next - cells.numberOfColumns);
                Add(next + cells.numberOfColumns);
            }
        }

        bool IsNew(int cell) => (uint)cell < (uint)_areas.Length && _areas[cell] == Blocked
            && !cells.IsObstacle(cell % cells.numberOfColumns, cell / cells.numberOfColumns, checkDynamic);

        void Add(int cell)
        {
            if (!IsNew(cell)) return;
            _areas[cell] = areas;
            _open.Push(cell);
        }
    }
}
