using Mirad.Maths;

namespace Trevan;

/// <summary>The ground for path finding.</summary>
public interface IPathTerrain
{
    /// <summary>-1 if there is no node.</summary>
    int GetPathNodeIndex(Vector3 position);

    Vector3 GetPathNodePos(int index);

    /// <summary>The portals for smoothing a route; null if the terrain has none.</summary>
    void ComputePortalsForPathSmoothing(Vector3[] roughPath, out Vector3[]? left, out Vector3[]? right);

    /// <summary>The nearest walkable point.</summary>
    Vector3 GetValidPathFloorPos(Vector3 position);

    float GetTerrainHeight(Vector3 position);
}
