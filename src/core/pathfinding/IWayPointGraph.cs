using Mirad.Maths;

namespace ZuzOzidi;

/// <summary>The waypoints of a map, joined where one can walk from one to the other.</summary>
public interface IWayPointGraph : Trevan.IPlanningWorld
{
    /// <summary>Whether the links are tested for passing obstacles.</summary>
    bool CheckDynamic { get; set; }

    /// <summary>The nearest waypoint, or -1. With the check, only one from which the point can be reached in a straight line.</summary>
    int GetNearestIndexBypos(Vector2 point, bool checkCanGo);

    Vector3 GetPosByIndex(int index);
}
