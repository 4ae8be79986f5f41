using Mirad.Maths;

namespace Mirad;

/// <summary>Iterates over the cells on a straight line, from the second to the last. The points are in cell units.</summary>
internal struct CellLine
{
    private readonly (float X, float Y) _width;
    private readonly (int X, int Y) _step;
    private (float X, float Y) _next;
    private (int X, int Y) _left;

    public CellLine(Vector2 start, Vector2 end)
    {
        var offset = end - start;
        (Column, Row) = ((int)start.x, (int)start.y);
        int columns = (int)end.x - Column, rows = (int)end.y - Row;
        _left = (Math.Abs(columns), Math.Abs(rows));
        _step = (Math.Sign(columns), Math.Sign(rows));
        _width = (1f / MathF.Abs(offset.x), 1f / MathF.Abs(offset.y));
        _next = (FirstBorder(start.x, offset.x), FirstBorder(start.y, offset.y));
    }

    public int Column { get; private set; }
    public int Row { get; private set; }

    /// <summary>True if the line entered the cell along x.</summary>
    public bool EnteredAlongX { get; private set; }

    /// <summary>The fraction of the line at which it entered the cell.</summary>
    public float Fraction { get; private set; }

    /// <summary>The fraction of the line that crosses one cell, along the axis on which it entered this one.</summary>
    public readonly float CellFraction => EnteredAlongX ? _width.X : _width.Y;

    /// <summary>False at the end of the line.</summary>
    public bool Next()
    {
        if (_left == (0, 0)) return false;
        // The remaining cells are counted too, so that rounding can't lead past the last column or row.
        EnteredAlongX = _left.Y == 0 || _left.X > 0 && _next.X < _next.Y;
        if (EnteredAlongX)
        {
            Column += _step.X;
            _left.X--;
            Fraction = _next.X;
            _next.X += _width.X;
        }
        else
        {
            Row += _step.Y;
            _left.Y--;
            Fraction = _next.Y;
            _next.Y += _width.Y;
        }
        return true;
    }

    private static float FirstBorder(float from, float offset)
    {
        var inside = from % 1f;
        return (offset > 0f ? 1f - inside : inside) / MathF.Abs(offset);
    }
}
