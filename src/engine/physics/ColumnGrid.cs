namespace Mirad.Engine;

/// <summary>
/// Knows of boxes which ones lie over or under each cell of the ground. Every walker asks for the ground's height in every frame, and a
/// ray straight down finds its few triangles here without a search.
/// </summary>
internal sealed class ColumnGrid
{
    private const int MostCellsInRow = 256;

    private readonly int _side;
    private readonly Vector3 _corner;
    private readonly float _cellsPerX, _cellsPerZ;
    // The boxes of cell n stand from _starts[n] up to _starts[n + 1].
    private readonly int[] _starts, _boxes;

    public ColumnGrid(Bounds whole, Bounds[] boxes)
    {
        _side = Math.Clamp((int)MathF.Sqrt(boxes.Length), 1, MostCellsInRow);
        _corner = whole.Min;
        (_cellsPerX, _cellsPerZ) = (CellsPerMetre(whole.Size.x), CellsPerMetre(whole.Size.z));
        _starts = new int[_side * _side + 1];
        foreach (var box in boxes)
            foreach (var cell in CellsUnder(box)) _starts[cell]++;
        // Counting sort: each entry is the end of its cell first, and filling the cell counts it down to the start.
        for (var cell = 1; cell < _starts.Length; cell++) _starts[cell] += _starts[cell - 1];
        _boxes = new int[_starts[^1]];
        for (var i = 0; i < boxes.Length; i++)
            foreach (var cell in CellsUnder(boxes[i])) _boxes[--_starts[cell]] = i;
    }

    /// <summary>The numbers of the boxes that may lie over or under a point.</summary>
    public ReadOnlySpan<int> At(Vector3 point)
    {
        var cell = Row(point.z) * _side + Column(point.x);
        return _boxes.AsSpan(_starts[cell].._starts[cell + 1]);
    }

    private float CellsPerMetre(float length) => length > 0f ? _side / length : 0f;

    private int Column(float x) => Math.Clamp((int)((x - _corner.x) * _cellsPerX), 0, _side - 1);

    private int Row(float z) => Math.Clamp((int)((z - _corner.z) * _cellsPerZ), 0, _side - 1);

    private IEnumerable<int> CellsUnder(Bounds box)
    {
        for (var row = Row(box.Min.z); row <= Row(box.Max.z); row++)
            for (var column = Column(box.Min.x); column <= Column(box.Max.x); column++)
                yield return row * _side + column;
    }
}
