namespace Mirad.Engine;

public sealed record GameOptions
{
    /// <summary>Everything the player keeps lies in this folder. Give each test and each second client its own.</summary>
    public string DataFolder { get; init; } = AppPaths.DefaultPlayerFolder;

    /// <summary>The folder of the assets that ship with the game; null is the one next to the executable.</summary>
    public string? PackagedAssets { get; init; }
}
