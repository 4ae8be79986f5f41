namespace Mirad;

/// <summary>
/// The player's own time, which goes on while the game stands still: it times what fingers do, such as the next blow of a combo.
/// </summary>
internal static class WallClock
{
    /// <summary>Tests set the clock by hand.</summary>
    public static Func<DateTime> Read { get; set; } = () => DateTime.UtcNow;

    public static DateTime Now => Read();

    public static float SecondsSince(DateTime moment) => (float)(Now - moment).TotalSeconds;
}
