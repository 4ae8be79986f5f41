using Mirad.Maths;

namespace Trevan;

/// <summary>The ground that routes lie on.</summary>
public interface IPathTerrain
{
    /// <summary>-1 where there is no node.</summary>
    int GetPathNodeIndex(Vector3 position);

    Vector3 GetPathNodePos(int index);

    /// <summary>The gates that a smoothed route may pass; null on ground that has none.</summary>
    void ComputePortalsForPathSmoothing(Vector3[] roughPath, out Vector3[]? left, out Vector3[]? right);

    /// <summary>The nearest point that one can stand on.</summary>
    Vector3 GetValidPathFloorPos(Vector3 position);

    float GetTerrainHeight(Vector3 position);
}
