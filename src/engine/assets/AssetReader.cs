namespace Mirad.Engine;

/// <summary>Loads one type of object from files with certain extensions.</summary>
internal abstract class AssetReader(Type type, params string[] extensions)
{
    public Type Type => type;

    public IReadOnlyList<string> Extensions => extensions;

    /// <summary>The expensive part of loading, on any thread.</summary>
    public virtual object? Prepare(AssetFile file) => null;

    /// <summary>The remaining part, on the main thread. Throws an <see cref="AssetException"/> if the file is invalid.</summary>
    public abstract EngineObject Make(AssetFile file, object? prepared);
}
