using Mirad;
using Mirad.Maths;

namespace ZuzOzidi;

public enum EBlockType { None, Circle, AABB, OBB }

/// <summary>The shape of an obstacle on the ground, in world space.</summary>
public abstract class DynamicBlock(EBlockType type)
{
    // Thinner shapes could fit between the centres of the cells and block none.
    private const float MinSide = 1f;

    public EBlockType m_type { get; } = type;

    protected abstract Vector2 Center { get; }

    /// <summary>Half the size of its bounds along x and z.</summary>
    protected abstract Vector2 Reach { get; }

    /// <summary>True if the shape contains the point, relative to its centre.</summary>
    protected abstract bool Covers(Vector2 point);

    /// <summary>The cells whose centres are in the shape. Some may be outside of the grid.</summary>
    public List<int> GetConverCells(PathGirdData grid)
    {
        var center = Center - new Vector2(grid.position.x, grid.position.z);
        Vector2 min = (center - Reach) * grid.recipCellSize, max = (center + Reach) * grid.recipCellSize;
        var half = grid.cellSize * 0.5f;
        var cells = new List<int>();
        for (var row = (int)min.y - 1; row <= (int)max.y + 1; row++)
            for (var column = (int)min.x - 1; column <= (int)max.x + 1; column++)
                if (column >= 0 && row >= 0 && Covers(grid.GetCellPosition2d(column, row) + new Vector2(half, half) - center))
                    cells.Add(PathGirdData.GetCellID(column, row));
        return cells;
    }

    protected static Vector2 HalfSize(Vector2 size) => Vector2.Max(size, new(MinSide, MinSide)) * 0.5f;
}
