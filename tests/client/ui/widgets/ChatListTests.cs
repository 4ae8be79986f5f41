/*
 * Tests the chat's widgets: the scrolling list that lays out just the messages near its view, the
 * stack that drops its oldest rows, and the tip shown while a voice message is recorded. List
 * builds a scrolling list whose rows are filled by a script, and the tests then move it by drags,
 * swipes, the wheel or new messages. Lines reads back what is laid out and fails on a gap between
 * rows, so calling it is a check in itself. A scroll changes the positions of the messages, while
 * an overscroll moves the content that holds them, which Stretch reads.
 */
using Mirad.Engine;
using Mirad.Maths;
using Xunit;

namespace Mirad.Tests;

public sealed class ChatListTests : WidgetTest
{
    /// <summary>
    /// ViewHeight must equal the height of the node List in the layout below, and Gap is the
    /// distance between two messages.
    /// </summary>
    private const float ViewHeight = 300, Gap = 4;

    /// <summary>
    /// Returns a list that shows its newest message at the bottom. With 0 messages it is empty, so
    /// that a test can replace the functions before any row is filled.
    /// </summary>
    private ChatLoopScroll List(int messages)
    {
        // The template is inactive and so is not a message itself. With the pivot of the content
        // at its top, positions run from 0 at the upper edge of the view to -300 at the lower one.
        Open("""
            <Text name="Line" a="t" pivot="0.5 1" wh="300 30" active="0"/>
            <Node name="List" wh="300 300"><c.HitReceiver/><c.RectMask/><c.ChatLoopScroll m_DataStartIndex="1"/>
              <Node name="Content" a="t" pivot="0.5 1" wh="300 300"/>
            </Node>
            """);
        // The row and its load function must be set before InitializeList, which fills the first
        // rows. The heights differ on purpose: messages 1, 2 and 3 are 50, 70 and 30 high, so
        // wrong sums of heights show up as gaps.
        Run("""
            list = part("List", "ChatLoopScroll")
            list:SetChildPrefab(at "Line")
            list:SetLoadFunction(function(line, index)
              cs.SetText(line, index)
              cs.SetSizeDelta(line, 300, 30 + index % 3 * 20)
            end)
            list:SetOnBottomCallback(function() say "bottom" end)
            list.m_DataEndIndex = ...
            list:InitializeList(1)
            """, messages);
        Frames(1);
        return Part<ChatLoopScroll>("List");
    }

    /// <summary>The messages from the top. Also checks that there are no gaps between them.</summary>
    private (int Number, float Top, float Bottom)[] Lines()
    {
        // The text of a row is its number. Rows are sorted by position, as their order among the
        // children need not match it.
        var lines = At("List/Content").GetAllInChildren<Text>()
            .Select(line => (Number: int.Parse(line.Value), Top: line.RectTransform.AnchoredPosition.y, line.RectTransform.SizeDelta.y))
            .Select(line => (line.Number, line.Top, Bottom: line.Top - line.y)).OrderByDescending(line => line.Top).ToArray();
        // Pairs each row with the one below it: the number must rise by one and the top must be 4
        // below the upper row's bottom.
        foreach (var (upper, lower) in lines.Zip(lines.Skip(1)))
        {
            Assert.Equal(upper.Number + 1, lower.Number);
            Assert.Equal(upper.Bottom - Gap, lower.Top, 0.05f);
        }
        return lines;
    }

    /// <summary>
    /// The overscroll: positive beyond the last message, negative beyond the first.
    /// </summary>
    private float Stretch => At("List/Content").AnchoredPosition.y;

    /// <summary>One drag event.</summary>
    private void Drag(ChatLoopScroll list, float step)
    {
        // Calls the list directly, without the window's input and without an end of the drag. An
        // overscroll is therefore kept and can be measured. A positive step moves the finger up,
        // towards later messages.
        var finger = new PointerEvent { Position = OnScreen("List") };
        list.OnBeginDrag(finger);
        finger.Position = OnScreen("List", new(0, step));
        list.OnDrag(finger);
    }

    /// <param name="steps">Positive to turn the wheel back, towards the first message.</param>
    private void Turn(float steps)
    {
        // The pointer has to be over the list first. In the wheel event, Position holds the steps
        // and not a place.
        Device.Window.Push(new InputEvent(InputEventKind.MouseMove) { Position = OnScreen("List") });
        Device.Window.Push(new InputEvent(InputEventKind.Wheel) { Position = new(0, steps) });
        Frames(1);
    }

    private void AssertEndsWith(int number)
    {
        Assert.Equal(number, Lines()[^1].Number);
        Assert.Equal(-ViewHeight, Lines()[^1].Bottom, 0.1f);
    }

    [Fact]
    public void A_long_chat_scrolls_to_its_start_and_back_with_few_rows()
    {
        var list = List(60);
        AssertEndsWith(60);
        // 60 messages of 50 on average and 59 gaps are 3236 high, so 2936 are hidden. Twelve
        // swipes of 300 cover that even without any momentum.
        for (var i = 0; i < 12; i++) Fling(-300);
        Assert.Equal(1, Lines()[0].Number);
        Assert.Equal(0, Lines()[0].Top, 0.1f);
        Assert.True(list.IsLock());
        // Drops what was said so far, so that "bottom" below must come from the way back.
        Heard();

        for (var i = 0; i < 12; i++) Fling(300);
        AssertEndsWith(60);
        Assert.Contains("bottom", Heard());
        // A message and its gap take 54 on average, so fewer than six fill the view. More than ten
        // rows would mean that they are not reused.
        Assert.InRange(At("List/Content").ChildCount, 6, 10);

        void Fling(float way)
        {
            Swipe("List", 0, way);
            Seconds(1);
            // Checked after each swipe and not just at the ends. The bottom may lack one gap,
            // since the next message need not be laid out yet.
            Assert.True(Lines()[0].Top >= -0.1f && Lines()[^1].Bottom <= -ViewHeight + Gap + 0.1f, "The view is not filled.");
        }
    }

    /// <summary>
    /// The two messages and their gap are 124 high, less than the view. They start at its top, and
    /// a pull shifts the content by less than the finger's 120 while the messages keep their places
    /// in it.
    /// </summary>
    [Fact]
    public void A_short_chat_is_aligned_to_the_top_and_springs_back()
    {
        List(2);
        Pull("List", 0, -120);
        Assert.InRange(At("List/Content").AnchoredPosition.y, -60, -30);
        Assert.Equal(0, Lines()[0].Top);
        Lift();
        Seconds(1);
        Assert.Equal(0, At("List/Content").AnchoredPosition.y);
    }

    /// <summary>
    /// At the first message a step of 50 scrolls by 50, while -50 leaves the messages in place and
    /// stretches the list by about 22. At the last message it is the other way round.
    /// </summary>
    [Theory]
    [InlineData(1, 50, 50, 0)]
    [InlineData(1, -50, 0, -22)]
    [InlineData(60, 50, 0, 22)]
    [InlineData(60, -50, -50, 0)]
    public void A_drag_scrolls_the_messages_or_overscrolls_the_list(int shown, float step, float moved, float stretch)
    {
        var list = List(60);
        if (shown == 1)
        {
            // Starts at message 6 and then drags the topmost row by its own distance from 0, so
            // that the list is exactly at an end of its scroll.
            list.InitializeList(1, 6);
            Drag(list, -Lines()[0].Top);
        }
        var before = Lines()[2];
        Drag(list, step);
        // Looks the message up by its number, as its index changes when rows are added or removed
        // above it.
        Assert.Equal(before.Top + moved, Lines().Single(line => line.Number == before.Number).Top, 0.1f);
        Assert.Equal(stretch, Stretch, 4f);
    }

    [Theory]
    [InlineData(60, 100, -30, false)]   // The start is far away: the messages scroll, and the overscroll is kept until the release.
    [InlineData(7, -200, 20, true)]     // The end is laid out: the overscroll is reduced first.
    public void An_overscroll_is_reduced_first_only_while_the_other_end_is_laid_out(int messages, float pull, float back, bool isTakenBack)
    {
        var list = List(messages);
        // For 7 messages, 374 high, the first 74 of the 200 scroll to the start, and the rest
        // becomes an overscroll.
        for (var i = 0; i < 10; i++) Drag(list, pull / 10);
        var (stretch, line) = (Stretch, Lines()[2]);
        Drag(list, back);
        Assert.Equal(isTakenBack, MathF.Abs(Stretch) < MathF.Abs(stretch));
        Assert.Equal(line.Top + (isTakenBack ? 0 : back), Lines().Single(moved => moved.Number == line.Number).Top, 0.1f);
    }

    /// <summary>
    /// The nine messages are 482 high, so 182 are hidden. A single step of 290 goes further than
    /// that and lays out the end on its way; it must stop with the first message at exactly 0.
    /// </summary>
    [Fact]
    public void A_long_drag_leaves_no_gap_at_an_end_that_it_lays_out()
    {
        var list = List(9);
        Drag(list, -290);
        Assert.Equal((1, 0), (Lines()[0].Number, Lines()[0].Top));
        Drag(list, 290);
        AssertEndsWith(9);
    }

    [Fact]
    public void A_message_taller_than_the_view_can_be_scrolled_to_its_top()
    {
        var list = List(0);
        Run("list:SetLoadFunction(function(line, index) cs.SetText(line, index); cs.SetSizeDelta(line, 300, 500) end)");
        Run("list.m_DataEndIndex = 1; list:InitializeList(1)");
        // 200 of the 500 are hidden, so this step also reaches beyond the top of the message and
        // must stop there.
        Drag(list, -250);
        Assert.Equal((1, 0, -500), Assert.Single(Lines()));
    }

    [Fact]
    public void New_messages_scroll_into_view_unless_the_player_has_scrolled_up()
    {
        List(0);
        Run("list:ExpandEndIndex(2)");
        Assert.Equal([1, 2], Lines().Select(line => line.Number));
        Run("list:ExpandEndIndex(20)");
        Seconds(2);
        AssertEndsWith(20);

        Swipe("List", 0, -200);
        Seconds(2);
        var read = Lines();
        // The player is reading older messages, so nothing may move, not even by a fraction.
        Run("list:ExpandEndIndex(21)");
        Seconds(1);
        Assert.Equal(read, Lines());

        // With true the list goes to the newest message even though the player has scrolled up.
        Run("list:ExpandEndIndex(22, true)");
        Seconds(3);
        AssertEndsWith(22);
        // The end cannot move backwards: 3 after 22 is reported as an error.
        Run("list:ExpandEndIndex(3)");
        ExpectError("Expand Error Old EndIndex  Is 22 ,New EndIndex Is 3");
    }

    [Fact]
    public void The_wheel_scrolls_to_both_ends()
    {
        List(60);
        var line = Lines()[2];
        Turn(1);
        // One step of the wheel is 60. A hundred would be 6000, more than the 2936 that are
        // hidden, and must stop at the start.
        Assert.Equal(line.Top - 60, Lines().Single(moved => moved.Number == line.Number).Top, 0.1f);
        Turn(100);
        Assert.Equal((1, 0), (Lines()[0].Number, Lines()[0].Top));
        Heard();
        Turn(-100);
        AssertEndsWith(60);
        Assert.Equal("bottom", Heard());
        // The wheel does not stretch the list, as it has no release that would let it spring back.
        Assert.Equal(0, Stretch);
    }

    [Theory]
    [InlineData(-1, true)]
    [InlineData(1, false)]
    public void Only_a_wheel_that_is_turned_back_stops_the_list_from_following(int steps, bool follows)
    {
        List(20);
        Run("list:ExpandEndIndex(30)");
        // One frame is too short to reach message 30, so the wheel is turned while the list is
        // still on its way there.
        Frames(1);
        Turn(steps);
        Run("list:ExpandEndIndex(31)");
        Seconds(2);
        Assert.Equal(follows, Lines()[^1].Number == 31);
    }

    [Theory]
    [InlineData(5, "1 2 3 4 5")]
    [InlineData(30, "26 27 28 29 30")]
    public void Messages_received_during_a_drag_are_shown_at_its_end(int last, string shown)
    {
        List(3);
        Pull("List", 0, 30);
        // Arrives while the finger is down, and the last message follows after the release. Both
        // must be shown: 1 to 5 are 286 high and fit in the view, while of 30 the newest are in
        // sight.
        Run("list:ExpandEndIndex(...)", last - 1);
        Lift();
        Run("list:ExpandEndIndex(...)", last);
        Seconds(4);
        Assert.EndsWith(shown, string.Join(' ', Lines().Select(line => line.Number)));
        Assert.False(Part<ChatLoopScroll>("List").IsLock());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_view_stays_filled_under_random_operations(int seed)
    {
        List(0);
        // done collects the script calls, drags and turns, and is the message of a failed check,
        // so that the failing order can be read from it.
        var (random, done, last) = (new Random(seed), "", 0);
        for (var step = 0; step < 40; step++)
        {
            // 4 and 5 both fall to the default, so plain drags are twice as likely as each other
            // case.
            switch (random.Next(6))
            {
                case 0:
                    Grow();
                    break;
                case 1:
                    Do("list:InitializeList(1)");
                    break;
                case 2:
                    Drag();
                    Grow();
                    Lift();
                    break;
                case 3:
                    var steps = random.Next(-9, 10);
                    Turn(steps);
                    done += $"turn {steps}\n";
                    break;
                default:
                    Drag();
                    Lift();
                    break;
            }
            Seconds(4);
            // Without messages there are no rows, and the checks below read the first and the
            // last.
            if (last == 0) continue;
            var lines = Lines();
            // Space above is allowed if the first message is the topmost row. Space below is
            // allowed if all messages are laid out and start at the top, as in a short chat.
            Assert.True(lines[0].Top >= -0.1f || lines[0].Number == 1, done);
            Assert.True(lines[^1].Bottom <= -ViewHeight + Gap + 0.1f || lines[^1].Number == last && lines[0] is { Number: 1, Top: > -0.1f }, done);
            Assert.Equal(0, Stretch, 0.1f);
        }

        void Grow() => Do($"list:ExpandEndIndex({last += random.Next(1, 4)})");

        void Do(string script)
        {
            Run(script);
            done += script + "\n";
        }

        void Drag()
        {
            var way = random.Next(-300, 300);
            Pull("List", 0, way);
            done += $"drag {way}\n";
        }
    }

    [Fact]
    public void A_failing_script_only_loses_its_own_message()
    {
        List(0);
        Run("""
            broken, errors = 18, 0
            function load(line, index)
              if index == broken then errors = errors + 1; error("no text") end
              cs.SetText(line, index)
              cs.SetSizeDelta(line, 300, 50)
            end
            list:SetLoadFunction(load)
            list.m_DataEndIndex = 20
            """);
        // Repeated because a row whose load failed must not be left over and show up as a message
        // in the next layout.
        for (var i = 0; i < 4; i++) Run("list:InitializeList(1)");
        Assert.Equal([15, 16, 17, 19, 20], Seen().TakeLast(5));
        // 21 is now the one that fails, and 22 must still follow it. 18 stays missing, as it is
        // not loaded again here.
        Run("broken = 21; list:ExpandEndIndex(21); list:ExpandEndIndex(22)");
        Seconds(2);
        Assert.Equal([17, 19, 20, 22], Seen().TakeLast(4));
        // Loads the rows anew. 18 no longer fails and returns, while 21 is missing.
        Run("list:InitializeList(1)");
        Swipe("List", 0, -250);
        Swipe("List", 0, 250);
        Seconds(2);
        Assert.Equal([18, 19, 20, 22], Seen().TakeLast(4));
        // Each failure in the script must be logged once, neither swallowed nor repeated.
        Assert.Equal(Convert.ToInt32(Run("return errors")), Errors.Count);
        Errors.Clear();

        // Does not use Lines, which would fail on the missing numbers.
        IEnumerable<int> Seen() => At("List/Content").GetAllInChildren<Text>().Select(line => int.Parse(line.Value)).Order();
    }

    [Fact]
    public void A_tap_does_not_open_the_message_that_comes_under_the_finger()
    {
        var list = List(0);
        Run("""
            list:SetLoadFunction(function(line, index)
              cs.GetComponent(line, "", "Text").TakesHits = true
              cs.AddButtonListener(line, function() say(index) end, true)
            end)
            """);
        // Tries 15 heights, as it depends on the place which message the new layout brings under
        // the finger.
        for (var y = -140; y <= 140; y += 20)
        {
            list.m_DataEndIndex = 20;
            list.InitializeList(1);
            Frames(1);
            Press(OnScreen("List", new(0, y)));
            // The list is laid out again between press and release, so the row under the finger
            // may now belong to another message.
            list.m_DataEndIndex++;
            list.InitializeList(1);
            Frames(1);
            Lift();
        }
        Assert.Equal("", Heard());
        // Shows that the buttons do work, as the silence above would also fit a listener that is
        // not connected.
        Tap("List", new(0, -140));
        Assert.Equal("21", Heard());
    }

    [Fact]
    public void A_failed_clean_up_does_not_affect_the_next_list()
    {
        var list = List(0);
        Run("list:SetClearFunction(function(_, index) if index == 3 then error 'stuck' end end)");
        Run("list.m_DataEndIndex = 4; list:InitializeList(1)");
        // The error stops the clean-up at message 3 and is caught by the script. The next list
        // must still have each message once.
        Run("pcall(function() list:Clear() end)");
        Run("list:InitializeList(1)");
        Assert.Equal([1, 2, 3, 4], Lines().Select(line => line.Number));
        ExpectError("stuck");
    }

    [Fact]
    public void A_stack_of_messages_drops_the_oldest_and_shows_the_newest_unless_locked()
    {
        Open("""
            <Node name="View" wh="200 100">
              <Rows name="Stack" a="t" pivot="0.5 1" spacing="10" padding="5"><c.ChatAreaSizeFitter/></Rows>
            </Node>
            """);
        var (fitter, stack) = (Part<ChatAreaSizeFitter>("View/Stack"), At("View/Stack"));
        fitter.SetMaxChildCount(3);
        // The fourth row pushes out the first. Three rows of 40, two spaces of 10 and twice the
        // padding of 5 are 150, which is 50 more than the view.
        for (var i = 0; i < 4; i++) Add(40);
        Frames(1);
        Assert.Equal((3, 150, 50), (stack.ChildCount, stack.Rect.Height, stack.AnchoredPosition.y));
        fitter.isLock = true;
        // The oldest row still goes, giving 40 + 40 + 70 + 20 + 10 = 180, but the lock keeps the
        // position at 50.
        Add(70);
        Assert.Equal((180, 50), (stack.Rect.Height, stack.AnchoredPosition.y));
        At("View").SizeDelta = new(200, 60);
        // Unlocking scrolls at once, by the present size of the view: 180 - 60 = 120.
        fitter.isLock = false;
        Assert.Equal(120, stack.AnchoredPosition.y);

        void Add(float height)
        {
            var line = (RectTransform)new GameObject("line", typeof(RectTransform)).Transform;
            line.SetParent(stack, false);
            fitter.AddChild(line, height);
        }
    }

    [Fact]
    public void The_voice_tip_cancels_while_the_finger_is_off_the_button()
    {
        Open("""<Button name="Talk" xy="0 -280" wh="200 60"/>""");
        var tip = UIManager.Instance.OpenScene<ChatVoiceTipPanel>("ChatVoiceTipPanel")!;
        tip.SetClickRectTransform(At("Talk"));
        RestThumb();
        Press(OnScreen("Talk"));
        Seconds(2.5f);
        Assert.Equal("7 s left", tip.GetChildComponent<Text>("Panel/ShowTime")!.Value);
        // The button is 60 high, so 100 above its centre is outside. Coming back takes the
        // cancellation away again while the finger stays down.
        MoveTo(OnScreen("Talk", new(0, 100)));
        Assert.True(VoIPManager.Instance.NeedCancel && tip.GetChild("Panel/Image_Cancel")!.ActiveSelf);
        MoveTo(OnScreen("Talk"));
        Assert.False(VoIPManager.Instance.NeedCancel);
    }

    [Fact]
    public void A_growing_message_moves_the_later_ones_down_and_clearing_reports_each_message()
    {
        var list = List(0);
        Run("list:SetClearFunction(function(_, index) say(math.tointeger(index)) end)");
        Run("list.m_DataEndIndex = 3; list:InitializeList(1)");
        var first = At("List/Content").GetAllInChildren<Text>().Single(line => line.Value == "1").RectTransform;
        first.SizeDelta += new Vector2(0, 25);
        // The list does not watch the sizes of its rows and has to be told. Message 1 is now 75
        // high instead of 50, so the later ones must move down by 25, which Lines checks.
        list.ResizeIndex(first, false);
        Assert.Equal([1, 2, 3], Lines().Select(line => line.Number));
        Heard();
        list.Clear();
        // Sorted, since each message must be reported once but the order does not matter.
        Assert.Equal(["1", "2", "3"], Heard().Split(' ').Order());
    }
}
