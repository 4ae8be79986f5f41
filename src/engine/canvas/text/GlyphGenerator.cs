using System.Runtime.InteropServices;
namespace Mirad.Engine;

/// <summary>A line of text: its range of characters, and its position in pixels from the rectangle's pivot.</summary>
public readonly record struct TextLine(int Start, int End, float Left, float Top, float Baseline, float Height, float Width);

/// <summary>Breaks a text into lines and builds the quads of its characters.</summary>
/// <remarks>
/// Every character has four vertices, also markup, blanks and line breaks (as quads of size 0), and one closing quad follows.
/// Code that colours or replaces letters finds those of character k at 4k. All texts share one generator.
/// </remarks>
public sealed class GlyphGenerator(IGlyphAtlas atlas)
{
    private readonly TextMarkup _markup = new();
    private readonly List<TextLine> _lines = [];
    private TextCharacter[] _characters = [];
    private CanvasVertex[] _vertices = [];
    private string _text = "";

    /// <summary>Pixels per unit of the font size. Best fit makes it smaller than the settings' scale.</summary>
    private float _scale;

    /// <summary>Four per character, in pixels from the pivot: top left, top right, bottom right, bottom left.</summary>
    public Span<CanvasVertex> Vertices => _vertices.AsSpan(0, 4 * (_text.Length + 1));

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    public void Generate(string text, in TextSettings settings)
    {
        var size = Measure(text, settings);
        AlignLines(settings, size.y);
        MakeQuads(settings);
    }

    /// <summary>Width of the longest line in pixels. An extent of 0 means unlimited lines.</summary>
    public float PreferredWidth(string text, in TextSettings settings) => Measure(text, settings).x;

    public float PreferredHeight(string text, in TextSettings settings) => Measure(text, settings).y;

    /// <summary>Left edge of a character, in pixels from the pivot. The text's length gives the end of the text.</summary>
    public float CaretX(int index)
    {
        var line = _lines[LineOf(index)];
        if (index == line.Start) return line.Left;
        ref readonly var before = ref _characters[index - 1];
        return line.Left + before.X + before.Width;
    }

    public int LineOf(int index)
    {
        var line = _lines.Count - 1;
        while (line > 0 && _lines[line].Start > index) line--;
        return line;
    }

    /// <summary>The caret index nearest to a point, in pixels from the pivot.</summary>
    public int CaretAt(Vector2 point)
    {
        var number = 0;
        while (number < _lines.Count - 1 && point.y < _lines[number].Top - _lines[number].Height) number++;
        var line = _lines[number];
        for (var i = line.Start; i < line.End; i++)
        {
            if (_text[i] == '\n' || point.x < line.Left + _characters[i].X + _characters[i].Width / 2) return i;
        }
        return line.End;
    }

    private Vector2 Measure(string text, in TextSettings settings)
    {
        _text = text;
        if (_characters.Length < text.Length)
            _characters = new TextCharacter[Math.Max(text.Length, _characters.Length * 2)];
        var largest = settings.BestFit ? settings.MaxSize : settings.Size;
        _markup.Read(text, new TextLook(largest, settings.Style, settings.Color), settings.Markup, _characters);
        _scale = settings.PixelsPerUnit;
        FetchGlyphs(settings);
        var size = BreakLines(settings, 1);
        var limit = settings.Extents * settings.PixelsPerUnit;
        if (!settings.BestFit || Fits(size, limit)) return size;

        // The search scales the widths of one size, so that not every size is drawn into the atlas.
        int low = Math.Clamp(settings.MinSize, 1, largest), high = largest;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (Fits(BreakLines(settings, (float)middle / largest), limit))
                low = middle;
            else
                high = middle - 1;
        }
        // The letters of a smaller size have widths of their own, in whole pixels.
        do
        {
            _scale = settings.PixelsPerUnit * low / largest;
            FetchGlyphs(settings);
            size = BreakLines(settings, 1);
        }
        while (!Fits(size, limit) && --low >= Math.Max(1, settings.MinSize));
        return size;
    }

    private static bool Fits(Vector2 size, Vector2 limit) =>
        (limit.x <= 0 || size.x <= limit.x + 0.5f) && (limit.y <= 0 || size.y <= limit.y + 0.5f);

    private int Pixels(float size) => Math.Max(1, (int)MathF.Round(size * _scale));

    private void FetchGlyphs(in TextSettings settings)
    {
        var chinese = _text.AsSpan().ContainsAnyInRange('\u2E80', '\u9FFF'); // Or Japanese.
        for (var i = 0; i < _text.Length; i++)
        {
            ref var character = ref _characters[i];
            if (character.Kind != CharacterKind.Letter) continue;
            // Few fonts have the narrow blank that French puts before ! and ?.
            int code = _text[i] is '\t' or '\u202F' ? ' ' : _text[i];
            if (char.IsHighSurrogate(_text[i]) && i + 1 < _text.Length && char.IsLowSurrogate(_text[i + 1]))
            {
                code = char.ConvertToUtf32(_text[i], _text[i + 1]);
                _characters[i + 1].Kind = CharacterKind.Hidden;
            }
            if (code < ' ' || !atlas.TryGet(settings.Font, Pixels(character.Look.Size), character.Look.Style, code, out character.Glyph))
                character.Glyph = default;
            // Chinese fonts make these as wide as a Chinese letter, which tears other texts apart.
            if (_text[i] is '‘' or '’' or '“' or '”' && (!chinese || IsApostrophe(i))) character.Glyph = WithoutBlank(_text[i], character.Glyph);
        }
    }

    /// <summary>Stands within a word, which may be part of a text with a Chinese name.</summary>
    private bool IsApostrophe(int i) => _text[i] == '’' && IsAlphabetic(i - 1) && IsAlphabetic(i + 1);

    private bool IsAlphabetic(int i) => i >= 0 && i < _text.Length && char.IsLetter(_text[i]) && !IsWide(_text[i]);

    /// <summary>The blank is before opening marks, and behind the others.</summary>
    private static Glyph WithoutBlank(char mark, in Glyph glyph) => mark is '‘' or '“'
        ? glyph with { Advance = glyph.Advance - glyph.Left, Left = 0, Right = glyph.Right - glyph.Left }
        : glyph with { Advance = glyph.Right };

    /// <summary>Finds the lines, the first one's top at 0, and returns the total size.</summary>
    private Vector2 BreakLines(in TextSettings settings, float shrink)
    {
        _lines.Clear();
        var limit = settings.Horizontal == HorizontalOverflow.Wrap && settings.Extents.x > 0
            ? settings.Extents.x * settings.PixelsPerUnit + 0.5f
            : float.PositiveInfinity;
        int start = 0, breakAt = 0;
        float x = 0, inked = 0, inkedAtBreak = 0;
        var before = '\0';
        for (var i = 0; i < _text.Length; i++)
        {
            ref var character = ref _characters[i];
            character.X = x;
            character.Width = 0;
            if (character.Kind == CharacterKind.Hidden) continue;
            var letter = character.Kind == CharacterKind.Quad ? '\uFFFC' : _text[i];
            if (letter == '\n')
            {
                AddLine(start, i + 1, inked, settings, shrink);
                (start, breakAt, x, inked, before) = (i + 1, i + 1, 0, 0, '\0');
                continue;
            }
            if (x > 0 && MayBreakBetween(before, letter)) (breakAt, inkedAtBreak) = (i, inked);
            var width = shrink * (character.Kind == CharacterKind.Quad ? character.QuadWidth * _scale : character.Glyph.Advance);
            var blank = letter is ' ' or '\t';
            // Blanks may exceed the edge, so that the next line starts with a letter.
            if (!blank && x > 0 && x + width > limit)
            {
                if (breakAt <= start) (breakAt, inkedAtBreak) = (i, inked);
                AddLine(start, breakAt, inkedAtBreak, settings, shrink);
                (start, x, inked, before) = (breakAt, 0, 0, '\0');
                i = breakAt - 1;
                continue;
            }
            character.Width = width;
            x += width;
            before = letter;
            if (!blank) inked = x;
        }
        AddLine(start, _text.Length, inked, settings, shrink);

        float widest = 0;
        foreach (var line in _lines) widest = Math.Max(widest, line.Width);
        return new Vector2(widest, _lines[^1].Height - _lines[^1].Top);
    }

    private static bool MayBreakBetween(char before, char letter) =>
        letter is not (' ' or '\t') && (before is ' ' or '\t' or '-' or '\u200B' || IsWide(before) || IsWide(letter));

    /// <summary>Chinese, Japanese, full-width characters and emoji: a line may break before and after each.</summary>
    private static bool IsWide(char letter) =>
        letter is >= '\u2E80' and <= '\uDFFF' or >= '\uF900' and <= '\uFAFF' or >= '\uFE30' and <= '\uFE4F' or >= '\uFF00' and <= '\uFFFC';

    private void AddLine(int start, int end, float width, in TextSettings settings, float shrink)
    {
        float ascent = 0, descent = 0, height = 0, size = -1;
        for (var i = start; i <= end; i++)
        {
            // A line without letters has the height of the text's own size.
            if (i == end && size >= 0) break;
            var look = i < end ? _characters[i].Look.Size : settings.BestFit ? settings.MaxSize : settings.Size;
            if (i < end && _characters[i].Kind == CharacterKind.Quad)
                ascent = Math.Max(ascent, _characters[i].QuadHeight * _scale * shrink);
            if (look == size || (i < end && _characters[i].Kind == CharacterKind.Hidden)) continue;
            size = look;
            var metrics = atlas.Metrics(settings.Font, Pixels(look));
            ascent = Math.Max(ascent, metrics.Ascent * shrink);
            descent = Math.Max(descent, metrics.Descent * shrink);
            height = Math.Max(height, metrics.LineHeight * shrink);
        }
        height = Math.Max(height, ascent + descent);
        // The spacing only counts between lines, so that a single line is centred in its box.
        var top = _lines.Count == 0 ? 0 : _lines[^1].Top - _lines[^1].Height * settings.LineSpacing;
        _lines.Add(new TextLine(start, end, 0, top, top - ascent, height, width));
    }

    /// <summary>Aligns the lines to the anchor.</summary>
    private void AlignLines(in TextSettings settings, float height)
    {
        var box = settings.Extents * settings.PixelsPerUnit;
        var left = -settings.Pivot.x * box.x;
        var top = (1 - settings.Pivot.y) * box.y;
        var column = (int)settings.Anchor % 3 * 0.5f;
        var row = (int)settings.Anchor / 3 * 0.5f;
        var shift = MathF.Round(top - (box.y - height) * row);
        foreach (ref var line in CollectionsMarshal.AsSpan(_lines))
        {
            line = line with
            {
                Left = MathF.Round(left + (box.x - line.Width) * column),
                Top = line.Top + shift,
                Baseline = MathF.Round(line.Baseline + shift),
            };
        }
    }

    private void MakeQuads(in TextSettings settings)
    {
        var count = 4 * (_text.Length + 1);
        if (_vertices.Length < count) _vertices = new CanvasVertex[Math.Max(count, _vertices.Length * 2)];
        var bottom = -settings.Pivot.y * settings.Extents.y * settings.PixelsPerUnit - 0.5f;
        var truncate = settings.Vertical == VerticalOverflow.Truncate && settings.Extents.y > 0;
        for (var number = 0; number < _lines.Count; number++)
        {
            var line = _lines[number];
            // The first line is always visible: a box that is a pixel too low shouldn't hide its text.
            var hidden = truncate && number > 0 && line.Top - line.Height < bottom;
            for (var i = line.Start; i < line.End; i++)
            {
                ref readonly var character = ref _characters[i];
                // Letters start on whole pixels, which keeps their edges sharp.
                var x = MathF.Round(line.Left + character.X);
                var corners = _vertices.AsSpan(4 * i, 4);
                if (hidden || character.Kind == CharacterKind.Hidden)
                    SetQuad(corners, x, line.Baseline, default, character.Look.Color);
                else if (character.Kind == CharacterKind.Quad)
                    SetQuad(corners, x, line.Baseline, new Glyph(0, 0, 0, character.Width, character.QuadHeight * _scale, 0, 0, 0, 0),
                        character.Look.Color);
                else
                    SetQuad(corners, x, line.Baseline, character.Glyph, character.Look.Color);
            }
        }
        SetQuad(_vertices.AsSpan(count - 4, 4), CaretX(_text.Length), _lines[^1].Baseline, default, settings.Color);
    }

    private static void SetQuad(Span<CanvasVertex> corners, float x, float y, in Glyph glyph, Color32 color)
    {
        float left = x + glyph.Left, right = x + glyph.Right, top = y + glyph.Top, bottom = y + glyph.Bottom;
        corners[0] = new CanvasVertex(new Vector3(left, top, 0), new Vector2(glyph.UvLeft, glyph.UvTop), color);
        corners[1] = new CanvasVertex(new Vector3(right, top, 0), new Vector2(glyph.UvRight, glyph.UvTop), color);
        corners[2] = new CanvasVertex(new Vector3(right, bottom, 0), new Vector2(glyph.UvRight, glyph.UvBottom), color);
        corners[3] = new CanvasVertex(new Vector3(left, bottom, 0), new Vector2(glyph.UvLeft, glyph.UvBottom), color);
    }
}
