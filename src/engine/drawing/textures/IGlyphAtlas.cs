namespace Mirad.Engine;

[Flags]
public enum FontStyle { Normal = 0, Bold = 1, Italic = 2 }

/// <summary>A letter in the atlas: its box in pixels about the pen on the base line (y up), and its place in the picture (0 to 1, v up).</summary>
public readonly record struct Glyph(
    float Advance,
    float Left, float Bottom, float Right, float Top,
    float UvLeft, float UvBottom, float UvRight, float UvTop);

/// <summary>A font's heights at one size, in pixels. The descent is positive downwards.</summary>
public readonly record struct FontHeights(float Ascent, float Descent, float LineHeight);

/// <summary>The picture that holds every letter on the screen. It grows, and drops letters that no text has used for long.</summary>
/// <remarks>The headless device measures with the same font code and only leaves the picture empty.</remarks>
public interface IGlyphAtlas
{
    /// <summary>Counts up whenever letters have moved or were dropped: texts then fetch theirs again.</summary>
    int Version { get; }

    FontHeights Heights(string font, int pixels);

    /// <summary>False when no font has the letter; the caller then draws nothing for it.</summary>
    bool TryGet(string font, int pixels, FontStyle style, int codePoint, out Glyph glyph);
}
