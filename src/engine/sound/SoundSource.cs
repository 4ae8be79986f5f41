namespace Mirad.Engine;

public enum RollOff { Logarithmic = 0, Linear = 1 }

/// <summary>Plays one clip at its object's position. Stops when it is disabled.</summary>
public sealed class SoundSource : Behaviour
{
    private enum State { Stopped, Paused, Playing }

    private State _state;
    private float _delay;
    private double _position;
    private float _lastDistance = -1;
    private float _left, _right;
    private bool _wasMixed;

    public SoundClip? Clip { get; set; }

    public bool Loop { get; set; }

    public bool Mute { get; set; }

    public bool PlayOnWake { get; set; } = true;

    public float Volume { get; set; } = 1;

    /// <summary>Playback speed, and with it the pitch; 1 is as recorded.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>0 is 2-D, 1 is fully positioned.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>The spread of a 3-D sound in degrees; at 360 it has no direction.</summary>
    public float Spread { get; set; }

    /// <summary>Strength of the Doppler effect; 0 turns it off.</summary>
    public float Doppler { get; set; } = 1;

    public RollOff RollOff { get; set; }

    /// <summary>Within this distance, in metres, it has full volume.</summary>
    public float MinDistance { get; set; } = 1;

    public float MaxDistance { get; set; } = 500;

    /// <summary>Seconds into the clip.</summary>
    [NotData]
    public float Time
    {
        get => Clip != null ? (float)(_position / Clip.Rate) : 0;
        set => _position = Clip != null ? Math.Clamp(value, 0, Clip.Length) * Clip.Rate : 0;
    }

    /// <summary>True also during the delay.</summary>
    public bool IsPlaying => _state == State.Playing;

    public void Play() => PlayDelayed(0);

    /// <summary>Plays from the start after a delay in seconds.</summary>
    public void PlayDelayed(float seconds)
    {
        if (_state != State.Paused) _position = 0;
        _delay = Math.Max(seconds, 0);
        _lastDistance = -1;
        _wasMixed = false;
        if (Clip != null && IsActiveAndEnabled) _state = State.Playing;
    }

    /// <summary>The next <see cref="Play"/> resumes from here.</summary>
    public void Pause()
    {
        if (_state == State.Playing) _state = State.Paused;
    }

    public void Stop()
    {
        _state = State.Stopped;
        _position = 0;
    }

    /// <summary>Plays the clip once at a position and destroys the source afterwards.</summary>
    public static void PlayAt(SoundClip clip, Vector3 position, float volume = 1)
    {
        var source = new GameObject("sound " + clip.Name).Add<SoundSource>();
        source.Transform.Position = position;
        (source.Clip, source.Volume, source.SpatialBlend) = (clip, volume, 1);
        source.Play();
        Destroy(source.GameObject, clip.Length + 0.1f);
    }

    protected override void OnEnabled()
    {
        Stage.Current.Sources.Add(this);
        // Templates set the clip before the object is activated; code that adds a source sets it later and calls Play itself.
        if (PlayOnWake && Clip != null) Play();
    }

    protected override void OnDisabled()
    {
        Stage.Current.Sources.Remove(this);
        Stop();
    }

    /// <summary>Advances the time without mixing any sound.</summary>
    internal void Skip(float seconds)
    {
        if (Begin(ref seconds) is { } clip) Advance(clip, seconds * clip.Rate * Math.Max(Pitch, 0));
    }

    /// <summary>Adds this source's samples to the buffer, interleaved stereo.</summary>
    internal void Mix(Span<float> into, int rate, Vector3 ear, Vector3 earRight)
    {
        var frames = into.Length / 2;
        var seconds = (float)frames / rate;
        if (Begin(ref seconds) is not { } clip) return;
        var first = frames - (int)MathF.Round(seconds * rate);
        var step = clip.Rate / (double)rate * Math.Max(Pitch, 0) * ComputePanning(ear, earRight, (float)frames / rate, out var left, out var right);
        // Volume is interpolated over the buffer; a jump would click.
        var (fromLeft, fromRight) = _wasMixed ? (_left, _right) : (left, right);
        for (var frame = first; frame < frames; frame++)
        {
            var index = (int)_position;
            if (index >= clip.SampleCount && !Advance(clip, 0)) break;
            index = (int)_position;
            var next = index + 1 < clip.SampleCount ? index + 1 : Loop ? 0 : index;
            var fraction = (float)(_position - index);
            float Sample(int channel) =>
                Numbers.Lerp(clip.Samples[index * clip.Channels + channel], clip.Samples[next * clip.Channels + channel], fraction);
            var progress = (float)frame / frames;
            var sample = Sample(0);
            into[frame * 2] += sample * Numbers.Lerp(fromLeft, left, progress);
            into[frame * 2 + 1] += (clip.Channels > 1 ? Sample(1) : sample) * Numbers.Lerp(fromRight, right, progress);
            _position += step;
        }
        (_left, _right, _wasMixed) = (left, right, true);
        Advance(clip, 0);
    }

    /// <summary>The clip if there is something to play in this buffer; subtracts the delay from its length.</summary>
    private SoundClip? Begin(ref float seconds)
    {
        if (_state != State.Playing) return null;
        if (Clip is not { IsDestroyed: false, SampleCount: > 0 } clip)
        {
            Stop();
            return null;
        }
        var wait = Math.Min(_delay, seconds);
        _delay -= wait;
        seconds -= wait;
        return seconds > 0 ? clip : null;
    }

    /// <returns>False if the clip has ended.</returns>
    private bool Advance(SoundClip clip, double samples)
    {
        _position += samples;
        if (_position < clip.SampleCount) return true;
        if (Loop) _position %= clip.SampleCount;
        else Stop();
        return Loop;
    }

    /// <summary>Computes the volume of each channel. Returns the Doppler factor.</summary>
    private float ComputePanning(Vector3 ear, Vector3 earRight, float seconds, out float left, out float right)
    {
        left = right = Mute ? 0 : Volume * SoundListener.Volume;
        if (SpatialBlend <= 0) return 1;
        var offset = Transform.Position - ear;
        var distance = offset.Length;
        var loudness = Numbers.Lerp(1, Loudness(distance), SpatialBlend);
        // A sound from one side still reaches the other ear.
        var side = Vector3.Dot(offset.Normalized, earRight) * SpatialBlend * (1 - Spread / 360) * 0.7f;
        left *= loudness * MathF.Min(1 - side, 1);
        right *= loudness * MathF.Min(1 + side, 1);
        const float speedOfSound = 343;
        var approach = _lastDistance < 0 ? 0 : (_lastDistance - distance) / seconds;
        _lastDistance = distance;
        return Math.Clamp(1 + approach / speedOfSound * Doppler * SpatialBlend, 0.5f, 2);
    }

    internal float Loudness(float distance)
    {
        if (distance <= MinDistance) return 1;
        if (RollOff == RollOff.Linear)
            return Math.Clamp(1 - (distance - MinDistance) / Math.Max(MaxDistance - MinDistance, 0.001f), 0, 1);
        return MinDistance / Math.Min(distance, MaxDistance);
    }
}
