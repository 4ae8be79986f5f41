using Mirad;
using VoIP.Codec;

namespace VoIP.Core;

/// <summary>The format in which voice messages are sent and stored: µ-law samples in an LZMA stream.</summary>
public static class VoIPAudioClipCompressor
{
    // Quieter samples are noise; replaced by silence, they compress far better.
    private const int Noise = 5;

    /// <summary>In seconds. Limits messages of manipulated clients, which could block the listeners' audio.</summary>
    public const int LongestMessage = 15;

    private const int CopyBufferSize = 32768;

    private static readonly ICodec Codec = new MuLawCodec();

    public static int FrequencyOf(BandMode mode) => mode == BandMode.Wide ? 16000 : 8000;

    public static byte[] CompressAudioData(ReadOnlySpan<float> samples, int channels, BandMode mode, float gain)
    {
        var shorts = VoIPAudioClipConverter.AudioDataToShorts(samples, channels, gain);
        foreach (ref var sample in shorts.AsSpan())
            if (sample is >= -Noise and <= Noise and not 0) sample = 1;
        return zip(Codec.Encode(shorts, mode));
    }

    /// <exception cref="InvalidDataException">The data is corrupt, or longer than any recording.</exception>
    public static SoundClip DecompressAudioClip(string tag, byte[] data, int channels, BandMode mode, float gain)
    {
        // One byte per sample.
        var longest = LongestMessage * FrequencyOf(mode) * channels;
        return VoIPAudioClipConverter.ShortsToAudioClip(tag, Codec.Decode(unzip(data, longest), mode), channels, FrequencyOf(mode), gain);
    }

    public static void CopyStream(Stream input, Stream output) => input.CopyTo(output, CopyBufferSize);

    public static byte[] zip(byte[] data) => Lzma.Pack(data);

    /// <exception cref="InvalidDataException"/>
    public static byte[] unzip(byte[] data, int mostBytes) => Lzma.Unpack(data, mostBytes);
}
