/*
 * Rents the pictures for shrinking and blurring and keeps them in one list, so that a single
 * Release returns them all. Results are often such rented pictures, so callers must be done with
 * them before Release.
 */
using Mirad;

namespace VisualEffect.PostProcessing;

/// <summary>Makes pictures smaller and softer, and remembers those that it needed until they are given back.</summary>
internal sealed class BlurPasses
{
    private const string Soft = "Carvane/PostProcessing/Optimized_GaussBlur", Smaller = "Carvane/PostProcessing/Downsample4X";

    private static readonly int s_offset = Shader.PropertyId("_PixelOffset"), s_length = Shader.PropertyId("_Length"), s_texel = Shader.PropertyId("_TexelSize");

    private readonly List<RenderTexture> rtBuffers = new(10);
    private Material? _blur, _smaller;

    public RenderTexture Rent(int width, int height, int depthBits = 0)
    {
        // Halving a side of 1 gives 0, so sizes are held at 1 or more.
        var texture = RenderTexture.Rent(Math.Max(width, 1), Math.Max(height, 1), depthBits);
        rtBuffers.Add(texture);
        return texture;
    }

    public RenderTexture HalfSize(RenderTexture source, int times = 1)
    {
        if (_smaller == null) _smaller = MaterialManager.Instance.Get(Smaller);
        // Two rounds take 1920 by 1080 to 480 by 270. With 0 the source itself comes back, and the
        // steps between stay rented too.
        for (; times > 0; times--)
        {
            var half = Rent(source.Width / 2, source.Height / 2);
            Painter.Copy(source, half, _smaller);
            source = half;
        }
        return source;
    }

    /// <param name="brightness">1 keeps it.</param>
    /// <param name="into">Null for a picture as large as the source.</param>
    public RenderTexture Blur(RenderTexture source, float pixelOffset, float brightness = 1, RenderTexture? into = null)
    {
        if (_blur == null) _blur = MaterialManager.Instance.Get(Soft);
        // Without the material the caller gets its own source back, and into is not written.
        if (_blur == null) return source;
        _blur.Set(s_offset, pixelOffset);
        _blur.Set(s_length, brightness);
        _blur.Set(s_texel, source.TexelSize);
        // The first pass writes here and the second reads from it, so no pass reads the picture
        // that it draws to.
        var across = Rent(source.Width, source.Height);
        into ??= Rent(source.Width, source.Height);
        Painter.Copy(source, across, _blur, 0);
        Painter.Copy(across, into, _blur, 1);
        return into;
    }

    public void Release()
    {
        foreach (var texture in rtBuffers) RenderTexture.Return(texture);
        // Forgets the pictures, so that a second Release can't return them twice.
        rtBuffers.Clear();
    }
}
