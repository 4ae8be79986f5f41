namespace Mirad;

/// <summary>How often the player has died on a map lately. The server makes those wait longer who die all the time.</summary>
/// <param name="time">When the counting starts anew, in seconds of the server.</param>
public readonly record struct ReviveCount(short num, double time)
{
    /// <param name="window">Seconds from the first death in which deaths count together.</param>
    public ReviveCount Died(double now, int window) => now < time ? this with { num = (short)(num + 1) } : new(1, now + window);
}
