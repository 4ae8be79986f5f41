namespace Common;

/// <summary>Writes into a byte array of fixed size. Characters are 16-bit units here.</summary>
public sealed class FastestBinaryWriter : FastBinaryWriter
{
    private readonly byte[] m_buff;

    public FastestBinaryWriter(byte[] buffer) : base(new ByteStream(buffer)) => m_buff = buffer;

    public byte[] GetBuffer() => m_buff;

    public int GetOffset() => (int)Offset;

    public long GetOffsetL() => Offset;

    /// <summary>The bytes after the cursor.</summary>
    public Span<byte> Current => m_buff.AsSpan(GetOffset());

    /// <summary>Returns the next bytes to be written and moves the cursor past them.</summary>
    public Span<byte> Forward(int size)
    {
        var passed = Current[..size];
        Advance(size);
        return passed;
    }

    public override void Write(char value) => Write((ushort)value);
}
