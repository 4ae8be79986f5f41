namespace Common;

/// <summary>Counts whole intervals of server time.</summary>
public sealed class TimeIntervalConter(ulong beginTime, ulong intervalSeconds)
{
    /// <summary>Start of the current interval in seconds since 1970.</summary>
    public ulong m_beginTime = beginTime;

    public ulong m_intervalSeconds = intervalSeconds;
}
