/*
 * Routes a panel script's requests to listen for clicks, value changes, presses, releases, drags,
 * combo boxes and scrolling to LuaCallCS; nothing is stored here. The overloads take either the
 * control itself or a child's name and component type, which GetChildComponent resolves again on
 * each call, so binding and unbinding by name are two separate lookups. Unbinding hands over the
 * control alone, without the event, whichever method is used. The static methods at the end need
 * no panel and work on any object or transform passed to them.
 */
namespace Mirad;

/// <summary>Helpers for panel scripts to listen to controls. A control has one script listener per click or change event.</summary>
public partial class LuaUIBaseExecutor
{
    public void AddOnClickListenerToButton(EngineObject? obj, LuaFunction? luaf) => LuaCallCS.AddOnClickListenerToButton(obj, luaf);

    public void OnPointerClick(EngineObject? obj, LuaFunction? luaf) => LuaCallCS.AddListener(obj, luaf, false);
    public Component? OnPointerClick(string name, string etype, LuaFunction? luaf) => Listen(name, etype, luaf);
    public void DisPointerClick(Component? component) => LuaCallCS.ReleaseListener(component);
    public void DisPointerClick(GameObject? obj) => LuaCallCS.ReleaseListener(obj);
    public void DisPointerClick(string name, string etype) => LuaCallCS.ReleaseListener(GetChildComponent(name, etype));

    public void OnButtonClick(Button? button, LuaFunction? luaf) => LuaCallCS.AddListener(button, luaf, false);
    /// <summary>
    /// Hands over the child itself instead of a Button found on it, so this overload goes through
    /// AddButtonListener, not AddListener.
    /// </summary>
    public void OnButtonClick(string path, LuaFunction? luaf) => LuaCallCS.AddButtonListener(GetChild(path), luaf, false);
    public void ClearButtonClick(Button? button) => LuaCallCS.ReleaseListener(button);

    /// <summary>
    /// Makes the same AddListener call as OnButtonClick. No event is named in it, so only the
    /// control passed can tell a change from a click.
    /// </summary>
    public void BindValueChange(Component? component, LuaFunction? luaf) => LuaCallCS.AddListener(component, luaf, false);
    public void UnBindValueChange(Component? component) => LuaCallCS.ReleaseListener(component);
    public void BindValueChage(string name, string etype, LuaFunction? luaf) => Listen(name, etype, luaf);
    public void UnBindValueChage(string name, string etype) => LuaCallCS.ReleaseListener(GetChildComponent(name, etype));

    public void BindPointerDown(Component? component, LuaFunction? luaf) => LuaCallCS.AddOnDownListener(component, luaf);
    public void BindPointerDown(GameObject? obj, LuaFunction? luaf) => LuaCallCS.AddOnDownListener(obj, luaf);
    public void BindPointerDown(string name, string etype, LuaFunction? luaf) => LuaCallCS.AddOnDownListener(GetChildComponent(name, etype), luaf);
    /// <summary>
    /// The same release call as in DisPointerClick and UnBindPointerUp; it can't say that only the
    /// press is meant.
    /// </summary>
    public void UnBindPointerDown(Component? component) => LuaCallCS.ReleaseListener(component);
    public void UnBindPointerDown(GameObject? obj) => LuaCallCS.ReleaseListener(obj);
    public void UnBindPointerDown(string name, string etype) => LuaCallCS.ReleaseListener(GetChildComponent(name, etype));

    public void BindPointerUp(Component? component, LuaFunction? luaf) => LuaCallCS.AddOnUpListener(component, luaf);
    public void BindPointerUp(GameObject? obj, LuaFunction? luaf) => LuaCallCS.AddOnUpListener(obj, luaf);
    public void BindPointerUp(string name, string etype, LuaFunction? luaf) => LuaCallCS.AddOnUpListener(GetChildComponent(name, etype), luaf);
    public void UnBindPointerUp(Component? component) => LuaCallCS.ReleaseListener(component);
    public void UnBindPointerUp(GameObject? obj) => LuaCallCS.ReleaseListener(obj);
    public void UnBindPointerUp(string name, string etype) => LuaCallCS.ReleaseListener(GetChildComponent(name, etype));

    public void OnBindGrag(GameObject? obj, LuaFunction? luaf) => LuaCallCS.AddOnDragListener(obj, luaf, false);
    public void OnUnBindGrag(GameObject? obj) => LuaCallCS.ReleaseListener(obj);

    public void AddComboBoxHandler(ComboBox? comboBox, LuaFunction? luaf) => LuaCallCS.AddComboBoxListener(comboBox, luaf);

    public void AddListenerToScrollRect(string scrollRectPath, LuaFunction? luaf)
    {
        if (string.IsNullOrEmpty(scrollRectPath)) return;
        // The type is looked up by its name as text, so the result is a plain Component. The
        // pattern narrows it and also skips a missing child, in which case nothing is bound.
        if (GetChildComponent(scrollRectPath, nameof(ScrollRect)) is ScrollRect view)
            LuaCallCS.AddScrollRectListener(view, luaf);
    }

    /// <summary>
    /// Shared by the click and change bindings that go by name. Returning the control lets a script
    /// keep it and unbind it later without another lookup.
    /// </summary>
    private Component? Listen(string name, string etype, LuaFunction? luaf)
    {
        var control = GetChildComponent(name, etype);
        LuaCallCS.AddListener(control, luaf, false);
        return control;
    }

    /// <summary>The component of this type on the child at this path; null if there is none.</summary>
    public static Component? GetCom(Transform? transform, string path, string types)
    {
        var child = transform == null ? null : transform.Find(path);
        // Both steps may find nothing: a null transform leaves the child null, and a null child
        // ends here before its GameObject is read.
        return child == null ? null : child.GameObject.Get(types);
    }

    /// <summary>
    /// A null object becomes a null transform, which the overload above answers with null.
    /// </summary>
    public static Component? GetCom(GameObject? obj, string path, string types) => GetCom(obj == null ? null : obj.Transform, path, types);

    public static void AddPointerClick(GameObject? obj, LuaFunction? luaf)
    {
        if (obj != null) LuaCallCS.AddListener(obj, luaf, false);
    }

    /// <summary>
    /// The null check has to come before GameObject is read; the object's own check follows in the
    /// overload above.
    /// </summary>
    public static void AddPointerClick(Transform? transform, LuaFunction? luaf)
    {
        if (transform != null) AddPointerClick(transform.GameObject, luaf);
    }

    public static void ButtonClick(GameObject? obj, LuaFunction? luaf) => LuaCallCS.AddListener(obj, luaf, false);

    public static void ButtonClick(Transform? transform, LuaFunction? luaf)
    {
        // Adds a Button if the object has none, so the listener goes to a Button here, while the
        // GameObject overload passes the object as it is.
        if (transform != null) LuaCallCS.AddListener(transform.GameObject.GetOrAdd<Button>(), luaf, false);
    }

    public static void ButtonClick(Button? button, LuaFunction? luaf) => LuaCallCS.AddListener(button, luaf, false);

    public static void DisAddPointerClick(GameObject? obj)
    {
        if (obj != null) LuaCallCS.ReleaseListener(obj);
    }

    public static void DisAddPointerClick(Transform? transform)
    {
        if (transform != null) DisAddPointerClick(transform.GameObject);
    }
}
