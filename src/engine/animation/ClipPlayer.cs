using System.Collections;

namespace Mirad.Engine;

/// <summary>Plays clips, by name, on the tree below its object.</summary>
public sealed class ClipPlayer : Behaviour, IEnumerable<ClipState>
{
    readonly List<ClipState> _states = [];

    /// <summary>Played by <see cref="Play()"/>.</summary>
    public Clip? DefaultClip { get; set; }

    /// <summary>Plays the default clip as soon as the object is active.</summary>
    public bool PlaysAutomatically { get; set; } = true;

    public WrapMode Wrap { get; set; }
    public CullingType Culling { get; set; }
    public int ClipCount => _states.Count;
    public bool IsPlayingAny => Unbuilt.Report<bool>();

    /// <summary>Null when the player has no clip of this name.</summary>
    public ClipState? this[string name] => _states.Find(state => state.Name == name);

    public void AddClip(Clip clip, string? name = null) => Unbuilt.Report();
    public void RemoveClip(string name) => Unbuilt.Report();
    public Clip? GetClip(string name) => this[name]?.Clip;

    /// <returns>Whether there was a clip to play.</returns>
    public bool Play() => Unbuilt.Report<bool>();
    public bool Play(string name) => Unbuilt.Report<bool>();
    public void CrossFade(string name, float seconds = 0.3f) => Unbuilt.Report();
    public void Stop() => Unbuilt.Report();
    public void Stop(string name) => Unbuilt.Report();
    public bool IsPlaying(string name) => Unbuilt.Report<bool>();

    /// <summary>Writes the pose of the present times at once.</summary>
    public void Sample() => Unbuilt.Report();

    public IEnumerator<ClipState> GetEnumerator() => _states.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
