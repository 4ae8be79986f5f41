namespace Mirad.Engine;

[Flags]
public enum FontStyle { Normal = 0, Bold = 1, Italic = 2 }

/// <summary>A glyph in the atlas: its box in pixels relative to the pen on the baseline (y up), and its texture coordinates (0 to 1, v up).</summary>
public readonly record struct Glyph(
    float Advance,
    float Left, float Bottom, float Right, float Top,
    float UvLeft, float UvBottom, float UvRight, float UvTop);

/// <summary>Font metrics for one size, in pixels. The descent is positive downwards.</summary>
public readonly record struct FontMetrics(float Ascent, float Descent, float LineHeight);

/// <summary>A texture with all glyphs in use. It grows, and evicts glyphs that no text uses.</summary>
/// <remarks>The headless device measures with the same font code and leaves the texture empty.</remarks>
public interface IGlyphAtlas
{
    /// <summary>Incremented whenever glyphs were moved or evicted; texts then query theirs again.</summary>
    int Version { get; }

    FontMetrics Metrics(string font, int pixels);

    /// <summary>False if no font has the glyph; the caller then draws nothing.</summary>
    bool TryGet(string font, int pixels, FontStyle style, int codePoint, out Glyph glyph);
}
