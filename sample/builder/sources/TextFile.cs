/*
 * Turns text into lines of words, which the caller then takes one at a time by kind. Blank and
 * comment lines are dropped but still counted, so positions in errors match the source. Each Line
 * keeps a cursor that its reading methods share and move forward, so they must be called in the
 * order of the words, with End last. Failures are thrown as SourceException with file and line
 * number.
 */
using System.Globalization;
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>A source of lines with words. A # starts a comment; words with spaces are quoted.</summary>
public sealed class TextFile(string file, string text)
{
    public string File => file;

    /// <summary>
    /// Runs lazily: a missing quote is only reported when the enumeration reaches its line, after
    /// earlier lines were handed out.
    /// </summary>
    public IEnumerable<Line> Lines()
    {
        var number = 0;
        foreach (var line in text.ReplaceLineEndings("\n").Split('\n'))
        {
            number++;
            var words = Split(number, line);
            if (words.Count > 0) yield return new(file, number, words);
        }
    }

    /// <summary>
    /// Both # and quotes count only where a word starts: a#b is one word, while a #b is a followed
    /// by a comment. A quoted # is plain text, and "" gives an empty word.
    /// </summary>
    private List<string> Split(int number, string line)
    {
        var words = new List<string>();
        for (var at = 0; at < line.Length;)
        {
            if (char.IsWhiteSpace(line[at])) at++;
            else if (line[at] == '#') break;
            else if (line[at] == '"')
            {
                var end = line.IndexOf('"', at + 1);
                if (end < 0) throw new SourceException(file, number, "missing closing quote.");
                words.Add(line[(at + 1)..end]);
                at = end + 1;
            }
            else
            {
                var end = at;
                while (end < line.Length && !char.IsWhiteSpace(line[end])) end++;
                words.Add(line[at..end]);
                at = end;
            }
        }
        return words;
    }

    /// <summary>The words of one line, taken one after the other.</summary>
    public sealed class Line(string file, int number, List<string> words)
    {
        /// <summary>
        /// Index of the next word to take; it never moves back.
        /// </summary>
        private int _next;

        public int Number => number;
        public bool IsEmpty => _next >= words.Count;

        public SourceException Error(string message) => new(file, number, message);

        public string Word(string what) => IsEmpty ? throw Error($"{what} is missing after \"{string.Join(' ', words)}\".") : words[_next++];

        public float Float(string what)
        {
            var word = Word(what);
            // The invariant culture keeps 1.5 valid on every system. IsFinite refuses NaN and
            // overflow such as 1e99.
            return float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value
                : throw Error($"{what} must be a number, not \"{word}\".");
        }

        /// <summary>
        /// Takes three words; arguments are evaluated from left to right, hence x, y, z.
        /// </summary>
        public Vector3 Vector(string what) => new(Float($"x of {what}"), Float($"y of {what}"), Float($"z of {what}"));

        public int Integer(string what)
        {
            var word = Word(what);
            return int.TryParse(word, CultureInfo.InvariantCulture, out var value) ? value
                : throw Error($"{what} must be a whole number, not \"{word}\".");
        }

        /// <summary>One of the names of an enumeration.</summary>
        public T Choice<T>(string what) where T : struct, Enum
        {
            var word = Word(what);
            // TryParse also accepts numbers, so IsDefined refuses one such as 99 that no member
            // has.
            return Enum.TryParse<T>(word, out var value) && Enum.IsDefined(value) ? value
                : throw SourceException.Unknown(file, number, what, word, Enum.GetNames<T>());
        }

        public string OneOf(string what, params ReadOnlySpan<string> known)
        {
            var word = Word(what);
            return known.Contains(word) ? word : throw SourceException.Unknown(file, number, what, word, known.ToArray());
        }

        /// <summary>Consumes the next word if it equals the given one.</summary>
        public bool TryTake(string word)
        {
            // A different word stays in place for the next call, which makes optional words
            // possible.
            if (IsEmpty || words[_next] != word) return false;
            _next++;
            return true;
        }

        /// <summary>
        /// Without this call, surplus words would go unnoticed.
        /// </summary>
        public void End()
        {
            if (!IsEmpty) throw Error($"\"{words[_next]}\" is an unexpected word.");
        }
    }
}
