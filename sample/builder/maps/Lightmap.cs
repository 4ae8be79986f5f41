/*
 * Paints a top view of the ground as one square picture: sunlight on the slopes, then shadows,
 * paving and, in the dark, pools of lamplight. Paint sets that order, and Slopes, ShadowOf, Pave
 * and Shine supply the parts. They share the sun's direction and colours, worked out once from the
 * hour, and UvOf, which turns scene positions into picture positions. The ground mesh gets its
 * lightmap coordinates from the same UvOf, so mesh and picture must change together.
 */
using Mirad.Maths;
using Mirad.Sample.Art;
using SkiaSharp;

namespace Mirad.Sample;

/// <summary>Renders the lightmap of a map's ground, with the shadows of all objects. It covers the ground as seen from above.</summary>
internal sealed class Lightmap(MapSource map, Terrain terrain, Hour hour)
{
    /// <summary>
    /// Slopes are worked out on a coarse grid and stretched to the full picture; shadows and paving
    /// need the full resolution.
    /// </summary>
    private const int Pixels = 1024, SlopePixels = 96;

    // The scenery shader's share of sunlight on a surface that faces the sun.
    private const float SunShare = 0.6f;

    /// <summary>
    /// Points the way the light travels, so downwards. ShadowOf divides by its y, which a sun on
    /// the horizon (angle 0) would make 0.
    /// </summary>
    private readonly Vector3 _rays = Quaternion.Euler(hour.SunAngles) * Vector3.Forward;
    private readonly Color _sun = Parse(hour.Sun) * hour.SunStrength, _ambient = Parse(hour.Ambient);

    /// <summary>
    /// The picture spans twice the reach: with a reach of 64 m, 1024 pixels cover 128 m, which
    /// gives 8 pixels per metre.
    /// </summary>
    private float PixelsPerMetre => Pixels / (2 * terrain.Reach);

    /// <summary>Maps a scene's objects to lightmap areas: here one object uses all of the first lightmap.</summary>
    public static byte[] Places(string objectName)
    {
        var writer = new DataWriter();
        writer.Write(1);
        writer.Text(objectName);
        writer.Write([1, 0]);
        writer.Floats(1, 1, 0, 0);
        return writer.ToArray();
    }

    /// <summary>The lightmap coordinates of a point: 0 to 1 from the upper left corner.</summary>
    public Vector2 UvOf(Vector3 place) =>
        new Vector2(place.x - MapSource.Middle.x, MapSource.Middle.y - place.z) / (2 * terrain.Reach) + Vector2.One / 2;

    public byte[] Paint(IEnumerable<MapSource.Placed> things)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(bitmap);
        using var slopes = Slopes();
        canvas.DrawImage(slopes, new SKRect(0, 0, Pixels, Pixels), new SKSamplingOptions(SKFilterMode.Linear));
        using var soft = new SKPaint { ImageFilter = SKImageFilter.CreateBlur(1.2f, 1.2f) };
        // Shadows keep some light with a blue tint.
        using var shade = new SKPaint { Color = Stored(_ambient + new Color(0.08f, 0.11f, 0.18f)) };
        // The shadows share a layer that is blurred as a whole on Restore. The shade is opaque and
        // replaces the ground's colour, so overlapping shadows aren't darker than single ones.
        canvas.SaveLayer(soft);
        foreach (var thing in things) canvas.DrawVertices(SKVertexMode.Triangles, ShadowOf(thing), null, shade);
        canvas.Restore();
        // In the autumn meadows, squares are trodden earth.
        if (map.Ground != "autumn")
        {
            canvas.Save();
            // Pave cuts each finished square out of the clip, so the first one wins where two
            // overlap. Restore lifts the clip, or the paving would get no lamplight.
            foreach (var square in map.Squares) Pave(canvas, square);
            canvas.Restore();
        }
        if (hour.LampLight == 0) return Paintings.Png(bitmap);
        // Pools don't add up where they overlap, or the ground between lamps would be brighter than below them.
        using var pools = new SKPaint { BlendMode = SKBlendMode.Plus };
        canvas.SaveLayer(pools);
        foreach (var thing in things.Where(thing => thing.Kind.Shape.HasShine)) Shine(canvas, thing);
        canvas.Restore();
        return Paintings.Png(bitmap);
    }

    private SKPoint[] ShadowOf(MapSource.Placed thing)
    {
        var (shape, turn) = (thing.Kind.Shape, Quaternion.Euler(0, thing.Turn, 0));
        return [.. shape.Triangles.Select(index =>
        {
            var corner = turn * shape.Corners[index].Place * thing.Size;
            // Slides the corner along the rays until its height is 0. With the sun at 46 degrees,
            // a corner 2 m up lands about 1.93 m away. Corners below the ground stay where they
            // are, as sliding them would move them towards the sun.
            var fallen = UvOf(new Vector3(thing.At.x, 0, thing.At.y) + corner - _rays * (Math.Max(corner.y, 0) / _rays.y)) * Pixels;
            return new SKPoint(fallen.x, fallen.y);
        })];
    }

    /// <summary>A pool of light under what shines.</summary>
    private void Shine(SKCanvas canvas, MapSource.Placed thing)
    {
        const float Reach = 5;
        // Needs at least one shining corner, as Aggregate and Max throw on an empty list. Paint
        // filters by HasShine for that.
        var lights = thing.Kind.Shape.Corners.Where(corner => corner.Shines).Select(corner => corner.Place with { y = 0 }).ToList();
        var middle = lights.Aggregate((sum, place) => sum + place) / lights.Count;
        var reach = Reach + lights.Max(place => (place - middle).Length) * thing.Size;
        var at = UvOf(new Vector3(thing.At.x, 0, thing.At.y) + Quaternion.Euler(0, thing.Turn, 0) * middle * thing.Size) * Pixels;
        var color = Palette.Lights["fire"] * hour.LampLight;
        using var light = Brush.Glow(new(at.x, at.y), reach * PixelsPerMetre,
            [.. ((ReadOnlySpan<float>)[1, 0.75f, 0.4f, 0.12f, 0]).ToArray().Select(share => Stored(color * share))]);
        light.BlendMode = SKBlendMode.Lighten;
        canvas.DrawCircle(at.x, at.y, reach * PixelsPerMetre, light);
    }

    /// <summary>Rings of stone slabs, each a little lighter or darker than its neighbours.</summary>
    private void Pave(SKCanvas canvas, MapSource.Spot square)
    {
        const float Depth = 2, Length = 3, Joint = 0.16f;
        // The map's id as seed repeats the same slabs in each build.
        var (at, dice) = (UvOf(new(square.Center.x, 0, square.Center.y)) * Pixels, new Random(map.Id));
        for (var ring = 0; ring * Depth < square.Radius; ring++)
        {
            var (inner, outer) = (ring * Depth, Math.Min((ring + 1) * Depth, square.Radius));
            // Pi times (inner + outer) is the circumference along the ring's middle. A square with
            // a radius of 5 m has rings from 0 to 2, 2 to 4 and 4 to 5 m, with 2, 6 and 9 slabs.
            var count = Math.Max(1, (int)(MathF.PI * (inner + outer) / Length));
            var (middle, turn) = ((inner + outer) / 2 * PixelsPerMetre, dice.Next(360));
            var area = new SKRect(at.x - middle, at.y - middle, at.x + middle, at.y + middle);
            for (var slab = 0; slab < count; slab++)
            {
                var grey = (byte)dice.Next(205, 256);
                using var stone = Brush.Stroke(new(grey, grey, grey), (outer - inner) * PixelsPerMetre);
                stone.BlendMode = SKBlendMode.Multiply;
                canvas.DrawArc(area, turn + slab * 360f / count, 360f / count, false, stone);
            }
            using var joint = Brush.Stroke(new(0x9A, 0x98, 0x9E), Joint * PixelsPerMetre);
            joint.BlendMode = SKBlendMode.Multiply;
            canvas.DrawCircle(at.x, at.y, outer * PixelsPerMetre, joint);
            for (var slab = 0; slab < count && count > 1; slab++)
            {
                var (sin, cos) = MathF.SinCos((turn + slab * 360f / count) * MathF.PI / 180);
                canvas.DrawLine(at.x + cos * inner * PixelsPerMetre, at.y + sin * inner * PixelsPerMetre, at.x + cos * outer * PixelsPerMetre,
                    at.y + sin * outer * PixelsPerMetre, joint);
            }
        }
        // The next squares end at its edge.
        var reach = (square.Radius + Joint / 2) * PixelsPerMetre;
        using var edge = new SKRoundRect(new(at.x - reach, at.y - reach, at.x + reach, at.y + reach), reach);
        canvas.ClipRoundRect(edge, SKClipOperation.Difference, antialias: true);
    }

    private SKImage Slopes()
    {
        using var bitmap = new SKBitmap(SlopePixels, SlopePixels);
        var step = 2 * terrain.Reach / SlopePixels;
        for (var row = 0; row < SlopePixels; row++)
        {
            for (var column = 0; column < SlopePixels; column++)
            {
                // Samples the centre of each pixel. Row 0 has the greatest z, as in UvOf.
                float x = MapSource.Middle.x - terrain.Reach + (column + 0.5f) * step, z = MapSource.Middle.y + terrain.Reach - (row + 0.5f) * step;
                var height = terrain.HeightAt(x, z);
                // The height differences over 1 m along x and z tilt the normal; flat ground gives
                // (0, 1, 0).
                var normal = new Vector3(height - terrain.HeightAt(x + 1, z), 1, height - terrain.HeightAt(x, z + 1)).Normalized;
                // Ranges from 1 for ground that faces the sun, through 0.5 edge-on, to 0 when
                // turned away. Flat ground at noon gets 0.86; the curve below turns that into
                // 0.80, and SunShare into 0.48 of the sun's colour.
                var facing = 0.5f - Vector3.Dot(normal, _rays) / 2;
                bitmap.SetPixel(column, row, Stored(_ambient + _sun * (facing * facing * (1.6f - 0.6f * facing) * SunShare)));
            }
        }
        return SKImage.FromBitmap(bitmap);
    }

    private static Color Parse(string color) =>
        Color.TryParse(color, out var parsed) ? parsed : throw new ArgumentException($"{color} isn't a colour.");

    // Lightmaps store half the brightness, to leave room for light above white.
    private static SKColor Stored(Color light) => Paintings.Ours((light * 0.5f).WithAlpha(1));
}
