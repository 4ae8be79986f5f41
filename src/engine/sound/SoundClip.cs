namespace Mirad.Engine;

/// <summary>Decoded audio in memory.</summary>
public sealed class SoundClip : EngineObject
{
    private SoundClip(string name, float[] samples, int channels, int rate)
    {
        if (channels < 1 || rate < 1)
            throw new ArgumentException($"{name}: {channels} channels at {rate} samples a second are invalid.");
        Name = name;
        Samples = samples;
        Channels = channels;
        Rate = rate;
    }

    /// <summary>Interleaved, from -1 to 1.</summary>
    public float[] Samples { get; }

    public int Channels { get; }

    /// <summary>Samples per second and channel.</summary>
    public int Rate { get; }

    /// <summary>Samples per channel.</summary>
    public int SampleCount => Samples.Length / Channels;

    /// <summary>In seconds.</summary>
    public float Length => (float)SampleCount / Rate;

    public static SoundClip Create(string name, float[] samples, int channels, int rate) => new(name, samples, channels, rate);

    /// <summary>Creates a silent clip, or one that the callback fills. The whole clip is read at once, even if it is meant to be streamed.</summary>
    /// <param name="seek">Called with the sample position before each read.</param>
    public static SoundClip Create(string name, int length, int channels, int rate, bool stream, Action<float[]>? read = null,
        Action<int>? seek = null)
    {
        var clip = new SoundClip(name, new float[checked(length * channels)], channels, rate);
        seek?.Invoke(0);
        read?.Invoke(clip.Samples);
        return clip;
    }

    /// <summary>Reads a WAV or MP3 file; null if it is neither.</summary>
    public static SoundClip? FromFile(ReadOnlySpan<byte> file, string name) => FromFile(file, name, out _);

    /// <param name="problem">Why the file can't be read.</param>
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
        problem = Mp3Header.FindProblem(file) ?? "";
        if (problem.Length > 0) return null;
        problem = "an MP3 without a sound";
        return Hardware.Current.Sound.DecodeMp3(file);
    }
}
