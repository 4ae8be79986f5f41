namespace Mirad.Tests;

/// <summary>A clock that the test moves.</summary>
internal sealed class HandClock : TimeProvider
{
    private long _milliseconds;
    private long _wallAhead;

    public override long TimestampFrequency => 1000;
    public override long GetTimestamp() => _milliseconds;
    public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddMilliseconds(_milliseconds + _wallAhead);
    public void Pass(int milliseconds) => _milliseconds += milliseconds;

    /// <summary>Moves the wall clock alone, as the player or a sleeping device does.</summary>
    public void SetWallClock(int byMilliseconds) => _wallAhead += byMilliseconds;
}
