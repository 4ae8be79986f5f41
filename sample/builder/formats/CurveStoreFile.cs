/*
 * Reads named curves from text and writes them as one binary file. FromText gives nodes and speeds
 * to the last curve begun, checks what can be judged only once a curve is complete, and then
 * passes the curves to Write in source order. A mistake throws before any bytes are returned.
 */
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The named paths. Each starts with a line "curve NAME KIND", followed by a line for each node and one for its speeds.</summary>
public static class CurveStoreFile
{
    /// <summary>
    /// Written by position, Hermite as 0 to BSpline as 2, so the order must stay.
    /// </summary>
    private enum Kind { Hermite, Bezier, BSpline }

    private sealed record Path(string Name, Kind Kind, bool IsClosed, float Tension)
    {
        public List<(Vector3 Place, float? Tension)> Nodes { get; } = [];
        public List<(float Time, float Value)> Speeds { get; } = [];
    }

    public static byte[] FromText(string file, string text)
    {
        var paths = new List<Path>();
        foreach (var line in new TextFile(file, text).Lines())
        {
            var word = line.OneOf("word", "curve", "node", "speed");
            if (word == "curve") paths.Add(Begin(line, paths));
            else if (paths.Count == 0) throw line.Error($"a {word} belongs below a line that begins with \"curve\".");
            else if (word == "node") paths[^1].Nodes.Add((line.Vector("the node"), line.TryTake("tension") ? line.Float("the tension") : null));
            else while (!line.IsEmpty) paths[^1].Speeds.Add((line.Float("the fraction of the way"), line.Float("the speed")));
            line.End();
        }
        if (paths.Find(path => path.Nodes.Count == 0) is { } empty)
            throw new SourceException(file, 0, $"the curve \"{empty.Name}\" has no nodes.");
        // A closed Bezier curve returns to its first node, so a segment adds three nodes: 6 make
        // two segments, 7 are refused.
        if (paths.Find(path => path is { Kind: Kind.Bezier, IsClosed: true } && path.Nodes.Count % 3 != 0) is { } open)
            throw new SourceException(file, 0, $"the closed Bezier curve \"{open.Name}\" needs 3 nodes for each of its segments.");
        var writer = new DataWriter();
        writer.Write(paths.Count);
        foreach (var path in paths) Write(writer, path);
        return writer.ToArray();
    }

    private static Path Begin(TextFile.Line line, List<Path> known)
    {
        var name = line.Word("the name");
        if (known.Exists(path => path.Name == name)) throw line.Error($"there is already a curve \"{name}\".");
        return new(name, line.Choice<Kind>("kind of curve"), line.TryTake("closed"), line.TryTake("tension") ? line.Float("the tension") : 0.5f);
    }

    private static void Write(DataWriter writer, Path path)
    {
        writer.Write(path.Nodes.Count);
        foreach (var (place, tension) in path.Nodes) writer.Floats(place.x, place.y, place.z, tension ?? path.Tension);
        writer.Write((int)path.Kind);
        // Nodes without a tension were written with the curve's, so only this flag shows whether a
        // node has its own.
        writer.Write(path.Nodes.Exists(node => node.Tension != null));
        writer.Write(path.Tension);
        writer.Write(path.IsClosed);
        writer.Write(path.Name);
        // Without speeds the value is 1 all the way; "speed 0 2 1 4" gives 2 at 0 and 4 at 1.
        var keys = Curve.Linear(path.Speeds.Count > 0 ? [.. path.Speeds] : [(0, 1), (1, 1)]).Keys;
        writer.Write(keys.Count);
        foreach (var key in keys)
        {
            writer.Floats(key.Time, key.Value, key.InTangent, key.OutTangent);
            writer.Write(0);
        }
    }
}
