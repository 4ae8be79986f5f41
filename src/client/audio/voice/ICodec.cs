using Mirad;

namespace VoIP.Codec;

/// <summary>Turns samples into bytes and back.</summary>
public interface ICodec
{
    byte[] Encode(short[] data, BandMode bandMode);

    short[] Decode(byte[] data, BandMode bandMode);
}
