using System.Buffers.Binary;
using System.Text;

namespace Mirad;

/// <summary>Reads the numbers of a bundle's head, which unlike those of all other files come with their high byte first.</summary>
public sealed class EndianStream(Stream stream) : BinaryReader(stream, Encoding.UTF8, leaveOpen: true)
{
    private const int LongestText = 256;

    public override ushort ReadUInt16() => BinaryPrimitives.ReverseEndianness(base.ReadUInt16());

    public override int ReadInt32() => BinaryPrimitives.ReverseEndianness(base.ReadInt32());

    /// <summary>Ends at a 0, with the stream, or when it has become longer than any text of a head.</summary>
    public string ReadStringToNull()
    {
        Span<byte> text = stackalloc byte[LongestText];
        var length = 0;
        while (length < text.Length && BaseStream.ReadByte() is > 0 and var letter)
            text[length++] = (byte)letter;
        return Encoding.UTF8.GetString(text[..length]);
    }
}
