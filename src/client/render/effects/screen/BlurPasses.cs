namespace VisualEffect.PostProcessing;

/// <summary>Downsamples and blurs textures, and keeps track of its temporary ones until they are released.</summary>
internal sealed class BlurPasses
{
    private static readonly int s_offset = Shader.PropertyId("_PixelOffset"), s_length = Shader.PropertyId("_Length"),
        s_texel = Shader.PropertyId("_TexelSize");

    private readonly List<RenderTexture> rtBuffers = new(10);
    private Material? _quick, _wide;

    public RenderTexture Rent(int width, int height, int depthBits = 0, RenderFormat format = RenderFormat.Default)
    {
        var texture = RenderTextureFactory.Get(width, height, depthBits, format);
        rtBuffers.Add(texture);
        return texture;
    }

    public RenderTexture HalfOf(RenderTexture source) => Rent(source.Width / 2, source.Height / 2);

    public RenderTexture DownSample(RenderTexture source, int times = 1)
    {
        for (; times > 0; times--)
        {
            var half = HalfOf(source);
            GraphicsUtils.DownSample4x(source, half);
            source = half;
        }
        return source;
    }

    /// <summary>Blurs horizontally, then vertically, at the resolution of the smaller of the two textures.</summary>
    /// <param name="into">Null creates a texture of the source's size.</param>
    /// <param name="brightness">1 keeps the brightness.</param>
    /// <param name="wide">Use more samples.</param>
    public RenderTexture Blur(RenderTexture source, RenderTexture? into, float pixelOffset, float brightness = 1, bool wide = false)
    {
        var blur = wide
            ? GraphicsUtils.Fetch(ref _wide, "Carvane/PostProcessing/GaussBlur")
            : GraphicsUtils.Fetch(ref _quick, "Carvane/PostProcessing/Optimized_GaussBlur");
        if (blur == null) return source;
        if (into == null) into = Rent(source.Width, source.Height);
        var across = Rent(Math.Min(source.Width, into.Width), Math.Min(source.Height, into.Height));
        blur.Set(s_offset, pixelOffset);
        blur.Set(s_length, brightness);
        blur.Set(s_texel, across.TexelSize);
        Painter.Copy(source, across, blur, 0);
        Painter.Copy(across, into, blur, 1);
        return into;
    }

    public void Release()
    {
        foreach (var texture in rtBuffers) RenderTextureFactory.Release(texture);
        rtBuffers.Clear();
    }
}
