namespace Mirad.Engine;

/// <summary>Frame times in seconds, sampled once at the start of the frame. Scaled time stops while <see cref="Scale"/> is 0.</summary>
public static class Clock
{
    // Summed as double, because a float loses precision after hours of play.
    private static double s_time, s_unscaledTime, s_fixedTime, s_levelStart;
    private static long s_start = System.Diagnostics.Stopwatch.GetTimestamp();

    /// <summary>Scaled, since the start of the game.</summary>
    public static float Time => (float)s_time;

    /// <summary>Scaled length of the last frame, at most <see cref="MaxDelta"/>.</summary>
    public static float Delta { get; private set; }

    public static float UnscaledTime => (float)s_unscaledTime;

    public static float UnscaledDelta { get; private set; }

    /// <summary>The scaled delta, smoothed, for cameras that follow.</summary>
    public static float SmoothDelta { get; private set; }

    public static float FixedTime => (float)s_fixedTime;

    /// <summary>Scaled seconds between fixed steps.</summary>
    public static float FixedDelta { get; set; } = 0.02f;

    public static float FixedUnscaledDelta => Scale > 0f ? FixedDelta / Scale : FixedDelta;

    public static float FixedUnscaledTime => (float)(s_unscaledTime - (Scale > 0f ? (s_time - s_fixedTime) / Scale : 0.0));

    /// <summary>True while a fixed step runs.</summary>
    public static bool InFixedStep { get; private set; }

    /// <summary>Longer frames are simulated in several steps, because all particles of one step are emitted at the same moment.</summary>
    public static float MaxParticleDelta { get; set; } = 0.05f;

    /// <summary>Above 0, every frame advances by 1 / this many seconds, however long it takes: for recording.</summary>
    public static int CaptureRate { get; set; }

    /// <summary>The number of frames drawn.</summary>
    public static int RenderedFrames { get; internal set; }

    /// <summary>Longer frames are cut to this length, so that a hiccup does not throw objects through walls.</summary>
    public static float MaxDelta { get; set; } = 1f / 3f;

    // The fixed steps of an endless frame would never be done.
    public const float MaxScale = 100f;

    /// <summary>How fast scaled time runs.</summary>
    public static float Scale
    {
        get;
        set => field = value is >= 0f and <= MaxScale ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, "Time can't run at this speed.");
    } = 1f;

    /// <summary>The frame number, from 1.</summary>
    public static int Frame { get; private set; }

    /// <summary>Read from the system clock, so it also advances within a frame.</summary>
    public static float RealTime => (float)System.Diagnostics.Stopwatch.GetElapsedTime(s_start).TotalSeconds;

    /// <summary>Scaled, since the last scene was loaded.</summary>
    public static float LevelTime => (float)(s_time - s_levelStart);

    internal static void Restart()
    {
        s_time = s_unscaledTime = s_fixedTime = s_levelStart = 0.0;
        s_start = System.Diagnostics.Stopwatch.GetTimestamp();
        (Delta, UnscaledDelta, SmoothDelta, Frame) = (0f, 0f, 0f, 0);
        (Scale, FixedDelta, MaxDelta, MaxParticleDelta) = (1f, 0.02f, 1f / 3f, 0.05f);
        (CaptureRate, RenderedFrames, InFixedStep) = (0, 0, false);
    }

    internal static void Advance(float seconds)
    {
        Frame++;
        if (CaptureRate > 0) seconds = 1f / CaptureRate;
        UnscaledDelta = seconds;
        s_unscaledTime += seconds;
        Delta = Math.Min(seconds, MaxDelta) * Scale;
        s_time += Delta;
        SmoothDelta = Frame == 1 ? Delta : SmoothDelta + (Delta - SmoothDelta) * 0.2f;
    }

    /// <summary>Runs the clock on by one fixed step, if the frame has time left for it.</summary>
    internal static bool TryFixedStep()
    {
        // A script may have set the step to 0, which would loop forever.
        InFixedStep = FixedDelta > 0f && s_time - s_fixedTime >= FixedDelta - 1e-6;
        if (InFixedStep) s_fixedTime += FixedDelta;
        return InFixedStep;
    }

    internal static void StartLevel() => s_levelStart = s_time;
}
