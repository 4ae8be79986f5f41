namespace Mirad;

/// <summary>
/// Real time, which continues while the game is paused. Used for player input, such as the time window of a combo.
/// </summary>
internal static class WallClock
{
    /// <summary>Tests set the clock by hand.</summary>
    public static Func<DateTime> Read { get; set; } = () => DateTime.UtcNow;

    public static DateTime Now => Read();

    public static float SecondsSince(DateTime moment) => (float)(Now - moment).TotalSeconds;
}
