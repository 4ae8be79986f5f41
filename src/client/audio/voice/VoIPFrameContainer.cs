namespace VoIP.Core;

/// <summary>A frame of encoded speech with the number of its samples.</summary>
public readonly record struct VoIPFrameContainer(ushort Samples, byte[] encodedData)
{
    private const int DataAt = sizeof(int) + sizeof(ushort);

    public static VoIPFrameContainer LoadFrom(byte[] source) =>
        new(BitConverter.ToUInt16(source, sizeof(int)), source.AsSpan(DataAt, BitConverter.ToInt32(source)).ToArray());

    public byte[] ToByteArray() => [.. BitConverter.GetBytes(encodedData.Length), .. BitConverter.GetBytes(Samples), .. encodedData];
}
