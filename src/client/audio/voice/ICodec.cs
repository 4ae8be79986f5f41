using Mirad;

namespace VoIP.Codec;

/// <summary>Encodes and decodes samples.</summary>
public interface ICodec
{
    byte[] Encode(short[] data, BandMode bandMode);

    short[] Decode(byte[] data, BandMode bandMode);
}
