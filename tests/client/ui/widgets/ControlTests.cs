/*
 * Drives menus, tabs, buttons, slots, wheels, item cells and other controls with simulated touches
 * and checks what scripts hear and what is shown. A typical test opens a small panel from markup,
 * attaches Lua callbacks that say a word, taps or drags, and compares the words returned by Heard,
 * which also empties the record. Press, MoveTo and Lift split a gesture so that something can
 * change while the finger is down. Frames and Seconds let layout, animations and delayed clicks
 * finish before the next assertion.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Touch input on controls.</summary>
public sealed class ControlTests : WidgetTest
{
    [Theory]
    [InlineData(UITreeAligment.TopBottom)]
    [InlineData(UITreeAligment.Heel)]
    public void A_tree_expands_one_entry_at_a_time_and_reports_the_selection(UITreeAligment aligment)
    {
        Open("""<Node name="Menu" xy="0 300"/>""");
        // The entries hold three, one and no items. The callback gets the entry counted from 0 and
        // the item counted from 1, with item 0 standing for the header itself.
        Run("""
            tree = cs.NewUITree()
            for name, items in ipairs { { "a", "b", "c" }, { "d" }, {} } do
              local entry = tree:NewUITreeData(name, name == 1 and "Atlas00/lock" or nil)
              for _, item in ipairs(items) do entry:Add(item) end
            end
            tree:CreateUITreeLua(at "Menu", function(entry, item, on) say(entry, item, tostring(on)) end, nil, ...)
            tree.objPrefab.Name = "Tree"
            """, (int)aligment);
        Frames(1);
        Tap("Menu/Tree/0");
        Frames(5);
        // A header is 60 high and an item 48. With three items open, the second header lies at
        // -(60 + 3 * 48) = -204 and the third 60 lower.
        Assert.Equal([0, -204, -264], Headers());
        Tap("Menu/Tree/0/View/Group/2");
        Tap("Menu/Tree/1");
        Frames(5);
        // Opening entry 1 first switches off entry 0 and its selected item, then reports itself.
        // Only one entry is open afterwards, so the third header lies at -(60 + 60 + 48) = -168.
        Assert.Equal("0:0:true 0:2:true 0:0:false 0:2:false 1:0:true", Heard());
        Assert.Equal([0, -60, -168], Headers());
        Assert.Equal((false, 3 * 60 + 48), (Shows("Menu/Tree/0/View/Group"), At("Menu/Tree").Rect.Height));

        // Selecting from a script opens the entry as well, hence the height of three headers and
        // three items.
        Run("tree:SelToggleStatet(0, 3)");
        Seconds(0.5f);
        Assert.EndsWith("0:3:true", Heard());
        Assert.Equal(3 * 60 + 3 * 48, At("Menu/Tree").Rect.Height);
        Tap("Menu/Tree/0");
        Frames(5);
        Assert.Equal([0, -60, -120], Headers());

        // The call only empties the record, so that the later comparison sees nothing but the next
        // tap.
        Heard();
        Run("cs.SetActive(at 'Menu/Tree/1', false)");
        Frames(5);
        Tap("Menu/Tree/0");
        Frames(5);
        // The hidden header takes up no room, so entry 2 follows directly after the three items at
        // -(60 + 144). Item 3, selected earlier, is not reported again.
        Assert.Equal(("0:0:true", -204), (Heard(), At("Menu/Tree/2").AnchoredPosition.y));

        IEnumerable<float> Headers() => Enumerable.Range(0, 3).Select(i => At($"Menu/Tree/{i}").AnchoredPosition.y);
    }

    [Fact]
    public void The_selected_tab_uses_the_style_of_its_template()
    {
        Open("""
            <Image name="On" sprite="Atlas00/btn_gold" active="0"><Text color="red"/></Image>
            <Image name="Off" sprite="Atlas00/btn_blue" active="0"><Text color="blue"/></Image>
            <Cols name="Tabs"><c.SwitchPageGroup/><Button name="A" wh="100 50"><Text/></Button><Button name="B" wh="100 50"><Text/></Button></Cols>
            """);
        // On and Off are inactive templates: the group copies their sprite and text colour to the
        // selected tab and to the others.
        Run("""
            tabs = part("Tabs", "SwitchPageGroup")
            tabs:InitWithChild(at "On", at "Off")
            tabs:BindFunction(function(index) say(index) end)
            tabs:BindButton(at "Tabs/A", 0)
            tabs:BindButton(at "Tabs/B", 1, function() say "own" end)
            """);
        Tap("Tabs/B");
        // The function of the group runs before the tab's own one. The index reaches Lua as a
        // floating-point number and therefore prints as 1.0.
        Assert.Equal(("1.0 own", Color.Blue, Color.Red), (Heard(), Part<Text>("Tabs/A/Text").Color, Part<Text>("Tabs/B/Text").Color));
        Assert.Same(Part<Image>("On").Sprite, Part<Image>("Tabs/B").Sprite);
        // This function empties the group while one of its clicks is being handled. Nothing may be
        // said by either tap, not even by the function that belongs to B.
        Run("tabs:BindFunction(function() tabs:Clear() end)");
        Tap("Tabs/B");
        Tap("Tabs/A");
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_button_keeps_the_picture_that_its_click_has_set()
    {
        Open("""
            <Image name="Next" active="0" sprite="Atlas00/lock"/>
            <Button name="Go" wh="200 60" sprite="Atlas00/btn_blue" transition="Sprite" pressedSprite="Atlas00/btn_gold"/>
            """);
        Run("cs.OnButtonClick(at 'Go', function() part('Go', 'Image').Sprite = part('Next', 'Image').Sprite end, true)");
        Tap("Go");
        // Moving the pointer away makes the button return to its normal state. That transition
        // must not bring back btn_blue over the picture set by the click.
        Device.Window.Push(new InputEvent(InputEventKind.MouseMove) { Position = new(3, 3) });
        Frames(2);
        Assert.Equal("lock", Part<Image>("Go").Sprite!.Name);
    }

    [Fact]
    public void A_combo_box_reports_every_selection_and_closes_on_a_press_outside()
    {
        Open("""
            <Button name="Other" xy="300 0"/>
            <Image name="Box" wh="200 40" hit="1"><c.ComboBox items="red;green;blue"/><Text/>
              <Scroll name="Overlay" a="b" pivot="0.5 1" wh="200 0">
                <Node name="Content" a="t" pivot="0.5 1" wh="200 0"><Button name="Item" a="t" pivot="0.5 1" wh="200 40"><Text/></Button></Node>
              </Scroll>
            </Image>
            """);
        var changes = new List<int>();
        Part<ComboBox>("Box").OnSelectionChanged = changes.Add;
        RestThumb();
        Run("cs.AddComboBoxListener(part('Box', 'ComboBox'), say)");
        // The list shows three rows, so a tap on its centre picks the middle one, green, with
        // index 1. The second round picks the same row again.
        for (var i = 0; i < 2; i++)
        {
            Tap("Box");
            Tap("Box/Overlay");
        }
        // The script listener hears both selections, while OnSelectionChanged is called only once
        // because the index stays 1 the second time.
        Assert.Equal(("1 1", "green", false), (Heard(), TextAt("Box/Text"), Shows("Box/Overlay")));
        Assert.Equal([1], changes);

        Tap("Box");
        // No control lies at this point, so the list stays open; a press on another control closes
        // it.
        Tap("Box", new(-400, 0));
        Assert.True(Shows("Box/Overlay"));
        Tap("Other");
        Assert.False(Shows("Box/Overlay"));
        // New items keep the selected index 1, so the text becomes the second of them.
        Part<ComboBox>("Box").Items = ["one", "two"];
        Assert.Equal("two", TextAt("Box/Text"));
    }

    [Fact]
    public void A_double_click_is_not_a_click_and_a_forwarded_click_is_reported_once()
    {
        Open("""<Image name="Twice" xy="-200 0" hit="1"/><Button name="Below"/><Image name="Glass" hit="1"><c.PassButton/></Image>""");
        Run("""
            cs.AddOnClickListenerToButton(at "Twice", function() say "click" end)
            cs.AddButtonDoubleClickListener(at "Twice", function() say "double" end)
            cs.AddListener(part("Below", "Button"), function() say "below" end, true)
            cs.AddOnDownListener(at "Below", function() say "down" end)
            """);
        // The first two taps form the double click. The third starts anew and is held back,
        // because a fourth could still follow; it counts as a click only once the waiting time has
        // passed.
        for (var i = 0; i < 3; i++) Tap("Twice");
        Assert.Equal("double", Heard());
        Seconds(0.3f);
        Tap("Glass");
        // The click is the delayed third tap. The other two words come from Below, which receives
        // the press and the click through the glass once each.
        Assert.Equal("click down below", Heard());

        // A disabled button must report neither kind of click, not even after the waiting time.
        Part<Button>("Twice").Interactable = false;
        for (var i = 0; i < 3; i++) Tap("Twice");
        Seconds(0.3f);
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_button_under_glass_is_released_even_if_the_finger_has_left_it()
    {
        Open("""<Button name="Below"/><Image name="Glass" hit="1"><c.PassButton/></Image>""");
        Run("cs.AddOnDownListener(at 'Below', function() say 'down' end); cs.AddOnUpListener(at 'Below', function() say 'up' end)");
        Press(OnScreen("Glass"));
        // The finger leaves the glass before it is lifted. Below has received the press and must
        // receive the release too, or it would stay pressed.
        MoveTo(new(3, 3));
        Lift();
        Assert.Equal("down up", Heard());

        // With its target hidden, the glass must swallow the tap without calling a listener.
        At("Below").GameObject.SetActive(false);
        Frames(1);
        Tap("Glass");
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_field_under_glass_takes_letters_until_something_else_is_tapped()
    {
        Open("""<Input name="Below"/><Image name="Glass" hit="1"><c.PassButton/></Image><Button name="Go" xy="300 0"/>""");
        // The tap lands on the glass but has to give the field below the focus, otherwise the
        // typed letters go nowhere.
        Tap("Glass");
        Device.Window.Push(new InputEvent(InputEventKind.Text) { Text = "Ilka" });
        Frames(1);
        Assert.Equal(("Ilka", true), (Part<InputField>("Below").Value, Device.Window.IsTyping));
        Tap("Go");
        Assert.False(Device.Window.IsTyping);
    }

    [Fact]
    public void A_slot_keeps_the_colour_that_a_script_has_set()
    {
        Open("""<Image name="Slot" hit="1"><c.UIDrop m_ContainerImage="@Slot"/></Image>""");
        Part<Image>("Slot").Color = Color.Green;
        // Nothing is being dragged, so neither passing over the slot nor hiding it may reset the
        // colour to one remembered from before the script changed it.
        Tap("Slot");
        MoveTo(new(3, 3));
        At("Slot").GameObject.SetActive(false);
        Assert.Equal(Color.Green, Part<Image>("Slot").Color);
    }

    [Theory]
    [InlineData(false, "lock")]
    [InlineData(true, "dot")]
    public void A_picture_is_dragged_to_a_slot_that_is_highlighted(bool exchange, string leftBehind)
    {
        Open($"""
            <Image name="From" xy="-200 0" sprite="Atlas00/lock" hit="1"><c.UIDrag/></Image>
            <Image name="To" xy="200 0" sprite="Atlas00/dot" hit="1">
              <c.UIDrop m_ContainerImage="@To" m_ReceivingImage="@To" m_IsExchange="{exchange}"/>
            </Image>
            <Image name="lock" sprite="Atlas00/lock"/><Image name="dot" sprite="Atlas00/dot"/>
            """);
        // The slots are 400 apart, so this pull stops exactly over To with the finger still down.
        // The dragged icon and the red highlight exist only until the lift.
        Pull("From", 400, 0);
        var icon = GameObject.Find("DraggingIcon")!;
        Assert.True(Vector3.Distance(At("To").Position, icon.Transform.Position) < 0.001f);
        Assert.Equal((Color.Red, At("From").GameObject.Layer), (Part<Image>("To").Color, icon.Layer));
        Lift();
        Frames(1);
        // The engine overloads == so that a destroyed object equals null. The reference itself is
        // still set, so Assert.Null would fail here.
        Assert.True(icon == null);
        Assert.Equal((Part<Image>("lock").Sprite, Color.White), (Part<Image>("To").Sprite, Part<Image>("To").Color));
        // Without exchange From keeps its lock; with exchange it receives the dot that To has
        // shown.
        Assert.Same(Part<Image>(leftBehind).Sprite, Part<Image>("From").Sprite);
    }

    [Fact]
    public void A_button_forwards_a_drag_to_the_list_and_is_not_clicked()
    {
        Open("""
            <Scroll name="List" wh="200 200" inertia="0"><Node name="Content" a="t" pivot="0.5 1" wh="200 900">
              <Button name="Row" a="t" pivot="0.5 1" wh="200 300"><c.EventTransmitter scrolls="@List"/></Button>
            </Node></Scroll>
            """);
        Run("cs.AddListener(part('List/Content/Row', 'Button'), function() say 'click' end, true)");
        Swipe("List", 0, 75);
        // The content follows by 60 of the 75 units. The click expected after the next tap is a
        // single one, which also proves that the swipe has not clicked the row.
        Assert.Equal(60, At("List/Content").AnchoredPosition.y, 0.1f);
        Tap("List");
        Assert.Equal("click", Heard());

        // From 60, this pull drags the content past its top edge. The row that forwards the drag
        // is then hidden before the lift, yet the list must still learn that the drag is over, or
        // it would not spring back to 0.
        Pull("List", 0, -150);
        At("List/Content/Row").GameObject.SetActive(false);
        Lift();
        Seconds(2);
        Assert.Equal(0, At("List/Content").AnchoredPosition.y, 0.5f);
    }

    /// <summary>
    /// A click listener lets the list scroll and stays silent, and a press listener speaks and
    /// still lets it scroll. A release listener keeps the gesture for itself, so the list stays at
    /// 0.
    /// </summary>
    [Theory]
    [InlineData("AddListener", 60, "")]
    [InlineData("AddOnDownListener", 60, "heard")]
    [InlineData("AddOnUpListener", 0, "heard")]   // held until the finger is lifted
    public void A_list_is_scrolled_by_a_row_that_a_script_listens_to(string listen, float scrolled, string expected)
    {
        Open("""
            <Scroll name="List" wh="200 200" inertia="0"><Node name="Content" a="t" pivot="0.5 1" wh="200 900">
              <Image name="Row" a="t" pivot="0.5 1" wh="200 300" hit="1"/>
            </Node></Scroll>
            """);
        Run($"cs.{listen}(at('List/Content/Row').GameObject, function() say 'heard' end)");
        Swipe("List", 0, 75);
        Assert.Equal((scrolled, expected), (MathF.Round(At("List/Content").AnchoredPosition.y), Heard()));
    }

    /// <summary>
    /// There are three pages, 0 to 2. A swipe to the right asks for the one before and a swipe to
    /// the left for the one after, so page 0 has no way back and page 2 none forward.
    /// </summary>
    [Theory]
    [InlineData(1, 100, "back")]
    [InlineData(1, -100, "next")]
    [InlineData(0, 100, "")]
    [InlineData(2, -100, "")]
    public void A_swipe_requests_an_existing_page(int page, float way, string expected)
    {
        Open($"""<Image name="Pages" wh="400 200" hit="1"><c.UIPage content="@Pages" m_count="3" m_maxcount="2" m_index="{page}"/></Image>""");
        Run("part('Pages', 'UIPage'):Init(400, function() say 'back' end, function() say 'next' end, 1)");
        Swipe("Pages", way, 0);
        Assert.Equal(expected, Heard());
    }

    [Fact]
    public void A_wheel_rotates_to_its_other_half_but_not_after_a_short_drag()
    {
        Open("""<Image name="Wheel" wh="600 600" hit="1"><c.RotateImage/></Image>""");
        var (wheel, events) = (Part<RotateImage>("Wheel"), new List<string>());
        (wheel.StartDrag, wheel.EndDrag) = (() => events.Add("spins"), angle => events.Add($"{angle}"));
        var rim = OnScreen("Wheel", new(0, 280));
        // Seen from the rim at radius 280, moving 12 turns the wheel by about 2 degrees and moving
        // 120 by about 23. The first falls back to 0 without an event; the others carry on to the
        // opposite half, 180 and then 0.
        foreach (var (way, angle) in new[] { (12, 0), (120, 180), (-120, 0) })
        {
            Press(rim);
            MoveTo(rim + new Vector2(way * Canvas.Above(At("Wheel"))!.ScaleFactor, 0), way == 12 ? 1 : 5);
            // While the finger is down the wheel has to follow it, so it must not rest at a
            // multiple of 180.
            Assert.NotEqual(0, MathF.Round(At("Wheel").LocalEulerAngles.z) % 180);
            Lift();
            Seconds(0.5f);
            Assert.Equal(0, Numbers.DeltaAngle(angle, At("Wheel").LocalEulerAngles.z), 0.01f);
        }
        Assert.Equal(["spins", "180", "spins", "0"], events);

        wheel.PlayGuideAnim();
        Seconds(0.25f);
        // The guide animation starts at 0 and reaches 180 by falling angles, so it passes through
        // 270 on its way.
        Assert.InRange(At("Wheel").LocalEulerAngles.z, 200, 340);
        Seconds(1);
        Assert.Equal("180", events[^1]);

        Press(rim);
        MoveTo(rim + new Vector2(200, 0));
        // Hiding the wheel in mid-drag must not leave it tilted: once shown again it completes the
        // turn from 180 to 0 and reports it.
        At("Wheel").GameObject.SetActive(false);
        Lift();
        At("Wheel").GameObject.SetActive(true);
        Seconds(0.5f);
        Assert.Equal(("0", 0), (events[^1], MathF.Round(At("Wheel").LocalEulerAngles.z)));
    }

    /// <summary>
    /// The borders lie at 90 and 270 degrees. From 271 the nearest rest is 360, which DeltaAngle
    /// treats as equal to 0.
    /// </summary>
    [Theory]
    [InlineData(89, 0)]
    [InlineData(91, 180)]
    [InlineData(269, 180)]
    [InlineData(271, 0)]
    public void A_wheel_snaps_to_the_nearest_position(float angle, float rest)
    {
        Open("""<Image name="Wheel"><c.RotateImage/></Image>""");
        Part<RotateImage>("Wheel").SetAngle(angle);
        Part<RotateImage>("Wheel").StartEnd();
        Seconds(0.25f);
        Assert.Equal(0, Numbers.DeltaAngle(rest, At("Wheel").LocalEulerAngles.z), 0.01f);
    }

    [Fact]
    public void An_item_cell_shows_its_item_and_opens_its_tip()
    {
        Table("Item", "ID,ItemType,Character,IconPath\n5,5,2,sword\n6,6,3,gold");
        Write("resources/TipsDownUp.ui.xml", "<Node/>");
        Write("Scripts/ui/TipPanel/TipsDownUp.lua", "return { Refresh = function(id, cell) say(id, cell.Name) end }");
        Open("""<Use src="ItemClassPrefab" name="Cell"/>""");
        var cell = Part<ItemClassPrefab>("Cell");
        // Item 5 shows its level but not its count of 3. Item 6 at level 0 shows only the count,
        // in full at 99999 and shortened to 120k at 120000.
        foreach (var (id, level, count, shown) in new[] { (5, 5, 3, "+5|"), (6, 0, 99999, "|99999"), (6, 0, 120000, "|120k") })
        {
            cell.SetData(id, level, count);
            Assert.Equal((shown, id == 6), ($"{TextAt("Cell/Level")}|{TextAt("Cell/Count")}", Shows("Cell/RawImage")));
        }
        // The picture number is the Character value of item 6, the last one set.
        Assert.Same(SpriteLoader.CreateSprite("UniversalTextures/TY_Pinzhi3", false), Part<Image>("Cell/Image3").Sprite);
        cell.ApplyTips();
        // Asking for the tip twice must still make a tap open it just once.
        cell.ApplyTips();
        Frames(1);
        Tap("Cell");
        Assert.Equal("6:Cell", Heard());
        // There is no item 7 in the table, so this has to end in a reported error and not in an
        // exception.
        cell.SetData(7);
        ExpectError("配置档有问题");
    }

    [Fact]
    public void A_cell_reused_in_the_same_frame_calls_only_its_new_listener()
    {
        Open("""<Node name="Bag"/>""");
        // The second round returns the cell to the pool and takes it out again within one frame. A
        // listener whose removal waited for the end of the frame would still say old.
        Run("""
            for _, name in ipairs { "old", "new" } do
              cs.ReleaseAllItemChild(at "Bag")
              cs.AddListener(cs.GetItemPrefabInfo(at "Bag").ClickTransform, function() say(name) end, true)
            end
            """);
        Frames(2);
        Tap("Bag");
        Assert.Equal("new", Heard());
    }

    [Fact]
    public void A_pooled_cell_forgets_the_tip_and_the_sizes_of_its_last_user()
    {
        Open("""<Node name="Bag"/>""");
        var cell = UIManager.Instance.GetItemPrefabInfo(At("Bag").GameObject)!;
        var shape = cell.itemObj.GetOrAdd<ItemClassPrefab>();
        shape.ApplyTips();
        shape.SetFlagSize(2);
        cell.vfxAniation!.Transform.LocalScale = new(2, 2, 2);
        UIManager.Instance.ReleaseItem(cell.itemObj);
        // Getting the same cell back is needed for the test to mean anything: only then do the
        // checks below show that the pool has undone the tip and both scales.
        Assert.Same(cell, UIManager.Instance.GetItemPrefabInfo(At("Bag").GameObject));
        Assert.Equal((false, 1, 1),
            (cell.image3!.TakesHits, cell.itemTrans.Find("RawImage")!.LocalScale.x, cell.vfxAniation.Transform.LocalScale.x));
    }

    [Fact]
    public void A_held_button_returns_to_its_size_when_another_is_pressed()
    {
        Open("""<Button name="A" wh="100 100"/><Button name="B" pos="200 0" wh="100 100"/>""");
        UIClickEffect.Create();
        var presses = UIClickEffect.Instance;
        // The second press comes before any update after the release, when the button is still
        // small. It must shrink to 0.9 of the real size, not to 0.9 * 0.9 = 0.81.
        for (var press = 0; press < 2; press++)
        {
            presses.OnFingerUp();
            presses.OnFingerDown(At("A"));
            for (var i = 0; i < 3; i++) presses.Update();
            Assert.Equal(0.9f, At("A").LocalScale.x);
        }
        // B is pressed without a release of A in between, so A must recover on its own. The
        // surplus release that follows must do no harm.
        presses.OnFingerDown(At("B"));
        presses.OnFingerUp();
        presses.OnFingerUp();
        for (var i = 0; i < 5; i++) presses.Update();
        Assert.Equal((1f, 1f), (At("A").LocalScale.x, At("B").LocalScale.x));
        presses.OnFingerDown(At("A"));
        for (var i = 0; i < 3; i++) presses.Update();
        Assert.Equal(0.9f, At("A").LocalScale.x);
    }

    [Fact]
    public void The_waiting_indicator_is_shown_on_request_and_disappears_by_itself()
    {
        Open("");
        LuaCallCS.ShowWait4Click();
        var sign = UIManager.Instance.FindUISceneByName("SampleWait")!.Transform.Find("Tud")!;
        // 28 steps of a quarter second are 7 seconds. The window opened by ShowWait4Click shows no
        // sign in all that time.
        Step(28, 0.25f);
        Assert.Equal(0, sign.ChildCount);
        LuaCallCS.ShowSampeWait();
        // After a real request the sign is there at 7 seconds, and the window has closed by itself
        // two seconds later.
        Step(28, 0.25f);
        Assert.Equal(1, sign.ChildCount);
        Assert.True(LuaCallCS.UIIsOpenByName("SampleWait"));
        Step(8, 0.25f);
        Assert.False(LuaCallCS.UIIsOpenByName("SampleWait"));
    }
}
