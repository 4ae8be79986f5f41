using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

/// <summary>The small functions with which scripts work on the widgets of their panels.</summary>
public sealed class ScriptHelperTests : WidgetTest
{
    private const string Widgets = """
        <Node name="Row"><Node name="A"/><Node name="B" active="0"/><Node name="C" xy="5 7"/></Node>
        <Button name="Go"><Text color="red"><c.Outline color="blue"/></Text></Button>
        <Toggle name="Check"/><Slider name="Bar"/><Dropdown name="Choice"/>
        <Image name="Picture"><Text xy="0 3"/></Image><Raw name="Icon"/>
        """;

    [Theory]
    // Objects
    [InlineData("say(tostring(cs.IsActive(cs.GetChildObject(panel, 'Row/B'))), tostring(cs.IsActive(cs.GetChild(panel, 'Row/B'))))", "false:true")]
    [InlineData("cs.ClearGroup(at 'Row'); say(cs.GetAllLv1Child(at 'Row').Count, tostring(cs.IsHavaActiveChild(at 'Row')))", "1:false")]
    [InlineData("for i = 1, 3 do cs.Instantiate(at 'Row', at 'Row/A', i) end; say(at('Row').ChildCount, tostring(cs.IsActive(at 'Row/B')))", "4:true")]
    [InlineData("local a = cs.AddComponent(at 'Row', 'UITimer'); say(tostring(a == cs.RequireChildComponent(panel, 'Row', 'UITimer')))", "true")]
    [InlineData("cs.RemoveComponents(at 'Icon'); say(tostring(cs.CheckEmpty(cs.GetRawImage(panel, 'Icon'))), at('Icon').Name)", "true:Icon")]
    // Panels
    [InlineData("cs.TryOpenUIScene('Other', 1, ''); for _, act in ipairs { 'Hide', 'Show', 'Close' } do cs['Try' .. act .. 'UIScene']('Other', false); open() end",
        "false true false")]
    [InlineData("say(tostring(cs.ActiveUIScene('Test', 100, '') == panel), cs.CreatePrefabObj('Other', nil, at 'Row').Parent.Name)", "true:Row")]
    // Places
    [InlineData("cs.SetPositionWithObject(at 'Go', at 'Row/C'); cs.SetLocalPosX(at 'Go', 2); whole(cs.GetLocalPosX(at 'Go'), cs.GetLocalPosY(at 'Go'))", "2:7")]
    [InlineData("local w = cs.GetCharWidthFromText(part('Go/Text', 'Text')); say(w.Count, tostring(w[0] > 0 and w[55] > w[73]))", "95:true")]
    // Listeners
    [InlineData("for i = 1, 2 do cs.AddToggleListener(at 'Check', function(on) say(i, tostring(on)) end) end; cs.SetToggleOn(at 'Check', true)", "2:true")]
    [InlineData("local go = cs.GetButton(panel, 'Go'); cs.OnButtonClick(go, function() say 'click' end); cs.ClickButton(go); cs.ClickButton(go)", "click")]
    [InlineData("cs.AddButtonListener(at 'Go', function() say 'click' end, true); cs.ReleaseListener(at 'Go'); cs.ClickButton(part('Go', 'Button'))", "")]
    // Controls
    [InlineData("cs.SetSliderMinMaxValue(at 'Bar', 5, 9); cs.AddListener(cs.GetSlider(at 'Bar'), whole); cs.SetSliderValue(at 'Bar', 12)", "9")]
    [InlineData("local d = cs.GetDropdown(panel, 'Choice'); for i = 1, 3 do cs.DropdownAddOption(d, 'x') end;"
        + "cs.AddDropdownListener(d, say); cs.SetDropdownValue(d, 2)", "2.0")]
    [InlineData("local go = part('Go', 'Button'); for i = 1, 2 do cs.SetButtonDisableDefault(go) end; green(); cs.SetButtonAble(go); green()", "1 0")]
    // Texts and pictures
    [InlineData("cs.SetTextColorBy16(panel, 'Go/Text', '#00FF00'); green(); cs.SetText(panel, 'Go/Text', ''); say(tostring(part('Go/Text', 'Text').Enabled))",
        "1 false")]
    [InlineData("for i = 1, 2 do cs.SetTitleSprite(panel, 'Picture', 'none', 'BranchAuto1452', '#FFFFFF|#000000|4') end;"
        + "whole(cs.GetLocalPosY(at 'Picture/Text'))", "7")]
    [InlineData("cs.SetImageSpritePath(at 'Picture', 'Atlas00/panel', true); whole(at('Picture').SizeDelta.x)", "112")]
    [InlineData("cs.SetVfx(panel, part('Icon', 'RawImage'), ''); say(tostring(cs.IsActive(at 'Icon')))", "false")]
    public void A_script_gets_what_it_asks_for(string script, string said)
    {
        Write("resources/Other.ui.xml", "<Node/>");
        Open(Widgets);
        Run("""
            function whole(a, b) say(math.floor(a + 0.5), b and math.floor(b + 0.5)) end
            function open() say(tostring(cs.UIIsOpenByName "Other")) end
            function green() whole(cs.GetTextColor(at "Go/Text").g) end
            """);
        Seconds(0.5f);
        Run(script);
        Assert.Equal(said, Heard());
    }

    [Theory]
    [InlineData("Rows", "cs.ScorllToTop(row(3))", 150)]
    [InlineData("Rows", "cs.ScorllToTop(row(9))", 300)]
    [InlineData("Grid", "cs.ScrollGridToPosition(row(2))", 0)]
    [InlineData("Grid", "cs.ScrollGridToPosition(row(6), 5)", 150)]
    [InlineData("Grid", "cs.ScrollYToIndexPos(at 'List/Content', row(4), 5)", 200)]
    [InlineData("Rows", "cs.ScorllToTop(row(3)); cs.RestScorllRect(at 'List/Content')", 0)]
    public void A_row_is_brought_into_view_as_far_as_the_list_reaches(string layout, string script, float scrolled)
    {
        var rows = string.Concat(Enumerable.Repeat("""<Node wh="100 50"/>""", 10));
        var cells = layout == "Grid" ? """cell="100 50" """ : "";
        Open($"""<Scroll name="List" wh="100 200"><{layout} name="Content" a="t" pivot="0.5 1" wh="100 500" {cells}>{rows}</{layout}></Scroll>""");
        Run("function row(i) return at('List/Content'):Child(i) end " + script);
        Frames(10);
        Assert.Equal(scrolled, At("List/Content").AnchoredPosition.y, 0.01f);
    }

    [Fact]
    public void A_template_arrives_under_its_parent_and_a_missing_one_is_told()
    {
        Write("resources/Other.ui.xml", "<Image/>");
        Open("""<Node name="Place"/>""");
        Run("""
            for _, name in ipairs { "Other", "Lost" } do
              cs.AsyncAddChildPanel(at "Place", name, "Page", function(found) say(name, tostring(found)) end, "UITimer", "")
            end
            """);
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
        Run("cs.AnimationOpenPanel(at 'Box', function() say 'open' end);" + close);
        Seconds(1.2f);
        Assert.Equal(("open", 2), (Heard(), At("Box").LocalScale.x));
        Run(close);
        Seconds(1.2f);
        Assert.Equal(("closed", 0.5f), (Heard(), At("Box").LocalScale.x));
    }

    [Fact]
    public void A_place_in_the_world_is_found_on_the_panel()
    {
        Open("""<Node name="Mark" xy="200 -100"/>""");
        var camera = new GameObject("Camera").Add<Camera>();
        var thing = new GameObject("Thing").Transform;
        thing.Position = camera.ScreenToRay(OnScreen("Mark")).GetPoint(10);
        Run("local p = cs.WorldToLocalUIPosition(...); say(math.floor(p.x + 0.5), math.floor(p.y + 0.5))", thing, camera.Transform);
        Assert.Equal("200:-100", Heard());
    }

    [Fact]
    public void A_script_hears_the_whole_value_of_a_bar_that_fills_twice()
    {
        Open("""<Slider name="Bar"/>""");
        TweenSliderValue.Begin(At("Bar").GameObject, 0.5f, 2.25f);
        Run("cs.SetSliderTweenUpdateListener(panel, 'Bar', function(value) last = value end)");
        Seconds(1);
        Assert.Equal((2.25, 0.25f), (Run("return last"), Part<Slider>("Bar").Value));
    }

    [Fact]
    public void A_raised_widget_takes_the_click_of_one_that_comes_after_it()
    {
        Open("""<Button name="First"/><Button name="Second"/>""");
        Run("for _, name in ipairs { 'First', 'Second' } do cs.AddButtonListener(at(name), function() say(name) end, true) end");
        Tap("First");
        Run("cs.SetUIAsCanvas(at('First').GameObject, 30000)");
        Frames(1);
        Tap("First");
        Assert.Equal("Second First", Heard());
    }
}
