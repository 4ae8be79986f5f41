using System.Numerics;
using Mirad;

namespace VoIP.Codec;

/// <summary>G.711 µ-law: one byte per sample, with finer steps for quiet ones.</summary>
public sealed class MuLawCodec : ICodec
{
    private const int Bias = 132, Loudest = 32635;
    private const int Sign = 0x80, Mantissa = 0x0F;

    public byte[] Encode(short[] data, BandMode bandMode) => Array.ConvertAll(data, Encode);

    public short[] Decode(byte[] data, BandMode bandMode) => Array.ConvertAll(data, Decode);

    private static byte Encode(short sample)
    {
        var magnitude = Math.Min(Math.Abs((int)sample), Loudest) + Bias;
        // Adding the bias guarantees that bit 7 or a higher one is set.
        var exponent = BitOperations.Log2((uint)magnitude) - 7;
        return (byte)~((sample < 0 ? Sign : 0) | exponent << 4 | magnitude >> (exponent + 3) & Mantissa);
    }

    private static short Decode(byte code)
    {
        var bits = ~code;
        var magnitude = (((bits & Mantissa) << 3) + Bias << (bits >> 4 & 7)) - Bias;
        return (short)((bits & Sign) != 0 ? -magnitude : magnitude);
    }
}
