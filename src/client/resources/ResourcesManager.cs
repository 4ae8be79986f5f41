using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Common;

namespace Mirad;

/// <summary>
/// Finds, loads and keeps the game's assets. In <see cref="GameLoadMode.RESOURCESLOAD"/> everything is a packaged resource;
/// otherwise the catalogue maps assets to bundles. Main thread only.
/// </summary>
public sealed partial class ResourcesManager
{
    private const string VariantsFile = "PrefabsInfo/multVersionConfig.bin";

    private static ResourcesManager? s_sharedInstance;

    private Dictionary<string, FileClasses> m_dicFileClasses = [];
    private Dictionary<uint, FileClasses>? m_resClasses;

    private ResourcesManager() { }

    public static ResourcesManager sharedInstance => s_sharedInstance ??= new();

    /// <summary>The languages that the content server offers; null without bundles.</summary>
    public static string[]? AssetsVersionNames { get; private set; }

    public static string ClassesResourcesFLSPath => ResourcesUtils.InDataFolder("ClassesResources.bin");

    /// <summary>All entries by their lookup path.</summary>
    public IReadOnlyDictionary<string, FileClasses> DicFileClasses => m_dicFileClasses;

    /// <summary>All entries by their asset's code; null without a catalogue.</summary>
    public IReadOnlyDictionary<uint, FileClasses>? ResClasses => m_resClasses;

    public GameLoadMode LoadMode { get; set; }

    public bool IsInReviewState { get; set; }

    /// <summary>The variant in use: a language, or the number of a review package.</summary>
    public string SelectedAssetsVersion { get; set; } = "";

    /// <summary>Takes the load mode from the version files and reads the catalogue.</summary>
    public void Init()
    {
        LoadMode = (GameLoadMode)GameLocalVersion.Instance.loadMode;
        IsInReviewState = GameResourceVersion.Instance.inReviewTag;
        if (IsInReviewState && LoadMode > GameLoadMode.BUNDLELOAD) LoadMode = GameLoadMode.BUNDLELOAD;
        LoadResourcesStruction();
    }

    public void LoadResourcesStruction()
    {
        if (LoadMode > GameLoadMode.RESOURCESLOAD)
        {
            LoadResourcesConfiguration(ClassesResourcesFLSPath);
            LoadMultVersionConfigInfo(m_dicFileClasses);
            AdjustAssetsAbsolutePath(m_dicFileClasses);
            AssetsVersionNames = GameResourceVersion.Instance.LanguageList;
        }
        SelectedAssetsVersion = IsInReviewState
            ? GameLocalVersion.Instance.derOdodiVer.ToString(CultureInfo.InvariantCulture)
            : GameLocalVersion.Instance.CurLanguage.ToString();
    }

    /// <summary>Reads the catalogue. If it is missing or invalid, the player is offered a repair, and the entries read so far are used.</summary>
    public bool LoadResourcesConfiguration(string path)
    {
        m_resClasses = null;
        if (!LoadClassesResourcesFls(path, out m_dicFileClasses))
        {
            RepairAssetHelper.ShowFixAssetsMessage(true);
            return false;
        }
        m_resClasses = new(m_dicFileClasses.Count);
        foreach (var entry in m_dicFileClasses.Values) m_resClasses.TryAdd(entry.m_assetsCode, entry);
        return true;
    }

    private static bool LoadClassesResourcesFls(string path, out Dictionary<string, FileClasses> entries)
    {
        entries = new(StringComparer.Ordinal);
        try
        {
            using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileStream(path) : null;
            if (stream is null)
                ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}");
            else
                AssetCatalogue.Read(new StreamReader(stream), entries);
            return stream is not null;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            ULogFile.sharedInstance.LogExceptionEx(LogFile.AssetsLog, $"OpenFileStream Exception, file: {path}, StackTrace:{e}");
            return false;
        }
    }

    /// <summary>Sets the bundle path of every entry: the one in the data folder, or else the one in the package.</summary>
    public static bool AdjustAssetsAbsolutePath(Dictionary<string, FileClasses>? resClasses) =>
        AdjustAssetsAbsolutePath(resClasses, PathUtils.STREAMINGASSETS_PATH);

    /// <inheritdoc cref="AdjustAssetsAbsolutePath(Dictionary{string, FileClasses})"/>
    public static bool AdjustAssetsAbsolutePath(Dictionary<string, FileClasses>? resClasses, string dataFolder)
    {
        if (resClasses is not { Count: > 0 })
        {
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "AdjustAssetsAbsolutePath Failed! resClasses:{0}", 0);
            return false;
        }
        if (sharedInstance.LoadMode is not (GameLoadMode.BUNDLELOAD or GameLoadMode.DOWNLOAD)) return true;
        foreach (var entry in resClasses.Values)
        {
            var downloaded = $"{dataFolder}/{entry.m_assetsPath}";
            var exists = File.Exists(downloaded);
            entry.m_curBundleMode = exists ? entry.m_bundleMode : BundleLoadMode.CompressedFromApk;
            entry.m_assetsPath = exists ? downloaded : ResourcesUtils.InPackage(entry.m_assetsPath);
        }
        return true;
    }

    /// <summary>The entry of a path, or its variant in use.</summary>
    public bool TryGetFileClasses(string keyPath, bool useAssetVersion, [NotNullWhen(true)] out FileClasses? entry)
    {
        if (!m_dicFileClasses.TryGetValue(keyPath, out entry)) return false;
        if (useAssetVersion && entry.MultVersionFileClasses?.GetValueOrDefault(SelectedAssetsVersion) is { } variant)
            entry = variant;
        return true;
    }

    /// <summary>The entry of an asset; null if the catalogue has none. Starts the download if the bundle is missing.</summary>
    public FileClasses? GetAssetFileClasses(string path, string extension)
    {
        ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(path, extension), out var entry);
        return entry;
    }

    /// <summary>During a review, the review package's own variant if there is one; otherwise the path itself.</summary>
    public string GetAssetReviewVersionPath(string path, string extension)
    {
        if (!IsInReviewState) return path;
        var reviewed = $"{AssetsUtils.MultAssetRoot}{SelectedAssetsVersion}/{path}";
        return ResourcesUtils.ExistAsset(ResourcesUtils.GetAssetFullPath(reviewed, extension)) ? reviewed : path;
    }

    /// <summary>Closes everything. The next access to the instance creates a new manager.</summary>
    public void Release()
    {
        foreach (var record in m_assetBundleInfos) record.Unload(true);
        m_assetBundleInfos.Clear();
        AssetBundleLoader.Instance.Release();
        m_globalObjects.Clear();
        m_unLockedAction.Clear();
        m_dicFileClasses.Clear();
        m_resClasses = null;
        s_sharedInstance = null;
    }

    /// <summary>Sets the entries' variants for languages and editions.</summary>
    public static void LoadMultVersionConfigInfo(Dictionary<string, FileClasses> resClasses)
    {
        var path = ResourcesUtils.GetAssetRealPath(VariantsFile);
        if (!FileUtils.Exist(path)) return;
        try
        {
            using var stream = FileUtils.OpenFileWithMemoryStream(path) ?? throw new IOException("The file cannot be opened.");
            AssetCatalogue.ReadVariants(new FastBinaryReader(stream), resClasses.Values);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            // The game continues without variants.
            ULogFile.sharedInstance.LogErrorEx(LogFile.AssetsLog, "{0}: {1}", path, e);
        }
    }
}
