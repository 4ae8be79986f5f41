using System.Runtime.CompilerServices;

namespace Mirad;

// Sprites and textures that the panel loads, and releases when it is disabled. If a picture still has to be
// downloaded, its widget is hidden until then.
public partial class UIScene
{
    private const string ItemIcons = "Textures/png/itemicon/";

    /// <summary>The panel that has set a widget's picture.</summary>
    private static readonly ConditionalWeakTable<Graphic, UIScene> s_givers = [];

    // With the picture that was loaded, because a widget may show another one by the time it is released.
    private readonly Dictionary<Image, Sprite> m_spriteCache = [];
    private readonly Dictionary<RawImage, Texture> m_rawImageCache = [];
    private readonly List<Texture> m_texturesCache = [];
    private readonly List<string> m_iconPathCache = [];

    /// <param name="nativeSize">If true, resizes the image to the sprite.</param>
    /// <param name="autoRelease">If true, the sprite is released when the panel is disabled.</param>
    public void SetImageSprite(Image? image, string spritePath, bool nativeSize = false, bool autoRelease = true)
    {
        if (image == null) return;
        if (!DownLoadAssetHelper.IsUISpriteExistOrDownloadImmediate(spritePath, out var entry))
        {
            Await(image, entry, () => SetImageSprite(image, spritePath, nativeSize, autoRelease));
            return;
        }
        ShowSprite(image, SpriteLoader.CreateSprite(spritePath, true), nativeSize, autoRelease);
    }

    public void SetImageSprite(string imagePath, string spritePath, bool nativeSize = false, bool autoRelease = true) =>
        SetImageSprite(GetChildComponent<Image>(imagePath), spritePath, nativeSize, autoRelease);

    public void SetImageSprite(EngineObject? obj, string spritePath, bool nativeSize = false, bool autoRelease = true) =>
        SetChildImageSprite(obj, "", spritePath, nativeSize, autoRelease);

    public void SetChildImageSprite(EngineObject? obj, string childPath, string spritePath, bool nativeSize = false, bool autoRelease = true) =>
        SetImageSprite(GetChildComponent<Image>(obj, childPath), spritePath, nativeSize, autoRelease);

    public void SetRawImageTexture(RawImage? rawImage, string texurePath, bool nativeSize = false, bool autoRelease = true)
    {
        if (rawImage == null) return;
        ShowTexture(rawImage, texurePath, nativeSize, () => CacheRawIamge(rawImage, autoRelease));
    }

    public void SetRawImageTexture(string rawImagePath, string texurePath, bool nativeSize = false, bool autoRelease = true) =>
        SetRawImageTexture(GetChildComponent<RawImage>(rawImagePath), texurePath, nativeSize, autoRelease);

    public void SetChildRawImageTexture(EngineObject? obj, string childPath, string texurePath, bool nativeSize = false, bool autoRelease = true) =>
        SetRawImageTexture(GetChildComponent<RawImage>(obj, childPath), texurePath, nativeSize, autoRelease);

    /// <summary>The panel releases the texture even if the image shows another one by then.</summary>
    public void SetChildRawImageTextureWithTextureRef(EngineObject? obj, string childPath, string texurePath, bool nativeSize)
    {
        if (GetChildComponent<RawImage>(obj, childPath) is not { } rawImage) return;
        ShowTexture(rawImage, texurePath, nativeSize, () => m_texturesCache.Add(rawImage.Picture!));
    }

    /// <summary>For small pictures such as icons, which share one texture.</summary>
    public void SetTextureToArray(RawImage? rawImage, string path)
    {
        if (rawImage == null) return;
        if (!DownLoadAssetHelper.IsUITextureExistOrDownloadImmediate(path, out var entry))
        {
            Await(rawImage, entry, () =>
            {
                // It may have turned grey while it waited.
                var isGrey = MaterialManager.Instance.IsGraphicGrey(rawImage);
                SetTextureToArray(rawImage, path);
                if (isGrey) MaterialManager.Instance.TryModifyMaskableGraphicMaterialGrey(rawImage);
            });
            return;
        }
        PendingPictures.Remove(rawImage);
        if (TextureArrayManager.Instance.SetTexture(path, rawImage)) CacheIconPath(path);
    }

    /// <summary>Shows an item's icon.</summary>
    public void SetTextureToArray(RawImage? image, int itemID)
    {
        if (ItemData.Get(itemID) is { } item) SetTextureToArray(image, ItemIcons + item.IconPath);
    }

    public void SetTextureToArray(EngineObject? obj, string path, int itemID)
    {
        if (ItemData.Get(itemID) == null || GetChildComponent<RawImage>(obj, path) is not { } image) return;
        image.GameObject.SetActive(true);
        SetTextureToArray(image, itemID);
    }

    /// <summary>Shows a player's title with the title's name.</summary>
    public void SetTitleImageSprite(Image? image, string spriteName, bool nativeSize, bool autoRelease, string nameStr, string outlineColor)
    {
        if (image == null || SpriteLoader.GetTitleSprite(spriteName) is not { } sprite) return;
        ShowSprite(image, sprite, false, autoRelease);
        LuaCallCS.SetTitleTextName(image, nameStr, outlineColor);
        if (nativeSize) image.SetNativeSize();
    }

    public void SetTitleImageSprite(string imagePath, string spritePath, bool nativeSize, bool autoRelease, string nameStr, string outlineColor) =>
        SetTitleImageSprite(GetChildComponent<Image>(imagePath), spritePath, nativeSize, autoRelease, nameStr, outlineColor);

    public void SetTitleChildImageSprite(EngineObject? obj, string childPath, string spritePath, bool nativeSize, bool autoRelease, string nameStr,
        string outlineColor) =>
        SetTitleImageSprite(GetChildComponent<Image>(obj, childPath), spritePath, nativeSize, autoRelease, nameStr, outlineColor);

    /// <summary>Releases the pictures of a widget that returns to its pool, because another panel may use it next.</summary>
    internal static void RemovePictures(GameObject piece)
    {
        foreach (var widget in piece.GetAllInChildren<Graphic>(true))
        {
            PendingPictures.Remove(widget);
            if (s_givers.TryGetValue(widget, out var giver)) giver.RemovePicture(widget);
        }
    }

    /// <summary>Releases all pictures that the panel has loaded for its widgets.</summary>
    protected void DisposeAllTexture()
    {
        foreach (var path in m_iconPathCache) TextureLoader.UnloadTexture(path);
        m_iconPathCache.Clear();
        foreach (var texture in m_texturesCache)
        {
            if (texture != null) TextureLoader.UnloadTexture(texture);
        }
        m_texturesCache.Clear();
        foreach (var rawImage in m_rawImageCache.Keys) RemovePicture(rawImage);
        foreach (var image in m_spriteCache.Keys) RemovePicture(image);
    }

    private void RemovePicture(Graphic widget)
    {
        var isStillShown = widget is RawImage rawImage ? rawImage.Picture == m_rawImageCache.GetValueOrDefault(rawImage)
            : widget is Image image && image.Sprite == m_spriteCache.GetValueOrDefault(image);
        if (widget != null && isStillShown) widget.Enabled = false;
        LetGo(widget!);
    }

    /// <summary>Removes a widget's picture from the panel's caches without releasing it.</summary>
    private void LetGo(Graphic widget)
    {
        s_givers.Remove(widget);
        if (widget is Image image && m_spriteCache.Remove(image, out var sprite)) SpriteLoader.ReleaseSprite(sprite);
        if (widget is RawImage rawImage && m_rawImageCache.Remove(rawImage, out var texture)) TextureLoader.UnloadTexture(texture);
    }

    private void ShowSprite(Image image, Sprite? sprite, bool nativeSize, bool autoRelease)
    {
        PendingPictures.Remove(image);
        if (sprite == null) return;
        image.Enabled = true;
        image.Sprite = sprite;
        if (nativeSize) image.SetNativeSize();
        CacheSprtie(image, autoRelease);
    }

    private void CacheSprtie(Image image, bool release)
    {
        if (s_givers.TryGetValue(image, out var before)) before.LetGo(image);
        if (!release) return;
        m_spriteCache.Add(image, image.Sprite!);
        s_givers.AddOrUpdate(image, this);
    }

    private void CacheRawIamge(RawImage rawImage, bool release)
    {
        if (s_givers.TryGetValue(rawImage, out var before)) before.LetGo(rawImage);
        if (!release) return;
        m_rawImageCache.Add(rawImage, rawImage.Picture!);
        s_givers.AddOrUpdate(rawImage, this);
    }

    private void CacheIconPath(string iconPath) => m_iconPathCache.Add(iconPath);

    /// <summary>Shows a texture, if necessary after its download. One that doesn't exist leaves the widget as it is.</summary>
    internal static void ShowTexture(RawImage rawImage, string path, bool nativeSize = false, Action? shown = null)
    {
        if (!DownLoadAssetHelper.IsUITextureExistOrDownloadImmediate(path, out var entry))
        {
            Await(rawImage, entry, () => ShowTexture(rawImage, path, nativeSize, shown));
            return;
        }
        PendingPictures.Remove(rawImage);
        if (TextureLoader.SyncloadTexture(path, "", "", true) is not { } texture) return;
        TextureArrayManager.Leave(rawImage);
        rawImage.Enabled = true;
        rawImage.Picture = texture;
        if (nativeSize) rawImage.SetNativeSize();
        shown?.Invoke();
    }

    private static void Await(Graphic graphic, FileClasses? entry, Action again)
    {
        graphic.Enabled = false;
        PendingPictures.Add(graphic, entry, again);
    }
}
