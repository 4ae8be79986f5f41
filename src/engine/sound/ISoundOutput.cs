namespace Mirad.Engine;

/// <summary>The speakers. They pull samples from the mixer; a silent output keeps the time instead.</summary>
public interface ISoundOutput
{
    /// <summary>Samples a second for each of the two channels.</summary>
    int Rate { get; }

    /// <summary>False when nobody hears anything; the mixer then only moves time on.</summary>
    bool IsAudible { get; }

    /// <summary>How many samples of a channel the speakers take now without growing late.</summary>
    int Room { get; }

    /// <summary>Left and right in turn.</summary>
    void Write(ReadOnlySpan<float> samples);

    /// <summary>Reads an MP3 file; null when the bytes are none.</summary>
    DecodedSound? DecodeMp3(ReadOnlySpan<byte> file);
}

/// <summary>Samples from -1 to 1, channels in turn.</summary>
public sealed record DecodedSound(float[] Samples, int Channels, int Rate);

public interface IMicrophone
{
    IReadOnlyList<string> Devices { get; }

    /// <summary>False when there is none or it may not be used.</summary>
    bool Start(string? device, int rate);

    /// <summary>Moves new samples, one channel, into the buffer and tells how many.</summary>
    int Read(Span<float> samples);

    void Stop();
}
