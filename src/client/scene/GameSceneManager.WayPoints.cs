using MapElement;

namespace Mirad;

// The places of the map that everybody knows: where players start, and the ways that players and monsters take.
public partial class GameSceneManager
{
    public WayPointNode? FindWayPointByName(string name) => Exists(m_wayPointsData)?.Find(point => point.name == name);
    public WayPointNode? FindMonsterWayPointByName(string name) => Exists(m_monsterWayPointsData)?.Find(point => point.name == name);
    public WayPointNode? FindWayPointById(int id) => Exists(m_wayPointsData)?.Find(point => point.index == id);
    public WayPointNode? FindMonsterWayPointById(int id) => Exists(m_monsterWayPointsData)?.Find(point => point.index == id);

    public WayPointNode? FindNearestWayPoint(Vector3 position) => Nearest(m_wayPointsData, position, null);
    public WayPointNode? FindMonsterNearestWayPoint(Vector3 position) => Nearest(m_monsterWayPointsData, position, null);

    public WayPointNode? FindFarthestWayPoint(Vector3 position) =>
        Exists(m_wayPointsData) is { } graph ? At(graph, graph.GetFarthestIndexByPos(Ground(position))) : null;

    /// <summary>The nearest point where nobody starts.</summary>
    public WayPointNode? FindNearestWayPointDoNotStart(Vector3 position) => Nearest(m_wayPointsData, position, IsPassed);

    /// <summary>All points where nobody starts, the nearest first, in a list of the pool that the caller gives back.</summary>
    public List<WayPointNode>? FindNearestWayPointsDoNotStart(Vector3 position) => Exists(m_wayPointsData)?.ByDistance(Ground(position));

    /// <summary>The nearest point where nobody starts, out of these places in the list of points.</summary>
    public WayPointNode? FindMonsterNearestWayPointDoNotStart(Vector3 position, List<int>? allowed) => allowed == null ? null
        : Nearest(m_monsterWayPointsData, position, (graph, i) => IsPassed(graph, i) && allowed.Contains(i));

    public Vector3? FindDefualtStartPoint() => OnGround(FindWayPointByName(DefaultStartPoint));

    public Vector3? FindMonsterDefualtStartPoint() => OnGround(FindMonsterWayPointByName(MonsterDefaultStartPoint));

    public Vector3? FindRandomStartPoint() =>
        Exists(m_wayPointsData)?.GetAllStartPoint() is { Count: > 0 } points ? OnGround(points[Dice.Range(0, points.Count)]) : null;

    /// <summary>The server counts start points from 1; 0 when the map has none.</summary>
    public byte FindRandomStartPointIndex() =>
        Exists(m_wayPointsData)?.GetAllStartPoint() is { Count: > 0 } points ? (byte)Dice.Range(1, points.Count + 1) : (byte)0;

    /// <summary>Where the next entry into a map other than the main city asks to start.</summary>
    public uint StartPointId => m_startPointId;

    public void ResetStartPointId() => m_startPointId = 0;

    private static WayPointNode? Nearest(WayPointPlanData? graph, Vector3 position, Func<WayPointPlanData, int, bool>? counts) =>
        Exists(graph) is { } points ? At(points, points.Nearest(Ground(position), counts == null ? null : i => counts(points, i))) : null;

    private static bool IsPassed(WayPointPlanData graph, int i) => graph.Points[i].type == PointNodeType.WayPoint;

    // The graph dies with the objects of its map.
    private static WayPointPlanData? Exists(WayPointPlanData? graph) => graph == null ? null : graph;

    private static WayPointNode? At(WayPointPlanData graph, int index) => index < 0 ? null : graph.Points[index];

    private static Vector2 Ground(Vector3 position) => new(position.x, position.z);

    private static Vector3? OnGround(WayPointNode? point) => point?.pos.GetTerrainPosition();
}
