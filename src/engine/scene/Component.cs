namespace Mirad.Engine;

/// <summary>
/// A part of a <see cref="GameObject"/>. Its public fields and its public properties that can be read and written are its
/// data: templates set them and clones copy them, unless they carry <see cref="NotDataAttribute"/>.
/// </summary>
public abstract class Component : EngineObject
{
    private GameObject? _gameObject;

    public GameObject GameObject => _gameObject ?? throw new InvalidOperationException(
        $"A {GetType().Name} comes into being by GameObject.Add, not by its constructor.");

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

    internal override void DestroySelf()
    {
        if (this is Transform)
            throw new InvalidOperationException($"The place of \"{Name}\" goes only together with the object itself.");
        GameObject.Remove(this);
    }

    /// <summary>Ends the part's life after its hooks have run.</summary>
    internal void Retire()
    {
        World.Current.HasDead = true;
        OnReleased();
        Callbacks.Release(this);
        MarkDestroyed();
    }

    /// <summary>Runs the hooks that the present state asks for. Doing it twice changes nothing.</summary>
    internal virtual void Refresh() { }

    /// <summary>The object has gone to another layer.</summary>
    internal virtual void LayerChanged() { }

    /// <summary>Takes over the data of the same part in the tree that is being cloned.</summary>
    internal virtual void CopyData(Component source, Cloning cloning) => cloning.CopyMembers(source, this);
}
