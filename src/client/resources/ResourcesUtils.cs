using System.Diagnostics.CodeAnalysis;
using Common;

namespace Mirad;

/// <summary>Finds data files and checks whether an asset can be loaded now.</summary>
public static class ResourcesUtils
{
    private const string ProjectRoot = "Assets/";
    private const string ResourcesRoot = "Assets/Resources/";
    private const string PreloadList = "PrefabsInfo/GamePreloadCommonAssets.bin";

    // Bundles that are neither on disk nor in the package, so that they are only searched once.
    private static readonly HashSet<string> m_lostResourceList = [];

    /// <summary>
    /// The full path of a data file. The variant in use takes precedence over the plain file, and the data folder over the package.
    /// If there is no such file, returns its path in the package.
    /// </summary>
    public static string GetAssetRealPath(string relativePath) =>
        ResourcesManager.sharedInstance.LoadMode > GameLoadMode.RESOURCESLOAD && ExistBundleAsset(relativePath, out var entry) && entry is not null
            ? entry.m_assetsPath
            : GetOwnPath(relativePath);

    /// <summary>Ignores the catalogue, which isn't signed and must not decide where code is loaded from.</summary>
    public static string GetOwnPath(string relativePath)
    {
        if (ResourcesManager.sharedInstance.SelectedAssetsVersion is { Length: > 0 } version)
        {
            var variant = $"{AssetsUtils.MultAssetRoot}{version}/{relativePath}";
            if (File.Exists(InDataFolder(variant))) return InDataFolder(variant);
            if (!RepairAssetHelper.HasTransitionDone && FileUtils.Exist(InPackage(variant))) return InPackage(variant);
        }
        return File.Exists(InDataFolder(relativePath)) ? InDataFolder(relativePath) : InPackage(relativePath);
    }

    /// <summary>The path under which the catalogue lists an asset.</summary>
    public static string GetAssetFullPath(string relativePath, string extension) =>
        relativePath.StartsWith(ProjectRoot, StringComparison.Ordinal) ? relativePath + extension : ResourcesRoot + relativePath + extension;

    /// <summary>True if the catalogue has the asset. Without bundles, always true with a null entry.</summary>
    public static bool ExistBundleAsset(string fullPath, out FileClasses? entry)
    {
        entry = null;
        var manager = ResourcesManager.sharedInstance;
        return manager.LoadMode == GameLoadMode.RESOURCESLOAD || manager.TryGetFileClasses(fullPath, true, out entry);
    }

    public static bool ExistAsset(string fullPath) => ExistAsset(fullPath, out _);

    /// <summary>True if the asset can be loaded now. Starts the download of a missing bundle.</summary>
    public static bool ExistAsset(string fullPath, out FileClasses? entry)
    {
        entry = null;
        if (fullPath.StartsWith(AssetsUtils.DefaultRoot, StringComparison.Ordinal)
            || fullPath.StartsWith(ResourcesRoot + "Default", StringComparison.Ordinal))
            return true;
        if (!ResourcesManager.sharedInstance.TryGetFileClasses(fullPath, true, out entry)) return File.Exists(fullPath);
        return DownLoadAssetHelper.IsAssetsExistOrDownloadImmediate(entry, null)
            && (File.Exists(entry.m_assetsPath) || entry.m_curBundleMode == BundleLoadMode.CompressedFromApk && IsPackaged(entry.m_assetsPath));
    }

    /// <summary>The effects and sounds to preload. Unreadable entries are missing from the lists.</summary>
    public static ProloadAssetsStructure LoadCommonPreloadVFXSounds()
    {
        var lists = new ProloadAssetsStructure();
        var path = GetAssetRealPath(PreloadList);
        if (!FileUtils.Exist(path)) return lists;
        try
        {
            using var stream = FileUtils.OpenFileWithMemoryStream(path) ?? throw new IOException("The file cannot be opened.");
            lists.Read(new FastBinaryReader(stream));
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "LoadModelPefabCommonAnimationsInfo Failed! File:{0}, error:{1}", path, e);
        }
        return lists;
    }

    internal static string InDataFolder(string relativePath) => $"{PathUtils.STREAMINGASSETS_PATH}/{relativePath}";

    internal static string InPackage(string relativePath) => $"{PathUtils.ASSETSBUNDLE_PATH}/{relativePath}";

    private static bool IsPackaged(string path) => !m_lostResourceList.Contains(path) && (FileUtils.Exist(path) || !m_lostResourceList.Add(path));
}
