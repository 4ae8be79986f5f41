using Mirad;
using Mirad.Maths;
using Trevan;

namespace ZuzOzidi;

/// <summary>The free cells of a map as a graph with eight neighbours each. Diagonal steps past the corner of a blocked cell aren't allowed.</summary>
internal sealed class CellGraph : Grid, IPlanningWorld
{
    // With an exact heuristic, a search explores all paths of equal length. This finds one faster that may be up to 5 % longer.
    private const float HeuristicWeight = 1.05f;

    private static readonly float s_diagonal = MathF.Sqrt(2);

    private readonly PathGirdData _cells;

    // The connected areas, with and without dynamic obstacles.
    private readonly CellAreas _areas, _staticAreas;

    public CellGraph(PathGirdData cells)
    {
        _cells = cells;
        Setup(cells.position, cells.numberOfRows, cells.numberOfColumns, cells.cellSize);
        (_areas, _staticAreas) = (new(cells, true), new(cells, false));
    }

    /// <summary>True if dynamic obstacles count.</summary>
    public bool CheckDynamic { get; set; }

    /// <summary>True if there may be a path. From a blocked cell, every cell may be reachable.</summary>
    public bool IsReachable(int from, int to)
    {
        var areas = CheckDynamic ? _areas : _staticAreas;
        return areas.Of(to) is not CellAreas.Blocked and var goal && areas.Of(from) is var start && (start == goal || start == CellAreas.Blocked);
    }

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

        // The start may be blocked: a character that stands in an obstacle has to get out of it.
        bool IsFree(int c, int r) => (c, r) == (column, row) || !_cells.IsObstacle(c, r, CheckDynamic);
    }

    public float GetGCost(int startIndex, int destIndex)
    {
        int columns = Math.Abs(GetColumn(startIndex) - GetColumn(destIndex)), rows = Math.Abs(GetRow(startIndex) - GetRow(destIndex));
        return Math.Abs(columns - rows) + s_diagonal * Math.Min(columns, rows);
    }

    public float GetHCost(int startIndex, int goalIndex) => HeuristicWeight * AStarPlanner.StepWeight * GetGCost(startIndex, goalIndex);

    // Only free cells are neighbours.
    public bool IsNodeBlocked(int index, bool checkDynamic) => false;
}
