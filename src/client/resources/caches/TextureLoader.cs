namespace Mirad;

/// <summary>Loads whole textures, each once, with reference counts. Scripts use it too.</summary>
public static class TextureLoader
{
    private static readonly Dictionary<string, TextureInfo> m_dicTexturesPool = new(StringComparer.Ordinal);
    private static readonly List<TextureInfo> m_listTextures = [];

    public static IReadOnlyDictionary<string, TextureInfo> TexturePool => m_dicTexturesPool;

    /// <summary>The texture of a path, with its reference count increased. An empty extension is derived from the path.</summary>
    public static Texture2D? SyncloadTexture(string file, string extName = "", string extInfo = "", bool willForceSweep = true)
    {
        if (string.IsNullOrEmpty(file)) return null;
        var info = Loaded(file);
        if (info is null)
        {
            var texture = Load(file, extName.Length > 0 ? extName : GetTextureFileExt(file), out var record);
            info = CachedTexture(file, texture, record, willForceSweep);
        }
        info?.AddRefCount(1);
        return info?.textureObject;
    }

    /// <summary>The same for an entry of the catalogue.</summary>
    public static Texture2D? SyncloadTexture(string file, FileClasses? entry)
    {
        if (string.IsNullOrEmpty(file) || entry is null) return null;
        var info = Loaded(file);
        if (info is null)
            info = CachedTexture(file, ResourcesManager.sharedInstance.SyncLoadFileAssets(entry, out var record) as Texture2D, record, true);
        info?.AddRefCount(1);
        return info?.textureObject;
    }

    /// <summary>Calls back with the texture, its reference count increased, or with null. False without a path or a callback.</summary>
    public static bool AsyncLoadTexture(string file, string extName = "", Action<Texture2D?>? action = null, bool willForceSweep = true)
    {
        if (string.IsNullOrEmpty(file) || action is null) return false;
        if (Loaded(file) is not null)
        {
            Answer(null, null);
            return true;
        }
        ResourcesManager.sharedInstance.AsyncLoadAsset(file, extName.Length > 0 ? extName : GetTextureFileExt(file), Answer);
        return true;

        void Answer(EngineObject? loaded, AssetBundleInfo? record)
        {
            // Another caller may have loaded it meanwhile.
            var info = Loaded(file);
            if (info is null) info = CachedTexture(file, loaded as Texture2D, record, willForceSweep);
            info?.AddRefCount(1);
            action(info?.textureObject);
        }
    }

    /// <summary>Shows a texture. If it is missing, it is shown after its download.</summary>
    public static void SetTexture(RawImage? rawImage, string file)
    {
        var isInstalled = DownLoadAssetHelper.IsUITextureExistOrDownloadImmediate(file, out var entry);
        if (rawImage == null) return;
        if (isInstalled) PendingPictures.Remove(rawImage);
        else PendingPictures.Add(rawImage, entry, () => SetTexture(rawImage, file));
        TextureArrayManager.Leave(rawImage);
        rawImage.Picture = SyncloadTexture(file);
        rawImage.Enabled = rawImage.Picture != null;
    }

    /// <summary>Decreases the reference count, and unloads the texture at 0.</summary>
    public static void UnloadTexture(string path) => Unload(m_dicTexturesPool.GetValueOrDefault(path));

    /// <inheritdoc cref="UnloadTexture(string)"/>
    public static void UnloadTexture(Texture? texture) => Unload(m_listTextures.Find(info => ReferenceEquals(info.textureObject, texture)));

    /// <summary>Unloads the unused textures.</summary>
    public static void Sweep()
    {
        for (var i = m_listTextures.Count - 1; i >= 0; i--) ReleaseTextureInfo(m_listTextures[i]);
    }

    public static string GetTextureFullPath(string file) => ResourcesUtils.GetAssetFullPath(file, GetTextureFileExt(file));

    public static string GetTextureFileExt(string path) => path.Contains("Textures/tga") ? AssetsUtils.m_extTga
        : path.Contains("Textures/jpg") ? AssetsUtils.m_extJpg
        : AssetsUtils.m_extPng;

    /// <summary>Records all reference counts, to find leaked textures.</summary>
    public static void StartRecord() => m_listTextures.ForEach(info => info.BeginRecord());

    /// <summary>Logs the reference counts that changed since <see cref="StartRecord"/>.</summary>
    public static void PrintRecord(string extInfo) => m_listTextures.ForEach(info => info.PrintRecord(extInfo));

    internal static Texture2D? Load(string path, string extension, out AssetBundleInfo? record)
    {
        record = null;
        var manager = ResourcesManager.sharedInstance;
        if (manager.LoadMode > GameLoadMode.RESOURCESLOAD)
        {
            var exists = ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(path, extension), out var entry);
            if (entry is not null) return exists ? manager.SyncLoadFileAssets(entry, out record) as Texture2D : null;
        }
        return AssetsUtils.ResourcesLoad(path, extension) as Texture2D;
    }

    // A texture that was destroyed elsewhere is loaded again.
    private static TextureInfo? Loaded(string file)
    {
        if (!m_dicTexturesPool.TryGetValue(file, out var info) || info.textureObject != null) return info;
        m_listTextures.Remove(info);
        m_dicTexturesPool.Remove(file);
        return null;
    }

    private static TextureInfo? CachedTexture(string file, Texture2D? texture, AssetBundleInfo? record, bool willForceSweep)
    {
        if (texture == null) return null;
        var info = new TextureInfo { textureName = file, textureObject = texture, bundleInfo = record, forceSweep = willForceSweep };
        m_dicTexturesPool[file] = info;
        m_listTextures.Add(info);
        return info;
    }

    private static void Unload(TextureInfo? info)
    {
        if (info is null) return;
        info.DelRefCount(1);
        ReleaseTextureInfo(info);
    }

    private static void ReleaseTextureInfo(TextureInfo info)
    {
        if (info.refCount > 0) return;
        m_listTextures.Remove(info);
        m_dicTexturesPool.Remove(info.textureName);
        // Not destroyed, since materials, templates and sprites may share the texture.
        if (info.textureObject != null) info.textureObject.Unload();
        info.textureObject = null;
    }
}
