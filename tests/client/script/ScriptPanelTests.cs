/*
 * Checks panels, plain behaviours and game states whose behaviour is written in Lua, from loading
 * to destruction. A test builds a tree of GameObjects, writes a script into a ScriptWorld and sets
 * LuaFilePath, which loads the script and, on an active panel, calls awake and enable at once;
 * Game.Step then brings start and the updates. The scripts report through Lua globals, which the
 * tests read back with world.Run. Open and Counter supply the panel that many tests share, and Log
 * reads the hooks it has recorded.
 */
using System.Runtime.CompilerServices;
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

[Collection("game")]
public sealed class ScriptPanelTests
{
    /// <summary>Counts the calls of the panel and the clicks of a button.</summary>
    private const string Counter = """
        local Panel = {}
        local seen = {}
        log = function() return table.concat(seen, " ") end
        for _, hook in ipairs { "enable", "start", "disable", "preDisable", "destroy" } do
          Panel[hook] = function() seen[#seen + 1] = hook end
        end
        function Panel.awake(panel)
          seen, _G.panel = { "awake" }, panel
          local clicks = 0
          LuaCallCS.AddListener(panel:GetChildComponent("Box/Count", "Button"), function()
            clicks = clicks + 1
            LuaCallCS.SetText(panel, "Box/Count/Text", clicks .. " clicks")
          end, true)
          later = function(frames, tag) panel:PostCallLuaFunction(frames, function() seen[#seen + 1] = tag end, tag) end
          after = function(seconds, tag) panel:DelayCallLuaFunction(seconds, function() seen[#seen + 1] = tag end, tag) end
          cancel = function(tag) panel:CancelDelayCall(tag) end
        end
        function Panel.onEscKeyDown() return false, 1 end -- The last result counts.
        return Panel
        """;

    /// <summary>
    /// Builds the tree Counter/Box/Count/Text with the names that the script Counter looks up. The
    /// path is set last, because awake runs during that assignment and already needs the button.
    /// </summary>
    private static (LuaUIBaseExecutor Panel, Text Label) Open(ScriptWorld world)
    {
        world.Write("ui/Counter.lua", Counter);
        var root = new GameObject("Counter", typeof(RectTransform));
        var box = new GameObject("Box", typeof(RectTransform));
        var button = new GameObject("Count", typeof(RectTransform), typeof(Button));
        var text = new GameObject("Text", typeof(RectTransform), typeof(Text));
        box.Transform.SetParent(root.Transform);
        button.Transform.SetParent(box.Transform);
        text.Transform.SetParent(button.Transform);
        var panel = root.Add<LuaUIBaseExecutor>();
        panel.LuaFilePath = "ui/Counter.lua";
        return (panel, text.Get<Text>()!);
    }

    /// <summary>
    /// The global log belongs to the Counter script loaded last; each load has its own list of seen
    /// hooks, which awake starts anew.
    /// </summary>
    private static string Log(ScriptWorld world) => (string)world.Run("return log()")[0]!;

    [Fact]
    public void A_panel_calls_its_script()
    {
        using var world = new ScriptWorld();
        var (panel, label) = Open(world);
        // No frame has passed: awake and enable belong to loading, start to the next Step.
        Assert.Equal("awake enable", Log(world));
        world.Game.Step();
        panel.GetChildComponent<Button>("Box/Count")!.Clicked.Invoke();
        Assert.Equal("1 clicks", label.Value);
        // The script returns false and 1. The last result decides, so the key counts as handled.
        Assert.True(panel.OnESCKeyDown());

        panel.SetActive(false);
        panel.SetActive(true);
        EngineObject.DestroyNow(panel.GameObject);
        // Hiding through the panel calls preDisable before disable, while destroying calls disable
        // and destroy without it. start is not repeated when the panel appears again.
        Assert.Equal("awake enable start preDisable disable enable disable destroy", Log(world));
    }

    [Fact]
    public void A_panel_has_started_before_another_one_fills_it()
    {
        using var world = new ScriptWorld();
        world.Write("ui/Opener.lua", "return { update = function() found = log() end }");
        // The opener is created first, so its update would also be first in line if start and
        // update ran object by object. It looks up log only when it runs, after Open has defined
        // it.
        new GameObject("Opener", typeof(RectTransform)).Add<LuaUIBaseExecutor>().LuaFilePath = "ui/Opener.lua";
        Open(world);
        world.Game.Step();
        Assert.Equal(["awake enable start"], world.Run("return found"));
    }

    [Fact]
    public void A_panel_that_hides_itself_at_first_is_enabled_when_it_appears()
    {
        using var world = new ScriptWorld();
        world.Write("ui/Shy.lua", """
            seen = ""
            return { awake = function(panel) panel:SetActive(false) end, enable = function() seen = seen .. "enable " end }
            """);
        var panel = new GameObject("Shy", typeof(RectTransform)).Add<LuaUIBaseExecutor>();
        panel.LuaFilePath = "ui/Shy.lua";
        // awake hides the panel, so the enable that normally follows at once has to wait until the
        // panel is shown.
        Assert.Equal([""], world.Run("return seen"));
        panel.SetActive(true);
        Assert.Equal(["enable "], world.Run("return seen"));
    }

    [Fact]
    public void A_panel_returns_from_out_of_sight_to_its_place()
    {
        using var world = new ScriptWorld();
        var panel = Open(world).Panel;
        var place = (RectTransform)panel.Transform;
        place.AnchoredPosition3D = new(30, 40, 5);
        // Nothing was moved out before, so there is no place to return to and the panel stays.
        world.Run("panel:MoveBack()");
        Assert.Equal(new Vector3(30, 40, 5), place.AnchoredPosition3D);
        // The second MoveOut must not store 100000 as the place to return to.
        world.Run("panel:MoveOut() panel:MoveOut()");
        Assert.Equal(100000, place.AnchoredPosition3D.x);
        world.Run("panel:MoveBack()");
        Assert.Equal(new Vector3(30, 40, 5), place.AnchoredPosition3D);
        // MoveBack uses up the stored place. Another one must leave the panel here and not take it
        // to (30, 40, 5) again.
        place.AnchoredPosition3D = default;
        world.Run("panel:MoveBack()");
        Assert.Equal(default, place.AnchoredPosition3D);
    }

    [Fact]
    public void A_script_that_takes_over_a_panel_ends_the_one_before()
    {
        using var world = new ScriptWorld();
        var panel = Open(world).Panel;
        world.Game.Step();
        // first keeps the log of the old script, because loading the next one replaces the global.
        // The delayed call is still waiting at that moment.
        world.Run("first = log; later(1, 'late')");
        world.Write("ui/Next.lua", Counter);
        panel.LuaFilePath = "ui/Next.lua";
        for (var i = 0; i < 3; i++) world.Game.Step();
        // The old script gets disable and destroy, the new one starts from awake, and "late" is in
        // neither list, so pending calls end with their script.
        Assert.Equal(["awake enable start disable destroy", "awake enable start"], world.Run("return first(), log()"));
    }

    /// <summary>
    /// Each row gives a widget type and the Lua code that makes the widget hold the function f or a
    /// script. As f returns the widget, .NET and Lua refer to each other in a circle that neither
    /// collector can resolve alone. It can be freed only if destroying the panel lets go of the Lua
    /// side.
    /// </summary>
    [Theory]
    [InlineData(typeof(Button), "LuaCallCS.AddListener(widget, f)")]
    [InlineData(typeof(Slider), "LuaCallCS.AddListener(widget, f)")]
    [InlineData(typeof(MultiEventButton), "LuaCallCS.AddButtonDoubleClickListener(widget, f)")]
    [InlineData(typeof(CanvasEventListener), "LuaCallCS.AddOnDownListener(widget, f)")]
    [InlineData(typeof(ComboBox), "LuaCallCS.AddComboBoxListener(widget, f)")]
    [InlineData(typeof(ChatLoopScroll), "widget:SetLoadFunction(f)")]
    [InlineData(typeof(RotateSelf), "widget:SetSelectCallBack(f)")]
    [InlineData(typeof(SwitchPageGroup), "widget:BindButton(panel:GetChildComponent('Box/Count', 'RectTransform'), 0, f)")]
    [InlineData(typeof(UITimer), "widget:SetEndLuaFunction(f)")]
    [InlineData(typeof(Toggle), "widget.Name = 'Item' local tree = LuaCallCS.NewUITree() "
        + "tree:CreateUITreeLua(nil, function() return tree end, panel.GameObject)")]
    [InlineData(typeof(LuaBaseExecutor), "widget.LuaFilePath = 'Holder.lua' widget:CallLuaFunction('own')")]
    public void A_destroyed_panel_is_collected_although_its_widgets_called_its_script(Type type, string bind)
    {
        using var world = new ScriptWorld();
        // The script keeps its own component in a local variable, which closes the same kind of
        // circle without f.
        world.Write("Holder.lua", "local own; return { awake = function(it) own = it end, own = function() return own end }");
        OpenAndDestroy(world, type, bind);
        // The first round may leave objects that are made once and kept. Only growth over the next
        // five rounds is a leak.
        var held = Held(world);
        for (var i = 0; i < 5; i++) OpenAndDestroy(world, type, bind);
        Assert.Equal(held, Held(world));

        // Inlined, the locals panel and widget could stay reachable from the caller's stack frame
        // during the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static void OpenAndDestroy(ScriptWorld world, Type type, string bind)
        {
            var panel = Open(world).Panel;
            var widget = new GameObject("Widget", typeof(RectTransform), type);
            // As a child the widget is destroyed together with the panel.
            widget.Transform.SetParent(panel.Transform);
            world.Run($"local widget = panel:GetChildComponent('Widget', '{type.Name}') local f = function() return widget end {bind}");
            EngineObject.DestroyNow(panel.GameObject);
            // The closures behind these globals hold the panel, so they would keep it alive
            // whatever the widgets do. Names without a value of their own get nil too.
            world.Run("log, panel, later, after, cancel = nil");
        }

        // Several rounds, because each garbage collector (.NET's and Lua's) frees objects that the other one referenced.
        static int Held(ScriptWorld world)
        {
            for (var i = 0; i < 4; i++)
            {
                GC.Collect();
                // Finalizers run on their own thread. Without the wait, Step and Lua's collection
                // could come before they have finished.
                GC.WaitForPendingFinalizers();
                world.Game.Step();
                world.Manager.collect();
            }
            return world.Manager.ShareState.Translator.ObjectsCount;
        }
    }

    /// <summary>
    /// Each row pairs a way to listen with a way to stop. The two may name the button differently:
    /// one row adds by path and removes by component, so a listener has to be found by the button
    /// itself.
    /// </summary>
    [Theory]
    [InlineData("panel:OnPointerClick('Box/Count', 'Button', f)", "panel:DisPointerClick('Box/Count', 'Button')")]
    [InlineData("panel:OnPointerClick(button, f)", "panel:DisPointerClick(button)")]
    [InlineData("panel:OnButtonClick('Box/Count', f)", "panel:ClearButtonClick(button)")]
    [InlineData("panel:BindValueChage('Box/Count', 'Button', f)", "panel:UnBindValueChage('Box/Count', 'Button')")]
    [InlineData("LuaUIBaseExecutor.ButtonClick(button.Transform, f)", "LuaUIBaseExecutor.DisAddPointerClick(button.Transform)")]
    public void A_panel_receives_clicks_until_the_listener_is_removed(string listen, string letGo)
    {
        using var world = new ScriptWorld();
        var button = Open(world).Panel.GetChildComponent<Button>("Box/Count")!;
        // button and f are globals because the two scripts run as separate chunks, and a local
        // would not reach them.
        world.Run("heard, f = 0, function() heard = heard + 1 end button = LuaUIBaseExecutor.GetCom(panel.Transform, 'Box/Count', 'Button')");
        foreach (var script in (string[])[listen, letGo])
        {
            world.Run(script);
            world.Game.Step(1);
            button.Clicked.Invoke();
            // The same 1 is right in both rounds: the first click raises heard from 0 to 1, and
            // the second, after the removal, must not change it.
            Assert.Equal(1L, world.Run("return heard")[0]);
        }
    }

    [Fact]
    public void A_plain_object_and_a_state_call_their_scripts()
    {
        using var world = new ScriptWorld();
        world.Write("Noter.lua", """
            local Noter = { twice = function(number) return 2 * number end }
            for _, hook in ipairs { "awake", "start", "update", "disable", "destroy", "Init", "Update", "release" } do
              Noter[hook] = function() seen = seen .. " " .. hook end
            end
            return Noter
            """);
        // The hooks append to seen, which has to be a string before the first of them runs.
        world.Run("seen = ''");
        var thing = new GameObject("Thing").Add<LuaBaseExecutor>();
        thing.LuaFilePath = "Noter.lua";
        world.Game.Step();
        Assert.Equal(6L, thing.CallLuaFunction("twice", 3)![0]);
        EngineObject.DestroyNow(thing.GameObject);
        // Unlike a panel, this script offers no enable hook; start and update both come within the
        // one Step.
        Assert.Equal(" awake start update disable destroy", world.Run("return seen")[0]);

        // Game states call Init and Update with a capital but release without one, so the script's
        // lower-case update is not what runs here.
        world.Run("seen = '' LuaGameState.newLuaGameState('Noter.lua')");
        StateMachine.Instance.Update(0.1f);
        // Changing to no state ends the scripted one, which brings the release.
        StateMachine.Instance.ChangeState(null);
        Assert.Equal(" Init Update release", world.Run("return seen")[0]);
    }

    /// <summary>
    /// The number is the frame in which the call comes, counted from 1, with 0 for not at all. A
    /// delay of 0 frames still waits for the next Step, and 2 frames mean the third. With frames of
    /// 0.1 seconds, 0.25 seconds have passed only in the third, at 0.3.
    /// </summary>
    [Theory]
    [InlineData("later(0, 'x')", 1)]
    [InlineData("later(2, 'x')", 3)]
    [InlineData("after(0.25, 'x')", 3)]
    [InlineData("later(0, 'x') cancel('x')", 0)]
    public void Calls_are_delayed_by_frames_or_seconds(string script, int frames)
    {
        using var world = new ScriptWorld();
        Open(world);
        // This gets start out of the way, so that the log grows only by the delayed call.
        world.Game.Step(0.1f);
        world.Run(script);
        var called = 0;
        for (var frame = 1; frame <= 5; frame++)
        {
            world.Game.Step(0.1f);
            // No hook name ends in x, so the ending shows that the call has come. Only its first
            // frame is kept.
            if (called == 0 && Log(world).EndsWith('x')) called = frame;
        }
        Assert.Equal(frames, called);
    }

    [Fact]
    public void A_long_list_creates_only_the_visible_rows()
    {
        using var world = new ScriptWorld();
        // The factory runs once for each row object and counts it in rows. It returns a table and
        // two functions: the first stores the row's object, the second notes which object shows an
        // index. An index that was filled without an object would stay nil.
        world.Write("ui/List.lua", """
            local List = {}
            rows, filled = 0, {}
            function List.awake(panel)
              list = LuaCallCS.AddLoopScroller(panel, function()
                rows = rows + 1
                local place
                return {}, function(_, row) place = row end, function(_, index) filled[index] = place end
              end, "View", "View", "Row", "View/Content", 100, 4, 1, 10)
            end
            return List
            """);
        var root = new GameObject("List", typeof(RectTransform));
        var view = new GameObject("View", typeof(RectTransform), typeof(ScrollRect));
        var content = new GameObject("Content", typeof(RectTransform));
        var row = new GameObject("Row", typeof(RectTransform));
        view.Transform.SetParent(root.Transform);
        content.Transform.SetParent(view.Transform);
        // The template row lies outside Content, so it does not add to the child count.
        row.Transform.SetParent(root.Transform);
        ((RectTransform)row.Transform).SizeDelta = new(200, 40);
        root.Add<LuaUIBaseExecutor>().LuaFilePath = "ui/List.lua";
        var place = (RectTransform)content.Transform;

        for (var i = 0; i < 10; i++) world.Game.Step();
        // Only 4 of the 100 rows exist, but the content is as tall as all of them: 100 * 40 + 99
        // gaps * 10 = 4990.
        Assert.Equal((4, 4990f), (content.Transform.ChildCount, place.SizeDelta.y));
        world.Run("list:ScrollToIndex(51)");
        // No user scrolls here, so the event that follows a scroll is raised by hand.
        view.Get<ScrollRect>()!.Changed.Invoke(default);
        for (var i = 0; i < 10; i++) world.Game.Step();
        // Scrolling to 51 fills the indexes 50 to 53. rows is still 4, so the existing rows were
        // used again and no new ones made.
        Assert.Equal([4L, true, true, null], world.Run("return rows, filled[50] ~= nil, filled[53] ~= nil, filled[54]"));
        world.Run("list:Reset()");
        world.Game.Step();
        Assert.Equal(0, content.Transform.ChildCount);
    }

    /// <summary>
    /// The field takes a name that the game uses itself. The mistake is logged with the script's
    /// path, and the panel must go on working.
    /// </summary>
    [Theory]
    [InlineData("update = 5", "ui/Own.lua: \"update\" has to be a function, it is Int64.")]
    [InlineData("active = 2", "ui/Own.lua: the panel's field \"active\" tells whether it is shown. Name yours differently.")]
    public void A_panel_works_although_its_script_uses_a_name_of_the_game_for_a_value(string field, string error)
    {
        using var world = new ScriptWorld();
        world.Write("ui/Own.lua", $"return {{ {field}, enable = function() enabled = true end }}");
        var panel = new GameObject("Own", typeof(RectTransform)).Add<LuaUIBaseExecutor>();
        panel.LuaFilePath = "ui/Own.lua";
        Assert.Equal([true], world.Run("return enabled"));
        panel.active = false;
        Assert.False(panel.active);
        panel.active = true;
        Assert.True(panel.active);
        // One entry, although the panel was hidden and shown again after loading.
        Assert.Equal(error, Assert.Single(world.Errors));
        world.Errors.Clear();
    }

    [Fact]
    public void A_script_that_fails_every_second_is_logged_once_each_time()
    {
        using var world = new ScriptWorld();
        world.Write("ui/Bad.lua", "return { secondUpdate = function() error('again') end }");
        var panel = new GameObject("Bad", typeof(RectTransform)).Add<LuaUIBaseExecutor>();
        panel.LuaFilePath = "ui/Bad.lua";
        // The hook is called directly, so the test needs no seconds to pass. One failure must not
        // stop the next call, nor be logged twice.
        for (var i = 0; i < 3; i++) panel.SecondUpdate();
        Assert.Equal(3, world.Errors.Count(error => error.Contains("again")));
        world.Errors.Clear();
    }

    [Fact]
    public void Panels_and_behaviours_without_a_script_log_an_error()
    {
        using var world = new ScriptWorld();
        new GameObject("a", typeof(RectTransform)).Add<LuaUIBaseExecutor>().LuaFilePath = "ui/None.lua";
        new GameObject("b").Add<LuaBaseExecutor>().LuaFilePath = "None.lua";
        // The missing file is an error in the log and not an exception. The path in the message is
        // the one that was set.
        Assert.Equal(["没发现lua文件：ui/None.lua", "没发现lua文件：None.lua"], world.Errors.Select(error => error.Trim()));
        world.Errors.Clear();
    }

    [Fact]
    public void Calls_delayed_by_a_closing_panel_do_not_run_after_it_reopens()
    {
        using var world = new ScriptWorld();
        // The call is posted from within disable. Dropping the pending calls only before that hook
        // runs would let this one survive.
        world.Write("ui/Closing.lua", """
            local panel
            return { awake = function(own) panel = own end, disable = function() panel:PostCallLuaFunction(0, function() ran = true end, "") end }
            """);
        var panel = new GameObject("Closing", typeof(RectTransform)).Add<LuaUIBaseExecutor>();
        panel.LuaFilePath = "ui/Closing.lua";
        panel.GameObject.SetActive(false);
        // The panel is open again before the next Step, so being hidden cannot be what holds the
        // call back.
        panel.GameObject.SetActive(true);
        world.Game.Step();
        Assert.Equal([null], world.Run("return ran"));
    }

    [Fact]
    public void The_script_of_a_template_runs_only_in_its_copies()
    {
        using var world = new ScriptWorld();
        world.Write("ui/Own.lua", "return { awake = function() woken = (woken or 0) + 1 end }");
        var template = new GameObject("Own", typeof(RectTransform));
        // The template is inactive before it gets its component, so its own script has no occasion
        // to wake.
        template.SetActive(false);
        // The path is set on the member luaFilePath, which the clone has to carry over, and with a
        // backslash that must still find ui/Own.lua.
        template.Add<LuaUIBaseExecutor>().luaFilePath = @"ui\Own.lua";
        EngineObject.Clone(template).SetActive(true);
        // A 2 would mean that the template's script ran as well, and nil that the copy's did not.
        Assert.Equal([1L], world.Run("return woken"));
    }
}
