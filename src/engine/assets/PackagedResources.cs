namespace Mirad.Engine;

/// <summary>
/// The assets that ship with the game, by path without extension: first those in the folder "resources" of
/// <see cref="AppPaths.PackagedAssets"/>, then those in "resources.zip" beside it. Updates may replace them. Loaded objects are cached.
/// </summary>
public static class PackagedResources
{
    private static AssetStore? s_store;

    private static AssetStore Store => s_store ??= Open();

    /// <summary>Null if there is no asset of this type; an invalid file is logged.</summary>
    public static T? Load<T>(string path) where T : EngineObject => (T?)Load(path, typeof(T));

    /// <summary>The type <see cref="EngineObject"/> accepts any asset.</summary>
    public static EngineObject? Load(string path, Type type) => Store.Load(path, type);

    public static AsyncOperation LoadAsync<T>(string path) where T : EngineObject => LoadAsync(path, typeof(T));

    public static AsyncOperation LoadAsync(string path, Type type) => Store.LoadAsync(path, type);

    /// <summary>All assets of the type in a folder and its subfolders.</summary>
    public static T[] LoadAll<T>(string folder) where T : EngineObject => [.. Store.LoadAll(folder, typeof(T)).Cast<T>()];

    /// <summary>True if a file has this path without its extension.</summary>
    public static bool Has(string path) => Store.Has(path);

    /// <summary>Uses the assets in this folder, which updates have installed, instead of those that shipped with the game.</summary>
    /// <param name="isCurrent">False for files to ignore, by their path in the folder.</param>
    public static void UseUpdates(string folder, Predicate<string> isCurrent)
    {
        if (Directory.Exists(folder)) Store.Prefer(new FolderFiles(folder, isCurrent));
    }

    /// <summary>Reads the list of files again. Loaded objects stay as they are.</summary>
    public static void Refresh() => s_store?.Refresh();

    private static AssetStore Open()
    {
        var sources = new List<IAssetFiles> { new FolderFiles(Path.Combine(AppPaths.PackagedAssets, "resources")) };
        var packed = Path.Combine(AppPaths.PackagedAssets, "resources.zip");
        if (File.Exists(packed)) sources.Add(new ZipFiles(File.OpenRead(packed), packed));
        return new([.. sources]);
    }

    /// <summary>For a new game, which may have other packaged files.</summary>
    internal static void Reset()
    {
        s_store?.Dispose();
        s_store = null;
    }
}
