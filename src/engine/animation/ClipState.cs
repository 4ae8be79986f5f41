namespace Mirad.Engine;

/// <summary>Where a player stands in one of its clips.</summary>
public sealed class ClipState
{
    internal ClipState(Clip clip, string name)
    {
        Clip = clip;
        Name = name;
    }

    public string Name { get; }
    public Clip Clip { get; }

    /// <summary>Seconds. The time of a loop grows on past the clip's length.</summary>
    public float Time { get; set; }

    /// <summary>1 is the end of the first run.</summary>
    public float NormalizedTime { get => Length > 0f ? Time / Length : 0f; set => Time = value * Length; }

    /// <summary>Negative speeds run backwards.</summary>
    public float Speed { get; set; } = 1f;

    public float Length => Clip.Length;
    public WrapMode Wrap { get; set; }
    public float Weight { get; set; }
    public bool Enabled { get; set; }
    public int Layer { get; set; }
}
