/*
 * Parses the text of one cast and writes it as bytes. Read sends each line to ReadEvent or
 * ReadSetting by its first word. Events are serialised at once into a buffer of their own, in
 * source order, while settings may come in any order and wait in fields until Write puts them in
 * the order of the format. FromText uses a new instance for each text, so nothing carries over
 * from one cast to the next, and calls Write last, when all lines are read and checked.
 */
namespace Mirad.Sample;

/// <summary>
/// The events of a cast and the settings of its hits. A source has a line for each event, such as "8 Hit" for frame 8 at 30 frames a second,
/// and one for each setting, which starts with its keyword.
/// </summary>
public sealed class SkillFile
{
    /// <summary>
    /// The numbers go into the file, so the order matters: Hit is 2, and a member inserted before
    /// it would change the meaning of all later ones.
    /// </summary>
    private enum Event
    {
        None, PlayVFX, Hit, Missile, TimeScale, PostProcess, ChangePoint, HideBody, BodyScale, TriggerBuff, TriggerSkill, StopVFX, ChangeDir,
        HitLight, FrameFreeze, Recal,
    }

    private enum Reaction { Normal, Dizzy, Float, LieDown }
    private enum ShakeWay { Horizontal, Vertical, Random, Punch }
    /// <summary>
    /// Starts at 1, unlike the other enums here, and is written as a number too: Circle is 1,
    /// AroundTarget 4.
    /// </summary>
    private enum Area { Circle = 1, Sector, Rectangle, AroundTarget }

    /// <summary>
    /// Each word needs a case in ReadSetting. That switch has no default, so a word listed only
    /// here would pass the check in Read and then set nothing.
    /// </summary>
    private static readonly string[] Settings =
        ["length", "move", "camera", "knockback", "flash", "reaction", "hit-effects", "shake", "freeze", "timed", "fixed-area", "area", "limit",
            "phantoms", "rush"];

    /// <summary>
    /// Holds finished bytes. They can't go straight to the output, because the action and the
    /// number of events stand before them.
    /// </summary>
    private readonly DataWriter _events = new();
    private readonly List<(float Time, float Value)> _move = [], _camera = [];
    private readonly List<(float Offset, float Time)> _knockbacks = [];
    private readonly List<float> _flash = [];
    private readonly List<(Reaction Way, bool KnocksBack)> _reactions = [];
    private readonly List<(Area Area, float Ahead, float Reach, float Angle)> _areas = [];
    /// <summary>
    /// Null means that the source has no such line, which Write marks differently from a line with
    /// zeros. A repeated line replaces the one before.
    /// </summary>
    private (ShakeWay Way, float Seconds, float Power, bool NeedsHit)? _shake;
    private (float Delay, float Interval)? _timed;
    private (float Delay, float Interval, float End)? _phantoms;
    private float? _rush;
    private float _limit;
    /// <summary>
    /// _hitLine is the line of the latest Hit, or 0 without one. It is kept for the error message
    /// in FromText.
    /// </summary>
    private int _eventCount, _length, _hitLine;
    private bool _repelsFromCenter, _movesBosses, _showsHits, _freezes, _isFixed;

    public static byte[] FromText(string file, string text)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (!int.TryParse(name, out var action))
            throw new SourceException(file, 0, "the file is named by the number of its action.");
        var skill = new SkillFile();
        foreach (var line in new TextFile(file, text).Lines()) skill.Read(line);
        // Can only be checked after the last line, since an area may stand below the hit that uses
        // it.
        if (skill._hitLine > 0 && skill._areas.Count == 0)
            throw new SourceException(file, skill._hitLine, "without a line \"area …\", this hits nobody.");
        return skill.Write(action);
    }

    private void Read(TextFile.Line line)
    {
        var first = line.Word("an event");
        // A whole number at the start makes the line an event: "8 Hit" is read as frame 8, and the
        // kind follows. Anything else has to be a word from Settings.
        if (int.TryParse(first, out var frame)) ReadEvent(line, frame);
        else
            ReadSetting(line, Settings.Contains(first) ? first
                : throw line.Error($"a line begins with a frame or with one of {string.Join(", ", Settings)}, not with \"{first}\"."));
        line.End();
    }

    private void ReadEvent(TextFile.Line line, int frame)
    {
        var kind = line.Choice<Event>("event");
        _eventCount++;
        _events.Write(frame);
        _events.Write((int)kind);
        // What follows the frame and the kind depends on the kind, and no length is written, so
        // each case must write exactly the fields that a reader expects. None, ChangePoint and
        // ChangeDir have no case because nothing follows them.
        switch (kind)
        {
            case Event.PlayVFX:
                _events.Write(line.Integer("the effect's number"));
                _events.Write(line.TryTake("follows"));
                break;
            case Event.Hit:
                _hitLine = line.Number;
                _events.Write(line.TryTake("knocks-back"));
                break;
            case Event.HideBody:
                // The word is the opposite of the value: "HideBody" writes true, "HideBody off"
                // false.
                _events.Write(!line.TryTake("off"));
                break;
            case Event.TimeScale or Event.BodyScale:
                _events.Write(line.Float("the scale"));
                break;
            case Event.PostProcess:
                var ends = line.TryTake("ends");
                _events.Write(!ends);
                _events.Write(line.Integer("the kind of picture effect"));
                // An ending effect has only its flag and number. Not even a count of 0 follows, so
                // the two forms differ in length.
                if (ends) break;
                var values = Rest(line, "a value");
                _events.Write(values.Count);
                foreach (var value in values) _events.Write(value);
                break;
            case Event.Recal:
                // All three parts are optional but always written: "Recal at-target 2.5" gives 0,
                // true, 2.5, and "Recal" alone gives 0, false, 0.
                _events.Write(line.TryTake("resets") ? 1 : 0);
                _events.Write(line.TryTake("at-target"));
                _events.Write(line.IsEmpty ? 0f : line.Float("the distance"));
                break;
            case Event.Missile or Event.TriggerBuff or Event.TriggerSkill or Event.StopVFX or Event.HitLight or Event.FrameFreeze:
                _events.Write(line.IsEmpty ? 0 : line.Integer("the number"));
                break;
        }
    }

    private void ReadSetting(TextFile.Line line, string setting)
    {
        switch (setting)
        {
            case "length": _length = line.Integer("the length in frames"); break;
            case "move": ReadCurve(line, _move); break;
            case "camera": ReadCurve(line, _camera); break;
            case "knockback":
                // Both words hold for the whole cast: one line that has them is enough, and a
                // later line without them doesn't take them back. Distance and time are kept for
                // each line.
                _repelsFromCenter |= line.TryTake("from-center");
                _movesBosses |= line.TryTake("even-bosses");
                _knockbacks.Add((line.Float("the distance"), line.Float("the seconds")));
                break;
            case "flash": _flash.AddRange(Rest(line, "a value")); break;
            case "reaction": _reactions.Add((line.Choice<Reaction>("reaction"), line.TryTake("knocks-back"))); break;
            case "hit-effects": _showsHits = true; break;
            case "shake":
                // The values of a tuple are evaluated from left to right, so their order here is
                // also the order of the words in the source. Swapping two of them changes the
                // syntax.
                _shake = (line.Choice<ShakeWay>("way of shaking"), line.Float("the seconds"), line.Float("the power"), line.TryTake("on-hit"));
                break;
            case "freeze": _freezes = true; break;
            case "timed": _timed = (line.Float("the delay in ms"), line.Float("the time between hits in ms")); break;
            case "fixed-area": _isFixed = true; break;
            case "area":
                var area = line.Choice<Area>("area");
                // The reach is read before the tuple is built because it comes first in the
                // source, though the distance ahead is stored before it. "area Sector 5 ahead 2
                // angle 90" becomes Sector, 2, 5, 90.
                var reach = line.Float("the reach");
                _areas.Add((area, line.TryTake("ahead") ? line.Float("the distance ahead") : 0, reach, line.TryTake("angle")
                    ? line.Float("the angle") : 0));
                break;
            case "limit": _limit = line.Float("the reach to a target"); break;
            case "phantoms": _phantoms = (line.Float("the delay"), line.Float("the time between them"), line.Float("the end")); break;
            case "rush": _rush = line.Float("the seconds"); break;
        }
    }

    private static List<float> Rest(TextFile.Line line, string what)
    {
        var values = new List<float>();
        while (!line.IsEmpty) values.Add(line.Float(what));
        return values;
    }

    /// <summary>
    /// Takes pairs up to the end of the line: "move 0 0 0.5 3" gives the keys (0, 0) and (0.5, 3).
    /// A second line of the same setting adds its keys after these, and they are not sorted.
    /// </summary>
    private static void ReadCurve(TextFile.Line line, List<(float, float)> keys)
    {
        while (!line.IsEmpty) keys.Add((line.Float("the time"), line.Float("the distance")));
    }

    /// <summary>
    /// Writes the fields without names or offsets, so order and width of each value are the format.
    /// Optional parts follow one of two patterns: either a flag or count with nothing after it, or
    /// a flag with zeros in place of the values.
    /// </summary>
    private byte[] Write(int action)
    {
        var writer = new DataWriter();
        writer.Write(action);
        writer.Write(_eventCount);
        writer.Write(_events.ToArray());
        WriteCurve(writer, _move);
        WriteCurve(writer, _camera);
        writer.Write(_length);
        writer.Write(1);
        writer.Write(_repelsFromCenter ? 1 : 0);

        writer.Write(_knockbacks.Count > 0);
        // Without knockbacks the flag above is all there is; the bosses' flag and the count are
        // left out as well.
        if (_knockbacks.Count > 0)
        {
            writer.Write(_movesBosses);
            writer.Write(true);
            writer.Write(_knockbacks.Count);
            foreach (var (offset, time) in _knockbacks) Floats(writer, offset, time);
        }
        writer.Write(_flash.Count);
        foreach (var value in _flash) writer.Write(value);
        writer.Write(_reactions.Count);
        foreach (var (way, knocksBack) in _reactions)
        {
            writer.Write((int)way);
            writer.Write(knocksBack);
        }
        writer.Write(_showsHits);
        writer.Write(_shake != null);
        // Written even without a shake, as false. Only the way, the seconds and the power depend
        // on the shake being there.
        writer.Write(_shake?.NeedsHit ?? false);
        if (_shake is { } shake)
        {
            writer.Write((int)shake.Way);
            Floats(writer, shake.Seconds, shake.Power);
            writer.Write(0);
        }
        writer.Write(_freezes);
        writer.Write(_timed == null ? 0 : 1);
        // The two floats are always written, as zeros without a "timed" line. The phantoms below
        // work the same way, but the rush time is left out when it isn't set.
        Floats(writer, _timed?.Delay ?? 0, _timed?.Interval ?? 0);
        // Written inverted: a "fixed-area" line gives false, and true is the default.
        writer.Write(!_isFixed);
        writer.Write(true);
        writer.Write(_areas.Count);
        foreach (var (area, ahead, reach, angle) in _areas)
        {
            writer.Write((int)area);
            Floats(writer, ahead, reach, angle);
        }
        writer.Write(_limit);
        writer.Write(_phantoms != null);
        Floats(writer, _phantoms?.Delay ?? 0, _phantoms?.Interval ?? 0, _phantoms?.End ?? 0);
        writer.Write(_rush != null);
        if (_rush is { } rush) writer.Write(rush);
        return writer.ToArray();
    }

    private static void WriteCurve(DataWriter writer, List<(float Time, float Value)> keys)
    {
        // An empty curve is a single false, without a count.
        writer.Write(keys.Count > 0);
        if (keys.Count == 0) return;
        writer.Write(true);
        writer.Write(keys.Count);
        for (var i = 0; i < keys.Count; i++)
        {
            // The slope between the neighbouring keys, so that the curve doesn't stop at a key. Beside a level stretch it has to, or it overshoots.
            var (before, after) = (keys[Math.Max(i - 1, 0)], keys[Math.Min(i + 1, keys.Count - 1)]);
            // Exact equality with one neighbour is enough to make a key level. The index checks
            // keep the first and last key from being compared with themselves, which would make
            // them level every time.
            var isLevel = i > 0 && before.Value == keys[i].Value || i < keys.Count - 1 && after.Value == keys[i].Value;
            // For the keys (0, 0), (1, 2), (2, 6) the middle slope is (6 - 0) / (2 - 0) = 3. The
            // ends use their only neighbour: 2 for the first, 4 for the last. The comparison of
            // times prevents a division by zero for a single key or for keys at the same time.
            var slope = !isLevel && after.Time > before.Time ? (after.Value - before.Value) / (after.Time - before.Time) : 0;
            Floats(writer, keys[i].Time, keys[i].Value, slope, slope);
            writer.Write(0);
        }
    }

    private static void Floats(DataWriter writer, params ReadOnlySpan<float> values)
    {
        foreach (var value in values) writer.Write(value);
    }
}
