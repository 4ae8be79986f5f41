namespace Mirad;

/// <summary>Where the game's assets come from.</summary>
public enum GameLoadMode
{
    /// <summary>From the packaged resources, by path.</summary>
    RESOURCESLOAD,

    /// <summary>From bundles, through the catalogue.</summary>
    BUNDLELOAD,

    /// <summary>From bundles that may still have to be downloaded.</summary>
    DOWNLOAD,
}
