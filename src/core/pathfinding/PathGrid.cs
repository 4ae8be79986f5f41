/*
 * Adds an optional height source to the solidity grid: terrain height is sampled from the
 * heightmap given at setup and falls back to the height of the grid's origin without one.
 */
using Mirad.Maths;

namespace Trevan;

/// <summary>A walkable grid, flat or on a heightmap.</summary>
public sealed class PathGrid : SolidityGrid
{
    private IHeightmap? m_heightmap;

    public void Setup(Vector3 origin, int numRows, int numCols, float cellSize, bool show, IHeightmap? heightmap)
    {
        Setup(origin, numRows, numCols, cellSize, show);
        m_heightmap = heightmap;
    }

    public bool HasHeightMap() => m_heightmap is not null;

    public override float GetTerrainHeight(Vector3 position) => m_heightmap?.SampleHeight(position) ?? base.GetTerrainHeight(position);
}
