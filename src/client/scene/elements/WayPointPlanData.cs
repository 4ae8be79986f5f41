using Mirad;
using Network.Messages;
using ZuzOzidi;

namespace MapElement;

/// <summary>The points of a map and the ways between them. Distances are those on the ground, and of equal ones the first point wins.</summary>
public sealed partial class WayPointPlanData : Behaviour, IWayPointGraph
{
    private WayPointNode[] m_pointInfo = [];
    private int m_maxNeighborNumber;

    public ReadOnlySpan<WayPointNode> Points => m_pointInfo;

    /// <summary>Tells which ways are open now.</summary>
    public Navigator? Navigator { get; set; }

    public bool CheckDynamic { get; set; } = true;

    /// <summary>Reads the points of a map file; what was read before an error stays.</summary>
    public void Read(BinaryReader reader)
    {
        // The points themselves tell how many ways one has at most.
        reader.ReadInt32();
        int count = reader.ReadInt32();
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

    // A way to a point that isn't there would end the search for every path near it.
    private void Take(WayPointNode[] points)
    {
        foreach (var point in points) point.neighbors.RemoveAll(next => next < 0 || next >= points.Length);
        m_pointInfo = points;
        m_maxNeighborNumber = points.Select(point => point.neighbors.Count).DefaultIfEmpty().Max();
    }

    private static PointNodeType TypeOf(string name) => name.Contains("WayPoint") ? PointNodeType.WayPoint : PointNodeType.StartPoint;

    private static WayPointNode ReadPoint(BinaryReader reader)
    {
        var point = new WayPointNode { index = reader.ReadInt32(), name = MessageSerializer.Read_String(reader) };
        point.pos = new Vector3(reader.ReadSingle(), 0, reader.ReadSingle()).GetTerrainPosition();
        point.forward = new Vector3(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
        point.neighbors = MessageSerializer.ReadList_Int32(reader) ?? [];
        point.type = TypeOf(point.name);
        return point;
    }

    public int GetNumNodes() => m_pointInfo.Length;
    public int GetMaxNeighborNumber() => m_maxNeighborNumber;
    public Vector3 GetPosition(int index) => m_pointInfo[index].pos;
    public bool IsNodeBlocked(int index, bool checkDynamic) => m_pointInfo.Length == 0 || m_pointInfo[index].neighbors.Count == 0;
    public float GetGCost(int startIndex, int destIndex) => (GetPosition(startIndex) - GetPosition(destIndex)).Length;
    public float GetHCost(int startIndex, int goalIndex) => 2 * GetGCost(startIndex, goalIndex);

    public int GetNeighbors(int index, ref int[] neighbors)
    {
        if (CheckDynamic && Navigator == null) return 0;
        var point = m_pointInfo[index];
        for (int i = 0; i < point.neighbors.Count; i++)
        {
            int next = point.neighbors[i];
            bool open = !CheckDynamic || Navigator!.CanGoDirect(Ground(point), Ground(m_pointInfo[next]), true);
            neighbors[i] = open ? next : -1;
        }
        return point.neighbors.Count;
    }

    private static Vector2 Ground(WayPointNode point) => new(point.pos.x, point.pos.z);

    public int GetNearestIndexBypos(Vector2 point, bool checkCanGo)
    {
        if (Navigator == null) return -1;
        return Nearest(point, checkCanGo ? i => Navigator.CanGoDirect(Ground(m_pointInfo[i]), point, true) : null);
    }

    /// <summary>The nearest of the points that count; -1 when none does.</summary>
    public int Nearest(Vector2 place, Func<int, bool>? counts = null)
    {
        int best = -1;
        float nearest = float.MaxValue;
        for (int i = 0; i < m_pointInfo.Length; i++)
        {
            float distance = SqrDistance(m_pointInfo[i], place);
            if (distance >= nearest || counts?.Invoke(i) == false) continue;
            (best, nearest) = (i, distance);
        }
        return best;
    }

    /// <summary>-1 when there are no points.</summary>
    public int GetFarthestIndexByPos(Vector2 place)
    {
        int best = -1;
        float farthest = -1;
        for (int i = 0; i < m_pointInfo.Length; i++)
        {
            float distance = SqrDistance(m_pointInfo[i], place);
            if (distance <= farthest) continue;
            (best, farthest) = (i, distance);
        }
        return best;
    }

    /// <summary>All points where nobody starts, the nearest first, in a list of the pool that the caller gives back.</summary>
    public List<WayPointNode> ByDistance(Vector2 place)
    {
        var sorted = ListPool<WayPointNode>.Get();
        foreach (var point in m_pointInfo)
            if (point.type == PointNodeType.WayPoint) sorted.Add(point);
        sorted.Sort((a, b) => SqrDistance(a, place).CompareTo(SqrDistance(b, place)));
        return sorted;
    }

    public List<WayPointNode> GetAllStartPoint() => [.. m_pointInfo.Where(point => point.type == PointNodeType.StartPoint)];

    public WayPointNode? Find(Predicate<WayPointNode> match) => Array.Find(m_pointInfo, match);

    private static float SqrDistance(WayPointNode point, Vector2 place)
    {
        float x = point.pos.x - place.x, z = point.pos.z - place.y;
        return x * x + z * z;
    }
}
