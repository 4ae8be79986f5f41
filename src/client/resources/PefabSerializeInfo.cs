namespace Mirad;

/// <summary>Where the animations that a model shares with others lie.</summary>
public sealed class PefabSerializeInfo(string prefabPath)
{
    /// <summary>The asset that carries them.</summary>
    public string prefabPath { get; } = prefabPath;

    /// <summary>The folder of that asset, with a "/" behind.</summary>
    public string prefabRoot { get; } = prefabPath[..(prefabPath.LastIndexOf('/') + 1)];
}
