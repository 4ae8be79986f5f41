using System.Collections;

namespace Mirad.Engine;

/// <summary>Plays clips, by name, on the tree below its object.</summary>
public sealed class ClipPlayer : Behaviour, IAnimated, IEnumerable<ClipState>
{
    readonly List<ClipState> _states = [];
    readonly Dictionary<Transform, MoveTarget> _moves = [];
    readonly Dictionary<(GameObject, string), FieldTarget?> _fields = [];
    Renderer[]? _renderers;
    Clip? _defaultClip;

    /// <summary>Played by <see cref="Play()"/>.</summary>
    public Clip? DefaultClip
    {
        get => _defaultClip;
        set
        {
            _defaultClip = value;
            if (value != null && this[value.Name] == null)
                AddClip(value);
        }
    }

    /// <summary>Plays the default clip as soon as the object is active.</summary>
    public bool PlaysAutomatically { get; set; } = true;

    /// <summary>For clips that leave it open.</summary>
    public WrapMode Wrap { get; set; }

    public CullingType Culling { get; set; }

    /// <summary>Also the order in which names count.</summary>
    public Clip[] Clips
    {
        get => [.. _states.Select(state => state.Clip)];
        set
        {
            foreach (var clip in value)
                AddClip(clip);
        }
    }

    public int ClipCount => _states.Count;

    public bool IsPlayingAny
    {
        get
        {
            foreach (var state in _states)
                if (state.Enabled)
                    return true;
            return false;
        }
    }

    /// <summary>Null when the player has no clip of this name.</summary>
    public ClipState? this[string name]
    {
        get
        {
            foreach (var state in _states)
                if (state.Name == name)
                    return state;
            return null;
        }
    }

    /// <summary>Takes the place of an older clip of the same name.</summary>
    public void AddClip(Clip clip, string? name = null)
    {
        name ??= clip.Name;
        RemoveClip(name);
        _states.Add(new(clip, name));
    }

    public void RemoveClip(string name) => _states.RemoveAll(state => state.Name == name);

    public Clip? GetClip(string name) => this[name]?.Clip;

    /// <returns>Whether there was a clip to play.</returns>
    public bool Play() => _defaultClip != null && Play(_defaultClip.Name);

    /// <summary>Stops all others. The clip goes on from the time of its state, which is 0 unless somebody wrote it.</summary>
    public bool Play(string name)
    {
        if (this[name] is not { } state)
            return false;
        foreach (var other in _states)
            if (other != state)
                other.Stop();
        Start(state);
        state.Weight = 1f;
        return true;
    }

    /// <summary>Others fade out while this one fades in.</summary>
    public void CrossFade(string name, float seconds = 0.3f)
    {
        if (this[name] is not { } state)
            return;
        if (seconds <= 0f || !IsPlayingAny)
        {
            Play(name);
            return;
        }
        foreach (var other in _states)
            other.Fade = other == state ? 1f / seconds : -1f / seconds;
        Start(state);
    }

    static void Start(ClipState state)
    {
        state.IsFresh |= !state.Enabled;
        state.Enabled = true;
        if (state.Fade < 0f)
            state.Fade = 0f;
    }

    /// <summary>Everything stops and goes back to time 0; the pose stays.</summary>
    public void Stop()
    {
        foreach (var state in _states)
            state.Stop();
    }

    public void Stop(string name) => this[name]?.Stop();

    public bool IsPlaying(string name) => this[name] is { Enabled: true };

    /// <summary>Writes the pose of the present times at once.</summary>
    public void Sample()
    {
        foreach (var state in _states)
            if (state.Enabled && state.Weight > 0f)
                AddPose(state, WrapOf(state));
        WritePose();
    }

    /// <summary>Looks for the things that the clips move anew, after the tree has changed.</summary>
    public void Rebind()
    {
        _moves.Clear();
        _fields.Clear();
        _renderers = null;
        foreach (var state in _states)
            (state.Moves, state.Fields) = (null, null);
    }

    protected override void OnEnabled()
    {
        if (PlaysAutomatically && !IsPlayingAny)
            Play();
    }

    void IAnimated.Animate()
    {
        if (!IsPlayingAny)
            return;
        var seen = Culling == CullingType.AlwaysAnimate || IsSeen();
        foreach (var state in _states)
        {
            if (!state.Enabled)
                continue;
            var wrap = WrapOf(state);
            Advance(state);
            var ended = wrap is WrapMode.Once && (state.Speed >= 0f ? state.Time >= state.Length : state.Time <= 0f);
            if (seen && state.Weight > 0f)
                AddPose(state, wrap);
            if (ended || state.Fade < 0f && state.Weight <= 0f)
                state.Stop();
        }
        if (seen)
            WritePose();
    }

    static void Advance(ClipState state)
    {
        if (!state.IsFresh)
            state.Time += Clock.Delta * state.Speed;
        state.IsFresh = false;
        if (state.Fade == 0f)
            return;
        state.Weight = Numbers.Clamp01(state.Weight + state.Fade * Clock.Delta);
        if (state.Weight >= 1f)
            state.Fade = 0f;
    }

    WrapMode WrapOf(ClipState state)
    {
        var wrap = state.Wrap != WrapMode.Default ? state.Wrap : Wrap;
        return wrap == WrapMode.Default ? WrapMode.Once : wrap;
    }

    bool IsSeen()
    {
        _renderers ??= GameObject.GetAllInChildren<Renderer>(inactiveToo: true);
        foreach (var renderer in _renderers)
            if (renderer != null && renderer.IsVisible)
                return true;
        return _renderers.Length == 0;
    }

    void AddPose(ClipState state, WrapMode wrap)
    {
        if (state.Moves == null)
            Bind(state);
        var (time, weight, clip) = (state.PoseTime(wrap), state.Weight, state.Clip);
        for (var i = 0; i < clip.Moves.Count; i++)
        {
            if (state.Moves![i] is not { } target)
                continue;
            var track = clip.Moves[i];
            if (track.Position != null)
            {
                var way = track.Position.Find(time, ref state.Hints[i * 3], out var from, out var to);
                target.AddPosition(Vector3.LerpUnclamped(from, to, way), weight);
            }
            if (track.Rotation != null)
            {
                var way = track.Rotation.Find(time, ref state.Hints[i * 3 + 1], out var from, out var to);
                target.AddRotation(Quaternion.LerpUnclamped(from, to, way), weight);
            }
            if (track.Scale != null)
            {
                var way = track.Scale.Find(time, ref state.Hints[i * 3 + 2], out var from, out var to);
                target.AddScale(Vector3.LerpUnclamped(from, to, way), weight);
            }
        }
        for (var i = 0; i < clip.Fields.Count; i++)
            state.Fields![i]?.Add(clip.Fields[i].Curve.Evaluate(time), weight);
    }

    void WritePose()
    {
        foreach (var target in _moves.Values)
            target.Write();
        foreach (var target in _fields.Values)
            target?.Write();
    }

    void Bind(ClipState state)
    {
        var clip = state.Clip;
        state.Hints = new int[clip.Moves.Count * 3];
        state.Moves = [.. clip.Moves.Select(track => Find(track.Path) is { } place ? MoveOf(place) : null)];
        state.Fields = [.. clip.Fields.Select(track => Find(track.Path) is { } place ? FieldOf(place.GameObject, track.Field) : null)];
    }

    MoveTarget MoveOf(Transform place) => _moves.TryGetValue(place, out var known) ? known : _moves[place] = new(place);

    FieldTarget? FieldOf(GameObject thing, string field) =>
        _fields.TryGetValue((thing, field), out var known) ? known : _fields[(thing, field)] = FieldTarget.Find(thing, field);

    Transform? Find(string path) =>
        Transform.Find(path) ?? FindBelow(Transform, path[(path.LastIndexOf('/') + 1)..]);

    static Transform? FindBelow(Transform place, string name)
    {
        foreach (var child in place)
        {
            if (child.Name == name)
                return child;
            if (FindBelow(child, name) is { } found)
                return found;
        }
        return null;
    }

    public IEnumerator<ClipState> GetEnumerator() => _states.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
