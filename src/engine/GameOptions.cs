namespace Mirad.Engine;

public sealed record GameOptions
{
    /// <summary>Everything the player keeps lies in this folder. Give each test and each second client its own.</summary>
    public string DataFolder { get; init; } = AppPaths.DefaultPlayerFolder;

    /// <summary>The folder of what came with the game; null stands for the one beside the program.</summary>
    public string? PackagedAssets { get; init; }
}
