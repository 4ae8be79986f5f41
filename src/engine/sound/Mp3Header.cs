namespace Mirad.Engine;

/// <summary>
/// Checks the first frames of an MP3 file. Decoders take any eleven set bits in a row for a frame header, and play a click for
/// files that aren't MP3 at all.
/// </summary>
internal static class Mp3Header
{
    /// <summary>How many bytes may come before the first frame; some programs leave a cover or zeros there.</summary>
    private const int MaxLead = 65536;

    private static readonly int[] s_bitrates = [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320];
    private static readonly int[] s_lowRateBitrates = [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160];
    private static readonly int[] s_rates = [44100, 48000, 32000];

    /// <summary>Null if the file is readable.</summary>
    public static string? FindProblem(ReadOnlySpan<byte> file)
    {
        file = file[Math.Min(LengthOfTag(file), file.Length)..];
        if (FrameLength(file) == 0) return "an MP3 in free format, which is not supported";
        for (var at = 0; at < Math.Min(file.Length, MaxLead); at++)
        {
            // The sync bits also occur by chance, so a real frame has to be followed by another. Only a file that begins with a frame may end with
            // it.
            if (FrameLength(file[at..]) is > 0 and var length && (at + length < file.Length ? FrameLength(file[(at + length)..]) > 0 : at == 0))
                return null;
        }
        return "neither an MP3 nor a WAV sound";
    }

    /// <summary>The length of the ID3 tag before the sound, which has seven bits per byte.</summary>
    private static int LengthOfTag(ReadOnlySpan<byte> file) =>
        file.Length >= 10 && file.StartsWith("ID3"u8) ? 10 + (file[6] << 21 | file[7] << 14 | file[8] << 7 | file[9]) : 0;

    /// <summary>In bytes; 0 if the header doesn't say, -1 if there is no frame.</summary>
    private static int FrameLength(ReadOnlySpan<byte> head)
    {
        const int First = 3, ThirdLayer = 1;
        if (head.Length < 4 || head[0] != 0xff || head[1] < 0xe0) return -1;
        int version = head[1] >> 3 & 3, layer = head[1] >> 1 & 3, bits = head[2] >> 4, rate = head[2] >> 2 & 3, padding = head[2] >> 1 & 1;
        if (version == 1 || layer != ThirdLayer || bits == 15 || rate == 3) return -1;
        if (bits == 0) return 0;
        return version == First
            ? 144000 * s_bitrates[bits] / s_rates[rate] + padding
            : 72000 * s_lowRateBitrates[bits] / (s_rates[rate] >> (version == 2 ? 1 : 2)) + padding;
    }
}
