/*
 * Lets scripts look up, clone, hide and destroy objects and handle their components. An argument
 * may be a game object or one of its components; GetTranformType, GetGameObjectType or Target
 * resolves it first, and a null result ends the call with null, false or no effect. For lists,
 * Instantiate reuses or clones rows by index and ClearChild hides the rest. DestroyNow removes an
 * object at once, while Destroy leaves it among its siblings for a while, marked by IsEnding, so
 * code that counts children has to skip such rows.
 */
namespace Mirad;

/// <summary>Finding, creating, activating and destroying objects.</summary>
public static partial class LuaCallCS
{
    /// <summary>The nearest panel from the object upwards.</summary>
    public static UIScene? GetComponentUiScene(EngineObject? @object)
    {
        var transform = GetTranformType(@object);
        return transform == null ? null : transform.GameObject.GetInParent<UIScene>(true);
    }

    public static bool CheckEmpty(EngineObject? obj) => obj == null;
    /// <summary>
    /// The type pattern has already ruled out a null reference, so engine == null can be true only
    /// through EngineObject's own comparison. Without this half, an engine object that compares
    /// equal to null would count as present when it is passed as a plain object.
    /// </summary>
    public static bool CheckEmpty(object? obj) => obj is null || obj is EngineObject engine && engine == null;

    /// <summary>The child at a path. Activates it by default.</summary>
    public static Transform? GetChild(EngineObject? obj, string? childPath, bool active = true)
    {
        var transform = GetTranformType(obj);
        var child = transform == null || childPath is null ? null : transform.Find(childPath);
        // A found child is hidden if active is false, so this is no neutral lookup. GetChildObject
        // and FindChildInUIScene leave the state as it is.
        if (child != null) SwitchSelf(child.GameObject, active);
        return child;
    }

    public static GameObject? GetChildObject(EngineObject? obj, string? childPath)
    {
        var transform = GetTranformType(obj);
        var child = transform == null || childPath is null ? null : transform.Find(childPath);
        return child == null ? null : child.GameObject;
    }

    public static Transform? FindChildInUIScene(UIScene? scene, string? childPath) =>
        scene == null || childPath is null ? null : scene.Transform.Find(childPath);

    public static ScrollRect? GetScrollView(EngineObject? obj, string? childPath = "") => TargetComponent<ScrollRect>(obj, childPath);

    public static RawImage? GetRawImage(EngineObject? obj, string? childPath = "", bool active = true) => Shown<RawImage>(obj, childPath, active);

    /// <summary>
    /// Tests the own flag of the direct children, so the result can be true while the parent itself
    /// is hidden. A null object gives a start index of -1, which skips the loop.
    /// </summary>
    public static bool IsHavaActiveChild(EngineObject? obj)
    {
        var transform = GetTranformType(obj);
        for (var i = (transform == null ? 0 : transform.ChildCount) - 1; i >= 0; i--)
            if (transform!.Child(i).GameObject.ActiveSelf) return true;
        return false;
    }

    /// <summary>The direct children; null if there are none.</summary>
    public static List<Transform>? GetAllLv1Child(EngineObject? parent)
    {
        var transform = GetTranformType(parent);
        if (transform == null || transform.ChildCount == 0) return null;
        // The list is a copy of the child order at this moment, so a caller can move or destroy
        // children while going through it.
        var children = new List<Transform>(transform.ChildCount);
        for (var i = 0; i < transform.ChildCount; i++) children.Add(transform.Child(i));
        return children;
    }

    public static Transform? Clone(EngineObject? obj, string name, Transform? parentTrans)
    {
        var source = GetGameObjectType(obj);
        if (source == null) return null;
        var copy = EngineObject.Clone(source);
        // Cloning a hidden template would give a hidden copy, so the copy is switched on
        // explicitly.
        copy.SetActive(true);
        copy.Name = name;
        copy.Transform.SetParent(parentTrans, false);
        return Common.KivoUtils.Reset(copy.Transform);
    }

    /// <summary>
    /// Needs a parent, unlike Clone, which passes a null parent on to SetParent.
    /// </summary>
    public static GameObject? CreateGameObject(Transform? par, GameObject? pre)
    {
        if (par == null || pre == null) return null;
        var copy = EngineObject.Clone(pre);
        // The second argument keeps the world position, which is wanted only under a parent that
        // isn't a RectTransform. The scale is set afterwards, so it ends up as one whatever the
        // move did to it.
        copy.Transform.SetParent(par, par is not RectTransform);
        copy.Transform.LocalScale = Vector3.One;
        copy.SetActive(true);
        return copy;
    }

    public static GameObject? CreateGameObject(Transform? par, Transform? pre) => CreateGameObject(par, pre == null ? null : pre.GameObject);

    /// <summary>
    /// The copy becomes a sibling of the source, not its child. It starts at Position zero instead
    /// of the source's place.
    /// </summary>
    public static Transform? CloneGameObject(Transform? trans)
    {
        if (trans == null) return null;
        var copy = EngineObject.Clone(trans.GameObject).Transform;
        copy.SetParent(trans.Parent);
        copy.LocalScale = Vector3.One;
        copy.Position = Vector3.Zero;
        copy.GameObject.SetActive(true);
        return copy;
    }

    /// <summary>
    /// For lists that are filled by index: reuses the parent's child at this index if it exists, otherwise clones the item.
    /// </summary>
    public static Transform? Instantiate(EngineObject? parent, EngineObject? item, int index = -1)
    {
        var list = GetTranformType(parent);
        if (list == null) return null;
        // The default index of -1 skips the search and always clones. Otherwise the item is needed
        // only if the row doesn't exist yet. One call adds at most one clone: with three live
        // rows, index 3 and index 7 both add just a fourth, so fill a list with rising indexes
        // from 0. A reused row keeps its old content, which the caller must overwrite.
        var child = index < 0 ? null : Row(list, index);
        if (child == null)
        {
            var source = GetGameObjectType(item);
            if (source == null) return null;
            child = EngineObject.Clone(source).Transform;
            // A UI object keeps its local position. Keeping the world position would move it out of the camera's view.
            child.SetParent(list, list is not RectTransform);
            child.LocalScale = Vector3.One;
        }
        child.GameObject.SetActive(true);
        return child;
    }

    // A list may be cleared and filled again in one frame, while its old rows still exist.
    private static Transform? Row(Transform list, int index)
    {
        // The index goes down only for live children, because && skips the decrement for ending
        // ones. With an ending child, A and B, index 1 passes over the first, drops to 0 at A and
        // returns B. Counting the ending child would return A, and a list being refilled would use
        // rows that are about to vanish.
        foreach (var child in list)
            if (!child.GameObject.IsEnding && index-- == 0) return child;
        return null;
    }

    /// <summary>Hides the children from this index on.</summary>
    public static void ClearChild(EngineObject? obj, int index = 0)
    {
        var transform = GetTranformType(obj);
        if (transform == null) return;
        // Counts like Row, so both agree on which child has which index. With four live children
        // and index 2, the first two take it to 0 and the last two are hidden. Hidden rows stay in
        // place for Instantiate to reuse.
        foreach (var child in transform)
            if (!child.GameObject.IsEnding && index-- <= 0) child.GameObject.SetActive(false);
    }

    /// <summary>
    /// Hides the children and destroys nothing; DestroyAllChild is the one that removes them.
    /// </summary>
    public static void ClearAllChild(EngineObject? obj) => ClearChild(obj);

    /// <summary>Destroys the active children immediately; inactive ones stay.</summary>
    public static void ClearGroup(Transform? group)
    {
        // Runs backwards because DestroyNow takes the child out of the parent at once. Going
        // forwards, the next child would slide into the freed index and be skipped.
        for (var i = (group == null ? 0 : group.ChildCount) - 1; i >= 0; i--)
            if (group!.Child(i).GameObject is { ActiveSelf: true } child) EngineObject.DestroyNow(child);
    }

    public static void DestroyAllChild(EngineObject? obj) => DestroyChildren(GetTranformType(obj), false);
    public static void DestroyAllChild(EngineObject? obj, string childPath) => DestroyChildren(Target(obj, childPath), false);
    public static void DestoryAllChild(EngineObject? obj) => DestroyChildren(GetTranformType(obj), false);
    /// <summary>
    /// Looks at each child's own flag, so under a hidden parent the children that are switched on
    /// are still destroyed.
    /// </summary>
    public static void DestoryAllActiveChild(EngineObject? obj) => DestroyChildren(GetTranformType(obj), true);

    /// <summary>
    /// Uses Destroy, not DestroyNow, so the children can still be counted right after the call. Row
    /// and ClearChild skip them through IsEnding; other code that reads ChildCount in the same
    /// frame still sees them.
    /// </summary>
    private static void DestroyChildren(Transform? parent, bool onlyActive)
    {
        for (var i = (parent == null ? 0 : parent.ChildCount) - 1; i >= 0; i--)
        {
            var child = parent!.Child(i).GameObject;
            if (!onlyActive || child.ActiveSelf) EngineObject.Destroy(child);
        }
    }

    public static void DestroyChild(EngineObject? obj, string? childPath) => DestroyObj(Target(obj, childPath));

    /// <summary>Destroys the whole object, even if a component is passed.</summary>
    public static void DestroyObj(EngineObject? obj)
    {
        var go = GetGameObjectType(obj);
        if (go != null) EngineObject.Destroy(go);
    }

    /// <summary>
    /// Removes just this component and keeps its object, whereas DestroyObj resolves a component to
    /// its object and destroys that.
    /// </summary>
    public static void DestroyComponent(Behaviour? component)
    {
        if (component != null) EngineObject.Destroy(component);
    }

    public static void RemoveComponents(EngineObject? obj)
    {
        var go = GetGameObjectType(obj);
        if (go == null) return;
        // The Transform has to stay, since a game object can't exist without one. A RectTransform
        // is a Transform too and is kept by the same test.
        foreach (var component in go.GetAll<Component>())
            if (component is not Transform) EngineObject.DestroyNow(component);
    }

    public static void RemoveAllChidrenComponents(EngineObject? obj)
    {
        // Reaches the direct children only: the object itself and its grandchildren keep their
        // components. The empty list stands in for the null that GetAllLv1Child returns when there
        // are no children.
        foreach (var child in GetAllLv1Child(obj) ?? []) RemoveComponents(child);
    }

    public static Component? GetComponent(EngineObject? obj, string? childPath, string componentTypeName)
    {
        var target = Target(obj, childPath);
        return target == null ? null : target.GameObject.Get(componentTypeName);
    }

    public static Component? GetChildComponent(Transform? trans, string? childPath, string componentName)
    {
        var child = trans == null || childPath is null ? null : trans.Find(childPath);
        return child == null ? null : child.GameObject.Get(componentName);
    }

    public static Component? GetChildComponent(GameObject? gameObject, string? childPath, string componentName) =>
        GetChildComponent(gameObject == null ? null : gameObject.Transform, childPath, componentName);

    /// <summary>The object's component of this type, added if necessary. Null if the type doesn't exist.</summary>
    public static Component? AddComponent(EngineObject? obj, string componentTypeName)
    {
        var go = GetGameObjectType(obj);
        if (go == null) return null;
        // Looking for an existing component first makes repeated calls return the same one instead
        // of stacking copies. The type is looked up by name only when something has to be added.
        if (go.Get(componentTypeName) is { } found) return found;
        return LuaScriptManager.GetInstance().FindType(componentTypeName) is { } type ? go.Add(type) : null;
    }

    public static Component? RequireComponent(EngineObject? obj, string componentTypeName) => AddComponent(GetTranformType(obj), componentTypeName);

    public static Component? AddChildComponent(EngineObject? obj, string? childPath, string componentTypeName) =>
        AddComponent(Target(obj, childPath), componentTypeName);

    /// <summary>
    /// Does the same as AddChildComponent: both reuse a component that is already there.
    /// </summary>
    public static Component? RequireChildComponent(EngineObject? obj, string? childPath, string componentTypeName) =>
        AddComponent(Target(obj, childPath), componentTypeName);

    public static void SetActive(EngineObject? obj, string childPath, bool active)
    {
        var target = Target(obj, childPath);
        if (target != null) SwitchSelf(target.GameObject, active);
    }

    public static void SetActive(EngineObject? obj, bool active)
    {
        var go = GetGameObjectType(obj);
        if (go != null) SwitchSelf(go, active);
    }

    public static void SetChildActive(EngineObject? obj, string childPath, bool active) => SetActive(obj, childPath, active);

    /// <summary>
    /// Takes the parents into account, unlike IsActiveSelf. For a switched-on child of a hidden
    /// panel this returns false and IsActiveSelf returns true.
    /// </summary>
    public static bool IsActive(EngineObject? comp)
    {
        var go = GetGameObjectType(comp);
        return go != null && go.ActiveInHierarchy;
    }

    public static bool IsActiveSelf(EngineObject? comp)
    {
        var go = GetGameObjectType(comp);
        return go != null && go.ActiveSelf;
    }

    public static void SetEnabled(EngineObject? obj, bool active)
    {
        // Anything that isn't a Behaviour is ignored without an error, so pass the component
        // itself and not its game object.
        if (obj != null && obj is Behaviour behaviour) behaviour.Enabled = active;
    }

    /// <summary>Like <see cref="SetEnabled"/>, for buttons, images and texts only.</summary>
    public static void SetEnable(EngineObject? obj, bool active)
    {
        if (obj is Button or Image or Engine.Text) SetEnabled(obj, active);
    }

    public static void SetIgnoreLayout(EngineObject? obj, bool ignore)
    {
        var element = TargetComponent<LayoutElement>(obj);
        if (element != null) element.Ignore = ignore;
    }

    /// <param name="value">0 none, 1 colour, 2 sprite, 3 animation.</param>
    public static void SetTransition(Selectable? obj, int value)
    {
        // The range has to be tested before the cast, because C# converts any number to an enum
        // without checking that such a member exists.
        if (obj != null && value is >= 0 and <= 3) obj.Transition = (Transition)value;
    }

    public static void SetComboBoxAutoHide(ComboBox? comboBox, bool autoHide)
    {
        if (comboBox != null) comboBox.AutoHide = autoHide;
    }

    public static void SetComboBoxAutoHide(Transform? transform, string comboBoxPath, bool autoHide)
    {
        // An empty path does nothing here. To set a box that is already at hand, use the overload
        // that takes the ComboBox.
        if (!string.IsNullOrEmpty(comboBoxPath))
            SetComboBoxAutoHide(TargetComponent<ComboBox>(transform, comboBoxPath), autoHide);
    }

    public static void SetName(EngineObject? obj, string name)
    {
        var go = GetGameObjectType(obj);
        if (go != null) go.Name = name;
    }
}
