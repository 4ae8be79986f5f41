/*
 * Paints the world map, layer by layer, for Charts.Pictures. Draw scales the canvas so that the
 * other methods can use the coordinates of a plan of 900 by 612. Coast makes the outline that
 * DrawSea and DrawLand share, and roads and landmarks follow on top, so the order of calls decides
 * what covers what. Places are fixed by hand and partly repeated in path strings, so river, roads,
 * lanterns and towns have to be moved together.
 */
using SkiaSharp;
using static Mirad.Sample.Art.Brush;

namespace Mirad.Sample.Art;

/// <summary>
/// The world map: an island in the last light of the evening. Places count from the upper left corner; those of the buttons in
/// tables/WorldMap.csv count from the middle and upwards.
/// </summary>
internal static class Island
{
    private const int Width = 900, Height = 612;

    /// <summary>
    /// These places get a tint of their own in DrawLand. The road in DrawRoads repeats their
    /// coordinates in its path, and the pillars stand in an arc around s_ring.
    /// </summary>
    private static readonly SKPoint s_town = new(330, 296), s_meadows = new(460, 436), s_ring = new(650, 216);

    private static readonly SKColor s_sand = new(0xFC, 0xE8, 0xBC);

    public static void Draw(SKCanvas canvas, SKRect area)
    {
        // One factor serves both directions: 1200 / 900 = 1.33, which also turns 612 into 816. An
        // area of another ratio would be cut off or left partly empty.
        canvas.Scale(area.Width / Width);
        using var coast = Coast();
        DrawSea(canvas, coast);
        DrawLand(canvas, coast);
        DrawRoads(canvas);
        DrawLandmarks(canvas);
        canvas.DrawRect(new(4, 4, Width - 4, Height - 4), Stroke(Gold.WithAlpha(130), 1.5f));
    }

    /// <summary>A rough outline, whose sides are broken in the middle again and again.</summary>
    private static SKPath Coast()
    {
        List<SKPoint> corners =
        [
            new(106, 262), new(128, 196), new(196, 128), new(268, 112), new(352, 84), new(452, 62), new(548, 92), new(628, 118), new(716, 132),
            new(788, 188), new(820, 262), new(784, 330), new(756, 388), new(694, 424), new(640, 478), new(562, 520), new(468, 532), new(396, 546),
            new(318, 520), new(238, 486), new(176, 452), new(158, 392), new(128, 334),
        ];
        // The fixed seed gives the same coast at each run. Landmarks and the river's mouth are
        // placed to suit it, so another seed, or another order of the throws, can leave them on
        // the wrong side of the shore.
        var dice = new Random(5);
        // A round doubles the corners, so the 23 become 23 * 16 = 368.
        for (var round = 0; round < 4; round++)
        {
            // Runs backwards, so that an inserted point doesn't shift the corners still to be
            // visited. The remainder joins the last corner to the first.
            for (var i = corners.Count - 1; i >= 0; i--)
            {
                SKPoint from = corners[i], to = corners[(i + 1) % corners.Count];
                // A share of the side's length between -0.21 and 0.21, by which its middle moves
                // at a right angle. A side from (0, 0) to (100, 0) with 0.1 is broken at (50,
                // -10). As sides get shorter, so do the dents.
                var push = (dice.NextSingle() - 0.5f) * 0.42f;
                corners.Insert(i + 1, new((from.X + to.X) / 2 + (to.Y - from.Y) * push, (from.Y + to.Y) / 2 - (to.X - from.X) * push));
            }
        }
        return Polygon([.. corners]);
    }

    private static void DrawSea(SKCanvas canvas, SKPath coast)
    {
        canvas.DrawRect(new(0, 0, Width, Height), Glow(new(450, 300), 620, new(0x2C, 0x5C, 0x8C), new(0x1A, 0x38, 0x66), new(0x10, 0x20, 0x42)));
        // From wide and faint to narrow and strong, so the water gets brighter towards the shore.
        // The lines are centred on the coast, and DrawLand covers their inner half.
        foreach (var (reach, strength) in (ReadOnlySpan<(float, byte)>)[(84, 26), (58, 34), (34, 48), (15, 80)])
        {
            using var shallows = Stroke(new(0x78, 0xD0, 0xD8, strength), reach);
            // The rough coast has many sharp corners, which would grow long spikes with the
            // default join.
            shallows.StrokeJoin = SKStrokeJoin.Round;
            canvas.DrawPath(coast, shallows);
        }
    }

    private static void DrawLand(SKCanvas canvas, SKPath coast)
    {
        canvas.Save();
        // A dark copy, 7 lower, is left visible below the southern shores and looks like a cliff.
        canvas.Translate(0, 7);
        canvas.DrawPath(coast, Fill(new(0x6A, 0x4A, 0x48)));
        canvas.Restore();
        canvas.Save();
        // Keeps tints, sand and river on the land. Of the two sand lines only the inner half
        // remains, 13 and 3 wide.
        canvas.ClipPath(coast, antialias: true);
        canvas.DrawRect(new(0, 0, Width, Height), Fade(coast.Bounds, new(0x5C, 0x8C, 0x78), new(0x78, 0xA4, 0x62), new(0xA8, 0xA8, 0x58)));
        Tint(s_meadows, 230, new(0xE8, 0x9C, 0x40));
        Tint(s_ring, 150, new(0x5C, 0x68, 0x88));
        Tint(s_town, 130, new(0xF0, 0xD0, 0x78));
        canvas.DrawPath(coast, Stroke(s_sand.WithAlpha(90), 26));
        canvas.DrawPath(coast, Stroke(s_sand, 6));
        // The last point lies in the sea, so the clip cuts the river off at the shore. It is
        // stroked three times, as bank, water and gleam.
        using var river = SKPath.ParseSvgPathData("M392 150 C372 196 330 196 312 238 C300 270 268 286 240 316 C214 344 186 346 120 372");
        canvas.DrawPath(river, Stroke(new(0x3C, 0x60, 0x58, 110), 14));
        canvas.DrawPath(river, Stroke(new(0x3C, 0x7C, 0xB0), 10));
        canvas.DrawPath(river, Stroke(new(0x84, 0xC8, 0xE0), 3));
        canvas.Restore();

        void Tint(SKPoint place, float reach, SKColor color) =>
            canvas.DrawCircle(place, reach, Glow(place, reach, color.WithAlpha(230), color.WithAlpha(120), color.WithAlpha(0)));
    }

    private static void DrawRoads(SKCanvas canvas)
    {
        using var roads = SKPath.ParseSvgPathData("M460 436 C434 376 330 376 330 296 C434 256 524 286 650 216");
        // The round caps add 2 at both ends, so dashes of 11 with gaps of 8 look like 15 and 4.
        using var dashes = Stroke(new(0x6A, 0x40, 0x30), 4);
        (dashes.PathEffect, dashes.StrokeCap) = (SKPathEffect.CreateDash([11, 8], 0), SKStrokeCap.Round);
        canvas.DrawPath(roads, dashes);
    }

    private static void DrawLandmarks(SKCanvas canvas)
    {
        // Landmarks are collected first and painted later, since their order depends on their
        // place and not on their kind.
        var marks = new List<(float Y, Action Draw)>();
        Add(Landmarks.Peak, 1.8f, (396, 152), (454, 154), (504, 138));
        Add(Landmarks.Peak, 1.25f, (298, 152), (345, 144), (552, 158), (190, 218), (226, 232), (724, 332), (758, 314));
        Add(Landmarks.Pine, 1.2f, (160, 266), (180, 280), (150, 292), (200, 270), (216, 290), (174, 306), (240, 162), (256, 174), (220, 176),
            (470, 204), (490, 216), (512, 204), (532, 220), (452, 222), (582, 142), (604, 148), (676, 358), (696, 372), (720, 366), (656, 380));
        Add(Landmarks.AmberTree, 1.25f, (334, 440), (356, 426), (338, 478), (396, 410), (524, 392), (548, 408), (580, 428), (574, 472), (604, 458),
            (520, 516), (388, 514), (452, 510));
        Add(Landmarks.CherryTree, 1.2f, (294, 230), (420, 250), (462, 282), (232, 392), (292, 408));
        Add(Landmarks.BlueHouse, 1.35f, (270, 250), (398, 268));
        Add(Landmarks.RedHouse, 1.3f, (366, 244), (434, 300), (262, 400));
        Add(Landmarks.Pillar, 1.15f, (596, 214), (612, 188), (650, 174), (688, 188), (704, 214));
        // They float down the river to the sea, where ships wait for the night.
        Add(Landmarks.Lantern, 1, (290, 263), (268, 286), (247, 308), (228, 328), (206, 343), (180, 354), (152, 363), (120, 376), (96, 392));
        Add(Landmarks.Ship, 1.1f, (74, 372), (52, 226), (812, 96));
        Add(Landmarks.Wave, 1, (60, 120), (150, 60), (90, 420), (40, 300), (170, 540), (330, 584), (620, 580), (690, 530), (850, 400), (850, 170),
            (760, 70), (640, 40), (300, 36));
        Add(Landmarks.Compass, 1, (800, 520));
        // From top to bottom, so that what stands further down, and thus nearer, covers what is
        // behind it. Marks at the same height keep the order in which they were added.
        foreach (var (_, draw) in marks.OrderBy(mark => mark.Y)) draw();

        // The size varies with the place, not by chance, so the map stays the same at each run.
        // The factor is between 0.9 and 1.09: for (396, 152) the remainder of 3228 by 20 is 8,
        // which gives 0.98, and with a size of 1.8 the peak is scaled by 1.764.
        void Add(Action<SKCanvas> draw, float size, params (float X, float Y)[] places)
        {
            foreach (var (x, y) in places)
                marks.Add((y, () =>
                {
                    canvas.Save();
                    canvas.Translate(x, y);
                    // No two are quite alike.
                    canvas.Scale(size * (0.9f + (x * 7 + y * 3) % 20 / 100));
                    draw(canvas);
                    canvas.Restore();
                }
                ));
        }
    }
}
