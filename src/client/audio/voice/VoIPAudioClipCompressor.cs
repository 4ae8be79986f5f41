using Mirad;
using VoIP.Codec;

namespace VoIP.Core;

/// <summary>The format in which voice messages are sent and stored: µ-law samples in an LZMA stream.</summary>
public static class VoIPAudioClipCompressor
{
    // Samples as quiet as this are noise; as silence they compress far better.
    private const int Noise = 5;

    // Enough for minutes of speech. The size in a message comes from another player, so it can't be trusted.
    private const int LongestMessage = 1 << 22;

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

    /// <exception cref="InvalidDataException"/>
    public static SoundClip DecompressAudioClip(string tag, byte[] data, int channels, BandMode mode, float gain) =>
        VoIPAudioClipConverter.ShortsToAudioClip(tag, Codec.Decode(unzip(data), mode), channels, FrequencyOf(mode), gain);

    public static void CopyStream(Stream input, Stream output) => input.CopyTo(output, CopyBufferSize);

    public static byte[] zip(byte[] data) => Lzma.Pack(data);

    /// <exception cref="InvalidDataException"/>
    public static byte[] unzip(byte[] data) => Lzma.Unpack(data, LongestMessage);
}
