/*
 * Drives the helpers that scripts reach through cs. A test opens a panel from markup, runs a piece
 * of Lua against it and reads the widgets back, with frames or seconds in between where scrolling,
 * loading, clips or tweens need time to take effect. What a script passes to say is collected,
 * arguments joined by colons, and Heard returns it and empties the collection, so a later call
 * sees only what was said since.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>Helper functions for the widgets of a panel.</summary>
public sealed class ScriptHelperTests : WidgetTest
{
    /// <summary>
    /// Entries are 100 wide and the view is 400, so ten entries can move by at most 1000 - 400 =
    /// 600. Entry 3 starts at 300 and reaches the edge; entry 9 starts at 900 and stops at -600.
    /// </summary>
    [Theory]
    [InlineData(2, 1, 0)]       // shorter than its view
    [InlineData(10, 3, -300)]
    [InlineData(10, 9, -600)]
    public void Scrolling_to_an_entry_is_limited_by_the_length_of_the_list(int count, int entry, float scrolled)
    {
        var entries = string.Concat(Enumerable.Repeat("""<Node wh="100 50"/>""", count));
        Open($"""<Scroll name="List" wh="400 50"><Cols name="Content" a="l" pivot="0 0.5" wh="{100 * count} 50">{entries}</Cols></Scroll>""");
        Run($"cs.ScorllToPosition(at('List/Content'):Child({entry}))");
        Frames(10);
        Assert.Equal(scrolled, At("List/Content").AnchoredPosition.x, 0.5f);
    }

    /// <summary>
    /// Ten rows of 50 in a view of 200 leave 300 to scroll. Row 3 gives 3 * 50 = 150, while row 9
    /// would need 450 and stops at 300.
    /// </summary>
    [Theory]
    [InlineData("Rows", "cs.ScorllToTop(row(3))", 150)]
    [InlineData("Rows", "cs.ScorllToTop(row(9))", 300)]
    [InlineData("Grid", "cs.ScrollGridToPosition(row(2))", 0)]
    [InlineData("Grid", "cs.ScrollGridToPosition(row(6), 5)", 150)]
    [InlineData("Grid", "cs.ScrollYToIndexPos(at 'List/Content', row(4), 5)", 200)]
    [InlineData("Rows", "cs.ScrollYToIndexPos(at 'List/Content', row(0))", 0)]
    [InlineData("Rows", "cs.SetAnchoredPosition(row(0), 0, 0); cs.ScrollYToIndexPos(at 'List/Content', row(0))", 0)]   // not laid out yet
    [InlineData("Rows", "cs.ScrollYToIndexPos(at 'List/Content', row(4))", 200)]
    [InlineData("Rows", "cs.ScorllToTop(row(3)); cs.RestScorllRect(at 'List/Content')", 0)]
    public void Scrolling_to_a_row_is_limited_by_the_length_of_the_list(string layout, string script, float scrolled)
    {
        var rows = string.Concat(Enumerable.Repeat("""<Node wh="100 50"/>""", 10));
        var cells = layout == "Grid" ? """cell="100 50" """ : "";
        Open($"""<Scroll name="List" wh="100 200"><{layout} name="Content" a="t" pivot="0.5 1" wh="100 500" {cells}>{rows}</{layout}></Scroll>""");
        Run("function row(i) return at('List/Content'):Child(i) end " + script);
        Frames(10);
        Assert.Equal(scrolled, At("List/Content").AnchoredPosition.y, 0.01f);
    }

    [Fact]
    public void A_row_that_is_taller_than_all_before_it_is_scrolled_to_its_top()
    {
        // The third row starts at 40 + 40 = 80. Multiplying its index by its own height would give
        // 400, cut to 480 - 200 = 280, so the uneven heights tell the two ways apart.
        Open("""
            <Scroll name="List" wh="100 200"><Rows name="Content" a="t" pivot="0.5 1" wh="100 480">
              <Node wh="100 40"/><Node wh="100 40"/><Node wh="100 200"/><Node wh="100 200"/>
            </Rows></Scroll>
            """);
        Run("cs.ScrollYToIndexPos(at 'List/Content', at('List/Content'):Child(2))");
        Frames(10);
        Assert.Equal(80, At("List/Content").AnchoredPosition.y, 0.01f);
    }

    [Fact]
    public void A_template_is_instantiated_under_its_parent_and_a_missing_one_is_logged()
    {
        Write("resources/Other.ui.xml", "<Image/>");
        Open("""<Node name="Place"/>""");
        Run("""
            for _, name in ipairs { "Other", "Lost" } do
              cs.AsyncAddChildPanel(at "Place", name, "Page", function(found) say(name, tostring(found)) end, "UITimer", "")
            end
            """);
        // The load is asynchronous, so the resources manager is stepped together with the frames
        // until both callbacks have run.
        for (var i = 0; i < 10; i++)
        {
            ResourcesManager.sharedInstance.Update(Frame);
            Frames(1);
        }
        Assert.Equal("Other:true Lost:false", Heard());
        Assert.NotNull(At("Place/Page").Get<UITimer>());
    }

    [Fact]
    public void A_panels_clip_runs_to_its_end_before_it_can_run_back()
    {
        Open("""<Animation name="Box"><Clip name="PanelShow"><K v="scale" k="0:0.5 1:2"/></Clip></Animation>""");
        const string close = "cs.AnimationClosePanel(at 'Box', function() say 'closed' end)";
        Frames(64);
        // The close comes while the clip is still opening and is dropped: its callback stays
        // silent and the scale ends at 2. Only the second request, after the end, runs the clip
        // back to 0.5.
        Run("cs.AnimationOpenPanel(at 'Box', function() say 'open' end);" + close);
        Seconds(1.2f);
        Assert.Equal(("open", 2), (Heard(), At("Box").LocalScale.x));
        Run(close);
        Seconds(1.2f);
        Assert.Equal(("closed", 0.5f), (Heard(), At("Box").LocalScale.x));
    }

    [Fact]
    public void A_world_position_is_converted_to_the_panel()
    {
        Open("""<Node name="Mark" xy="200 -100"/>""");
        var camera = new GameObject("Camera").Add<Camera>();
        var thing = new GameObject("Thing").Transform;
        // The thing lies on the camera's ray through the mark, so converting its position must
        // give the mark's own xy again.
        thing.Position = camera.ScreenToRay(OnScreen("Mark")).GetPoint(10);
        Run("local p = cs.WorldToLocalUIPosition(...); say(math.floor(p.x + 0.5), math.floor(p.y + 0.5))", thing, camera.Transform);
        Assert.Equal("200:-100", Heard());
    }

    [Fact]
    public void A_script_receives_the_total_value_of_a_bar_that_fills_twice()
    {
        Open("""<Slider name="Bar"/>""");
        TweenSliderValue.Begin(At("Bar").GameObject, 0.5f, 2.25f);
        Run("cs.SetSliderTweenUpdateListener(panel, 'Bar', function(value) last = value end)");
        Seconds(1);
        // The listener gets the whole 2.25, while the bar itself shows only the part after two
        // full rounds, 0.25.
        Assert.Equal((2.25, 0.25f), (Run("return last"), Part<Slider>("Bar").Value));
    }

    [Fact]
    public void A_raised_widget_is_clicked_instead_of_a_later_sibling()
    {
        // Neither button has a position, so they overlap and the later sibling takes the first
        // tap.
        Open("""<Button name="First"/><Button name="Second"/>""");
        Run("for _, name in ipairs { 'First', 'Second' } do cs.AddButtonListener(at(name), function() say(name) end, true) end");
        Tap("First");
        Run("cs.SetUIAsCanvas(at('First').GameObject, 30000)");
        Seconds(1);
        Tap("First");
        Assert.Equal("Second First", Heard());
    }
}
