using System.Reflection;

namespace Mirad.Engine;

/// <summary>A thing in the scene: a place in the tree with components that make it what it is.</summary>
public sealed class GameObject : EngineObject
{
    internal readonly List<Component> Parts = [];
    private int _layer;
    private bool _activeSelf = true;
    private bool _isEnding;

    public GameObject() : this("GameObject") { }

    public GameObject(string name, params ReadOnlySpan<Type> parts) : this(name, World.Current.ActiveScene, parts) { }

    /// <param name="scene">Null for a template, which is never active.</param>
    internal GameObject(string name, Scene? scene, params ReadOnlySpan<Type> parts)
    {
        Name = name;
        var place = parts.Contains(typeof(RectTransform)) ? new RectTransform() : new Transform();
        Transform = place;
        place.Attach(this);
        Parts.Add(place);
        Scene = scene;
        scene?.Roots.Add(this);
        ActiveInHierarchy = scene != null;
        foreach (var part in parts)
            if (part != typeof(RectTransform) && part != typeof(Transform)) Add(part);
    }

    /// <summary>A thing that shows and has one of the plain shapes.</summary>
    public static GameObject MakePrimitive(PrimitiveShape shape)
    {
        var thing = new GameObject(shape.ToString());
        thing.Add<MeshFilter>().SharedMesh = StockMeshes.Of(shape);
        thing.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Carvane/NoLit/Diffuse")!);
        thing.Add(shape switch
        {
            PrimitiveShape.Sphere => typeof(SphereCollider),
            PrimitiveShape.Capsule or PrimitiveShape.Cylinder => typeof(CapsuleCollider),
            PrimitiveShape.Cube => typeof(BoxCollider),
            _ => typeof(MeshCollider),
        });
        return thing;
    }

    public Transform Transform { get; private set; }

    /// <summary>The scene of a root; the things below it belong to the same one.</summary>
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
            foreach (var part in Parts) part.LayerChanged();
        }
    }

    /// <summary>The object's own switch; it is active only if all above it are too.</summary>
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
            return type.IsInstanceOfType(Transform) ? Transform : BecomeRectangle();
        foreach (var needed in ComponentTypes.Needs(type))
            if (Get(needed) == null) Add(needed);
        return AddAlone(type);
    }

    /// <summary>Adds the component alone, without those that it needs.</summary>
    internal Component AddAlone(Type type)
    {
        var part = ComponentTypes.Make(type);
        part.Attach(this);
        Parts.Add(part);
        part.Refresh();
        return part;
    }

    private RectTransform BecomeRectangle()
    {
        var old = Transform;
        var place = new RectTransform();
        place.Attach(this);
        Transform = place;
        Parts[0] = place;
        var moved = old.LocalPosition != Vector3.Zero;
        place.TakePlaceOf(old);
        // What wasn't moved yet stands at its anchor, wherever the pivot of the rectangle around it is.
        if (!moved) place.AnchoredPosition = Vector2.Zero;
        old.Retire();
        return place;
    }

    internal void Remove(Component part)
    {
        if (part.IsDestroyed || !Parts.Contains(part)) return;
        if (part is Behaviour behaviour)
        {
            behaviour.Enabled = false;
            behaviour.RunDestroyed();
        }
        Parts.Remove(part);
        part.Retire();
    }

    /// <summary>The first component of the type or interface, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var part in Parts)
            if (part is T found) return found;
        return null;
    }

    public bool TryGet<T>(out T part) where T : class
    {
        var found = Get<T>();
        part = found!;
        return found is not null;
    }

    public Component? Get(Type type)
    {
        foreach (var part in Parts)
            if (type.IsInstanceOfType(part)) return part;
        return null;
    }

    /// <summary>By the simple name of the component's class or of one that it derives from.</summary>
    public Component? Get(string typeName)
    {
        foreach (var part in Parts)
            for (var type = part.GetType(); type != typeof(EngineObject) && type != null; type = type.BaseType)
                if (type.Name == typeName) return part;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    public T[] GetAll<T>() where T : class => [.. Parts.OfType<T>()];

    /// <summary>Looks at the object itself first, then depth first.</summary>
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

    /// <summary>Adds to a list that the caller keeps, for code that runs often.</summary>
    public void GetAllInChildren<T>(List<T> found, bool inactiveToo = false) where T : class
    {
        if (!ActiveInHierarchy && !inactiveToo) return;
        foreach (var part in Parts)
            if (part is T match) found.Add(match);
        foreach (var child in Transform) child.GameObject.GetAllInChildren(found, inactiveToo);
    }

    /// <summary>Looks at the object itself first, then upwards.</summary>
    public T? GetInParent<T>(bool inactiveToo = false) where T : class
    {
        for (Transform? place = Transform; place is not null; place = place.Parent)
            if ((inactiveToo || place.GameObject.ActiveInHierarchy) && place.GameObject.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Calls the method of this name on each component that has one, with the argument if it takes one.</summary>
    public void SendMessage(string method, object? argument = null)
    {
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var part in Parts.ToArray())
        {
            var target = part.GetType().GetMethods(any).FirstOrDefault(m => m.Name == method && m.GetParameters().Length <= 1);
            if (target == null) continue;
            try
            {
                target.Invoke(part, target.GetParameters().Length == 0 ? null : [argument]);
            }
            catch (Exception e)
            {
                Log.Exception(e is TargetInvocationException { InnerException: { } inner } ? inner : e, part);
            }
        }
    }

    /// <summary>An active object by its name, or by a path such as "Root/Panels/Shop". Null when there is none.</summary>
    public static GameObject? Find(string path) => World.Current.Find(path);

    /// <summary>An active object with this tag, or null.</summary>
    public static GameObject? FindWithTag(string tag) => World.Current.FindWithTag(tag);

    /// <summary>A tree that was put together outside becomes a root of the scene; its hooks run now.</summary>
    internal void EnterScene(Scene scene)
    {
        Scene = scene;
        scene.Roots.Add(this);
        RefreshActive();
    }

    /// <summary>Brings the active state of the tree up to date after a switch or a parent has changed, then runs the hooks.</summary>
    internal void RefreshActive()
    {
        var parent = Transform.Parent;
        var active = _activeSelf && (parent is not null ? parent.GameObject.ActiveInHierarchy : Scene != null);
        if (active == ActiveInHierarchy) return;
        var changed = World.Current.ScratchParts;
        var start = changed.Count;
        SetActiveInHierarchy(active, changed);
        RunRefresh(changed, start);
    }

    // Hooks may change the tree, so they run over a list. It is one shared stack: a hook that activates something else
    // works on the part above this one.
    private static void RunRefresh(List<Component> parts, int start)
    {
        var end = parts.Count;
        for (var i = start; i < end; i++) parts[i].Refresh();
        parts.RemoveRange(start, parts.Count - start);
    }

    private void SetActiveInHierarchy(bool active, List<Component> changed)
    {
        ActiveInHierarchy = active;
        changed.AddRange(Parts);
        foreach (var child in Transform)
            if (child.GameObject._activeSelf) child.GameObject.SetActiveInHierarchy(active, changed);
    }

    private void AddTreeParts(List<Component> parts)
    {
        parts.AddRange(Parts);
        foreach (var child in Transform) child.GameObject.AddTreeParts(parts);
    }

    internal override void DestroySelf()
    {
        if (IsDestroyed || _isEnding) return;
        _isEnding = true;
        SetActive(false);
        var parts = new List<Component>();
        AddTreeParts(parts);
        foreach (var part in parts)
            if (!part.IsDestroyed && part is Behaviour behaviour) behaviour.RunDestroyed();
        Transform.LeaveTree();
        Scene?.Roots.Remove(this);
        Scene = null;
        RetireTree();
    }

    internal void RetireTree()
    {
        foreach (var child in Transform) child.GameObject.RetireTree();
        foreach (var part in Parts) part.Retire();
        MarkDestroyed();
    }
}
