using Mirad.Engine;
using Mirad.Maths;

namespace Mirad;

/// <summary>Marks its object's collider as an obstacle for a baked grid.</summary>
public sealed class FootprintComponent : Behaviour
{
    private int[] m_obstructedCellPool = [];
    private int m_numObstructedCellPoolRows;
    private int m_numObstructedCellPoolColumns;
    private Collider? m_collider;

    /// <summary>Added to the size of the collider's bounds.</summary>
    public float m_scale;

    private Bounds Box => new(m_collider!.Bounds.Center, m_collider.Bounds.Size + Vector3.One * m_scale);

    /// <summary>
    /// The cells under the collider, including those that it only touches at its far edges. May contain duplicates.
    /// Valid until the next call; null without a collider.
    /// </summary>
    public int[]? GetObstructedCells(Trevan.Grid grid, out int numObstructedCells)
    {
        numObstructedCells = 0;
        m_collider = m_collider.OrNull() ?? GameObject.Get<Collider>();
        if (m_collider == null) return null;
        UpdateObstructedCellPool(grid);
        var box = Box;
        for (var row = 0; row < m_numObstructedCellPoolRows; row++)
            for (var column = 0; column < m_numObstructedCellPoolColumns; column++)
                if (grid.GetCellIndex(Vector3.Min(box.Min + new Vector3(column, 0f, row) * grid.CellSize, box.Max)) is >= 0 and var cell)
                    m_obstructedCellPool[numObstructedCells++] = cell;
        return m_obstructedCellPool;
    }

    // One sample per cell, and one at each edge.
    private void UpdateObstructedCellPool(Trevan.Grid grid)
    {
        var cells = Vector3.Max(Box.Size, default) / grid.CellSize;
        (m_numObstructedCellPoolRows, m_numObstructedCellPoolColumns) = ((int)cells.z + 2, (int)cells.x + 2);
        Array.Resize(ref m_obstructedCellPool, m_numObstructedCellPoolRows * m_numObstructedCellPoolColumns);
        Array.Fill(m_obstructedCellPool, -1);
    }
}
