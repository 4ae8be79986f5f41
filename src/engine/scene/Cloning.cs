/*
 * Copies a tree of game objects in two passes over one shared map from source to copy. Build first
 * creates the objects and components outside any scene, then CopyData fills in their values, so
 * that a reference to something later in the tree already finds its copy. Only then is the copy
 * placed and given its parent or scene.
 */
namespace Mirad.Engine;

/// <summary>The state of one clone operation: maps each source object to its copy.</summary>
internal sealed class Cloning
{
    private readonly Dictionary<EngineObject, EngineObject> _copies = [];

    public static T Tree<T>(T wanted, GameObject source, Transform? parent, bool keepWorld, (Vector3 Position, Quaternion Rotation)? world)
        where T : EngineObject
    {
        var cloning = new Cloning();
        var copy = cloning.Build(source, null);
        cloning.CopyData(source);
        copy.Name = source.Name + "(Clone)";
        var at = copy.Transform;
        if (keepWorld) (at.Position, at.Rotation) = (source.Transform.Position, source.Transform.Rotation);
        if (world is { } placed) (at.Position, at.Rotation) = placed;
        // A destroyed parent equals null here, so the copy then becomes a root of the active
        // scene. EnterScene comes last because it activates the tree and runs hooks, which need
        // the final data and position.
        if (parent != null)
            at.SetParent(parent, keepWorld || world != null);
        else
            copy.EnterScene(World.Current.ActiveScene);
        return (T)cloning._copies[wanted];
    }

    /// <summary>A copy that belongs to no scene.</summary>
    public static GameObject Template(GameObject source)
    {
        var cloning = new Cloning();
        var copy = cloning.Build(source, null);
        cloning.CopyData(source);
        return copy;
    }

    private GameObject Build(GameObject source, Transform? parent)
    {
        var copy = new GameObject(source.Name, (Scene?)null, source.Transform.GetType())
        {
            Layer = source.Layer,
            Tag = source.Tag,
        };
        copy.SetActive(source.ActiveSelf);
        if (parent is not null) copy.Transform.AttachTo(parent);
        _copies[source] = copy;
        _copies[source.Transform] = copy.Transform;
        // Starts at 1 because the constructor has already made the transform, which is component
        // 0.
        for (var i = 1; i < source.Components.Count; i++)
        {
            var part = source.Components[i];
            // Add would also create needed components, which the source's list brings itself, and
            // so double them.
            _copies[part] = copy.AddAlone(part.GetType());
        }
        foreach (var child in source.Transform) Build(child.GameObject, copy.Transform);
        return copy;
    }

    private void CopyData(GameObject source)
    {
        foreach (var part in source.Components) ((Component)_copies[part]).CopyData(part, this);
        foreach (var child in source.Transform) CopyData(child.GameObject);
    }

    public void CopyMembers(Component source, Component target) => ComponentData.Of(source.GetType()).Copy(source, target, this);

    /// <summary>Maps a value into the copy: references into the source tree are redirected, all others are kept.</summary>
    public T Moved<T>(T value) => value is EngineObject old && _copies.TryGetValue(old, out var copy) ? (T)(object)copy : value;

    /// <summary>
    /// Makes a new array, so the clone doesn't share the source's. Only one level deep: inner
    /// arrays stay shared.
    /// </summary>
    public T[]? MovedArray<T>(T[]? values) => values == null ? null : Array.ConvertAll(values, Moved);

    public List<T>? MovedList<T>(List<T>? values) => values?.ConvertAll(Moved);
}
