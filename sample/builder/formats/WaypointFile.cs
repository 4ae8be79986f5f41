using Common;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The nodes of the map's path graph, linked in both directions.</summary>
public static class WaypointFile
{
    /// <param name="Name">Contains "WayPoint", or is "StartPoint" and a number for an entry point.</param>
    /// <param name="Links">Indices of the linked points.</param>
    public sealed record Point(string Name, float X, float Z, List<int> Links);

    public static byte[] Write(IReadOnlyList<Point> points)
    {
        var writer = new DataWriter();
        writer.Write(points.Select(point => point.Links.Count).DefaultIfEmpty().Max());
        writer.Write(points.Count);
        for (var i = 0; i < points.Count; i++)
        {
            var point = points[i];
            writer.Write(i);
            writer.Text(point.Name);
            writer.Write(point.X);
            writer.Write(point.Z);
            BinarySerializer.Write_Vector3(writer, Facing(point, points));
            BinarySerializer.WriteList_Int32(writer, point.Links);
        }
        return writer.ToArray();
    }

    /// <summary>Players enter the map facing the first linked point.</summary>
    private static Vector3 Facing(Point point, IReadOnlyList<Point> points)
    {
        if (!point.Name.StartsWith("StartPoint")) return Vector3.Zero;
        if (point.Links.Count == 0) return new Vector3(1, 0, 1).Normalized;
        var next = points[point.Links[0]];
        return new Vector3(next.X - point.X, 0, next.Z - point.Z).Normalized;
    }
}
