using Mirad.Maths;

namespace Mirad;

// Ray casts in the grid's actual cell size, which end at the border of the blocking cell.
public sealed partial class PathGirdData
{
    /// <summary>True if something blocks the line; the hit is the point where it enters the blocked cell.</summary>
    public bool Raycast2d_Orgin(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic) =>
        WalkToBorder(start, end, out hit, null, checkDynamic);

    /// <summary>Like <see cref="Raycast2d_Orgin"/>, with a custom test.</summary>
    public bool RaycastEx2d_Orgin(Vector2 start, Vector2 end, out Vector2 hit, CellTest test, bool checkDynamic)
    {
        ArgumentNullException.ThrowIfNull(test);
        return WalkToBorder(start, end, out hit, test, checkDynamic);
    }

    /// <summary>True if a blocked cell is before the end of the line or beside it, and not beyond.</summary>
    public static bool TestStepEffectiveness((int x, int y) step, (int x, int y) blockCell, (int x, int y) endTile) =>
        (step.x >= 0 ? endTile.x >= blockCell.x : blockCell.x >= endTile.x) && (step.y >= 0 ? endTile.y >= blockCell.y : blockCell.y >= endTile.y);

    private bool WalkToBorder(Vector2 start, Vector2 end, out Vector2 hit, CellTest? test, bool checkDynamic)
    {
        hit = default;
        var corner = new Vector2(position.x, position.z);
        Vector2 from = (start - corner) * _recipCellSize, offset = (end - start) * _recipCellSize;
        var walk = new CellLine(from, from + offset);
        while (walk.Next())
        {
            if (!Stops(walk, test, checkDynamic)) continue;
            var border = from + offset * walk.Fraction;
            // Not rounded, so that a ray cast that continues from here starts in the same cell.
            if (walk.EnteredAlongX)
                border.x = offset.x > 0f ? walk.Column : walk.Column + 1;
            else
                border.y = offset.y > 0f ? walk.Row : walk.Row + 1;
            hit = corner + border * cellSize;
            return true;
        }
        return false;
    }
}
