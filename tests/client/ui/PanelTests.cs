/*
 * Opens small panels through UIManager and checks their layers, order, transitions, hiding, back
 * key, questions and asynchronous loading. Each test calls Start on its PanelWorld before it opens
 * panels, then moves time with Step or UIManager.Update. Start can take a delegate that writes the
 * panel table: eight sections without names, so their order and number give them their meaning,
 * and an empty one is a count of 0. Errors that a test expects are checked and then cleared.
 */
using Common;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class PanelTests : IDisposable
{
    private const string Plain = """<Image wh="400 300" hit="1"/>""";
    /// <summary>
    /// TransTo brings the panel from x 100 to 0 when it opens, and TransFrom takes it from 0 to 100
    /// when it closes. An x of 0 therefore means that the panel stands in its place.
    /// </summary>
    private const string Moving = """
        <Node a="fill"><c.Animation>
          <Clip name="TransTo" len="0.3"><K v="x" k="0:100 0.3:0"/></Clip><Clip name="TransFrom" len="0.3"><K v="x" k="0:0 0.3:100"/></Clip>
        </c.Animation></Node>
        """;

    /// <summary>
    /// There is a clip for closing only, and it does not start by itself. When such a panel is
    /// reopened, no opening clip brings x back to 0.
    /// </summary>
    private const string Leaving = """
        <Node a="fill"><c.Animation playsAutomatically="0"><Clip name="TransFrom" len="0.3"><K v="x" k="0:0 0.3:100"/></Clip></c.Animation></Node>
        """;

    /// <summary>
    /// The clip begins at x 100 and ends at 0, so a panel that is left at the start of the clip can
    /// be told from one at rest.
    /// </summary>
    private const string Rising = """
        <Node a="fill"><c.Animation><Clip name="TransOut" len="0.3"><K v="x" k="0:100 0.3:0"/></Clip></c.Animation></Node>
        """;

    /// <summary>
    /// xUnit creates the class anew for each test, so no panel or error passes from one test to the
    /// next. Names such as Stall have no template here; a table has to map them to one of these.
    /// </summary>
    private readonly PanelWorld _world = new(("Shop", Plain), ("Bag", Plain), ("Map", Plain), ("Moving", Moving), ("Leaving", Leaving),
        ("Rising", Rising), ("NewMainMenuPanel", """<Node a="fill"><Node name="ChildsRoot" a="fill"/></Node>"""));

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Exactly one error must have been logged so far. Clearing it lets a later check start from
    /// none.
    /// </summary>
    private void ExpectError(string start)
    {
        Assert.StartsWith(start, Assert.Single(_world.Errors));
        _world.Errors.Clear();
    }

    [Fact]
    public void A_panel_that_fails_does_not_disturb_the_seconds_of_the_others()
    {
        var manager = _world.Start();
        var broken = manager.OpenScene<Seconds>("Shop")!;
        broken.Fails = true;
        var counting = manager.OpenScene<Seconds>("Bag")!;
        // 20 updates of 0.1 make 2 seconds, so each panel gets two calls. The broken one is opened
        // first and throws both times, which gives two errors, yet the other still counts to 2.
        for (var frame = 0; frame < 20; frame++) manager.Update(0.1f);
        Assert.Equal((2, 2, 2), (counting.Count, broken.Count, _world.Errors.Count));
        _world.Errors.Clear();
    }

    private sealed class Seconds : UIScene
    {
        public bool Fails;
        public int Count;

        public override void SecondUpdate()
        {
            // Counted before the throw, so that failed calls are included.
            Count++;
            if (Fails) throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void A_panel_opens_once_on_its_layer_and_order()
    {
        var manager = _world.Start();

        var shop = manager.OpenScene<UIScene>("Shop", 2, 500)!;
        // The panel is already open, so layer 0 and order 100 must have no effect: it stays at
        // order 500 on UI_3, which belongs to layer number 2.
        var again = manager.OpenScene<UIScene>("Shop", 0, 100);

        Assert.Same(shop, again);
        Assert.Equal(("Shop", 500, LayerUtils.UI_3), (shop.Name, shop.canvas!.SortingOrder, shop.GameObject.Layer));
        Assert.Same(manager.GetCanvasChain(2)!.chainObject.Transform, shop.Transform.Parent);
        Assert.Null(manager.OpenScene<UIScene>("Nowhere"));
        ExpectError("There is no panel \"Nowhere\"");

        // Destroyed without the manager: it opens again.
        EngineObject.DestroyNow(shop.GameObject);
        Assert.Null(manager.FindUISceneByName("Shop"));
        Assert.NotNull(manager.OpenScene<UIScene>("Shop"));
    }

    [Fact]
    public void Closing_all_keeps_the_persistent_ones()
    {
        var manager = _world.Start();
        manager.OpenScene<UIScene>("Shop");
        var bag = manager.OpenScene<UIScene>("Bag", persistentPanel: true);

        manager.CloseAllScene();
        Assert.Null(manager.FindUISceneByName("Shop"));
        Assert.Same(bag, manager.FindUISceneByName("Bag"));

        // With true, the persistent panels are closed as well.
        manager.CloseAllScene(true);
        Assert.Null(manager.FindUISceneByName("Bag"));
    }

    [Fact]
    public void The_table_lists_paths_parents_and_panels_to_hide_off_screen()
    {
        var manager = _world.Start(table =>
        {
            // Sections in order: a list, a list with Stall, the rows of name, path, byte and
            // number, an empty fourth section, a list with Pocket, two empty lists and a last one
            // with Stall.
            table.Texts([]);
            table.Texts(["Stall"]);
            table.Write(2);
            foreach (var (name, path) in new[] { ("Stall", "Shop"), ("Pocket", "Bag") })
            {
                table.Text(name);
                table.Text(path);
                table.Write((byte)0);
                table.Write(0);
            }
            table.Write(0);
            table.Texts(["Pocket"]);
            table.Texts([]);
            table.Texts([]);
            table.Texts(["Stall"]);
        });
        var menu = manager.OpenScene<UIScene>("NewMainMenuPanel")!;
        var pocket = manager.OpenScene<UIScene>("Pocket")!;
        // Pocket is in the fifth list, which places it inside of the main menu; it shares the
        // canvas of the menu instead of having its own.
        Assert.Same(menu.canvas, pocket.canvas);

        var stall = manager.OpenScene<UIScene>("Stall")!;
        stall.rectTransform!.AnchoredPosition3D = new Vector3(0, 40, 0);
        // From here SetActive(false) keeps the game object active and moves it away, with the
        // panel and its canvas disabled. The old position has to be remembered, since
        // SetActive(true) must restore (0, 40, 0).
        stall.UseImpossiblePositionReplaceDisactive();
        stall.SetActive(false);
        Assert.True(stall.GameObject.ActiveSelf && stall.IsImpossiblePosition() && !stall.Enabled && !stall.canvas!.Enabled);
        stall.SetActive(true);
        Assert.Equal(new Vector3(0, 40, 0), stall.rectTransform.AnchoredPosition3D);
        Assert.True(stall.IsPersistentPanel && stall.Enabled);
    }

    [Fact]
    public void A_panel_of_a_map_is_hidden_inside_of_the_menu_too()
    {
        var manager = _world.Start(table =>
        {
            table.Texts([]);
            table.Texts([]);
            table.Write(1);
            table.Text("Bag");
            table.Text("Bag");
            table.Write((byte)0);
            table.Write(0);
            table.Write(0);
            // The fifth list puts Bag into the main menu, where it has no canvas of its own to
            // switch off. It is therefore hidden through the alpha of a CanvasGroup.
            table.Texts(["Bag"]);
            for (var list = 6; list <= 8; list++) table.Write(0);
        });
        manager.OpenScene<UIScene>("NewMainMenuPanel");
        var bag = manager.OpenScene<BattleUIScene>("Bag")!;
        var taps = 0;
        bag.GameObject.Add<Button>().Clicked.Add(() => taps++);
        foreach (var isShown in (bool[])[true, false, true])
        {
            if (isShown) bag.Show();
            else bag.Hide();
            _world.Tap(bag);
            // A panel without a CanvasGroup counts as shown. Of the three taps the middle one
            // meets a hidden panel and must not reach the button, which leaves 2.
            Assert.Equal(isShown, bag.GameObject.Get<CanvasGroup>() is not { Alpha: 0 });
        }
        Assert.Equal(2, taps);

        // Each is hidden for itself.
        var menu = manager.FindUISceneByName("NewMainMenuPanel")!;
        menu.Hide(Holder.Cover, true);
        bag.Hide(Holder.Photo, true);
        // Giving the child back must not wake the touches of the menu, which is still covered. In
        // the other direction, freeing the menu must leave the child at alpha 0.
        bag.Hide(Holder.Photo, false);
        Assert.False(menu.graphicRaycaster!.Enabled);
        bag.Hide(Holder.Photo, true);
        menu.Hide(Holder.Cover, false);
        Assert.Equal((true, 0), (menu.graphicRaycaster.Enabled, bag.GameObject.Get<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void A_broken_table_keeps_what_was_read()
    {
        var manager = _world.Start(table =>
        {
            table.Texts([]);
            table.Texts([]);
            table.Write(1);
            table.Text("Stall");
            table.Text("Shop");
            table.Write((byte)0);
            table.Write(0);
            // The fourth section claims a huge count and then the data ends. Reading fails there
            // with a single error, after the row for Stall has been taken in.
            table.Write(int.MaxValue);
        });

        Assert.NotNull(manager.OpenScene<UIScene>("Stall"));
        Assert.Contains("Load UIPrefabSpritePath Failed!", Assert.Single(_world.Errors));
        _world.Errors.Clear();
    }

    [Fact]
    public void Lists_without_a_count_are_empty_and_a_list_that_breaks_off_keeps_its_names()
    {
        var manager = _world.Start(table =>
        {
            table.Texts([]);
            // A count of -1 is read as an empty list, just like 0, and the sections after it are
            // still found at their place.
            table.Write(-1);
            table.Write(0);
            for (var list = 4; list < 7; list++) table.Write(-1);
            // The seventh list, whose panels IsHaveStopTaskPanel looks for, announces two names
            // but holds one. Shop must be kept although the read fails after it.
            table.Write(2);
            table.Text("Shop");
        });
        Assert.False(manager.IsHaveStopTaskPanel());
        manager.OpenScene<UIScene>("Shop");
        Assert.True(manager.IsHaveStopTaskPanel());
        Assert.Contains("Load UIPrefabSpritePath Failed!", Assert.Single(_world.Errors));
        _world.Errors.Clear();
    }

    [Fact]
    public void A_transition_blocks_touches_and_hides_the_panel_at_its_end()
    {
        var manager = _world.Start();
        var panel = manager.OpenScene<UIScene>("Moving")!;
        Assert.True(panel.IsInTransition());
        // Touches are off while the clip runs and come back when it has ended.
        Assert.False(manager.processEvents);
        _world.Step(5);
        Assert.False(panel.IsInTransition());
        Assert.True(manager.processEvents);

        manager.CloseScene(panel);
        Assert.True(panel.IsTransitionToHide());
        // The name is free at once, while the object lives on until its closing clip has ended.
        // Only then does it compare equal to null.
        Assert.Null(manager.FindUISceneByName("Moving"));
        _world.Step(6);
        Assert.True(panel == null);
    }

    [Theory]
    [InlineData("Moving")]
    [InlineData("Leaving")]
    public void A_panel_that_is_reopened_while_it_closes_is_shown_again(string name)
    {
        var manager = _world.Start();
        var panel = manager.OpenScene<UIScene>(name)!;
        // Rounds 0 and 3 reopen the panel with OpenScene, round 1 with SetActive and round 2 with
        // the property. Two steps leave the closing unfinished, and the 20 steps afterwards would
        // reveal a late end of it that still hides the panel.
        for (var time = 0; time < 4; time++)
        {
            _world.Step(6);
            panel.HideUIScene();
            _world.Step(2);
            if (time == 1) panel.SetActive(true);
            else if (time == 2) panel.active = true;
            else Assert.Same(panel, manager.OpenScene<UIScene>(name));
            _world.Step(20);
            Assert.Equal((true, 0f, true), (panel.active, panel.rectTransform!.AnchoredPosition.x, manager.processEvents));
        }
        // This time the closing runs to its end, so the clip leaves x at 100 and opening has to
        // bring it back to 0.
        panel.HideUIScene();
        _world.Step(6);
        Assert.False(panel.active);
        manager.OpenScene<UIScene>(name);
        _world.Step(6);
        Assert.Equal((true, 0f), (panel.active, panel.rectTransform!.AnchoredPosition.x));
    }

    [Fact]
    public void A_panel_hidden_off_screen_closes_at_once()
    {
        var manager = _world.Start();
        var panel = manager.OpenScene<UIScene>("Moving")!;
        _world.Step(6);
        panel.UseImpossiblePositionReplaceDisactive();
        panel.SetActive(false);
        // The panel cannot be seen, so neither hiding nor closing may start the clip: touches stay
        // on, and one step is enough for the object to be gone.
        panel.HideUIScene();
        Assert.True(manager.processEvents);
        manager.CloseScene(panel);
        _world.Step();
        Assert.Equal((true, true), (panel == null, manager.processEvents));
    }

    [Fact]
    public void A_transition_that_starts_a_frame_later_runs_to_its_end()
    {
        var panel = _world.Start().OpenScene<UIScene>("Moving", play: false)!;
        _world.Step();

        // During the skipped frame the alpha is 0. When the clip starts, the alpha returns to 1,
        // and at its end the panel is inactive.
        Assert.True(panel.PlayFromTransition(skipOneFrame: true));
        Assert.Equal(0, panel.canvasGroup!.Alpha);
        _world.Step(2);
        Assert.Equal((true, 1), (panel.IsTransitionToHide(), panel.canvasGroup.Alpha));
        _world.Step(4);
        Assert.False(panel.active);
    }

    [Fact]
    public void The_back_key_is_handled_by_the_topmost_panel_that_accepts_it()
    {
        var manager = _world.Start();
        var order = new List<string>();
        // Layer counts before order: Bag at layer 2 and order 100 is asked before Shop at layer 0
        // and order 3000. Bag refuses, Shop accepts, and so Map is not asked.
        foreach (var (name, layer, sort) in new[] { ("Shop", 0, 3000), ("Bag", 2, 100), ("Map", 0, 100) })
        {
            var panel = manager.OpenScene<EscPanel>(name, layer, sort)!;
            panel.Asked = () => order.Add(name);
            panel.Takes = name == "Shop";
        }

        Assert.True(manager.OnEscKeyDown());
        Assert.Equal(["Bag", "Shop"], order);

        // In the main menu, a hidden panel keeps its layer.
        var shop = manager.FindUISceneByName<EscPanel>("Shop")!;
        shop.SetAsChild(manager.OpenScene<UIScene>("NewMainMenuPanel"));
        shop.Hide(Holder.Dialogue, true);
        Assert.False(manager.OnEscKeyDown());

        // It may also have been meant for a panel that a tap has just closed.
        manager.CloseScene(manager.FindUISceneByName("Shop"), false);
        Assert.True(manager.CheckCanClick());
        // No open panel accepts the key now. The true comes from the click pause that
        // CheckCanClick has begun; once the update has ended it, the same key gives false.
        Assert.True(manager.OnEscKeyDown());
        manager.UpdateESComponentState(0.1f);
        Assert.False(manager.OnEscKeyDown());
    }

    [Fact]
    public void Full_screen_views_hide_the_panels_above_an_order()
    {
        var manager = _world.Start(table =>
        {
            // Bag is in the first list, the panels that come back after a full screen view.
            table.Texts(["Bag"]);
            for (var section = 1; section < 8; section++) table.Write(0);
        });
        var low = manager.OpenScene<UIScene>("Map", 0, 20)!;
        var lost = manager.OpenScene<UIScene>("Shop", 0, 21)!;
        var back = manager.OpenScene<UIScene>("Bag", 0, 98)!;
        var model = new GameObject("Model") { Layer = LayerUtils.UI3D };
        model.Transform.SetParent(back.Transform);

        // Only orders above 20 are hidden: Map at 20 stays, Shop at 21 is deactivated for good,
        // and Bag at 98 stays active but moves to the Hide layer together with its model.
        manager.HideTopScene(20);
        Assert.Equal((true, false, true), (low.active, lost.active, back.active));
        Assert.Equal((LayerUtils.Hide, LayerUtils.Hide), (back.GameObject.Layer, model.Layer));

        // Meanwhile a part of the model is loaded, and another model.
        var part = new GameObject("Part") { Layer = model.Layer };
        part.Transform.SetParent(model.Transform);
        var second = new GameObject("Second") { Layer = LayerUtils.UI3D };
        second.Transform.SetParent(back.Transform);
        // The second call takes in the new model too, but must not record Hide as the layer to
        // restore for what is already hidden.
        manager.HideTopScene(20);
        manager.ShowBeHideScene();
        Assert.Equal((false, LayerUtils.UI), (lost.active, back.GameObject.Layer));
        Assert.All([model, part, second], thing => Assert.Equal(LayerUtils.UI3D, thing.Layer));

        // A change of map ends a cinematic without showing the panels that it has hidden.
        back.IsPersistentPanel = true;
        manager.HideTopScene(20);
        manager.CloseAllScene();
        Assert.Equal(LayerUtils.UI, back.GameObject.Layer);
    }

    [Fact]
    public void A_panel_is_shown_again_when_no_holder_hides_it_any_more()
    {
        var manager = _world.Start(table =>
        {
            table.Texts(["Bag", "Map"]);
            for (var section = 1; section < 8; section++) table.Write(0);
        });
        var (bag, map) = (manager.OpenScene<UIScene>("Bag", 0, 110)!, manager.OpenScene<UIScene>("Map", 0, 90)!);
        string Shown() => $"{(Shows(bag) ? "bag " : "")}{(Shows(map) ? "map" : "")}";
        static bool Shows(UIScene panel) => panel.GameObject.Layer == LayerUtils.UI;

        // The cinematic hides both panels, as 110 and 90 are above 20; the guide hides only Bag,
        // as 90 is below 102. The HideTopScene pair in between must not free what these two hold,
        // so Map returns with the first holder and Bag with the second.
        manager.ClearScreen(Holder.Cinematic, 20);
        manager.ClearScreen(Holder.Guide, 102);
        manager.HideTopScene(20);
        manager.ShowBeHideScene();
        Assert.Equal("", Shown());
        manager.GiveScreenBack(Holder.Cinematic);
        Assert.Equal("map", Shown());
        manager.GiveScreenBack(Holder.Guide);
        Assert.Equal("bag map", Shown());
    }

    [Fact]
    public void A_hidden_panel_stays_hidden_when_its_script_shows_it()
    {
        var manager = _world.Start(table =>
        {
            table.Texts(["Rising"]);
            for (var section = 1; section < 7; section++) table.Write(0);
            table.Texts(["Rising"]);
        });
        var panel = manager.OpenScene<EscPanel>("Rising", 0, 110)!;
        (panel.Asked, panel.Takes) = (() => { }, true);
        _world.Step(6);
        manager.ClearScreen(Holder.Cinematic, 20);
        // Neither switching the panel off and on nor opening it again may end the hold of the
        // cinematic: it stays on Hide, takes no touches and is not asked for the back key.
        panel.SetActive(false);
        panel.SetActive(true);
        manager.OpenSceneAsyncInternal<UIScene>("Rising", null, 0, 120, play: false);
        Assert.Equal((LayerUtils.Hide, false, false), (panel.GameObject.Layer, panel.graphicRaycaster!.Enabled, manager.OnEscKeyDown()));
        manager.GiveScreenBack(Holder.Cinematic);
        Assert.Equal((LayerUtils.UI, true, true), (panel.GameObject.Layer, panel.graphicRaycaster.Enabled, manager.OnEscKeyDown()));
        // The clip of this panel starts at x 100, so 0 shows that the reopening without a
        // transition did not leave it there.
        Assert.Equal(0, panel.rectTransform!.AnchoredPosition.x);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]   // as on the way to another map
    public void The_world_is_not_drawn_behind_a_panel_that_covers_it(bool closesAll)
    {
        var manager = _world.Start(table =>
        {
            for (var section = 1; section <= 5; section++) table.Write(0);
            // The sixth list names the panels that cover the world.
            table.Texts(["Shop"]);
            table.Texts([]);
            table.Texts([]);
        });
        CameraManager.Create();
        CameraManager.Instance.LoadCamera();
        var camera = CameraManager.Instance.mainCamera!;
        manager.OpenScene<UIScene>("NewMainMenuPanel");
        var shop = manager.OpenScene<UIScene>("Shop");
        // While the cinematic layer is active, Shop does not count as covering, and Update must
        // leave the mask of the cinematic alone. After that the mask becomes 0, and it returns to
        // Scene3DObjectMask when Shop is gone.
        manager.SetCameraActive(UIManager.LayerUI_Cinematic, true);
        camera.CullingMask = LayerUtils.Cinematic_Mask;
        manager.Update(0.1f);
        Assert.Equal((false, LayerUtils.Cinematic_Mask), (manager.HasHideCharactersSceneOpen, camera.CullingMask));
        manager.SetCameraActive(UIManager.LayerUI_Cinematic, false);
        manager.Update(0.1f);
        Assert.Equal((true, 0), (manager.HasHideCharactersSceneOpen, camera.CullingMask));

        if (closesAll) manager.CloseAllScene();
        else manager.CloseScene(shop, false);
        _world.Step();
        manager.Update(0.1f);
        Assert.Equal((false, LayerUtils.Scene3DObjectMask), (manager.HasHideCharactersSceneOpen, camera.CullingMask));
    }

    [Fact]
    public void A_main_menu_that_is_closed_and_opened_in_one_frame_is_hidden_by_dialogues()
    {
        var manager = _world.Start();
        // The closed menu and the new one bear the same name within one frame. The manager has to
        // keep hold of the new one, or hiding the main menu would miss it.
        manager.CloseScene(manager.OpenScene<UIScene>("NewMainMenuPanel"), false);
        var menu = manager.OpenScene<UIScene>("NewMainMenuPanel")!;
        _world.Step();
        manager.HideMainMenuUIScene();
        Assert.True(menu.IsHidden);
    }

    [Theory]
    [InlineData("NewMainMenuPanel")]
    [InlineData("NewMainMenuPanel", "Shop")]
    public void A_cinematic_that_hides_a_covering_panel_does_not_show_the_menu_again(params string[] shownAgain)
    {
        var manager = _world.Start(table =>
        {
            table.Texts(shownAgain);
            for (var section = 1; section < 5; section++) table.Write(0);
            table.Texts(["Shop"]);
            table.Texts([]);
            table.Texts([]);
        });
        var menu = manager.OpenScene<UIScene>("NewMainMenuPanel", 0, 98)!;
        manager.OpenScene<UIScene>("Shop");
        manager.Update(0.1f);
        Assert.Equal((true, LayerUtils.Hide), (manager.HasHideCharactersSceneOpen, menu.GameObject.Layer));

        // Hiding Shop ends the covering, but the menu at order 98 is itself above 20 and must stay
        // on Hide. Afterwards the menu is shown only if Shop is not in the first list; otherwise
        // Shop returns and covers it again.
        manager.HideTopScene(20);
        Assert.Equal((false, LayerUtils.Hide), (manager.HasHideCharactersSceneOpen, menu.GameObject.Layer));
        manager.ShowBeHideScene();
        manager.Update(0.1f);
        var isCovered = shownAgain.Contains("Shop");
        Assert.Equal((isCovered, isCovered ? LayerUtils.Hide : LayerUtils.UI), (manager.HasHideCharactersSceneOpen, menu.GameObject.Layer));
    }

    [Fact]
    public void The_message_box_reports_the_pressed_button()
    {
        _world.Start();
        SinglePanelManger.Create();
        var box = SinglePanelManger.Instance.messageBoxPanel!;
        var answers = new List<string>();
        Action yes = () => answers.Add("yes"), no = () => answers.Add("no");

        var ok = box.GetChildComponent<Button>("OkBtn")!;
        // Read before the box opens, because opening moves the buttons: with two of them Ok takes
        // the place of No, and alone it stands at x 0.
        var placeOfNo = box.GetChildComponent<Button>("NoBtn")!.Transform.LocalPosition;

        box.Open("Leave?", "Yes", "No", yes, no, true);
        // None of these three calls may close the box or keep the tap on its button from arriving.
        UIManager.Instance.HideTopScene(20);
        UIManager.Instance.HideAllUIScene(null, "");
        UIManager.Instance.SetAllCameraActive(false);
        Assert.True(box.IsOpening());
        _world.Step();
        Assert.Equal(placeOfNo, ok.Transform.LocalPosition);
        _world.Tap(ok);
        Assert.False(box.IsOpening());

        var message = box.Open("Only one way", "Yes", "", yes, null, true);
        Assert.Equal(0, ok.Transform.LocalPosition.x);
        // Taking a question back calls neither action, and a box without labels does not open at
        // all. That is why the single "yes" of the first question remains the only answer.
        message!.TakeBack();
        box.Open("No label, no box", "", "", yes, null, true);
        Assert.False(box.IsOpening());
        Assert.Equal(["yes"], answers);
    }

    /// <param name="events">"leave" and "buy" are questions that may wait, in two boxes; "lost" must be answered.</param>
    [Theory]
    [InlineData("leave yes", "leave:yes")]
    [InlineData("leave back", "leave:no")]
    [InlineData("lost back yes", "lost:yes")]                   // has no "no"
    [InlineData("leave buy yes back", "leave:yes buy:no")]      // the second waits
    [InlineData("leave exit yes yes", "leave:yes exit:yes")]
    [InlineData("leave exit yes again back", "leave:yes exit:no")] // a double tap answers one question
    [InlineData("buy buy yes", "buy:no buy:yes")]               // tapped twice
    [InlineData("buy lost yes yes", "lost:yes buy:yes")]        // the first comes back
    [InlineData("buy lost leave yes no yes", "lost:yes buy:no leave:yes")]
    [InlineData("leave lost buy map yes", "leave:no buy:no lost:yes")]
    [InlineData("lost leave withdraw yes", "leave:yes")]        // only its own
    [InlineData("leave buy withdraw yes", "buy:yes")]
    [InlineData("leave exit buy close yes close yes", "exit:yes buy:yes")]   // only what the box shows
    public void Each_question_gets_one_answer(string events, string expected)
    {
        // Each word of the events is one step. In "buy lost leave yes no yes", lost pushes buy
        // aside and gets the first yes; buy then comes back before leave and gets no, and leave
        // gets the last yes.
        var manager = _world.Start();
        SinglePanelManger.Create();
        var (box, shop) = (SinglePanelManger.Instance.messageBoxPanel!, SinglePanelManger.Instance.newMessageBoxPanel!);
        var answers = new List<string>();
        Question? first = null;
        foreach (var what in events.Split(' '))
        {
            switch (what)
            {
                case "leave" or "exit":
                    Ask(box.Open(what, "Yes", "No", () => answers.Add(what + ":yes"), () => answers.Add(what + ":no"), true));
                    break;
                case "lost": Ask(box.Open(what, "Yes", "", () => answers.Add("lost:yes"), null, true, mustBeAnswered: true)); break;
                // Asked in the other box. Its question is not passed to Ask, so "withdraw" cannot
                // refer to it.
                case "buy": shop.Open(what, "Yes", "No", _ => answers.Add("buy:yes"), _ => answers.Add("buy:no"), false, "", false); break;
                case "back": Assert.True(manager.OnEscKeyDown()); break;
                case "withdraw": first!.TakeBack(); break;
                // Closing drops the question that this box shows without calling an action. If the
                // other box has the turn, nothing changes for it.
                case "close": box.Close(); break;
                case "map":
                    // The map change answers questions that may wait with no, whereas "lost" stays
                    // and must still be open for the yes that follows.
                    manager.CloseAllScene();
                    manager.EnableAllSceneCanvas(false);
                    manager.EnableAllSceneCanvas(true);
                    break;
                // With no pause before it, this tap falls into the cool down of the previous one
                // and must not answer the next question.
                case "again": _world.Tap(box.Transform.Find("OkBtn")!, pause: 0); break;
                default:
                    var button = what == "yes" ? "OkBtn" : "NoBtn";
                    // The tap goes to the box that is open, so the same word works for both. The
                    // check after the switch makes sure that they are not open together.
                    _world.Tap(box.IsOpening() ? box.Transform.Find(button)! : shop.Transform.Find("BG/bgBox/btnSite/" + button)!);
                    break;
            }
            Assert.False(box.IsOpening() && shop.IsOpening());
        }
        // Besides the answers and their order, this checks that no question is left on the screen.
        Assert.Equal((expected, null), (string.Join(' ', answers), manager.Questions.Shown));

        // Keeps the first question of the message box only; later ones do not replace it.
        void Ask(Question? question) => first ??= question;
    }

    [Fact]
    public void Notices_rise_one_after_another()
    {
        var manager = _world.Start();
        var panel = manager.OpenScene<UpFloatTextPanel>("UpFloatText")!;
        foreach (var text in new[] { "one", "two", "three" }) panel.ShowText(text);

        // The first notice appears with the tenth step and is alone, although three were queued at
        // once. When all have passed, the panel switches itself off.
        _world.Step(9);
        Assert.Empty(panel.curShowList);
        _world.Step(1);
        Assert.Single(panel.curShowList);
        _world.Step(300);
        Assert.False(panel.GameObject.ActiveSelf);
    }

    [Fact]
    public void A_panel_that_is_loaded_asynchronously_is_passed_to_the_callback()
    {
        var manager = _world.Start(table =>
        {
            table.Texts([]);
            table.Texts([]);
            table.Write(1);
            table.Text("Stall");
            table.Text("Shop");
            table.Write((byte)0);
            table.Write(0);
            for (var section = 4; section <= 8; section++) table.Write(0);
        });
        var arrived = new List<UIScene>();
        // An unknown name is reported during the call and the callback is not run, so it adds
        // nothing to the two arrivals counted below.
        Open("Not in the table");
        ExpectError("There is no panel \"Not in the table\"");
        Open("Stall");
        // The limit of 200 turns makes a load that does not finish fail at the count instead of
        // hanging the test. ResourcesManager is updated by hand next to each step.
        for (var i = 0; i < 200 && arrived.Count < 1; i++)
        {
            _world.Step();
            ResourcesManager.sharedInstance.Update(0.1f);
        }
        // The panel is open by now, so the callback has to run within this call and receive the
        // same panel.
        Open("Stall");

        Assert.Equal(2, arrived.Count);
        Assert.All(arrived, panel => Assert.Same(manager.FindUISceneByName("Stall"), panel));
        Assert.Equal(300, arrived[0].canvas!.SortingOrder);

        void Open(string name) => manager.OpenSceneAsyncInternal<UIScene>(name, arrived.Add, 1, 300, showLoaindgState: false);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // a map change drops its load
    public void A_panel_does_not_wait_for_one_that_is_never_loaded(bool isDropped)
    {
        var manager = _world.Start(table =>
        {
            table.Texts([]);
            table.Texts([]);
            table.Write(2);
            // Market is mapped to a template that does not exist, while Stall gets the one of
            // Shop. The fourth section then links Market with Stall.
            foreach (var (name, path) in new[] { ("Market", "Nowhere"), ("Stall", "Shop") })
            {
                table.Text(name);
                table.Text(path);
                table.Write((byte)0);
                table.Write(0);
            }
            table.Write(1);
            table.Text("Market");
            table.Texts(["Stall"]);
            for (var section = 5; section <= 8; section++) table.Write(0);
        });
        if (isDropped)
        {
            // Lists the missing template as part of a bundle, so that opening Market begins a load
            // that DisposeAction can drop. The configuration has to be in place before Market is
            // opened.
            var (resources, data) = (ResourcesManager.sharedInstance, PathUtils.STREAMINGASSETS_PATH);
            Directory.CreateDirectory(data + "/Assets/Resources");
            File.WriteAllText(data + "/Assets/Resources/1.bundle", "never read");
            File.WriteAllText(data + "/ClassesResources.bin", "1\n\n\nUI_PREFAB\n1\n1\nAssets/Resources/\n\nNowhere.prefab\n0\nFalse\n");
            resources.LoadMode = GameLoadMode.BUNDLELOAD;
            resources.LoadResourcesConfiguration(data + "/ClassesResources.bin");
            ResourcesManager.AdjustAssetsAbsolutePath((Dictionary<string, FileClasses>)resources.DicFileClasses);
        }
        Open("Market");
        if (isDropped) ResourcesManager.sharedInstance.DisposeAction(false);
        Open("Stall");
        // No frame is run in between: Stall must be active as soon as the call returns.
        Assert.True(manager.FindUISceneByName("Stall")!.active);

        void Open(string name) => manager.OpenSceneAsyncInternal<UIScene>(name, null, 1, 300, showLoaindgState: false);
    }

    [Fact]
    public void A_second_tap_waits_for_the_cool_down()
    {
        var manager = _world.Start();
        _world.Step(10);
        // The accepted tap itself starts the pause, which is why touches are off right after it.
        // They return only when UpdateESComponentState has counted the time down.
        Assert.True(manager.CheckCanClick());
        Assert.False(manager.processEvents);
        _world.Step();
        manager.UpdateESComponentState(0.1f);
        Assert.True(manager.processEvents);
        Assert.True(manager.CheckCanClick());
    }

    private sealed class EscPanel : UIScene
    {
        /// <summary>
        /// Has to be set before the back key is pressed, because it is called without a null check.
        /// It runs before the answer is given, so panels that refuse are recorded too.
        /// </summary>
        public Action? Asked;
        public bool Takes;

        public override bool OnESCKeyDown()
        {
            Asked!();
            return Takes;
        }
    }
}
