namespace Mirad.Engine;

/// <summary>Loads scenes by name or path; the last part of the path is the scene's name. Scenes are loaded at the start of the next frame.</summary>
public static class Scenes
{
    private static readonly List<(string Name, bool Additive, AsyncOperation Operation)> s_loads = [];

    public static string ActiveName => World.Current.ActiveScene.Name;

    public static void Load(string name, bool additive = false) => LoadAsync(name, additive);

    public static AsyncOperation LoadAsync(string name, bool additive = false)
    {
        var operation = new AsyncOperation();
        s_loads.Add((name, additive, operation));
        return operation;
    }

    public static bool Exists(string name) => (Find(name) ?? Find(Path.GetFileName(name))) is not null;

    public static bool IsLoaded(string name) => FindLoaded(name) != null;

    /// <summary>Empty if the scene isn't loaded.</summary>
    public static GameObject[] Roots(string name) => FindLoaded(name)?.Roots.ToArray() ?? [];

    private static Scene? FindLoaded(string name) => World.Current.Scenes.Find(scene => scene.Name == Path.GetFileName(name));

    /// <summary>Collects garbage. Loaded assets stay as long as something refers to them.</summary>
    public static AsyncOperation ReleaseUnused()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        return AsyncOperation.Finished(null);
    }

    internal static void RunLoads()
    {
        // A scene's hooks may request another load, which then waits for the next frame.
        var count = s_loads.Count;
        for (var i = 0; i < count; i++)
        {
            var (name, additive, operation) = s_loads[i];
            // The same scene can be loaded several times, so the path of a missing copy falls back to the scene itself.
            if ((Find(name) ?? Find(Path.GetFileName(name))) is { } template)
            {
                Enter(template, name, additive);
                operation.Finish(null);
            }
            else
            {
                Log.Error($"There is no scene \"{name}\", neither in an open bundle nor as Scenes/{name}.scene.xml.");
                operation.Finish(null, $"There is no scene \"{name}\".");
            }
        }
        s_loads.RemoveRange(0, count);
    }

    private static SceneTemplate? Find(string name)
    {
        foreach (var bundle in Bundle.AllOpen)
            if (bundle.Load(name, typeof(SceneTemplate)) is SceneTemplate found) return found;
        return PackagedResources.Load<SceneTemplate>($"Scenes/{name}");
    }

    private static void Enter(SceneTemplate template, string name, bool additive)
    {
        var world = World.Current;
        var scene = new Scene(Path.GetFileName(name));
        var active = world.ActiveScene;
        var old = additive ? [] : world.Scenes.ToArray();
        world.Scenes.Add(scene);
        world.ActiveScene = scene;
        foreach (var previous in old)
        {
            foreach (var root in previous.Roots.ToArray()) EngineObject.DestroyNow(root);
            world.Scenes.Remove(previous);
        }
        foreach (var root in template.Roots) Cloning.Template(root).EnterScene(scene);
        if (additive) world.ActiveScene = active;
        Clock.StartLevel();
    }

    /// <summary>For a new game: drops pending loads.</summary>
    internal static void Reset() => s_loads.Clear();
}
