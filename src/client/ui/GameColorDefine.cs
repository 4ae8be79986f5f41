/*
 * Holds fixed colours for names, interface texts and item qualities, each built once by Of from
 * three byte channels. Qualities also exist as hexadecimal strings for markup, which are separate
 * constants: a change to a Color does not reach its string, so both have to be edited.
 */
namespace Mirad;

/// <summary>The colours of names and item qualities.</summary>
public static class GameColorDefine
{
    /// <summary>
    /// Has the same value as RedName, but the two can be changed independently.
    /// </summary>
    public static readonly Color EnemyName = Of(255, 0, 0);
    public static readonly Color SelfName = Of(0, 240, 0);
    public static readonly Color TeamName = Of(0, 144, 255);
    public static readonly Color SelfGuildName = Of(0, 180, 255);
    public static readonly Color DiffGuildName = Of(236, 214, 156);
    public static readonly Color NpcNameColor = Of(255, 162, 0);
    public static readonly Color MonsterName = Of(239, 239, 239);
    public static readonly Color EliteMonsterName = Of(200, 0, 255);
    public static readonly Color RedName = Of(255, 0, 0);
    public static readonly Color UIRed = Of(195, 46, 3);
    public static readonly Color UIGreen = Of(90, 202, 46);
    public static readonly Color DefaultColor = Of(255, 255, 255);

    public static readonly Color QualityZeroColor = Of(255, 255, 255);
    public static readonly Color QualityOneColor = Of(0, 150, 255);
    public static readonly Color QualityTwoColor = Of(201, 86, 255);
    public static readonly Color QualityThreeColor = Of(255, 136, 0);
    public static readonly Color QualityFourColor = Of(255, 14, 14);
    public static readonly Color QualityFiveColor = Of(255, 0, 168);
    /// <summary>
    /// Qualities six and seven have a top and a bottom colour, so code that needs a single one has
    /// to choose.
    /// </summary>
    public static readonly Color QualitySixTopColor = Of(255, 228, 133);
    public static readonly Color QualitySixBottomColor = Of(192, 8, 6);
    public static readonly Color QualitySevenTopColor = Of(255, 208, 43);
    public static readonly Color QualitySevenBottomColor = Of(204, 49, 255);

    // As markup for texts.
    public const string QualityZeroColorHex = "FFFFFF", QualityOneColorHex = "0096FF", QualityTwoColorHex = "c956ff", QualityThreeColorHex = "ff8400",
        QualityFourColorHex = "FF0E0E", QualityFiveColorHex = "FF00A8", QualitySixColorTopHex = "FFE485", QualitySixColorBottonHex = "C00806",
        QualitySevenColorTopHex = "FFD02B", QualitySevenColorBottonHex = "CC31FF", DefaultColorHex = "FFFFFF";

    /// <summary>
    /// The alpha of 255 makes each colour opaque. A constant channel outside 0 to 255 does not
    /// compile.
    /// </summary>
    private static Color Of(byte red, byte green, byte blue) => new Color32(red, green, blue, 255);
}
