namespace Common;

/// <summary>Reads a byte array. Characters are 16-bit units here.</summary>
public sealed class FastestBinaryReader : FastBinaryReader
{
    private readonly byte[] m_buff;

    public FastestBinaryReader(byte[] buffer) : base(buffer) => m_buff = buffer;

    public byte[] GetBuffer() => m_buff;

    public int GetOffset() => (int)Offset;

    public long GetOffsetL() => Offset;

    /// <summary>The bytes after the cursor.</summary>
    public ReadOnlySpan<byte> Current => m_buff.AsSpan(GetOffset());

    /// <summary>Returns the next bytes and moves the cursor past them.</summary>
    public ReadOnlySpan<byte> Forward(int size) => TakeSpan(size);

    public override char ReadChar() => (char)ReadUInt16();
}
