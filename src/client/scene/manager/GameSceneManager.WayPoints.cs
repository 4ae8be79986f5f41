using MapElement;

namespace Mirad;

// The map's way points: start points, and the routes of players and monsters.
public partial class GameSceneManager
{
    public const string DefaultStartPoint = "StartPoint1";
    public const string MonsterDefaultStartPoint = "MonsterWayPoint";
    public const uint DefaultStartPointId = 0;

    private sealed partial class OfMap
    {
        public WayPointPlanData? Ways, MonsterWays;
    }

    public WayPointNode? FindWayPointByName(string name) => _map.Ways.OrNull()?.Find(name);
    public WayPointNode? FindMonsterWayPointByName(string name) => _map.MonsterWays.OrNull()?.Find(name);
    public WayPointNode? FindWayPointById(int id) => _map.Ways.OrNull()?.Find(id);
    public WayPointNode? FindMonsterWayPointById(int id) => _map.MonsterWays.OrNull()?.Find(id);

    public WayPointNode? FindNearestWayPoint(Vector3 position) =>
        _map.Ways.OrNull()?.At(_map.Ways!.GetNearestIndexBypos(Ground(position), false));

    public WayPointNode? FindMonsterNearestWayPoint(Vector3 position) =>
        _map.MonsterWays.OrNull()?.At(_map.MonsterWays!.GetNearestIndexBypos(Ground(position), false));

    public WayPointNode? FindFarthestWayPoint(Vector3 position) =>
        _map.Ways.OrNull()?.At(_map.Ways!.GetFarthestIndexByPos(Ground(position)));

    /// <summary>The nearest point that isn't a start point.</summary>
    public WayPointNode? FindNearestWayPointDoNotStart(Vector3 position) =>
        _map.Ways.OrNull()?.At(_map.Ways!.GetNearestWaypointIndexBypos(Ground(position)));

    /// <summary>All points that aren't start points, the nearest first, in a pooled list that the caller returns.</summary>
    public List<WayPointNode>? FindNearestWayPointsDoNotStart(Vector3 position) => _map.Ways.OrNull()?.SortedByDistance(Ground(position));

    /// <summary>The nearest point that isn't a start point, among these indices.</summary>
    public WayPointNode? FindMonsterNearestWayPointDoNotStart(Vector3 position, List<int>? allowed) =>
        _map.MonsterWays.OrNull()?.At(_map.MonsterWays!.GetNearestWaypointIndexBypos(Ground(position), allowed));

    public Vector3? FindDefualtStartPoint() => OnGround(FindWayPointByName(DefaultStartPoint));

    public Vector3? FindMonsterDefualtStartPoint() => OnGround(FindMonsterWayPointByName(MonsterDefaultStartPoint));

    public Vector3? FindRandomStartPoint() =>
        _map.Ways.OrNull()?.GetAllStartPoint() is { Count: > 0 } points ? OnGround(points[Dice.Range(0, points.Count)]) : null;

    /// <summary>The server counts start points from 1; 0 when the map has none.</summary>
    public byte FindRandomStartPointIndex() =>
        _map.Ways.OrNull()?.GetAllStartPoint() is { Count: > 0 } points ? (byte)Dice.Range(1, points.Count + 1) : (byte)0;

    private uint m_startPointId;

    /// <summary>The start point to request when entering the next map that isn't the main city.</summary>
    public uint StartPointId => m_startPointId;

    public void ResetStartPointId() => m_startPointId = 0;

    private static Vector2 Ground(Vector3 position) => new(position.x, position.z);

    private static Vector3? OnGround(WayPointNode? point) => point?.pos.GetTerrainPosition();
}
