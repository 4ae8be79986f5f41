using MapElement;

namespace Mirad;

// The map's way points: start points, and the routes of players and monsters.
public partial class GameSceneManager
{
    public WayPointNode? FindWayPointByName(string name) => m_wayPointsData.OrNull()?.Find(name);
    public WayPointNode? FindMonsterWayPointByName(string name) => m_monsterWayPointsData.OrNull()?.Find(name);
    public WayPointNode? FindWayPointById(int id) => m_wayPointsData.OrNull()?.Find(id);
    public WayPointNode? FindMonsterWayPointById(int id) => m_monsterWayPointsData.OrNull()?.Find(id);

    public WayPointNode? FindNearestWayPoint(Vector3 position) =>
        m_wayPointsData.OrNull()?.At(m_wayPointsData!.GetNearestIndexBypos(Ground(position), false));

    public WayPointNode? FindMonsterNearestWayPoint(Vector3 position) =>
        m_monsterWayPointsData.OrNull()?.At(m_monsterWayPointsData!.GetNearestIndexBypos(Ground(position), false));

    public WayPointNode? FindFarthestWayPoint(Vector3 position) =>
        m_wayPointsData.OrNull()?.At(m_wayPointsData!.GetFarthestIndexByPos(Ground(position)));

    /// <summary>The nearest point that isn't a start point.</summary>
    public WayPointNode? FindNearestWayPointDoNotStart(Vector3 position) =>
        m_wayPointsData.OrNull()?.At(m_wayPointsData!.GetNearestWaypointIndexBypos(Ground(position)));

    /// <summary>All points that aren't start points, the nearest first, in a pooled list that the caller returns.</summary>
    public List<WayPointNode>? FindNearestWayPointsDoNotStart(Vector3 position) => m_wayPointsData.OrNull()?.SortedByDistance(Ground(position));

    /// <summary>The nearest point that isn't a start point, among these indices.</summary>
    public WayPointNode? FindMonsterNearestWayPointDoNotStart(Vector3 position, List<int>? allowed) =>
        m_monsterWayPointsData.OrNull()?.At(m_monsterWayPointsData!.GetNearestWaypointIndexBypos(Ground(position), allowed));

    public Vector3? FindDefualtStartPoint() => OnGround(FindWayPointByName(DefaultStartPoint));

    public Vector3? FindMonsterDefualtStartPoint() => OnGround(FindMonsterWayPointByName(MonsterDefaultStartPoint));

    public Vector3? FindRandomStartPoint() =>
        m_wayPointsData.OrNull()?.GetAllStartPoint() is { Count: > 0 } points ? OnGround(points[Dice.Range(0, points.Count)]) : null;

    /// <summary>The server counts start points from 1; 0 when the map has none.</summary>
    public byte FindRandomStartPointIndex() =>
        m_wayPointsData.OrNull()?.GetAllStartPoint() is { Count: > 0 } points ? (byte)Dice.Range(1, points.Count + 1) : (byte)0;

    /// <summary>The start point to request when entering the next map that isn't the main city.</summary>
    public uint StartPointId => m_startPointId;

    public void ResetStartPointId() => m_startPointId = 0;

    private static Vector2 Ground(Vector3 position) => new(position.x, position.z);

    private static Vector3? OnGround(WayPointNode? point) => point?.pos.GetTerrainPosition();
}
