using System.Runtime.CompilerServices;

namespace Mirad.Engine;

/// <summary>
/// A grid on the ground plane with the boxes above and below each cell. Every character queries the ground's height in every frame, and
/// a vertical ray finds its few triangles here without a search.
/// </summary>
internal sealed class ColumnGrid
{
    private const int MaxCellsInRow = 256;

    private readonly int _side;
    private readonly Vector3 _corner;
    private readonly float _cellsPerX, _cellsPerZ;
    // The boxes of cell n are _starts[n] up to _starts[n + 1], exclusive.
    private readonly int[] _starts, _boxes;

    // Optimised at the first call, like the tree's code.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public ColumnGrid(Bounds whole, Bounds[] boxes)
    {
        _side = Math.Clamp((int)MathF.Sqrt(boxes.Length), 1, MaxCellsInRow);
        _corner = whole.Min;
        (_cellsPerX, _cellsPerZ) = (CellsPerMetre(whole.Size.x), CellsPerMetre(whole.Size.z));
        _starts = new int[_side * _side + 1];
        foreach (ref readonly var box in boxes.AsSpan())
        {
            var (rows, columns) = CellsUnder(box);
            for (var row = rows.First; row <= rows.Last; row++)
                for (var column = columns.First; column <= columns.Last; column++) _starts[row * _side + column]++;
        }
        // Counting sort: each entry starts as the end of its cell, and filling the cell counts it down to the start.
        for (var cell = 1; cell < _starts.Length; cell++) _starts[cell] += _starts[cell - 1];
        _boxes = new int[_starts[^1]];
        for (var i = 0; i < boxes.Length; i++)
        {
            var (rows, columns) = CellsUnder(boxes[i]);
            for (var row = rows.First; row <= rows.Last; row++)
                for (var column = columns.First; column <= columns.Last; column++) _boxes[--_starts[row * _side + column]] = i;
        }
    }

    /// <summary>The indices of the boxes that may lie above or below a point.</summary>
    public ReadOnlySpan<int> At(Vector3 point)
    {
        var cell = Row(point.z) * _side + Column(point.x);
        return _boxes.AsSpan(_starts[cell].._starts[cell + 1]);
    }

    private float CellsPerMetre(float length) => length > 0f ? _side / length : 0f;

    private int Column(float x) => Math.Clamp((int)((x - _corner.x) * _cellsPerX), 0, _side - 1);

    private int Row(float z) => Math.Clamp((int)((z - _corner.z) * _cellsPerZ), 0, _side - 1);

    private ((int First, int Last) Rows, (int First, int Last) Columns) CellsUnder(in Bounds box) =>
        ((Row(box.Min.z), Row(box.Max.z)), (Column(box.Min.x), Column(box.Max.x)));
}
