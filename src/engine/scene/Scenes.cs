namespace Mirad.Engine;

/// <summary>Loads scenes by name. A load takes effect at the start of the next frame.</summary>
public static class Scenes
{
    static readonly List<(string Name, bool Additive, AsyncOperation Operation)> s_loads = [];

    public static string ActiveName => World.Current.ActiveScene.Name;

    public static void Load(string name, bool additive = false) => LoadAsync(name, additive);

    public static AsyncOperation LoadAsync(string name, bool additive = false)
    {
        var operation = new AsyncOperation();
        s_loads.Add((name, additive, operation));
        return operation;
    }

    public static bool IsLoaded(string name) => World.Current.Scenes.Exists(scene => scene.Name == name);

    /// <summary>Empty when the scene is not loaded.</summary>
    public static GameObject[] Roots(string name) => World.Current.Scenes.Find(scene => scene.Name == name)?.Roots.ToArray() ?? [];

    /// <summary>Gives back memory that nothing uses any more. Loaded assets stay while something refers to them.</summary>
    public static AsyncOperation ReleaseUnused()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        return AsyncOperation.Finished(null);
    }

    internal static void RunLoads()
    {
        if (s_loads.Count > 0)
            Unbuilt.Report();
    }
}
