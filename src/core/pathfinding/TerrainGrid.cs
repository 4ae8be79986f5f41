/*
 * Presents a rectangular grid as a graph for path searches, with cell indices as nodes. A search
 * turns positions into indices, steps through neighbours and adds up costs, for which derived
 * classes supply the weights. Neighbours are returned whether blocked or not, so IsNodeBlocked has
 * to be asked separately.
 */
using Mirad;
using Mirad.Maths;

namespace Trevan;

/// <summary>A grid with four neighbours per cell. Derived classes define the blocked cells and the weights.</summary>
public abstract class TerrainGrid : Grid, IPathTerrain, IPlanningWorld
{
    /// <summary>
    /// The order matters: loops run from kLeft up to kNumNeighbors, and GetNeighbors uses the value
    /// as the array slot.
    /// </summary>
    public enum eNeighborDirection { kNoNeighbor = -1, kLeft, kTop, kRight, kBottom, kNumNeighbors }

    public const float WeightScale = 24f;

    private const int NeighborCount = (int)eNeighborDirection.kNumNeighbors;

    /// <summary>Weights are ignored within this squared distance of the goal.</summary>
    public abstract float weightRadiusSq { get; }

    public abstract bool IsNodeBlocked(int index, bool checkDynamic);

    /// <summary>255 outside of the grid.</summary>
    public abstract byte GetWeight(int index);

    public abstract float GetTerrainHeight(Vector3 position);

    public int GetMaxNeighborNumber() => NeighborCount;

    public int GetNumNodes() => NumberOfCells;

    /// <summary>-1 past the edge.</summary>
    public int GetNeighbor(int index, eNeighborDirection direction)
    {
        int column = GetColumn(index), row = GetRow(index);
        switch (direction)
        {
            case eNeighborDirection.kLeft: column--; break;
            case eNeighborDirection.kTop: row++; break;
            case eNeighborDirection.kRight: column++; break;
            case eNeighborDirection.kBottom: row--; break;
        }
        // Column and row are tested instead of the index, which would run on into the next row.
        // With 10 columns, kRight of cell 9 gives column 10 in row 0 and so -1, not cell 10.
        return IsInBounds(column, row) ? row * m_numberOfColumns + column : -1;
    }

    public int GetNeighbors(int index, ref int[] neighbors)
    {
        // The caller's array is reused if it has at least four slots. Slots past an edge hold -1,
        // so the returned 4 counts slots and not existing neighbours.
        if (neighbors.Length < NeighborCount) neighbors = new int[NeighborCount];
        for (var i = 0; i < NeighborCount; i++) neighbors[i] = GetNeighbor(index, (eNeighborDirection)i);
        return NeighborCount;
    }

    public eNeighborDirection GetNeighborDirection(int index, int neighborIndex)
    {
        for (var direction = eNeighborDirection.kLeft; direction < eNeighborDirection.kNumNeighbors; direction++)
            if (GetNeighbor(index, direction) == neighborIndex) return direction;
        return eNeighborDirection.kNoNeighbor;
    }

    public float GetGCost(int startIndex, int destIndex) => MathLib.GetDistanceSq_XOZ(GetCellCenter(startIndex), GetCellCenter(destIndex));

    public float GetHCost(int startIndex, int goalIndex)
    {
        var distanceSq = GetGCost(startIndex, goalIndex);
        var cost = 2f * distanceSq;
        // The weight counts only beyond the radius. With a squared distance of 9, a squared radius
        // of 4 and weight 2, the cost is 18 + 48 = 66; at a squared distance of exactly 4 it is
        // just 8.
        return distanceSq > weightRadiusSq ? cost + WeightScale * GetWeight(startIndex) : cost;
    }

    public int GetPathNodeIndex(Vector3 position) => GetCellIndex(position);

    public Vector3 GetPathNodePos(int index) => GetCellCenter(index);

    public void ComputePortalsForPathSmoothing(Vector3[] roughPath, out Vector3[]? left, out Vector3[]? right) => left = right = null;

    /// <summary>The point itself, moved into the grid if necessary, or into a free neighbour if its cell is blocked.</summary>
    public Vector3 GetValidPathFloorPos(Vector3 position)
    {
        // Well inside of the edge cells, so that rounding can't move the point outside.
        var margin = m_cellSize * 0.25f;
        var inside = new Vector3(
            Numbers.Clamp(position.x, Left + margin, Right - margin), m_origin.y, Numbers.Clamp(position.z, Bottom + margin, Top - margin));
        var cell = GetCellIndex(inside);
        if (!IsNodeBlocked(cell, true)) return inside;

        // The clamped point is the fallback if no neighbour is free.
        var nearest = inside;
        var nearestSq = float.MaxValue;
        for (var direction = eNeighborDirection.kLeft; direction < eNeighborDirection.kNumNeighbors; direction++)
        {
            var neighbor = GetNeighbor(cell, direction);
            if (neighbor < 0 || IsNodeBlocked(neighbor, true)) continue;
            var center = GetCellCenter(neighbor);
            // Measured from the requested position, not the clamped one, so a point outside of the
            // grid gets the free neighbour closest to where it really was.
            var distanceSq = (center - position).LengthSquared;
            if (distanceSq < nearestSq) (nearest, nearestSq) = (center, distanceSq);
        }
        return nearest;
    }
}
