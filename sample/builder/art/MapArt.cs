using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Marks on maps: the large map's, and smaller ones of the same names for the small map.</summary>
static class MapArt
{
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
        ("ic_QiZhi", (c, a) => Jewel(c, a, new(0xE0, 0xE8, 0xF4))),
    ];

    public static IEnumerable<SpriteArt> All =>
    [
        new("Atlas00/map_self", 44, 44, 0, Self),
        .. s_marks.Select(static mark => new SpriteArt("Atlas49/49_" + mark.Name, 26, 26, 0, mark.Draw)),
        .. s_marks.Select(static mark => new SpriteArt("Atlas03/03_" + mark.Name, 14, 14, 0, mark.Draw)),
    ];

    static void Self(SKCanvas canvas, SKRect area)
    {
        using var arrow = Polygon(new(22, 4), new(36, 36), new(22, 28), new(8, 36));
        Shadow(canvas, arrow, 2, 180);
        canvas.DrawPath(arrow, Fade(area, SKColors.White, new(0x8C, 0xE8, 0x8A)));
        canvas.DrawPath(arrow, Stroke(new(0x10, 0x38, 0x18), 1.8f));
    }

    static void Dot(SKCanvas canvas, SKRect area, SKColor color)
    {
        var radius = area.Width * 0.3f;
        canvas.DrawCircle(area.MidX, area.MidY, radius, Fill(color));
        canvas.DrawCircle(area.MidX, area.MidY, radius, Stroke(Night, area.Width * 0.09f));
    }

    static void Jewel(SKCanvas canvas, SKRect area, SKColor color)
    {
        using var shape = Diamond(area.MidX, area.MidY, area.Width * 0.78f, area.Width * 0.78f);
        canvas.DrawPath(shape, Fill(color));
        canvas.DrawPath(shape, Stroke(Night, area.Width * 0.09f));
    }

    static void Ring(SKCanvas canvas, SKRect area, SKColor color)
    {
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.32f, Stroke(Night, area.Width * 0.26f));
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.32f, Stroke(color, area.Width * 0.15f));
    }

    static void Boss(SKCanvas canvas, SKRect area)
    {
        Jewel(canvas, area, new(0xD0, 0x34, 0x30));
        canvas.DrawCircle(area.MidX, area.MidY, area.Width * 0.12f, Fill(GoldLight));
    }
}
