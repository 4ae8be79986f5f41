using Mirad.Maths;

namespace Mirad;

// Ray casts over the cells, which are half a metre wide on every map of the game.
public sealed partial class PathGirdData
{
    /// <summary>True if the cell stops the ray.</summary>
    public delegate bool CellTest(int column, int row, bool blocked);

    private const float CellsPerMetre = 2f;

    /// <summary>True if something blocks the line; the hit is the point where it enters the last free cell.</summary>
    public bool Raycast2d(Vector2 start, Vector2 end, out Vector2 hit, bool checkDynamic) => Walk(start, end, out hit, null, checkDynamic);

    /// <summary>Like <see cref="Raycast2d"/>, with a custom test.</summary>
    public bool RaycastEx2d(Vector2 start, Vector2 end, out Vector2 hit, CellTest test, bool checkDynamic)
    {
        ArgumentNullException.ThrowIfNull(test);
        return Walk(start, end, out hit, test, checkDynamic);
    }

    private bool Walk(Vector2 start, Vector2 end, out Vector2 hit, CellTest? test, bool checkDynamic)
    {
        hit = default;
        var corner = new Vector2(position.x, position.z);
        var walk = new CellLine((start - corner) * CellsPerMetre, (end - corner) * CellsPerMetre);
        while (walk.Next())
        {
            if (!Stops(walk, test, checkDynamic)) continue;
            hit = Vector2.Lerp(start, end, walk.Fraction - walk.CellFraction);
            return true;
        }
        return false;
    }

    private bool Stops(in CellLine walk, CellTest? test, bool checkDynamic)
    {
        var blocked = IsObstacle(walk.Column, walk.Row, checkDynamic);
        return test is null ? blocked : test(walk.Column, walk.Row, blocked);
    }
}
