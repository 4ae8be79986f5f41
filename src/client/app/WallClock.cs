namespace Mirad;

/// <summary>
/// Real time, which continues while the game is paused: for reactions of the player, such as the time window of a combo, and for dates.
/// <see cref="Common.GameTime"/> is the time of the game.
/// </summary>
internal static class WallClock
{
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetUtcNow().UtcDateTime;

    /// <summary>In the player's time zone.</summary>
    public static DateTime LocalNow => Source.GetLocalNow().DateTime;

    public static float SecondsSince(DateTime moment) => (float)(Now - moment).TotalSeconds;
}
