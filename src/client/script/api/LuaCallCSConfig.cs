/*
 * Holds default click sounds and two palettes of ten colours for the UI. Each palette is built by
 * a method that picks a set of packed RGB numbers and converts it. The arrays are filled once,
 * when the class is initialised, while a direct call of a method builds a new array.
 */
namespace Mirad;

/// <summary>The UI's click sounds and palettes. The colours depend on the edition at the first access.</summary>
public static class LuaCallCSConfig
{
    public static uint DefaultMinComponentID = 1;
    public static string DefaultUIButtonClickSound = "Sounds/UI/ui_normal_click";
    public static string DefaultUIToggleClickSound = "Sounds/UI/ui_normal_click";
    public static string DefaultUIDropdownClickSound = "Sounds/UI/ui_normal_click";

    /// <summary>Colours that scripts refer to by number, from 1.</summary>
    public static Color[] TextColor = GetTextColor();
    public static Color[] OutlineColor = GetOutlineColor();

    public static Color[] GetTextColor() => Colours(LuaCallCS.UseKoreanPrefab()
        ? [0xFFFFFF, 0xFFFFFF, 0x505C63, 0xFFFFFF, 0xFFFFFF, 0x93A1A0, 0x93A1A0, 0xFFFFFF, 0xFFFFFF, 0xFFFFFF]
        : [0xFFFFFF, 0xFFFFFF, 0xFEE5BD, 0xFFFFFF, 0xFFFFFF, 0x703318, 0x703318, 0xFFFFFF, 0xFFFFFF, 0xFFFFFF]);

    public static Color[] GetOutlineColor() => Colours(LuaCallCS.UseKoreanPrefab()
        ? [0xFFFFFF, 0xD5E5E7, 0x93A1AA, 0x2DA4AE, 0x759A9F, 0xBFE0F0, 0xC7FBF9, 0x299499, 0x607A8B, 0x6C6C6C]
        : [0xFFFFFF, 0xAC5820, 0x714A30, 0x2DA4AE, 0xBD8A4A, 0xF0DDBF, 0xFBE2C7, 0x299499, 0x8B7A60, 0x6C6C6C]);

    private static Color[] Colours(ReadOnlySpan<int> values)
    {
        var colours = new Color[values.Length];
        // Each number packs red, green and blue in 8 bits each: 0x505C63 is 80, 92, 99, or about
        // 0.31, 0.36, 0.39.
        for (var i = 0; i < values.Length; i++)
            colours[i] = new Color((values[i] >> 16 & 255) / 255f, (values[i] >> 8 & 255) / 255f, (values[i] & 255) / 255f);
        return colours;
    }
}
