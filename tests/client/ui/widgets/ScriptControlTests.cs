/*
 * Checks the script functions that bind listeners to controls and read or set their values.
 * Scripts bind callbacks made by note, which report a label and the arguments they receive, joined
 * by colons; the tests then tap, swipe or set values and compare Heard with the expected words.
 * The order of the words matters as much as their number, since it shows whether a second listener
 * replaces the first, joins it or is held back by a cooldown. Tests that use Check leave opening
 * the widgets and running the script to it.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Script functions for the events and values of controls.</summary>
public sealed class ScriptControlTests : ScriptWidgetTest
{
    /// <summary>
    /// On the button Go a second AddListener replaces the first, so just 2 is heard. On a picture
    /// both stay bound, but the first call starts a cooldown that swallows the second unless true
    /// is passed. The form of the argument matters when releasing: ReleaseButtonListener removes
    /// the listeners when given a parent and a name but leaves the click when given the game
    /// object, while ReleaseListener works with the game object and leaves the click when given the
    /// component or transform. Nil listeners are accepted and do nothing.
    /// </summary>
    [Theory]
    [InlineData("Go", "for i = 1, 2 do cs.AddListener(part('Go', 'Button'), note(i)) end", "2")]
    [InlineData("Go",
        "cs.AddButtonListener(panel, 'Go', note 'a'); cs.AddOnDownListener(at 'Go', note 'down'); cs.AddOnUpListener(at 'Go', note 'up')",
        "down up a")]
    [InlineData("Go", "cs.OnButtonClick(at 'Go', note 'a'); cs.AddOnDownListener(at 'Go', note 'down'); cs.ClearButtonClick(at 'Go')", "down")]
    [InlineData("Go",
        "cs.OnButtonClick(at 'Go', note 'a'); cs.AddOnDownListener(at 'Go', note 'down'); cs.ReleaseButtonListener(panel.Transform, 'Go')", "")]
    [InlineData("Go", "cs.OnButtonClick(at 'Go', note 'a'); cs.ReleaseButtonListener(at('Go').GameObject)", "a")]
    [InlineData("Go", "cs.OnButtonClick(at 'Go', note 'a'); cs.SetButtonInteractable(cs.GetButton(at 'Go'), false)", "")]
    [InlineData("Picture", "cs.AddButtonListener(at 'Picture', note 'a')", "a")]
    [InlineData("Picture", "for i = 1, 2 do cs.AddListener(at 'Picture', note(i)) end", "1")]          // The first one starts the cooldown.
    [InlineData("Picture", "for i = 1, 2 do cs.AddListener(at 'Picture', note(i), true) end", "1 2")]
    [InlineData("Picture",
        "local p = part('Picture', 'Image'); cs.AddListener(p, note 'a'); cs.ReleaseListener(p); cs.ReleaseListener(at 'Picture')", "a")]
    [InlineData("Picture",
        "cs.AddListener(at 'Picture', note 'a'); cs.AddOnUpListener(at 'Picture', note 'up'); cs.ReleaseListener(at('Picture').GameObject)", "")]
    [InlineData("Picture", "cs.AddListener(at 'Picture', nil); cs.AddOnDownListener(at 'Picture', nil)", "")]
    [InlineData("Picture",
        "for i = 1, 2 do cs.AddOnClickListenerToButton(at 'Picture', note(i)) end; cs.AddButtonDoubleClickListener(at 'Picture', note 'twice')",
        "1 2")]
    [InlineData("Picture", "cs.AddOnClickListenerToButton(at 'Picture', note 'a'); cs.AddOnDownListenerToButton(at 'Picture', note 'down');"
        + "cs.ReleaseMultiButtonListener(at 'Picture')", "down")]
    public void A_tap_calls_the_bound_functions(string widget, string script, string expected)
    {
        OpenWidgets();
        Run(script);
        Tap(widget);
        // A click on a widget that also listens for double clicks is not certain until a second
        // tap has failed to come, so the wait has to precede the reading.
        Seconds(0.5f);
        Assert.Equal(expected, Heard());
    }

    [Fact]
    public void Two_quick_taps_are_a_double_click_and_each_drag_event_is_reported()
    {
        OpenWidgets();
        // The second double click listener replaces the first, unlike plain click listeners of
        // this kind, which add up.
        Run("""
            cs.AddOnClickListenerToButton(at "Picture", note "once")
            for i = 1, 2 do cs.AddButtonDoubleClickListener(at "Picture", note("twice" .. i)) end
            cs.AddOnDragListener(at "Go", note "drag", true)
            """);
        // The two taps follow each other without a pause and are taken as one double click; the
        // word once must not be heard.
        Tap("Picture");
        Tap("Picture");
        Seconds(0.5f);
        // The swipe is made in three steps, and each one yields a drag event.
        Swipe("Go", 90, 0, 3);
        Assert.Equal("twice2 drag drag drag", Heard());
    }

    [Fact]
    public void A_failing_click_listener_is_logged_and_called_again()
    {
        OpenWidgets();
        // The script reports click before it fails, so the test can tell a listener that ran and
        // broke from one that was not called. The final true lets the second tap through although
        // it follows at once.
        Run("cs.OnButtonClick(at 'Go', function() tell 'click'; error 'broken' end, true)");
        Tap("Go");
        Tap("Go");
        Assert.Equal("click click", Heard());
        // A failure leaves two entries, the script error with its line and a message naming the
        // button. Two taps make four, and the total below rules out others.
        Assert.Equal(2, Errors.Count(error => error.StartsWith("test.lua:1: broken")));
        Assert.Equal(2, Errors.Count(error => error.StartsWith("Go (RectTransform) error click call!")));
        Assert.Equal(4, Errors.Count);
        Errors.Clear();
    }

    [Fact]
    public void A_field_reports_its_text_when_editing_ends()
    {
        OpenWidgets();
        // The second action is bound through the panel and a name, and must replace the one bound
        // through the component.
        Run("""
            cs.SetInputFieldEndEditAction(part("Field", "InputField"), note "old")
            cs.SetInputFieldEndEditAction(panel, "Field", note "new")
            cs.SetInputFieldText(panel.Transform, "Field", "Ilka")
            """);
        Part<InputField>("Field").Activate();
        Frames(2);
        // Tapping another widget takes the focus from the field, and that ends the editing.
        Tap("Go");
        // Go is no input field, so its text comes back empty and nothing follows the colon.
        Run("tell(cs.GetInputFieldText(panel.Transform, 'Field'), cs.GetInputFieldText(panel.Transform, 'Go'))");
        Assert.Equal("new:Ilka Ilka:", Heard());
    }

    /// <summary>
    /// Toggle listeners replace each other (2:true), while dropdown listeners add up (2.0 twice).
    /// ShowDropdownValue changes the value silently, SetDropdownValue raises the event. Slider
    /// values are clamped: with limits 5 and 9 the value starts at 5, and setting 12 reports 9. A
    /// bar parts scripts between which time passes: in the first case the second click falls into
    /// the cooldown and the third, after the bar, counts again, giving two. The dropdown overloads
    /// that take a transform have no effect here: reading gives 0 although 2 was set, and clearing
    /// leaves all 3 options.
    /// </summary>
    [Theory]
    [InlineData("b = cs.GetButton(panel, 'Go'); cs.AddListener(b, note 'a'); cs.ClickButton(b); cs.ClickButton(b) | cs.ClickButton(b)", "a a")]
    [InlineData("for i = 1, 2 do cs.AddToggleListener(at 'Check', note(i)) end; cs.SetToggleOn(at 'Check', true); tell(cs.IsToggleOn(at 'Check'))",
        "2:true true")]
    [InlineData("local t = cs.GetToggle(panel, 'Check'); cs.AddListener(t, note 'a'); cs.ClearValueChangeListener(t); cs.SetToggleOn(t, true)", "")]
    [InlineData("cs.SetToggleAble(at 'Check', false); tell(cs.GetToggle(at 'Check').Interactable, cs.GetTogglesInChild(panel).Count, "
        + "cs.IsToggleOn(at 'Go'))", "false:3:false")]
    [InlineData("cs.SetToggleOn(at 'Tabs/A', true); cs.SetAllTogglesOff(cs.GetToggleGroup(panel, 'Tabs')); tell(cs.IsToggleOn(at 'Tabs/A'))",
        "false")]
    [InlineData("cs.AddListener(cs.GetToggle(at 'Tabs/A'), nil); colour(cs.GetTextColor(at 'Tabs/A/Text')); cs.SetToggleOn(at 'Tabs/A', true);"
        + "colour(cs.GetTextColor(at 'Tabs/A/Text'))", "0:0:1:1 1:0:0:1")]
    [InlineData("cs.SetSliderMinMaxValue(at 'Bar', 5, 9); tell(cs.GetSliderValue(at 'Bar')); cs.AddListener(cs.GetSlider(at 'Bar'), tell); "
        + "cs.SetSliderValue(panel, 'Bar', 12);"
        + "cs.ReleaseListener(cs.GetSlider(at 'Bar')); cs.SetSliderValue(at 'Bar', 6)", "5 9")]
    [InlineData("cs.AddListener(cs.GetScrollView(at 'List'), note 'moved'); cs.SetAnchoredPosition(at 'List/Content', 0, 60)", "moved")]
    [InlineData("cs.AddListener(cs.GetScrollView(at 'List'), note 'moved'); "
        + "cs.AddScrollRectListener(cs.GetScrollView(at 'List'), function(p) tell(p.y) end); "
        + "cs.SetAnchoredPosition(at 'List/Content', 0, 60)", "0.8")]
    [InlineData("cs.OnIsScrollRectScrollingListener(cs.GetScrollView(at 'List'), tell, 0, 100); cs.SetAnchoredPosition(at 'List/Content', 0, 60) |"
        + " cs.SetAnchoredPosition(at 'List/Content', 0, 300)", "true false")]
    [InlineData("local d = choices(); for i = 1, 2 do cs.AddDropdownListener(at 'Choice', say) end; cs.SetDropdownValue(d, 2); "
        + "tell(cs.GetDropdownValue(d), cs.GetDropdownValue(at 'Choice'))", "2.0 2.0 2:0")]
    [InlineData("local d = choices(); cs.AddDropdownListener(d, say); cs.AddListener(d, note 'a'); cs.ShowDropdownValue(d, 1); "
        + "cs.ClearDropdownListener(d); cs.SetDropdownValue(d, 2)", "a")]
    [InlineData("local d = choices(); cs.DropdownClearOptions(d); cs.DropdownAddOption(d, 'a'); cs.SetDropdownValue(d, 0); "
        + "say(part('Choice/Text', 'Text').Value)", "a")]
    [InlineData("local d = choices(); cs.SetDropdownValue(d, 2); cs.DropdownClearOptions(d); cs.DropdownAddOption(d, 'a'); "
        + "tell(cs.GetDropdownValue(d)); d:Show(); say(part('Choice/Text', 'Text').Value)", "0 a")]
    [InlineData("local d = choices(); cs.DropdownClearOptions(at 'Choice'); cs.ShowDropdownCaptionText(d, 'any'); "
        + "tell(d.Options.Count, part('Choice/Text', 'Text').Value);"
        + "cs.DropdownClearOptions(d); tell(d.Options.Count)", "3:any 0")]
    [InlineData("local go = at('Row').GameObject; tell(cs.getCanvasGroup(go)); cs.setCanvasGroupAlpha(cs.RequireCanvasGroup(go), 0.25); "
        + "tell(cs.getCanvasGroup(go).Alpha)", "nil 0.25")]
    [InlineData("cs.MoveToItem(at 'Row', at 'Row/C'); tell2(at('Row').AnchoredPosition); "
        + "tell(cs.PathInfo(at 'Row/A/Deep'):match '^[^/]+/[^/]+/Test/(.*)', cs.PathInfo(nil))", "-400:-7 Row/A/Deep:")]
    [InlineData("local b = part('Go', 'Button'); cs.ClearButtonTransition(b); say(tostring(b.Transition))", "None")]
    public void Setting_controls_raises_their_events(string script, string expected) => Check("""
        function choices()
          local list = cs.GetDropdown(panel, "Choice")
          for _, name in ipairs { "x", "y", "z" } do cs.DropdownAddOption(list, name) end
          return list
        end
        """ + "\n" + script, expected, """
        <Node name="Tabs"><c.ToggleGroup/>
          <Toggle name="A" group="@Tabs"><Text><c.ToggleTextColorHandler toggleOn="red" toggleOff="blue"/></Text></Toggle>
          <Toggle name="B" group="@Tabs"/>
        </Node>
        """);

    /// <summary>
    /// The expected text lists interactable and grey, then the label's colour and its effect's
    /// colour. Disabling remembers the original red and blue once: a second disabling neither
    /// changes the look nor overwrites them, so SetButtonAble still restores them in the third
    /// case. SetButtonAble acts on a button that is not interactable; in the fourth case it was
    /// made interactable beforehand, so grey and black remain. The last two cases show that an
    /// inactive button is treated alike.
    /// </summary>
    [Theory]
    [InlineData("cs.SetButtonDisableDefault(b)", "false:true 1:1:1:1 0.58:0.58:0.58:1")]
    [InlineData("cs.SetButtonDisableDefault(b); cs.SetButtonDisable(b, black, black)", "false:true 1:1:1:1 0.58:0.58:0.58:1")]
    [InlineData("cs.SetButtonDisable(b, black, black); cs.SetButtonDisableDefault(b); cs.SetButtonAble(b)", "true:false 1:0:0:1 0:0:1:1")]
    [InlineData("cs.SetButtonDisable(b, black, black); cs.SetButtonInteractable(b, true); cs.SetButtonAble(b)", "true:true 0:0:0:1 0:0:0:1")]
    [InlineData("cs.SetButtonInteractable(b, false); cs.SetImageGrey(cs.GetImage(b)); cs.SetButtonAble(b)", "true:false 1:0:0:1 0:0:1:1")]
    [InlineData("cs.SetActive(b, false); cs.SetButtonDisableDefault(b)", "false:true 1:1:1:1 0.58:0.58:0.58:1")]
    [InlineData("cs.SetButtonDisableDefault(b); cs.SetActive(b, false); cs.SetButtonAble(b)", "true:false 1:0:0:1 0:0:1:1")]
    public void A_disabled_button_is_grey_and_its_colours_are_restored(string script, string expected) => Check($"""
        local b, label, black = cs.GetButton(panel, "Go"), part("Go/Text", "Text"), new.GetColor(0, 0, 0)
        {script}
        tell(b.Interactable, grey "Go"); colour(cs.GetTextColor(label)); colour(cs.GetTextEffectColor(label))
        """, expected);
}
