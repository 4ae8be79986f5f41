namespace Mirad.Engine;

/// <summary>A letter's measure in pixels, about the pen on the base line, y up. The picture is Width x Height.</summary>
public readonly record struct GlyphShape(float Advance, int Left, int Bottom, int Width, int Height);

/// <summary>Fonts as the atlas of letters sees them: measures and pictures of single letters.</summary>
public interface IGlyphSource
{
    /// <summary>Makes a font file known under a name. Names that were never added show the font that Debian's Chinese package brings.</summary>
    void AddFont(string name, ReadOnlySpan<byte> file);

    FontHeights Heights(string font, int pixels);

    /// <summary>False when neither the font nor its stand-in has the letter.</summary>
    bool Measure(string font, int pixels, FontStyle style, int codePoint, out GlyphShape shape);

    /// <summary>Draws the letter that was measured, one byte of coverage a pixel, from the bottom row up.</summary>
    void Draw(string font, int pixels, FontStyle style, int codePoint, in GlyphShape shape, Span<byte> coverage, int stride);
}
