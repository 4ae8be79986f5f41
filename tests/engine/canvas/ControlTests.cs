/*
 * Checks text fields, scrolling lists, toggles, sliders and row layouts by playing touches, typed
 * text and keys into the simulated window. Touch positions are in canvas units from the centre,
 * and the helpers of InterfaceTest advance a frame after each event, so a test reads the state
 * straight after a call. AddField, AddTabs and AddList build the controls. Their sizes decide the
 * coordinates used in the tests, so they must be changed together.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ControlTests : InterfaceTest
{
    [Fact]
    public void Composed_Chinese_text_is_entered()
    {
        var field = AddField();
        Tap(0, 0);
        Assert.True(Device.Window.IsTyping);

        // Text that is still being composed appears in the label but is not part of the value.
        Type("ni hao", InputEventKind.Composition);
        Assert.Equal("ni hao", field.Label!.Value);
        Assert.Equal("", field.Value);

        // The composition is emptied before the finished text arrives as ordinary input.
        Type("", InputEventKind.Composition);
        Type("你好");
        Type("\b");
        Assert.Equal("你", field.Value);

        string? ended = null;
        field.Ended.Add(text => ended = text);
        // The field reaches 100 units sideways and 20 up and down, so this tap lands outside,
        // which ends the typing and reports the value.
        Tap(300, 300);
        Assert.Equal("你", ended);
        Assert.False(Device.Window.IsTyping);
    }

    [Theory]
    [InlineData(InputKind.Number, 0, "1a2", "12", "12")]
    [InlineData(InputKind.Line, 3, "abcde", "abc", "abc")]
    [InlineData(InputKind.Password, 0, "key", "key", "•••")]
    public void A_field_filters_its_input(InputKind kind, int most, string typed, string value, string shown)
    {
        // A limit of 0 means no limit, as "key" comes through whole. Characters that don't fit the
        // kind are dropped one by one, so "1a2" leaves "12". A password changes what is shown, not
        // the value.
        var field = AddField();
        (field.Accepts, field.MostCharacters) = (kind, most);
        Tap(0, 0);
        Type(typed);

        Assert.Equal(value, field.Value);
        Assert.Equal(shown, field.Label!.Value);
    }

    [Fact]
    public void Dragging_a_list_scrolls_and_clicks_nothing()
    {
        var (scroll, clicks) = AddList(20);
        Step();
        Assert.Equal(1, scroll.VerticalNormalizedPosition, 0.001f);

        // The first move only starts the drag. The content then follows from that point, so moving
        // from 0 to 100 scrolls by 100 and not by the 150 since the press.
        Press(0, -50);
        MoveTo(0, 0);
        MoveTo(0, 100);
        Assert.Equal(100, scroll.Content!.AnchoredPosition.y, 0.5f);
        Release(0, 100);
        Assert.Empty(clicks);

        // Ends the movement left over from the drag, which could otherwise shift the content away
        // from the position set next.
        scroll.StopMovement();
        scroll.VerticalNormalizedPosition = 0;
        Step();
        // 20 rows of 40 units make 800, of which 200 are visible, so the end of the list is at
        // 600. The last row then covers -100 to -60, where the tap lands.
        Assert.Equal(20 * 40 - 200, scroll.Content.AnchoredPosition.y, 0.5f);
        Tap(0, -90);
        Assert.Equal([19], clicks);
    }

    [Theory]
    [InlineData(720, 12, 0)]
    [InlineData(2160, 12, 1)]
    [InlineData(2160, 40, 0)]
    public void A_finger_that_slips_a_little_still_clicks(int screenHeight, int slip, int clicked)
    {
        var (_, clicks) = AddList(20);
        Device.Window.Resize(screenHeight * 16 / 9, screenHeight);
        Step();
        Press(0, 0);
        // The slip is given in pixels, and Finger multiplies by the scale again. The tolerance
        // grows with the screen: 12 pixels are too many at a height of 720, but are just 4 units
        // at 2160, where 40 pixels are about 13 units and start a drag.
        Release(0, -slip / Canvas.ScaleFactor);
        Assert.Equal(clicked, clicks.Count);
    }

    [Fact]
    public void An_overstretched_list_springs_back()
    {
        var (scroll, _) = AddList(20);
        Step();
        Press(0, 0);
        MoveTo(0, -20);
        MoveTo(0, -90);
        // The list is already at its start, so the 70 units pulled after the drag began move it by
        // less than the finger went. After the release, 30 frames are enough to bring it back to
        // 0.
        Assert.InRange(scroll.Content!.AnchoredPosition.y, -89, -10);
        Release(0, -90);
        Step(30);

        Assert.Equal(0, scroll.Content.AnchoredPosition.y, 0.5f);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(2)]
    public void A_list_that_is_sent_to_its_start_before_its_layout_is_there_at_once(int rows)
    {
        var (scroll, _) = AddList(rows);
        // Set before the first step, while the content has no height from its rows yet. The
        // position must hold once the layout has run, also for 2 rows, which are shorter than the
        // viewport.
        scroll.VerticalNormalizedPosition = 1;
        Step();
        Assert.Equal(0, scroll.Content!.AnchoredPosition.y, 0.01f);
    }

    [Fact]
    public void A_list_follows_its_first_finger()
    {
        var (scroll, _) = AddList(20);
        Step();
        Press(0, 0);
        MoveTo(0, 20);
        // A second finger goes down, moves and lifts on the same list, in steps of 20 pixels.
        var other = new Vector2(Screen.Width, Screen.Height) / 2 + Vector2.Down * 80;
        foreach (var kind in new[] { InputEventKind.FingerDown, InputEventKind.FingerMove, InputEventKind.FingerUp })
        {
            Device.Window.Push(new InputEvent(kind) { Finger = 1, Position = other += Vector2.Up * 20 });
            Step();
        }
        MoveTo(0, 60);
        // The distance is that of the first finger, from 20 to 60. Neither the moves nor the
        // release of the other finger may disturb its drag.
        Assert.Equal(40, scroll.Content!.AnchoredPosition.y, 0.5f);
    }

    [Fact]
    public void Only_one_toggle_of_a_group_is_on()
    {
        var toggles = AddTabs();
        Tap(0, 0);
        Tap(100, 0);
        // A second tap on the toggle that is on must not switch it off, since the group doesn't
        // allow all to be off here.
        Tap(100, 0);

        Assert.Equal([false, true, false], toggles.Select(toggle => toggle.On));
    }

    [Fact]
    public void The_toggle_that_was_chosen_last_is_on()
    {
        var toggles = AddTabs();
        toggles[2].On = true;
        // While inactive, the toggles must still obey SwitchAllOff and remember the last choice: 2
        // and then 1 are switched on, and just 1 is left on when they return.
        foreach (var toggle in toggles) toggle.GameObject.SetActive(false);
        toggles[0].Group!.SwitchAllOff();
        Assert.False(toggles[2].On);
        toggles[2].On = true;
        toggles[1].On = true;
        foreach (var toggle in toggles) toggle.GameObject.SetActive(true);
        Assert.Equal([false, true, false], toggles.Select(toggle => toggle.On));

        var chosen = -1;
        for (var i = 0; i < 3; i++)
        {
            // A copy for the closure, because all passes of a for loop share one variable.
            var number = i;
            toggles[i].Changed.Add(on => chosen = on ? number : chosen);
        }
        toggles[0].Group!.AllowsAllOff = true;
        // A listener that changes the group in the middle of a change: switching 2 on turns 1 off,
        // and that switches 0 on. The latest choice wins, so 0 stays on, and its event must also
        // be the last to report a toggle as on.
        toggles[1].Changed.Add(on => toggles[0].On |= !on);
        toggles[2].On = true;
        Assert.Equal([true, false, false], toggles.Select(toggle => toggle.On));
        Assert.Equal(0, chosen);
    }

    [Fact]
    public void A_slider_follows_the_finger()
    {
        var slider = Put<Image>("slider", Vector2.Zero, new Vector2(200, 20)).GameObject.Add<Slider>();
        slider.Max = 10;
        Step();

        // The slider is 200 units wide and centred, so -100 to 100 stands for 0 to 10, and 50
        // gives 7.5. Once pressed, it follows a finger that leaves it upwards, and beyond its end
        // the value stops at Max.
        Press(0, 0);
        Assert.Equal(5, slider.Value, 0.01f);
        MoveTo(50, 300);
        Assert.Equal(7.5f, slider.Value, 0.01f);
        MoveTo(500, 0);
        Assert.Equal(10, slider.Value);
    }

    [Fact]
    public void Rows_grow_with_their_texts()
    {
        var rows = Put<RowLayoutGroup>("rows", Vector2.Zero, new Vector2(200, 10));
        (rows.Spacing, rows.Padding, rows.ControlsHeight, rows.Stretches) = (5, new Padding(10, 10, 20, 20), true, true);
        rows.GameObject.Add<ContentFitter>().Height = true;
        var first = Put<Text>("first", Vector2.Zero, new Vector2(1, 1), rows);
        var second = Put<Text>("second", Vector2.Zero, new Vector2(1, 1), rows);
        (first.Value, second.Value) = ("一行", "一行");
        Step();
        var line = first.RectTransform.Rect.Height;
        // The width of 200 less 10 of padding on either side.
        Assert.Equal(180, first.RectTransform.Rect.Width, 0.01f);
        // Two lines, 20 of padding above and below, and 5 of spacing between them.
        Assert.Equal(2 * line + 45, ((RectTransform)rows.Transform).Rect.Height, 0.01f);

        first.Value = "这是一段很长的文字，所以需要好几行才能显示出来";
        Step();

        Assert.True(first.RectTransform.Rect.Height > 2 * line);
        // The upper edge of the second row, measured from the top of the group: padding, first
        // row, spacing.
        Assert.Equal(-20 - first.RectTransform.Rect.Height - 5, second.RectTransform.AnchoredPosition.y + second.RectTransform.Rect.Height / 2,
            0.01f);
    }

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(true, "\n")]
    public void A_drag_selects_from_where_the_finger_went_down(bool wasTapped, string typed)
    {
        var field = AddField();
        field.Value = string.Concat(Enumerable.Repeat("Lantern ", 20));
        if (wasTapped) Tap(0, 0);
        // Makes sure of the starting state: after a tap in the middle the caret is already inside
        // the text, otherwise it isn't.
        Assert.Equal(wasTapped, field.Caret is > 5 and < 30);
        Type(typed);
        // The label is 180 units wide and starts at -90, so this is just before the first
        // character. The selection must begin here, at 0, and not at -60, where the finger has
        // moved far enough to drag.
        Press(-89, 0);
        MoveTo(-60, 0);
        MoveTo(0, 0);
        Release(0, 0);
        Assert.Equal(0, field.Anchor);
        Assert.InRange(field.Caret, 5, 30);
    }

    [Theory]
    [InlineData(KeyCode.A, KeyCode.A, "")]
    [InlineData(KeyCode.Q, KeyCode.A, "")]   // a French keyboard
    [InlineData(KeyCode.A, KeyCode.Q, "Lanter")]
    public void Control_and_the_letter_A_within_one_frame_select_all_text(KeyCode place, KeyCode letter, string left)
    {
        var field = AddField();
        field.Value = "Lantern";
        field.Activate();
        Step();
        // All five events arrive before a single step, so Control is already up again when the
        // frame ends. The field has to judge the letter by the keys held at that moment in the
        // sequence. What counts is the letter and not the place of the key: if the key at A types
        // a Q, nothing is selected and Backspace removes one character.
        foreach (var (kind, key) in ((InputEventKind, KeyCode)[])[(InputEventKind.KeyDown, KeyCode.LeftControl), (InputEventKind.KeyDown, place),
            (InputEventKind.KeyUp, place), (InputEventKind.KeyUp, KeyCode.LeftControl), (InputEventKind.KeyDown, KeyCode.Backspace)])
            Device.Window.Push(new InputEvent(kind) { Key = key, Letter = key == place ? letter : key });
        Step();
        Assert.Equal(left, field.Value);
    }

    private Toggle[] AddTabs()
    {
        var group = Put<ToggleGroup>("tabs", Vector2.Zero, Vector2.One);
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            // Tabs of 90 units, 100 apart, leave gaps, so a tap at 0, 100 or 200 hits exactly one.
            var toggle = Put<Image>("tab", new Vector2(i * 100, 0), new Vector2(90, 40)).GameObject.Add<Toggle>();
            toggle.Group = group;
            return toggle;
        }).ToArray();
        Step();
        return toggles;
    }

    private InputField AddField()
    {
        var field = Put<Image>("field", Vector2.Zero, new Vector2(200, 40)).GameObject.Add<InputField>();
        // The label is a child of the field and 10 units narrower on either side, which matters to
        // tests that press near the first character.
        field.Label = Put<Text>("label", Vector2.Zero, new Vector2(180, 30), field);
        Step();
        return field;
    }

    /// <summary>Rows of 40 units in a viewport of 200.</summary>
    private (ScrollRect Scroll, List<int> Clicks) AddList(int rows)
    {
        var clicks = new List<int>();
        var scroll = Put<Image>("list", Vector2.Zero, new Vector2(200, 200)).GameObject.Add<ScrollRect>();
        scroll.GameObject.Add<RectMask>();
        var content = Put<RowLayoutGroup>("content", Vector2.Zero, new Vector2(200, 0), scroll);
        content.GameObject.Add<ContentFitter>().Height = true;
        // Anchors and pivot at the top centre make AnchoredPosition.y 0 at the start of the list
        // and larger the further it is scrolled down.
        scroll.Content = (RectTransform)content.Transform;
        (scroll.Content.AnchorMin, scroll.Content.AnchorMax, scroll.Content.Pivot) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1),
            new Vector2(0.5f, 1));
        for (var i = 0; i < rows; i++)
        {
            // Each button needs its own copy of the row number; a captured loop variable would
            // report the final count for all rows.
            var number = i;
            Put<Image>("row", Vector2.Zero, new Vector2(200, 40), content).GameObject.Add<Button>().Clicked.Add(() => clicks.Add(number));
        }
        return (scroll, clicks);
    }
}
