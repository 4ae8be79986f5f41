using Common;

namespace Mirad;

// Finding widgets. Paths are names of direct children, separated by slashes.
public partial class UIScene
{
    public GameObject? GetChild(string pathName)
    {
        var child = this == null ? null : Transform.Find(pathName);
        return child == null ? null : child.GameObject;
    }

    public Component? GetChildComponent(string pathName, string typeName)
    {
        var child = GetChild(pathName);
        return child == null ? null : child.Get(typeName);
    }

    public T? GetChildComponent<T>(string pathName) where T : Component
    {
        var child = GetChild(pathName);
        return child == null ? null : child.Get<T>();
    }

    /// <summary>Searches below an object that a script has passed; an empty path means the object itself.</summary>
    protected static T? GetChildComponent<T>(EngineObject? obj, string childPath) where T : Component
    {
        var start = LuaCallCS.GetTranformType(obj);
        var child = start == null || string.IsNullOrEmpty(childPath) ? start : start.Find(childPath);
        return child == null ? null : child.Get<T>();
    }

    /// <summary>Adds the component if the object at the path has none.</summary>
    public T? RequestChildComponent<T>(string pathName) where T : Component, new()
    {
        var child = GetChild(pathName);
        return child == null ? null : KivoUtils.RequireComponent<T>(child);
    }

    public Component? ChildComPonentFromC(Transform? t, string pathName, string typeName)
    {
        var child = t == null ? null : t.Find(pathName);
        return child == null ? null : child.Get(typeName);
    }

    public Component? ChildComPonentFromC(GameObject? t, string pathName, string typeName) =>
        t == null ? null : ChildComPonentFromC(t.Transform, pathName, typeName);

    /// <summary>The component of this type name on an object, or on the panel itself. Added if it is missing.</summary>
    public Component? AppendComponent(string typeName, GameObject? rootObj = null)
    {
        var root = rootObj == null ? GameObject : rootObj;
        if (root.Get(typeName) is { } found) return found;
        return ComponentTypes.Find(typeName) is { } type ? root.Add(type) : null;
    }
}
