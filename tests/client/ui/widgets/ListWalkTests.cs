/*
 * Checks that recycling lists show the right entry at every visible place and pass taps to the
 * right entry while their length and position change. Each Kind in s_kinds hides one list type
 * behind the Lua functions resize and scroll and knows where the centre of an entry must lie.
 * OpenList builds the panel and runs the shared functions before the script of the kind, which
 * relies on show. The tests then compare Seen, the numbers really displayed, or the taps heard,
 * with the entries that Middle and IsInView place in the view.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Lists whose length changes while scripts and drags scroll them.</summary>
public sealed class ListWalkTests : WidgetTest
{
    /// <summary>
    /// Random lengths are drawn below this number, so they run from 0 to 39.
    /// </summary>
    private const int Longest = 40;

    // Every kind has resize(count) and scroll(entry), and shows entry i, from 0, by calling show(label, i).
    private const string Functions = """
        refusing, refused = false, 0
        function show(label, i)
          i = math.tointeger(i)
          if refusing and i % 4 == 1 then refused = refused + 1; error("no data for " .. i) end
          cs.SetText(label, i)
          cs.AddButtonListener(label, function() say(i) end, true)
        end
        """;

    /// <summary>
    /// Entries of 40 with gaps of 5 repeat every 45. In the grid, entry 4 is in column 1 of row 1,
    /// at (65, -65). The groups grow upwards and leave 20 more after every fifth entry, so entry 7
    /// is centred at 315 + 20 + 20 = 355. For pages, scroll ignores the entry and turns one page,
    /// in a direction given by whether the number is even.
    /// </summary>
    private static readonly Dictionary<string, Kind> s_kinds = new()
    {
        ["column"] = Loop("AddLoopScroller(panel, row, 'List', 'List', 'Row', 'List/Content', 0, 6)", i => new(20, -45 * i - 20)),
        ["strip"] = Loop("AddLoopScroller(panel, row, 'List', 'List', 'Row', 'List/Content', 0, 6, 2)", i => new(45 * i + 20, -20))
            with
        { IsSideways = true },
        ["grid"] = Loop("AddLoopGridScroller(panel, row, 'List', 'List', 'Row', 'List/Content', 0, 18, 3)",
            i => new(45 * (i % 3) + 20, -45 * (i / 3) - 20)),
        ["groups"] = new("""
            <Node name="Content" a="b" pivot="0.5 0"><Image name="Img_Separator" a="b"/>
              <Text name="Item1" a="b" pivot="0.5 0" wh="40 40" hit="1"/></Node>
            """, """
            local function fill(slot, entry) show(at("List/Content/Item" .. slot), entry - 1) end
            list = cs.AddLoopScrollerSpecial(panel, 0, "List", 40, 5, 10, 25, 5, 30, fill, nil)
            list:Init()
            resize, scroll = function(count) list:RefreshScroll({}, count) end, function(i) list:MoveToSelect(i + 1) end
            """, i => new(0, 45 * i + i / 5 * 20 + 20)),
        ["pages"] = new("""<Node name="Content" a="l" pivot="0 0.5" wh="0 40"/>""", """
            local slots = {}
            local script = { Init = function(slot, place) slots[slot] = place end, Index = function(slot, page) show(slots[slot], page - 1) end }
            list = cs.AddAutoAdjustLoopScroller(panel, function() return script end, "List", "List", "Row", "List/Content", 0, 1, 100, 2, 0, 0.25)
            resize, scroll = function(count) list:Refresh(count) end, function(i) list:TurnPage(i % 2 == 0) end
            """, i => new(190 * i + 95, 0)) { IsSideways = true, Width = 190 },
    };

    /// <param name="Middle">The centre of an entry in the content.</param>
    private sealed record Kind(string Content, string Script, Func<int, Vector2> Middle)
    {
        public bool IsSideways { get; init; }
        public int Width { get; init; } = 40;
    }

    /// <summary>
    /// The row functions receive entries counted from 0, but ScrollToIndex counts from 1, hence the
    /// + 1. DataCount has no visible effect until Refresh is called.
    /// </summary>
    private static Kind Loop(string call, Func<int, Vector2> middle) => new("""<Node name="Content" a="tl" pivot="0 1"/>""", $$"""
        local function row() return {}, function(own, place) own.label = place end, function(own, i) show(own.label, i) end end
        list = cs.{{call}}
        resize, scroll = function(count) list.DataCount = count; list:Refresh() end, function(i) list:ScrollToIndex(i + 1) end
        """, middle);

    private Kind OpenList(string name)
    {
        var kind = s_kinds[name];
        Open($"""
            <Text name="Row" a="tl" pivot="0 1" wh="{kind.Width} 40" hit="1" active="0"/>
            <Scroll name="List" wh="190 190" horizontal="{kind.IsSideways}" vertical="{!kind.IsSideways}">{kind.Content}</Scroll>
            """);
        // The script listener on the scroll view does nothing; the lists have to keep recycling
        // their rows with it attached.
        Run($"{Functions}\n{kind.Script}\ncs.AddScrollRectListener(cs.GetScrollView(at 'List'), function() end)");
        return kind;
    }

    private bool IsInView(Vector2 middle) =>
        At("List").Rect.Contains((Vector2)At("List").InverseTransformPoint(At("List/Content").TransformPoint(middle)));

    /// <summary>
    /// Reads the labels as displayed, judged by their centres just as IsInView judges the expected
    /// entries. A visible label without a number makes int.Parse throw, so an unfilled row cannot
    /// go unnoticed.
    /// </summary>
    private IEnumerable<int> Seen() => At("List").GetAllInChildren<Text>()
        .Where(label => IsInView(At("List/Content").InverseTransformPoint(label.Transform.TransformPoint(label.RectTransform.Rect.Center))))
        .Select(label => int.Parse(label.Value)).Order();

    [Theory]
    [InlineData("column")]
    [InlineData("strip")]
    [InlineData("grid")]
    [InlineData("groups")]
    public void A_tap_does_not_open_an_entry_that_comes_under_the_finger(string name)
    {
        var kind = OpenList(name);
        Run("resize(40)");
        Frames(20);
        // The view of 190 holds four rows, with centres at 20, 65, 110 and 155 in a column; the
        // next centre, 200, ends the loop.
        for (var i = 0; IsInView(kind.Middle(i)); i++)
        {
            Press(Place(i));
            // The list moves under the resting finger, so the lift happens over another entry than
            // the press and must open neither. The same place then has to work normally after
            // scrolling back.
            Run("scroll(21)");
            Seconds(0.5f);
            Lift();
            Assert.Equal("", Heard());
            Run("scroll(0)");
            Seconds(0.5f);
            Press(Place(i));
            Lift();
            Assert.Equal($"{i}", Heard());
        }

        Vector2 Place(int entry) =>
            Canvas.Above(At("List"))!.ViewCamera!.WorldToScreen(At("List/Content").TransformPoint(kind.Middle(entry)));
    }

    /// <summary>
    /// The first four rows rebuild the list with the same entries, so all four taps must arrive at
    /// entry 2. In the last one another entry comes to the place, and just two taps count.
    /// </summary>
    [Theory]
    [InlineData("column", "list:Clear() resize(4)", "2 2 2 2")]
    [InlineData("strip", "resize(0) resize(4)", "2 2 2 2")]
    [InlineData("grid", "list:Clear() resize(4)", "2 2 2 2")]
    [InlineData("groups", "resize(4)", "2 2 2 2")]
    [InlineData("column", "scroll(1) resize(8)", "2 3")]
    public void Fast_taps_in_a_row_all_count_unless_it_gets_another_entry(string name, string change, string tapped)
    {
        var kind = OpenList(name);
        Run("resize(4)");
        Frames(20);
        var place = Canvas.Above(At("List"))!.ViewCamera!.WorldToScreen(At("List/Content").TransformPoint(kind.Middle(2)));
        for (var tap = 0; tap < 4; tap++)
        {
            Press(place);
            // The last two taps also change the list between press and lift, the first two only
            // after the lift.
            if (tap > 1) Run(change);
            Lift();
            Run(change);
            Seconds(0.1f);
        }
        Assert.Equal(tapped, Heard());
    }

    [Theory]
    [InlineData("column", 1)]
    [InlineData("column", 2)]
    [InlineData("strip", 3)]
    [InlineData("strip", 4)]
    [InlineData("grid", 5)]
    [InlineData("grid", 6)]
    [InlineData("groups", 7)]
    [InlineData("groups", 8)]
    [InlineData("pages", 15)]
    [InlineData("pages", 12)]
    public void A_list_shows_the_rows_in_its_view_under_random_operations(string name, int seed)
    {
        var kind = OpenList(name);
        // The fixed seed repeats the same steps in every run, and done collects them for the
        // failure message.
        var (random, done, count) = (new Random(seed), "", 0);
        Do("resize(0)");
        for (var step = 0; step < 30; step++)
        {
            var number = random.Next(Longest);
            switch (random.Next(6))
            {
                case 0:
                    Do($"resize({count = number})");
                    break;
                case 1:
                    Do($"refusing = not refusing; resize({count})");
                    break;
                case 2:
                    // Math.Max avoids a division by zero when the list is empty; the request is
                    // then scroll(0).
                    Do($"scroll({number % Math.Max(1, count)})");
                    break;
                case 3:
                    // The length changes while the finger still holds the list, possibly leaving
                    // it far beyond its new end.
                    Pull(random.Next(-250, 250));
                    Do($"resize({count = number})");
                    Lift();
                    break;
                default:
                    Pull(random.Next(-400, 400));
                    Lift();
                    break;
            }
            Seconds(2);
            // After two seconds the list must have come to rest where entries are visible, unless
            // it has none.
            Assert.Equal(count > 0, AssertShowsWhatIsInView());
        }
        // One error for each attempt to fill a row.
        Assert.Equal(Convert.ToInt32(Run("return refused")), Errors.Count);
        Errors.Clear();
        // Up to 39 entries share at most 18 children, which proves that rows are reused.
        Assert.InRange(At("List/Content").ChildCount, 1, 18);

        bool AssertShowsWhatIsInView()
        {
            var inView = Enumerable.Range(0, count).Where(i => IsInView(kind.Middle(i))).ToList();
            // A refused entry must show nothing, not the number its recycled row had before.
            var shown = Run("return refusing") is true ? inView.Where(i => i % 4 != 1) : inView;
            Assert.True(shown.SequenceEqual(Seen()), $"{done} shows {string.Join(' ', Seen())} instead of {string.Join(' ', shown)}");
            return inView.Count > 0;
        }

        void Do(string script)
        {
            Run(script);
            done += script + "\n";
        }

        void Pull(int way)
        {
            // The prefix this is needed, because the local function has the same name and would be
            // found first. Its result is ignored below, since a list pulled past its end may show
            // no entry.
            this.Pull("List", kind.IsSideways ? way : 0, kind.IsSideways ? 0 : way);
            done += $"pull {way}\n";
            Frames(10);
            AssertShowsWhatIsInView();
        }
    }
}
