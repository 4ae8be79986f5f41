using Common;

namespace Mirad;

/// <summary>Creates the interface's sprites from their atlas textures, with reference counts.</summary>
public static class SpriteLoader
{
    private const string TableFile = "PrefabsInfo/UISprites.bin";
    private const float DefaultSpritePixelsPerUnit = 100f;
    private const int TitleAtlasesWithoutSetting = 2;

    private static Dictionary<string, UISpriteInfo>? m_dicSingleSpriteInfos;
    private static Dictionary<string, List<UISpriteInfo>>? m_dicSpriteInfos;
    private static readonly Dictionary<string, int> m_textureMatInfos = [];
    private static readonly Dictionary<Sprite, UISpriteInfo> m_cachedSpriteInfos = new(200);
    private static int? m_maxTitleSpriteCount;
    private static Sprite? m_alphaSprite;

    /// <summary>The sprites of each atlas.</summary>
    public static IReadOnlyDictionary<string, List<UISpriteInfo>>? DicSpriteInfos => m_dicSpriteInfos;

    /// <summary>All sprites by the names that callers use.</summary>
    public static IReadOnlyDictionary<string, UISpriteInfo>? DicSingleSpriteInfos => m_dicSingleSpriteInfos;

    /// <summary>A transparent sprite, used while a sprite is missing or being downloaded.</summary>
    public static Sprite? AlphaSprite
    {
        get
        {
            if (m_alphaSprite == null) m_alphaSprite = PackagedResources.Load<Sprite>("Default/Alpha");
            return m_alphaSprite;
        }
    }

    /// <summary>Reads the sprite table once.</summary>
    public static void LoadSpriteInfos()
    {
        if (m_dicSingleSpriteInfos is not null) return;
        m_dicSingleSpriteInfos = new(StringComparer.Ordinal);
        m_dicSpriteInfos = new(StringComparer.Ordinal);
        ResourceTable.Read(TableFile, ReadSpriteInfos, OfferRepair);
    }

    /// <summary>The sprite of that name, with its reference count increased; null or the transparent sprite if there is none.</summary>
    public static Sprite? CreateSprite(string key, bool useAlphaReplaceNull)
    {
        if (m_dicSingleSpriteInfos?.GetValueOrDefault(key) is { } info)
        {
            if (info.sprite == null) Cut(info);
            if (info.sprite != null)
            {
                info.AddRef();
                return info.sprite;
            }
        }
        return useAlphaReplaceNull ? AlphaSprite : null;
    }

    /// <summary>Decreases the reference count. Ignores sprites from other sources.</summary>
    public static void ReleaseSprite(Sprite? sprite)
    {
        if (sprite is null || !m_cachedSpriteInfos.TryGetValue(sprite, out var info)) return;
        info.DelRef();
        if (info.sprite == null) m_cachedSpriteInfos.Remove(sprite);
    }

    public static void SetSprite(Image? image, string key)
    {
        if (image == null) return;
        PendingPictures.Remove(image);
        image.Sprite = CreateSprite(key, true);
        image.Enabled = image.Sprite != null;
    }

    /// <summary>The size of a sprite, even if its atlas still has to be downloaded; null for an unknown one.</summary>
    public static Vector2? SizeOf(string key) => m_dicSingleSpriteInfos?.GetValueOrDefault(key)?.rect.Size;

    /// <summary>The path of the atlas that holds a sprite; empty for an unknown one.</summary>
    public static string GetSpriteFullPath(string key) => m_dicSingleSpriteInfos?.GetValueOrDefault(key) is { } info
        ? ResourcesUtils.GetAssetFullPath(info.texturePath, info.textureExt)
        : "";

    /// <summary>The material setting of an atlas; the atlas of the current language takes precedence.</summary>
    public static int GetMaterialType(string texturePath) =>
        m_textureMatInfos.TryGetValue($"Language/{ResourcesManager.sharedInstance.SelectedAssetsVersion}/{texturePath}", out var type)
            ? type
            : m_textureMatInfos.GetValueOrDefault(texturePath);

    /// <summary>The sprite of a player's title, from the first atlas that contains it.</summary>
    public static Sprite? GetTitleSprite(string name)
    {
        var sprite = CreateSprite("Atlas997/" + name, false);
        m_maxTitleSpriteCount ??= globalSetupData.Get("NumberOfAtlas_997")?.Param ?? TitleAtlasesWithoutSetting;
        for (var i = 1; sprite == null && i < m_maxTitleSpriteCount; i++)
            sprite = CreateSprite($"Atlas997_{i}/{name}", false);
        return sprite != null ? sprite : AlphaSprite;
    }

    private static void OfferRepair(string path, Exception error)
    {
        ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "OpenFileStream Exception, file: {0}, StackTrace:{1}", path, error);
        RepairAssetHelper.ShowFixAssetsMessage(true);
    }

    private static void ReadSpriteInfos(BinaryReader reader)
    {
        for (var atlases = BinarySerializer.Read_Count(reader); atlases > 0; atlases--)
        {
            string path = BinarySerializer.Read_String(reader), extension = BinarySerializer.Read_String(reader);
            var sprites = BinarySerializer.Read_Count(reader);
            m_textureMatInfos[path] = reader.ReadInt32();
            var ofAtlas = new List<UISpriteInfo>();
            for (; sprites > 0; sprites--)
            {
                var key = BinarySerializer.Read_String(reader);
                var fullPath = BinarySerializer.Read_String(reader);
                var info = new UISpriteInfo
                {
                    texturePath = path,
                    textureExt = extension,
                    spriteFullPath = fullPath,
                    spriteName = path.Length > 0 ? fullPath.Replace(path, "") : fullPath,
                    rect = BinarySerializer.Read_Rect(reader),
                    bounds = BinarySerializer.Read_Vector4(reader),
                    off = BinarySerializer.Read_Vector2(reader),
                };
                m_dicSingleSpriteInfos![key] = info;
                ofAtlas.Add(info);
            }
            m_dicSpriteInfos![path] = ofAtlas;
        }
    }

    private static void Cut(UISpriteInfo info)
    {
        var atlas = ResourcesUtils.GetAssetFullPath(info.texturePath, info.textureExt);
        var texture = TakeAtlas(info);
        // The sprite stays transparent until its atlas is downloaded.
        if (texture == null && DownLoadAssetHelper.NeedsDownload(atlas, () => Complete(info))) texture = AlphaSprite.OrNull()?.Texture;
        if (texture == null) return;
        info.sprite = new(texture, info.rect, info.off, info.bounds, DefaultSpritePixelsPerUnit) { Name = info.spriteName };
        m_cachedSpriteInfos[info.sprite] = info;
    }

    private static void Complete(UISpriteInfo info)
    {
        // The sprite may have been created twice meanwhile.
        if (info.sprite.OrNull() is not { } sprite || info.bundleInfo != null || TakeAtlas(info) is not { } texture) return;
        info.bundleInfo?.AddRefs(info.refCount);
        sprite.Texture = texture;
        foreach (var image in EngineObject.FindAllOfType<Image>())
            if (image.Sprite == sprite) image.MarkAllDirty();
    }

    private static Texture2D? TakeAtlas(UISpriteInfo info)
    {
        var texture = TextureLoader.Load(info.texturePath, info.textureExt, out var record);
        if (texture == null) return null;
        if (record is not null)
        {
            record.immediatelyUnloadOnAsyncQueueEnd = true;
            record.willReleaseOnSceneLoad = false;
        }
        info.bundleInfo = record;
        return texture;
    }
}
