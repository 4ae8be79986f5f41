namespace Mirad.Engine;

/// <summary>
/// Base of everything that can be destroyed: game objects, components and assets. A destroyed object equals null, so
/// compare with == and never with ?., ?? or "is null", which only check the reference.
/// </summary>
public abstract class EngineObject
{
    private static int s_lastId;
    private string _name = "";

    public virtual string Name { get => _name; set => _name = value; }

    /// <summary>That of the object that was created last.</summary>
    internal static int LastId => s_lastId;

    public int InstanceId { get; } = Interlocked.Increment(ref s_lastId);

    internal bool IsDestroyed { get; private set; }

    /// <summary>True if it is destroyed at the end of this frame.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>Destroys the object at the end of the frame, or after a delay in scaled seconds. Null is ignored.</summary>
    public static void Destroy(EngineObject? target, float delay = 0f)
    {
        if (target == null) return;
        RefuseTransform(target);
        target.IsEnding |= delay <= 0f;
        World.Current.DestroyLater(target, delay);
    }

    /// <summary>Destroys the object immediately. Only for loops over children from last to first; otherwise prefer <see cref="Destroy"/>.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target == null) return;
        RefuseTransform(target);
        target.DestroySelf();
    }

    private static void RefuseTransform(EngineObject target)
    {
        if (target is Transform)
            throw new InvalidOperationException($"The transform of \"{target.Name}\" can't be destroyed without its object.");
    }

    /// <summary>Keeps the object's whole tree when another scene is loaded.</summary>
    public static void KeepAcrossLoads(EngineObject? target)
    {
        if (ObjectOf(target) is { } owner) World.Current.Keep(owner.Transform.Root.GameObject);
    }

    /// <summary>
    /// Clones an asset, or the whole tree of a game object or component. The copy's name gets the suffix "(Clone)". References within
    /// the tree point into the copy.
    /// </summary>
    public static T Clone<T>(T source) where T : EngineObject => Clone(source, null, false);

    /// <param name="keepWorld">If true, the local transform is taken as one in world space.</param>
    public static T Clone<T>(T source, Transform? parent, bool keepWorld = false) where T : EngineObject =>
        ThrowIfDestroyed(source) is var real && ObjectOf(real) is { } owner ? Cloning.Tree(real, owner, parent, keepWorld, null) : (T)real.Copy();

    public static T Clone<T>(T source, Vector3 position, Quaternion rotation, Transform? parent = null) where T : EngineObject =>
        ThrowIfDestroyed(source) is var real && ObjectOf(real) is { } owner
            ? Cloning.Tree(real, owner, parent, false, (position, rotation))
            : (T)real.Copy();

    /// <summary>The first active one, or null.</summary>
    public static T? FindOfType<T>() where T : EngineObject => (T?)FindOfType(typeof(T));

    public static EngineObject? FindOfType(Type type) => World.Current.FindOfType(type);

    public static T[] FindAllOfType<T>() where T : EngineObject => World.Current.FindAllOfType<T>();

    private static T ThrowIfDestroyed<T>(T source) where T : EngineObject =>
        source != null ? source : throw new ArgumentNullException(nameof(source), "The object to clone is null or destroyed.");

    private static GameObject? ObjectOf(EngineObject? target) => target switch
    {
        GameObject item => item,
        Component part => part.GameObject,
        _ => null,
    };

    internal virtual void DestroySelf()
    {
        OnReleased();
        MarkDestroyed();
    }

    private protected void MarkDestroyed() => IsDestroyed = true;

    /// <summary>Frees unmanaged resources.</summary>
    protected virtual void OnReleased() { }

    /// <summary>Clones an asset.</summary>
    protected virtual EngineObject Copy() => throw new NotSupportedException($"A {GetType().Name} cannot be cloned.");

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        if (ReferenceEquals(a, b)) return true;
        return a is null ? b!.IsDestroyed : b is null && a.IsDestroyed;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>Compares references, so that a destroyed object can still be removed from a dictionary.</summary>
    public sealed override bool Equals(object? other) => ReferenceEquals(this, other);

    public sealed override int GetHashCode() => InstanceId;

    public override string ToString() => IsDestroyed ? "null" : $"{Name} ({GetType().Name})";
}
