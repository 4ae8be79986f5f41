namespace Mirad.Engine;

/// <summary>What a coroutine can yield to be resumed later.</summary>
public sealed class Wait
{
    private Wait(float time) => Time = time;

    internal float Time { get; }

    /// <summary>After the frame has been drawn.</summary>
    public static Wait EndOfFrame { get; } = new(0f);

    /// <summary>Scaled seconds. 0 still waits for the next frame.</summary>
    public static Wait Seconds(float seconds) => new(seconds);
}
