using System.Buffers.Binary;
using System.Text;

namespace Mirad;

/// <summary>Reads the numbers of a bundle's head, which unlike those of all other files come with their high byte first.</summary>
public sealed class EndianStream(Stream stream, EndianType endian = EndianType.BigEndian) : BinaryReader(stream, Encoding.UTF8, leaveOpen: true)
{
    private const int MaxTextLength = 256;

    public long Position
    {
        get => BaseStream.Position;
        set => BaseStream.Position = value;
    }

    private bool IsReversed => endian == EndianType.BigEndian;

    public override short ReadInt16() => IsReversed ? BinaryPrimitives.ReverseEndianness(base.ReadInt16()) : base.ReadInt16();

    public override int ReadInt32() => IsReversed ? BinaryPrimitives.ReverseEndianness(base.ReadInt32()) : base.ReadInt32();

    public override long ReadInt64() => IsReversed ? BinaryPrimitives.ReverseEndianness(base.ReadInt64()) : base.ReadInt64();

    public override ushort ReadUInt16() => (ushort)ReadInt16();

    public override uint ReadUInt32() => (uint)ReadInt32();

    public override ulong ReadUInt64() => (ulong)ReadInt64();

    public override float ReadSingle() => BitConverter.Int32BitsToSingle(ReadInt32());

    public override double ReadDouble() => BitConverter.Int64BitsToDouble(ReadInt64());

    public string ReadASCII(int length) => Encoding.ASCII.GetString(ReadBytes(length));

    /// <summary>Skips to the next multiple, unless it stands on one.</summary>
    public void AlignStream(int alignment) => Position = (Position + alignment - 1) / alignment * alignment;

    /// <summary>A text and its padding. Empty, with nothing read, when it would reach the stream's end.</summary>
    public string ReadAlignedString(int length)
    {
        if (length <= 0 || length >= BaseStream.Length - Position) return "";
        var text = Encoding.UTF8.GetString(ReadBytes(length));
        AlignStream(sizeof(int));
        return text;
    }

    /// <summary>Ends at a 0, with the stream, or when it has become longer than any text of a head.</summary>
    public string ReadStringToNull()
    {
        Span<byte> text = stackalloc byte[MaxTextLength];
        var length = 0;
        while (length < text.Length && BaseStream.ReadByte() is > 0 and var letter) text[length++] = (byte)letter;
        return Encoding.UTF8.GetString(text[..length]);
    }
}
