namespace Mirad.Engine;

/// <summary>One copy of a tree in the making: knows which new object stands for which old one.</summary>
internal sealed class Cloning
{
    private readonly Dictionary<EngineObject, EngineObject> _copies = [];

    public static T Tree<T>(T wanted, GameObject source, Transform? parent, bool keepWorld, (Vector3 Position, Quaternion Rotation)? place)
        where T : EngineObject
    {
        var cloning = new Cloning();
        var copy = cloning.Build(source, null);
        cloning.CopyData(source);
        copy.Name = source.Name + "(Clone)";
        var at = copy.Transform;
        if (keepWorld) (at.Position, at.Rotation) = (source.Transform.Position, source.Transform.Rotation);
        if (place is { } world) (at.Position, at.Rotation) = world;
        if (parent != null)
            at.SetParent(parent, keepWorld || place != null);
        else
            copy.EnterScene(World.Current.ActiveScene);
        return (T)cloning._copies[wanted];
    }

    /// <summary>A copy that stands in no scene yet.</summary>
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
        if (parent is not null) copy.Transform.HangInto(parent);
        _copies[source] = copy;
        _copies[source.Transform] = copy.Transform;
        for (var i = 1; i < source.Components.Count; i++)
        {
            var part = source.Components[i];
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

    /// <summary>What takes the place of a value in the copy: objects of the tree become their copies, all else stays.</summary>
    public T Moved<T>(T value) => value is EngineObject old && _copies.TryGetValue(old, out var copy) ? (T)(object)copy : value;

    public T[]? MovedArray<T>(T[]? values) => values == null ? null : Array.ConvertAll(values, Moved);

    public List<T>? MovedList<T>(List<T>? values) => values?.ConvertAll(Moved);
}
