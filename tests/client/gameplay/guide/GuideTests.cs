/*
 * Drives the guide through a small shop panel and checks which taps a step lets through, when it
 * ends and what the scripts hear of it. The constructor writes the step table, the target widgets,
 * the shop and a Lua script, starts the UI and registers the guide's callbacks. Tests then bring
 * up a step, tap by way of real window events and let frames pass with Step. The outcome is read
 * from _pressed, which records the presses that got through, and from the Lua globals, where
 * agrees can also be set to hold a step back.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Mirad.Sample;
using Xunit;
using static Mirad.GuidePanel;

namespace Mirad.Tests;

public sealed class GuideTests : SampleWorldTest
{
    private readonly UIScene _shop;
    /// <summary>
    /// Presses in the order they arrived. A tap that the guide swallows leaves no entry; message
    /// boxes add their own words through their callbacks.
    /// </summary>
    private readonly List<string> _pressed = [];

    public GuideTests()
    {
        // Steps with a common last_ID form a chain up to that number, such as 30, 31, 32. The
        // tests rely on finish_type 1 waiting for a press, 2 for a drag, 5 for the widget to be
        // put away, and 6 for a tap or the end of the time.
        Write("GenerateData/Guide.bin", TableFile.FromCsv("Guide.csv", """
            ID,last_ID,guidetype,finish_type,bust,time,delaytime,CloseUI
            1,2,1,1,3
            2,2,1,1,0
            10,11,1,1,1,,500
            11,11,1,1,1
            20,21,1,1,1,1000
            21,21,1,1,1
            30,32,1,5
            31,32,1,5
            32,32,1,1,1
            40,41,1,6,1,2500
            41,41,1,6,1,2500
            50,50,1,2,1
            60,60,1,1,1,,,1
            70,71,1,1,1
            71,71,1,1,1
            """));
        // The shop has no widget Nowhere, so step 10 cannot find its target. Step 50 has two, the
        // ends of its drag, and 71 points into the message box instead of the shop.
        Write("PrefabsInfo/GuideItem.bin", GuideTargetFile.FromCsv("targets.csv", """
            step,panel,widget,to
            1,ShopOfTheTest,Buy
            2,ShopOfTheTest,Picture
            10,ShopOfTheTest,Nowhere
            11,ShopOfTheTest,Buy
            20,ShopOfTheTest,Buy
            21,ShopOfTheTest,Buy
            30,ShopOfTheTest,Picture
            31,ShopOfTheTest,Sell
            32,ShopOfTheTest,Buy
            40,ShopOfTheTest,Buy
            50,ShopOfTheTest,Buy,Picture
            60,ShopOfTheTest,Buy
            70,ShopOfTheTest,Buy
            71,Default/UI/Prefabs/MessagePanels/MessageBoxPanel,OkBtn
            """));
        // Middle lies between Buy and Picture, Sell off that way, which the drag tests need. Cover
        // and Sheet fill the shop and start inactive, since they would otherwise catch the taps of
        // the other tests.
        Write("resources/ShopOfTheTest.ui.xml", """
            <Node a="fill">
              <Button name="Buy" xy="-300 100" wh="100 40"/>
              <Button name="Middle" xy="0 100" wh="100 40"/>
              <Button name="Sell" xy="300 -100" wh="100 40"/>
              <Image name="Picture" takesHits="1" a="0.7 0.6 0.8 0.7"/>
              <Image name="Cover" takesHits="1" a="fill" active="0"><c.ButtonEx handleMask="@Cover" checkButtons="@Sell"/></Image>
              <Image name="Sheet" takesHits="1" a="fill" active="0"><c.ButtonEx handleMask="@Cover"/></Image>
            </Node>
            """);
        // OnShowGuide refuses step 2, and OnFinishGuide answers with agrees, so a test can keep a
        // step from ending. With putAwayBy, a press hides the next of the given things; there must
        // be no more presses than things, as the list is then empty.
        Write("Scripts/main.lua", """
            finished, agrees = "", true
            GuideManager = { CheckFinishTask = function(id) finished = finished .. id end }
            GuideTask = { OnShowGuide = function(id) return id ~= 2 end, OnFinishGuide = function() return agrees end }
            function putAwayBy(button, ...)
              local things = {...}
              LuaCallCS.AddListener(button, function() table.remove(things, 1):SetActive(false) end)
            end
            return 1, function() return 1 end
            """);
        ConfigManager.Open = name => FileUtilsExtend.OpenData(name, "");
        Root.Initialize();
        SpriteLoader.LoadSpriteInfos();
        UIManager.Create();
        UIManager.Instance.LoadUIPrefabSpriteInfo();
        LuaScriptManager.GetInstance();
        LuaConfigManager.Create();
        _shop = UIManager.Instance.OpenScene<LuaUIBaseExecutor>("ShopOfTheTest")!;
        foreach (var button in _shop.GameObject.GetAllInChildren<Button>())
            button.Clicked.Add(() => _pressed.Add(button.Name));
        Step();
        Guide.RigistCallBack();
    }

    private static CSGuideManager Guide => CSGuideManager.Instance;
    private static LuaTable Globals => LuaConfigManager.Instance.G_Table!.LocalLuaTable!;

    /// <summary>
    /// For steps that must be accepted. It lets four steps pass, so tests about the first moments
    /// call ShowGuide themselves.
    /// </summary>
    private void Show(int step)
    {
        Assert.True(Guide.ShowGuide(step));
        Step(4);
    }

    private void Tap(string widget) => Tap(_shop.Transform.Find(widget)!);

    /// <summary>
    /// The finger goes down and up at the widget's place on the screen, not on the widget itself,
    /// so whatever lies on top gets the tap first. Frames in between let the press and its release
    /// be handled one after the other.
    /// </summary>
    private void Tap(Transform widget)
    {
        var place = GuidePointer.ScreenPoint((RectTransform)widget)!.Value;
        Device.Window.Push(new InputEvent(InputEventKind.FingerDown) { Position = place });
        Step();
        Device.Window.Push(new InputEvent(InputEventKind.FingerUp) { Position = place });
        Step(2);
    }

    [Fact]
    public void A_chain_lets_only_its_widgets_be_pressed_and_reports_its_end()
    {
        var (picture, place) = (_shop.Transform.Find("Picture")!, _shop.Transform.Find("Picture")!.Position);
        // Refused when asked for by itself, yet reached below as the successor of step 1.
        Assert.False(Guide.ShowGuide(2));
        Show(1);
        Tap("Sell");
        Globals["agrees"] = false;
        Tap("Buy");
        Step(5);
        // The press got through, but without the script's consent the chain waits between its
        // steps.
        Assert.Equal(StepStatue.none, Guide.panel!.Step);

        Globals["agrees"] = true;
        Step(5);
        Assert.Equal((2, ""), (LuaCallCS.GetGuideId(), Globals["finished"]));
        Tap("Buy");
        Assert.Equal(0, Vector3.Distance(place, picture.Position), 0.001f);
        Tap("Picture");
        // The script hears only of the chain's end: after step 1 the text was still empty.
        Assert.Equal((false, "2.0"), (Guide.OnGuide, Globals["finished"]));
        Tap("Sell");
        Assert.Equal(["Buy", "Sell"], _pressed);
    }

    [Fact]
    public void The_first_veil_has_a_hole_from_its_first_picture_on()
    {
        Assert.True(Guide.ShowGuide(1));
        Step();
        var veil = EngineObject.FindOfType<MagicImage>()!;
        Assert.Equal([MaterialManager.RectAlphaValueKeyWords], veil.Material!.EnabledKeywords);
    }

    [Fact]
    public void A_step_without_its_widget_blocks_everything_for_a_while_and_ends_the_chain()
    {
        Show(10);
        Tap("Buy");
        // With the 4 of Show and the 3 of Tap, 14 steps have gone by and clicks are still blocked;
        // three more lift the block and end the chain without step 11.
        Step(7);
        Assert.True(Guide.LimitClick);
        Step(3);
        Assert.Equal((false, false), (Guide.LimitClick, Guide.panel!.active));
        Assert.Empty(_pressed);
        Guide.ShowGuide(10);
        Guide.LimitClick = false;
        Tap("Buy");
        Assert.Equal(["Buy"], _pressed);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(11)]
    public void Buttons_work_while_the_scripts_hold_a_step_that_found_no_widget(int step)
    {
        Globals["agrees"] = false;
        Guide.ShowGuide(step);
        Step();
        // Comes one step after the start, so that even step 11, whose button exists, is finished
        // early and then held by the script.
        Guide.FinishCur();
        Step(3);
        Assert.False(Guide.LimitClick);
        Tap("Buy");
        Assert.Equal(["Buy"], _pressed);
    }

    [Fact]
    public void Patience_counts_from_the_first_touch()
    {
        Show(20);
        // More than thirty untouched steps do not use up the time of 1000, while ten after a touch
        // do.
        Step(30);
        Assert.Equal(20, LuaCallCS.GetGuideId());
        Tap("Sell");
        Step(10);
        Assert.False(Guide.panel!.active);
    }

    [Fact]
    public void A_step_that_was_called_off_no_longer_hears_its_widget()
    {
        Show(11);
        Guide.Hide();
        Tap("Buy");
        Assert.Equal(["Buy"], _pressed);
        Assert.Equal("", Globals["finished"]);
    }

    [Theory]
    [InlineData(11)]
    [InlineData(40)]
    public void A_step_makes_room_for_a_question(int step)
    {
        SinglePanelManger.Create();
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        Show(step);
        Step(3);
        box.Open("The connection is lost.", "OK", "", () => _pressed.Add("OK"), null, false);
        Step(2);
        Tap(box.Transform.Find("OkBtn")!);
        Step(2);
        Assert.Equal(step, Guide.ShownGuideId);
        // The step blocks again once the box is answered, so Sell must be missing from the list.
        Tap("Sell");
        Guide.Hide();
        Tap("Buy");
        Assert.Equal(["OK", "Buy"], _pressed);
    }

    [Fact]
    public void A_step_explains_the_question_that_the_last_one_has_led_to()
    {
        SinglePanelManger.Create();
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        _shop.GetChildComponent<Button>("Buy")!.Clicked.Add(() => box.Open("Buy it?", "Yes", "No", () => _pressed.Add("Yes"), null, false));
        Show(70);
        Tap("Buy");
        Step(4);
        Assert.Equal((71, false), (Guide.ShownGuideId, Guide.panel!.IsHidden));
        // The step points to OkBtn, so the tap on NoBtn is swallowed and the box stays open for
        // the next one.
        Tap(box.Transform.Find("NoBtn")!);
        Tap(box.Transform.Find("OkBtn")!);
        Assert.Equal(["Buy", "Yes"], _pressed);
        Assert.Equal((false, "71.0"), (Guide.OnGuide, Globals["finished"]));
    }

    [Fact]
    public void Waiting_steps_pass_when_the_player_puts_their_widgets_away()
    {
        ((LuaFunction)Globals["putAwayBy"]!).Call(_shop.GetChildComponent<Button>("Middle"), _shop.GetChild("Picture"), _shop.GetChild("Sell"));
        Show(30);
        for (var step = 30; step < 32; step++)
        {
            // While it waits for its widget to go, the step does not count as being on, and so
            // Middle can be pressed: first it hides Picture for step 30, then Sell for 31.
            Assert.False(Guide.OnGuide);
            Tap("Middle");
            Step(5);
        }
        Assert.Equal(32, LuaCallCS.GetGuideId());
    }

    [Fact]
    public void A_step_hears_its_button_also_after_a_script_has_bound_it_anew()
    {
        Show(11);
        ((LuaFunction)Globals["putAwayBy"]!).Call(_shop.GetChildComponent<Button>("Buy"), _shop.GetChild("Picture"));
        Step();
        Tap("Buy");
        Assert.False(_shop.GetChild("Picture")!.ActiveSelf);
        Assert.Equal((false, "11.0"), (Guide.OnGuide, Globals["finished"]));
    }

    /// <summary>
    /// The data is static and made apart from any test object, so each ending takes the test it
    /// acts on as an argument.
    /// </summary>
    public static TheoryData<Action<GuideTests>> Endings => new()
    {
        test => test.Tap("Buy"),
        test => test._shop.GetChild("Buy")!.SetActive(false),
        _ => Guide.FinishCur(),
        _ => Guide.Hide(),
        _ => Guide.ShowGuide(11),
    };

    [Theory, MemberData(nameof(Endings))]
    public void A_step_that_cleared_the_screen_gives_it_back_however_it_ends(Action<GuideTests> end)
    {
        Show(60);
        Assert.True(BattleUIManager.Instance.m_isPauseCreate);
        end(this);
        Step(3);
        Assert.False(BattleUIManager.Instance.m_isPauseCreate);
    }

    [Fact]
    public void An_explaining_step_ends_by_a_late_tap_or_by_its_time()
    {
        Guide.ShowGuide(40);
        Step();
        // This tap comes too soon after the start to count; the same tap a few steps later leads
        // on to 41. Neither reaches Sell.
        Tap("Sell");
        Assert.Equal(40, LuaCallCS.GetGuideId());
        Step(3);
        Tap("Sell");
        Assert.Equal(41, LuaCallCS.GetGuideId());
        Step(26);
        Assert.False(Guide.OnGuide);
        Assert.Empty(_pressed);
    }

    [Fact]
    public void A_step_replaces_an_explanation_and_its_successor()
    {
        Show(40);
        Show(11);
        // Long enough for the time of step 40 to run out, as 26 steps are for 41 in the test
        // above; its successor must not appear.
        Step(30);
        Assert.Equal(11, Guide.ShownGuideId);
        Tap("Buy");
        Assert.Equal((false, "11.0"), (Guide.OnGuide, Globals["finished"]));
    }

    public static TheoryData<int, Action<GuideTests>> Losses => new()
    {
        { 11, test => test._shop.Hide(Holder.Script, true) },
        { 50, test => test._shop.Hide(Holder.Script, true) },
        { 50, test => test._shop.GetChild("Picture")!.SetActive(false) },
        { 50, test => UIManager.Instance.CloseScene(test._shop) },
    };

    [Theory, MemberData(nameof(Losses))]
    public void A_step_ends_when_its_widgets_cannot_be_reached_any_more(int step, Action<GuideTests> lose)
    {
        Show(step);
        lose(this);
        Step(5);
        Assert.False(Guide.OnGuide || Guide.LimitClick);
    }

    [Fact]
    public void A_drag_is_free_between_its_two_widgets()
    {
        Show(50);
        Tap("Middle");
        Tap("Sell");
        Assert.Equal(["Middle"], _pressed);
    }

    [Fact]
    public void A_drag_stays_free_when_the_window_is_resized()
    {
        Show(50);
        Device.Window.Resize(2400, 900);
        Step(2);
        var hits = new List<UiHit>();
        EventSystem.CastAll(GuidePointer.ScreenPoint((RectTransform)_shop.GetChild("Picture")!.Transform)!.Value, hits);
        // The topmost hit has to be Picture itself; a veil still cut for the old window size would
        // come first.
        Assert.Equal("Picture", hits[0].GameObject.Name);
    }

    [Fact]
    public void A_highlight_frames_its_widget_until_the_next_tap()
    {
        ShowPlayerRank.OpenShowPlayerRank(null);
        Step(5);
        var panel = UIManager.Instance.FindUISceneByName<ShowPlayerRank>("ShowPlayerRank")!;
        panel.LockItem((RectTransform)_shop.Transform.Find("Buy")!);
        var frame = (RectTransform)panel.Transform.Find("Panel/k")!;
        // Buy measures 100 by 40, and the frame adds 5 to both.
        Assert.Equal(new Vector2(105, 45), frame.Rect.Size);
        Assert.InRange(Vector2.Distance(new(-300, 100), frame.AnchoredPosition), 0, 0.1f);
        Tap("Sell");
        Assert.False(panel.active);
    }

    [Theory]
    [InlineData("Buy", false)]
    [InlineData("Sell", true)]
    public void A_cover_hands_a_tap_on(string widget, bool stays)
    {
        var cover = _shop.GetChild("Cover")!;
        cover.SetActive(true);
        Step();
        Tap(widget);
        // Sell is listed in the cover's checkButtons: a tap there leaves the cover up and presses
        // nothing. Buy is not, so the cover goes and Buy is pressed.
        Assert.Equal(stays, cover.ActiveSelf);
        Assert.Equal(stays ? [] : [widget], _pressed);
    }

    [Fact]
    public void A_cover_that_stays_hands_each_tap_on_once()
    {
        _shop.GetChild("Sheet")!.SetActive(true);
        Step();
        Tap("Buy");
        Tap("Middle");
        Assert.Equal(["Buy", "Middle"], _pressed);
    }

    [Fact]
    public void Saved_targets_are_read_back_and_chained_anew()
    {
        var targets = GuideGroups.Instance;
        targets.Set(1, new GuideItem { id = 1, chine = 97, ui = "背包", com = "a/b", comEnd = "c" });
        targets.ClearId(2);
        targets.SaveGuideData();
        targets.LoadGuideData();

        // The successor was not set before saving. It comes back as 2 because the chain of step 1
        // runs to last_ID 2, where step 2 ends it and has none.
        Assert.Equivalent(new GuideItem { id = 1, chine = 97, ui = "背包", com = "a/b", comEnd = "c", next = 2 }, targets.Next(1));
        Assert.Equivalent(new GuideItem { id = 2 }, targets.Next(2));
    }


    [Fact]
    public void A_step_comes_after_its_delay_and_scripts_may_end_it_by_its_number()
    {
        Guide.DelayShowGuide(32, 1);
        // Eight steps are too few for the delay of 1, sixteen are enough.
        Step(8);
        Assert.False(Guide.OnGuide);
        Step(8);
        // Another number than that of the shown step has no effect.
        Guide.FinishId(1);
        Step(3);
        Assert.Equal(32, Guide.ShownGuideId);
        Guide.FinishId(32);
        Step(3);
        Assert.False(Guide.OnGuide);
    }
}
