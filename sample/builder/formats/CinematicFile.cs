/*
 * Turns the text of cinematics into one binary file. FromText goes through the source once and
 * adds each line to the newest clip or to that clip's newest track, so the order of the lines
 * decides what belongs to what. Track heads and commands are encoded as soon as they are read,
 * while the line is at hand for errors. Clips, tracks and frames stay in collections until Write,
 * which must put their counts before them.
 */
using System.Text;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>
/// Cinematics. A source has a line "clip NAME" for each, and in it "camera", "actor NAME …" or "track NAME" for each track. A track has a line for
/// each command: "45 place 0 2 8" for frame 45 of 30 in a second. Objects move only towards the next command of their track, so
/// commands during a move need a track of their own. A cinematic with a camera hides all panels, so dialogue is visible only after
/// "panel PopDialogPanel on", which also shows the other panels of that layer unless the cinematic hides them.
/// </summary>
public static class CinematicFile
{
    /// <summary>
    /// A command's head is its id, its padded name and its size: 4 + 128 + 4 = 136 bytes. This must
    /// match what ReadCommand writes before the values, because the stored size includes the head.
    /// </summary>
    private const int TextLength = 128, VersionLength = 8, CommandHead = 4 + TextLength + 4;
    private const int PlaceCamera = 11, PlaceActor = 21;

    /// <summary>
    /// The file holds the positions of these names, and those of Table: Plain is 0, Camera 1 and
    /// Actor 2. A new name belongs at the end, or the numbers after it shift.
    /// </summary>
    private enum TrackKind { Plain, Camera, Actor }
    private enum Table { GodBase, HeroStars, Monster, MountStar, Npc, EquipSuit, WingBase }
    private enum Wrap { Default = 0, Once = 1, Loop = 2, PingPong = 4, Hold = 8 }

    /// <summary>Each parameter is a type and a name: t is a text, i an integer, f a float, v a vector, b "on" or "off", w a wrap
    /// mode.</summary>
    private static readonly Dictionary<string, (int Id, string Parameters)> Commands = new()
    {
        ["lens"] = (12, "b:flat f:near f:far f:size f:depth f:degrees"),
        ["zoom"] = (13, "f:degrees"),
        ["hand-back"] = (14, "i:way f:seconds"),
        ["play"] = (22, "t:animation w:wrap"),
        ["orbit"] = (23, "f:degrees"),
        ["time"] = (51, "f:scale b:camera-ignores-it b:cinematic-ignores-it"),
        ["screen"] = (101, "i:effect f:a f:b f:c f:d f:e f:f i:mode"),
        ["shake"] = (102, "i:way f:seconds f:power i:curve"),
        ["effect"] = (103, "t:template v:place v:angles v:scale t:layer"),
        ["sound"] = (104, "t:sound b:loops"),
        ["slot-effect"] = (105, "t:template t:slot"),
        ["show"] = (106, "b:shown"),
        ["dialogue"] = (107, "t:lines f:seconds b:switches-itself b:waits"),
        ["say"] = (108, "t:words t:key f:seconds"),
        ["wait"] = (109, "i:updates"),
        ["bars"] = (110, "b:shown f:height"),
        ["fade"] = (111, "f:from f:to i:frames"),
        ["end"] = (112, "b:ends"),
        ["layer"] = (113, "t:layer"),
        ["world"] = (114, "b:runs"),
        ["hide"] = (115, "b:hidden i:range"),
        ["camera-effect"] = (116, "t:template"),
        ["freeze"] = (117, "b:frozen"),
        ["targets-layer"] = (118, "i:range t:layer"),
        ["trigger"] = (119, "i:trigger"),
        ["carry"] = (120, "t:actor t:slot i:kind"),
        ["equipment"] = (121, "i:type b:shown"),
        ["player-here"] = (122, "b:moves"),
        ["scene-effects"] = (123, "b:shown"),
        ["breakables"] = (124, "b:shown"),
        ["panel"] = (125, "t:panel b:shown"),
        ["aside"] = (126, "t:keys f:x f:y f:width i:frames-a-letter i:size i:alignment f:seconds"),
        ["banner"] = (127, "t:template t:title i:size t:subtitle i:size t:top-colour t:bottom-colour f:delay f:seconds"),
        ["grow"] = (128, "i:item t:template t:slot"),
        ["banner-at"] = (129, "f:x f:y"),
    };

    private sealed record Clip(string Name, bool Loops, List<Track> Tracks);

    /// <summary>
    /// Head is encoded data that goes out unchanged before the frames. Frames is sorted by frame
    /// number, so the lines of a track can be in any order; commands of the same frame keep the
    /// order of the source.
    /// </summary>
    private sealed record Track(TrackKind Kind, DataWriter Head, SortedDictionary<int, List<byte[]>> Frames);

    public static byte[] FromText(string file, string text)
    {
        var clips = new List<Clip>();
        foreach (var line in new TextFile(file, text).Lines())
        {
            // A line that begins with none of these words counts as a command for the last track
            // of the last clip. A new clip has no track yet, so a command right below "clip" is an
            // error.
            if (line.TryTake("clip")) clips.Add(new(Short(line, "the name"), line.TryTake("loops"), []));
            else if (clips.Count == 0) throw line.Error("a cinematic begins with \"clip\" and its name.");
            else if (line.TryTake("camera")) clips[^1].Tracks.Add(Begin(TrackKind.Camera, "camera"));
            else if (line.TryTake("track")) clips[^1].Tracks.Add(Begin(TrackKind.Plain, Short(line, "the name")));
            else if (line.TryTake("actor")) clips[^1].Tracks.Add(ReadActor(line));
            else
                ReadCommand(line, clips[^1].Tracks.LastOrDefault()
                    ?? throw line.Error("commands belong below \"camera\", \"actor\" or \"track\"."));
            line.End();
        }
        return Write(clips);
    }

    private static Track Begin(TrackKind kind, string name)
    {
        var head = new DataWriter();
        head.Write((int)kind);
        Pad(head, name);
        return new(kind, head, []);
    }

    // "actor Me self", "actor Date self id -1", "actor Box model Prefabs/Items/box", "actor Boss Monster 3003" or "actor Hero EquipSuit 1004 suit 2".
    private static Track ReadActor(TextFile.Line line)
    {
        var track = Begin(TrackKind.Actor, Short(line, "the name"));
        var isSelf = line.TryTake("self");
        var path = !isSelf && line.TryTake("model") ? Short(line, "the template") : null;
        // Without "self" or "model" the next words must be a table and a row. For the others the
        // table is 0 and the row is optional: "actor Date self id -1" writes 0 and -1.
        var isRow = !isSelf && path == null;
        track.Head.Write(isRow ? (int)line.Choice<Table>("table") : 0);
        track.Head.Write(isRow || line.TryTake("id") ? line.Integer("the row") : 0);
        track.Head.Write(line.TryTake("suit") ? line.Integer("the suit") : 0);
        Pad(track.Head, path ?? "");
        track.Head.Write(isSelf);
        return track;
    }

    private static void ReadCommand(TextFile.Line line, Track track)
    {
        var frame = line.Integer("the frame");
        var name = line.OneOf("command", ["place", .. Commands.Keys]);
        var values = new DataWriter();
        // A parameter is cut by position: "f:near" gives the kind 'f' and the name "near". The
        // entries in Commands therefore need one letter, a colon and a single space between
        // parameters; a double space would give an empty parameter, and taking its first letter
        // would throw.
        if (name == "place") ReadPlace(line, values);
        else foreach (var parameter in Commands[name].Parameters.Split(' ')) ReadValue(line, parameter[0], $"\"{parameter[2..]}\"", values);
        var command = new DataWriter();
        command.Write(name != "place" ? Commands[name].Id : track.Kind == TrackKind.Camera ? PlaceCamera : PlaceActor);
        Pad(command, name);
        // The values have a writer of their own because their size comes before them. For "wait"
        // with its one integer it is 136 + 4 = 140.
        command.Write(CommandHead + values.ToArray().Length);
        command.Write(values.ToArray());
        track.Frames.TryAdd(frame, []);
        track.Frames[frame].Add(command.ToArray());
    }

    // "place X Y Z", then "facing X Y Z" or "turn DEGREES", then "size FACTOR".
    private static void ReadPlace(TextFile.Line line, DataWriter values)
    {
        var place = line.Vector("the place");
        // "facing" takes a point, not a direction: from 0 2 8 facing 0 2 0, the view goes along 0
        // 0 -8. "turn" sets only the angle about the y axis, and without either word the angles
        // are 0.
        var angles = line.TryTake("facing") ? Quaternion.Look(line.Vector("what it faces") - place).EulerAngles
            : new(0, line.TryTake("turn") ? line.Float("the degrees") : 0, 0);
        var size = line.TryTake("size") ? line.Float("the size") : 1;
        values.Floats(place.x, place.y, place.z, angles.x, angles.y, angles.z, size, size, size);
    }

    private static void ReadValue(TextFile.Line line, char kind, string what, DataWriter values)
    {
        // A letter without a case would take no word and write nothing, so a new letter in
        // Commands needs a case here. A vector is read as x, y, z because arguments are evaluated
        // from left to right.
        switch (kind)
        {
            case 't': Pad(values, Short(line, what)); break;
            case 'i': values.Write(line.Integer(what)); break;
            case 'f': values.Write(line.Float(what)); break;
            case 'v': values.Floats(line.Float(what), line.Float(what), line.Float(what)); break;
            case 'b': values.Write(line.OneOf($"value of {what}", "on", "off") == "on" ? 1 : 0); break;
            case 'w': values.Write((int)line.Choice<Wrap>("way to wrap")); break;
        }
    }

    /// <summary>
    /// The limit counts bytes, not letters: 42 letters of three bytes fit with 126, but 43 do not
    /// with 129. Pad relies on this check, because GetBytes throws when the array is too short.
    /// </summary>
    private static string Short(TextFile.Line line, string what) =>
        line.Word(what) is var word && Encoding.UTF8.GetByteCount(word) <= TextLength ? word
        : throw line.Error($"{what} is longer than {TextLength} bytes.");

    private static void Pad(DataWriter writer, string text, int length = TextLength)
    {
        var bytes = new byte[length];
        Encoding.UTF8.GetBytes(text, bytes);
        writer.Write(bytes);
    }

    private static byte[] Write(List<Clip> clips)
    {
        var writer = new DataWriter();
        writer.Write("CINE"u8);
        Pad(writer, "0.0.1", VersionLength);
        // This count has 16 bits; those of tracks, frames and commands have 32.
        writer.Write((ushort)clips.Count);
        foreach (var clip in clips)
        {
            Pad(writer, clip.Name);
            writer.Write(clip.Tracks.Count);
            writer.Write(clip.Loops);
            foreach (var track in clip.Tracks) Write(writer, track);
        }
        return writer.ToArray();
    }

    private static void Write(DataWriter writer, Track track)
    {
        writer.Write(track.Head.ToArray());
        writer.Write(track.Frames.Count);
        // The dictionary enumerates by ascending frame. Commands already carry their heads and
        // sizes, so they are copied as they are.
        foreach (var (frame, commands) in track.Frames)
        {
            writer.Write(frame);
            writer.Write(0);
            writer.Write(commands.Count);
            foreach (var command in commands) writer.Write(command);
        }
    }
}
