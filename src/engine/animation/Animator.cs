namespace Mirad.Engine;

/// <summary>Plays one state at a time out of a set of named clips.</summary>
public sealed class Animator : Behaviour
{
    public float Speed { get; set; } = 1f;

    /// <summary>Of the present state; 1 is the end of its first run.</summary>
    public float NormalizedTime => Unbuilt.Report<float>();

    /// <summary>Names the present state; 0 without one.</summary>
    public int StateHash => Unbuilt.Report<int>();

    public bool IsLooping => Unbuilt.Report<bool>();

    public static int Hash(string state) => Unbuilt.Report<int>();

    public void Play(string state, float normalizedTime = 0f) => Unbuilt.Report();
    public void Play(int stateHash, float normalizedTime = 0f) => Unbuilt.Report();
    public void Stop() => Unbuilt.Report();
}
