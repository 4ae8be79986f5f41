namespace Mirad;

/// <summary>The number of recent deaths on a map. The server increases the waiting time with it.</summary>
/// <param name="time">The time at which the count is reset, in seconds of server time.</param>
public readonly record struct ReviveCount(short num, double time)
{
    /// <param name="window">How long after the first death further deaths are counted, in seconds.</param>
    public ReviveCount Died(double now, int window) => now < time ? this with { num = (short)(num + 1) } : new(1, now + window);
}
