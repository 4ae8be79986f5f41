namespace Mirad.Engine;

/// <summary>Makes one type of object from files with certain endings.</summary>
internal abstract class AssetReader(Type type, params string[] endings)
{
    public Type Type => type;

    public IReadOnlyList<string> Endings => endings;

    /// <summary>The long part of the work, on any thread.</summary>
    public virtual object? Prepare(AssetFile file) => null;

    /// <summary>The rest, on the main thread. Throws an <see cref="AssetException"/> when the file is wrong.</summary>
    public abstract EngineObject Make(AssetFile file, object? prepared);
}
