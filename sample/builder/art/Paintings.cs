/*
 * Paints whole textures, each on a bitmap of its own, and returns them as PNG bytes. Most are
 * layers of gradients and paths painted from back to front. The distortion map and the map from
 * above are computed pixel by pixel, and the latter then gets its marks through a canvas. No state
 * is kept between calls, and each picture ends in the same encoder, which Map's callers can't
 * skip.
 */
using Mirad.Maths;
using SkiaSharp;

namespace Mirad.Sample.Art;

/// <summary>Pictures that fill a panel.</summary>
internal static class Paintings
{
    /// <summary>
    /// Sets the size of the image that Map makes: an extent of 100 metres gives 400 by 400 pixels.
    /// Whoever places things on that image needs the same factor.
    /// </summary>
    public const int MapPixelsPerMetre = 4;

    /// <summary>Hills behind hills in the evening, with a gate and its lanterns in front.</summary>
    public static byte[] Loading()
    {
        using var bitmap = new SKBitmap(1280, 720);
        using var canvas = new SKCanvas(bitmap);
        // The gradient ends at y 520, out of sight, because the farthest hill covers everything
        // from y 468 down.
        canvas.DrawRect(new(0, 0, 1280, 720), Brush.Fade(new(0, 0, 0, 520), new(0x1B, 0x2B, 0x55), new(0x55, 0x5F, 0x97), new(0xE8, 0xA0, 0x8A),
            new(0xFD, 0xD9, 0xA0)));
        canvas.DrawCircle(860, 395, 240, Brush.Glow(new(860, 395), 240, new(0xFF, 0xF0, 0xC8, 0xB0), new(0xFF, 0xE0, 0xB0, 0)));
        canvas.DrawCircle(860, 395, 46, Brush.Fill(new(0xFF, 0xF2, 0xD2)));
        SKColor far = new(0xB9, 0x8C, 0xA0), near = new(0x1A, 0x24, 0x40);
        // From far to near, since each hill hides the lower part of those behind it.
        for (var layer = 0; layer < 6; layer++)
        {
            using var path = new SKPathBuilder();
            path.MoveTo(0, 720);
            // The step must divide 1280, so that the last point falls on the right edge before the
            // outline goes down to the corner.
            for (var x = 0; x <= 1280; x += 8)
            {
                // Three waves of falling strength add up to at most 68 pixels either way. The
                // layer shifts their phases and shortens the second wave, so that no two hills run
                // parallel.
                var height = MathF.Sin(x * 0.006f + layer * 1.9f) * 46 + MathF.Sin(x * 0.017f * (1 + layer * 0.2f) + layer) * 18
                    + MathF.Sin(x * 0.05f + layer * 3) * 4;
                // The hills lie around y 400 for layer 0 and 630 for layer 5. With 68 more the
                // lowest point is 698, still above the bottom edge.
                path.LineTo(x, 400 + layer * 46 - height);
            }
            path.LineTo(1280, 720);
            path.Close();
            using var hill = path.Detach();
            // The float divisor makes shares of 0, 0.2 and so on up to 1. Whole numbers would give
            // 0 for all layers but the last.
            canvas.DrawPath(hill, Brush.Fill(Mix(far, near, layer / 5f)));
        }
        var dark = new SKColor(0x12, 0x1A, 0x30);
        // Posts, beam, roof and lanterns are all symmetrical around x 371, so they must be moved
        // together.
        foreach (var x in new[] { 250f, 470f }) canvas.DrawRect(new(x, 400, x + 22, 700), Brush.Fill(dark));
        canvas.DrawRect(new(215, 440, 527, 458), Brush.Fill(dark));
        using var roof = SKPath.ParseSvgPathData("M170 405 C200 408 215 400 245 376 L497 376 C527 400 542 408 572 405 L540 428 L202 428 Z");
        canvas.DrawPath(roof, Brush.Fill(dark));
        foreach (var x in new[] { 310f, 432f })
        {
            canvas.DrawCircle(x, 492, 90, Brush.Glow(new(x, 492), 90, new(0xFF, 0xC0, 0x60, 0x90), new(0xFF, 0xA0, 0x40, 0)));
            canvas.DrawOval(x, 492, 15, 20, Brush.Fill(new(0xFF, 0xD8, 0x8A)));
            // The cord starts at the beam's lower edge, 458, and ends 2 pixels inside the lantern,
            // whose top is at 472.
            canvas.DrawRect(new(x - 1, 458, x + 1, 474), Brush.Fill(dark));
        }
        return Png(bitmap);
    }

    /// <summary>A blob shadow, which is multiplied with the ground: dark in the middle, white at the edge.</summary>
    public static byte[] Shadow()
    {
        const int width = 64;
        using var bitmap = new SKBitmap(width, width);
        using var canvas = new SKCanvas(bitmap);
        // Multiplying by white leaves the ground as it is, so the corners outside the circle must
        // be white too, not transparent.
        canvas.Clear(SKColors.White);
        canvas.DrawCircle(width / 2, width / 2, width / 2,
            Brush.Glow(new(width / 2, width / 2), width / 2, new(0x30, 0x30, 0x30), new(0x68, 0x68, 0x68), SKColors.White));
        return Png(bitmap);
    }

    /// <summary>A drop that strikes water: high in the middle.</summary>
    public static byte[] Drop()
    {
        const int width = 16;
        using var bitmap = new SKBitmap(width, width);
        using var canvas = new SKCanvas(bitmap);
        // The alpha reaches 0 at the radius of 8, so the drop has no rim.
        canvas.DrawCircle(width / 2, width / 2, width / 2,
            Brush.Glow(new(width / 2, width / 2), width / 2, SKColors.White, SKColors.White.WithAlpha(0)));
        return Png(bitmap);
    }

    /// <summary>Red that closes in from the edges of the screen.</summary>
    public static byte[] Wound()
    {
        const int width = 64;
        var blood = new SKColor(0xB0, 0x10, 0x10);
        using var bitmap = new SKBitmap(width, width);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        // Two clear stops keep the middle of the screen free. The radius is 44.8 and a corner lies
        // 45.3 from the middle, so only the corners get the full red. The clear stops are red with
        // alpha 0 to keep the hue while it fades in.
        canvas.DrawPaint(Brush.Glow(new(width / 2, width / 2), width * 0.7f, blood.WithAlpha(0), blood.WithAlpha(0), blood));
        return Png(bitmap);
    }

    /// <summary>A wall of light: strong at its upper edge, which tubes have at their foot.</summary>
    public static byte[] Beam()
    {
        using var bitmap = new SKBitmap(4, 64);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.DrawRect(new(0, 0, 4, 64), Brush.Fade(new(0, 0, 0, 64), SKColors.White, SKColors.White.WithAlpha(110), SKColors.White.WithAlpha(0)));
        return Png(bitmap);
    }

    /// <summary>A paper lantern that rises on the heat of its flame.</summary>
    public static byte[] SkyLantern()
    {
        using var bitmap = new SKBitmap(64, 64);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        // The glow stays within the bitmap, touching its lower edge at y 64. All parts are white,
        // so that a user can tint the picture by multiplying.
        canvas.DrawCircle(32, 36, 28, Brush.Glow(new(32, 36), 28, SKColors.White.WithAlpha(90), SKColors.White.WithAlpha(0)));
        using var paper = SKPath.ParseSvgPathData("M23 45 L41 45 C42 38 44 33 44 27 C44 20 39 16 32 16 C25 16 20 20 20 27 C20 33 22 38 23 45 Z");
        canvas.DrawPath(paper, Brush.Fade(paper.Bounds, SKColors.White.WithAlpha(120), SKColors.White.WithAlpha(170), SKColors.White));
        return Png(bitmap);
    }

    /// <summary>A tileable distortion map for hot air: red shifts the image horizontally, green vertically.</summary>
    public static byte[] Noise()
    {
        const int width = 64;
        using var bitmap = new SKBitmap(width, width);
        for (var i = 0; i < width * width; i++)
        {
            // Both angles run through one full turn across the image. They enter the waves below
            // only with whole factors, 3, 4, 5 and 7, which is what makes opposite edges fit
            // together.
            float x = i % width * MathF.Tau / width, y = i / width * MathF.Tau / width;
            bitmap.SetPixel(i % width, i / width, new(Wave(5 * y + MathF.Sin(3 * x)), Wave(7 * x + MathF.Sin(4 * y)), 128));
        }
        return Png(bitmap);

        // Gives values from 28 to 228, so the cast can't overflow. The waves swing around 128.
        static byte Wave(float angle) => (byte)(128 + 100 * MathF.Sin(angle));
    }

    /// <summary>An object on a map, seen from above. Width and depth are metres, the turn is in degrees.</summary>
    public readonly record struct Mark(Vector2 At, float Width, float Depth, float Turn, Color Color, bool IsRound);

    /// <summary>A map from above. It covers the whole path grid and fades out where it isn't walkable.</summary>
    /// <param name="corner">The south-west corner.</param>
    /// <param name="extent">Metres along each side.</param>
    public static byte[] Map(Vector2 corner, int extent, Vector2 middle, float reach, Func<float, float, Color> colorAt, IEnumerable<Mark> marks)
    {
        // Pixels come first, then the marks on top. A house gets its ridge line only if its
        // shorter side is more than 3 metres, which is 12 pixels.
        const int scale = MapPixelsPerMetre;
        var width = extent * scale;
        // Unpremultiplied, so that pixels at the fading edge keep their full colour beside a low
        // alpha.
        using var bitmap = new SKBitmap(new SKImageInfo(width, width, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (var y = 0; y < width; y++)
        {
            for (var x = 0; x < width; x++)
            {
                // Takes the pixel's middle, hence the half. Image rows run down while the map's y
                // runs north, so row 0 of a map of 100 metres lies 99.875 north of the corner.
                var at = corner + new Vector2((x + 0.5f) / scale, extent - (y + 0.5f) / scale);
                // Full up to reach - 3 and gone from reach + 1. With a reach of 50 the map fades
                // between 47 and 51 metres from the middle.
                var shown = Math.Clamp((reach + 1 - (at - middle).Length) / 4, 0, 1);
                // The callback is asked only about points that show, so it needn't answer for
                // those beyond the fade.
                bitmap.SetPixel(x, y, shown > 0 ? Ours(colorAt(at.x, at.y)).WithAlpha((byte)(shown * 255)) : SKColors.Transparent);
            }
        }
        using var canvas = new SKCanvas(bitmap);
        // Judges a mark by its middle alone, and keeps it only where the ground is more than half
        // visible.
        foreach (var mark in marks.Where(mark => (mark.At - middle).Length < reach - 1))
        {
            float w = mark.Width * scale, d = mark.Depth * scale;
            var area = new SKRect(-w / 2, -d / 2, w / 2, d / 2);
            canvas.Save();
            // The same flip as for the ground. With a corner at (10, 20) and an extent of 100, a
            // mark at (15, 30) lands on pixel (20, 360). The move must precede the turn, or the
            // mark would swing around the map's corner.
            canvas.Translate((mark.At.x - corner.x) * scale, (extent - mark.At.y + corner.y) * scale);
            canvas.RotateDegrees(mark.Turn);
            // The shadow goes first and the mark over it. The shift of 2 is applied after the
            // turn, so the shadow's direction turns with the mark.
            foreach (var (aside, ink) in (ReadOnlySpan<(float, SKPaint)>)[(2, Brush.Fill(SKColors.Black.WithAlpha(70))),
                (0, Brush.Fill(Ours(mark.Color)))])
            {
                area.Offset(aside, aside);
                if (mark.IsRound) canvas.DrawOval(area, ink);
                else canvas.DrawRect(area, ink);
                // Undone because the next pass and the ridge line use the same rectangle.
                area.Offset(-aside, -aside);
            }
            // The ridge makes it recognizable as a house.
            if (!mark.IsRound && Math.Min(w, d) > 3 * scale)
                canvas.DrawLine(area.Left, 0, area.Right, 0, Brush.Stroke(SKColors.Black.WithAlpha(90), 2));
            canvas.Restore();
        }
        return Png(bitmap);
    }

    /// <summary>A transparent placeholder, shown while an image is loading.</summary>
    public static byte[] Clear()
    {
        using var bitmap = new SKBitmap(4, 4);
        bitmap.Erase(SKColors.Transparent);
        return Png(bitmap);
    }

    /// <summary>
    /// Drops the colour's own alpha and returns it opaque. Map sets the alpha afterwards from the
    /// distance.
    /// </summary>
    internal static SKColor Ours(Color color) => new(Byte(color.r), Byte(color.g), Byte(color.b));
    /// <summary>
    /// Clamps before the cast, so a part of 1.2 gives 255 instead of wrapping. Fractions are cut
    /// off: 0.5 gives 127.
    /// </summary>
    private static byte Byte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255);
    /// <summary>
    /// The share must lie within 0 to 1, or a channel could leave the range of a byte. The result
    /// is opaque whatever the alphas of the two colours.
    /// </summary>
    private static SKColor Mix(SKColor a, SKColor b, float share)
        => new((byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share));

    internal static byte[] Png(SKBitmap bitmap)
    {
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
