namespace Mirad.Engine;

/// <summary>A file with many assets, addressed by their names.</summary>
public sealed class Bundle : EngineObject
{
    Bundle() { }

    public IReadOnlyList<string> AssetNames => Unbuilt.Report<string[]>();

    /// <summary>Null, and a line in the log, when the file is missing or broken.</summary>
    public static Bundle? Open(string path) => Unbuilt.Report<Bundle?>();

    public static Bundle? OpenBytes(byte[] bytes, string name = "") => Unbuilt.Report<Bundle?>();

    /// <summary>The result is the bundle.</summary>
    public static AsyncOperation OpenAsync(string path)
    {
        Unbuilt.Report();
        return AsyncOperation.Finished(null);
    }

    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    public EngineObject? Load(string name, Type type) => Unbuilt.Report<EngineObject?>();

    public AsyncOperation LoadAsync<T>(string name) where T : EngineObject => LoadAsync(name, typeof(T));

    public AsyncOperation LoadAsync(string name, Type type)
    {
        Unbuilt.Report();
        return AsyncOperation.Finished(null);
    }

    public EngineObject[] LoadAll() => LoadAll<EngineObject>();

    public T[] LoadAll<T>() where T : EngineObject => Unbuilt.Report<T[]>();

    /// <param name="withObjects">Also destroys what was loaded from it, in use or not.</param>
    public void Close(bool withObjects) => Unbuilt.Report();
}
