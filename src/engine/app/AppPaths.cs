namespace Mirad.Engine;

/// <summary>The program's folders. <see cref="GameOptions.DataFolder"/> sets the one for the player's files.</summary>
public static class AppPaths
{
    private static string s_player = PlayerFolderOf("");
    private static string? s_data;
    private static string? s_cache;

    /// <summary>Settings, downloads, logs.</summary>
    public static string PersistentData => s_data ??= CreateFolder(Path.Combine(s_player, "data"));

    /// <summary>Safe to delete at any time.</summary>
    public static string Cache => s_cache ??= CreateFolder(Path.Combine(s_player, "cache"));

    /// <summary>The read-only assets that ship with the program.</summary>
    public static string PackagedAssets { get; internal set; } = Path.Combine(AppContext.BaseDirectory, "assets");

    /// <summary>The folder of the executable.</summary>
    public static string Data => AppContext.BaseDirectory;

    /// <summary>The environment variable MIRAD_DATA, else a folder of this game in this system's usual place for application data.</summary>
    /// <param name="game">Empty for a game without a name of its own.</param>
    public static string PlayerFolderOf(string game) =>
        Environment.GetEnvironmentVariable("MIRAD_DATA") is { Length: > 0 } chosen
            ? Path.GetFullPath(chosen)
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                game.Length == 0 ? "mirad" : "mirad-" + game);

    internal static void Use(string playerFolder) => (s_player, s_data, s_cache) = (Path.GetFullPath(playerFolder), null, null);

    private static string CreateFolder(string folder)
    {
        Directory.CreateDirectory(folder);
        return folder;
    }
}
