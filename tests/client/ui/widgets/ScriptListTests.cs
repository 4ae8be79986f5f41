/*
 * Exercises the scrolling lists, pagers, tickers and arrow indicators that scripts set up and
 * fill. A test opens markup, lets Lua create the list through cs or configures a component in the
 * markup, then drags with Swipe, or with Pull and Lift when something must happen in mid-drag.
 * Results are read from the labels in view, the content's position and child count, the visible
 * arrows, and the words a script passed to say, which Heard returns and clears. OpenColumn and
 * OpenPager hold the set-ups that several tests share, and have to run before a script refers to
 * their widgets or functions.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

/// <summary>Lists that scripts fill, scrolled by drags.</summary>
public sealed class ScriptListTests : WidgetTest
{
    /// <summary>
    /// Both arrows start inactive, so one that shows has been activated by the code under test.
    /// </summary>
    private const string Arrows = """<Image name="Up" active="0"/><Image name="Down" active="0"/>""";

    /// <summary>
    /// Each call of row makes a closure with its own label. Init has to come before Index, because
    /// Index writes to the label that Init stored. math.tointeger makes a whole float such as 3.0
    /// appear as 3.
    /// </summary>
    private const string Rows = """
        function row()
          local label
          return { Init = function(place) label = place end, Index = function(i) cs.SetText(label, math.tointeger(i)) end }
        end
        """;

    private void OpenColumn()
    {
        // Without inertia the list stays where a drag leaves it. Rows are 45 high but lie 50
        // apart, so four have their centres in the view of 200. The content starts with no height
        // and relies on the scroller to give it one.
        Open($"""
            <Text name="Row" a="tl" pivot="0 1" wh="100 45" active="0"/>{Arrows}
            <Scroll name="List" wh="320 200" inertia="0"><Node name="Content" a="tl" pivot="0 1" wh="100 0"/></Scroll>
            """);
        Run(Rows);
    }

    /// <summary>The labels whose centre is in the list's view, in reading order.</summary>
    private string InView(string list = "List") => string.Join(' ', At(list).GetAllInChildren<Text>()
        .Select(label => (label.Value, Place: (Vector2)At(list)
            .InverseTransformPoint(label.Transform.TransformPoint(label.RectTransform.Rect.Center))))
        .Where(label => At(list).Rect.Contains(label.Place))
        .OrderByDescending(label => MathF.Round(label.Place.y)).ThenBy(label => label.Place.x).Select(label => label.Value));

    [Fact]
    public void A_long_column_reuses_few_rows_and_its_arrows_query_the_hidden_ones()
    {
        OpenColumn();
        Run("""
            list = cs.AddLoopScroller(panel, row, "List", "List", "Row", "List/Content", 100, 5)
            local function always() return true end
            cs.AddLoopScrollArrowAdapterByLua(at "List/Content", at "List", list, at "Up", at "Down", function(i) say(i) end, always)
              :StartAutoShowArrow()
            """);
        // Hiding the list for a frame right after its set-up checks that rows and arrows still
        // come up once it is shown again.
        At("List").GameObject.SetActive(false);
        Frames(1);
        At("List").GameObject.SetActive(true);
        Frames(10);
        Assert.Equal(("0 1 2 3", false, true), (InView(), Shows("Up"), Shows("Down")));
        // The drag moves rows 0 and 1 out at the top. The callback for the upper arrow is then
        // asked about just these two, and its answer of true keeps the arrow visible.
        Swipe("List", 0, 120, 6);
        Frames(5);
        Assert.Equal(("2 3 4 5", true), (InView(), Shows("Up")));
        Assert.EndsWith("0 1", Heard());

        // An index of 97 brings label 96 to the top. Four rows of 50 fill the view from there, so
        // 99 is the last one and the lower arrow has nothing left to point to.
        Run("list:ScrollToIndex(97)");
        Seconds(1);
        Assert.Equal(("96 97 98 99", true, false), (InView(), Shows("Up"), Shows("Down")));
        // A hundred entries are served by five children, so scrolling must refill rows instead of
        // adding them.
        Assert.Equal(5, At("List/Content").ChildCount);

        // An idle list may not allocate on this thread: the counter has to be the same after ten
        // frames, which also rules out garbage from the stepping itself.
        var garbage = GC.GetAllocatedBytesForCurrentThread();
        Frames(10);
        Assert.Equal(garbage, GC.GetAllocatedBytesForCurrentThread());

        // With its rows destroyed, the list has to build new ones on Refresh and fill them for the
        // position it had, not for the top.
        Run("cs.DestroyAllChild(at 'List/Content')");
        Frames(1);
        Run("list:Refresh()");
        Assert.Equal("96 97 98 99", InView());
    }

    /// <summary>
    /// Here n is infinity, so the cap has to come from the scroller, or creating rows would never
    /// end. The first three calls may leave up to 1002 children; the ticker adds none to the two
    /// that the markup gives it.
    /// </summary>
    [Theory]
    [InlineData("cs.AddLoopGridScroller(panel, row, 'List', 'List', 'Row', 'List/Content', n, n, n)")]
    [InlineData("cs.AddAutoAdjustLoopScroller(panel, row, 'List', 'List', 'Row', 'List/Content', n, n)")]
    [InlineData("cs.AddLoopScrollerSpecial(panel, n, 'List', 40, 10, n, 30, n, 55, nil, nil):Init()")]
    [InlineData("cs.AddLoopRollShowList(at 'List/Content', row, n, n)", 2)]
    public void A_list_of_endless_length_has_a_limited_number_of_rows(string call, int rows = 1002)
    {
        Open("""
            <Text name="Row" wh="100 45" active="0"/>
            <Scroll name="List" wh="320 200"><Node name="Content"><Image name="Img_Separator"/><Text name="Item1"/></Node></Scroll>
            """);
        Run($"local n = math.huge; local function row() return {{}} end; {call}");
        Frames(2);
        Assert.InRange(At("List/Content").ChildCount, rows - 1, rows);
    }

    [Fact]
    public void A_row_whose_script_failed_is_filled_when_it_is_reused()
    {
        OpenColumn();
        // Only the second call of the factory fails, so a later attempt for the same row can
        // succeed. The factory returns its table, Init and Index as three values here, not as
        // fields of one table.
        Run("""
            local made = 0
            local function broken()
              made = made + 1
              if made == 2 then error "no row" end
              return {}, function(own, place) own.label = place end, function(own, i) cs.SetText(own.label, math.tointeger(i)) end
            end
            list = cs.AddLoopScroller(panel, broken, "List", "List", "Row", "List/Content", 100, 5)
            """);
        Frames(60);
        ExpectError("no row");
        // Entry 1 is missing, yet the rows after it are filled and the child count is the full
        // five. Sixty frames would have shown a retry that keeps adding children.
        Assert.Equal(("0 2 3", 5), (InView(), At("List/Content").ChildCount));
        // Four labels without a gap prove that the row that failed was filled when it came round
        // again.
        Run("list:ScrollToIndex(11)");
        Frames(10);
        Assert.Equal("10 11 12 13", InView());
    }

    [Fact]
    public void A_snapping_list_ends_a_drag_on_a_whole_row_and_moves_its_marker()
    {
        OpenColumn();
        Run("""list = cs.AddLoopScrollerWithEndDrag(panel, row, function() say "end" end, true, "List", "List", "Row", "List/Content", 100, 6)""");
        Swipe("List", 0, 120, 6);
        Seconds(1);
        // Rows lie 50 apart, so a remainder of 0 means the list rests on the start of a row.
        // Rounding removes the small error that the movement leaves.
        Assert.Equal(("end", 0), (Heard(), MathF.Round(At("List/Content").AnchoredPosition.y) % 50));
        // The finger is lifted while the list is hidden. The end of the drag must still be
        // reported, exactly once, and no later than when the list is shown again.
        Pull("List", 0, 120, 6);
        At("List").GameObject.SetActive(false);
        Lift();
        At("List").GameObject.SetActive(true);
        Assert.Equal("end", Heard());
        Run("list:ResetPosition()");
        Frames(6);
        Assert.Equal("0 1 2 3", InView());

        At("Up").GameObject.SetActive(true);
        // The marker is given its TweenPosition before the call that moves it. The target is 7
        // plus two row distances of 50, which makes 107.
        At("Up").GameObject.Add<TweenPosition>();
        Run("cs.TweenPositionMoveWithLoopScroller(at 'Up', at 'List', 'Content', 7, 2, 0.2)");
        Seconds(0.5f);
        Assert.Equal(107, At("Up").LocalPosition.y, 0.01f);
    }

    [Fact]
    public void A_grid_whose_last_line_is_not_full_has_an_arrow_until_that_shows()
    {
        OpenColumn();
        // Sixteen entries in three columns make six lines, with entry 15 alone in the last.
        // Fifteen cells cover five lines, so that last line only appears once cells are reused.
        Run("""
            local function parts() return {}, function(own, place) own.label = place end, function(own, i) cs.SetText(own.label, i) end end
            list = cs.AddLoopGridScroller(panel, parts, "List", "List", "Row", "List/Content", 16, 15, 3)
            list:Refresh()
            cs.AddLoopScrollArrowAdapterByLua(at "List/Content", at "List", list, at "Up", at "Down", nil, nil, 3):Refresh()
            """);
        // The short drag hides the first line, and lines two to five fill the view. Only entry 15
        // is still below it, and that alone must keep the lower arrow on.
        Swipe("List", 0, 60, 6);
        Frames(2);
        Assert.Equal(("3 4 5 6 7 8 9 10 11 12 13 14", true), (InView(), Shows("Down")));
        Swipe("List", 0, 200);
        Seconds(1);
        Assert.EndsWith("14 15", InView());
        Assert.False(Shows("Down"));
    }

    /// <summary>
    /// In each case the content is 600 long, six items of 100 or three lines of 200, and the view
    /// is 200. x and y give the direction of the drag that reveals more: up for a column, left for
    /// a row.
    /// </summary>
    [Theory]
    [InlineData("""<Grid name="Content" a="tl" pivot="0 1" cell="100 100" columns="1">""", "Grid", "AddScrollArrowAdapterByLua(", "", 0, 1)]
    [InlineData("""<Grid name="Content" a="tl" pivot="0 1" cell="100 100" rows="1">""", "Grid", "AddScrollArrowAdapterByLuaH(", "", -1, 0)]
    [InlineData("""<Grid name="Content" a="tl" pivot="0 1" cell="100 200" columns="2">""", "Grid", "AddScrollArrowAdapterByLua(", ", 2", 0, 1)]
    [InlineData("""<Rows name="Content" a="tl" pivot="0 1">""", "Rows", "AddScrollArrowVerticalLayoutGroup(at 'List/Content/Node', ", "", 0, 1)]
    [InlineData("""<Cols name="Content" a="tl" pivot="0 1">""", "Cols", "AddScrollArrowVerticalLayoutGroup(at 'List/Content/Node', ", "", -1, 0)]
    public void Arrows_point_to_where_more_is(string content, string element, string call, string more, float x, float y)
    {
        var items = string.Concat(Enumerable.Repeat("""<Node wh="100 100"/>""", 6));
        Open($"""
            {Arrows}<Scroll name="List" wh="200 200" horizontal="{x != 0}" vertical="{y != 0}" movement="Clamped" inertia="0">
              {content}<c.ContentFitter width="1" height="1"/>{items}</{element}>
            </Scroll>
            """);
        // The callback for the lower arrow is asked from the last item inwards until one answers
        // true. Item 5 says no and item 4 says yes, hence "5 4", and items 3 and below are not
        // asked.
        Run($"cs.{call}at 'List/Content', at 'List', at 'Up', at 'Down', nil, function(i) say(i); return i == 4 end{more}):StartAutoShowArrow()");
        Frames(2);
        Assert.Equal((false, true, "5 4"), (Shows("Up"), Shows("Down"), Heard()));
        Swipe("List", 150 * x, 150 * y);
        Assert.Equal((true, true), (Shows("Up"), Shows("Down")));
        // Together with the first drag this asks for 600 where only 400 can be scrolled, so the
        // clamped list is sure to reach its end.
        for (var i = 0; i < 3; i++) Swipe("List", 150 * x, 150 * y);
        Assert.Equal((true, false), (Shows("Up"), Shows("Down")));
    }

    private void OpenPager(int pages, int shown)
    {
        Open("""
            <Text name="Page" a="l" pivot="0 0.5" wh="300 200"/>
            <Scroll name="List" wh="300 200" horizontal="1" vertical="0"><Node name="Content" a="l" pivot="0 0.5" wh="300 200"/></Scroll>
            """);
        // With two dollar signs, only double braces insert a value and single ones stay Lua
        // tables. get returns one script for all the slots, so the places are kept by slot. told
        // is a global that a later Run may set to act inside TweenFinish.
        Run($$"""
            local slots = {}
            local script = {
              Init = function(slot, place) slots[slot] = place end,
              Index = function(slot, page) cs.SetText(slots[slot], page) end,
              TweenFinish = function(_, page) say(page) if told then told() end end,
            }
            local function get() return script end
            pages = cs.AddAutoAdjustLoopScroller(panel, get, "List", "List", "Page", "List/Content", {{pages}}, 1, 100, 2, 5, 0.25, {{shown}})
            """);
    }

    [Fact]
    public void Pages_change_one_at_a_time_and_only_by_a_long_swipe()
    {
        OpenPager(6, 5);
        // The pager starts on the requested page, reports it once, and needs only three children
        // for six pages.
        Assert.Equal(("5", "5", 3), (InView(), Heard(), At("List/Content").ChildCount));
        // Dragging left leads to the next page. A drag of 60 is too short and falls back, and the
        // last page stays when there is no next one. The page is reported after each drag, even
        // when it did not change.
        foreach (var (way, page) in new[] { (-60, "5"), (-200, "6"), (-200, "6"), (200, "5"), (200, "4"), (200, "3") })
        {
            Swipe("List", way, 0);
            Seconds(1);
            Assert.Equal((page, page), (InView(), Heard()));
            // Pages are 300 wide with a gap of 5, so page 3 rests at -305 * 2 = -610.
            Assert.Equal(-305 * (int.Parse(page) - 1), At("List/Content").AnchoredPosition.x, 0.5f);
        }
        // TurnPage(true) goes back a page, as a drag to the right does, and stops at page 1.
        foreach (var (toRight, page) in new[] { (true, "2"), (true, "1"), (true, "1"), (false, "2") })
        {
            Part<AutoAdjustLoopScrollerByLua>("List").TurnPage(toRight);
            Seconds(1);
            Assert.Equal((page, page), (InView(), Heard()));
        }
        // The pager is hidden in mid-drag, so the lift is missed. Once shown again it still has to
        // finish the turn from page 2 to 3 and come to rest exactly on the page, not between two.
        Pull("List", -140, 0);
        At("List").GameObject.SetActive(false);
        Lift();
        At("List").GameObject.SetActive(true);
        Seconds(1);
        Assert.Equal(("3", -610, "3"), (InView(), MathF.Round(At("List/Content").AnchoredPosition.x), Heard()));
        // Refresh reports through TweenFinish, and told calls Refresh from there. A single "1"
        // shows that the nested call neither reports again nor recurses without end.
        Run("told = function() pages:Refresh(1) end; pages:Refresh(1)");
        Assert.Equal(("1", "1"), (InView(), Heard()));
    }

    [Fact]
    public void A_pager_that_is_made_before_its_data_keeps_its_first_page()
    {
        // With no pages there is nothing to show yet. The wish to start on page 3 must outlast
        // that second and take effect when Refresh brings ten pages.
        OpenPager(0, 3);
        Seconds(1);
        Run("pages:Refresh(10)");
        Assert.Equal("3", InView());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]   // set up on a hidden page
    public void Rows_in_groups_leave_a_gap_with_a_separator(int active)
    {
        Open($"""
            <Node name="Box" active="{active}"><Image name="Img_Arrow"/>
              <Scroll name="List" wh="200 300" inertia="0"><Node name="Content" a="b" pivot="0.5 0">
                <Image name="Img_Separator" a="b"/><Text name="Item1" a="b" pivot="0.5 0" wh="200 40"/>
              </Node></Scroll>
            </Node>
            """);
        // The script runs before the box is activated, so the second case sets up and fills the
        // list while it is hidden. Init comes first; RefreshScroll then supplies the 40 entries.
        Run("""
            local function fill(slot, entry) cs.SetText(panel, "Box/List/Content/Item" .. slot, entry) end
            list = cs.AddLoopScrollerSpecial(panel, 40, "Box/List", 40, 10, 7, 30, 5, 55, fill, function() say "ready" end)
            list:Init()
            list:RefreshScroll({}, 40)
            """);
        At("Box").GameObject.SetActive(true);
        Frames(1);
        Assert.Equal(("ready", "6 5 4 3 2 1", false), (Heard(), InView("Box/List"), Shows("Box/Img_Arrow")));
        // The list grows upwards from the bottom. Rows of 40 lie 10 apart, so the fifth ends at 4
        // * 50 + 40 = 240. Between groups of five the gap is 30, which puts the sixth at 270 and
        // the separator in the middle, at 255.
        Assert.Equal((270, 255), (At("Box/List/Content/Item6").LocalPosition.y, At("Box/List/Content/Img_Separator").LocalPosition.y));

        // Entry 24 belongs to the group 21 to 25, whose first row ends up at the bottom of the
        // view. The arrow shows now that the list has left its start.
        Run("list:MoveToSelect(24)");
        Assert.Equal(("26 25 24 23 22 21", true), (InView("Box/List"), Shows("Box/Img_Arrow")));
        Swipe("Box/List", 0, -120, 6);
        Assert.Equal("28 27 26 25 24 23", InView("Box/List"));
        // Slot 3 is translated to the entry it now holds, and that entry is remembered; comparing
        // the same slot must then find it again.
        Assert.Equal(true, Run("list:SetLastSelectDataIndex(list:GetListDataIndex(3)); return list:CompareDataIndexAndLastSelect(3)"));

        // Three entries fit into one group, so no separator may remain from the longer list, and
        // the view must return from entry 23 to the start.
        Run("list:RefreshScroll({}, 3)");
        Seconds(2);
        Assert.Equal(("3 2 1", false), (InView("Box/List"), Shows("Box/List/Content/Img_Separator")));

        Run("list:ResetData(); list:Init()");
        Assert.Equal(10, Convert.ToInt32(Run("return list:GetListItemCount()")));
    }

    [Fact]
    public void Dungeon_lists_name_their_cells_by_the_tables()
    {
        Table("DungeonChapter", "Index,DunInitID,MaxOder\n15_1,500,3\n4_1,41,0\n4_2,42,0");
        Open("""
            <Node name="Elite" active="0"><c.UIScroller viewCount="3"/><Node name="Image" active="0"/>
              <Scroll name="scrollview" content="@Elite/scrollview/grid" wh="400 260" inertia="0">
                <Node name="grid" a="t" pivot="0.5 1" wh="400 0"/>
              </Scroll>
            </Node>
            <Node name="Teams" active="0"><c.UIScroll itemPrefab="@Elite/Image" _content="@Teams"/></Node>
            """);
        // The table and the FBProg callbacks have to exist before a node is activated, because
        // activation is what starts the filling.
        Run("FBProg = { AddElitePrefabs_Init = function(id) say(id) end, AddTeamPrefabs_Init = function(id, cell) say(cell.Name) end }");
        LuaConfigManager.Create();
        At("Elite").GameObject.SetActive(true);
        Frames(2);
        Assert.Equal("511 510 509", Heard());
        // The ids run downwards, so the next one after 509 is 508. It is filled into one of the
        // three existing children.
        Swipe("Elite/scrollview", 0, 200);
        Assert.Equal(("508", 3), (Heard(), At("Elite/scrollview/grid").ChildCount));

        GameSceneManager.Instance.teamCount = 3;
        At("Teams").GameObject.SetActive(true);
        Frames(1);
        // The width follows the team count: 3 * 276 - 10 = 818. Only the two ids that the table
        // has for this list are heard as cell names.
        Assert.Equal(("41 42", 3 * 276 - 10), (Heard(), At("Teams").SizeDelta.x));
    }

    [Fact]
    public void A_ticker_moves_its_entries_up_the_rows()
    {
        Open("""<Grid name="Ticker" cell="100 20" spacing="0 4"/>""");
        Run("cs.AddLoopRollShowList(at 'Ticker', function() return { Index = function(entry, row) say(row, entry) end } end, 3, 2, 32)");
        Assert.Equal("1:0 2:1", Heard());
        // A step is a cell of 20 plus a spacing of 4, and the ticker moves by one unit a frame.
        // After three steps of 24 frames, 12 more leave it at 12, so the position starts again
        // from 0 with each refill.
        Frames(3 * 24 + 12);
        // Pairs are row and entry. Every refill moves the entries up by one row, and after entry 3
        // the second row goes on with entry 1.
        Assert.Equal(("1:1 2:2 1:2 2:3 1:3 2:1", 12), (Heard(), At("Ticker").AnchoredPosition.y));

        Run("""
            cs.AddLoopRollShowList(at 'Ticker', function()
              return { Clear = function() error 'stuck' end, Index = function(entry, row) if row == 1 then error 'no entry' end say(row) end }
            end, 3, 2, 32)
            """);
        // Row 2 is filled although Clear and the fill of row 1 raise errors; the errors are
        // collected instead of ending the set-up.
        Assert.Equal("2", Heard());
        Assert.Equal(2, Errors.Count);
        Errors.Clear();
    }

    [Fact]
    public void A_ticker_waits_for_the_end_of_a_tap()
    {
        Open("""
            <Grid name="Ticker" cell="100 20" columns="1" spacing="0 4"><Button name="Row1"/><Button name="Row2"/><Button name="Row3"/></Grid>
            """);
        Run("""
            local function fill(entry, row) cs.OnButtonClick(at("Ticker/Row" .. row), function() say(entry) end, true) end
            cs.AddLoopRollShowList(at "Ticker", function() return { Index = fill } end, 9, 3, 32)
            """);
        // One step has passed and row 2 holds entry 2. The press starts 20 frames into the next
        // step and lasts 6, so the refill due at 24 falls inside it. It has to wait, or the lift
        // would report entry 3.
        Frames(24 + 20);
        Press(OnScreen("Ticker/Row2"));
        Frames(6);
        Lift();
        Frames(24);
        Tap("Ticker/Row2");
        Assert.Equal("2 3", Heard());
    }

    /// <summary>
    /// Cells of 40 with gaps of 10 make 90 for two, which fits into 100, and 240 for five, which
    /// leaves 140 to roll. The inactive node must not count, or two cells would already be too
    /// long.
    /// </summary>
    [Theory]
    [InlineData(2, 0)]
    [InlineData(5, -140)]
    public void A_grid_rolls_only_when_it_is_longer_than_its_frame(int cells, float farthest)
    {
        Open($"""
            <Node name="Frame" wh="100 40">
              <Grid name="Cells" cell="40 40" spacing="10 0">{string.Concat(Enumerable.Repeat("<Node/>", cells))}<Node active="0"/></Grid>
            </Node>
            """);
        Run("cs.AddLoopRollShow(at 'Frame/Cells', false, 1 / 240, true, 1)");
        Seconds(1);
        Assert.Equal(farthest, At("Frame/Cells").AnchoredPosition.x, 0.1f);
        Seconds(1);
        Assert.Equal(0, At("Frame/Cells").AnchoredPosition.x, 0.1f);
    }

    /// <summary>
    /// The grid is 500 long in a view of 200, so it can rest between 0 and 300. Lists that page in
    /// steps of 200 go to the nearest page: 130 leads to 200, and 80 falls back to 0.
    /// </summary>
    [Theory]
    [InlineData("SrollViewType_Y", "Slide", 130, 130)]
    [InlineData("SrollViewType_Y", "Slide", -60, 0)]
    [InlineData("SrollViewType_Y", "Fixation", 330, 300)]
    [InlineData("SrollViewAnim_PageY", "Slide", 130, 200)]
    [InlineData("SrollViewAnim_PageY", "Slide", 80, 0)]
    [InlineData("SrollViewAnim_PageX", "Slide", -130, -200)]
    [InlineData("SrollViewType_X", "Slide", -340, -300)]
    public void A_light_list_stops_within_its_bounds_or_on_a_page(string type, string anim, float way, float rest)
    {
        Open($"""
            <Image name="View" wh="200 200" hit="1">
              <c.UISrollView m_GridParent="@View/Grid" m_PageSize="200" m_eSrollViewType="{type}" m_eSrollViewAnim="SrollViewAnim_{anim}"/>
              <Node name="Grid" a="tl" pivot="0 1" wh="500 500"/>
            </Image>
            """);
        var along = type.EndsWith('X') ? Vector2.Right : Vector2.Up;
        RestThumb();
        Swipe("View", way * along.x, way * along.y);
        Seconds(1);
        // Comparing whole vectors also makes sure that the list has not moved across its
        // direction.
        Assert.True(Vector2.Distance(along * rest, At("View/Grid").AnchoredPosition) < 0.1f, $"{At("View/Grid").AnchoredPosition}");
        // A grid as large as its view has nothing to scroll, so it has to return to zero without a
        // drag.
        At("View/Grid").SizeDelta = At("View").SizeDelta;
        Seconds(1);
        Assert.Equal(Vector2.Zero, At("View/Grid").AnchoredPosition);
    }

    [Fact]
    public void A_light_list_takes_the_taps_on_it()
    {
        Open("""
            <Button name="Window" wh="300 300">
              <Image name="View" wh="200 200" hit="1"><c.UISrollView m_GridParent="@Window/View/Grid"/><Node name="Grid" wh="500 500"/></Image>
            </Button>
            """);
        // The list lies on a button. Neither the drag nor the tap may get through to it, so
        // nothing is heard.
        Run("cs.AddListener(part('Window', 'Button'), function() say 'closed' end, true)");
        Swipe("Window/View", 60, 0);
        Seconds(0.5f);
        Tap("Window/View");
        Assert.Equal("", Heard());
    }

    [Fact]
    public void A_light_list_is_scrolled_by_its_buttons()
    {
        Open("""
            <Image name="View" wh="200 200" hit="1">
              <c.UISrollView m_GridParent="@View/Grid" m_eSrollViewType="SrollViewType_Y"/>
              <Node name="Grid" a="tl" pivot="0 1" wh="200 500"><Button name="Row" a="fill"/></Node>
            </Image>
            """);
        Run("cs.AddListener(part('View/Grid/Row', 'Button'), function() say 'click' end, true)");
        // The drag starts on the button that fills the grid. It has to scroll the list without
        // ending in a click.
        Swipe("View", 0, 100);
        Assert.Equal((80, ""), (MathF.Round(At("View/Grid").AnchoredPosition.y), Heard()));
        Swipe("View", 0, -150);
        Seconds(1);
        Assert.Equal(0, At("View/Grid").AnchoredPosition.y, 0.1f);
    }

    [Fact]
    public void A_light_list_stays_where_it_is_while_a_script_fills_it_again()
    {
        Open("""
            <Image name="View" wh="200 200" hit="1">
              <c.UISrollView m_GridParent="@View/Grid" m_eSrollViewType="SrollViewType_Y"/><Node name="Grid" a="tl" pivot="0 1" wh="200 500"/>
            </Image>
            """);
        Swipe("View", 0, 330);
        Seconds(1);
        // While it grows from 0 to 500 the grid is at times too short for its position of 300. A
        // new length comes after 0.2 seconds each time, and the list may not give up its place in
        // between.
        for (var length = 0; length <= 500; length += 100)
        {
            At("View/Grid").SizeDelta = new(200, length);
            Seconds(0.2f);
        }
        Seconds(1);
        // After UnInit a drag no longer moves the list, so the last check covers both the kept
        // position and the shutdown.
        Run("part('View', 'UISrollView'):UnInit()");
        Swipe("View", 0, -100);
        Assert.Equal(300, At("View/Grid").AnchoredPosition.y, 0.1f);
    }

    [Fact]
    public void A_list_hidden_while_it_is_pulled_springs_back()
    {
        Open("""
            <Image name="View" wh="200 200" hit="1">
              <c.UISrollView m_GridParent="@View/Grid"/><Node name="Grid" a="tl" pivot="0 1" wh="500 500"/>
            </Image>
            """);
        // The lift happens while the list is hidden, so the spring back has to start without it
        // once the list is shown again.
        Pull("View", 60, 0);
        At("View").GameObject.SetActive(false);
        Lift();
        At("View").GameObject.SetActive(true);
        Seconds(1);
        Assert.Equal(0, At("View/Grid").AnchoredPosition.x);
    }

    /// <summary>
    /// The content is 400 long and the view 200, so half of it is hidden at the end. That is items
    /// 0 to 3 of a single line, but 0 to 7 with two columns, where 15 items make eight lines.
    /// </summary>
    [Theory]
    [InlineData("Grid", "cs.AddScrollArrowAdapterByLua(content, list, up, down, ask)", 8, "0 1 2 3")]
    [InlineData("Grid", "cs.AddScrollArrowAdapterByLua(content, list, up, down, ask, nil, 2)", 15, "0 1 2 3 4 5 6 7")]
    [InlineData("Grid", "cs.AddScrollArrowAdapterByLuaH(content, list, up, down, ask)", 8, "0 1 2 3")]
    [InlineData("Rows", "cs.AddScrollArrowVerticalLayoutGroup(content:Child(0), content, list, up, down, ask)", 8, "0 1 2 3")]
    [InlineData("Cols", "cs.AddScrollArrowVerticalLayoutGroup(content:Child(0), content, list, up, down, ask)", 8, "0 1 2 3")]
    public void After_scrolling_a_list_queries_the_items_outside_the_view(string layout, string add, int count, string expected)
    {
        var sideways = layout == "Cols" || add.Contains("LuaH");
        var size = sideways ? "400 50" : count > 8 ? "100 400" : "50 400";
        var items = string.Concat(Enumerable.Repeat("""<Node wh="50 50"/>""", count));
        Open($"""
            {Arrows}<Scroll name="List" wh="200 200" movement="Clamped" inertia="0" horizontal="{sideways}" vertical="{!sideways}">
              <{layout} name="Content" a="tl" pivot="0 1" wh="{size}" {(layout == "Grid" ? "cell='50 50'" : "")}>{items}</{layout}>
            </Scroll>
            """);
        Run($"""
            local content, list, up, down = at "List/Content", at "List", at "Up", at "Down"
            local function ask(i) say(math.tointeger(i)) return false end
            {add}:StartAutoShowArrow()
            """);
        Frames(3);
        Assert.Equal((false, true, ""), (Shows("Up"), Shows("Down"), Heard()));
        Swipe("List", sideways ? -500 : 0, sideways ? 0 : 340, 5);
        Assert.Equal((true, false), (Shows("Up"), Shows("Down")));
        // Only the end of what was heard is compared, since the drag itself may already have
        // caused queries.
        Assert.EndsWith(expected, Heard());
    }

    [Fact]
    public void Indicators_show_content_and_red_dots_below_the_view()
    {
        // The content reaches 100 below the view and the dot sits 20 above its lower edge, so a
        // drag to the end brings both into sight.
        Open($"""
            {Arrows}<Scroll name="List" wh="200 200" movement="Clamped" inertia="0"><c.RangeCheck/>
              <c.CanvasArrowTips rangeTransform="@List" childTransform="@List/Content" arrowTransform="@Down" sensitivity="0.01"/>
              <Node name="Content" a="t" pivot="0.5 1" wh="200 300"><Node name="Dot" a="b" xy="0 20"/></Node>
            </Scroll>
            """);
        Run("""
            local check = part('List', 'RangeCheck'); check:SetTagObject(at('Up').GameObject)
            check:SetLoopTims(2); check:AddRedpoint(at 'List/Content/Dot')
            """);
        // SetLoopTims(2) lets the sign come on twice. The third time the dot is below the view,
        // the sign stays off, while the arrow tip has no such limit.
        foreach (var signShows in (bool[])[true, true, false])
        {
            Frames(1);
            Assert.Equal((true, signShows), (Shows("Down"), Shows("Up")));
            Swipe("List", 0, 200);
            Assert.Equal((false, false), (Shows("Down"), Shows("Up")));
            Swipe("List", 0, -200);
        }
    }

    [Fact]
    public void The_indicator_of_red_dots_disappears_with_the_last_of_them()
    {
        Open("""
            <Image name="Sign"/><Scroll name="List" wh="200 200"><c.RangeCheck/><Node name="Content" a="t" pivot="0.5 1" wh="200 400">
              <Node name="Row" a="b" wh="40 40"/>
            </Node></Scroll>
            """);
        // SetRedPoint returns the dot that AddRedpoint then watches. The row lies at the bottom of
        // a content twice as long as the view, so the dot is out of sight throughout.
        Run("""
            local check = part('List', 'RangeCheck')
            check:SetTagObject(at('Sign').GameObject)
            check:SetLoopTims(9)
            check:AddRedpoint(cs.SetRedPoint(at 'List/Content/Row', true))
            """);
        foreach (var hasDot in (bool[])[true, false, true])
        {
            Run("cs.SetRedPoint(at 'List/Content/Row', ...)", hasDot);
            Frames(1);
            Assert.Equal(hasDot, Shows("Sign"));
        }
        // Taking the sign away from the check must also hide it, at once and without another
        // frame.
        Run("part('List', 'RangeCheck'):SetTagObject(nil)");
        Assert.False(Shows("Sign"));
    }

    [Fact]
    public void Arrows_appear_when_a_list_grows_longer_than_its_view()
    {
        const string Item = """<Node wh="100 100"/>""";
        Open($"""
            {Arrows}<Scroll name="List" wh="200 200" movement="Clamped" inertia="0">
              <Grid name="Content" a="tl" pivot="0 1" cell="100 100" columns="1"><c.ContentFitter width="1" height="1"/>{Item}{Item}</Grid>
            </Scroll>
            """);
        Run("""
            arrows = cs.AddScrollArrowAdapterByLua(at 'List/Content', at 'List', at 'Up', at 'Down')
            arrows:StartAutoShowArrow()
            """);
        Frames(3);
        // Two items just fill the view; the four clones make the content 600 long. Refresh tells
        // the adapter about them, and the frames after it let the layout grow before the arrows
        // are read.
        Run("for i = 1, 4 do cs.Clone(at('List/Content'):Child(0), 'Item', at 'List/Content') end; arrows:Refresh()");
        Frames(3);
        Assert.Equal((false, true), (Shows("Up"), Shows("Down")));
        Swipe("List", 0, 600);
        Frames(1);
        Assert.Equal((true, false), (Shows("Up"), Shows("Down")));
    }
}
