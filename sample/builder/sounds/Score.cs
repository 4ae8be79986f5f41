/*
 * Turns a text of music into pieces that Ensemble can play. The constructor hands each line to
 * Read by its first word: settings hold for the whole file, tune and chords extend the part begun
 * last, and play copies a part's tones into the piece begun last. So a part must be complete
 * before a line plays it, while settings may come anywhere, as they are used only after the whole
 * text is read.
 */
namespace Mirad.Sample;

/// <summary>A text of music. sample/music/City.txt explains the notation.</summary>
internal sealed class Score
{
    private readonly List<Part> _parts = [];
    private readonly HashSet<string> _settings = [];
    private float _tempo = 100, _beats = 4;

    private sealed record Part(string Name)
    {
        public Voice Tune { get; } = new();
        public Voice Chords { get; } = new();
    }

    /// <summary>What the game knows as one sound. Tones are placed from its beginning.</summary>
    /// <param name="Line">Where it is written.</param>
    public sealed record Piece(string Path, bool Loops, TextFile.Line Line)
    {
        public int Bars { get; set; }
        public List<Tone> Strings { get; } = [];
        public List<Tone> Flute { get; } = [];
        public List<Tone> Chords { get; } = [];
    }

    public List<Piece> Pieces { get; } = [];

    /// <summary>
    /// With the defaults, 4 * 60 / 100 = 2.4. The limits in Read keep it between 0.15 and 48, so it
    /// is never zero or infinite.
    /// </summary>
    public float SecondsOfBar => _beats * 60 / _tempo;

    /// <summary>The order in which a bar's chord is plucked, from 1 for its lowest note.</summary>
    public List<int> Pluck { get; private set; } = [1];

    /// <summary>What the drum plays in each bar, if there is one.</summary>
    public Voice Drum { get; } = new();

    public string Around { get; private set; } = "";

    public Score(string file, string text)
    {
        foreach (var line in new TextFile(file, text).Lines())
        {
            // A new word needs a case in Read too: the switch there has no default and would pass
            // over it silently.
            Read(line.OneOf("word", "tempo", "beats", "pluck", "drum", "around", "part", "tune", "chords", "loop", "call", "play"), line);
            line.End();
        }
    }

    private void Read(string word, TextFile.Line line)
    {
        // Add runs only for these five words, and returns false the second time.
        if (word is "tempo" or "beats" or "pluck" or "drum" or "around" && !_settings.Add(word))
            throw line.Error($"there is already a line that begins with \"{word}\", and it holds for the whole file.");
        switch (word)
        {
            case "tempo": _tempo = Math.Clamp(line.Float("the tempo"), 20, 400); break;
            case "beats": _beats = Math.Clamp(line.Float("the number of beats"), 1, 16); break;
            case "pluck":
                Pluck = [];
                // Ensemble subtracts 1 and takes the remainder by the chord's size, so a 0 would
                // become the index -1.
                do Pluck.Add(Math.Max(1, line.Integer("the place in the chord"))); while (!line.IsEmpty);
                break;
            case "drum":
                Drum.Read(line);
                if (Drum.Bars > 1) throw line.Error($"the drum plays one bar again and again, and this has {Drum.Bars}.");
                break;
            case "around": Around = line.OneOf("surroundings", "crickets", "wind", "rain"); break;
            case "part":
                var name = line.Word("the name");
                if (_parts.Exists(part => part.Name == name)) throw line.Error($"there is already a part {name}.");
                _parts.Add(new(name));
                break;
            case "tune": Last(_parts, "part").Tune.Read(line); break;
            case "chords": Last(_parts, "part").Chords.Read(line); break;
            case "loop" or "call": Pieces.Add(new(line.Word("the sound's name"), word == "loop", line)); break;
            case "play": Play(Last(Pieces, "loop"), line); break;
        }

        T Last<T>(List<T> all, string above) =>
            all.Count > 0 ? all[^1] : throw line.Error($"\"{word}\" belongs below a line that begins with \"{above}\".");
    }

    private void Play(Piece piece, TextFile.Line line)
    {
        var name = line.OneOf("part", [.. _parts.Select(part => part.Name)]);
        var part = _parts.Find(part => part.Name == name)!;
        // Chords may be missing, but not differ in length: the next part starts after the tune's
        // bars, and longer chords would run into it.
        if (part.Chords.Bars > 0 && part.Chords.Bars != part.Tune.Bars)
            throw line.Error($"{part.Name} has {part.Tune.Bars} bars of tune, but {part.Chords.Bars} of chords.");
        while (!line.IsEmpty) Append(line.OneOf("instrument", "strings", "flute") == "flute" ? piece.Flute : piece.Strings, part.Tune);
        Append(piece.Chords, part.Chords);
        // This comes last because Append shifts by the bars before this part: after 4 bars, a tone
        // at 0.5 lands at 4.5.
        piece.Bars += part.Tune.Bars;

        // The with copies each tone, so a part can be played again elsewhere while its own tones
        // stay in place.
        void Append(List<Tone> tones, Voice voice) => tones.AddRange(voice.Tones.Select(tone => tone with { Start = tone.Start + piece.Bars }));
    }
}
