/*
 * Reinterprets the array's memory and copies it, so bandMode changes nothing; decoding drops an
 * odd last byte.
 */
using System.Runtime.InteropServices;
using Mirad;

namespace VoIP.Codec;

/// <summary>Two bytes per sample, little-endian.</summary>
public sealed class RawCodec : ICodec
{
    public byte[] Encode(short[] data, BandMode bandMode) => MemoryMarshal.AsBytes(data.AsSpan()).ToArray();

    public short[] Decode(byte[] data, BandMode bandMode) => MemoryMarshal.Cast<byte, short>(data).ToArray();
}
