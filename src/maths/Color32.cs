/*
 * Holds a colour in four bytes and converts it from text, to and from the float-based Color, and
 * into blends of two colours. TryParse branches on a leading #: with it, the hex digits are read
 * as one number and cut into channels; without it, the text is looked up in a name table.
 * Converting from Color clamps and truncates each channel, while Lerp mixes the bytes directly
 * without passing through Color. Equality and the hash code use all four channels.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Mirad.Maths;

/// <summary>A colour with 8 bits per channel, for textures and vertices.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Color32 : IEquatable<Color32>
{
    /// <summary>
    /// Under the sequential layout these fields lie in memory in the order r, g, b, a, so
    /// reordering them changes the bytes that a texture or vertex buffer receives.
    /// </summary>
    public byte r;
    public byte g;
    public byte b;
    public byte a;

    /// <summary>
    /// Keys ignore case. Note that green is 0, 128, 0 and lime is the full 0, 255, 0.
    /// </summary>
    private static readonly Dictionary<string, Color32> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = new(255, 0, 0), ["green"] = new(0, 128, 0), ["blue"] = new(0, 0, 255), ["white"] = new(255, 255, 255),
        ["black"] = new(0, 0, 0), ["yellow"] = new(255, 255, 0), ["cyan"] = new(0, 255, 255), ["aqua"] = new(0, 255, 255),
        ["magenta"] = new(255, 0, 255), ["fuchsia"] = new(255, 0, 255), ["gray"] = new(128, 128, 128), ["grey"] = new(128, 128, 128),
        ["darkblue"] = new(0, 0, 160), ["lightblue"] = new(173, 216, 230), ["brown"] = new(165, 42, 42), ["orange"] = new(255, 165, 0),
        ["purple"] = new(128, 0, 128), ["lime"] = new(0, 255, 0), ["maroon"] = new(128, 0, 0), ["navy"] = new(0, 0, 128),
        ["olive"] = new(128, 128, 0), ["silver"] = new(192, 192, 192), ["teal"] = new(0, 128, 128), ["clear"] = new(0, 0, 0, 0),
    };

    /// <summary>
    /// Has to stay below Names, because static initializers run from top to bottom and this one
    /// reads it. It looks up a slice of text without allocating a string.
    /// </summary>
    private static readonly Dictionary<string, Color32>.AlternateLookup<ReadOnlySpan<char>> NamesBySpan =
        Names.GetAlternateLookup<ReadOnlySpan<char>>();

    public Color32(byte r, byte g, byte b, byte a = 255)
    {
        this.r = r;
        this.g = g;
        this.b = b;
        this.a = a;
    }

    /// <summary>Reads #rgb, #rgba, #rrggbb, #rrggbbaa or a colour's English name.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color32 color)
    {
        // Stays in place on each failing return, so a caller that ignores the result gets opaque
        // white.
        color = new(255, 255, 255);
        text = text.Trim();
        if (text.IsEmpty) return false;
        if (text[0] != '#')
        {
            if (!NamesBySpan.TryGetValue(text, out var named)) return false;
            color = named;
            return true;
        }
        var digits = text[1..];
        // Checking the length first leaves exactly 8 digits for the last case of the switch and
        // rules out overflow, as 8 hex digits just fill a uint. The style accepts no sign, spaces
        // or 0x.
        if (digits.Length is not (3 or 4 or 6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;
        // For #f80 the value is 0xF80: the shifts bring f, 8 and 0 to the lowest digit, which
        // become 255, 136 and 0. The forms with 3 and 6 digits leave alpha at its default of 255.
        color = digits.Length switch
        {
            3 => new(Twice(value >> 8), Twice(value >> 4), Twice(value)),
            4 => new(Twice(value >> 12), Twice(value >> 8), Twice(value >> 4), Twice(value)),
            6 => new((byte)(value >> 16), (byte)(value >> 8), (byte)value),
            _ => new((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value),
        };
        return true;

        // The mask drops the digits further left, and 17 repeats the remaining one: a is 10, and
        // 170 is aa.
        static byte Twice(uint digit) => (byte)((digit & 15) * 17);
    }

    public static implicit operator Color(Color32 color) => new(color.r / 255f, color.g / 255f, color.b / 255f, color.a / 255f);

    public static implicit operator Color32(Color color) => new(Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a));

    // Truncates, as the game expects: 0.5 is 127. The small offset makes every byte survive the conversion to float and back.
    private static byte Byte(float part) => (byte)(Numbers.Clamp01(part) * 255f + 0.001f);

    public static Color32 Lerp(Color32 from, Color32 to, float fraction)
    {
        fraction = Numbers.Clamp01(fraction);
        return new(Mix(from.r, to.r), Mix(from.g, to.g), Mix(from.b, to.b), Mix(from.a, to.a));
        // The difference is an int, so it may be negative. The cast truncates: from 0 to 255 at
        // 0.5 gives 127.
        byte Mix(byte x, byte y) => (byte)(x + (y - x) * fraction);
    }

    public static bool operator ==(Color32 x, Color32 y) => x.Equals(y);
    public static bool operator !=(Color32 x, Color32 y) => !x.Equals(y);

    public readonly bool Equals(Color32 other) => r == other.r && g == other.g && b == other.b && a == other.a;
    public override readonly bool Equals(object? obj) => obj is Color32 other && Equals(other);
    /// <summary>
    /// Each channel has its own 8 bits, so different colours never share a hash code.
    /// </summary>
    public override readonly int GetHashCode() => r | g << 8 | b << 16 | a << 24;
    public override readonly string ToString() => $"#{r:X2}{g:X2}{b:X2}{a:X2}";
}
