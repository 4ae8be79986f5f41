namespace Mirad.Engine;

/// <summary>Where a player stands in one of its clips.</summary>
public sealed class ClipState
{
    internal MoveTarget?[]? Moves;
    internal FieldTarget?[]? Fields;
    internal int[] Hints = [];

    /// <summary>Weight per second while a cross-fade runs.</summary>
    internal float Fade;

    /// <summary>Started since the last frame: the next one shows the start and does not advance the time.</summary>
    internal bool IsFresh;

    internal ClipState(Clip clip, string name)
    {
        Clip = clip;
        Name = name;
        Wrap = clip.Wrap;
    }

    public string Name { get; }
    public Clip Clip { get; }

    /// <summary>Seconds. It grows on past the length of a loop or of a clip that stays at its end, and is 0 after a stop.</summary>
    public float Time { get; set; }

    /// <summary>1 is the end of the first run.</summary>
    public float NormalizedTime { get => Length > 0f ? Time / Length : 0f; set => Time = value * Length; }

    /// <summary>Negative speeds run backwards: set the time to the length first.</summary>
    public float Speed { get; set; } = 1f;

    public float Length => Clip.Length;

    public WrapMode Wrap { get; set; }

    /// <summary>How much of the pose comes from this clip while several play.</summary>
    public float Weight { get; set; }

    /// <summary>Whether it plays.</summary>
    public bool Enabled { get; set; }

    internal void Stop() => (Enabled, Time, Weight, Fade) = (false, 0f, 0f, 0f);

    /// <summary>The time within the clip that a running time shows.</summary>
    internal float PoseTime(WrapMode wrap) => Length <= 0f ? 0f : wrap switch
    {
        // The very end of a loop shows its last moment, not its first.
        WrapMode.Loop => Time > 0f && Time % Length == 0f ? Length : Numbers.Repeat(Time, Length),
        WrapMode.PingPong => Numbers.PingPong(Time, Length),
        _ => Numbers.Clamp(Time, 0f, Length),
    };
}
