namespace Mirad.Engine;

/// <summary>What a timed task can yield to be called again later.</summary>
public sealed class Wait
{
    private Wait(float time) => Time = time;

    internal float Time { get; }

    /// <summary>After the frame has been drawn.</summary>
    public static Wait EndOfFrame { get; } = new(0f);

    /// <summary>Scaled seconds. None of them still means the next frame.</summary>
    public static Wait Seconds(float seconds) => new(seconds);
}
