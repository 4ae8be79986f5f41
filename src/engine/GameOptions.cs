namespace Mirad.Engine;

public sealed record GameOptions
{
    /// <summary>Where all of the player's files are stored. Give each test and each second client a folder of its own.</summary>
    public string DataFolder { get; init; } = AppPaths.PlayerFolderOf("");

    /// <summary>The folder of the assets that ship with the game; null means the one next to the executable.</summary>
    public string? PackagedAssets { get; init; }
}
