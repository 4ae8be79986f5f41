namespace Mirad.Engine;

public enum RenderFormat { Default, Rgba8, Rgb565, HalfFloat }

/// <summary>A texture that cameras render into.</summary>
public sealed class RenderTexture : Texture
{
    private static readonly List<RenderTexture> _spare = [];
    private DepthTexture? _depth;

    public RenderTexture(int width, int height, int depthBits = 16, RenderFormat format = RenderFormat.Default)
    {
        if (width < 1 || height < 1)
            throw new ArgumentException($"A render texture of {width} x {height} pixels has no pixels.");
        Width = width;
        Height = height;
        DepthBits = depthBits;
        Format = format;
    }

    /// <summary>0, 16 or 24; 0 means no depth buffer.</summary>
    public int DepthBits { get; }

    public RenderFormat Format { get; }

    /// <summary>The depth buffer as a texture, with values from 0 to 1. Null without one.</summary>
    public Texture? Depth => DepthBits == 0 ? null : _depth ??= new DepthTexture(this);

    /// <summary>The default target of <see cref="Painter"/>; null means the window.</summary>
    public static RenderTexture? Active { get; set; }

    /// <summary>Takes a texture from the pool, which keeps returned ones by size, depth and format. Its content is undefined.</summary>
    public static RenderTexture Rent(int width, int height, int depthBits = 0, RenderFormat format = RenderFormat.Default)
    {
        for (var i = _spare.Count - 1; i >= 0; i--)
        {
            var spare = _spare[i];
            if (spare.Width != width || spare.Height != height || spare.DepthBits != depthBits || spare.Format != format)
                continue;
            _spare.RemoveAt(i);
            spare.Wrap = TextureWrap.Clamp;
            spare.Filter = TextureFilter.Bilinear;
            return spare;
        }
        return new RenderTexture(width, height, depthBits, format) { Name = "Temporary" };
    }

    /// <summary>Returns a texture to the pool. Null is ignored.</summary>
    public static void Return(RenderTexture? texture)
    {
        if (texture == null) return;
        if (_spare.Contains(texture)) throw new ArgumentException($"{texture.Name} was returned twice.");
        texture.ReturnedInFrame = Clock.Frame;
        _spare.Add(texture);
    }

    internal int ReturnedInFrame { get; private set; }

    /// <summary>Destroys pooled textures that weren't used lately, such as those of a former window size.</summary>
    internal static void TrimPool(int olderThanFrame)
    {
        for (var i = _spare.Count - 1; i >= 0; i--)
        {
            if (_spare[i].ReturnedInFrame >= olderThanFrame) continue;
            DestroyNow(_spare[i]);
            _spare.RemoveAt(i);
        }
    }

    public override string ToString() => $"{Name} ({Width} x {Height})";
}
