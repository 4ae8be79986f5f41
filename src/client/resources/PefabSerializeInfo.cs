namespace Mirad;

/// <summary>The location of a model's shared animations.</summary>
public sealed class PefabSerializeInfo(string prefabPath)
{
    /// <summary>The asset that contains them.</summary>
    public string prefabPath { get; } = prefabPath;

    /// <summary>The folder of that asset, with a trailing "/".</summary>
    public string prefabRoot { get; } = prefabPath[..(prefabPath.LastIndexOf('/') + 1)];
}
