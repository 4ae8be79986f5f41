/*
 * Collects the sprites drawn here and in the other art classes, and turns them into the files and
 * the sprite table of the interface. Resources draws the list into one atlas and yields that
 * picture, a ".sprite" file per atlas entry and the pictures that stay outside the atlas.
 * SpriteTable draws the same list for its rectangles and adds the sheets of the world map, the
 * hourglass and the given maps. The sprites carry their drawing functions, which get a canvas and
 * an area. Many of these use fixed coordinates, so a sprite's size in the list and its drawing
 * have to change together.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>The sprites of the panels. They share one atlas, so that a panel is drawn in one batch.</summary>
public static class InterfaceArt
{
    /// <summary>The atlas's resource path, without extension.</summary>
    public const string Picture = "UI/Atlas/Interface";

    /// <summary>
    /// Resources and SpriteTable both pass this size and the list All to Atlas.Draw. If they
    /// differed, the table's rectangles would no longer belong to the picture.
    /// </summary>
    private const int PictureSize = 1024;

    /// <summary>From common to priceless; the number is the quality in the item table.</summary>
    private static readonly SKColor[] Qualities =
    [
        new(0xB8, 0xC2, 0xD0), new(0x6F, 0xC2, 0x6A), new(0x55, 0x9D, 0xEA), new(0xB0, 0x72, 0xE6), new(0xF0, 0x9A, 0x3C), new(0xE8, 0x52, 0x4C),
            new(0xF6, 0xD8, 0x6A),
    ];

    /// <summary>The files that panels need, by resource path.</summary>
    public static IEnumerable<(string Path, byte[] Bytes)> Resources()
    {
        // As an iterator, the method does nothing until it is enumerated, and a second enumeration
        // draws the whole atlas again.
        var (png, entries) = Atlas.Draw(All, PictureSize);
        yield return (Picture + ".png", png);
        // One picture is drawn once and stored under three paths.
        var scenery = Scenery.Draw();
        foreach (var path in (string[])[Scenery.Path, "Textures/png/Share/Daily3.png", "Textures/png/Share/Daily4.png"])
            yield return (path, scenery);
        foreach (var chart in Charts.Pictures()) yield return chart;
        yield return Hourglass.Picture();
        foreach (var icon in SkillArt.Icons().Concat(SkillArt.Heads())) yield return icon;
        foreach (var icon in SkillArt.Items()) yield return icon;
        // Besides the common table, an entry gets a small file under its own name that refers to
        // the atlas picture.
        foreach (var entry in entries) yield return (entry.Name + ".sprite", entry.ToLine(Picture));
    }

    /// <summary>"PrefabsInfo/UISprites.bin", which maps sprite names to atlas rectangles.</summary>
    /// <param name="maps">The map images, which are square, by resource path.</param>
    public static byte[] SpriteTable(params IEnumerable<(string Picture, int Width)> maps) => Atlas.Table(
    [
        new(Picture, Atlas.Draw(All, PictureSize).Entries), Charts.WorldSheet, Hourglass.Sheet,
        .. maps.Select(static map => Atlas.Sheet.Whole(map.Picture, map.Picture, map.Width, map.Width)),
    ]);

    /// <summary>
    /// Built anew at each access from the lists of the other classes. The sprites in Common get
    /// their folder here, so "panel" becomes "Atlas00/panel". The seven qualities are counted from
    /// 1 and drawn under two pairs of names, which gives 28 sprites. The numbers of the battery run
    /// against its charge: 03_TV_Power1 has 5 - 1 = 4 bars and 03_TV_Power4 has one, while signal
    /// and Wifi rise with their number.
    /// </summary>
    private static IEnumerable<SpriteArt> All =>
    [
        .. Common.Select(sprite => sprite with { Name = "Atlas00/" + sprite.Name }),
        new("Atlas03/H03_bb_TanMuDiBan", 256, 64, 0, Veil),
        new("UniversalTextures/BS_touxiang1", 96, 96, 0, RoundButton),
        new("UniversalTextures/BS_touxiang2", 96, 96, 0, RingLight),
        .. HeadArt.All,
        .. SkillArt.Signs,
        .. EmoticonArt.All,
        .. BadgeArt.All,
        .. MapArt.All,
        .. ActivityArt.All,
        .. GuideArt.All,
        .. Enumerable.Range(1, 4).Select(i => new SpriteArt($"Atlas03/03_TV_Power{i}", 34, 17, 0, (c, a) => Battery(c, a, 5 - i))),
        .. Enumerable.Range(1, 3).Select(i => new SpriteArt($"Atlas03/03_TV_signal{i}", 24, 19, 0, (c, a) => Signal(c, a, i))),
        .. Enumerable.Range(1, 3).Select(i => new SpriteArt($"Atlas03/03_TV_Wifi{i}", 24, 19, 0, (c, a) => Wifi(c, a, i))),
        .. Qualities.Select((color, i) => new SpriteArt($"UniversalTextures/TY_Pinzhi{i + 1}", 88, 88, 0, (c, a) => QualityRim(c, a, color))),
        .. Qualities.Select((color, i) => new SpriteArt($"UniversalTextures/TY_pinitem{i + 1}", 88, 88, 0, (c, a) => QualityGround(c, a, color))),
        .. Qualities.Select((color, i) => new SpriteArt($"Atlas00/00_Pinzhi{i + 1}", 88, 88, 0, (c, a) => QualityRim(c, a, color))),
        .. Qualities.Select((color, i) => new SpriteArt($"Atlas00/00_pinitem{i + 1}", 88, 88, 0, (c, a) => QualityGround(c, a, color))),
    ];

    /// <summary>
    /// Names are without a folder, which All puts in front. Some drawings, such as Veil and
    /// RoundButton, are listed in All once more under another name.
    /// </summary>
    private static IReadOnlyList<SpriteArt> Common { get; } =
    [
        new("panel", 112, 112, 40, Panel),
        new("box", 64, 64, 20, Box),
        new("tip", 64, 48, 18, Tip),
        new("title", 320, 48, 0, Title),
        new("line", 256, 8, 0, Line),
        new("btn_gold", 84, 64, 26, (c, a) => Button(c, a, [new(0xF7, 0xDD, 0x9C), new(0xD6, 0xA9, 0x58), new(0xB0, 0x7E, 0x38)])),
        new("btn_blue", 84, 64, 26, (c, a) => Button(c, a, [new(0x46, 0x6E, 0xAE), new(0x2B, 0x4B, 0x82), new(0x1B, 0x32, 0x5C)])),
        new("btn_red", 84, 64, 26, (c, a) => Button(c, a, [new(0xC9, 0x5B, 0x4E), new(0x9A, 0x33, 0x32), new(0x6B, 0x1F, 0x25)])),
        new("btn_round", 96, 96, 0, RoundButton),
        new("close", 64, 64, 0, Close),
        new("check", 48, 48, 0, Check),
        new("check_mark", 48, 48, 0, CheckMark),
        new("field", 48, 48, 16, Field),
        new("row", 48, 48, 16, (c, a) => Row(c, a, false)),
        new("row_on", 48, 48, 16, (c, a) => Row(c, a, true)),
        new("bar_back", 48, 20, 9, BarBack),
        new("bar_gold", 48, 14, 6, (c, a) => Bar(c, a, GoldLight, Gold, GoldDark)),
        new("bar_red", 48, 14, 6, (c, a) => Bar(c, a, new(0xFF, 0x8F, 0x7A), Ember, new(0x7A, 0x18, 0x1E))),
        new("bar_blue", 48, 14, 6, (c, a) => Bar(c, a, new(0xA6, 0xD2, 0xFF), Sky, new(0x22, 0x46, 0x86))),
        new("bar_green", 48, 14, 6, (c, a) => Bar(c, a, new(0xC2, 0xF2, 0xB0), Leaf, new(0x24, 0x6A, 0x38))),
        new("bar_white", 48, 14, 6, (c, a) => Bar(c, a, SKColors.White, SKColors.White, new(0xC8, 0xD0, 0xDC))),
        new("shade", 8, 128, 0, Shade),
        new("veil", 256, 64, 0, Veil),
        new("glow", 128, 128, 0, Glow),
        new("disc", 128, 128, 0, (c, a) => c.DrawCircle(a.MidX, a.MidY, a.Width / 2 - 1, Fill(SKColors.White))),
        new("ring", 160, 160, 0, Ring),
        new("ring_light", 160, 160, 0, RingLight),
        new("slot", 96, 96, 0, Slot),
        new("pad_back", 240, 240, 0, PadBack),
        new("pad_knob", 112, 112, 0, PadKnob),
        new("bubble", 72, 64, 24, Bubble),
        new("arrow", 48, 48, 0, Arrow),
        new("lock", 48, 48, 0, Lock),
        new("dot", 24, 24, 0, Dot),
        new("spinner", 96, 96, 0, Spinner),
    ];

    private static void Panel(SKCanvas canvas, SKRect area)
    {
        // The shape keeps away from the sprite's edge, which leaves room for the shadow.
        var body = Inset(area, 9);
        using var shape = Cut(body, 12);
        Shadow(canvas, shape, 4, 170);
        canvas.DrawPath(shape, Fade(body, new(0x1D, 0x30, 0x56, 0xF8), new(0x12, 0x20, 0x3E, 0xF8)));
        Rim(canvas, shape, 2.4f);
        using var inner = Cut(Inset(body, 6), 9);
        canvas.DrawPath(inner, Stroke(Gold.WithAlpha(70), 1));
        foreach (var (x, y) in new[] { (body.Left, body.Top), (body.Right, body.Top), (body.Left, body.Bottom), (body.Right, body.Bottom) })
        {
            // The signs point from a corner to the middle, so one set of offsets is mirrored into
            // four corners. A corner at x = 103 in an area with its middle at 56 gets -1, and its
            // jewel sits at 103 - 6 = 97.
            float inwardX = x < area.MidX ? 1 : -1, inwardY = y < area.MidY ? 1 : -1;
            using var jewel = Diamond(x + 6 * inwardX, y + 6 * inwardY, 13, 13);
            canvas.DrawPath(jewel, Fade(jewel.Bounds, GoldLight, GoldDark));
            using var heart = Diamond(x + 6 * inwardX, y + 6 * inwardY, 6, 6);
            canvas.DrawPath(heart, Fill(Sky));
            // DrawLine strokes whatever the paint's style is, so a width is enough here.
            using var tail = new SKPaint { Color = Gold.WithAlpha(150), IsAntialias = true, StrokeWidth = 1.4f };
            canvas.DrawLine(x + 15 * inwardX, y + 10 * inwardY, x + 29 * inwardX, y + 10 * inwardY, tail);
            canvas.DrawLine(x + 10 * inwardX, y + 15 * inwardY, x + 10 * inwardX, y + 29 * inwardY, tail);
        }
    }

    private static void Box(SKCanvas canvas, SKRect area)
    {
        var body = Inset(area, 2);
        using var shape = Round(body, 8);
        // The ground is slightly translucent, with an alpha of 0xE0, so what is behind the box
        // shimmers through.
        canvas.DrawPath(shape, Fill(new(0x0A, 0x14, 0x28, 0xE0)));
        canvas.DrawPath(shape, Stroke(Gold.WithAlpha(90), 1.2f));
    }

    private static void Tip(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 2), 14);
        canvas.DrawPath(shape, Fill(new(0x08, 0x10, 0x20, 0xC0)));
    }

    private static void Title(SKCanvas canvas, SKRect area)
    {
        var band = new SKRect(area.Left, 8, area.Right, 40);
        // Full strength lasts from 0.3 to 0.7 of the width, which is 96 to 224 of 320. The ends
        // use the same colour with alpha 0, not a transparent black, so that the band doesn't turn
        // darker where it fades.
        canvas.DrawRect(band, FadeAcross(band, [Dusk.WithAlpha(0), Dusk.WithAlpha(230), Dusk.WithAlpha(230), Dusk.WithAlpha(0)], [0, 0.3f, 0.7f, 1]));
        // Two lines, 1.6 high and centred on the band's edges, which are brightest in the middle.
        foreach (var y in new[] { band.Top, band.Bottom })
            canvas.DrawRect(new SKRect(area.Left, y - 0.8f, area.Right, y + 0.8f),
                FadeAcross(band, [Gold.WithAlpha(0), GoldLight, Gold.WithAlpha(0)], [0, 0.5f, 1]));
    }

    private static void Line(SKCanvas canvas, SKRect area)
    {
        // The line is centred at 4, half of the sprite's height, where the jewel is too.
        canvas.DrawRect(new SKRect(area.Left, 3.2f, area.Right, 4.8f), FadeAcross(area, [Gold.WithAlpha(0), Gold, Gold.WithAlpha(0)], [0, 0.5f, 1]));
        using var jewel = Diamond(area.MidX, 4, 14, 7);
        canvas.DrawPath(jewel, Fill(GoldLight));
    }

    /// <summary>
    /// The colours run over the body from top to bottom; they are the only difference between the
    /// buttons.
    /// </summary>
    private static void Button(SKCanvas canvas, SKRect area, SKColor[] colors)
    {
        // The margin is wider below, 6 against 3, as the shadow needs space inside the sprite.
        var body = new SKRect(area.Left + 4, area.Top + 3, area.Right - 4, area.Bottom - 6);
        using var shape = Cut(body, 9);
        Shadow(canvas, shape, 2.5f, 150);
        canvas.DrawPath(shape, Fade(body, colors));
        // The clip keeps the bright strip inside the cut corners. It has to end before Rim, or the
        // outer half of the rim would be cut off.
        canvas.Save();
        canvas.ClipPath(shape, antialias: true);
        canvas.DrawRect(new SKRect(body.Left, body.Top, body.Right, body.Top + 11),
            Fade(new SKRect(0, body.Top, 0, body.Top + 11), SKColors.White.WithAlpha(70), SKColors.White.WithAlpha(0)));
        canvas.Restore();
        Rim(canvas, shape, 2);
        using var inner = Cut(Inset(body, 4), 7);
        canvas.DrawPath(inner, Stroke(GoldLight.WithAlpha(60), 1));
    }

    private static void RoundButton(SKCanvas canvas, SKRect area)
    {
        // The circle sits 1 above the middle, and its radius follows the width: 42 for a sprite of
        // 96 and 26 for the 64 of Close. Close and Horse use this as their ground and rely on that
        // centre.
        using var shape = Circle(area.MidX, area.MidY - 1, area.Width / 2 - 6);
        Shadow(canvas, shape, 3, 150);
        // The light's centre is a fixed 30 below the top. It is well above the middle in a sprite
        // of 96, but nearly in the middle in one of 64.
        canvas.DrawPath(shape, Brush.Glow(new(area.MidX, area.Top + 30), area.Width * 0.6f, new(0x45, 0x6B, 0xA8), new(0x1A, 0x2E, 0x55)));
        Rim(canvas, shape, 3);
        canvas.DrawCircle(area.MidX, area.MidY - 1, area.Width / 2 - 11, Stroke(GoldLight.WithAlpha(60), 1));
    }

    private static void Close(SKCanvas canvas, SKRect area)
    {
        RoundButton(canvas, area);
        using var cross = Stroke(GoldLight, 4.5f);
        cross.StrokeCap = SKStrokeCap.Round;
        // The cross spans 23 to 41 and 22 to 40, so its centre is (32, 31), that of the round
        // button in a sprite of 64.
        canvas.DrawLine(23, 22, 41, 40, cross);
        canvas.DrawLine(41, 22, 23, 40, cross);
    }

    private static void Check(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 6), 6);
        canvas.DrawPath(shape, Fill(Night));
        Rim(canvas, shape, 2.5f);
    }

    private static void CheckMark(SKCanvas canvas, SKRect area)
    {
        // The mark is a sprite without ground, in the same 48 by 48 as Check, so that it can be
        // laid over the empty box.
        using var mark = SKPath.ParseSvgPathData("M13 24 L21 33 L37 12");
        using var paint = Stroke(GoldLight, 6);
        (paint.StrokeCap, paint.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        canvas.DrawPath(mark, paint);
    }

    private static void Field(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 2), 7);
        canvas.DrawPath(shape, Fade(area, new(0x06, 0x0D, 0x1C, 0xF0), new(0x10, 0x1C, 0x36, 0xF0)));
        canvas.DrawPath(shape, Stroke(GoldDark, 1.6f));
    }

    /// <summary>
    /// Both states share shape and size, so swapping the sprites moves nothing; the chosen row is
    /// lighter and has a stronger gold edge.
    /// </summary>
    private static void Row(SKCanvas canvas, SKRect area, bool on)
    {
        using var shape = Round(Inset(area, 2), 7);
        canvas.DrawPath(shape, on ? Fade(area, new(0x3C, 0x60, 0x9C, 0xF0), new(0x26, 0x42, 0x74, 0xF0))
            : Fade(area, new(0x22, 0x36, 0x5E, 0xE0), new(0x18, 0x28, 0x4A, 0xE0)));
        canvas.DrawPath(shape, Stroke(on ? GoldLight : Sky.WithAlpha(70), on ? 1.8f : 1));
    }

    private static void BarBack(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 1.5f), 8);
        canvas.DrawPath(shape, Fill(new(0x05, 0x0B, 0x18, 0xE8)));
        Rim(canvas, shape, 1.6f);
    }

    /// <summary>
    /// Colours run from top to bottom, and any number that Fade takes will do. HeadArt draws its
    /// health bars with this as well.
    /// </summary>
    internal static void Bar(SKCanvas canvas, SKRect area, params SKColor[] colors)
    {
        // Without rounded ends, since a bar is clipped at its value.
        canvas.DrawRect(area, Fade(area, colors));
        // A strip of gloss near the upper edge. It starts at 0 and not at area.Left, so the area
        // has to begin at the origin.
        canvas.DrawRect(new SKRect(0, 2, area.Right, 5), Fill(SKColors.White.WithAlpha(60)));
    }

    /// <summary>
    /// Only the height matters in this picture, so 8 pixels of width are enough to stretch it
    /// sideways.
    /// </summary>
    private static void Shade(SKCanvas canvas, SKRect area) =>
        canvas.DrawRect(area, Fade(area, SKColors.Black.WithAlpha(0), new SKColor(0x04, 0x08, 0x14, 0xE6)));

    private static void Veil(SKCanvas canvas, SKRect area)
    {
        var dark = new SKColor(0x05, 0x0B, 0x18);
        // The dark part is at full strength from 64 to 192 of the 256 pixels and runs out to both
        // sides, so text in the middle stays readable without a visible box.
        canvas.DrawRect(area, FadeAcross(area, [dark.WithAlpha(0), dark.WithAlpha(200), dark.WithAlpha(200), dark.WithAlpha(0)],
            [0, 0.25f, 0.75f, 1]));
    }

    /// <summary>
    /// Within this class the name hides the Glow that comes from Brush by "using static". That is
    /// why the brush is written as Brush.Glow here and in the other methods.
    /// </summary>
    private static void Glow(SKCanvas canvas, SKRect area) =>
        canvas.DrawRect(area, Brush.Glow(new(area.MidX, area.MidY), area.Width / 2, SKColors.White, SKColors.White.WithAlpha(90),
            SKColors.White.WithAlpha(0)));

    private static void Ring(SKCanvas canvas, SKRect area)
    {
        // In a sprite of 160 the radius is 80 - 8 = 72. RingLight uses the same formula, so its
        // light lies exactly on this rim.
        using var outer = Circle(area.MidX, area.MidY, area.Width / 2 - 8);
        Shadow(canvas, outer, 3, 140);
        canvas.DrawPath(outer, Brush.Glow(new(area.MidX, area.MidY), area.Width / 2, new(0x2C, 0x48, 0x7A), new(0x10, 0x1D, 0x3A)));
        Rim(canvas, outer, 5);
        canvas.DrawCircle(area.MidX, area.MidY, area.Width / 2 - 15, Stroke(Gold.WithAlpha(110), 1.5f));
    }

    private static void RingLight(SKCanvas canvas, SKRect area)
    {
        using var light = Stroke(new(0xFF, 0xC8, 0x60), 7);
        // The Solid style keeps the line itself opaque and blurs only outwards, unlike the Normal
        // style in QualityRim.
        light.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Solid, 3);
        canvas.DrawCircle(area.MidX, area.MidY, area.Width / 2 - 8, light);
    }

    private static void Slot(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(Inset(area, 3), 8);
        canvas.DrawPath(shape, Brush.Glow(new(area.MidX, area.MidY), area.Width * 0.7f, new(0x2B, 0x42, 0x6E), new(0x0E, 0x1A, 0x34)));
        Rim(canvas, shape, 3);
    }

    /// <summary>
    /// The radii are fixed for a sprite of 240: 112 leaves 8 pixels to the edge.
    /// </summary>
    private static void PadBack(SKCanvas canvas, SKRect area)
    {
        canvas.DrawCircle(area.MidX, area.MidY, 112, Brush.Glow(new(area.MidX, area.MidY), 112, Night.WithAlpha(40), Night.WithAlpha(150)));
        canvas.DrawCircle(area.MidX, area.MidY, 112, Stroke(GoldLight.WithAlpha(150), 3));
        canvas.DrawCircle(area.MidX, area.MidY, 104, Stroke(GoldLight.WithAlpha(60), 1));
        // One arrow tip is drawn at the top and the canvas is turned by 90 degrees after it. Four
        // turns make 360, so the canvas ends as it began.
        for (var i = 0; i < 4; i++)
        {
            using var tip = Polygon(new(area.MidX, 20), new(area.MidX + 10, 34), new(area.MidX - 10, 34));
            canvas.DrawPath(tip, Fill(GoldLight.WithAlpha(170)));
            canvas.RotateDegrees(90, area.MidX, area.MidY);
        }
    }

    private static void PadKnob(SKCanvas canvas, SKRect area)
    {
        using var shape = Circle(area.MidX, area.MidY, 48);
        Shadow(canvas, shape, 4, 130);
        // The light's centre lies 16 above the middle, which makes the knob look raised.
        canvas.DrawPath(shape, Brush.Glow(new(area.MidX, area.MidY - 16), 60, new(0x7C, 0xA6, 0xE0, 0xF0), new(0x27, 0x44, 0x7C, 0xF0)));
        Rim(canvas, shape, 3);
    }

    private static void Bubble(SKCanvas canvas, SKRect area)
    {
        using var shape = Round(new SKRect(3, 3, area.Right - 3, area.Bottom - 12), 12);
        // The tail begins at Bottom - 14 while the bubble ends at Bottom - 12. This overlap of 2
        // lets the union join them to one outline, so no line is drawn across the tail's root.
        using var tail = Polygon(new(area.MidX - 8, area.Bottom - 14), new(area.MidX + 8, area.Bottom - 14), new(area.MidX, area.Bottom - 2));
        using var whole = shape.Op(tail, SKPathOp.Union);
        canvas.DrawPath(whole, Fill(new(0xF4, 0xEE, 0xDC, 0xF4)));
        canvas.DrawPath(whole, Stroke(GoldDark, 1.6f));
    }

    private static void Arrow(SKCanvas canvas, SKRect area)
    {
        // The fourth point, at (19, 24), is the notch in the back of an arrow that points to the
        // right.
        using var shape = Polygon(new(12, 10), new(38, 24), new(12, 38), new(19, 24));
        Shadow(canvas, shape, 2, 140);
        canvas.DrawPath(shape, Fade(area, GoldLight, Gold));
    }

    private static void Lock(SKCanvas canvas, SKRect area)
    {
        // The shackle is the upper half of an oval: the arc starts on the left, at 180 degrees,
        // and runs clockwise over the top.
        canvas.DrawArc(new SKRect(15, 7, 33, 31), 180, 180, false, Stroke(GoldLight, 4.5f));
        canvas.DrawRoundRect(new SKRect(10, 20, 38, 41), 4, 4, Fade(area, Gold, GoldDark));
        // The keyhole is a circle with a slot below, which overlap so that they look like one
        // shape.
        canvas.DrawCircle(24, 29, 3.2f, Fill(Night));
        canvas.DrawRect(new SKRect(22.8f, 30, 25.2f, 36), Fill(Night));
    }

    private static void Dot(SKCanvas canvas, SKRect area)
    {
        // The light's centre is up and to the left of the dot's own, which gives it the look of a
        // ball.
        canvas.DrawCircle(12, 12, 9, Brush.Glow(new(10, 8), 14, new(0xFF, 0x9A, 0x86), new(0xD0, 0x24, 0x24)));
        canvas.DrawCircle(12, 12, 9, Stroke(SKColors.White.WithAlpha(200), 1.4f));
    }

    private static void Spinner(SKCanvas canvas, SKRect area)
    {
        // Ten petals at steps of 36 degrees close the circle. The alpha rises from 30 to 30 + 9 *
        // 25 = 255, the most a byte can hold, so further petals need a smaller step.
        for (var i = 0; i < 10; i++)
        {
            using var petal = Diamond(area.MidX, 17, 9, 22);
            canvas.DrawPath(petal, Fill(GoldLight.WithAlpha((byte)(30 + i * 25))));
            canvas.RotateDegrees(36, area.MidX, area.MidY);
        }
    }

    /// <summary>One to four bars.</summary>
    private static void Battery(SKCanvas canvas, SKRect area, int bars)
    {
        // The last bar turns the whole battery red as a warning.
        var ink = bars == 1 ? Ember : SKColors.White;
        canvas.DrawRoundRect(new SKRect(2, 2.5f, 29, 14.5f), 2.5f, 2.5f, Stroke(ink, 1.6f));
        canvas.DrawRect(new SKRect(30.5f, 6, 32.5f, 11), Fill(ink));
        // Bars are 4.5 wide at steps of 6. The fourth ends at 9 + 18 = 27, just inside the case,
        // so there is no room for a fifth.
        for (var i = 0; i < bars; i++) canvas.DrawRect(new SKRect(4.5f + i * 6, 5, 9 + i * 6, 12), Fill(ink));
    }

    /// <summary>
    /// Three bars are painted for any strength, and those beyond it are only faint. They share the
    /// lower edge at 17 and start at 12, 7 and 2, so they are 5, 10 and 15 high.
    /// </summary>
    private static void Signal(SKCanvas canvas, SKRect area, int bars)
    {
        for (var i = 0; i < 3; i++)
            canvas.DrawRect(new SKRect(3 + i * 7, 12 - i * 5, 8 + i * 7, 17), Fill(SKColors.White.WithAlpha((byte)(i < bars ? 255 : 80))));
    }

    private static void Wifi(SKCanvas canvas, SKRect area, int arcs)
    {
        for (var i = 1; i <= 3; i++)
        {
            // The arcs have radii of 4.8, 9.6 and 14.4 around (12, 16). From 225 degrees a sweep
            // of 90 covers only the quarter that points up, so even the largest stays within the
            // sprite though its oval doesn't.
            using var arc = Stroke(SKColors.White.WithAlpha((byte)(i <= arcs ? 255 : 80)), 2.2f);
            var radius = i * 4.8f;
            canvas.DrawArc(new SKRect(12 - radius, 16 - radius, 12 + radius, 16 + radius), 225, 90, false, arc);
        }
        canvas.DrawCircle(12, 15.5f, 1.8f, Fill(SKColors.White));
    }

    /// <summary>
    /// A hollow frame: first a blurred, wider line as a glow, then the sharp line. The shape is
    /// that of QualityGround, so that an icon can lie between the two.
    /// </summary>
    private static void QualityRim(SKCanvas canvas, SKRect area, SKColor color)
    {
        using var shape = Round(Inset(area, 3), 7);
        using var light = Stroke(color.WithAlpha(150), 5);
        light.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 2.5f);
        canvas.DrawPath(shape, light);
        canvas.DrawPath(shape, Stroke(color, 2.4f));
    }

    private static void QualityGround(SKCanvas canvas, SKRect area, SKColor color)
    {
        using var shape = Round(Inset(area, 3), 7);
        // The quality colour is translucent, strongest in the middle, and needs this dark ground
        // below it to look deep instead of pale.
        canvas.DrawPath(shape, Fill(Night));
        canvas.DrawPath(shape, Brush.Glow(new(area.MidX, area.MidY), area.Width * 0.6f, color.WithAlpha(150), color.WithAlpha(30)));
    }

    /// <summary>
    /// The two colours shade the head from top to bottom, so callers can tell horses apart on the
    /// same button.
    /// </summary>
    public static void Horse(SKCanvas canvas, SKRect area, SKColor light, SKColor dark)
    {
        RoundButton(canvas, area);
        canvas.Save();
        // The head's outline spans about 9 to 51 and 5 to 54. Moved by 17, its middle is near (47,
        // 47), which fits the round button of a sprite of 96. The gradient moves along, as it is
        // set after the shift.
        canvas.Translate(17, 17);
        using var head = SKPath.ParseSvgPathData(
            "M20 54 C20 42 24 38 24 30 C20 32 15 35 11 33 C9 31 10 28 13 25 C18 20 21 14 27 11 L29 5 L34 10 C45 13 51 24 50 38 C50 45 48 50 47 54 Z");
        canvas.DrawPath(head, Fade(area, light, dark));
        canvas.DrawCircle(27, 19, 1.8f, Fill(Night));
        canvas.Restore();
    }
}
