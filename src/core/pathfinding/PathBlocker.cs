using Mirad;
using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>Blocks the cells under a shape while it is enabled. Blockers aren't counted: the first one to be disabled
/// frees shared cells, and the navigator blocks them again.</summary>
public sealed class PathBlocker
{
    public enum State { Inactive, Enabled, Disabled }

    public readonly record struct CellInfo(int column, int row, bool ori_blocked);

    private static int InstIDGen;

    private readonly int m_instId = GenId();
    private readonly PathGirdData m_grid;
    private readonly DynamicBlock m_blockShape;
    private readonly List<CellInfo> m_fillInfo;
    private State m_state;

    /// <param name="instId">If above 0, disabling restores the current state of the cells; otherwise it frees them.</param>
    public PathBlocker(PathGirdData grid, DynamicBlock shape, int instId)
    {
        m_grid = grid;
        m_blockShape = shape;
        m_fillInfo = Cells(cell => instId >= 1 && grid._IsBlock(cell.column, cell.row, true));
    }

    public int instId => m_instId;

    public static int GenId() => ++InstIDGen;

    public static PathBlocker CreateCircle(PathGirdData grid, Vector2 center, float radius, int instId) =>
        new(grid, new Circle(center, radius), instId);

    public static PathBlocker CreateAABB(PathGirdData grid, Vector2 center, Vector2 size, int instId) => new(grid, new AABB(center, size), instId);

    public static PathBlocker CreateOBB(PathGirdData grid, Vector2 center, Vector2 size, Vector2 direction, int instId) =>
        new(grid, new OBB(center, size, direction), instId);

    public bool Enable()
    {
        if (m_state == State.Enabled) return false;
        m_state = State.Enabled;
        foreach (var cell in m_fillInfo) m_grid.SetBlock(cell.column, cell.row, true);
        return true;
    }

    public bool Disable()
    {
        if (m_state != State.Enabled) return false;
        m_state = State.Disabled;
        foreach (var cell in m_fillInfo) m_grid.SetBlock(cell.column, cell.row, cell.ori_blocked);
        return true;
    }

    /// <summary>The cells under the shape.</summary>
    public List<CellInfo> GetFillCells() => Cells(_ => false);

    private List<CellInfo> Cells(Func<(int column, int row), bool> wasBlocked)
    {
        var cells = new List<CellInfo>();
        foreach (var id in m_blockShape.GetConverCells(m_grid))
            if (PathGirdData.GetCellCoord(id, out var column, out var row))
                cells.Add(new(column, row, wasBlocked((column, row))));
        return cells;
    }
}
