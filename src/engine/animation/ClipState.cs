namespace Mirad.Engine;

/// <summary>The playback state of one clip in a player.</summary>
public sealed class ClipState
{
    internal MoveTarget?[]? Moves;
    internal FieldTarget?[]? Fields;
    internal int[] Hints = [];

    /// <summary>Weight change per second during a cross-fade.</summary>
    internal float Fade;

    /// <summary>Started since the last frame: the next frame shows the start without advancing the time.</summary>
    internal bool IsFresh;

    internal ClipState(Clip clip, string name)
    {
        Clip = clip;
        Name = name;
        Wrap = clip.Wrap;
    }

    public string Name { get; }
    public Clip Clip { get; }

    /// <summary>In seconds. Keeps growing past the length for loops and clips that hold their last frame; 0 after a stop.</summary>
    public float Time { get; set; }

    /// <summary>1 is the end of the first run.</summary>
    public float NormalizedTime { get => Length > 0f ? Time / Length : 0f; set => Time = value * Length; }

    /// <summary>Negative to play backwards; set the time to the length first.</summary>
    public float Speed { get; set; } = 1f;

    public float Length => Clip.Length;

    public WrapMode Wrap { get; set; }

    /// <summary>The clip's share of the pose while several play.</summary>
    public float Weight { get; set; }

    /// <summary>True while it plays.</summary>
    public bool Enabled { get; set; }

    internal void Stop() => (Enabled, Time, Weight, Fade) = (false, 0f, 0f, 0f);

    /// <summary>Maps the playback time to a time within the clip.</summary>
    internal float PoseTime(WrapMode wrap) => Length <= 0f ? 0f : wrap switch
    {
        // The exact end of a loop shows its last frame, not its first.
        WrapMode.Loop => Time > 0f && Time % Length == 0f ? Length : Numbers.Repeat(Time, Length),
        WrapMode.PingPong => Numbers.PingPong(Time, Length),
        _ => Numbers.Clamp(Time, 0f, Length),
    };
}
