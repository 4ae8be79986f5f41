namespace Mirad.Engine;

/// <summary>All scenes, and the lists that each frame iterates.</summary>
internal sealed class World
{
    /// <summary>Replaced by each new <see cref="Game"/>.</summary>
    public static World Current { get; set; } = new();

    public readonly HookList FixedSteps = new(Behaviour.Call.FixedStep);
    public readonly HookList Frames = new(Behaviour.Call.Frame);
    public readonly HookList LateFrames = new(Behaviour.Call.LateFrame);

    /// <summary>What appears in a frame is already drawn in it, so its first pose can't wait for the next one.</summary>
    public readonly HookList Animated = new(static b => ((IAnimated)b).Animate(), fromCreation: true);

    public readonly List<Component> ScratchComponents = [];
    public readonly TaskScheduler Tasks = new();
    public readonly Stage Stage = new();
    public readonly Canvases Canvases = new();
    public readonly ColliderSet Colliders = new();
    public readonly TriggerTracker Triggers = new();

    private readonly List<Behaviour> _behaviours = [];
    private readonly List<Behaviour> _awaitFirstFrame = [];
    private readonly List<(EngineObject Target, float Due)> _destroys = [];
    private readonly Queue<ClipPlayer> _awaitFirstPose = [];

    public List<Scene> Scenes { get; } = [new("")];

    /// <summary>Objects that survive scene loads.</summary>
    public Scene KeptScene { get; } = new("kept");

    public Scene ActiveScene { get; set; }

    public World()
    {
        ActiveScene = Scenes[0];
    }

    public void Register(Behaviour behaviour)
    {
        _behaviours.Add(behaviour);
        var hooks = behaviour.Overrides;
        if ((hooks & Hook.FixedStep) != 0) FixedSteps.Add(behaviour);
        if ((hooks & Hook.Frame) != 0) Frames.Add(behaviour);
        if ((hooks & Hook.LateFrame) != 0) LateFrames.Add(behaviour);
        if (behaviour is IAnimated) Animated.Add(behaviour);
    }

    public void AwaitFirstFrame(Behaviour behaviour) => _awaitFirstFrame.Add(behaviour);

    public void RunFirstFrames()
    {
        // Behaviours created by an OnFirstFrame hook are appended, and get theirs before their first frame too.
        for (var i = 0; i < _awaitFirstFrame.Count; i++)
        {
            var behaviour = _awaitFirstFrame[i];
            if (behaviour.IsStarted || !behaviour.IsOn) continue;
            behaviour.IsStarted = true;
            behaviour.Run(Behaviour.Call.FirstFrame);
        }
        _awaitFirstFrame.Clear();
    }

    public void AwaitFirstPose(ClipPlayer player) => _awaitFirstPose.Enqueue(player);

    /// <summary>Poses what has started a clip since the animations ran, such as a panel that a message has opened.</summary>
    public void RunFirstPoses()
    {
        // A pose may switch on further players.
        while (_awaitFirstPose.TryDequeue(out var player)) player.Run(static b => ((ClipPlayer)b).PoseFresh());
    }

    public void RunPause(bool paused)
    {
        foreach (var behaviour in _behaviours.ToArray())
            if (behaviour.IsOn && (behaviour.Overrides & Hook.Pause) != 0)
                behaviour.Run(paused ? Behaviour.Call.Paused : Behaviour.Call.Resumed);
    }

    public void RunQuit()
    {
        foreach (var behaviour in _behaviours.ToArray())
            if (behaviour.IsOn && (behaviour.Overrides & Hook.Quit) != 0) behaviour.Run(Behaviour.Call.Quit);
    }

    /// <summary>Marks all objects as destroyed without calling their hooks, so that references to them can't leak into the next
    /// world.</summary>
    public void MarkAllDestroyed()
    {
        foreach (var root in AllRoots()) root.FinishDestroyTree();
    }

    public void DestroyLater(EngineObject target, float delay) => _destroys.Add((target, delay > 0f ? Clock.Time + delay : 0f));

    /// <summary>Set when a behaviour was destroyed; the hook lists then remove it at the end of the frame.</summary>
    public bool HasDestroyed { get; set; }

    public void RunDestroys()
    {
        // OnDestroyed may destroy further objects, which then happens in the same frame.
        for (var i = 0; i < _destroys.Count; i++)
        {
            var (target, due) = _destroys[i];
            if (due > Clock.Time) continue;
            _destroys[i] = (target, float.NegativeInfinity);
            try
            {
                EngineObject.DestroyNow(target);
            }
            catch (Exception e)
            {
                Log.Exception(e, target);
            }
        }
        _destroys.RemoveAll(static d => float.IsNegativeInfinity(d.Due));
        if (HasDestroyed) RemoveDestroyed();
    }

    private void RemoveDestroyed()
    {
        HasDestroyed = false;
        _behaviours.RemoveAll(static b => b.IsDestroyed);
        FixedSteps.RemoveDestroyed();
        Frames.RemoveDestroyed();
        LateFrames.RemoveDestroyed();
        Animated.RemoveDestroyed();
    }

    public void Keep(GameObject root)
    {
        if (root.Scene is not { } scene || scene == KeptScene) return;
        scene.Roots.Remove(root);
        KeptScene.Roots.Add(root);
        root.Scene = KeptScene;
    }

    /// <summary>The roots of all scenes. Don't change the tree while iterating.</summary>
    public IEnumerable<GameObject> AllRoots()
    {
        foreach (var root in KeptScene.Roots) yield return root;
        foreach (var scene in Scenes)
            foreach (var root in scene.Roots) yield return root;
    }

    public GameObject? Find(string path) => FirstActive(path.AsSpan().Trim('/').ToString(), static (at, path) =>
    {
        var end = path.IndexOf('/');
        var (name, rest) = end < 0 ? (path.Length, path.Length) : (end, end + 1);
        if (!path.AsSpan(0, name).SequenceEqual(at.Name)) return null;
        return at.Transform.Find(path.AsSpan(rest)) is { GameObject: { ActiveInHierarchy: true } found } ? found : null;
    });

    public GameObject? FindWithTag(string tag) => FirstActive(tag, static (at, tag) => at.Tag == tag ? at : null);

    public EngineObject? FindOfType(Type type) =>
        FirstActive(type, static (at, type) => type == typeof(GameObject) ? at : (EngineObject?)at.Get(type));

    /// <summary>Calls the function for active objects, parents before children, until it returns a result.</summary>
    private TFound? FirstActive<T, TFound>(T wanted, Func<GameObject, T, TFound?> select) where TFound : class
    {
        foreach (var root in AllRoots())
            if (In(root, wanted, select) is { } found) return found;
        return null;

        static TFound? In(GameObject at, T wanted, Func<GameObject, T, TFound?> select)
        {
            if (!at.ActiveInHierarchy) return null;
            if (select(at, wanted) is { } own) return own;
            foreach (var child in at.Transform)
                if (In(child.GameObject, wanted, select) is { } below) return below;
            return null;
        }
    }

    public T[] FindAllOfType<T>() where T : EngineObject
    {
        var found = new List<T>();
        foreach (var root in AllRoots())
            if (typeof(T) == typeof(GameObject))
                AddObjects(root, (List<GameObject>)(object)found);
            else
                root.GetAllInChildren(found);
        return [.. found];

        static void AddObjects(GameObject at, List<GameObject> found)
        {
            if (!at.ActiveInHierarchy) return;
            found.Add(at);
            foreach (var child in at.Transform) AddObjects(child.GameObject, found);
        }
    }
}
