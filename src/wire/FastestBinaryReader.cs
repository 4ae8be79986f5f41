namespace Common;

/// <summary>A cursor for reading a byte array that stays where it is. Characters are 16-bit units here.</summary>
public sealed class FastestBinaryReader : FastBinaryReader
{
    private readonly byte[] m_buff;

    public FastestBinaryReader(byte[] buffer) : base(buffer) => m_buff = buffer;

    public byte[] GetBuffer() => m_buff;

    public int GetOffset() => (int)Offset;

    public long GetOffsetL() => Offset;

    /// <summary>The bytes from the cursor on.</summary>
    public ReadOnlySpan<byte> Current => m_buff.AsSpan(GetOffset());

    /// <summary>Passes over so many bytes, and gives them.</summary>
    public ReadOnlySpan<byte> Forward(int size) => TakeSpan(size);

    public override char ReadChar() => (char)ReadUInt16();
}
