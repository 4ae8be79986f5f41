using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>The waypoints of a map, linked if one can walk straight from one to the other.</summary>
public interface IWayPointGraph : Trevan.IPlanningWorld
{
    /// <summary>True if links are checked for dynamic obstacles.</summary>
    bool CheckDynamic { get; set; }

    /// <summary>The nearest waypoint, or -1. With the check, only one with a free straight line to the point.</summary>
    int GetNearestIndexBypos(Vector2 point, bool checkCanGo);

    Vector3 GetPosByIndex(int index);
}
