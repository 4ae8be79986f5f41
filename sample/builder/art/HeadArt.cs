using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>What stands over heads: bars and marks.</summary>
static class HeadArt
{
    public static IReadOnlyList<SpriteArt> All { get; } =
    [
        new("Atlas03/03_ZD_HPBack", 24, 12, 5, Back),
        new("Atlas03/03_ZD_VSSelfHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xC2, 0xF2, 0xB0), Leaf, new(0x24, 0x6A, 0x38))),
        new("Atlas03/03_ZD_VSTeamHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xA6, 0xD2, 0xFF), Sky, new(0x22, 0x46, 0x86))),
        new("Atlas03/03_ZD_FriendHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xC2, 0xF2, 0xB0), Leaf, new(0x24, 0x6A, 0x38))),
        new("Atlas03/03_ZD_VSEnemyHP1", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xFF, 0x8F, 0x7A), Ember, new(0x7A, 0x18, 0x1E))),
        new("Atlas03/03_ZD_MonsterHP", 48, 14, 6, (c, a) => InterfaceArt.Bar(c, a, new(0xFF, 0xA8, 0x84), new(0xD0, 0x4A, 0x34), new(0x80, 0x20, 0x1C))),
        new("Atlas03/03_ic_BossIcon", 44, 44, 0, Boss),
        new("Atlas03/03_oth_DiaoLuoIcon", 40, 40, 0, Bag),
    ];

    static void Back(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 0.5f), 4);
        canvas.DrawPath(shape, Fill(new(0x05, 0x0B, 0x18, 0xD8)));
    }

    static void Boss(SKCanvas canvas, SKRect area)
    {
        using var shape = Diamond(area.MidX, area.MidY, 40, 40);
        Shadow(canvas, shape, 2, 150);
        canvas.DrawPath(shape, Fade(area, new(0xA8, 0x34, 0x30), new(0x4C, 0x10, 0x16)));
        Rim(canvas, shape, 2.4f);
        using var horns = SKPath.ParseSvgPathData("M12 15 L18 21 L22 17 L26 21 L32 15 L30 26 L22 33 L14 26 Z");
        canvas.DrawPath(horns, Fill(GoldLight));
    }

    static void Bag(SKCanvas canvas, SKRect area)
    {
        using var bag = SKPath.ParseSvgPathData("M14 13 L26 13 C35 22 34 35 20 35 C6 35 5 22 14 13 Z");
        Shadow(canvas, bag, 2, 150);
        canvas.DrawPath(bag, Fade(area, GoldLight, Gold, GoldDark));
        canvas.DrawRoundRect(new SKRect(12, 9, 28, 14), 2, 2, Fill(GoldDark));
        canvas.DrawCircle(20, 24, 4, Stroke(GoldDark, 2));
    }
}
