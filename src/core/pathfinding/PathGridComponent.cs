/*
 * Owns one grid for its whole life and lays it out from the object's position and the size fields,
 * on creation and again whenever a map's grid is shown.
 */
using Mirad.Engine;

namespace Mirad;

/// <summary>A grid that starts at its object's position.</summary>
public sealed class PathGridComponent : PathTerrainComponent
{
    private readonly Trevan.PathGrid m_pathGrid = new();

    public int m_numberOfRows = 10;
    public int m_numberOfColumns = 10;
    public float m_cellSize = 0.5f;

    public Trevan.PathGrid PathGrid => m_pathGrid;

    protected override void OnCreated()
    {
        m_pathTerrain = m_pathGrid;
        Setup();
    }

    /// <summary>Uses position and size of a map's grid.</summary>
    internal void Show(PathGirdData data)
    {
        Transform.Position = data.position;
        Transform.Rotation = Maths.Quaternion.Identity;
        Transform.LocalScale = Maths.Vector3.One;
        (m_numberOfRows, m_numberOfColumns, m_cellSize) = (data.numberOfRows, data.numberOfColumns, data.cellSize);
        // Reads the transform and the size fields, so both have to be assigned first. It also
        // replaces the solid table, which leaves the cells free.
        Setup();
    }

    private void Setup() => m_pathGrid.Setup(Transform.Position, m_numberOfRows, m_numberOfColumns, m_cellSize);
}
