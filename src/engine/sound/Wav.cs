/*
 * Turns the bytes of a WAV file into interleaved floats. Decode walks the chunks in file order,
 * remembers the format from "fmt ", and returns at the first "data" chunk, whose bytes Read
 * converts. The format must therefore come before the data, or the file is rejected with a message
 * that NameOf helps to word.
 */
using System.Buffers.Binary;

namespace Mirad.Engine;

/// <summary>Reads uncompressed WAV files: 8, 16, 24 and 32 bits, and 32-bit floats.</summary>
internal static class Wav
{
    private const int Pcm = 1, IeeeFloat = 3, Extensible = 0xfffe;

    /// <summary>Null if it isn't a WAV file. A truncated file is read as far as it goes.</summary>
    /// <param name="problem">Why the file can't be read.</param>
    public static DecodedSound? Decode(ReadOnlySpan<byte> file, out string problem)
    {
        // Stays set even on success, so only a null result tells of failure.
        problem = "a WAV file without a sound";
        if (file.Length < 12 || !file[8..].StartsWith("WAVE"u8)) return null;
        int kind = 0, channels = 0, rate = 0, bits = 0;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            var name = rest[..4];
            // The minimum is taken unsigned, before the cast, so a length beyond the end of the
            // file is cut to the bytes that remain and can't turn negative.
            var length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            var body = rest.Slice(8, length);
            if (name.SequenceEqual("fmt "u8) && length >= 16)
            {
                kind = BinaryPrimitives.ReadUInt16LittleEndian(body);
                channels = BinaryPrimitives.ReadUInt16LittleEndian(body[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(body[4..]);
                bits = BinaryPrimitives.ReadUInt16LittleEndian(body[14..]);
                // The extensible format keeps the actual encoding in bytes 24 and 25.
                if (kind == Extensible && length >= 26) kind = BinaryPrimitives.ReadUInt16LittleEndian(body[24..]);
            }
            else if (name.SequenceEqual("data"u8))
            {
                var known = kind == Pcm && bits is 8 or 16 or 24 or 32 || kind == IeeeFloat && bits == 32;
                if (known && channels > 0 && rate > 0) return new DecodedSound(Read(body, kind, bits), channels, rate);
                problem = $"a WAV file with {NameOf(kind, bits)}, which is not supported";
                return null;
            }
            // RIFF chunks are padded to an even length.
            rest = rest[Math.Min(rest.Length, 8 + length + (length & 1))..];
        }
        return null;
    }

    private static string NameOf(int kind, int bits) => kind switch
    {
        Pcm => $"{bits}-bit samples",
        IeeeFloat => $"{bits}-bit floats",
        2 or 0x11 => "ADPCM",
        6 => "A-law",
        7 => "µ-law",
        0x55 => "MP3",
        _ => $"encoding {kind}",
    };

    private static float[] Read(ReadOnlySpan<byte> data, int kind, int bits)
    {
        var size = bits / 8;
        // An incomplete sample at the end is dropped: 7 bytes of 16-bit data give 3 samples.
        var samples = new float[data.Length / size];
        for (var i = 0; i < samples.Length; i++)
        {
            var at = data[(i * size)..];
            // 8-bit samples are unsigned with silence at 128, so 0 becomes -1. 24-bit ones are
            // shifted to the top of an int to get their sign: the bytes 00 00 80 become -1.
            samples[i] = (kind, bits) switch
            {
                (IeeeFloat, _) => BinaryPrimitives.ReadSingleLittleEndian(at),
                (_, 8) => (at[0] - 128) / 128f,
                (_, 16) => BinaryPrimitives.ReadInt16LittleEndian(at) / 32768f,
                (_, 24) => ((at[0] | at[1] << 8 | at[2] << 16) << 8) / 2147483648f,
                _ => BinaryPrimitives.ReadInt32LittleEndian(at) / 2147483648f,
            };
        }
        return samples;
    }
}
