/*
 * Paints the landmarks of a world map as small vector pictures in coordinates near the origin, so
 * a caller moves and scales the canvas before each call. The pictures are layered from back to
 * front: a glow or ground shadow comes first where there is one, then the body, then its details.
 * Trees and houses share one routine per kind and differ by colour alone. Only the compass turns
 * the canvas, and it restores it after each point.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>What stands on the world map, each around the origin. The light comes from the left.</summary>
internal static class Landmarks
{
    private static readonly SKColor s_light = new(0xFF, 0xC8, 0x70), s_shade = new(0x16, 0x24, 0x48), s_wood = new(0x5A, 0x3C, 0x34);

    public static void Peak(SKCanvas canvas)
    {
        // The three outlines share corners such as (0, -26), (9, -12) and (-10, -8). Move a corner
        // in one and it must move in the others, or gaps show between rock, snow and shade.
        using var whole = Polygon(new(-28, 16), new(-10, -8), new(0, -26), new(9, -12), new(30, 16));
        using var shade = Polygon(new(0, -26), new(9, -12), new(30, 16), new(4, 16), new(-3, 2), new(4, -10));
        using var snow = Polygon(new(-10, -8), new(0, -26), new(9, -12), new(5, -7), new(1, -12), new(-3, -4), new(-6, -9));
        // The last colour has alpha 0, so the mountain's foot melts into the ground at y 16
        // instead of ending in a line.
        canvas.DrawPath(whole, Fade(new(0, -26, 0, 16), new(0xF0, 0xB4, 0xA4), new(0xA8, 0x94, 0x90), new(0x88, 0x98, 0x78, 0)));
        canvas.DrawPath(snow, Fill(new(0xFF, 0xF0, 0xE4)));
        // Painted after the snow so that it darkens the right side of the snow cap as well as the
        // rock.
        canvas.DrawPath(shade, Fade(new(0, -26, 0, 16), s_shade.WithAlpha(140), s_shade.WithAlpha(110), s_shade.WithAlpha(0)));
    }

    public static void Pine(SKCanvas canvas)
    {
        Shade(canvas);
        for (var tier = 0; tier < 3; tier++)
        {
            // The tiers go from the ground up: y is 7, 1, -5 and the half width 8, 6, 4. Each tip
            // lies 10 above its base, so tier 0 ends at -3 and tier 1, starting at 1, overlaps it.
            var (y, half) = (7 - tier * 6, 8 - tier * 2);
            using var lit = Polygon(new(-half, y), new(0, y - 10), new(half, y));
            using var dark = Polygon(new(half, y), new(0, y - 10), new(0, y));
            canvas.DrawPath(lit, Fill(new(0x50, 0x8C, 0x6C)));
            canvas.DrawPath(dark, Fill(new(0x24, 0x54, 0x54)));
        }
    }

    public static void AmberTree(SKCanvas canvas) => Tree(canvas, new(0xFF, 0xC4, 0x5C), new(0xC0, 0x54, 0x2C));
    public static void CherryTree(SKCanvas canvas) => Tree(canvas, new(0xFF, 0xC0, 0xD4), new(0xB4, 0x5C, 0x90));

    private static void Tree(SKCanvas canvas, SKColor light, SKColor dark)
    {
        Shade(canvas);
        canvas.DrawRect(new(-1, 0, 1, 9), Fill(s_wood));
        // All three circles use the same glow around (-4, -10), not one around their own middles,
        // so that the crown looks like one mass lit from the upper left.
        foreach (var (x, y, radius) in (ReadOnlySpan<(float, float, float)>)[(-5, 0, 5.5f), (5, 0, 5.5f), (0, -5, 7)])
            canvas.DrawCircle(x, y, radius, Glow(new(-4, -10), 17, light, dark));
    }

    public static void BlueHouse(SKCanvas canvas) => House(canvas, new(0x3C, 0x90, 0xA0));
    public static void RedHouse(SKCanvas canvas) => House(canvas, new(0xC8, 0x50, 0x44));

    private static void House(SKCanvas canvas, SKColor roof)
    {
        Shine(canvas, 4, 26);
        canvas.DrawRect(new(-8, -1, 8, 9), Fill(new(0xF0, 0xE0, 0xC8)));
        // Darkens the wall from x 2 to the right edge. The lit opening ends at x 2, so it stays
        // out of the shadow.
        canvas.DrawRect(new(2, -1, 8, 9), Fill(s_shade.WithAlpha(60)));
        canvas.DrawRect(new(-3, 2, 2, 9), Fill(new(0xFF, 0xC0, 0x50)));
        // The roof's lower edge meets the wall's top at y -1 and overhangs it by 5 on both sides.
        using var tiles = SKPath.ParseSvgPathData("M-13 -1 C-8 -2 -6 -6 -5 -10 L5 -10 C6 -6 8 -2 13 -1 Z");
        canvas.DrawPath(tiles, Fill(roof));
        canvas.DrawRect(new(-6, -11.5f, 6, -9.5f), Fill(new(0x34, 0x2C, 0x40)));
    }

    /// <summary>With a bowl of fire.</summary>
    public static void Pillar(SKCanvas canvas)
    {
        Shine(canvas, -16, 15);
        canvas.DrawRect(new(-3, -12, 3, 10), FadeAcross(new(-3, 0, 3, 0), [new(0xD0, 0xD0, 0xDC), new(0x60, 0x68, 0x84)], [0, 1]));
        canvas.DrawRect(new(-5, -13, 5, -10), Fill(new(0xE0, 0xE0, 0xE8)));
        canvas.DrawRect(new(-5, 8, 5, 11), Fill(new(0x80, 0x88, 0xA0)));
        // The flame reaches down to y -12, inside the bowl's rim at -13, and has the same middle
        // as the shine.
        canvas.DrawOval(0, -16, 2.6f, 4, Fill(new(0xFF, 0xD8, 0x80)));
    }

    /// <summary>
    /// Shifted 4 to the right because the light comes from the left. It must be painted before
    /// whatever stands on it.
    /// </summary>
    private static void Shade(SKCanvas canvas) => canvas.DrawOval(4, 8, 9, 3, Fill(s_shade.WithAlpha(70)));

    /// <summary>It floats on the river.</summary>
    public static void Lantern(SKCanvas canvas)
    {
        Shine(canvas, 0, 11);
        canvas.DrawCircle(0, 0, 2.2f, Fill(new(0xFF, 0xF0, 0xC0)));
    }

    public static void Ship(SKCanvas canvas)
    {
        Shine(canvas, 0, 30);
        using var hull = SKPath.ParseSvgPathData("M-15 6 L15 6 C13 12 9 14 6 14 L-7 14 C-11 13 -14 10 -15 6 Z");
        // Two closed outlines in one path. The gap between x -3 and -1 separates the sails.
        using var sails = SKPath.ParseSvgPathData("M-1 -20 C10 -14 12 -4 9 3 L-1 3 Z M-3 -16 C-8 -10 -10 -4 -11 3 L-3 3 Z");
        canvas.DrawPath(hull, Fill(new(0x74, 0x44, 0x38)));
        canvas.DrawPath(sails, Fill(new(0xFC, 0xE8, 0xC4)));
        canvas.DrawCircle(12, 3, 2.4f, Fill(new(0xFF, 0xC8, 0x58)));
    }

    public static void Wave(SKCanvas canvas)
    {
        // Each t mirrors the control point before it, so the line bows up, down and up again. It
        // starts at the origin and runs to x 30, so it isn't centred.
        using var wave = SKPath.ParseSvgPathData("M0 0 q5 -7 10 0 t10 0 t10 0");
        canvas.DrawPath(wave, Stroke(new(0xB0, 0xE0, 0xF0, 110), 1.6f));
    }

    public static void Compass(SKCanvas canvas)
    {
        canvas.DrawCircle(0, 0, 25, Stroke(Gold.WithAlpha(150), 1.5f));
        // The four points between the others are shorter, and lie below them.
        foreach (var (first, length) in (ReadOnlySpan<(float, float)>)[(45, 24), (0, 40)])
        {
            for (var i = 0; i < 4; i++)
            {
                canvas.Save();
                // The first round gives 45, 135, 225 and 315 degrees, the second 0, 90, 180 and
                // 270. The long points, 40, reach past the ring of radius 25, while the short
                // ones, 24, stay inside.
                canvas.RotateDegrees(first + i * 90);
                using var lit = Polygon(new(0, -length), new(0, 0), new(-length * 0.16f, -length * 0.16f));
                using var dark = Polygon(new(0, -length), new(0, 0), new(length * 0.16f, -length * 0.16f));
                canvas.DrawPath(lit, Fill(GoldLight));
                canvas.DrawPath(dark, Fill(GoldDark));
                canvas.Restore();
            }
        }
    }

    /// <summary>
    /// The gradient ends at alpha 0 exactly at the circle's radius, so the disc has no visible
    /// edge.
    /// </summary>
    private static void Shine(SKCanvas canvas, float y, float reach) =>
        canvas.DrawCircle(0, y, reach, Glow(new(0, y), reach, s_light.WithAlpha(170), s_light.WithAlpha(0)));
}
