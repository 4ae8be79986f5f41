/*
 * Provides skill art in two forms. Button signs and buffs are sprite entries whose callbacks paint
 * when a consumer runs them, while skills, heads and items come as finished PNG files with their
 * paths. The files all pass through one routine that sets a golden sign on a coloured disc. The
 * iterators draw a file only when it is asked for, and again with each new enumeration.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Round pictures of skills, and the signs on the buttons around them.</summary>
internal static class SkillArt
{
    /// <summary>
    /// Also the coordinate space of all the signs handed to Icon, and the divisor by which Buff
    /// shrinks its drop. A new size needs new outlines.
    /// </summary>
    private const int IconSize = 112;
    private const string Folder = "Textures/png/skill/";
    /// <summary>
    /// A drop with a star inside it. The star is a hole only under the even-odd rule, which both
    /// users of this outline set.
    /// </summary>
    private const string WellDrop =
        "M56 18 C68 36 80 48 80 66 C80 82 70 92 56 92 C42 92 32 82 32 66 C32 48 44 36 56 18 Z "
        + "M56 44 L62 60 L78 66 L62 72 L56 88 L50 72 L34 66 L50 60 Z";

    /// <summary>
    /// Built once. Entries that ignore the area draw in fixed coordinates, so their sizes must
    /// match their outlines. The numbers in the AutoButton names don't follow the levels: 2 is
    /// dark, 1 half lit and 3 lit.
    /// </summary>
    public static IReadOnlyList<SpriteArt> Signs { get; } =
    [
        new("Atlas00/charge", 20, 20, 0, Charge),
        new("Atlas00/door", 48, 48, 0, (c, _) => Lines(c, "M24 8 L10 8 L10 40 L24 40 M20 24 L40 24 M32 15 L41 24 L32 33")),
        new("Atlas00/lens", 48, 48, 0, (c, _) => Lines(c, "M8 20 A12 12 0 1 0 32 20 A12 12 0 1 0 8 20 M29 29 L41 41")),
        new("Atlas00/podium", 48, 48, 0, (c, _) => Lines(c, "M5 39 L5 22 L17 22 L17 9 L31 9 L31 27 L43 27 L43 39 Z")),
        new("Atlas00/brush", 150, 32, 0, BrushStroke),
        new("Atlas995/blessing", 32, 32, 0, (c, a) => Buff(c, a, GoldLight)),
        new("Atlas995/healing", 32, 32, 0, (c, a) => Buff(c, a, new(0x9C, 0xE0, 0x84))),
        new("Atlas03/03_btn_ShangMa", 96, 96, 0, (c, a) => InterfaceArt.Horse(c, a, GoldLight, Gold)),
        new("Atlas03/03_btn_XiaChe", 96, 96, 0, (c, a) => InterfaceArt.Horse(c, a, SKColors.White, Sky)),
        new("Atlas03/03_btn_AutoButton2", 80, 80, 0, (c, a) => Auto(c, a, 0)),
        new("Atlas03/03_btn_AutoButton1", 80, 80, 0, (c, a) => Auto(c, a, 1)),
        new("Atlas03/03_btn_AutoButton3", 80, 80, 0, (c, a) => Auto(c, a, 2)),
    ];

    /// <summary>Skill icons, by their names in the skill table. The base attack's icon has a different suffix.</summary>
    public static IEnumerable<(string Path, byte[] Bytes)> Icons()
    {
        // The same colours and outline as the next one, under a second name. Change both together.
        yield return Icon("slash_q", new(0x3E, 0x6C, 0xB8), new(0x10, 0x20, 0x44),
            "M88 24 L94 30 L50 74 L56 80 L50 86 L42 78 L30 90 L22 82 L34 70 L26 62 L32 56 L38 62 Z");
        yield return Icon("slash", new(0x3E, 0x6C, 0xB8), new(0x10, 0x20, 0x44),
            "M88 24 L94 30 L50 74 L56 80 L50 86 L42 78 L30 90 L22 82 L34 70 L26 62 L32 56 L38 62 Z");
        // Three separate crescents in one path, so that they share one shadow and one gradient.
        yield return Icon("whirl", new(0x3C, 0x9C, 0x9A), new(0x0C, 0x2C, 0x38),
            "M56 20 C82 22 94 44 90 62 C84 46 70 38 58 42 C66 30 62 24 56 20 Z "
            + "M92 70 C80 93 56 97 40 86 C58 88 71 78 72 66 C80 78 86 76 92 70 Z "
            + "M26 80 C13 58 22 34 40 27 C30 42 33 58 44 64 C30 66 26 72 26 80 Z");
        // The button of rage while it has no skill.
        yield return Icon("31097", new(0x4A, 0x42, 0x60), new(0x16, 0x12, 0x28),
            "M58 16 C60 36 82 44 82 68 C82 86 70 96 56 96 C42 96 30 86 30 70 C30 58 38 52 42 42 C48 48 50 52 50 58 C58 48 60 32 58 16 Z");
        yield return Icon("leap", new(0xC4, 0x7A, 0x34), new(0x3A, 0x1A, 0x0C),
            "M56 18 L62 46 L84 30 L68 54 L94 60 L68 66 L82 90 L60 74 L54 96 L48 74 L26 88 L42 64 L18 58 L44 54 L30 30 L50 46 Z");
        yield return Icon("wave", new(0x6C, 0x78, 0xD0), new(0x18, 0x18, 0x48),
            "M30 20 C74 24 96 56 86 92 C82 68 64 48 34 44 C44 38 44 30 30 20 Z M24 54 C48 56 64 70 64 92 C56 80 42 72 22 72 C30 68 30 60 24 54 Z");
        // Shares its outline with the buff sprites, so the skill and its effect look alike.
        yield return Icon("blessing", new(0xD8, 0xB0, 0x4C), new(0x44, 0x2A, 0x0C), WellDrop);
    }

    /// <summary>Gold, and heads of monsters, by the numbers in their tables.</summary>
    public static IEnumerable<(string Path, byte[] Bytes)> Heads()
    {
        // The two small triangles lie inside the head and become eyes, since the even-odd rule
        // leaves them open.
        yield return Icon("31", new(0x7C, 0x8C, 0xA8), new(0x20, 0x28, 0x40),
            "M26 20 L44 38 L68 38 L86 20 L88 52 L78 68 L66 94 L56 98 L46 94 L34 68 L24 52 Z M40 54 L50 60 L40 62 Z M72 54 L62 60 L72 62 Z",
                "Textures/png/itemicon/");
        // The heralds of the three heavens.
        foreach (var herald in (string[])["70058", "70104"]) yield return Icon(herald, new(0xD8, 0xB0, 0x4C), new(0x44, 0x2A, 0x0C),
            "M56 14 L88 38 L24 38 Z M40 42 H72 C72 58 66 64 56 84 C46 64 40 58 40 42 Z M22 92 C26 76 34 70 42 68 L56 92 L70 68 C78 70 86 76 90 92 Z",
                "Textures/png/itemicon/");
        yield return Icon("32", new(0x9C, 0x74, 0x54), new(0x34, 0x20, 0x18),
            "M30 24 L46 34 L66 34 L82 24 L84 50 L76 78 L86 66 L88 84 L72 92 L40 92 L24 84 L26 66 L36 78 L28 50 Z "
            + "M42 50 L50 56 L42 58 Z M70 50 L62 56 L70 58 Z", "Textures/png/itemicon/");
    }

    /// <summary>Item icons, by their names in the item table.</summary>
    public static IEnumerable<(string Path, byte[] Bytes)> Items()
    {
        // Replaces Icon's default folder. Without it these files would land among the skills.
        const string Items = "Textures/png/itemicon/";
        // Two half circles make the coin, because an arc that ends where it starts draws nothing.
        // The square inside is left open.
        yield return Icon("gold", new(0xD8, 0xA0, 0x40), new(0x50, 0x30, 0x10),
            "M56 22 A34 34 0 1 0 56 90 A34 34 0 1 0 56 22 Z M46 46 L66 46 L66 66 L46 66 Z", Items);
        yield return Icon("sword", new(0x6C, 0x8C, 0xC0), new(0x18, 0x24, 0x48),
            "M88 24 L84 40 L54 68 L62 76 L56 82 L46 72 L32 86 L26 80 L40 66 L30 56 L36 50 L44 58 L72 28 Z", Items);
        yield return Icon("clothes", new(0x68, 0xA0, 0x78), new(0x18, 0x38, 0x28),
            "M44 26 L56 38 L68 26 L90 42 L82 56 L72 50 L76 88 L36 88 L40 50 L30 56 L22 42 Z", Items);
    }

    /// <summary>
    /// Draws and encodes at once and returns the full path, made of folder, name and extension,
    /// with the bytes. The sign must be an SVG path within the icon's square.
    /// </summary>
    private static (string, byte[]) Icon(string name, SKColor light, SKColor dark, string sign, string folder = Folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(IconSize, IconSize, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        const float middle = IconSize / 2f;
        // A margin of 2 pixels keeps the disc's smooth edge from being cut off at the border.
        using var disc = Circle(middle, middle, middle - 2);
        // The light sits 14 above the middle. The disc's lowest point is 68 from there and the
        // radius 64, so the dark colour is reached just before the lower rim.
        canvas.DrawPath(disc, Glow(new(middle, middle - 14), middle + 8, light, dark));
        using var shape = SKPath.ParseSvgPathData(sign);
        // Set before the shadow as well as the fill, so that both are given a shape with its
        // holes.
        shape.FillType = SKPathFillType.EvenOdd;
        Shadow(canvas, shape, 3, 170);
        // Runs over a fixed span from 16 to 98, not over the sign's own bounds, so gold falls at
        // the same height in all icons.
        canvas.DrawPath(shape, Fade(new SKRect(0, 16, IconSize, 98), SKColors.White, GoldLight, Gold));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return (folder + name + ".png", png.ToArray());
    }

    private static void Buff(SKCanvas canvas, SKRect area, SKColor color)
    {
        using var drop = SKPath.ParseSvgPathData(WellDrop);
        drop.FillType = SKPathFillType.EvenOdd;
        // Scales the path and not the canvas, so that the gradient can still use the area. At 32
        // pixels the factor is about 0.29, and the drop spans roughly y 5 to 26.
        drop.Transform(SKMatrix.CreateScale(area.Width / IconSize, area.Height / IconSize));
        canvas.DrawPath(drop, Fade(area, SKColors.White, color));
    }

    private static void Charge(SKCanvas canvas, SKRect area)
    {
        // Fixed coordinates for a sprite of 20 by 20. The area serves only the gradient.
        using var jewel = Diamond(10, 10, 17, 17);
        canvas.DrawPath(jewel, Fade(area, SKColors.White, new(0xFF, 0xC8, 0x60)));
        canvas.DrawPath(jewel, Stroke(GoldDark, 1.4f));
    }

    private static void Lines(SKCanvas canvas, string sign)
    {
        using var shape = SKPath.ParseSvgPathData(sign);
        // Round ends and corners suit open lines, which would otherwise stop bluntly. The width
        // adds 2 around the path, and the signs keep at least 5 from the edges of their 48 pixels.
        using var line = Stroke(GoldLight, 4);
        (line.StrokeCap, line.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        canvas.DrawPath(shape, line);
    }

    /// <summary>White, for panels to colour.</summary>
    private static void BrushStroke(SKCanvas canvas, SKRect area)
    {
        using var shape = SKPath.ParseSvgPathData("M0 20 L16 8 L70 4 L150 2 L128 10 L146 14 L124 19 L138 25 L70 29 L8 31 L18 24 Z");
        var ink = SKColors.White;
        // Each colour needs its own stop. The ink is strongest from a quarter to 0.7 of the width,
        // x 37.5 to 105, and vanishes at both ends.
        canvas.DrawPath(shape, FadeAcross(area, [ink.WithAlpha(0), ink.WithAlpha(210), ink.WithAlpha(210), ink.WithAlpha(0)], [0, 0.25f, 0.7f, 1]));
    }

    /// <summary>Crossed blades: dark, half lit and lit.</summary>
    private static void Auto(SKCanvas canvas, SKRect area, int level)
    {
        // The disc ends at y 73 of 80, which leaves space for the shadow below it.
        using var shape = Circle(40, 39, 34);
        Shadow(canvas, shape, 3, 150);
        var (light, dark) = level switch
        {
            0 => (new SKColor(0x34, 0x4C, 0x78), new SKColor(0x14, 0x22, 0x42)),
            1 => (new SKColor(0x4C, 0x8C, 0xC2), new SKColor(0x18, 0x38, 0x66)),
            _ => (new SKColor(0xE0, 0x9C, 0x40), new SKColor(0x70, 0x34, 0x12)),
        };
        canvas.DrawPath(shape, Glow(new(40, 28), 44, light, dark));
        Rim(canvas, shape, 2.6f);
        using var blade = SKPath.ParseSvgPathData("M57 19 L60 22 L36 48 L40 52 L36 55 L31 50 L24 57 L20 53 L27 46 L22 41 L25 37 L29 41 Z");
        // Only level 0 has dull blades. Levels 1 and 2 share their ink and differ by the disc.
        var ink = level == 0 ? new SKColor(0xB8, 0xC4, 0xDA) : GoldLight;
        canvas.DrawPath(blade, Fill(ink));
        // Mirrors around x 40, the disc's middle, so x becomes 80 - x and the same blade crosses
        // itself. It must come after the first blade, and the canvas stays mirrored from here on.
        canvas.Scale(-1, 1, 40, 0);
        canvas.DrawPath(blade, Fill(ink));
    }
}
