using System.Text;

namespace Mirad.Engine;

/// <inheritdoc cref="IGlyphAtlas"/>
/// <remarks>
/// Glyphs are packed in rows of similar height. When they are full, the texture doubles up to a limit; then it is cleared,
/// and the existing texts add their glyphs again.
/// </remarks>
public sealed class GlyphAtlas : IGlyphAtlas
{
    /// <summary>Empty pixels around a glyph, so that texture filtering never picks up its neighbour.</summary>
    private const int Gap = 1;
    private const int MinSize = 512;
    private readonly int _maxSize;
    private readonly Dictionary<(string Font, int Pixels, FontStyle Style, int CodePoint), Glyph> _glyphs = [];
    private readonly Dictionary<(string Font, int Pixels), FontMetrics> _metrics = [];
    private readonly List<Row> _rows = [];
    private int _rowsEnd;
    private int _clearedInFrame = -1;
    private bool _hasWarned;

    internal GlyphAtlas(int maxSize = 4096)
    {
        _maxSize = maxSize;
        Picture = new Texture2D(MinSize, MinSize, PixelKind.Alpha) { Name = "letters" };
        Clear();
    }

    /// <summary>Shared by all texts.</summary>
    public static GlyphAtlas Shared { get; } = new();

    public int Version { get; private set; } = 1;

    /// <summary>The atlas texture. Replaced by a new object when the atlas grows.</summary>
    public Texture2D Picture { get; private set; }

    /// <summary>A fully opaque pixel, so that plain rectangles can share a batch with texts.</summary>
    public Vector2 WhiteUv => new(1f / Picture.Width, 1f / Picture.Height);

    /// <summary>Registers a font file under a name. Texts on the screen keep their letters until they change, as others might not fit.</summary>
    public void AddFont(string name, ReadOnlySpan<byte> file)
    {
        Hardware.Current.Glyphs.AddFont(name, file);
        _glyphs.Clear();
        _metrics.Clear();
        Fonts++;
    }

    /// <summary>How many fonts were added.</summary>
    public int Fonts { get; private set; }

    public FontMetrics Metrics(string font, int pixels)
    {
        if (!_metrics.TryGetValue((font, pixels), out var metrics))
            _metrics.Add((font, pixels), metrics = Hardware.Current.Glyphs.Metrics(font, pixels));
        return metrics;
    }

    public bool TryGet(string font, int pixels, FontStyle style, int codePoint, out Glyph glyph)
    {
        var key = (font, pixels, style, codePoint);
        if (_glyphs.TryGetValue(key, out glyph)) return true;
        if (!Hardware.Current.Glyphs.Measure(font, pixels, style, codePoint, out var shape))
        {
            WarnOnce(font, codePoint);
            return false;
        }
        Vector4 uv = default;
        if (shape.Width > 0 && shape.Height > 0 && Allocate(shape.Width, shape.Height, out var x, out var y))
        {
            Hardware.Current.Glyphs.Draw(font, pixels, style, codePoint, shape, Picture.Bytes.AsSpan(y * Picture.Width + x), Picture.Width);
            Picture.Changed(y, y + shape.Height);
            float width = Picture.Width, height = Picture.Height;
            uv = new Vector4(x / width, y / height, (x + shape.Width) / width, (y + shape.Height) / height);
        }
        glyph = new Glyph(shape.Advance, shape.Left, shape.Bottom, shape.Left + shape.Width, shape.Bottom + shape.Height, uv.x, uv.y, uv.z, uv.w);
        _glyphs.Add(key, glyph);
        return true;
    }

    // A whole language may be missing, and its texts are invisible.
    private void WarnOnce(string font, int codePoint)
    {
        if (_hasWarned || !Rune.TryCreate(codePoint, out var letter) || !Rune.IsLetter(letter)) return;
        _hasWarned = true;
        Log.Warning($"No font has the letter {letter} (U+{codePoint:X4}), so texts in its language are invisible. "
            + $"They need a font that has it, named {font}.");
    }

    private bool Allocate(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        // A glyph that doesn't even fit an empty atlas would clear it in every frame.
        if (Math.Max(width, height) + 2 * Gap > _maxSize) return false;
        while (!FindSpace(width + Gap, height + Gap, out x, out y))
        {
            if (Picture.Width < _maxSize) Grow();
            else if (_clearedInFrame != Clock.Frame) Clear();
            else
            {
                Log.Warning($"The glyph atlas is full at {_maxSize} x {_maxSize} pixels; some letters are not drawn.");
                return false;
            }
        }
        return true;
    }

    private bool FindSpace(int width, int height, out int x, out int y)
    {
        (x, y) = (0, 0);
        if (width > Picture.Width) return false;
        for (var i = 0; i < _rows.Count; i++)
        {
            var row = _rows[i];
            // Using a much higher row would waste more space than a new one.
            if (row.Height < height || row.Height > height + height / 4 + 2 || row.End + width > Picture.Width)
                continue;
            (x, y) = (row.End, row.Bottom);
            _rows[i] = row with { End = row.End + width };
            return true;
        }
        var rowHeight = height + height / 8;
        if (_rowsEnd + rowHeight > Picture.Height) rowHeight = height;
        if (_rowsEnd + rowHeight > Picture.Height) return false;
        y = _rowsEnd;
        _rows.Add(new Row(y, rowHeight, width));
        _rowsEnd += rowHeight;
        return true;
    }

    private void Grow()
    {
        var old = Picture;
        Picture = new Texture2D(old.Width * 2, old.Height * 2, PixelKind.Alpha) { Name = old.Name };
        for (var row = 0; row < old.Height; row++)
            old.Bytes.AsSpan(row * old.Width, old.Width).CopyTo(Picture.Bytes.AsSpan(row * Picture.Width));
        Picture.Changed();
        foreach (var (key, glyph) in _glyphs.ToArray())
            _glyphs[key] = glyph with
            {
                UvLeft = glyph.UvLeft / 2,
                UvRight = glyph.UvRight / 2,
                UvBottom = glyph.UvBottom / 2,
                UvTop = glyph.UvTop / 2
            };
        Version++;
    }

    private void Clear()
    {
        if (Hardware.Present) _clearedInFrame = Clock.Frame;
        _glyphs.Clear();
        _rows.Clear();
        Array.Clear(Picture.Bytes);
        // The white pixel is in the corner.
        for (var y = 0; y < 2; y++) Picture.Bytes.AsSpan(y * Picture.Width, 2).Fill(255);
        _rowsEnd = 2 + Gap;
        Picture.Changed();
        Version++;
    }

    private readonly record struct Row(int Bottom, int Height, int End);
}
