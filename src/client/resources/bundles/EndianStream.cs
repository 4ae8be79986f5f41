using System.Buffers.Binary;
using System.Text;

namespace Mirad;

/// <summary>Reads the values of a bundle's header, which are big-endian, unlike those of all other files.</summary>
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

    /// <summary>Advances to the next multiple, unless the position is one already.</summary>
    public void AlignStream(int alignment) => Position = (Position + alignment - 1) / alignment * alignment;

    /// <summary>Reads a text and its padding. Returns an empty text and reads nothing if it would reach the end of the stream.</summary>
    public string ReadAlignedString(int length)
    {
        if (length <= 0 || length >= BaseStream.Length - Position) return "";
        var text = Encoding.UTF8.GetString(ReadBytes(length));
        AlignStream(sizeof(int));
        return text;
    }

    /// <summary>Ends at a 0, at the end of the stream, or at the maximum length.</summary>
    public string ReadStringToNull()
    {
        Span<byte> text = stackalloc byte[MaxTextLength];
        var length = 0;
        while (length < text.Length && BaseStream.ReadByte() is > 0 and var letter) text[length++] = (byte)letter;
        return Encoding.UTF8.GetString(text[..length]);
    }
}

/// <summary>The byte order of numbers.</summary>
public enum EndianType { BigEndian, LittleEndian }
