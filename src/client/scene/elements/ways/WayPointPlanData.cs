using Common;
using Mirad;
using Network.Messages;
using ZuzOzidi;

namespace MapElement;

/// <summary>The points of a map and the links between them. Distances are measured on the ground; of equal ones the first point is taken.</summary>
public sealed partial class WayPointPlanData : Behaviour, IWayPointGraph
{
    private bool m_checkDynamic = true;
    private WayPointNode[] m_pointInfo = [];
    private int m_maxNeighborNumber;

    public ReadOnlySpan<WayPointNode> Points => m_pointInfo;

    /// <summary>Knows which ways are currently open.</summary>
    public Navigator? Navigator { get; set; }

    public bool CheckDynamic { get => m_checkDynamic; set => m_checkDynamic = value; }

    /// <summary>Reads a file of points into the graph of an object; what was read before an error is kept. A missing file gives no graph.</summary>
    public static void LoadWayPointDate(GameObject pointParent, string path)
    {
        var host = Navigator.Host;
        if (!host.FileExist(path)) return;
        try
        {
            using var stream = host.OpenFileStream(path) ?? throw new IOException("The file cannot be opened.");
            using var reader = new BinaryReader(stream);
            pointParent.GetOrAdd<WayPointPlanData>().Read(reader);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{e}");
            host.OfferToRepairAssets();
        }
    }

    private void Read(BinaryReader reader)
    {
        // The highest number of neighbours, which is computed from the points instead.
        reader.ReadInt32();
        var count = reader.ReadInt32();
        if (count < 0) throw new InvalidDataException($"The file claims to have {count} points.");
        var points = new List<WayPointNode>();
        try
        {
            for (; count > 0; count--) points.Add(ReadPoint(reader));
        }
        finally
        {
            Take([.. points]);
        }
    }

    // Removes links to points that don't exist; the path search would fail on them.
    private void Take(WayPointNode[] points)
    {
        foreach (var point in points) point.neighbors.RemoveAll(next => next < 0 || next >= points.Length);
        m_pointInfo = points;
        m_maxNeighborNumber = points.Select(point => point.neighbors.Count).DefaultIfEmpty().Max();
    }

    private static PointNodeType TypeOf(string name) => name.Contains("WayPoint") ? PointNodeType.WayPoint : PointNodeType.StartPoint;

    private static WayPointNode ReadPoint(BinaryReader reader)
    {
        var point = new WayPointNode { index = reader.ReadInt32(), name = reader.ReadText() };
        point.pos = new Vector3(reader.ReadSingle(), 0, reader.ReadSingle()).GetTerrainPosition();
        point.forward = reader.ReadVector();
        point.neighbors = MessageSerializer.ReadList_Int32(reader) ?? [];
        point.type = TypeOf(point.name);
        return point;
    }

    public int GetNumNodes() => m_pointInfo.Length;
    public int GetMaxNeighborNumber() => m_maxNeighborNumber;
    public Vector3 GetPosByIndex(int index) => m_pointInfo[index].pos;
    public bool IsNodeBlocked(int index, bool checkDynamic) => m_pointInfo.Length == 0 || m_pointInfo[index].neighbors.Count == 0;
    public float GetGCost(int startIndex, int destIndex) => (GetPosByIndex(startIndex) - GetPosByIndex(destIndex)).Length;
    public float GetHCost(int startIndex, int goalIndex) => 2 * GetGCost(startIndex, goalIndex);

    public int GetNeighbors(int index, ref int[] neighbors)
    {
        if (m_checkDynamic && Navigator == null) return 0;
        var point = m_pointInfo[index];
        for (var i = 0; i < point.neighbors.Count; i++)
        {
            var next = point.neighbors[i];
            var open = !m_checkDynamic || Navigator!.CanGoDirect(Ground(point), Ground(m_pointInfo[next]), true);
            neighbors[i] = open ? next : -1;
        }
        return point.neighbors.Count;
    }

    private static Vector2 Ground(WayPointNode point) => new(point.pos.x, point.pos.z);

    public int GetNearestIndexBypos(Vector2 point, bool checkCanGo) => Navigator == null ? -1
        : Nearest(point, (Navigator, point, checkCanGo), static (ask, node, _) => !ask.checkCanGo
            || ask.Navigator.CanGoDirect(Ground(node), ask.point, true));

    /// <summary>Index of the nearest point that isn't a start point; -1 when there is none.</summary>
    public int GetNearestWaypointIndexBypos(Vector2 pos) => Nearest(pos, PointNodeType.WayPoint, static (type, node, _) => node.type == type);

    /// <summary>Index of the nearest point that isn't a start point, among these indices.</summary>
    public int GetNearestWaypointIndexBypos(Vector2 pos, List<int>? list) => list == null ? -1
        : Nearest(pos, list, static (allowed, node, i) => node.type == PointNodeType.WayPoint && allowed.Contains(i));

    // The predicate gets its data as an argument, so that no closure is allocated: this is called every frame for the arrows on the ground.
    private int Nearest<T>(Vector2 place, T given, Func<T, WayPointNode, int, bool> counts)
    {
        var best = -1;
        var nearest = float.MaxValue;
        for (var i = 0; i < m_pointInfo.Length; i++)
        {
            var distance = SqrDistance(m_pointInfo[i], place);
            if (distance >= nearest || !counts(given, m_pointInfo[i], i)) continue;
            (best, nearest) = (i, distance);
        }
        return best;
    }

    /// <summary>-1 when there are no points.</summary>
    public int GetFarthestIndexByPos(Vector2 place)
    {
        var best = -1;
        float farthest = -1;
        for (var i = 0; i < m_pointInfo.Length; i++)
        {
            var distance = SqrDistance(m_pointInfo[i], place);
            if (distance <= farthest) continue;
            (best, farthest) = (i, distance);
        }
        return best;
    }

    /// <summary>All points that aren't start points, the nearest first, in a pooled list that the caller returns.</summary>
    public List<WayPointNode> SortedByDistance(Vector2 place)
    {
        var sorted = ListPool<WayPointNode>.Get();
        foreach (var point in m_pointInfo)
            if (point.type == PointNodeType.WayPoint) sorted.Add(point);
        sorted.Sort((a, b) => SqrDistance(a, place).CompareTo(SqrDistance(b, place)));
        return sorted;
    }

    public List<WayPointNode> GetAllStartPoint() => [.. m_pointInfo.Where(point => point.type == PointNodeType.StartPoint)];

    /// <summary>Null for -1.</summary>
    public WayPointNode? At(int index) => index < 0 ? null : m_pointInfo[index];

    public WayPointNode? Find(string name)
    {
        foreach (var point in m_pointInfo)
            if (point.name == name) return point;
        return null;
    }

    public WayPointNode? Find(int index)
    {
        foreach (var point in m_pointInfo)
            if (point.index == index) return point;
        return null;
    }

    private static float SqrDistance(WayPointNode point, Vector2 place)
    {
        float x = point.pos.x - place.x, z = point.pos.z - place.y;
        return x * x + z * z;
    }
}
