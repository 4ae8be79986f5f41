/*
 * Searches trees of scene objects, changes their parent, transform, layer and active flag,
 * destroys them, and runs delayed actions. Most methods take null and then do nothing or return
 * null, so results can be passed on unchecked, as when a search feeds SetActiveSelf or
 * CopyTransformRT. The searches differ in order, in whether they match a whole name or a part of
 * it, and in whether inactive objects count. WaitDo needs Root.coro to exist, since that host runs
 * the Wait iterator.
 */
using System.Collections;
using Mirad;

namespace Common;

/// <summary>Helpers for scene objects. Scripts know them by the same names.</summary>
public static partial class KivoUtils
{
    public static T RequireComponent<T>(GameObject o) where T : Component, new() => o.GetOrAdd<T>();

    public static void DestoryComponent<T>(GameObject? o) where T : Component
    {
        if (o != null) DestroyObject(o.Get<T>());
    }

    /// <summary>
    /// Inactive descendants are not considered here, whereas GetComponentsInChildren includes them.
    /// </summary>
    public static T? GetComponentInChildren<T>(Transform? t, int depth = -1) where T : Component =>
        t == null ? null : t.GameObject.GetInChildren<T>(false);

    /// <summary>One component of each object in the tree, parents first, inactive ones too.</summary>
    /// <param name="depth">How many levels below the object to visit; a negative one means all.</param>
    public static T[] GetComponentsInChildren<T>(Transform? t, int depth = -1) where T : Component
    {
        var found = ListPool<Component>.Get();
        // The recursion stops at 0, so a negative depth becomes int.MaxValue. Depth 0 covers only
        // the object itself, 1 adds its direct children. The matches are copied to an array before
        // the list returns to the pool, where another caller may reuse it.
        var result = Array.ConvertAll(_GetComponentsInChildren(t, typeof(T), depth < 0 ? int.MaxValue : depth, found).ToArray(), c => (T)c);
        ListPool<Component>.Release(found, true);
        return result;
    }

    /// <summary>
    /// Appends to the caller's list and returns that same list. An object is added before its
    /// children are visited, which gives the parents-first order.
    /// </summary>
    public static List<Component> _GetComponentsInChildren(Transform? t, Type type, int depth, List<Component> list)
    {
        if (t == null) return list;
        var own = t.GameObject.Get(type);
        if (own != null) list.Add(own);
        if (depth <= 0) return list;
        for (var i = 0; i < t.ChildCount; i++) _GetComponentsInChildren(t.Child(i), type, depth - 1, list);
        return list;
    }

    /// <summary>
    /// Matches the whole name through the extension method in FuncExtend, which also accepts null;
    /// the two searches below match a part of the name.
    /// </summary>
    public static Transform? SearchHierarchy(Transform? t, string name, bool ignoreCase = false) => t.GetChildByName(name);

    /// <summary>The first child whose name contains the text: direct children before deeper ones.</summary>
    public static Transform? GetChildByName(Transform? parent, string text, int depth)
    {
        if (parent == null || depth < 1) return null;
        for (var i = 0; i < parent.ChildCount; i++)
        {
            if (parent.Child(i).Name.Contains(text, StringComparison.Ordinal)) return parent.Child(i);
        }
        // Only the direct children take precedence; after them each child's tree is searched
        // completely. With children A and C and depth 3, a match at A/B/x is returned before one
        // at C/y, although y is less deep.
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var deeper = GetChildByName(parent.Child(i), text, depth - 1);
            if (deeper != null) return deeper;
        }
        return null;
    }

    /// <summary>The first child whose name contains the text, each child's tree before the next child.</summary>
    public static Transform? FindChildContainsString(Transform? parent, string text, bool includeInactive = false)
    {
        if (parent == null) return null;
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.Child(i);
            // An inactive child is passed over as a result, but the search still descends into it.
            if (child.Name.Contains(text, StringComparison.Ordinal) && (includeInactive || child.GameObject.ActiveInHierarchy))
                return child;
            var deeper = FindChildContainsString(child, text, includeInactive);
            if (deeper != null) return deeper;
        }
        return null;
    }

    public static Component? GetChildComponent(GameObject? o, string path, string typeName)
    {
        if (o == null) return null;
        var child = o.Transform.Find(path);
        return child == null ? null : child.GameObject.Get(typeName);
    }

    public static GameObject? AddChild(GameObject? parent, GameObject? child)
    {
        // Without a parent the child is returned unchanged: its transform is not reset.
        if (parent == null || child == null) return child;
        child.Transform.SetParent(parent.Transform, false);
        Reset(child.Transform);
        // Only the child itself gets the layer, not its descendants.
        child.Layer = parent.Layer;
        return child;
    }

    /// <summary>Moves the second object to the first one's parent, position and rotation.</summary>
    public static void SwitchParent(Transform? from, Transform? to)
    {
        if (from == null || to == null) return;
        var (position, rotation) = (from.Position, from.Rotation);
        to.SetParent(from.Parent);
        // Set after the change of parent, so the final world position doesn't depend on what
        // SetParent preserves. The scale is not copied.
        to.Position = position;
        to.Rotation = rotation;
    }

    public static Transform? Reset(Transform? t)
    {
        // The class name is needed, since a bare Reset(t) would call this method again.
        if (t != null) FuncExtend.Reset(t);
        return t;
    }

    public static GameObject? ResetTransform(GameObject? o)
    {
        if (o != null) FuncExtend.Reset(o.Transform);
        return o;
    }

    public static void CopyTransformRT(Transform? from, Transform? to)
    {
        if (from == null || to == null) return;
        to.Position = from.Position;
        to.Rotation = from.Rotation;
    }

    public static void CopyTransformSRT(Transform? from, Transform? to)
    {
        if (from == null || to == null) return;
        CopyTransformRT(from, to);
        // The scale is local while position and rotation are in world space, so under differently
        // scaled parents the two objects can still differ in size.
        to.LocalScale = from.LocalScale;
    }

    /// <summary>Sets the layer of an object or its tree. Branches that already have the layer are skipped.</summary>
    public static void SetLayer(Transform? t, int layer, bool recursive = false, int depth = 100)
    {
        // Depth counts the object itself: 1 changes it alone, 2 also its children. An object that
        // already has the layer ends the descent, so descendants on other layers keep theirs.
        if (t == null || depth < 1 || t.GameObject.Layer == layer) return;
        t.GameObject.Layer = layer;
        if (!recursive) return;
        for (var i = 0; i < t.ChildCount; i++) SetLayer(t.Child(i), layer, true, depth - 1);
    }

    public static void SetActiveSelf(GameObject? o, bool state)
    {
        if (o != null && o.ActiveSelf != state) o.SetActive(state);
    }

    public static void SetActiveSelf(Transform? t, bool state)
    {
        if (t != null) SetActiveSelf(t.GameObject, state);
    }

    /// <summary>
    /// Tests the parents too, so it can be false right after SetActiveSelf(o, true) if a parent is
    /// inactive.
    /// </summary>
    public static bool GetActive(GameObject? o) => o != null && o.ActiveInHierarchy;

    public static void DestroyObject(EngineObject? o)
    {
        if (o != null) EngineObject.Destroy(o);
    }

    public static void DestroyImmediate(EngineObject? o)
    {
        if (o != null) EngineObject.DestroyNow(o);
    }

    /// <summary>Runs the action after a delay in seconds of game time. Stopping the task cancels it.</summary>
    public static TimedTask WaitDo(Action? action, float delay) => Root.coro!.StartTask(Wait(action, delay));

    public static IEnumerator Wait(Action? action, float delay)
    {
        // The full name is needed because Wait alone means this method here. Nothing runs until a
        // host steps the iterator.
        yield return Mirad.Engine.Wait.Seconds(delay);
        action?.Invoke();
    }

    public static void RunAction(Action? action) => action?.Invoke();
    public static void RunAction<T>(Action<T>? action, T a) => action?.Invoke(a);
    public static void RunAction<T1, T2>(Action<T1, T2>? action, T1 a, T2 b) => action?.Invoke(a, b);

    /// <summary>The last key's time, 0 without a curve.</summary>
    public static float GetAnimationCurveTime(Curve? curve) => curve?.Length ?? 0;
}
