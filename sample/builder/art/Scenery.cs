/*
 * Composes one fixed picture of 1280 by 720 from back to front and returns it as PNG bytes. The
 * sky comes first, then six ridges, each followed by its mist. The castle and the lanterns go in
 * between at set ridges, so that whatever is drawn later hides or veils them. One height function
 * gives both the outlines of the ridges and the castle's place. Random numbers have fixed seeds,
 * so repeated runs place stars and lanterns alike.
 */
using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>The picture behind loading screens: a castle in the mountains under a late moon, and sky lanterns.</summary>
public static class Scenery
{
    private const int Width = 1280;
    private const int Height = 720;

    /// <summary>The resource path.</summary>
    public const string Path = "Textures/png/LoadingImage/firstLoadImage.png";

    public static byte[] Draw()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(bitmap);
        DrawSky(canvas);
        for (var ridge = 0; ridge < 6; ridge++)
        {
            DrawRidge(canvas, ridge);
            // Stands 14 pixels below the crest at its own x, so that it doesn't hover. It comes
            // before this ridge's mist, which veils its foot.
            if (ridge == 2) DrawCastle(canvas, 866, Ridge(866, 2) + 14);
            DrawMist(canvas, ridge);
            // Before the last ridge, which hides the lanterns that hang too low.
            if (ridge == 4) DrawLanterns(canvas);
        }
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static void DrawSky(SKCanvas canvas)
    {
        var sky = new SKRect(0, 0, Width, Height * 0.72f);
        canvas.DrawRect(new SKRect(0, 0, Width, Height), Brush.Fade(sky, new(0x0A, 0x13, 0x2C), new(0x17, 0x2E, 0x5A), new(0x45, 0x64, 0x95),
            new(0xC9, 0xA8, 0x8E), new(0xF7, 0xD6, 0x9E)));
        // The order of the calls on this generator decides the picture: one more or one fewer
        // moves all later stars.
        var random = new Random(7);
        for (var i = 0; i < 170; i++)
        {
            // The product of two random numbers is more often small than large, which gathers the
            // stars near the top. It stays below 1, so y stays below 360.
            float x = random.NextSingle() * Width, y = random.NextSingle() * random.NextSingle() * Height * 0.5f;
            // Stars fade towards the horizon: alpha is 200 at the top, 100 at y 180 and nearly 0
            // at 360. The 360 is half the height and must follow the factor in the line before.
            canvas.DrawCircle(x, y, 0.5f + random.NextSingle() * 0.9f, Brush.Fill(SKColors.White.WithAlpha((byte)((1 - y / 360) * 200))));
        }
        canvas.DrawCircle(930, 188, 260, Brush.Glow(new(930, 188), 260, new(0xFF, 0xF0, 0xCC, 0xA0), new(0xFF, 0xE8, 0xC0, 0x38),
            new(0xFF, 0xE8, 0xC0, 0x10), new(0xFF, 0xE8, 0xC0, 0)));
        // The gradient's middle is 18 left and 18 above the moon's. Its farthest rim lies about 87
        // from there, short of 110, so the last colour is only approached.
        canvas.DrawCircle(930, 188, 62, Brush.Glow(new(912, 170), 110, new(0xFF, 0xFB, 0xEC), new(0xF6, 0xDF, 0xB0)));
    }

    private static void DrawRidge(SKCanvas canvas, int ridge)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(0, Height);
        // The step must divide the width, so that the outline reaches the right edge before it
        // drops.
        for (var x = 0; x <= Width; x += 2) path.LineTo(x, Ridge(x, ridge));
        path.LineTo(Width, Height);
        path.Close();
        using var shape = path.Detach();
        var depth = ridge / 5f;
        // The power darkens the far ridges sooner than an even scale would: ridge 1 has a depth of
        // 0.2 but gets a share of about 0.32.
        var near = Mix(new(0x7E, 0x8D, 0xB2), new(0x0A, 0x12, 0x26), MathF.Pow(depth, 0.7f));
        canvas.DrawPath(shape, Brush.Fade(shape.Bounds, near, Mix(near, new(0x20, 0x34, 0x5C), 0.4f)));
    }

    /// <summary>Draws mist in the valley in front of a ridge.</summary>
    private static void DrawMist(SKCanvas canvas, int ridge)
    {
        // Nothing lies in front of the last ridge. The divisor of 4 below counts on ridges 0 to 4.
        if (ridge == 5) return;
        var foot = Height * (0.64f + ridge * 0.07f);
        var area = new SKRect(0, foot - 90, Width, foot + 70);
        var mist = Mix(new(0xF6, 0xDA, 0xB4), new(0x6E, 0x86, 0xB4), ridge / 4f);
        // Clear at both edges of the band, so no line shows. The strongest alpha falls from 120 at
        // ridge 0 to 48 at ridge 4.
        canvas.DrawRect(area, Brush.Fade(area, mist.WithAlpha(0), mist.WithAlpha((byte)(120 - ridge * 18)), mist.WithAlpha(0)));
    }

    private static void DrawCastle(SKCanvas canvas, float x, float foot)
    {
        var stone = Brush.Fill(new(0x26, 0x34, 0x58));
        // Each tower has its offset from the castle's middle, its width and its height above the
        // foot.
        foreach (var (dx, width, height) in new[] { (-74f, 26f, 66f), (-40f, 34f, 96f), (0f, 44f, 148f), (42f, 32f, 104f), (76f, 24f, 62f) })
        {
            canvas.DrawRect(new SKRect(x + dx - width / 2, foot - height, x + dx + width / 2, foot + 30), stone);
            for (var tier = 0; tier < 2; tier++)
            {
                // The second roof sits 34 lower and reaches 3 farther out: for the middle tower
                // 31, then 34 to each side.
                float eaves = foot - height + tier * 34, reach = width / 2 + 9 + tier * 3;
                // Only the top roof rises to a point, 40 above its eaves. The lower one is flat,
                // because the tower goes on above it.
                using var roof = Brush.Polygon(new(x + dx - reach, eaves + 3), new(x + dx - width / 4, eaves - 17),
                    new(x + dx, eaves - (tier == 0 ? 40 : 17)), new(x + dx + width / 4, eaves - 17), new(x + dx + reach, eaves + 3));
                canvas.DrawPath(roof, Brush.Fill(new(0x18, 0x22, 0x42)));
            }
            // Lower ones would lie behind the wall.
            for (var window = 0; window * 24 <= height - 82; window++)
            {
                // The first window lies below the second roof. The loop's limit lets the last one
                // end at foot - 26 at the latest, where the wall begins: a height of 148 gives
                // three windows, 104 one and 66 none.
                var y = foot - height + 48 + window * 24;
                canvas.DrawRoundRect(new SKRect(x + dx - 2.4f, y, x + dx + 2.4f, y + 8), 2, 2, Brush.Fill(new(0xFF, 0xD2, 0x7C)));
            }
        }
        // Painted last, to join the towers and cover their lower ends.
        canvas.DrawRect(new SKRect(x - 100, foot - 26, x + 100, foot + 110), stone);
    }

    /// <summary>Far ones are small, and most are far.</summary>
    private static void DrawLanterns(SKCanvas canvas)
    {
        using var lantern = SKImage.FromEncodedData(Paintings.SkyLantern());
        // Multiplies the white lantern by amber, which colours it and leaves its alpha alone. This
        // works only while that picture is white.
        using var amber = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(new(0xFF, 0xC0, 0x68), SKBlendMode.Modulate) };
        var random = new Random(11);
        for (var i = 0; i < 34; i++)
        {
            // The fourth power keeps most of them small: 0.5 gives about 17. The size stays below
            // 64, the picture's own, so it is only ever shrunk.
            var size = 14 + 50 * MathF.Pow(random.NextSingle(), 4);
            float x = random.NextSingle() * (Width - size), y = Height * (0.1f + 0.5f * random.NextSingle());
            canvas.DrawImage(lantern, SKRect.Create(x, y, size, size), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), amber);
        }
    }

    /// <summary>
    /// Returns the y of a crest, so a smaller result is a higher mountain. Ridges start from y 360
    /// for ridge 0 to about 677 for ridge 5, and nearer ones are less rough.
    /// </summary>
    private static float Ridge(float x, int ridge)
    {
        float u = x / Width, height = Height * (0.5f + ridge * 0.088f), rough = 64 - ridge * 6;
        // Each octave is finer by its square and weaker by its number. The absolute sine has a
        // sharp corner where it is 0, and there the ground rises most, which makes pointed peaks
        // and rounded valleys.
        for (var octave = 1; octave <= 6; octave++)
            height -= (0.6f - MathF.Pow(MathF.Abs(MathF.Sin(u * octave * octave * 1.9f + ridge * 4.7f + octave * 1.3f)), 0.8f)) * rough * 1.5f
                / octave;
        return height;
    }

    private static SKColor Mix(SKColor a, SKColor b, float part) => new(
        (byte)(a.Red + (b.Red - a.Red) * part), (byte)(a.Green + (b.Green - a.Green) * part), (byte)(a.Blue + (b.Blue - a.Blue) * part));
}
