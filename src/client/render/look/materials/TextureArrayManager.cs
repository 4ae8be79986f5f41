using VisualEffect;

namespace Mirad;

/// <summary>Copies icons into one texture on first use, so that a panel full of icons is drawn in one call. They are never removed.</summary>
public sealed partial class TextureArrayManager : Singleton<TextureArrayManager>
{
    public const int m_textureWidth = 1024, m_textureHeight = 1024, m_blockSize = 102;
    public static readonly Rect DefaultUVRect = new(0, 0, 1, 1);

    private readonly List<TextureBlock> m_blockList = new(100);
    private readonly Dictionary<string, TextureBlock> m_textureCache = [];
    private RenderTexture? m_render;

    // One copies icons into the atlas, the other one displays them.
    private Material? m_material, m_useMaterial;

    public TextureArrayManager() => Fill();

    public override void Uninitialize()
    {
        RenderTextureFactory.Release(m_render);
        if (RenderCameraObj != null) EngineObject.Destroy(RenderCameraObj);
    }

    /// <summary>Divides the atlas into free blocks, column by column.</summary>
    public void Fill()
    {
        m_blockList.Clear();
        m_textureCache.Clear();
        for (var x = 0; x + m_blockSize <= m_textureWidth; x += m_blockSize)
            for (var y = 0; y + m_blockSize <= m_textureHeight; y += m_blockSize)
                m_blockList.Add(new(0, x, y, m_blockSize, m_blockSize));
    }

    public TextureBlock? FindFree() => m_blockList.Find(static block => block.Free);

    /// <summary>Shows a texture. If it is too large or the atlas is full, it is shown without the atlas.</summary>
    /// <returns>Whether this call has loaded the texture, so that the caller has a reference to release.</returns>
    public bool SetTexture(string path, RawImage image)
    {
        if (m_textureCache.TryGetValue(path, out var known))
        {
            Show(image, known);
            return false;
        }
        if (TextureLoader.SyncloadTexture(path).OrNull() is not { } icon)
        {
            ShowAlone(image, null, default);
            return false;
        }
        if (Place(icon) is { } block) Show(image, m_textureCache[path] = block);
        else ShowAlone(image, icon, DefaultUVRect);
        return true;
    }

    /// <summary>Has to be called before a widget gets its own texture: resets the part of the texture that it shows.</summary>
    public static void Leave(RawImage image)
    {
        if (!IsCreated || image.Picture == null || image.Picture != Instance.m_render) return;
        image.UvRect = DefaultUVRect;
        if (image.Material == Instance.m_useMaterial) image.Material = null;
    }

    private TextureBlock? Place(Texture icon)
    {
        if (Math.Max(icon.Width, icon.Height) > m_blockSize || FindFree() is not { } block) return null;
        Draw(icon, block.X, block.Y);
        (block.Free, block.RealWidth, block.RealHeight) = (false, icon.Width, icon.Height);
        return block;
    }

    private void Draw(Texture icon, int x, int y)
    {
        if (m_render == null)
        {
            m_render = RenderTextureFactory.Get(m_textureWidth, m_textureHeight, 0, RenderFormat.Rgba8);
            Painter.Clear(m_render, true, false, Color.Clear);
            var materials = MaterialManager.Instance;
            (m_material, m_useMaterial) = (materials.GetPlain(MaterialManager.UnlitTexture), materials.GetPlain(MaterialManager.ShderUISprite));
        }
        GraphicsUtils.Blit(icon, m_render, m_material!, x, y);
    }

    private void Show(RawImage image, TextureBlock block)
    {
        block.UseCount++;
        (image.Picture, image.UvRect, image.Material, image.Enabled) = (m_render, block.UvRect, m_useMaterial, true);
    }

    private static void ShowAlone(RawImage image, Texture? picture, Rect part)
    {
        Leave(image);
        (image.Picture, image.UvRect, image.Enabled) = (picture, part, picture != null);
    }
}
