using VisualEffect;

namespace Mirad;

/// <summary>Draws icons into one picture as they are first asked for, so that a panel full of them is drawn in one go. They stay there for good.</summary>
public sealed class TextureArrayManager : Singleton<TextureArrayManager>
{
    public const int m_textureWidth = 1024, m_textureHeight = 1024, m_blockSize = 102;
    public static readonly Rect DefaultUVRect = new(0, 0, 1, 1);

    private const int Rows = m_textureHeight / m_blockSize, Blocks = Rows * (m_textureWidth / m_blockSize);

    // Where each icon lies. Blocks are taken in order and never given back, so their number tells the next free one.
    private readonly Dictionary<string, Rect> m_textureCache = [];
    private RenderTexture? m_render;
    private Material? m_material;

    public override void Uninitialize() => RenderTextureFactory.Release(m_render);

    /// <summary>Shows a picture. One that is too large, or finds the atlas full, is shown by itself.</summary>
    /// <returns>Whether the picture was loaded for this call, so that the caller has a reference to give back.</returns>
    public bool SetTexture(string path, RawImage image)
    {
        if (m_textureCache.TryGetValue(path, out var known))
        {
            Show(image, m_render, known);
            return false;
        }
        if (TextureLoader.SyncloadTexture(path, willForceSweep: true).OrNull() is not { } icon)
        {
            Show(image, null, default);
            return false;
        }
        if (Draw(icon) is { } place) Show(image, m_render, m_textureCache[path] = place);
        else Show(image, icon, DefaultUVRect);
        return true;
    }

    /// <summary>Before a widget gets a picture of its own: lets it show a whole one again.</summary>
    public static void Leave(RawImage image)
    {
        if (IsCreated && image.Picture != null && image.Picture == Instance.m_render) image.UvRect = DefaultUVRect;
    }

    private Rect? Draw(Texture icon)
    {
        if (m_textureCache.Count >= Blocks || Math.Max(icon.Width, icon.Height) > m_blockSize) return null;
        if (GraphicsUtils.Fetch(ref m_material, MaterialManager.UnlitTexture).OrNull() is not { } material) return null;
        if (m_render == null)
        {
            m_render = RenderTextureFactory.Get(m_textureWidth, m_textureHeight, 0, RenderFormat.Rgba8);
            Painter.Clear(m_render, true, false, Color.Clear);
        }
        var (column, row) = Math.DivRem(m_textureCache.Count, Rows);
        var (x, y) = (column * m_blockSize, row * m_blockSize);
        // A spare material may come with its last user's colour.
        material.Color = Color.White;
        GraphicsUtils.Blit(icon, m_render, material, x, y);
        return new Rect((float)x / m_textureWidth, (float)y / m_textureHeight, (float)icon.Width / m_textureWidth,
            (float)icon.Height / m_textureHeight);
    }

    private static void Show(RawImage image, Texture? picture, Rect part) =>
        (image.Picture, image.UvRect, image.Enabled) = (picture, part, picture != null);
}
