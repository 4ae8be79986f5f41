using Mirad.Maths;
using Mirad.Sample.Art;
using SkiaSharp;

namespace Mirad.Sample;

/// <summary>Renders the lightmap of a map's ground, with the shadows of all objects. It covers the ground as seen from above.</summary>
internal sealed class Lightmap(Terrain terrain, Vector3 sunAngles, Color sun, Color ambient)
{
    private const int Pixels = 1024, SlopePixels = 96;

    // The scenery shader's share of sunlight on a surface that faces the sun.
    private const float SunShare = 0.6f;

    private readonly Vector3 _rays = Quaternion.Euler(sunAngles) * Vector3.Forward;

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
        using var shade = new SKPaint { Color = Stored(ambient + new Color(0.08f, 0.11f, 0.18f)) };
        canvas.SaveLayer(soft);
        foreach (var thing in things) canvas.DrawVertices(SKVertexMode.Triangles, ShadowOf(thing), null, shade);
        canvas.Restore();
        return Paintings.Png(bitmap);
    }

    private SKPoint[] ShadowOf(MapSource.Placed thing)
    {
        var (shape, turn) = (Scenery.All[thing.Name].Shape, Quaternion.Euler(0, thing.Turn, 0));
        return [.. shape.Triangles.Select(index =>
        {
            var corner = turn * shape.Corners[index].Place * thing.Size;
            var fallen = UvOf(new Vector3(thing.At.x, 0, thing.At.y) + corner - _rays * (Math.Max(corner.y, 0) / _rays.y)) * Pixels;
            return new SKPoint(fallen.x, fallen.y);
        })];
    }

    private SKImage Slopes()
    {
        using var bitmap = new SKBitmap(SlopePixels, SlopePixels);
        var step = 2 * terrain.Reach / SlopePixels;
        for (var row = 0; row < SlopePixels; row++)
        {
            for (var column = 0; column < SlopePixels; column++)
            {
                float x = MapSource.Middle.x - terrain.Reach + (column + 0.5f) * step, z = MapSource.Middle.y + terrain.Reach - (row + 0.5f) * step;
                var height = terrain.HeightAt(x, z);
                var normal = new Vector3(height - terrain.HeightAt(x + 1, z), 1, height - terrain.HeightAt(x, z + 1)).Normalized;
                var facing = 0.5f - Vector3.Dot(normal, _rays) / 2;
                bitmap.SetPixel(column, row, Stored(ambient + sun * (facing * facing * (1.6f - 0.6f * facing) * SunShare)));
            }
        }
        return SKImage.FromBitmap(bitmap);
    }

    // Lightmaps store half the brightness, to leave room for light above white.
    private static SKColor Stored(Color light) => Paintings.Ours((light * 0.5f).WithAlpha(1));
}
