namespace Mirad.Tests;

/// <summary>A clock that the test moves.</summary>
sealed class HandClock : TimeProvider
{
    long _milliseconds;

    public override long TimestampFrequency => 1000;
    public override long GetTimestamp() => _milliseconds;
    public void Pass(int milliseconds) => _milliseconds += milliseconds;
}
