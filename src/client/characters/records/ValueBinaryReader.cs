/*
 * Decodes typed values one after another from a byte array. ReadValue picks a reader by the type
 * number, and the readers all end in Take, which checks the length and moves the shared position
 * m_current. Values must therefore be read in the order in which they were written, by one caller
 * at a time. An unknown type consumes nothing, so the position then still stands before its data.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Mirad;

/// <summary>Reads a value whose type the server sends along with it. Incomplete data throws an <see cref="EndOfStreamException"/>.</summary>
public sealed class ValueBinaryReader(byte[] buffer)
{
    private const int LongestText = 2048;

    /// <summary>
    /// Index of the next unread byte; it stays between 0 and the buffer's length, and only Take
    /// moves it.
    /// </summary>
    private int m_current;

    public bool ReadBool() => ReadUInt8() != 0;
    public sbyte ReadInt8() => Read<sbyte>();
    public byte ReadUInt8() => Read<byte>();
    public char ReadChar() => Read<char>();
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
        // The length counts bytes of UTF-8, not characters. A negative one or one above 2048
        // throws as if data were missing, even when enough bytes follow.
        int count = ReadInt16();
        return count is >= 0 and <= LongestText ? Encoding.UTF8.GetString(Take(count)) : throw new EndOfStreamException();
    }

    /// <summary>Each byte is sent as 16 bits. Null when there are none.</summary>
    public byte[]? ReadBinary()
    {
        // The count is unsigned, so at most 65535 * 2 = 131070 bytes are taken.
        var units = Take(ReadUInt16() * sizeof(ushort));
        if (units.IsEmpty) return null;
        var bytes = new byte[units.Length / sizeof(ushort)];
        // Keeps the first byte of each pair and drops the second: 41 00 42 00 becomes 41 42.
        for (var i = 0; i < bytes.Length; i++) bytes[i] = units[i * sizeof(ushort)];
        return bytes;
    }

    // Each is null when it is empty.
    public List<bool>? ReadBoolList() => ReadList(ReadBool);
    public List<sbyte>? ReadInt8List() => ReadList(ReadInt8);
    public List<short>? ReadInt16List() => ReadList(ReadInt16);
    public List<int>? ReadInt32List() => ReadList(ReadInt32);
    public List<long>? ReadInt64List() => ReadList(ReadInt64);
    public List<byte>? ReadUInt8List() => ReadList(ReadUInt8);
    public List<ushort>? ReadUInt16List() => ReadList(ReadUInt16);
    public List<uint>? ReadUInt32List() => ReadList(ReadUInt32);
    public List<ulong>? ReadUInt64List() => ReadList(ReadUInt64);
    public List<float>? ReadFloatList() => ReadList(ReadFloat);
    public List<double>? ReadDoubleList() => ReadList(ReadDouble);
    public List<string>? ReadStringList() => ReadList(ReadString);
    /// <summary>
    /// The list itself isn't null when it has entries, but an entry without bytes is.
    /// </summary>
    public List<byte[]?>? ReadBinaryList() => ReadList(ReadBinary);

    /// <summary>Null for an unknown type and for an empty list.</summary>
    /// <param name="type">1 to 15 for single values; add 100 for lists of them.</param>
    public object? ReadValue(byte type) => type switch
    {
        1 => ReadBool(),
        101 => ReadBoolList(),
        2 => ReadInt8(),
        102 => ReadInt8List(),
        3 => ReadInt16(),
        103 => ReadInt16List(),
        4 or 5 => ReadInt32(),
        104 or 105 => ReadInt32List(),
        6 => ReadInt64(),
        106 => ReadInt64List(),
        7 => ReadUInt8(),
        107 => ReadUInt8List(),
        8 => ReadUInt16(),
        108 => ReadUInt16List(),
        9 or 10 => ReadUInt32(),
        109 or 110 => ReadUInt32List(),
        11 => ReadUInt64(),
        111 => ReadUInt64List(),
        12 => ReadFloat(),
        112 => ReadFloatList(),
        13 => ReadDouble(),
        113 => ReadDoubleList(),
        14 => ReadString(),
        114 => ReadStringList(),
        15 => ReadBinary(),
        115 => ReadBinaryList(),
        _ => null,
    };

    private List<T>? ReadList<T>(Func<T> read)
    {
        int count = ReadInt16();
        if (count < 1) return null;
        // Each element takes at least one byte, so the remaining bytes limit the capacity. A count
        // of 30000 with 10 bytes left reserves 10 places, and the loop then throws when the data
        // runs out.
        var list = new List<T>(Math.Min(count, buffer.Length - m_current));
        while (list.Count < count) list.Add(read());
        return list;
    }

    /// <summary>
    /// Uses the byte order of the machine, and T's size in memory is the number of bytes consumed,
    /// such as 2 for a char.
    /// </summary>
    private T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    /// <summary>
    /// Returns a view into the buffer, not a copy. The count must not be negative, which the
    /// callers ensure.
    /// </summary>
    private ReadOnlySpan<byte> Take(int count)
    {
        // Comparing with the remaining length avoids an overflow in m_current + count, and a
        // failed call leaves the position unchanged.
        if (count > buffer.Length - m_current) throw new EndOfStreamException();
        m_current += count;
        return buffer.AsSpan(m_current - count, count);
    }
}
