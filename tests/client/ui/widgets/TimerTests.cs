/*
 * Checks the widgets that show a time running down or up: what they display for a number of
 * seconds, which clock they follow and when they report their end. Most tests open a small panel,
 * start a timer from a script or directly, let frames pass and then compare the label with what
 * the end callback said. Server time, the wall clock and frame time are moved separately, which
 * shows which of them a timer depends on.
 */
using GBUI;
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class TimerTests : WidgetTest
{
    /// <summary>
    /// One label carries three kinds of timer. Each test starts just one of them, as they would
    /// write to the same text.
    /// </summary>
    private const string Label = """<Text name="Time"><c.UITimer/><c.CountdownTime/><c.TimeDesplayer/></Text>""";

    /// <summary>
    /// 3725 s is 1 h 2 min 5 s, and type 0 shows only the last part. 90061 s is one day and
    /// 1:01:01, which type 2 shows as 25 hours. Type 4 picks the unit by size: 200000 s is 2.3
    /// days, rounded up to 3, while exactly 172800 s still counts as 48 h.
    /// </summary>
    [Theory]
    [InlineData(0, "{0}", 3725, "05")]
    [InlineData(1, "{0}:{1}", 3725, "02:05")]
    [InlineData(2, "{0}:{1}:{2}", 90061, "25:01:01")]
    [InlineData(3, "{0} {1}:{2}:{3}", 90061, "1 01:01:01")]
    [InlineData(4, "", 200000, "3 days")]
    [InlineData(4, "", 172800, "48 h")]
    [InlineData(4, "", 3600, "60:0")]
    [InlineData(4, "", 0, "Over")]
    [InlineData(5, "{0}!", 65, "5!")]
    [InlineData(6, "in {0}", 3725, "in 1 h 2 min 5 s")]
    [InlineData(7, "in {0}", 90061, "in 1 d 1 h 1 min")]
    public void A_timer_formats_its_time(int type, string pattern, int seconds, string shown)
    {
        Open(Label);
        Run("part('Time', 'UITimer'):Init(...)", pattern, seconds, type);
        Assert.Equal(shown, TextAt("Time"));
    }

    [Fact]
    public void A_long_timer_uses_server_time_a_short_one_frame_time_and_one_that_counts_up_never_ends()
    {
        Open(Label);
        Run("watch = part('Time', 'UITimer'); watch:SetEndLuaFunction(function() say 'end' end); watch:Init('{0}', 21)");
        // The jump in server time ends the timer of 21 s after only two seconds of frames.
        LuaScriptManager.GetInstance().SetLuaServerTime(1000);
        Seconds(2);
        Assert.Equal("end", Heard());

        Run("watch:Init('{0}', 20)");
        // A timer of 20 s ignores the same kind of jump and has lost just the two seconds of
        // frames, so the limit lies between 20 and 21.
        LuaScriptManager.GetInstance().SetLuaServerTime(2000);
        Seconds(2);
        Assert.Equal(("18", ""), (TextAt("Time"), Heard()));

        Run("watch:Init('{0}', 0, 0, true)");
        Seconds(3.7f);
        Assert.Equal(("03", ""), (TextAt("Time"), Heard()));
    }

    [Theory]
    [InlineData("'{0} {5}'")]
    [InlineData("nil")]
    public void A_timer_with_an_invalid_format_ends_on_time(string pattern)
    {
        Open(Label);
        Run($"watch = part('Time', 'UITimer'); watch:SetEndLuaFunction(function() say 'end' end); watch:Init({pattern}, 1)");
        Seconds(2);
        Assert.Equal("end", Heard());
        // RemoveAll gives the number of matching errors and also takes them out of the list. Two
        // errors mean that the timer went on after the first failure to format.
        Assert.Equal(2, Errors.RemoveAll(error => error.Contains("UITimer异常")));
    }

    [Theory]
    [InlineData("part('Time', 'CountdownTime'):StartLuaTime(1, part('Time', 'Text'), done, 1, '{0} {5}')")]
    [InlineData("part('Time', 'TimeDesplayer'):SetDesplayFormat(nil); part('Time', 'TimeDesplayer'):SetTime(1, part('Time', 'Text'), done, 1)")]
    public void A_countdown_with_an_invalid_format_ends_on_time(string start)
    {
        Open(Label);
        var clock = new HandClock();
        WallClock.Source = clock;
        Run("done = function() say 'end' end; " + start);
        // The wall clock is moved for the display, which follows it, and the frames below are for
        // the countdown. Both cases thus run out in the same test.
        clock.Pass(2000);
        Seconds(2);
        Assert.Equal("end", Heard());
        Assert.Equal(2, Errors.RemoveAll(error => error.Contains("invalid pattern")));
    }

    /// <summary>
    /// Style 0 ignores the pattern. In style 1 exactly one and a half hours (5400 s) still gives 1
    /// h, and one minute more gives 2 h.
    /// </summary>
    [Theory]
    [InlineData(0, 90061, "25:01:01")]
    [InlineData(1, 90061, "(1 days)")]
    [InlineData(1, 5400, "(1 h)")]
    [InlineData(1, 5460, "(2 h)")]
    [InlineData(1, 60, "(1 min 0 s)")]
    public void A_countdown_shows_only_its_largest_units_in_the_short_style(int style, int seconds, string shown)
    {
        Open(Label);
        Part<CountdownTime>("Time").StartLuaTime(seconds, Part<Text>("Time"), null, style, "({0})");
        Assert.Equal(shown, TextAt("Time"));
    }

    [Fact]
    public void A_countdown_started_twice_runs_at_normal_speed_and_its_end_may_start_the_next()
    {
        Open(Label);
        Run("""
            local countdown, label = part("Time", "CountdownTime"), part("Time", "Text")
            countdown:StartLuaTime(9, label)
            countdown:StartLuaTime(3, label, function()
              say "first"
              countdown:StartLuaTime(2, label, function() say "second" end)
            end)
            """);
        Seconds(2.5f);
        // Half a second of the 3 is left and is rounded up to 1. If both starts were counting, the
        // time would already be over.
        Assert.Equal(("00:00:01", ""), (TextAt("Time"), Heard()));
        Seconds(5);
        // The first end comes at 3 s and the one started by its callback at 5 s, both within the
        // 7.5 s that have passed.
        Assert.Equal(("<color=red>00:00:00</color>", "first second"), (TextAt("Time"), Heard()));
    }

    [Fact]
    public void Hiding_its_panel_ends_a_countdown()
    {
        Open(Label);
        Run("part('Time', 'CountdownTime'):StartLuaTime(2, part('Time', 'Text'), function() say 'first' end)");
        Seconds(0.5f);
        // Switching off and on again does not resume the countdown, and its callback stays silent.
        // A later start works as usual.
        At("Time").GameObject.SetActive(false);
        At("Time").GameObject.SetActive(true);
        Seconds(3);
        Assert.Equal("", Heard());
        Run("part('Time', 'CountdownTime'):StartLuaTime(2, part('Time', 'Text'), function() say 'second' end)");
        Seconds(3);
        Assert.Equal("second", Heard());
    }

    [Fact]
    public void A_display_uses_real_time()
    {
        Open(Label);
        var clock = new HandClock();
        WallClock.Source = clock;
        Run("part('Time', 'TimeDesplayer'):SetTime(9060, part('Time', 'Text'), function() say 'end' end, 1)");
        Frames(60);
        // 9060 s is 2 h 31 min, rounded up to 3 h. The clock stands still during these frames, so
        // nothing has run down yet.
        Assert.Equal("under 3 h", TextAt("Time"));
        clock.Pass(3 * 60 * 60 * 1000);
        Frames(90);
        Assert.Equal(("<color=red>0 s</color>", "end"), (TextAt("Time"), Heard()));
    }

    /// <summary>
    /// The values are read about one second after the start. 200001 has then reached 200000, still
    /// above the limit of 199999 in the table, so the entry stays hidden; 3600 has reached 59:59.
    /// </summary>
    [Theory]
    [InlineData(200001, null)]
    [InlineData(172801, "2 days")]
    [InlineData(100000, "28 h")]
    [InlineData(3600, "59:59")]
    [InlineData(0, "Over")]
    public void An_entry_of_the_menu_counts_down_when_its_end_is_near(int end, string? shown)
    {
        Table("globalSetup", "Index,Param\ncountdownTime,199999");
        Open("""<Node name="Entry"><c.MainMenuRotary/><Image name="bg"/><Node name="Text"><Text name="counter"/></Node></Node>""");
        Run("part('Entry', 'MainMenuRotary'):init(...)", end);
        Seconds(1.2f);
        Assert.Equal(shown, Shows("Entry/bg") ? TextAt("Entry/Text/counter") : null);
    }

    [Fact]
    public void A_counter_reports_its_start_each_second_and_its_end()
    {
        var (counter, events) = (new GameObject("counter").Add<UICounter>(), new List<string>());
        counter.UpdateActionU = left => events.Add($"{MathF.Ceiling(left + 0.2f)}");
        counter.StartCountdown(2.5f, () => events.Add("end"), () => events.Add("start"));
        Seconds(3);
        // The start is reported before the first update and the end after the last one.
        Assert.Equal(["start", "3", "2", "1", "end"], events);
    }

    [Fact]
    public void The_time_of_a_counter_can_be_set_and_stopping_is_reported_like_an_end()
    {
        var (counter, left, ends) = (new GameObject("counter").Add<UICounter>(), 9f, 0);
        counter.EndAction = () => ends++;
        // The function takes the place of the 0.1 s: while it returns 9 the counter is still
        // running a second later.
        counter.StartCountdown(0.1f, () => left);
        Seconds(1);
        Assert.False(counter.IsStop);
        left = -1;
        Frames(1);
        counter.Restart();
        counter.Stop();
        counter.ResetAll();
        counter.Stop();
        // Running out, Stop after Restart and Stop after ResetAll are three chances to report an
        // end, but just two reports may arrive.
        Assert.Equal((true, 2), (counter.IsStop, ends));
    }
}
