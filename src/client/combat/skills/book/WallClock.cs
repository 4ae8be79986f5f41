namespace Mirad;

/// <summary>
/// Real time, which continues while the game is paused. Used for player input, such as the time window of a combo.
/// </summary>
internal static class WallClock
{
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetUtcNow().UtcDateTime;

    public static float SecondsSince(DateTime moment) => (float)(Now - moment).TotalSeconds;
}
