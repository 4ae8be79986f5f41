using Mirad;
using Mirad.Maths;
using Trevan;

namespace ZuzOzidi;

/// <summary>A map's path grid as a graph of cells and as terrain.</summary>
public sealed class PathWorld(PathGirdData data) : TerrainGrid
{
    private readonly PathGirdData m_gridData = data;

    public override float weightRadiusSq { get; } = (float)data.weightRadius * data.weightRadius;

    public void Setup() => Setup(m_gridData.position, m_gridData.numberOfRows, m_gridData.numberOfColumns, m_gridData.cellSize);

    public bool HasHeightMap() => true;

    /// <summary>Everything outside of the grid is blocked.</summary>
    public bool IsBlocked(int column, int row, bool checkDynamic) => !IsInBounds(column, row) || m_gridData.IsBlock(column, row, checkDynamic);

    /// <inheritdoc cref="IsBlocked(int, int, bool)"/>
    public bool IsBlocked(int index, bool checkDynamic) => !IsInBounds(index) || m_gridData.IsBlock(GetColumn(index), GetRow(index), checkDynamic);

    public override bool IsNodeBlocked(int index, bool checkDynamic) => IsBlocked(index, checkDynamic);

    /// <summary>The painted type of ground; <see cref="PathGirdData.Flag.AddBlock"/> for blocked cells.</summary>
    public PathGirdData.Flag GetUserFlag(int index, bool checkDynamic) =>
        IsBlocked(index, checkDynamic) ? PathGirdData.Flag.AddBlock : m_gridData.GetFlag(GetColumn(index), GetRow(index));

    /// <summary>The painted type of ground, even if the cell is blocked. Only for cells within the grid.</summary>
    public PathGirdData.Flag GetUserFlag(int column, int row) => m_gridData.GetFlag(column, row);

    public override byte GetWeight(int index) => IsInBounds(index) ? m_gridData.GetWeight(GetColumn(index), GetRow(index)) : byte.MaxValue;

    public byte GetWeight(int column, int row) => IsInBounds(column, row) ? m_gridData.GetWeight(column, row) : byte.MaxValue;

    /// <summary>Only for cells within the grid.</summary>
    public byte GetWeight_Unsafe(int column, int row) => m_gridData.GetWeight(column, row);

    /// <summary>The first free neighbour that isn't excluded, or -1.</summary>
    public int GetNeighbors(int index, IReadOnlyList<int> exclude)
    {
        for (var direction = eNeighborDirection.kLeft; direction < eNeighborDirection.kNumNeighbors; direction++)
            if (GetNeighbor(index, direction) is var neighbor && IsValid(neighbor, exclude)) return neighbor;
        return -1;
    }

    public bool IsValid(int index, IReadOnlyList<int> exclude)
    {
        for (var i = 0; i < exclude.Count; i++)
            if (exclude[i] == index) return false;
        return !IsBlocked(index, true);
    }

    public override float GetTerrainHeight(Vector3 position) =>
        GetCellIndex(position) is >= 0 and var index ? m_gridData.GetHeight(GetColumn(index), GetRow(index)) : m_gridData.position.y;
}
