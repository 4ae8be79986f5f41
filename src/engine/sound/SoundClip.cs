namespace Mirad.Engine;

/// <summary>A sound in memory.</summary>
public sealed class SoundClip : EngineObject
{
    private SoundClip(string name, float[] samples, int channels, int rate)
    {
        if (channels < 1 || rate < 1)
            throw new ArgumentException($"{name}: {channels} channels at {rate} samples a second are no sound.");
        Name = name;
        Samples = samples;
        Channels = channels;
        Rate = rate;
    }

    /// <summary>From -1 to 1, channels in turn.</summary>
    public float[] Samples { get; }

    public int Channels { get; }

    /// <summary>Samples a second for each channel.</summary>
    public int Rate { get; }

    /// <summary>Samples of one channel.</summary>
    public int SampleCount => Samples.Length / Channels;

    /// <summary>In seconds.</summary>
    public float Length => (float)SampleCount / Rate;

    public static SoundClip Create(string name, float[] samples, int channels, int rate) => new(name, samples, channels, rate);

    /// <summary>Silence, or what a reader fills in. The whole clip is read at once, also one that is meant as a stream.</summary>
    /// <param name="seek">Told the sample from which the reader is to read.</param>
    public static SoundClip Create(string name, int length, int channels, int rate, bool stream, Action<float[]>? read = null,
        Action<int>? seek = null)
    {
        var clip = new SoundClip(name, new float[checked(length * channels)], channels, rate);
        seek?.Invoke(0);
        read?.Invoke(clip.Samples);
        return clip;
    }

    /// <summary>Reads a WAV or MP3 file; null when the bytes are neither.</summary>
    public static SoundClip? FromFile(ReadOnlySpan<byte> file, string name) => FromFile(file, name, out _);

    /// <param name="problem">What the bytes are instead.</param>
    public static SoundClip? FromFile(ReadOnlySpan<byte> file, string name, out string problem)
    {
        var sound = Decode(file, out problem);
        return sound == null ? null : new SoundClip(name, sound.Samples, sound.Channels, sound.Rate);
    }

    private static DecodedSound? Decode(ReadOnlySpan<byte> file, out string problem)
    {
        if (file.StartsWith("RIFF"u8)) return Wav.Decode(file, out problem);
        if (file.StartsWith("RIFX"u8) || file.StartsWith("RF64"u8))
        {
            problem = $"a WAV file of the kind {(char)file[0]}{(char)file[1]}{(char)file[2]}{(char)file[3]}, which is not supported";
            return null;
        }
        problem = Mp3Head.ProblemOf(file) ?? "";
        if (problem.Length > 0) return null;
        problem = "an MP3 without a sound";
        return Hardware.Current.Sound.DecodeMp3(file);
    }
}
