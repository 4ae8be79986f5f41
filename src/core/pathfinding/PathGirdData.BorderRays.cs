using Mirad.Maths;

namespace Mirad;

// Walks over the grid's own cells, however wide they are, that end at the border of the cell that blocks them.
public sealed partial class PathGirdData
{
    /// <summary>True when something blocks the way; the hit is then where the way meets the blocked cell.</summary>
    public bool Raycast2d_Orgin(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic) =>
        WalkToBorder(start, end, out hit, null, checkDynamic);

    /// <summary>As <see cref="Raycast2d_Orgin"/>, with a test of the caller's own.</summary>
    public bool RaycastEx2d_Orgin(Vector2 start, Vector2 end, out Vector2 hit, CellTest test, bool checkDynamic)
    {
        ArgumentNullException.ThrowIfNull(test);
        return WalkToBorder(start, end, out hit, test, checkDynamic);
    }

    /// <summary>Whether a blocked cell lies before the end of the way or beside it, and not beyond.</summary>
    public static bool TestStepEffectiveness((int x, int y) step, (int x, int y) blockCell, (int x, int y) endTile) =>
        (step.x >= 0 ? endTile.x >= blockCell.x : blockCell.x >= endTile.x) && (step.y >= 0 ? endTile.y >= blockCell.y : blockCell.y >= endTile.y);

    private bool WalkToBorder(Vector2 start, Vector2 end, out Vector2 hit, CellTest? test, bool checkDynamic)
    {
        hit = default;
        var corner = new Vector2(position.x, position.z);
        Vector2 from = (start - corner) * _recipCellSize, way = (end - start) * _recipCellSize;
        var walk = new CellWalk(from, from + way);
        while (walk.Next())
        {
            if (!Stops(walk, test, checkDynamic)) continue;
            var border = from + way * walk.Share;
            // Not rounded, so that a walk that goes on from here starts in the same cell.
            if (walk.CameAlongX)
                border.x = way.x > 0f ? walk.Column : walk.Column + 1;
            else
                border.y = way.y > 0f ? walk.Row : walk.Row + 1;
            hit = corner + border * cellSize;
            return true;
        }
        return false;
    }
}
