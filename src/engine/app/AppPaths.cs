namespace Mirad.Engine;

/// <summary>The folders of the program. The player's own lie in one folder that <see cref="GameOptions.DataFolder"/> chooses.</summary>
public static class AppPaths
{
    private static string s_player = DefaultPlayerFolder;
    private static string? s_data;
    private static string? s_cache;

    /// <summary>What the player keeps: settings, downloads, logs.</summary>
    public static string PersistentData => s_data ??= Made(Path.Combine(s_player, "data"));

    /// <summary>May be emptied at any time.</summary>
    public static string Cache => s_cache ??= Made(Path.Combine(s_player, "cache"));

    /// <summary>What came with the program and is only read.</summary>
    public static string PackagedAssets { get; internal set; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>The program's own folder.</summary>
    public static string Data => AppContext.BaseDirectory;

    /// <summary>The variable MIRAD_DATA, else the place where this system's programs keep their data.</summary>
    public static string DefaultPlayerFolder =>
        Environment.GetEnvironmentVariable("MIRAD_DATA") is { Length: > 0 } chosen
            ? Path.GetFullPath(chosen)
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                "mirad");

    internal static void Use(string playerFolder) => (s_player, s_data, s_cache) = (Path.GetFullPath(playerFolder), null, null);

    private static string Made(string folder)
    {
        Directory.CreateDirectory(folder);
        return folder;
    }
}
