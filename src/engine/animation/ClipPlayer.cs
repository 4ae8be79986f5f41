using System.Collections;

namespace Mirad.Engine;

/// <summary>Passed by scripts. Clips have no layers here, so both modes stop all others.</summary>
public enum PlayMode { StopSameLayer = 0, StopAll = 4 }

public enum CullingType { AlwaysAnimate = 0, OnlyWhenSeen = 1 }

/// <summary>Plays clips by name on the tree below its object.</summary>
public sealed class ClipPlayer : Behaviour, IAnimated, IClipOwner, IEnumerable<ClipState>
{
    private readonly List<ClipState> _states = [];
    private readonly PoseWriter _pose = new();
    private readonly List<Renderer> _renderers = [];
    private Clip? _defaultClip;

    /// <summary>Played by <see cref="Play()"/>.</summary>
    public Clip? DefaultClip
    {
        get => _defaultClip;
        set
        {
            _defaultClip = value;
            if (value != null && this[value.Name] == null) AddClip(value);
        }
    }

    /// <summary>Plays the default clip when the object becomes active.</summary>
    public bool PlaysAutomatically { get; set; } = true;

    /// <summary>For clips whose own wrap mode is Default.</summary>
    public WrapMode Wrap { get; set; }

    public CullingType Culling { get; set; }

    /// <summary>Setting it adds these clips; existing ones stay, except those of the same name.</summary>
    public Clip[] Clips
    {
        get => [.. _states.Select(state => state.Clip)];
        set
        {
            foreach (var clip in value) AddClip(clip);
        }
    }

    public int ClipCount => _states.Count;

    public bool IsPlayingAny
    {
        get
        {
            foreach (var state in _states)
                if (state.Enabled) return true;
            return false;
        }
    }

    /// <summary>Null if there is no clip of this name.</summary>
    public ClipState? this[string name]
    {
        get
        {
            foreach (var state in _states)
                if (state.Name == name) return state;
            return null;
        }
    }

    /// <summary>Replaces a clip of the same name.</summary>
    public void AddClip(Clip clip, string? name = null)
    {
        name ??= clip.Name;
        RemoveClip(name);
        _states.Add(new(clip, name));
    }

    public void RemoveClip(string name) => _states.RemoveAll(state => state.Name == name);

    public Clip? GetClip(string name) => this[name]?.Clip;

    /// <returns>True if there was a clip to play.</returns>
    public bool Play() => _defaultClip != null && Play(_defaultClip.Name);

    /// <summary>Stops all other clips. Continues from the state's time, which is 0 unless it was set.</summary>
    public bool Play(string name)
    {
        if (this[name] is not { } state) return false;
        foreach (var other in _states)
            if (other != state) other.Stop();
        Start(state);
        state.Weight = 1f;
        return true;
    }

    /// <inheritdoc cref="PlayMode"/>
    public bool Play(PlayMode mode) => Play();

    /// <inheritdoc cref="PlayMode"/>
    public bool Play(string name, PlayMode mode) => Play(name);

    /// <summary>Fades this clip in and all others out.</summary>
    public void CrossFade(string name, float seconds = 0.3f)
    {
        if (this[name] is not { } state) return;
        if (seconds <= 0f || !IsPlayingAny)
        {
            Play(name);
            return;
        }
        Start(state);
        foreach (var other in _states) other.Fade = other == state ? 1f / seconds : -1f / seconds;
    }

    private void Start(ClipState state)
    {
        // It has ended and only holds its last frame until it has faded out, so it begins anew.
        if (state is { Enabled: true, Fade: < 0f } && HasEnded(state)) (state.Enabled, state.Time) = (false, 0f);
        if (!state.Enabled)
        {
            state.IsFresh = true;
            World.Current.AwaitFirstPose(this);
        }
        state.Enabled = true;
        if (state.Fade < 0f) state.Fade = 0f;
    }

    /// <summary>Stops all clips and rewinds them; the pose stays.</summary>
    public void Stop()
    {
        foreach (var state in _states) state.Stop();
    }

    public void Stop(string name) => this[name]?.Stop();

    public bool IsPlaying(string name) => this[name] is { Enabled: true };

    /// <summary>Applies the pose of the current times immediately.</summary>
    public void Sample()
    {
        foreach (var state in _states)
            if (state.Enabled && state.Weight > 0f) _pose.Add(Transform, state, WrapOf(state));
        _pose.Write();
    }

    /// <summary>Applies the pose of one clip at the given time, whatever is playing.</summary>
    public void Sample(string name, float time)
    {
        if (this[name] is not { } state) return;
        var (wasAt, weight) = (state.Time, state.Weight);
        (state.Time, state.Weight) = (time, 1f);
        _pose.Add(Transform, state, WrapOf(state));
        _pose.Write();
        (state.Time, state.Weight) = (wasAt, weight);
    }

    /// <summary>Applies the pose if the frame's animations have missed a clip. The clip's time still begins with the next frame.</summary>
    internal void PoseFresh()
    {
        if (!IsOn) return;
        foreach (var state in _states)
        {
            if (!state.IsFresh || state.Weight <= 0f) continue;
            Sample();
            return;
        }
    }

    protected override void OnEnabled()
    {
        if (PlaysAutomatically && !IsPlayingAny) Play();
    }

    void IAnimated.Animate()
    {
        if (!IsPlayingAny) return;
        var seen = Culling == CullingType.AlwaysAnimate || IsSeen();
        foreach (var state in _states)
        {
            if (!state.Enabled) continue;
            var wrap = WrapOf(state);
            Advance(state);
            if (seen && state.Weight > 0f) _pose.Add(Transform, state, wrap);
            if (state.Fade < 0f ? state.Weight <= 0f : HasEnded(state)) state.Stop();
        }
        if (seen) _pose.Write();
    }

    private static void Advance(ClipState state)
    {
        if (!state.IsFresh) state.Time += Clock.Delta * state.Speed;
        state.IsFresh = false;
        if (state.Fade == 0f) return;
        state.Weight = Numbers.Clamp01(state.Weight + state.Fade * Clock.Delta);
        if (state.Fade > 0f && state.Weight >= 1f) state.Fade = 0f;
    }

    private bool HasEnded(ClipState state) =>
        WrapOf(state) == WrapMode.Once && (state.Speed >= 0f ? state.Time >= state.Length : state.Time <= 0f);

    private WrapMode WrapOf(ClipState state)
    {
        var wrap = state.Wrap != WrapMode.Default ? state.Wrap : Wrap;
        return wrap == WrapMode.Default ? WrapMode.Once : wrap;
    }

    private bool IsSeen()
    {
        if (IsAnySeen()) return true;
        // A body from a pool may have got other clothes, while its old ones hang elsewhere.
        _renderers.Clear();
        GameObject.GetAllInChildren(_renderers, inactiveToo: true);
        return _renderers.Count == 0 || IsAnySeen();
    }

    private bool IsAnySeen()
    {
        foreach (var renderer in _renderers)
            if (renderer != null && (renderer.IsVisible || renderer is SkinnedRenderer { UpdatesOffScreen: true }))
                return true;
        return false;
    }

    public IEnumerator<ClipState> GetEnumerator() => _states.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
