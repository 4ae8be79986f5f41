using Mirad.Engine;

namespace Mirad;

/// <summary>Its object's collider stands on the cells of a grid.</summary>
public sealed class FootprintComponent : Behaviour
{
    private readonly List<int> m_obstructedCellPool = [];

    /// <summary>Added to each side of the collider's box.</summary>
    public float m_scale;

    /// <summary>The cells under the collider, also one that it only touches at its far edges. Some come twice. Valid until the next call.</summary>
    public IReadOnlyList<int> GetObstructedCells(Trevan.Grid grid)
    {
        m_obstructedCellPool.Clear();
        var collider = GameObject.Get<Collider>();
        if (collider == null)
            return m_obstructedCellPool;
        var box = collider.Bounds;
        float margin = m_scale / 2f, right = box.Max.x + margin, top = box.Max.z + margin;
        for (var z = box.Min.z - margin; ; z += grid.CellSize)
        {
            for (var x = box.Min.x - margin; ; x += grid.CellSize)
            {
                var cell = grid.GetCellIndex(MathF.Min(x, right), MathF.Min(z, top));
                if (cell >= 0)
                    m_obstructedCellPool.Add(cell);
                if (x >= right)
                    break;
            }
            if (z >= top)
                return m_obstructedCellPool;
        }
    }
}
