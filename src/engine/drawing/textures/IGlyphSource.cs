namespace Mirad.Engine;

/// <summary>A glyph's metrics in pixels, relative to the pen on the baseline, y up. Its bitmap is Width x Height.</summary>
public readonly record struct GlyphShape(float Advance, int Left, int Bottom, int Width, int Height);

/// <summary>Measures and rasterises single glyphs, for the glyph atlas.</summary>
public interface IGlyphSource
{
    /// <summary>Registers a font file under a name. Unknown names use the font of Debian's Chinese package.</summary>
    void AddFont(string name, ReadOnlySpan<byte> file);

    FontMetrics Metrics(string font, int pixels);

    /// <summary>False if neither the font nor its fallback has the glyph.</summary>
    bool Measure(string font, int pixels, FontStyle style, int codePoint, out GlyphShape shape);

    /// <summary>Rasterises the measured glyph, one byte of coverage per pixel, from the bottom row up.</summary>
    void Draw(string font, int pixels, FontStyle style, int codePoint, in GlyphShape shape, Span<byte> coverage, int stride);
}
