using System.Text.RegularExpressions;

namespace Mirad.Sample;

/// <summary>What sounds at once: a note, several, or none in a rest. Places and lengths are in bars.</summary>
/// <param name="Notes">In semitones above the low C, c2.</param>
public sealed record Tone(int[] Notes, float Start)
{
    public float Length { get; set; }
}

/// <summary>A line of music, written as "f#5 - e5 . | d3+a3".</summary>
public sealed partial class Voice
{
    // A letter's place is its distance from c in semitones.
    private const string Letters = "c d ef g a b";

    public List<Tone> Tones { get; } = [];
    public int Bars { get; private set; }

    /// <summary>Appends the bars of a line.</summary>
    public void Read(TextFile.Line line)
    {
        for (var bar = 1; bar == 1 || !line.IsEmpty; bar++, Bars++)
        {
            var signs = new List<string>();
            while (!line.IsEmpty && !line.TryTake("|")) signs.Add(line.Word("a sign"));
            if (signs.Count == 0) throw line.Error($"bar {bar} is empty. Write . for silence.");
            for (var i = 0; i < signs.Count; i++)
            {
                if (signs[i] != "-") Tones.Add(new(signs[i] == "." ? [] : NotesOf(signs[i], bar, line), Bars + (float)i / signs.Count));
                else if (Tones.Count == 0) throw line.Error($"bar {bar} begins with -, but there is nothing to hold.");
                Tones[^1].Length += 1f / signs.Count;
            }
        }
    }

    private static int[] NotesOf(string sign, int bar, TextFile.Line line) => Array.ConvertAll(sign.Split('+'), note =>
    {
        if (Note().Match(note) is not { Success: true } match)
            throw line.Error($"bar {bar}: \"{note}\" is no note. Notes are written c4, f#5 or bb3; - holds one, and . is silence.");
        var raised = match.Groups[2].Value switch { "#" => 1, "b" => -1, _ => 0 };
        return Letters.IndexOf(note[0]) + raised + 12 * (note[^1] - '2');
    });

    [GeneratedRegex("^([a-g])([#b]?)([1-7])$")]
    private static partial Regex Note();
}
