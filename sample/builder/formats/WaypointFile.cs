using Common;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The points between which ways are planned, linked both ways.</summary>
public static class WaypointFile
{
    /// <param name="Name">With "WayPoint" in it, or "StartPoint" and a number for a place where players arrive.</param>
    /// <param name="Links">Positions of other points in the list.</param>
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

    /// <summary>Players arrive looking at the first point they can go to.</summary>
    private static Vector3 Facing(Point point, IReadOnlyList<Point> points)
    {
        if (!point.Name.StartsWith("StartPoint")) return Vector3.Zero;
        if (point.Links.Count == 0) return new Vector3(1, 0, 1).Normalized;
        var next = points[point.Links[0]];
        return new Vector3(next.X - point.X, 0, next.Z - point.Z).Normalized;
    }
}
