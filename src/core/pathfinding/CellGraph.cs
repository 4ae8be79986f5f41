using Mirad;
using Mirad.Maths;
using Trevan;

namespace ZuzOzidi;

/// <summary>The cells of a map as a graph for one way at a time. Each is joined with the eight around it, but never past the corner of a blocked one.</summary>
internal sealed class CellGraph : Grid, IPlanningWorld
{
    // With the very distance as the estimate a search follows all ways of equal length at once. A way may get this much longer instead.
    private const float Haste = 1.05f;

    private static readonly float s_diagonal = MathF.Sqrt(2);

    private readonly PathGirdData _cells;
    private Vector2 _start, _end;
    private float _longest;
    private bool _checkDynamic;

    public CellGraph(PathGirdData cells)
    {
        _cells = cells;
        Setup(cells.position, cells.numberOfRows, cells.numberOfColumns, cells.cellSize);
    }

    /// <summary>Leaves out all cells over which the way would be longer than this.</summary>
    public void Confine(Vector2 start, Vector2 end, float longest, bool checkDynamic) =>
        (_start, _end, _longest, _checkDynamic) = (start, end, longest, checkDynamic);

    public int GetMaxNeighborNumber() => 8;

    public int GetNumNodes() => NumberOfCells;

    public int GetNeighbors(int index, ref int[] neighbors)
    {
        int column = GetColumn(index), row = GetRow(index), count = 0;
        for (var y = -1; y <= 1; y++)
            for (var x = -1; x <= 1; x++)
                if ((x, y) != (0, 0) && IsFree(column + x, row) && IsFree(column, row + y) && IsFree(column + x, row + y))
                    neighbors[count++] = index + x + y * m_numberOfColumns;
        return count;

        // Its own cell may be blocked: a character that stands in an obstacle has to get out of it.
        bool IsFree(int c, int r) => (c, r) == (column, row) || !_cells._IsBlock(c, r, _checkDynamic);
    }

    public float GetGCost(int startIndex, int destIndex)
    {
        int columns = Math.Abs(GetColumn(startIndex) - GetColumn(destIndex)), rows = Math.Abs(GetRow(startIndex) - GetRow(destIndex));
        return Math.Abs(columns - rows) + s_diagonal * Math.Min(columns, rows);
    }

    public float GetHCost(int startIndex, int goalIndex) => Haste * AStarPlanner.StepWeight * GetGCost(startIndex, goalIndex);

    public bool IsNodeBlocked(int index, bool checkDynamic)
    {
        var center = AStarPlanner.ToVector2_XOZ(GetCellCenter(index));
        return Vector2.Distance(_start, center) + Vector2.Distance(center, _end) > _longest;
    }
}
