/*
 * Describes sprites as recipes: a name, a size, a border and a delegate that paints on a canvas.
 * All lists them, mostly through the factories Sign, Badge, Medal, Bar and Ground, which differ in
 * how they use an outline and a base colour. Nothing is painted while the list is built; the
 * delegates run when a sprite is drawn, for instance by Atlas.Draw. Shaded derives the lighter and
 * darker tones from the base colour, and Brush supplies paints and rims.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>Stars, medals, the signs of the ring's areas, and the grounds and buttons of weddings.</summary>
internal static class ActivityArt
{
    // Signs are drawn in a square of 40.
    private const int SignSize = 40;
    /// <summary>
    /// Outlines are SVG path data in pixels of the 40 square, with y growing downwards. They are
    /// drawn unscaled, so changing SignSize alone would leave them at their old size in the upper
    /// left.
    /// </summary>
    private const string StarShape = "M20 3 L25 14 L37 15.5 L28 24 L30.5 36 L20 30 L9.5 36 L12 24 L3 15.5 L15 14 Z";
    /// <summary>
    /// A lens with a circle of radius 5 around (20, 20). The arc ends at 20.01 and not 20, because
    /// an SVG arc whose ends coincide draws nothing.
    /// </summary>
    private const string Eye = "M7 20 Q20 7 33 20 Q20 33 7 20 Z M20 15 A5 5 0 1 0 20.01 15 Z";
    private const string Drop = "M20 8 C25 15 29 19 29 24 A9 9 0 0 1 11 24 C11 19 15 15 20 8 Z";

    private static readonly SKColor Slate = new(0x6A, 0x74, 0x88), Silver = new(0xC4, 0xCE, 0xDC), Bronze = new(0xC8, 0x80, 0x48),
        Rose = new(0xC0, 0x50, 0x84);
    /// <summary>
    /// The order gives the place: the first metal gets number 1 in the sprite's name and the first
    /// of Digits. Each metal needs a digit at its index.
    /// </summary>
    private static readonly SKColor[] Metals = [Gold, Silver, Bronze];
    /// <summary>
    /// The names become part of sprite names and can't be changed freely. Each camp gets one badge
    /// per area in two atlases, so Atlas03/03_KF_Lan002 is the second area's shape on Sky.
    /// </summary>
    private static readonly (string Name, SKColor Color)[] Camps = [("Hui", Slate), ("Lan", Sky), ("Huang", new(0xD8, 0xA0, 0x30))];

    // A peak, a well and a tower.
    private static readonly string[] Areas = ["M9 28 L17 12 L22 21 L25 17 L31 28 Z", Drop,
        "M13 30 L15 17 L13 10 L17 12 L20 9 L23 12 L27 10 L25 17 L27 30 Z"];

    /// <summary>
    /// Open lines for the numbers 1 to 3, meant to be stroked; filling them would close them into
    /// blobs.
    /// </summary>
    private static readonly string[] Digits = ["M17 16 L21 13 L21 27", "M16 16 C17 11 25 12 24 17 L16 27 L25 27",
        "M16 14 C24 10 27 19 19 20 C28 20 24 31 16 26"];

    /// <summary>
    /// Built once, when the class is initialised. Static initialisers run from top to bottom, so
    /// Metals, Camps, Areas and Digits must stay above this list, or it would find them null.
    /// </summary>
    public static IReadOnlyList<SpriteArt> All { get; } =
    [
        Sign("GongYongUI/GY_FBStar1", StarShape, Gold), Sign("GongYongUI/GY_FBStar2", StarShape, Slate),
        Sign("UI/Atlas/UniversalTextures/MJZL_TU02", StarShape, Gold), Sign("UI/Atlas/UniversalTextures/MJZL_TU03", StarShape, Slate),
        .. new[] { "CityTextures/YM_PaiST", "Atlas03/03_oth_" }.SelectMany(stem =>
            Metals.Select((metal, i) => Medal(stem + (i + 1), metal, Digits[i]))),
        .. Camps.SelectMany(camp => Areas.Select((shape, i) => Badge($"Atlas03/03_KF_{camp.Name}00{i + 1}", shape, camp.Color))),
        .. Camps.SelectMany(camp => Areas.Select((shape, i) => Badge($"Atlas49/49_KF_{camp.Name}00{i + 1}", shape, camp.Color))),
        Bar("Atlas03/03_KF_Back003", Sky), Bar("Atlas03/03_KF_Back002", Gold), Bar("Atlas03/03_exp_XueTiao003", Sky),
            Bar("Atlas03/03_exp_XueTiao002", Gold),
        Ground("UI/Atlas/OboneTextures/KF_Back23", Sky), new("Atlas00/roller", 30, 60, 14, Roller),
        Ground("Atlas64/64_bb_SongLiDiBan001", Rose), Ground("Atlas64/64_bb_SongLiDiBan002", Ember), Ground("Atlas64/64_bb_DanMuDiBan002", Ember),
        new("Atlas00/paper", 32, 32, 10, (canvas, area) => canvas.DrawRoundRect(Inset(area, 1), 6, 6, Fill(new(0xF0, 0xE0, 0xB8)))),
        Badge("Atlas00/portrait", "M20 8 A6 6 0 1 0 20.01 8 Z M9 31 C10 20 30 20 31 31 Q20 39 9 31 Z", Dusk),
        Badge("Atlas64/64_btn_YanJing", Eye, Dusk), Badge("Atlas64/64_btn_YanJing001", Eye + " M9 29 L29 9 L31 11 L11 31 Z", Ember),
        Badge("Atlas64/64_btn_YanSe", Drop, Dusk), Badge("Atlas64/64_bb_YanSe", Drop, SKColors.White),
        Badge("Atlas79/79_oth_zanyes", "M20 9 L30 21 L24 21 L24 30 L16 30 L16 21 L10 21 Z", Leaf),
        Badge("Atlas79/79_oth_caiyes", "M20 31 L30 19 L24 19 L24 10 L16 10 L16 19 L10 19 Z", Ember),
        Sign("Atlas00/speech", "M8 6 L32 6 Q37 6 37 11 L37 23 Q37 28 32 28 L19 28 L10 36 L11 28 L8 28 Q3 28 3 23 L3 11 Q3 6 8 6 Z", Gold),
        Sign("Atlas00/gift",
            "M4 14 H18 V20 H4 Z M22 14 H36 V20 H22 Z M7 22 H18 V36 H7 Z M22 22 H33 V36 H22 Z M20 12 C8 12 12 -2 20 12 C28 -2 32 12 20 12 Z", Gold),
        Sign("Atlas00/envelope", "M4 9 H36 L20 21 Z M4 12 L20 24 L36 12 V32 H4 Z", Gold),
    ];

    /// <summary>
    /// The outline is parsed inside the delegate, so a mistake in it shows when the sprite is drawn
    /// and not when the list is built.
    /// </summary>
    private static SpriteArt Sign(string name, string shape, SKColor color) => new(name, SignSize, SignSize, 0, (canvas, area) =>
    {
        using var path = SKPath.ParseSvgPathData(shape);
        canvas.DrawPath(path, Fade(area, Shaded(color, 0.6f), color, Shaded(color, -0.3f)));
        // Drawn after the fill, which would otherwise cover the inner half of the line.
        canvas.DrawPath(path, Stroke(Shaded(color, -0.6f), 1));
    });

    private static SpriteArt Badge(string name, string shape, SKColor color) => new(name, SignSize, SignSize, 0, (canvas, area) =>
    {
        Disc(canvas, area, color);
        using var path = SKPath.ParseSvgPathData(shape);
        // Even-odd turns overlaps into holes. In Eye the point (20, 20) lies in the lens and the
        // circle, two outlines, so the disc shows through. With the slash added it lies in three
        // and is painted again.
        path.FillType = SKPathFillType.EvenOdd;
        canvas.DrawPath(path, Fade(area, SKColors.White, GoldLight));
    });

    private static SpriteArt Medal(string name, SKColor metal, string digit) => new(name, SignSize, SignSize, 0, (canvas, area) =>
    {
        Disc(canvas, area, metal);
        using var path = SKPath.ParseSvgPathData(digit);
        // A shade of -0.75 keeps a quarter of each channel, so that the digit stands out from its
        // own metal: Gold's red goes from 220 to 55.
        using var line = Stroke(Shaded(metal, -0.75f), 3);
        (line.StrokeCap, line.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        canvas.DrawPath(path, line);
    });

    /// <summary>
    /// The class name before the inner Bar is needed, since a bare Bar would mean this factory.
    /// </summary>
    private static SpriteArt Bar(string name, SKColor color) =>
        new(name, 48, 14, 6, (canvas, area) => InterfaceArt.Bar(canvas, area, Shaded(color, 0.5f), color, Shaded(color, -0.4f)));

    private static SpriteArt Ground(string name, SKColor color) => new(name, 32, 40, 13, (canvas, area) =>
    {
        // Inset and radius add up to 12.5, so the round corners end within the border of 13. The
        // inset also leaves room for the rim, which reaches 0.8 beyond the shape.
        using var shape = Round(Inset(area, 1.5f), 11);
        // Alpha has to be set after shading, because Shaded returns an opaque colour.
        canvas.DrawPath(shape, Fade(area, Shaded(color, -0.1f).WithAlpha(235), Shaded(color, -0.55f).WithAlpha(235)));
        Rim(canvas, shape, 1.6f);
    });

    /// <summary>Rolled paper on a stick with knobs, held by red ribbons.</summary>
    private static void Roller(SKCanvas canvas, SKRect area)
    {
        // Painted from back to front in fixed coordinates for 30 by 60, so another size needs new
        // numbers. The paper later covers the stick from 7 to 53, leaving 7 pixels at either end.
        // The gradient uses only the left and right of its rectangle, hence the height of 0.
        canvas.DrawRoundRect(new(9, 0, 21, 60), 4, 4, FadeAcross(new(9, 0, 21, 0), [GoldDark, GoldLight, Gold, GoldDark], [0, 0.35f, 0.6f, 1]));
        canvas.DrawRect(new(9, 5, 21, 7), Fill(new(0x50, 0x30, 0x18, 0xA0)));
        canvas.DrawRect(new(9, 53, 21, 55), Fill(new(0x50, 0x30, 0x18, 0xA0)));
        canvas.DrawRoundRect(new(1, 7, 29, 53), 2, 2,
            FadeAcross(area, [new(0xB0, 0x88, 0x58), new(0xFF, 0xF4, 0xDA), new(0xF0, 0xDE, 0xB4), new(0x9C, 0x74, 0x48)], [0, 0.35f, 0.65f, 1]));
        // The ribbons mirror each other about the middle at 30: 10 to 13 above, 47 to 50 below.
        foreach (var y in (int[])[10, 47])
            canvas.DrawRect(new(1, y, 29, y + 3), FadeAcross(area, [Shaded(Ember, -0.4f), Shaded(Ember, 0.2f), Shaded(Ember, -0.5f)], [0, 0.4f, 1]));
    }

    private static void Disc(SKCanvas canvas, SKRect area, SKColor color)
    {
        // In a sign of 40 the radius is 18, and the rim reaches 18.8, just inside the edge at 20.
        using var disc = Circle(area.MidX, area.MidY, area.Width / 2 - 2);
        canvas.DrawPath(disc, Fade(area, Shaded(color, 0.25f), Shaded(color, -0.35f)));
        Rim(canvas, disc, 1.6f);
    }

    /// <param name="by">From -1 for black to 1 for white.</param>
    private static SKColor Shaded(SKColor color, float by)
    {
        // Moves a channel towards 255 or 0 by the given share and drops the fraction. For 108, 0.5
        // gives 181 and -0.4 gives 64. Beyond -1 to 1 the result could leave the range of a byte.
        byte Mixed(byte part) => (byte)(part + ((by > 0 ? 255 : 0) - part) * Math.Abs(by));
        return new(Mixed(color.Red), Mixed(color.Green), Mixed(color.Blue));
    }
}
