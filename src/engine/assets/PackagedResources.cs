namespace Mirad.Engine;

/// <summary>The files that came with the game, by path without extension. Reading one twice gives the same object.</summary>
public static class PackagedResources
{
    /// <summary>Null, and a line in the log, when there is none of this type.</summary>
    public static T? Load<T>(string path) where T : EngineObject => (T?)Load(path, typeof(T));

    public static EngineObject? Load(string path, Type type) => Unbuilt.Report<EngineObject?>();

    public static AsyncOperation LoadAsync<T>(string path) where T : EngineObject => LoadAsync(path, typeof(T));

    public static AsyncOperation LoadAsync(string path, Type type)
    {
        Unbuilt.Report();
        return AsyncOperation.Finished(null);
    }

    /// <summary>Everything of the type in a folder and below it.</summary>
    public static T[] LoadAll<T>(string folder) where T : EngineObject => Unbuilt.Report<T[]>();

    /// <summary>Whether any file has this path without its extension.</summary>
    public static bool Has(string path) => Unbuilt.Report<bool>();
}
