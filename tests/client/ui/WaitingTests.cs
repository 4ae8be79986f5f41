/*
 * Tests the two waiting panels: WaitPanel, which calls back periodically until its limit, and
 * WaitMsgPanel, which shows its text late and closes by itself. The tests open them through the
 * UIManager or LuaCallCS, let time pass with Seconds and compare the panels' state just before and
 * after a deadline.
 */
using Mirad.Engine;
using Xunit;

namespace Mirad.Tests;

public sealed class WaitingTests : WidgetTest
{
    public WaitingTests() => Open("");

    [Theory]
    [InlineData(3, 3, 3, 12)]
    [InlineData(0, 0.2f, 0, 1)]   // a period is a second at least
    [InlineData(2.5f, 1, 2, 3)]
    public void The_callback_is_called_after_each_period_until_the_time_limit(float allowed, float period, int calls, float seconds)
    {
        // The limit counts periods. With 3 and 3, calls come after 3, 6 and 9 seconds and the
        // panel closes at 12; with 2.5 and 1, they come after 1 and 2 and it closes at 3. A limit
        // of zero closes it after the first period without a call.
        var panel = UIManager.Instance.OpenScene<WaitPanel>("WaitForMsg2")!;
        var called = 0;
        panel.ShowPanel(() => called++, allowed, period, "A moment");

        Seconds(seconds - 0.1f);
        Assert.Equal((calls, true), (called, panel.active));
        Seconds(0.4f);
        Assert.Equal((calls, false), (called, panel.active));
    }

    [Fact]
    public void A_wait_goes_on_behind_a_cinematic()
    {
        var called = 0;
        UIManager.Instance.OpenScene<WaitPanel>("WaitForMsg2")!.ShowPanel(() => called++, 3, 1, "A moment");
        UIManager.Instance.ClearScreen(Holder.Cinematic, 20);
        Seconds(1.1f);
        Assert.Equal(1, called);
    }

    [Theory]
    [InlineData("WaitForMsg")]
    [InlineData("WaitForMsg2")]
    public void A_new_wait_is_seen_on_a_cleared_screen(string name)
    {
        // The first wait is hidden and then closed while hidden. The second one opens the same
        // panels again and must not inherit that state.
        Begin();
        UIManager.Instance.HideTopScene(20);
        LuaCallCS.CloseWaitMsgPanel();
        LuaCallCS.CloseWaitPanel();
        Begin();
        var panel = UIManager.Instance.FindUISceneByName(name)!;
        Assert.Equal((true, false), (panel.active, panel.IsHidden));

        static void Begin()
        {
            LuaCallCS.ShowWaitMsgPanel();
            LuaCallCS.ShowWaitPanel(null);
        }
    }

    [Fact]
    public void A_short_wait_shows_nothing_and_each_one_times_out_after_ten_seconds()
    {
        var panel = UIManager.Instance.OpenScene<WaitMsgPanel>("WaitForMsg")!;
        var label = panel.GetChildComponent<Text>("Text")!;
        panel.ShowPanel("A moment");
        Seconds(0.4f);
        Assert.Equal("", label.Value);
        Seconds(8);
        Assert.Equal("A moment", label.Value);

        // A question would otherwise lie below it.
        var question = UIManager.Instance.Questions.Ask(new(Panel, "Really?", static _ => { }, null, null));
        Seconds(0.1f);
        Assert.True(panel.IsHidden);
        question.TakeBack();
        Seconds(0.1f);
        Assert.False(panel.IsHidden);

        // Starts the ten seconds afresh: about 8.6 have passed since the first text, yet the panel
        // is still open 9.9 seconds later and closed after 10.1.
        panel.ShowPanel("Another");
        Assert.Equal("", label.Value);
        Seconds(9.9f);
        Assert.True(panel.active);
        Seconds(0.2f);
        Assert.False(panel.active);
    }
}
