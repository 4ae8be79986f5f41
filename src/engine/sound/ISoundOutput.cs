namespace Mirad.Engine;

/// <summary>An audio device. A headless one plays nothing.</summary>
public interface ISoundOutput
{
    /// <summary>Samples per second and channel.</summary>
    int Rate { get; }

    /// <summary>False for a headless output; the mixer then only advances the time.</summary>
    bool IsAudible { get; }

    /// <summary>How many samples per channel fit into the buffer without adding latency.</summary>
    int FreeSamples { get; }

    /// <summary>Interleaved stereo.</summary>
    void Write(ReadOnlySpan<float> samples);

    /// <summary>Decodes an MP3 file; null if it isn't one.</summary>
    DecodedSound? DecodeMp3(ReadOnlySpan<byte> file);
}

/// <summary>Interleaved samples from -1 to 1.</summary>
public sealed record DecodedSound(float[] Samples, int Channels, int Rate);

public interface IMicrophone
{
    IReadOnlyList<string> Devices { get; }

    /// <summary>False if there is no microphone or no permission to use it.</summary>
    bool Start(string? device, int rate);

    /// <summary>Copies new mono samples into the buffer and returns their number.</summary>
    int Read(Span<float> samples);

    void Stop();
}
