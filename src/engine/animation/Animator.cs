namespace Mirad.Engine;

/// <summary>Plays one state at a time, each with its own clip. Starts with the default state whenever it is enabled.</summary>
public sealed class Animator : Behaviour, IAnimated, IClipOwner
{
    private readonly List<ClipState> _states = [];
    private readonly PoseWriter _pose = new();
    private ClipState? _current;

    public float Speed { get; set; } = 1f;

    /// <summary>The clip of the default state.</summary>
    public Clip? DefaultClip { get; set; }

    /// <summary>Each clip is a state of the same name.</summary>
    public Clip[] Clips
    {
        get => [.. _states.Select(state => state.Clip)];
        set
        {
            foreach (var clip in value) AddClip(clip);
        }
    }

    /// <summary>The time of the current state; 1 is the end of its first run.</summary>
    public float NormalizedTime => _current?.NormalizedTime ?? 0f;

    /// <summary>The hash of the current state's name; 0 without one.</summary>
    public int StateHash => _current == null ? 0 : Hash(_current.Name);

    /// <summary>True if the current state loops.</summary>
    public bool IsLooping => _current?.Wrap is WrapMode.Loop or WrapMode.PingPong;

    public void AddClip(Clip clip, string? name = null)
    {
        name ??= clip.Name;
        _states.RemoveAll(state => state.Name == name);
        _states.Add(new(clip, name));
    }

    /// <summary>A hash of a state's name, stable between runs. Never 0.</summary>
    public static int Hash(string state)
    {
        var hash = 2166136261u;
        foreach (var letter in state) hash = (hash ^ letter) * 16777619u;
        return hash == 0 ? 1 : (int)hash;
    }

    public void Play(string state, float normalizedTime = 0f) => Play(Hash(state), normalizedTime);

    /// <summary>Unknown states are ignored.</summary>
    public void Play(int stateHash, float normalizedTime = 0f)
    {
        foreach (var state in _states)
        {
            if (Hash(state.Name) != stateHash) continue;
            _current = state;
            (state.NormalizedTime, state.Weight, state.IsFresh) = (normalizedTime, 1f, true);
            return;
        }
    }

    /// <summary>Keeps the pose until another state is played.</summary>
    public void Stop() => _current = null;

    protected override void OnEnabled()
    {
        if (DefaultClip != null)
            Play(DefaultClip.Name);
        else if (_states.Count > 0)
            Play(_states[0].Name);
    }

    void IAnimated.Animate()
    {
        if (_current is not { } state) return;
        if (!state.IsFresh) state.Time += Clock.Delta * Speed;
        state.IsFresh = false;
        _pose.Add(Transform, state, state.Wrap);
        _pose.Write();
    }
}
