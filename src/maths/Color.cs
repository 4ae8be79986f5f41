/*
 * A colour of four floats with arithmetic, blending, HSV conversion and parsing. Nothing clamps
 * the components on construction or in the operators, so results can leave the range from 0 to 1;
 * only Lerp's fraction and FromHsv without highRange are limited. Parsing is left to Color32,
 * whose result is converted.
 */
using System.Globalization;

namespace Mirad.Maths;

/// <summary>Components from 0 to 1; above 1 for HDR.</summary>
public struct Color : IEquatable<Color>
{
    public float r;
    public float g;
    public float b;
    public float a;

    public Color(float r, float g, float b, float a = 1f)
    {
        this.r = r;
        this.g = g;
        this.b = b;
        this.a = a;
    }

    public static Color Red => new(1f, 0f, 0f);
    public static Color Green => new(0f, 1f, 0f);
    public static Color Blue => new(0f, 0f, 1f);
    public static Color White => new(1f, 1f, 1f);
    public static Color Black => new(0f, 0f, 0f);
    public static Color Yellow => new(1f, 1f, 0f);
    public static Color Cyan => new(0f, 1f, 1f);
    public static Color Magenta => new(1f, 0f, 1f);
    public static Color Gray => new(0.5f, 0.5f, 0.5f);
    public static Color Grey => Gray;
    /// <summary>
    /// All zeros, alpha included, whereas Black has alpha 1.
    /// </summary>
    public static Color Clear => default;

    public readonly Color WithAlpha(float alpha) => new(r, g, b, alpha);

    public static Color Lerp(Color from, Color to, float fraction) => LerpUnclamped(from, to, Numbers.Clamp01(fraction));

    /// <summary>
    /// A fraction outside 0 to 1 extrapolates: from 0 to 1 at 1.5 gives 1.5.
    /// </summary>
    public static Color LerpUnclamped(Color from, Color to, float fraction) => new(
        from.r + (to.r - from.r) * fraction,
        from.g + (to.g - from.g) * fraction,
        from.b + (to.b - from.b) * fraction,
        from.a + (to.a - from.a) * fraction);

    /// <summary>All three from 0 to 1. Components are clamped to 1 unless <paramref name="highRange"/> is set.</summary>
    public static Color FromHsv(float hue, float saturation, float value, bool highRange = true)
    {
        // Hue becomes a position on a wheel of six sectors, with red at 0, green at 2 and blue at
        // 4.
        var sector = Numbers.Repeat(hue, 1f) * 6f;
        float Part(float offset)
        {
            // The offsets 5, 3 and 1 shift one curve for red, green and blue. For hue 1/3 at full
            // saturation and value, sector is 2 and k is 1, 5 and 3; the clamped minimum is 1, 0
            // and 1, which leaves (0, 1, 0).
            var k = (offset + sector) % 6f;
            return value - value * saturation * Numbers.Clamp01(MathF.Min(k, 4f - k));
        }
        var color = new Color(Part(5f), Part(3f), Part(1f));
        // Only a value above 1 makes the clamp matter; alpha is 1 either way.
        return highRange ? color : new(Numbers.Clamp01(color.r), Numbers.Clamp01(color.g), Numbers.Clamp01(color.b));
    }

    /// <summary>Reads #rgb, #rgba, #rrggbb, #rrggbbaa or a colour's English name.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // The colour is assigned even when parsing fails, so callers must go by the returned flag.
        var read = Color32.TryParse(text, out var bytes);
        color = bytes;
        return read;
    }

    /// <summary>
    /// Alpha takes part in the arithmetic too: Red + Green has alpha 2.
    /// </summary>
    public static Color operator +(Color x, Color y) => new(x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a);
    public static Color operator -(Color x, Color y) => new(x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a);
    public static Color operator *(Color x, Color y) => new(x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a);
    public static Color operator *(Color x, float factor) => new(x.r * factor, x.g * factor, x.b * factor, x.a * factor);
    /// <summary>
    /// A zero divisor does not throw; it gives infinities, or NaN for components that are 0.
    /// </summary>
    public static Color operator /(Color x, float divisor) => x * (1f / divisor);
    public static bool operator ==(Color x, Color y) => (Vector4)x == (Vector4)y;
    public static bool operator !=(Color x, Color y) => !(x == y);

    /// <summary>
    /// float.Equals treats NaN as equal to itself, which keeps such colours findable in hashed
    /// collections; == goes through Vector4 instead.
    /// </summary>
    public readonly bool Equals(Color other) => r.Equals(other.r) && g.Equals(other.g) && b.Equals(other.b) && a.Equals(other.a);
    public override readonly bool Equals(object? obj) => obj is Color other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(r, g, b, a);
    /// <summary>
    /// The invariant culture keeps the decimal point whatever the system's language; Gray prints as
    /// (0.5, 0.5, 0.5, 1).
    /// </summary>
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({r:0.###}, {g:0.###}, {b:0.###}, {a:0.###})");
}
