namespace Common;

/// <summary>A cursor for writing into a byte array that stays where it is. Characters are 16-bit units here.</summary>
public sealed class FastestBinaryWriter : FastBinaryWriter
{
    private readonly byte[] m_buff;

    public FastestBinaryWriter(byte[] buffer) : base(new ByteStream(buffer)) => m_buff = buffer;

    public byte[] GetBuffer() => m_buff;

    public int GetOffset() => (int)Offset;

    public long GetOffsetL() => Offset;

    /// <summary>The bytes from the cursor on.</summary>
    public Span<byte> Current => m_buff.AsSpan(GetOffset());

    /// <summary>Passes over so many bytes, and gives them to be filled.</summary>
    public Span<byte> Forward(int size)
    {
        var passed = Current[..size];
        Advance(size);
        return passed;
    }

    public override void Write(char value) => Write((ushort)value);
}
