/*
 * Computes small square textures on the CPU when the class is initialised and keeps them in static
 * properties. The makers write their pixels with SetPixel and call Changed once after the last
 * write, which marks the finished picture for upload. MakeNoise sums octaves from NoiseOctave,
 * which blends values of Hash; as nothing random is involved, the pattern is reproducible.
 */
namespace Mirad.Engine;

/// <summary>Small default textures for shaders, computed once.</summary>
internal static class StockTextures
{
    /// <summary>Tileable grey noise, for dissolve effects and flowing light.</summary>
    public static Texture2D Noise { get; } = MakeNoise(64);

    /// <summary>
    /// A matcap: a sphere in soft daylight, warm from the upper left, cool below and with a thin light rim. Characters are lit by
    /// looking up their normal in it.
    /// </summary>
    public static Texture2D DefaultMatCap { get; } = MakeMatCap(64);

    /// <summary>A white radial gradient, for particles without a texture.</summary>
    public static Texture2D Glow { get; } = MakeGlow(64);

    private static Texture2D MakeGlow(int size)
    {
        var texture = new Texture2D(size, size) { Name = "glow", Wrap = TextureWrap.Clamp };
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                // Measured at pixel centres to keep the glow symmetric: x runs from -0.984 to
                // 0.984 for 64 pixels. Corners are further than 1 away, so their falloff is cut to
                // 0.
                var distance = new Vector2((x + 0.5f) / size * 2 - 1, (y + 0.5f) / size * 2 - 1).Length;
                var falloff = Math.Max(0, 1 - distance);
                texture.SetPixel(x, y, new Color(1, 1, 1, falloff * falloff * (3 - 2 * falloff)));
            }
        texture.Changed();
        return texture;
    }

    private static Texture2D MakeNoise(int size)
    {
        var texture = new Texture2D(size, size) { Name = "noise", Wrap = TextureWrap.Repeat };
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var value = 0f;
                for (int cells = 4, octave = 1; octave <= 3; octave++, cells *= 2)
                    value += NoiseOctave(x, y, size, cells) / (1 << octave);
                // The weights 1/2, 1/4 and 1/8 add up to 0.875, so the division restores the range
                // 0 to 1. Contrast then grows around the middle: 0.3 becomes 0.2, and 0.1 is
                // clamped to 0.
                var level = (byte)(Math.Clamp((value / 0.875f - 0.5f) * 1.5f + 0.5f, 0, 1) * 255);
                texture.SetPixel(x, y, new Color32(level, level, level, 255));
            }
        texture.Changed();
        return texture;
    }

    private static float NoiseOctave(int x, int y, int size, int cells)
    {
        float u = (float)x * cells / size, v = (float)y * cells / size;
        int left = (int)u, low = (int)v;
        // The remainder makes the picture tile: with 4 cells, corner 4 is corner 0 again.
        float Corner(int column, int row) => Hash(column % cells, row % cells, cells);
        float Smooth(float t) => t * t * (3 - 2 * t);
        float across = Smooth(u - left), up = Smooth(v - low);
        return Numbers.Lerp(
            Numbers.Lerp(Corner(left, low), Corner(left + 1, low), across),
            Numbers.Lerp(Corner(left, low + 1), Corner(left + 1, low + 1), across), up);
    }

    private static float Hash(int x, int y, int seed)
    {
        // Relies on integer overflow wrapping, so it must not run in a checked context.
        var mixed = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        mixed = (mixed ^ mixed >> 13) * 1274126177;
        return ((mixed ^ mixed >> 16) & 0xffff) / 65535f;
    }

    private static Texture2D MakeMatCap(int size)
    {
        var texture = new Texture2D(size, size) { Name = "matcap" };
        var sun = new Vector3(-0.45f, 0.7f, 0.55f).Normalized;
        Color light = new(1.08f, 1.03f, 0.95f), shade = new(0.55f, 0.56f, 0.68f), edge = new(0.16f, 0.18f, 0.22f);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var normal = new Vector3((x + 0.5f) / size * 2 - 1, (y + 0.5f) / size * 2 - 1, 0);
                // Needs z to be 0 still, to be the squared distance from the centre. The limit
                // keeps the root real in the corners, outside the sphere.
                var flat = MathF.Min(normal.LengthSquared, 1);
                normal.z = MathF.Sqrt(1 - flat);
                var lit = Math.Clamp(Vector3.Dot(normal.Normalized, sun) * 0.5f + 0.5f, 0, 1);
                var color = Color.Lerp(shade, light, lit * lit * (3 - 2 * lit)) + edge * (flat * flat * flat);
                // Stores half the brightness, so that values above white fit.
                texture.SetPixel(x, y, color * 0.5f);
            }
        texture.Changed();
        return texture;
    }
}
