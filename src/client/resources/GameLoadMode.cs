namespace Mirad;

/// <summary>The source of the game's assets.</summary>
public enum GameLoadMode
{
    /// <summary>From the packaged resources, by path.</summary>
    RESOURCESLOAD,

    /// <summary>From bundles, through the catalogue.</summary>
    BUNDLELOAD,

    /// <summary>From bundles that may still have to be downloaded.</summary>
    DOWNLOAD,
}
