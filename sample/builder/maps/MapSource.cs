using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>
/// A map's source: its terrain, objects, monsters and NPCs, and the walkable area. Positions are x (east) and z (north) in metres from the
/// middle; here they are converted to world coordinates, see <see cref="Middle"/>.
/// </summary>
public sealed class MapSource
{
    public sealed record Path(Vector2 From, Vector2 To, float Width);
    public sealed record Spot(Vector2 Center, float Radius);
    public sealed record Placed(string Name, Vector2 At, float Turn, float Size) { internal Scenery.Thing Kind => Scenery.All[Name]; }
    public sealed record Scatter(string Name, int Count, float From, float To) { internal Scenery.Thing Kind => Scenery.All[Name]; }
    public sealed record Point(string Name, Vector2 At, List<string> Links);
    /// <summary>Line is the line in the source, for error messages.</summary>
    public sealed record Being(int Data, Vector2 At, float Turn) { public int Line { get; init; } }
    /// <summary>An object to pick up, and the pet, relic or holy shield that the player gets; 0 for none.</summary>
    public sealed record Find(int Data, Vector2 At, int Pet, int Relic, int Shield) { public int Line { get; init; } }
    public sealed record Light(Vector2 At, string Color, float Strength);
    /// <summary>A jump pad, which throws players to another point.</summary>
    public sealed record Pad(int Id, Vector2 At, Vector2 To) { public int Line { get; init; } }
    public sealed record Gate(int Data, Vector2 At, int Target, Vector2 Arrival) { public int Line { get; init; } }

    /// <summary>The middle in world coordinates. The game treats positions with x or z of 0 or less as missing.</summary>
    public static readonly Vector2 Middle = new(100, 100);

    // The size of its image and path grid, and their build time, grow with the square of this.
    private const int MaxSize = 1000;

    private static readonly string[] Settings =
        ["id", "size", "hills", "fog", "ground", "hour", "path", "square", "pond", "put", "light", "scatter", "way", "start", "place", "statue",
            "npc", "giver", "monster", "gate", "collection", "machine", "pad", "client-run", "lightmap", "rain"];

    /// <summary>The name of its files and of its scene.</summary>
    public required string Name { get; init; }
    public required string File { get; init; }
    public int Id { get; private set; }

    /// <summary>The walkable distance from the middle, in metres.</summary>
    public float Size { get; private set; } = 50;

    /// <summary>The height of the ground inside, and that of the hills around it.</summary>
    public (float Inner, float Outer) Hills { get; private set; } = (0.3f, 14);
    public (float From, float To) Fog { get; private set; } = (30, 105);
    public string Ground { get; private set; } = "meadow";

    /// <summary>Its light. A map that says nothing has daylight.</summary>
    internal Hour Hour { get => field ?? Hour.All[Ground == "autumn" ? "afternoon" : "noon"]; private set; }
    public bool IsClientRun { get; private set; }

    /// <summary>True if objects cast shadows on the ground. The map needs a weather whose lightmap is 0.</summary>
    public bool HasLightmap { get; private set; }

    /// <summary>The centres of the squares with rain effects.</summary>
    public List<Vector2> Showers { get; } = [];

    public List<Path> Paths { get; } = [];
    public List<Spot> Squares { get; } = [];
    public List<Spot> Ponds { get; } = [];
    public List<Placed> Things { get; } = [];
    public List<Light> Lights { get; } = [];
    public List<Scatter> Scattered { get; } = [];
    public List<Point> Points { get; } = [];

    /// <summary>Positions for townsfolk, by number.</summary>
    public List<Being> Places { get; } = [];

    /// <summary>Positions for the statues of the top players, by rank.</summary>
    public List<Being> Statues { get; } = [];
    public List<Being> Npcs { get; } = [];

    /// <summary>NPCs that tasks lead to. They are in the map's own file, so that the client can find the way before it sees them.</summary>
    public List<Being> Givers { get; } = [];
    public List<Being> Monsters { get; } = [];
    public List<Find> Collections { get; } = [];
    public List<Being> Machines { get; } = [];
    public List<Gate> Gates { get; } = [];
    public List<Pad> Pads { get; } = [];

    public Vector2 Start => Points.Find(point => point.Name == "StartPoint1")?.At
        ?? throw new SourceException(File, 0, "a line \"start 1 …\" must tell where players arrive.");

    public static MapSource Read(string file, string text)
    {
        var map = new MapSource { File = file, Name = System.IO.Path.GetFileNameWithoutExtension(file) };
        foreach (var line in new TextFile(file, text).Lines())
        {
            map.Read(line, line.OneOf("setting", Settings));
            line.End();
        }
        if (map.Id == 0) throw new SourceException(file, 0, "a line \"id …\" must give the map's number.");
        foreach (var point in map.Points)
        {
            if (point.Links.FirstOrDefault(link => map.Points.TrueForAll(other => other.Name != link)) is { } lost)
                throw SourceException.Unknown(file, 0, $"point that {point.Name} leads to:", lost, map.Points.Select(other => other.Name));
        }
        return map;
    }

    private void Read(TextFile.Line line, string setting)
    {
        switch (setting)
        {
            case "id": Id = line.Integer("the number"); break;
            case "size":
                Size = line.Float("the number of metres");
                if (Size is < 1 or > MaxSize) throw line.Error($"a map reaches from 1 to {MaxSize} metres around its middle.");
                break;
            case "hills": Hills = (line.Float("the inner height"), line.Float("the outer height")); break;
            case "fog": Fog = (line.Float("the start"), line.Float("the end")); break;
            case "ground": Ground = line.OneOf("ground", "meadow", "autumn", "ruins"); break;
            case "hour": Hour = Hour.All[line.OneOf("hour", [.. Hour.All.Keys])]; break;
            case "client-run": IsClientRun = true; break;
            case "rain": Showers.Add(At(line)); break;
            case "lightmap": HasLightmap = true; break;
            case "path": Paths.Add(new(At(line), At(line), line.IsEmpty ? 3 : line.Float("the width"))); break;
            case "square": Squares.Add(new(At(line), line.Float("the radius"))); break;
            case "pond": Ponds.Add(new(At(line), line.Float("the radius"))); break;
            case "put":
                var thing = line.OneOf("thing", [.. Scenery.All.Keys]);
                Things.Add(new(thing, At(line), line.IsEmpty ? 0 : line.Float("the turn in degrees"), line.IsEmpty ? 1
                    : line.Float("the size")));
                break;
            case "light": Lights.Add(new(At(line), line.OneOf("colour", [.. Palette.Lights.Keys]), line.Float("the strength"))); break;
            case "scatter":
                Scattered.Add(new(line.OneOf("thing", [.. Scenery.All.Keys]), line.Integer("the count"), line.Float("the nearest"),
                line.Float("the farthest"))); break;
            case "way" or "start":
                var name = setting == "start" ? $"StartPoint{line.Integer("the number")}" : "WayPoint_" + line.Word("the name");
                if (Points.Exists(other => other.Name == name)) throw line.Error($"there is already a point {name}.");
                var point = new Point(name, At(line), []);
                while (!line.IsEmpty) point.Links.Add("WayPoint_" + line.Word("the next point"));
                Points.Add(point);
                break;
            case "place": Places.Add(new(New(line, "the number", Places.Select(place => place.Data)), At(line), 0)); break;
            case "statue": Statues.Add(One(line)); break;
            case "npc": Npcs.Add(One(line)); break;
            case "giver": Givers.Add(One(line, Givers.Select(giver => giver.Data))); break;
            case "monster": Monsters.Add(One(line)); break;
            case "machine": Machines.Add(One(line)); break;
            case "collection":
                Collections.Add(new(line.Integer("the row of its table"), At(line), Gift(line, "pet"), Gift(line, "relic"),
                    Gift(line, "shield"))
                { Line = line.Number });
                break;
            case "pad": Pads.Add(new(New(line, "its number", Pads.Select(pad => pad.Id)), At(line), At(line)) { Line = line.Number }); break;
            case "gate":
                Gates.Add(new(line.Integer("the row of Dungeon_Teleport"), At(line), line.Integer("the map behind it"), At(line))
                { Line = line.Number });
                break;
        }

        static Vector2 At(TextFile.Line line) => Middle + new Vector2(line.Float("x"), line.Float("z"));
        static int Gift(TextFile.Line line, string kind) => line.TryTake(kind) ? line.Integer($"the row of the {kind}") : 0;
        static Being One(TextFile.Line line, IEnumerable<int>? known = null) =>
            new(New(line, "the row of its table", known ?? []), At(line), line.IsEmpty ? 180 : line.Float("the turn in degrees"))
            { Line = line.Number };

        // Of two things with the same number the game knows only one.
        static int New(TextFile.Line line, string what, IEnumerable<int> known)
        {
            var number = line.Integer(what);
            return known.Contains(number) ? throw line.Error($"there is already a {number}.") : number;
        }
    }
}
