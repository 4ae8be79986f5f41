/*
 * Lists the sprites that mark things on maps, each as a name, a size and a callback that paints
 * it. One table of marks is expanded under two atlas prefixes, and marks with a single name are
 * added after it. The callbacks share a few shape routines, some of which scale with the given
 * area while others use fixed coordinates. Nothing is painted here until a consumer of the list
 * runs a callback.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Marks on maps: the large map's, and the same under other names for the small map, which halves them.</summary>
internal static class MapArt
{
    /// <summary>
    /// These outlines are drawn for a square of 26 units and keep at least 2 units from its edges,
    /// which leaves room for the 1.5 units of dark rim outside them.
    /// </summary>
    private const string Flag = "M6 23 L6 3 L22 8 L9 14 L9 23 Z", Tent = "M2 22 L13 4 L24 22 L16 22 L13 15 L10 22 Z";
    private const string Gate = "M3 22 L3 5 L7 5 L7 8 L11 8 L11 5 L15 5 L15 8 L19 8 L19 5 L23 5 L23 22 L16 22 L16 14 L10 14 L10 22 Z";
    /// <summary>
    /// Dots, jewels and rings follow a change of this size, but the outlines given to Sign don't
    /// and would have to be redrawn.
    /// </summary>
    private const int MarkSize = 26;

    /// <summary>
    /// Names have no atlas prefix here: ic_boss becomes both Atlas49/49_ic_boss and
    /// Atlas03/03_ic_boss. The callback of bb_alpha paints nothing, so that sprite has a name and a
    /// size but no picture.
    /// </summary>
    private static readonly (string Name, Action<SKCanvas, SKRect> Draw)[] s_marks =
    [
        ("ic_YouFang", (c, a) => Dot(c, a, new(0x6C, 0xD8, 0x74))),
        ("ic_DiRen", (c, a) => Dot(c, a, new(0xF0, 0x5A, 0x48))),
        ("ic_DuiYou", (c, a) => Dot(c, a, new(0x5C, 0xA8, 0xF4))),
        ("ic_XiaoGuai", (c, a) => Dot(c, a, new(0xE8, 0x86, 0x4C))),
        ("ic_boss", Boss),
        ("ic_NPCLei01", (c, a) => Jewel(c, a, new(0xFF, 0xC4, 0x4C))),
        ("ic_ChuanSong", (c, a) => Ring(c, a, new(0x7C, 0xC8, 0xFF))),
        ("ic_ChuanSong001", (c, a) => Ring(c, a, new(0x7C, 0xC8, 0xFF))),
        ("ic_DiaoXiang", (c, a) => Jewel(c, a, new(0x8C, 0xE8, 0xC0))),
        ("ic_QiZhi", (c, a) => Sign(c, a, Flag, new(0xE0, 0xE8, 0xF4))),
        ("ic_YingDi", (c, a) => Sign(c, a, Tent, new(0xF0, 0x86, 0x5C))),
        ("ic_FangShou", (c, a) => Sign(c, a, Tent, new(0x7C, 0xC8, 0xFF))),
        ("ic_ChengBao", (c, a) => Sign(c, a, Gate, GoldLight)),
        ("ic_ChengBaoCH", (c, a) => Sign(c, a, Gate, new(0x70, 0x78, 0x88))),
        ("ic_LongZhu", (c, a) => Sign(c, a, "M7 23 L7 20 L10 20 L10 6 L7 6 L7 3 L19 3 L19 6 L16 6 L16 20 L19 20 L19 23 Z", GoldLight)),
        ("ic_YunBiao02", (c, a) => Sign(c, a, Flag, Gold)),
        ("bb_alpha", (_, _) => { }),
    ];

    /// <summary>
    /// Each read builds a new list. A mark needed in both atlases belongs in s_marks, and one with
    /// a single name belongs here.
    /// </summary>
    public static IEnumerable<SpriteArt> All =>
    [
        new("Atlas00/map_self", 44, 44, 0, Self),
        .. s_marks.Select(static mark => new SpriteArt("Atlas49/49_" + mark.Name, MarkSize, MarkSize, 0, mark.Draw)),
        .. s_marks.Select(static mark => new SpriteArt("Atlas03/03_" + mark.Name, MarkSize, MarkSize, 0, mark.Draw)),
        Mark("Atlas49/49_ic_GuaiWuLei01", (c, a) => Dot(c, a, new(0xE8, 0x86, 0x4C))),
        Mark("Atlas49/49_ic_ChuanSongLei01", (c, a) => Ring(c, a, new(0x7C, 0xC8, 0xFF))),
        Mark("Atlas49/49_ic_YunBiao01", (c, a) => Sign(c, a, Flag, Leaf)),
        Mark("Atlas49/49_ic_BiaoChe", (c, a) => Sign(c, a, "M3 7 L19 7 L23 12 L23 18 L20 18 L18 22 L15 18 L10 18 L8 22 L5 18 L3 18 Z", GoldLight)),
        Mark("Atlas14/14_ic_own", (c, a) => Dot(c, a, new(0x6C, 0xD8, 0x74))),
        Mark("Atlas14/14_ic_XiaoGuai", (c, a) => Dot(c, a, new(0xF0, 0x5A, 0x48))),
        Mark("Atlas14/14_ic_boss", Boss),
        Mark("UI/Atlas/OboneTextures/YW_duiz2", (c, a) => Sign(c, a, Flag, Ember)),
        new("bg05/bg05", 16, 16, 0, (c, a) => c.DrawRect(a, Fade(a, new(0x06, 0x0D, 0x1C), new(0x10, 0x1C, 0x36)))),
    ];

    private static SpriteArt Mark(string name, Action<SKCanvas, SKRect> draw) => new(name, MarkSize, MarkSize, 0, draw);

    /// <summary>
    /// The area is ignored, because the outline already has its final coordinates. The parameter
    /// matters only to callers that pass it on.
    /// </summary>
    private static void Sign(SKCanvas canvas, SKRect area, string outline, SKColor color)
    {
        using var shape = SKPath.ParseSvgPathData(outline);
        // The stroke is centred on the outline, so the fill painted afterwards hides its inner
        // half and a rim of 1.5 remains.
        canvas.DrawPath(shape, Stroke(Night, 3));
        canvas.DrawPath(shape, Fill(color));
    }

    private static void Self(SKCanvas canvas, SKRect area)
    {
        // The game expects this arrow to point to the lower right.
        canvas.RotateDegrees(135, area.MidX, area.MidY);
        // Drawn pointing up, with its tip at (22, 4) in a square of 44. The turn of 135 degrees
        // clockwise, set before, brings the tip to the lower right.
        using var arrow = Polygon(new(22, 4), new(36, 36), new(22, 28), new(8, 36));
        Shadow(canvas, arrow, 2, 180);
        // The gradient turns with the canvas, so white stays at the tip and green at the tail.
        canvas.DrawPath(arrow, Fade(area, SKColors.White, new(0x8C, 0xE8, 0x8A)));
        canvas.DrawPath(arrow, Stroke(new(0x10, 0x38, 0x18), 1.8f));
    }

    private static void Dot(SKCanvas canvas, SKRect area, SKColor color)
    {
        // For a width of 26 the radius is 7.8 and the rim 2.34 wide, so the dot reaches about 9
        // from the middle, well inside the 13 available.
        var radius = area.Width * 0.3f;
        canvas.DrawCircle(area.MidX, area.MidY, radius, Fill(color));
        canvas.DrawCircle(area.MidX, area.MidY, radius, Stroke(Night, area.Width * 0.09f));
    }

    private static void Jewel(SKCanvas canvas, SKRect area, SKColor color)
    {
        using var shape = Diamond(area.MidX, area.MidY, area.Width * 0.78f, area.Width * 0.78f);
        canvas.DrawPath(shape, Fill(color));
        // Stroked after the fill, so the whole width of the rim shows, half of it over the colour.
        canvas.DrawPath(shape, Stroke(Night, area.Width * 0.09f));
    }

    private static void Ring(SKCanvas canvas, SKRect area, SKColor color)
    {
        // The dark band is 6.76 wide at size 26 and the coloured one on top 3.9, which leaves 1.43
        // of dark on either side. The middle stays open.
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.32f, Stroke(Night, area.Width * 0.26f));
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.32f, Stroke(color, area.Width * 0.15f));
    }

    private static void Boss(SKCanvas canvas, SKRect area)
    {
        Jewel(canvas, area, new(0xD0, 0x34, 0x30));
        // Goes over the jewel, with a radius of 3.12 at size 26, and tells a boss from a plain
        // jewel.
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.12f, Fill(GoldLight));
    }
}
