using System.Globalization;
namespace Mirad.Engine;

/// <summary>The style of a run of text.</summary>
internal record struct TextLook(float Size, FontStyle Style, Color32 Color);

/// <summary>Parses markup: gives each character its style, and marks those that belong to a tag.</summary>
/// <remarks>
/// Supports b, i, size=number, color=#hex or name, and the single tag quad with size, width and height, which reserves space for a
/// picture. A tag without its partner is plain text, so that "1 &lt; 2" and names with brackets stay readable.
/// </remarks>
internal sealed class TextMarkup
{
    private enum Tag { None, Bold, Italic, Size, Color, Quad }

    private readonly record struct Mark(int Start, int End, Tag Tag, bool Closes, int Partner);

    private readonly List<Mark> _marks = [];
    private readonly Stack<int> _open = [];
    private readonly Stack<TextLook> _outer = [];

    /// <summary>Fills one entry per character. Tags get <see cref="CharacterKind.Hidden"/>.</summary>
    public void Read(string text, in TextLook look, bool markup, Span<TextCharacter> characters)
    {
        _marks.Clear();
        if (markup && text.Contains('<')) FindMarks(text);

        var current = look;
        _outer.Clear();
        var next = 0;
        foreach (var mark in _marks)
        {
            if (mark.Partner < 0) continue;
            Fill(characters[next..mark.Start], current, CharacterKind.Letter);
            Fill(characters[mark.Start..mark.End], current, CharacterKind.Hidden);
            next = mark.End;
            if (mark.Tag == Tag.Quad)
                characters[mark.Start] = QuadOf(text.AsSpan(mark.Start, mark.End - mark.Start), current);
            else if (mark.Closes)
                current = _outer.Pop();
            else
            {
                _outer.Push(current);
                current = Apply(mark.Tag, ValueOf(text.AsSpan(mark.Start + 1, mark.End - mark.Start - 2)), current, look.Color.a);
            }
        }
        Fill(characters[next..text.Length], current, CharacterKind.Letter);
    }

    private void FindMarks(string text)
    {
        _open.Clear();
        for (var start = text.IndexOf('<'); start >= 0; start = text.IndexOf('<', start + 1))
        {
            var end = text.IndexOf('>', start);
            if (end < 0) return;
            var inner = text.AsSpan(start + 1, end - start - 1);
            // Players type anything: a bracket inside a tag starts a new one, and the text before it is plain.
            if (inner.Contains('<')) continue;
            var closes = inner.StartsWith("/");
            var tag = TagOf(closes ? inner[1..] : inner);
            if (tag == Tag.None) continue;
            if (tag == Tag.Quad)
                _marks.Add(new Mark(start, end + 1, tag, false, _marks.Count));
            else if (!closes)
            {
                _open.Push(_marks.Count);
                _marks.Add(new Mark(start, end + 1, tag, false, -1));
            }
            else if (_open.TryPeek(out var opener) && _marks[opener].Tag == tag)
            {
                _open.Pop();
                _marks[opener] = _marks[opener] with { Partner = _marks.Count };
                _marks.Add(new Mark(start, end + 1, tag, true, opener));
            }
        }
    }

    private static Tag TagOf(ReadOnlySpan<char> inner)
    {
        var end = inner.IndexOfAny('=', ' ');
        return (end < 0 ? inner : inner[..end]) switch
        {
            "b" => Tag.Bold,
            "i" => Tag.Italic,
            "size" => Tag.Size,
            "color" => Tag.Color,
            "quad" => Tag.Quad,
            _ => Tag.None,
        };
    }

    private static TextLook Apply(Tag tag, ReadOnlySpan<char> value, in TextLook look, byte alpha)
    {
        switch (tag)
        {
            case Tag.Bold:
                return look with { Style = look.Style | FontStyle.Bold };
            case Tag.Italic:
                return look with { Style = look.Style | FontStyle.Italic };
            case Tag.Size when Number(value) is > 0 and var size:
                return look with { Size = size };
            case Tag.Color when Color.TryParse(value, out var color):
                var color32 = (Color32)color;
                // A faded label fades its coloured words too.
                color32.a = (byte)(color32.a * alpha / 255);
                return look with { Color = color32 };
            default:
                return look;
        }
    }

    private static TextCharacter QuadOf(ReadOnlySpan<char> tag, TextLook look)
    {
        float size = look.Size, width = 1, height = 1;
        foreach (var range in tag.Trim("</>").Split(' '))
        {
            var part = tag.Trim("</>")[range];
            if (part.StartsWith("size="))
                size = Number(part[5..]);
            else if (part.StartsWith("width="))
                width = Number(part[6..]);
            else if (part.StartsWith("height="))
                height = Number(part[7..]);
        }
        return new TextCharacter { Kind = CharacterKind.Quad, Look = look, QuadWidth = size * width, QuadHeight = size * height };
    }

    private static ReadOnlySpan<char> ValueOf(ReadOnlySpan<char> tag) => tag[(tag.IndexOf('=') + 1)..].Trim("\"' ");

    private static float Number(ReadOnlySpan<char> text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value) ? value : 0;

    private static void Fill(Span<TextCharacter> characters, in TextLook look, CharacterKind kind) =>
        characters.Fill(new TextCharacter { Kind = kind, Look = look });
}

internal enum CharacterKind : byte { Letter, Hidden, Quad }

/// <summary>A character during layout.</summary>
internal struct TextCharacter
{
    public CharacterKind Kind;
    public TextLook Look;
    public Glyph Glyph;

    /// <summary>Size of the space that a quad tag reserves, in canvas units.</summary>
    public float QuadWidth, QuadHeight;

    /// <summary>Position and width in its line, in pixels.</summary>
    public float X, Width;
}
