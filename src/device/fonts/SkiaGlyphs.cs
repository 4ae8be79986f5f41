/*
 * Turns code points into glyph sizes and 8-bit coverage through Skia. AddFont registers typefaces
 * by name; Measure and Draw both go through FontFor, which tries the named face, then a fallback
 * that is searched for on first need. A caller measures first and passes the resulting shape to
 * Draw with the same font, size, style and code point, since the shape fixes where the glyph lies
 * in its bitmap. Configured fonts are cached for reuse.
 */
using SkiaSharp;

namespace Mirad.Devices;

/// <summary>Measures and rasterises single glyphs.</summary>
internal sealed class SkiaGlyphs : IGlyphSource
{
    private const string SystemFonts = "/usr/share/fonts";

    /// <summary>Fonts with Latin and Chinese letters. The first that exists is the fallback.</summary>
    private static readonly string[] _fallbackFiles = ["wqy-microhei.ttc", "NotoSansCJK-Regular.ttc"];

    // Each distribution of Linux has folders of its own for them. Links may lead in circles.
    private static readonly EnumerationOptions _threeDeep = new() { RecurseSubdirectories = true, MaxRecursionDepth = 3 };

    /// <summary>
    /// Names ignore case, and adding a name again replaces its face.
    /// </summary>
    private readonly Dictionary<string, SKTypeface> _faces = new(StringComparer.OrdinalIgnoreCase);
    /// <summary>
    /// The face itself is part of the key, not its name, so a replaced face can't return fonts that
    /// were made from the old one.
    /// </summary>
    private readonly Dictionary<(SKTypeface Face, int Pixels, FontStyle Style), SKFont> _fonts = [];
    private SKTypeface? _fallback;

    private SKTypeface Fallback => _fallback ??= FindFallback();

    public void AddFont(string name, ReadOnlySpan<byte> file)
    {
        // The copy is needed because the typeface goes on reading the data after this call, when
        // the caller's span may no longer be valid.
        using var data = SKData.CreateCopy(file);
        var face = SKTypeface.FromData(data);
        if (face == null) Log.Warning($"Font {name} can't be read; {Fallback.FamilyName} is used instead.");
        else _faces[name] = face;
    }

    public FontMetrics Metrics(string font, int pixels)
    {
        // Skia's y axis points down, so the ascent is negative. An ascent of -12, a descent of 3
        // and a leading of 1 become 12, 3 and a line height of 16.
        var metrics = CreateFont(Face(font), pixels, FontStyle.Normal).Metrics;
        return new FontMetrics(-metrics.Ascent, metrics.Descent, metrics.Descent - metrics.Ascent + metrics.Leading);
    }

    public bool Measure(string font, int pixels, FontStyle style, int codePoint, out GlyphShape shape)
    {
        shape = default;
        if (FontFor(font, pixels, style, codePoint) is not { } skFont) return false;
        Span<ushort> letter = [skFont.GetGlyph(codePoint)];
        Span<float> advance = stackalloc float[1];
        Span<SKRect> box = stackalloc SKRect[1];
        skFont.GetGlyphWidths(letter, advance, box);
        // A space has an advance but no outline. It still counts as measured, with an empty shape,
        // unlike a character that neither font has.
        if (box[0].Width <= 0 || box[0].Height <= 0)
        {
            shape = new GlyphShape(advance[0], 0, 0, 0, 0);
            return true;
        }
        // One extra pixel on each side holds the antialiased edge.
        int left = (int)MathF.Floor(box[0].Left) - 1, top = (int)MathF.Floor(box[0].Top) - 1;
        int right = (int)MathF.Ceiling(box[0].Right) + 1, bottom = (int)MathF.Ceiling(box[0].Bottom) + 1;
        // The y axis is turned upwards here. A box from (0.3, -9.2) to (7.6, 0.1) gives left -1,
        // top -11, right 9 and bottom 2, so the shape starts at (-1, -2) and is 10 wide and 13
        // high.
        shape = new GlyphShape(advance[0], left, -bottom, right - left, bottom - top);
        return true;
    }

    public void Draw(string font, int pixels, FontStyle style, int codePoint, in GlyphShape shape, Span<byte> coverage, int stride)
    {
        if (FontFor(font, pixels, style, codePoint) is not { } skFont) return;
        using var bitmap = new SKBitmap(new SKImageInfo(shape.Width, shape.Height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        // The origin is moved so that the shape's corner falls on the bitmap's: with left -1,
        // bottom -2 and height 13, the baseline starts at x 1, 11 rows from the top. The
        // conversion throws for surrogates, which FontFor has already refused.
        canvas.DrawText(char.ConvertFromUtf32(codePoint), -shape.Left, shape.Bottom + shape.Height, SKTextAlign.Left, skFont, paint);
        canvas.Flush();
        var drawn = bitmap.GetPixelSpan();
        // The bitmap starts with its top row, the coverage with its bottom row. RowBytes and
        // stride may both exceed the width, so each row is copied by itself and the rest of the
        // target row stays as it was.
        for (var row = 0; row < shape.Height; row++)
            drawn.Slice((shape.Height - 1 - row) * bitmap.RowBytes, shape.Width).CopyTo(coverage[(row * stride)..]);
    }

    private SKTypeface Face(string font) => _faces.TryGetValue(font, out var face) ? face : Fallback;

    private SKFont? FontFor(string font, int pixels, FontStyle style, int codePoint)
    {
        // An unpaired surrogate is not a character.
        if (codePoint is < 0 or > 0x10ffff or >= 0xd800 and < 0xe000) return null;
        var skFont = CreateFont(Face(font), pixels, style);
        if (skFont.ContainsGlyph(codePoint)) return skFont;
        // If the named face was unknown, this is the same cached font again, and the result is
        // null.
        skFont = CreateFont(Fallback, pixels, style);
        return skFont.ContainsGlyph(codePoint) ? skFont : null;
    }

    private SKFont CreateFont(SKTypeface face, int pixels, FontStyle style)
    {
        if (_fonts.TryGetValue((face, pixels, style), out var font)) return font;
        // The negative skew leans letters to the right: a point 10 pixels above the baseline moves
        // 2 pixels.
        font = new SKFont(face, pixels)
        {
            Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight, Subpixel = false,
            Embolden = style.HasFlag(FontStyle.Bold), SkewX = style.HasFlag(FontStyle.Italic) ? -0.2f : 0,
        };
        _fonts.Add((face, pixels, style), font);
        return font;
    }

    private static SKTypeface FindFallback()
    {
        // The file names are the outer loop, so the first name wins in whichever folder it lies.
        // The search is lazy and ends at the first file that loads.
        var paths = Directory.Exists(SystemFonts)
            ? _fallbackFiles.SelectMany(file => Directory.EnumerateFiles(SystemFonts, file, _threeDeep)) : [];
        foreach (var path in paths)
            if (SKTypeface.FromFile(path) is { } face) return face;
        // On Windows and macOS the library finds such a font; its build for Linux has no font lookup.
        if (SKFontManager.Default.MatchCharacter('中') is { } known) return known;
        Log.Warning("No font with Chinese letters is installed, so texts may be empty. On Debian, install fonts-wqy-microhei.");
        return SKTypeface.Default;
    }
}
