namespace Mirad.Engine;

/// <summary>
/// Part of a <see cref="GameObject"/>. Its public fields and read-write properties are its data: templates set them and
/// clones copy them, unless they have <see cref="NotDataAttribute"/>.
/// </summary>
public abstract class Component : EngineObject
{
    private GameObject? _gameObject;

    public GameObject GameObject => _gameObject ?? throw new InvalidOperationException(
        $"Create a {GetType().Name} with GameObject.Add, not with its constructor.");

    public Transform Transform => GameObject.Transform;

    [NotData]
    public override string Name { get => GameObject.Name; set => GameObject.Name = value; }

    [NotData]
    public string Tag { get => GameObject.Tag; set => GameObject.Tag = value; }

    public T? Get<T>() where T : class => GameObject.Get<T>();
    public Component? Get(Type type) => GameObject.Get(type);
    public Component? Get(string typeName) => GameObject.Get(typeName);
    public bool TryGet<T>(out T part) where T : class => GameObject.TryGet(out part);
    public T GetOrAdd<T>() where T : Component, new() => GameObject.GetOrAdd<T>();
    public T[] GetAll<T>() where T : class => GameObject.GetAll<T>();
    public T? GetInChildren<T>(bool inactiveToo = false) where T : class => GameObject.GetInChildren<T>(inactiveToo);
    public T[] GetAllInChildren<T>(bool inactiveToo = false) where T : class => GameObject.GetAllInChildren<T>(inactiveToo);
    public T? GetInParent<T>(bool inactiveToo = false) where T : class => GameObject.GetInParent<T>(inactiveToo);
    public void SendMessage(string method, object? argument = null) => GameObject.SendMessage(method, argument);

    internal void Attach(GameObject owner) => _gameObject = owner;

    internal override void DestroySelf() => GameObject.Remove(this);

    /// <summary>Marks it as destroyed after its hooks have run.</summary>
    internal void FinishDestroy()
    {
        World.Current.HasDestroyed = true;
        OnReleased();
        Callbacks.Release(this);
        MarkDestroyed();
    }

    /// <summary>Calls the hooks that are due after a change of state. Calling it twice changes nothing.</summary>
    internal virtual void Refresh() { }

    /// <summary>Called after the object's layer has changed.</summary>
    internal virtual void LayerChanged() { }

    /// <summary>Copies the data of the corresponding component in the cloned tree.</summary>
    internal virtual void CopyData(Component source, Cloning cloning) => cloning.CopyMembers(source, this);
}
