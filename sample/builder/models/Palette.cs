/*
 * Holds named, opaque colours, converted once from hexadecimal numbers when the class is
 * initialised, for the model builders to read through a static using.
 */
using Mirad.Maths;

namespace Mirad.Sample;

/// <summary>The colours of the world. All models and images use these, for a consistent look.</summary>
internal static class Palette
{
    public static readonly Color Plaster = Of(0xF1E4CB), Timber = Of(0x7A5238), DarkTimber = Of(0x553728), Stone = Of(0xB9B3A8),
        Paving = Of(0xCCB999);
    public static readonly Color Tiles = Of(0x3F7F8C), RedTiles = Of(0xB9563F), Thatch = Of(0xD8B25E), Gold = Of(0xE7BE62), Cloth = Of(0xC8443C),
        Glow = Of(0xFFD98A);
    public static readonly Color Meadow = Of(0x9CBF63), Moss = Of(0x6F9C55), Leaf = Of(0x7DB04E), Pine = Of(0x3F7A5C), Autumn = Of(0xE39A45),
        Blossom = Of(0xF6B8C4);
    public static readonly Color Sand = Of(0xE3CD98), Earth = Of(0xA98058), Rock = Of(0x9A9AA2), Water = Of(0x5FB3BF), Hills = Of(0x7FA57A);
    public static readonly Color Skin = Of(0xFFD9BE), Blush = Of(0xFFB49E), Lips = Of(0xB5594F), Ink = Of(0x35323F), Steel = Of(0xD5DCE6),
        Leather = Of(0x8A5A3B);
    public static readonly Color Fur = Of(0x8F8999), PaleFur = Of(0xC9C2C4), Ash = Of(0xE9E4E6), Snout = Of(0xC98878);

    /// <summary>The light of lamps, by the names that maps use.</summary>
    public static readonly IReadOnlyDictionary<string, Color> Lights = new Dictionary<string, Color>
    {
        ["fire"] = Of(0xFFA95C),
        ["moon"] = Of(0x9DB8FF)
    };

    /// <summary>
    /// Shifts each channel down to its byte and scales it to 0 to 1: 0xF1E4CB gives 241, 228 and
    /// 203, so about 0.95, 0.89 and 0.80. Red isn't masked, so the number must not go beyond
    /// 0xFFFFFF. Alpha is fixed at 1.
    /// </summary>
    private static Color Of(int rgb) => new((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, 1);
}
