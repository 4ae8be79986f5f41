namespace Mirad;

/// <summary>
/// The functions that scripts call, one file per topic. In scripts, the class is the global table LuaCallCS; a new function
/// needs a line in "bindings.list". Objects can be passed as game object, transform, component or panel. For a missing
/// or destroyed one, functions return null, false or 0 and do nothing.
/// </summary>
public static partial class LuaCallCS
{
    /// <summary>The transform of any object that a script passes; null if it has none.</summary>
    public static Transform? GetTranformType(EngineObject? obj) => obj == null ? null : obj switch
    {
        GameObject go => go.Transform,
        Transform transform => transform,
        Component component => component.Transform,
        _ => null,
    };

    public static GameObject? GetGameObjectType(EngineObject? obj) => obj == null ? null : obj switch
    {
        GameObject go => go,
        Component component => component.GameObject,
        _ => null,
    };

    /// <summary>The object's transform, or its child at a path; an empty path means the object itself.</summary>
    private static Transform? Target(EngineObject? obj, string? childPath)
    {
        var transform = GetTranformType(obj);
        return transform == null || string.IsNullOrEmpty(childPath) ? transform : transform.Find(childPath);
    }

    private static T? TargetComponent<T>(EngineObject? obj, string? childPath = null) where T : Component
    {
        var target = Target(obj, childPath);
        return target == null ? null : target.GameObject.Get<T>();
    }

    /// <summary>The object's component of this type, added if necessary.</summary>
    private static T? Required<T>(EngineObject? obj) where T : Component, new() => GetGameObjectType(obj)?.GetOrAdd<T>();

    private static void SwitchSelf(GameObject go, bool active)
    {
        if (go.ActiveSelf != active) go.SetActive(active);
    }
}
