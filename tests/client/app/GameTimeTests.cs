/*
 * Tests the server clock, the daily actions that hang on it, and the rounding of times. Each test
 * sets the clock to a fixed noon, and Step moves it on.
 */
using Common;
using Xunit;

namespace Mirad.Tests;

public sealed class GameTimeTests : ClientTest
{
    private const ulong Noon = 1_700_049_600; // 2023-11-15 12:00

    [Fact]
    public void The_server_clock_advances_with_the_game()
    {
        // The setter takes the time with daysFrom added, and the getter returns it without.
        GameTime.SetCurTime = GameTime.daysFrom + Noon;
        Step(51);
        Assert.Equal(Noon + 5, GameTime.GetCurTime);
        // The frozen game holds the clock, so 51 more steps leave it at 12:00:05.
        GameTime.FrameFreeze = 1;
        Step(51);
        Assert.Equal("GS Time --> Data 2023/11/15 Time 12/00/05", GameTime.GetTime());
    }

    [Fact]
    public void A_daily_action_fires_at_its_time_and_catches_up_one_day_per_tick()
    {
        var fired = 0;
        GameTime.SetCurTime = GameTime.daysFrom + Noon;
        GameTime.AddFunc(ActionType.CheckIn, Noon, () => fired += 100, "12:00");
        // Replaces the action above, because both have the type CheckIn. That is why no expected
        // number below contains 100.
        GameTime.AddFunc(ActionType.CheckIn, Noon, () => fired++, "11:00");
        GameTime.AddFunc(ActionType.Count, Noon, () => fired += 10, "13:00");
        Tick(Noon + 3600 - 1, 0);
        Tick(Noon + 3600, 10);
        Tick(Noon + 23 * 3600, 11);
        // Three days are overdue for both actions, but a round makes up for only one: 11 + 11 =
        // 22, then 33.
        Tick(Noon + (4 * 24 - 1) * 3600, 22);
        Tick(Noon + (4 * 24 - 1) * 3600, 33);

        void Tick(ulong now, int expected)
        {
            Step(60);
            GameTime.SetCurTime = GameTime.daysFrom + now;
            GameTime.Tick();
            // A second tick at the same moment must not fire anything again.
            GameTime.Tick();
            Assert.Equal(expected, fired);
        }
    }

    /// <summary>
    /// Fractions are cut off, and the interval is added until the time isn't negative: -25 + 3 * 10
    /// = 5. An interval of 0 gives 0.
    /// </summary>
    [Theory]
    [InlineData(5.9, 10, 5)]
    [InlineData(-1, 10, 9)]
    [InlineData(-25, 10, 5)]
    [InlineData(-1, 0, 0)]
    public void A_time_of_the_previous_day_is_moved_to_the_next_one(double time, uint interval, ulong expected) =>
    Assert.Equal(expected, GameTime.CheckTime(time, interval));
}
