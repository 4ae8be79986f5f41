/*
 * Loads the sample's timer script as the main script of a ScriptWorld and advances it second by
 * second, reading back the letters that the callbacks append to the global called.
 */
using Xunit;

namespace Mirad.Tests;

/// <summary>The timers that the sample's scripts use.</summary>
public sealed class ScriptTimerTests
{
    [Fact]
    public void Timers_that_are_due_in_the_same_frame_run_in_their_order_unless_one_stops_another()
    {
        using var scripts = new ScriptWorld(BuiltSample.Sources.Text("scripts/core/Timer.lua") + "\nreturn 1, function() return 1 end");
        scripts.Run("""
            called = ""
            local function note(name) return function() called = called .. name end end
            timer.after(1, note "a")
            timer.after(1, function() timer.stop(stopped) timer.after(0, note "d") end)
            stopped = timer.after(1, note "never")
            repeated = timer.every(1, note "b")
            timer.after(2, note "c")
            """);
        Assert.Equal("ab", After(1));
        // In the second update b, c and d run in the order in which they were made; d, started
        // without a delay during the first update, had to wait for this one.
        Assert.Equal("abbcd", After(1));
        Assert.Equal("abbcdb", After(1));
        scripts.Run("timer.stop(repeated)");
        Assert.Equal("abbcdb", After(1));

        object? After(int seconds) => scripts.Run($"timer.update({seconds}) return called")[0];
    }
}
