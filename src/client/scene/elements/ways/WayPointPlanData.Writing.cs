/*
 * Turns the WayPoint objects under a parent into the file that WayPointPlanData reads.
 * GenWayPointDate numbers the points and completes one-sided links, NodeOf converts each point,
 * Take cleans the links and finds the highest neighbour count, and Write stores the result.
 * Numbering has to be finished before NodeOf runs, because links are saved as the m_id of the
 * neighbours.
 */
using Network.Messages;

namespace MapElement;

// For the map editor.
public sealed partial class WayPointPlanData
{
    private static readonly string[] s_facingPoints = [.. Enumerable.Range(1, 6).Select(number => $"StartPoint{number}")];

    /// <summary>Builds the graph of the points under a parent, with every link in both directions, and writes it.</summary>
    public static void GenWayPointDate(GameObject? pointParent, string path)
    {
        // Without a parent or points nothing is written, and an existing file stays as it is.
        if (pointParent == null || pointParent.GetAllInChildren<WayPoint>(true) is not { Length: > 0 } points) return;
        foreach (var (index, point) in points.Index())
        {
            point.m_id = index;
            // Adding while the query runs is possible because only other points' lists grow; a
            // point linked to itself already contains itself and is filtered out.
            foreach (var other in point.m_neighbors.Where(other => !other.m_neighbors.Contains(point)))
                other.m_neighbors.Add(point);
        }
        var graph = pointParent.GetOrAdd<WayPointPlanData>();
        graph.Take([.. points.Select(NodeOf)]);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var writer = new BinaryWriter(File.Create(path));
        graph.Write(writer);
    }

    private static WayPointNode NodeOf(WayPoint point)
    {
        var name = point.GameObject.Name;
        if (point.m_neighbors.Count == 0)
            Log.Error($"The WayPoint Child is Null, Please Check, This is Info -> {name}");
        return new()
        {
            index = point.m_id, name = name, type = TypeOf(name), pos = point.Transform.Position, forward = GenForwardInfo(point),
            neighbors = point.m_neighbors.ConvertAll(other => other.m_id),
        };
    }

    /// <summary>A player who starts on a point faces its first neighbour.</summary>
    public static Vector3 GenForwardInfo(WayPoint point)
    {
        // Only StartPoint1 to StartPoint6 get a direction; other points store zero.
        if (!s_facingPoints.Contains(point.GameObject.Name)) return Vector3.Zero;
        var way = point.m_neighbors is [var next, ..] ? next.Transform.Position - point.Transform.Position : Vector3.One;
        // Height is dropped before normalizing: a neighbour at an offset of (3, 5, 4) gives (0.6,
        // 0, 0.8).
        return new Vector3(way.x, 0, way.z).Normalized;
    }

    private void Write(BinaryWriter writer)
    {
        writer.Write(m_maxNeighborNumber);
        writer.Write(m_pointInfo.Length);
        foreach (var point in m_pointInfo)
        {
            writer.Write(point.index);
            writer.WriteText(point.name);
            // Only x and z are stored, as ReadPoint takes the height from the terrain; the order
            // of the fields must match that method.
            writer.Write(point.pos.x);
            writer.Write(point.pos.z);
            writer.Write(point.forward);
            MessageSerializer.WriteList_Int32(writer, point.neighbors);
        }
    }
}
