namespace VisualEffect;

/// <summary>Rents temporary render textures, and keeps track of them.</summary>
public static class RenderTextureFactory
{
    private const string DefaultName = "FactoryTempTexture";

    private static readonly HashSet<RenderTexture> m_TemporaryRTs = [];

    /// <summary>Is at least one pixel large, and still contains what its last user has drawn.</summary>
    public static RenderTexture Get(
        int width, int height, int depthBuffer = 0, RenderFormat format = RenderFormat.Default,
        TextureFilter filterMode = TextureFilter.Bilinear, TextureWrap wrapMode = TextureWrap.Clamp, string name = DefaultName)
    {
        var texture = RenderTexture.Rent(Math.Max(width, 1), Math.Max(height, 1), depthBuffer, format);
        (texture.Filter, texture.Wrap, texture.Name) = (filterMode, wrapMode, name);
        m_TemporaryRTs.Add(texture);
        return texture;
    }

    /// <summary>A texture with the same format and size.</summary>
    public static RenderTexture Get(RenderTexture like) => Get(like.Width, like.Height, like.DepthBits, like.Format, like.Filter, like.Wrap);

    public static void Release(RenderTexture? rt)
    {
        if (rt == null) return;
        if (!m_TemporaryRTs.Remove(rt))
            throw new ArgumentException($"Attempting to remove a RenderTexture that was not allocated: {rt}");
        RenderTexture.Return(rt);
    }

    /// <summary>Returns all textures that are still rented.</summary>
    public static void Dispose()
    {
        foreach (var texture in m_TemporaryRTs) RenderTexture.Return(texture);
        m_TemporaryRTs.Clear();
    }
}
