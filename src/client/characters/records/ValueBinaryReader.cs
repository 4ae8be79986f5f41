using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Mirad;

/// <summary>Reads a value whose type the server tells beside it. A value that is cut off fails with an <see cref="EndOfStreamException"/>.</summary>
public sealed class ValueBinaryReader(byte[] buffer)
{
    private const int LongestText = 2048;

    private int m_current;

    public bool ReadBool() => ReadUInt8() != 0;
    public sbyte ReadInt8() => Read<sbyte>();
    public byte ReadUInt8() => Read<byte>();
    public short ReadInt16() => Read<short>();
    public ushort ReadUInt16() => Read<ushort>();
    public int ReadInt32() => Read<int>();
    public uint ReadUInt32() => Read<uint>();
    public long ReadInt64() => Read<long>();
    public ulong ReadUInt64() => Read<ulong>();
    public float ReadFloat() => Read<float>();
    public double ReadDouble() => Read<double>();

    public string ReadString()
    {
        int count = ReadInt16();
        return count is >= 0 and <= LongestText ? Encoding.UTF8.GetString(Take(count)) : throw new EndOfStreamException();
    }

    /// <summary>Each byte travels as 16 bits. Null when there are none.</summary>
    public byte[]? ReadBinary()
    {
        var units = Take(ReadUInt16() * sizeof(ushort));
        if (units.IsEmpty) return null;
        var bytes = new byte[units.Length / sizeof(ushort)];
        for (int i = 0; i < bytes.Length; i++) bytes[i] = units[i * sizeof(ushort)];
        return bytes;
    }

    /// <summary>Null for an unknown type and for an empty list.</summary>
    /// <param name="type">1 to 15 for single values, and 100 more for lists of them.</param>
    public object? ReadValue(byte type)
    {
        const int Lists = 100;
        bool many = type > Lists;
        return (many ? type - Lists : type) switch
        {
            1 => ReadOneOrMany(ReadBool, many),
            2 => ReadOneOrMany(ReadInt8, many),
            3 => ReadOneOrMany(ReadInt16, many),
            4 or 5 => ReadOneOrMany(ReadInt32, many),
            6 => ReadOneOrMany(ReadInt64, many),
            7 => ReadOneOrMany(ReadUInt8, many),
            8 => ReadOneOrMany(ReadUInt16, many),
            9 or 10 => ReadOneOrMany(ReadUInt32, many),
            11 => ReadOneOrMany(ReadUInt64, many),
            12 => ReadOneOrMany(ReadFloat, many),
            13 => ReadOneOrMany(ReadDouble, many),
            14 => ReadOneOrMany(ReadString, many),
            15 => ReadOneOrMany(ReadBinary, many),
            _ => null,
        };
    }

    private object? ReadOneOrMany<T>(Func<T> read, bool many)
    {
        if (!many) return read();
        int count = ReadInt16();
        if (count < 1) return null;
        var list = new List<T>(count);
        while (list.Count < count) list.Add(read());
        return list;
    }

    private T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > buffer.Length - m_current) throw new EndOfStreamException();
        m_current += count;
        return buffer.AsSpan(m_current - count, count);
    }
}
