using Mirad.Maths;

namespace Mirad;

// Straight walks over the cells, which are half a metre wide on every map of the game.
public sealed partial class PathGirdData
{
    /// <summary>Whether a cell ends a walk.</summary>
    public delegate bool CellTest(int column, int row, bool blocked);

    private const float LatticeCell = 0.5f;
    private const int MostSteps = 500;
    private const int MostTestedSteps = 100;

    /// <summary>True when something blocks the way; the hit is then where the walk entered the last free cell.</summary>
    public bool Raycast2d(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic) =>
        Walk(start, end, out hit, null, checkDynamic, MostSteps);

    /// <summary>As <see cref="Raycast2d"/>, for at most 100 cells, with a test of the caller's own.</summary>
    public bool RaycastEx2d(Vector2 start, Vector2 end, out Vector2 hit, CellTest test, bool checkDynamic)
    {
        ArgumentNullException.ThrowIfNull(test);
        return Walk(start, end, out hit, test, checkDynamic, MostTestedSteps);
    }

    private bool Walk(Vector2 start, Vector2 end, out Vector2 hit, CellTest? test, bool checkDynamic, int mostSteps)
    {
        hit = default;
        var (from, to) = (start, end);
        var corner = new Vector2(position.x, position.z);
        (start, end) = (start - corner, end - corner);
        int column = (int)(2f * start.x), row = (int)(2f * start.y);
        int endColumn = (int)(2f * end.x), endRow = (int)(2f * end.y);
        if (column == endColumn && row == endRow) return false;

        // All of these are shares of the way. The least width keeps them finite on a way along an axis.
        float dx = MathF.Max(MathF.Abs(end.x - start.x), 0.1f), dy = MathF.Max(MathF.Abs(end.y - start.y), 0.1f);
        float insideX = start.x % LatticeCell, insideY = start.y % LatticeCell;
        int stepX = end.x > start.x ? 1 : -1, stepY = end.y > start.y ? 1 : -1;
        float deltaX = LatticeCell / dx, deltaY = LatticeCell / dy;
        var nextX = (stepX > 0 ? LatticeCell - insideX : insideX) / dx;
        var nextY = (stepY > 0 ? LatticeCell - insideY : insideY) / dy;

        for (var steps = 0; steps < mostSteps; steps++)
        {
            float share;
            if (nextX < nextY)
            {
                column += stepX;
                share = nextX - deltaX;
                nextX += deltaX;
            }
            else
            {
                row += stepY;
                share = nextY - deltaY;
                nextY += deltaY;
            }
            var blocked = _IsBlock(column, row, checkDynamic);
            if (test is null ? blocked : test(column, row, blocked))
            {
                if (share > 1f) return false;
                hit = Vector2.Lerp(from, to, share);
                return true;
            }
            if (column == endColumn && row == endRow) return false;
        }
        return false;
    }
}
