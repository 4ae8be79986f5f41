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
        (int x, int y) cell = CellOf(from), endCell = CellOf(from + way);
        (int x, int y) step = (way.x > 0f ? 1 : -1, way.y > 0f ? 1 : -1);
        float nextX = FirstBorder(from.x, way.x), nextY = FirstBorder(from.y, way.y);

        // Rounding can lead the walk past the end cell, but never over more borders than there are.
        for (var left = Math.Abs(endCell.x - cell.x) + Math.Abs(endCell.y - cell.y); left > 0; left--)
        {
            var alongX = nextX < nextY;
            if (alongX)
                cell.x += step.x;
            else
                cell.y += step.y;
            var blocked = _IsBlock(cell.x, cell.y, checkDynamic);
            if (test is null ? blocked : test(cell.x, cell.y, blocked))
            {
                var border = from + way * (alongX ? nextX : nextY);
                // Not rounded, so that a walk that goes on from here starts in the same cell.
                if (alongX)
                    border.x = step.x > 0 ? cell.x : cell.x + 1;
                else
                    border.y = step.y > 0 ? cell.y : cell.y + 1;
                hit = corner + border * cellSize;
                return TestStepEffectiveness(step, cell, endCell);
            }
            if (alongX)
                nextX += 1f / MathF.Abs(way.x);
            else
                nextY += 1f / MathF.Abs(way.y);
        }
        return false;
    }

    private static (int x, int y) CellOf(Vector2 point) => ((int)point.x, (int)point.y);

    /// <summary>The share of the way up to the first border on an axis. A way that does not move along the axis never meets one.</summary>
    private static float FirstBorder(float from, float way)
    {
        if (way == 0f) return float.PositiveInfinity;
        var inside = from % 1f;
        return (way > 0f ? 1f - inside : inside) / MathF.Abs(way);
    }
}
