/*
 * Connects Lua functions to the events of buttons, toggles, sliders, lists and plain objects, and
 * disconnects them again. Controls keep listeners on their own events, while plain objects get
 * them through a CanvasEventListener. Some methods clear the event before adding and so can be
 * called repeatedly; others only add, and each further call makes the function run once more. The
 * click cool-down is checked in CanClick when the event fires, not at registration. A null
 * function is accepted and does nothing when its turn comes.
 */
namespace Mirad;

/// <summary>
/// Registers script functions as listeners of controls. Clicks are subject to the UI's common click cool-down, unless ignoreCD
/// is set.
/// </summary>
public static partial class LuaCallCS
{
    /// <summary>Registers the main listener of a control and replaces an earlier one. On a plain object, adds a click listener to the existing
    /// ones.</summary>
    public static void AddListener(EngineObject? componentObj, LuaFunction? luaf, bool ignoreCD = false)
    {
        if (componentObj == null) return;
        switch (componentObj)
        {
            case Button button:
                // Clearing first keeps repeated registrations from piling up, but it also drops
                // click listeners that were added by other methods.
                button.Clicked.Clear();
                button.Clicked.Add(() => CallGated(luaf, ignoreCD));
                break;
            case Toggle toggle:
                ListenToToggle(toggle, luaf);
                break;
            case Slider slider:
                slider.Changed.Clear();
                // The script receives the slider's new value. Sliders, toggles, scroll views and
                // dropdowns do not go through the click cool-down.
                slider.Changed.Add(value => luaf?.TellNumber(value));
                break;
            case ScrollRect view:
                // A scroll view has a single listener slot, so assigning replaces the earlier one.
                // The position is not passed on here; AddScrollRectListener does that.
                view.Listener = _ => luaf?.Tell();
                break;
            case Dropdown dropdown:
                dropdown.Changed.Clear();
                // The function is called without the chosen index. Use AddDropdownListener if the
                // script needs it.
                dropdown.Changed.Add(_ => luaf?.Tell());
                break;
            default:
                var go = GetGameObjectType(componentObj);
                // Uses += and therefore adds to the existing listeners. Registering twice means
                // two calls per click, and also two cool-down checks.
                if (go != null) CanvasEventListener.Get(go).onClick += _ =>
                {
                    // The check comes before the sound, so a rejected click stays silent as well.
                    if (!CanClick(ignoreCD)) return;
                    SFXManager.Instance.Play2DSound(LuaCallCSConfig.DefaultUIButtonClickSound);
                    luaf?.Tell();
                };
                break;
        }
    }

    /// <summary>
    /// With ignoreCD the UI manager is not asked at all.
    /// </summary>
    private static bool CanClick(bool ignoreCD) => ignoreCD || UIManager.Instance.CheckCanClick();

    private static void CallGated(LuaFunction? luaf, bool ignoreCD)
    {
        if (CanClick(ignoreCD)) luaf?.Tell();
    }

    private static void ListenToToggle(Toggle toggle, LuaFunction? luaf)
    {
        // Shared by AddListener and AddToggleListener, so both replace earlier listeners. The text
        // colours are matched to the current state at once, because otherwise they would stay
        // wrong until the first change.
        toggle.Changed.Clear();
        var colours = toggle.GameObject.GetInChildren<ToggleTextColorHandler>(true);
        if (colours != null) colours.OnValueChanged(toggle.On);
        toggle.Changed.Add(on =>
        {
            luaf?.Tell(on);
            // The callback may have changed the toggle back.
            if (colours != null) colours.OnValueChanged(toggle.On);
        });
    }

    /// <summary>Removes the listeners of a control, or of a game object and its button.</summary>
    public static void ReleaseListener(EngineObject? obj)
    {
        if (obj == null) return;
        switch (obj)
        {
            // Clears clicks, double clicks if the button supports them, and the pointer events of
            // its object.
            case Button button:
                button.Clicked.Clear();
                (button as MultiEventButton)?.OnDoubleClick.Clear();
                ClearPointer(button.GameObject);
                break;
            case Toggle or Slider or ScrollRect:
                ClearChanged(obj);
                break;
            case Transform transform:
                // A transform leads only to its button. Without one the inner call gets null and
                // returns, and pointer listeners on the object stay in place.
                ReleaseListener(transform.GameObject.Get<Button>());
                break;
            case GameObject go:
                ReleaseListener(go.Get<Button>());
                // Needed in addition to the button's release, since a game object may have pointer
                // listeners without having a button.
                ClearPointer(go);
                break;
        }
    }

    private static void ClearPointer(GameObject go)
    {
        // Uses Get rather than a method that adds, so releasing does not create a listener
        // component. Click, press, release and drag are all emptied together.
        var listener = go.Get<CanvasEventListener>();
        if (listener != null) listener.onUp = listener.onClick = listener.onDown = listener.onDrag = null;
    }

    private static void ClearChanged(EngineObject control)
    {
        if (control is Toggle toggle) toggle.Changed.Clear();
        else if (control is Slider slider) slider.Changed.Clear();
        else if (control is ScrollRect view) view.Listener = null;
    }

    public static void ClearValueChangeListener(EngineObject? component)
    {
        if (component == null) return;
        var type = component.GetType();
        // Only for exactly these types: controls derived from them have their own listeners.
        if (type == typeof(Toggle) || type == typeof(Slider) || type == typeof(ScrollRect)) ClearChanged(component);
    }

    public static void AddButtonListener(EngineObject? obj, LuaFunction? luaf, bool ignoreCD = false)
    {
        var transform = GetTranformType(obj);
        // Adds a Button if the object has none, so that AddListener takes its button case and
        // replaces the earlier click listener.
        if (transform != null) AddListener(transform.GameObject.GetOrAdd<Button>(), luaf, ignoreCD);
    }

    public static void AddButtonListener(EngineObject? obj, string childPath, LuaFunction? luaf) => AddButtonListener(Target(obj, childPath), luaf);

    public static void OnButtonClick(EngineObject? btn, LuaFunction? luaf, bool ignoreCD = false)
    {
        // The button must already exist here; none is added, unlike in AddButtonListener.
        var button = TargetComponent<Button>(btn);
        if (button == null) return;
        button.Clicked.Clear();
        button.Clicked.Add(() =>
        {
            // The script's return value matters: false is logged as an error. A missing function
            // yields null, which is not equal to false, so it logs nothing.
            if (CanClick(ignoreCD) && luaf?.Tell() == false) Log.Error($"{btn} error click call!");
        });
    }

    public static void ClearButtonClick(EngineObject? btn)
    {
        var button = TargetComponent<Button>(btn);
        // Only clicks are cleared. Double-click and pointer listeners stay, whereas
        // ReleaseListener removes those too.
        if (button != null) button.Clicked.Clear();
    }

    public static void ReleaseButtonListener(EngineObject? obj)
    {
        // Accepts a Transform only. A GameObject or a Button passed in is ignored without a
        // message; use ReleaseListener for those.
        if (obj != null && obj is Transform transform) ReleaseListener(transform.GameObject.Get<Button>());
    }

    public static void ReleaseButtonListener(EngineObject? obj, string childPath)
    {
        if (obj != null && obj is Transform) ReleaseButtonListener(Target(obj, childPath));
    }

    public static void ReleaseMultiButtonListener(EngineObject? obj)
    {
        // Looks for a MultiEventButton and ends in the button case of ReleaseListener, which also
        // clears its double clicks.
        if (obj != null && obj is Transform transform) ReleaseListener(transform.GameObject.Get<MultiEventButton>());
    }

    /// <summary>Simulates a click on the button.</summary>
    public static void ClickButton(Button? btn)
    {
        // Runs the registered listeners directly, so those that check the cool-down still do so
        // and may ignore the simulated click.
        if (btn != null) btn.Clicked.Invoke();
    }

    public static void AddToggleListener(EngineObject? toggle, LuaFunction? func)
    {
        var found = TargetComponent<Toggle>(toggle);
        if (found != null) ListenToToggle(found, func);
    }

    /// <summary>The function gets the new index as a float.</summary>
    public static void AddDropdownListener(EngineObject? obj, LuaFunction? luaFunction)
    {
        var dropdown = TargetComponent<Dropdown>(obj);
        // Adds without clearing. Call ClearDropdownListener first if the function is to replace an
        // earlier one.
        if (dropdown != null) dropdown.Changed.Add(index => luaFunction?.TellNumber(index));
    }

    public static void ClearDropdownListener(EngineObject? obj)
    {
        var dropdown = TargetComponent<Dropdown>(obj);
        if (dropdown != null) dropdown.Changed.Clear();
    }

    /// <summary>The function gets the text when editing ends.</summary>
    public static void SetInputFieldEndEditAction(InputField? inputField, LuaFunction? callback)
    {
        if (inputField == null) return;
        // Only one callback is kept for the end of editing, so a second call replaces the first.
        inputField.Ended.Clear();
        inputField.Ended.Add(text => callback?.Tell(text));
    }

    public static void SetInputFieldEndEditAction(EngineObject? @object, string path, LuaFunction? callback) =>
        SetInputFieldEndEditAction(TargetComponent<InputField>(@object, path), callback);

    public static void AddOnDownListener(EngineObject? obj, LuaFunction? luaf)
    {
        var go = GetGameObjectType(obj);
        // Adds to the existing press listeners. There is no cool-down, so each press reaches the
        // script.
        if (go != null) CanvasEventListener.Get(go).onDown += _ => luaf?.Tell();
    }

    public static void AddOnUpListener(EngineObject? obj, LuaFunction? luaf)
    {
        var go = GetGameObjectType(obj);
        if (go != null) CanvasEventListener.Get(go).onUp += _ => luaf?.Tell();
    }

    public static void AddOnDragListener(EngineObject? obj, LuaFunction? luaf, bool ignoreCD = false)
    {
        var go = GetGameObjectType(obj);
        // Drag events pass the same cool-down check as clicks unless ignoreCD is set, so some of
        // them may not reach the script during a drag.
        if (go != null) CanvasEventListener.Get(go).onDrag += _ => CallGated(luaf, ignoreCD);
    }

    public static void AddButtonDoubleClickListener(EngineObject? obj, LuaFunction? luaf)
    {
        // Replaces the double-click listener only; single clicks on the same button keep theirs.
        if (MultiButton(obj) is not { } button) return;
        button.OnDoubleClick.Clear();
        button.OnDoubleClick.Add(() => luaf?.Tell());
    }

    /// <summary>
    /// Adds to the existing clicks and skips the cool-down, in contrast to AddButtonListener.
    /// </summary>
    public static void AddOnClickListenerToButton(EngineObject? obj, LuaFunction? luaf) => MultiButton(obj)?.Clicked.Add(() => luaf?.Tell());

    public static void AddOnDownListenerToButton(EngineObject? obj, LuaFunction? luaf) => MultiButton(obj)?.onDown.Add(() => luaf?.Tell());

    private static MultiEventButton? MultiButton(EngineObject? obj)
    {
        var go = GetGameObjectType(obj);
        // Creates the MultiEventButton if it is missing, so registering a listener can change the
        // object's components.
        return go == null ? null : go.GetOrAdd<MultiEventButton>();
    }

    /// <summary>The function gets the index of the selected entry.</summary>
    public static void AddComboBoxListener(ComboBox? comboBox, LuaFunction? luaf)
    {
        if (comboBox != null) ComboBoxEventHandler.addSelectionHandler(comboBox, index => luaf?.Tell(index));
    }

    /// <summary>The function gets the new scroll position. Replaces an earlier one.</summary>
    public static void AddScrollRectListener(ScrollRect? scrollRect, LuaFunction? luaf)
    {
        // Uses the same single slot as AddListener, so whichever of the two is called last decides
        // whether the script gets the position.
        if (scrollRect != null) scrollRect.Listener = position => luaf?.Tell(position);
    }
}
