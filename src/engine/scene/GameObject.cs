using System.Reflection;

namespace Mirad.Engine;

public enum PrimitiveShape { Sphere = 0, Capsule = 1, Cylinder = 2, Cube = 3, Plane = 4, Quad = 5 }

/// <summary>An object in the scene: a node of the tree with components.</summary>
public sealed class GameObject : EngineObject
{
    internal readonly List<Component> Components = [];
    private int _layer;
    private bool _activeSelf = true;
    private bool _isBeingDestroyed;

    public GameObject() : this("GameObject") { }

    public GameObject(string name, params ReadOnlySpan<Type> components) : this(name, World.Current.ActiveScene, components) { }

    /// <param name="scene">Null for a template, which is never active.</param>
    internal GameObject(string name, Scene? scene, params ReadOnlySpan<Type> components)
    {
        Name = name;
        var transform = components.Contains(typeof(RectTransform)) ? new RectTransform() : new Transform();
        Transform = transform;
        transform.Attach(this);
        Components.Add(transform);
        Scene = scene;
        scene?.Roots.Add(this);
        ActiveInHierarchy = scene != null;
        foreach (var component in components)
            if (component != typeof(RectTransform) && component != typeof(Transform)) Add(component);
    }

    /// <summary>Creates an object with the mesh of a primitive.</summary>
    public static GameObject MakePrimitive(PrimitiveShape shape)
    {
        var item = new GameObject(shape.ToString());
        item.Add<MeshFilter>().SharedMesh = StockMeshes.Of(shape);
        item.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Carvane/NoLit/Diffuse")!);
        item.Add(shape switch
        {
            PrimitiveShape.Sphere => typeof(SphereCollider),
            PrimitiveShape.Capsule or PrimitiveShape.Cylinder => typeof(CapsuleCollider),
            PrimitiveShape.Cube => typeof(BoxCollider),
            _ => typeof(MeshCollider),
        });
        return item;
    }

    public Transform Transform { get; private set; }

    /// <summary>The scene of a root; its children belong to it too.</summary>
    internal Scene? Scene { get; set; }

    public string Tag { get; set; } = "Untagged";

    /// <summary>A number from 0 to 31, see <see cref="Layers"/>.</summary>
    public int Layer
    {
        get => _layer;
        set
        {
            if ((uint)value > 31)
                throw new ArgumentOutOfRangeException(nameof(value), value, $"\"{Name}\" cannot go to a layer outside of 0 to 31.");
            if (_layer == value) return;
            _layer = value;
            foreach (var component in Components) component.LayerChanged();
        }
    }

    /// <summary>The object's own flag; it is only active if all objects above are too.</summary>
    public bool ActiveSelf => _activeSelf;

    public bool ActiveInHierarchy { get; private set; }

    public void SetActive(bool active)
    {
        if (_activeSelf == active || IsDestroyed) return;
        _activeSelf = active;
        Transform.Parent?.OnChildrenChanged();
        RefreshActive();
    }

    public T Add<T>() where T : Component, new() => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        if (IsDestroyed) throw new InvalidOperationException($"A {type.Name} cannot be added to a destroyed object.");
        if (typeof(Transform).IsAssignableFrom(type))
            return type.IsInstanceOfType(Transform) ? Transform : ConvertToRectTransform();
        foreach (var needed in ComponentTypes.Needs(type))
            if (Get(needed) == null) Add(needed);
        return AddAlone(type);
    }

    /// <summary>Adds the component without those that it needs.</summary>
    internal Component AddAlone(Type type)
    {
        var component = ComponentTypes.Make(type);
        component.Attach(this);
        Components.Add(component);
        component.Refresh();
        return component;
    }

    private RectTransform ConvertToRectTransform()
    {
        var old = Transform;
        var transform = new RectTransform();
        transform.Attach(this);
        Transform = transform;
        Components[0] = transform;
        var moved = old.LocalPosition != Vector3.Zero;
        transform.Replace(old);
        // An object that hasn't been moved yet is placed at its anchor, whatever the parent's pivot.
        if (!moved) transform.AnchoredPosition = Vector2.Zero;
        old.FinishDestroy();
        return transform;
    }

    internal void Remove(Component component)
    {
        if (component.IsDestroyed || !Components.Contains(component)) return;
        if (component is Behaviour behaviour)
        {
            behaviour.Enabled = false;
            behaviour.RunDestroyed();
        }
        Components.Remove(component);
        component.FinishDestroy();
    }

    /// <summary>The first component of this type or interface, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in Components)
            if (component is T found) return found;
        return null;
    }

    public bool TryGet<T>(out T component) where T : class
    {
        var found = Get<T>();
        component = found!;
        return found is not null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in Components)
            if (type.IsInstanceOfType(component)) return component;
        return null;
    }

    /// <summary>By the simple name of the component's class or a base class.</summary>
    public Component? Get(string typeName)
    {
        foreach (var component in Components)
            for (var type = component.GetType(); type != typeof(EngineObject) && type != null; type = type.BaseType)
                if (type.Name == typeName) return component;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public T[] GetAll<T>() where T : class => [.. Components.OfType<T>()];

    /// <summary>Searches the object itself first, then its children, depth first.</summary>
    public T? GetInChildren<T>(bool inactiveToo = false) where T : class
    {
        if (!ActiveInHierarchy && !inactiveToo) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in Transform)
            if (child.GameObject.GetInChildren<T>(inactiveToo) is { } found) return found;
        return null;
    }

    public T[] GetAllInChildren<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, inactiveToo);
        return [.. found];
    }

    /// <summary>Adds the results to the caller's list, for code that runs often.</summary>
    public void GetAllInChildren<T>(List<T> found, bool inactiveToo = false) where T : class
    {
        if (!ActiveInHierarchy && !inactiveToo) return;
        foreach (var component in Components)
            if (component is T match) found.Add(match);
        foreach (var child in Transform) child.GameObject.GetAllInChildren(found, inactiveToo);
    }

    /// <summary>Searches the object itself first, then upwards.</summary>
    public T? GetInParent<T>(bool inactiveToo = false) where T : class
    {
        for (var transform = Transform; transform is not null; transform = transform.Parent)
            if ((inactiveToo || transform.GameObject.ActiveInHierarchy) && transform.GameObject.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Calls the method of this name on all components that have it, with the argument if it has a parameter.</summary>
    public void SendMessage(string method, object? argument = null)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var component in Components.ToArray())
        {
            var target = component.GetType().GetMethods(any).FirstOrDefault(m => m.Name == method && m.GetParameters().Length <= 1);
            if (target == null) continue;
            try
            {
                target.Invoke(component, target.GetParameters().Length == 0 ? null : [argument]);
            }
            catch (Exception e)
            {
                Log.Exception(e is TargetInvocationException { InnerException: { } inner } ? inner : e, component);
            }
        }
    }

    /// <summary>An active object by name or by a path such as "Root/Panels/Shop", or null.</summary>
    public static GameObject? Find(string path) => World.Current.Find(path);

    /// <summary>An active object with this tag, or null.</summary>
    public static GameObject? FindWithTag(string tag) => World.Current.FindWithTag(tag);

    /// <summary>Adds a tree that was built outside to the scene's roots and runs its hooks.</summary>
    internal void EnterScene(Scene scene)
    {
        Scene = scene;
        scene.Roots.Add(this);
        RefreshActive();
    }

    /// <summary>Updates the active state of the tree after a change of the flag or the parent, then runs the hooks.</summary>
    internal void RefreshActive()
    {
        var parent = Transform.Parent;
        var active = _activeSelf && (parent is not null ? parent.GameObject.ActiveInHierarchy : Scene != null);
        if (active == ActiveInHierarchy) return;
        var changed = World.Current.ScratchComponents;
        var start = changed.Count;
        SetActiveInHierarchy(active, changed);
        RunRefresh(changed, start);
    }

    // Hooks may change the tree, so they run over a copy. All calls share one list as a stack: a hook that activates other
    // objects uses the part above this one.
    private static void RunRefresh(List<Component> components, int start)
    {
        var end = components.Count;
        for (var i = start; i < end; i++) components[i].Refresh();
        components.RemoveRange(start, components.Count - start);
    }

    private void SetActiveInHierarchy(bool active, List<Component> changed)
    {
        ActiveInHierarchy = active;
        changed.AddRange(Components);
        foreach (var child in Transform)
            if (child.GameObject._activeSelf) child.GameObject.SetActiveInHierarchy(active, changed);
    }

    private void AddTreeComponents(List<Component> components)
    {
        components.AddRange(Components);
        foreach (var child in Transform) child.GameObject.AddTreeComponents(components);
    }

    internal override void DestroySelf()
    {
        if (IsDestroyed || _isBeingDestroyed) return;
        _isBeingDestroyed = true;
        SetActive(false);
        var components = new List<Component>();
        AddTreeComponents(components);
        foreach (var component in components)
            if (!component.IsDestroyed && component is Behaviour behaviour) behaviour.RunDestroyed();
        Transform.Detach();
        Scene?.Roots.Remove(this);
        Scene = null;
        FinishDestroyTree();
    }

    internal void FinishDestroyTree()
    {
        foreach (var child in Transform) child.GameObject.FinishDestroyTree();
        foreach (var component in Components) component.FinishDestroy();
        MarkDestroyed();
    }
}
