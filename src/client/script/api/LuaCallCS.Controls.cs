/*
 * Gives scripts null-tolerant access to UI components: a getter finds the component from an object
 * and an optional child path, and the matching setter does nothing when it finds none. Buttons
 * carry the only state that outlasts a call. SetButtonDisable stores the original label and
 * outline colours in colorCache before it overwrites them, and SetButtonAble takes them out again
 * to restore the look. The two therefore have to be used as a pair. The option, caption and
 * selection functions for dropdowns skip the search and cast their argument directly.
 */
using Common;

namespace Mirad;

/// <summary>The state of buttons, toggles, sliders, lists and input fields.</summary>
public static partial class LuaCallCS
{
    private static readonly Color DisabledOutline = new(147 / 255f, 147 / 255f, 147 / 255f);

    /// <summary>The colours before a control was disabled, by the instance id of the label or outline.</summary>
    private static readonly Dictionary<int, Color> colorCache = [];

    public static Button? GetButton(EngineObject? obj, string? childPath = "", bool active = true) => Shown<Button>(obj, childPath, active);

    /// <summary>
    /// Changes only the flag, not the colours or the cache. A button greyed by SetButtonDisable
    /// needs SetButtonAble instead, because that function returns early once the button is
    /// interactable.
    /// </summary>
    public static void SetButtonInteractable(Button? button, bool able)
    {
        if (button != null) button.Interactable = able;
    }

    /// <summary>Disables a button and greys it out, with these colours for its text.</summary>
    public static void SetButtonDisable(Button? button, Color txtcolor, Color outlinecolor)
    {
        if (button == null) return;
        // This comes before the check below, so a button that is already disabled still gets a
        // grey picture.
        KivoUtils.SetGraphicGrey(Picture(button));
        // Stopping here on a second call protects the cache: otherwise the disabled colours would
        // be stored as the originals, and SetButtonAble would restore those.
        if (!button.Interactable) return;
        button.Interactable = false;
        // In a hidden panel, none of the button's parts is active.
        var isHidden = !button.GameObject.ActiveInHierarchy;
        var text = button.GameObject.GetInChildren<Text>(isHidden);
        if (text != null)
        {
            colorCache[text.InstanceId] = text.Color;
            text.Color = txtcolor;
        }
        // Text and outline are separate components with their own instance ids, so their colours
        // don't collide in the shared cache.
        var outline = button.GameObject.GetInChildren<Outline>(isHidden);
        if (outline != null)
        {
            colorCache[outline.InstanceId] = outline.Color;
            outline.Color = outlinecolor;
        }
    }

    public static void SetButtonDisableDefault(Button? button) => SetButtonDisable(button, Color.White, DisabledOutline);

    /// <summary>
    /// Reverses SetButtonDisable. Labels without a cached colour keep the one they have, for
    /// instance when only SetButtonInteractable had disabled the button.
    /// </summary>
    public static void SetButtonAble(Button? button)
    {
        if (button == null || button.Interactable) return;
        button.Interactable = true;
        KivoUtils.SetGraphicNormal(Picture(button));
        // Searches all labels, not just the first one, because the panel may have been shown or
        // hidden since, and the first match could then be a different label. The cache picks out
        // the right one.
        foreach (var text in button.GameObject.GetAllInChildren<Text>(true))
            if (colorCache.Remove(text.InstanceId, out var color)) text.Color = color;
        foreach (var outline in button.GameObject.GetAllInChildren<Outline>(true))
            if (colorCache.Remove(outline.InstanceId, out var color)) outline.Color = color;
    }

    /// <summary>
    /// An Image takes precedence; a RawImage is used only if the button has no Image.
    /// </summary>
    private static Graphic? Picture(Button button)
    {
        var image = button.GameObject.Get<Image>();
        return image != null ? image : button.GameObject.Get<RawImage>();
    }

    public static void ClearButtonTransition(Button? btn)
    {
        if (btn != null) btn.Transition = Transition.None;
    }

    public static Toggle? GetToggle(EngineObject? obj, string? childPath = "") => TargetComponent<Toggle>(obj, childPath);

    /// <summary>
    /// Null means that there is no game object; an object without toggles gives an empty list.
    /// </summary>
    public static List<Toggle>? GetTogglesInChild(EngineObject? obj)
    {
        var go = GetGameObjectType(obj);
        return go == null ? null : [.. go.GetAllInChildren<Toggle>()];
    }

    /// <summary>
    /// A missing toggle counts as off.
    /// </summary>
    public static bool IsToggleOn(EngineObject? obj) => GetToggle(obj) is { } toggle && toggle.On;

    public static void SetToggleOn(EngineObject? obj, bool on)
    {
        if (GetToggle(obj) is { } toggle) toggle.On = on;
    }

    public static void SetToggleAble(EngineObject? obj, bool on)
    {
        if (GetToggle(obj) is { } toggle) toggle.Interactable = on;
    }

    public static ToggleGroup? GetToggleGroup(EngineObject? obj, string? childPath) => TargetComponent<ToggleGroup>(obj, childPath);
    public static void SetAllTogglesOff(EngineObject? obj) => TargetComponent<ToggleGroup>(obj)?.SwitchAllOff();

    public static UITree NewUITree() => new();

    public static Slider? GetSlider(EngineObject? obj, string? childPath = "") => TargetComponent<Slider>(obj, childPath);
    public static void SetSliderValue(EngineObject? obj, float value) => SetSliderValue(obj, "", value);

    public static void SetSliderValue(EngineObject? obj, string childPath, float value)
    {
        if (GetSlider(obj, childPath) is { } slider) slider.Value = value;
    }

    public static float GetSliderValue(EngineObject? obj) => GetSlider(obj)?.Value ?? 0;

    public static void SetSliderMinMaxValue(EngineObject? obj, float minValue, float maxValue)
    {
        if (GetSlider(obj) is not { } slider) return;
        slider.Max = maxValue;
        slider.Min = minValue;
    }

    public static Dropdown? GetDropdown(EngineObject? obj, string? childPath = "") => TargetComponent<Dropdown>(obj, childPath);

    // The functions below need the dropdown component itself, not its game object.

    public static void DropdownClearOptions(EngineObject? obj) => (obj as Dropdown).OrNull()?.Options.Clear();

    public static void DropdownAddOption(EngineObject? obj, string? optionName)
    {
        if (optionName is not null) (obj as Dropdown).OrNull()?.Options.Add(optionName);
    }

    /// <summary>Changes the caption of the closed list, not the selection.</summary>
    public static void ShowDropdownCaptionText(EngineObject? obj, string? showName)
    {
        if (showName is not null && (obj as Dropdown).OrNull() is { Caption: { } caption }) caption.Value = showName;
    }

    /// <summary>
    /// Any argument that isn't a Dropdown becomes null in the cast, so the call is ignored.
    /// </summary>
    public static void SetDropdownValue(EngineObject? obj, int index)
    {
        if ((obj as Dropdown).OrNull() is { } dropdown) dropdown.Index = index;
    }

    /// <summary>
    /// Does the same as SetDropdownValue, so it changes the selection too, unlike
    /// ShowDropdownCaptionText.
    /// </summary>
    public static void ShowDropdownValue(EngineObject? obj, int index) => SetDropdownValue(obj, index);
    /// <summary>
    /// A missing dropdown gives 0, which can't be told from a selection at index 0.
    /// </summary>
    public static uint GetDropdownValue(EngineObject? obj) => (uint)((obj as Dropdown).OrNull()?.Index ?? 0);

    public static void setCanvasGroupAlpha(CanvasGroup? group, float value)
    {
        if (group != null) group.Alpha = value;
    }

    public static CanvasGroup? getCanvasGroup(GameObject? go) => go == null ? null : go.Get<CanvasGroup>();
    /// <summary>
    /// Adds the component if it is missing, whereas getCanvasGroup only looks for it.
    /// </summary>
    public static CanvasGroup? RequireCanvasGroup(GameObject? go) => go == null ? null : go.GetOrAdd<CanvasGroup>();

    public static string GetInputFieldText(Transform? transform, string childPath) => TargetComponent<InputField>(transform, childPath)?.Value ?? "";

    public static void SetInputFieldText(Transform? transform, string childPath, string str)
    {
        if (TargetComponent<InputField>(transform, childPath) is { } field) field.Value = str;
    }

    /// <summary>Scrolls a list so that an item is at its top.</summary>
    public static void MoveToItem(RectTransform? list, RectTransform? item)
    {
        // The sign flips because the list has to move up by as much as the item lies below its
        // origin: an item at y = -240 puts the list at y = 240. The horizontal position is kept.
        if (list != null && item != null)
            list.AnchoredPosition = new Vector2(list.AnchoredPosition.x, -item.AnchoredPosition.y);
    }

    /// <summary>The path of an object with up to five parents.</summary>
    public static string PathInfo(Transform? transform)
    {
        const int most = 5;
        if (transform == null) return "";
        var path = transform.Name;
        var parent = transform.Parent;
        // The limit counts parents, so a path has at most six names: for g in a/b/c/d/e/f/g the
        // result is b/c/d/e/f/g.
        for (var i = 0; i < most && parent != null; i++, parent = parent.Parent) path = $"{parent.Name}/{path}";
        return path;
    }
}
