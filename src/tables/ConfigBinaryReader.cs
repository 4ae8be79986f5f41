/*
 * Decodes the little-endian bytes of a table held in memory, keeping one position that reads move
 * forward. ConfigBase reads the header and keys in sequence, then sets Current to a field's offset
 * to decode a single string or list on demand. The reads get their bytes from Take, which checks
 * the end and advances the position. Texts and lists start with a 16-bit count, and the private
 * helpers share that logic between lists and lists of lists. ConfigBase.EndOffset computes the
 * same sizes without decoding, so both must agree on the format.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Mirad;

/// <summary>
/// Reads table files. Strings use one 16-bit unit per byte. Empty lists are read as null, empty inner lists as empty ones.
/// Reading past the end throws.
/// </summary>
public sealed class ConfigBinaryReader(byte[] buffer)
{
    /// <summary>
    /// ReadString accepts exactly this count and throws from 16385 on; ReadUTFString already gives
    /// up at 16384.
    /// </summary>
    private const int MaxUnits = 16384;

    /// <summary>The position, relative to the first byte.</summary>
    public int Current { get; set; }

    public int Length => buffer.Length;

    public int GetOffset() => Current;

    public long GetOffsetL() => Current;

    /// <summary>
    /// The new position isn't checked here; outside the buffer, the next Take throws. With
    /// SeekOrigin.End, -4 in a table of 100 bytes gives 96.
    /// </summary>
    public void Seek(long offset, SeekOrigin origin) => Current = origin switch
    {
        SeekOrigin.Begin => (int)offset,
        SeekOrigin.Current => (int)(Current + offset),
        SeekOrigin.End => (int)(Length + offset),
        _ => Current,
    };

    /// <summary>Skips this many bytes and returns the position of the first.</summary>
    public int Forward(int size)
    {
        // Throws for a negative size or one past the end, before Current moves.
        Take(size);
        return Current - size;
    }

    /// <summary>
    /// Copies the full count or throws; it never returns fewer bytes.
    /// </summary>
    public int Read(byte[] target, int index, int count)
    {
        Take(count).CopyTo(target.AsSpan(index));
        return count;
    }

    /// <summary>
    /// The result is a view of the buffer, not a copy.
    /// </summary>
    public ReadOnlySpan<byte> Take(int count)
    {
        // Comparing with the remaining length avoids an overflow of Current + count. At the very
        // end, taking 0 bytes still succeeds.
        if (count < 0 || Current < 0 || count > buffer.Length - Current)
            throw new EndOfStreamException($"Can't read {count} bytes at {Current}: the table ends at {buffer.Length}.");
        var bytes = buffer.AsSpan(Current, count);
        Current += count;
        return bytes;
    }

    /// <summary>
    /// Takes one byte, whereas a Flag column occupies two in a row.
    /// </summary>
    public bool ReadBoolean() => Take(1)[0] != 0;
    public byte ReadByte() => Take(1)[0];
    public sbyte ReadSByte() => (sbyte)Take(1)[0];
    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));
    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));
    public char ReadChar() => (char)ReadUInt16();
    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));
    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));
    public float ReadSingle() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));
    public long ReadInt64() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));
    public ulong ReadUInt64() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));
    public double ReadDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));
    /// <summary>
    /// Copies raw bytes, unlike the overload without a length, which reads a count and keeps one
    /// byte of each unit.
    /// </summary>
    public byte[] ReadBytes(int length) => Take(length).ToArray();

    /// <summary>A byte string with its length; null if empty.</summary>
    public byte[]? ReadBytes()
    {
        var units = Take(ReadUInt16() * 2);
        if (units.Length == 0) return null;
        var bytes = new byte[units.Length / 2];
        Narrow(units, bytes);
        return bytes;
    }

    /// <summary>ASCII; other characters become ?.</summary>
    public string ReadString()
    {
        int count = ReadUInt16();
        if (count > MaxUnits)
            throw new InvalidDataException($"A text of {count} characters is too long: {MaxUnits} fit.");
        var units = Take(count * 2);
        return string.Create(count, units, static (text, units) =>
        {
            // Only the low byte of a unit counts: 41 00 gives A, C3 00 gives a question mark.
            for (var i = 0; i < text.Length; i++) text[i] = units[i * 2] < 128 ? (char)units[i * 2] : '?';
        });
    }

    /// <summary>UTF-8. Strings of the maximum length or more are read as empty.</summary>
    public string ReadUTFString()
    {
        // The units are taken before their count is judged, so a text that is read as empty is
        // still skipped completely.
        var units = Take(ReadUInt16() * 2);
        var count = units.Length / 2;
        if (count is 0 or >= MaxUnits) return "";
        var bytes = count <= 1024 ? stackalloc byte[count] : new byte[count];
        // UTF-8 needs adjacent bytes: C3 00 A9 00 becomes C3 A9, which decodes to é.
        Narrow(units, bytes);
        return Encoding.UTF8.GetString(bytes);
    }

    /// <summary>
    /// Keeps the low byte of each unit and ignores the high one. The units must be at least twice
    /// as long as the target.
    /// </summary>
    private static void Narrow(ReadOnlySpan<byte> units, Span<byte> bytes)
    {
        for (var i = 0; i < bytes.Length; i++) bytes[i] = units[i * 2];
    }

    public List<sbyte>? ReadByteList() => Numbers<sbyte>();
    public List<short>? ReadShortList() => Numbers<short>();
    public List<int>? ReadIntList() => Numbers<int>();
    public List<uint>? ReadUIntList() => Numbers<uint>();
    public List<float>? ReadFloatList() => Numbers<float>();
    public List<ulong>? ReadUInt64List() => Numbers<ulong>();
    public List<string>? ReadStringList() => List(static reader => reader.ReadString());
    public List<string>? ReadUTFStringList() => List(static reader => reader.ReadUTFString());

    public List<List<sbyte>>? ReadByteListList() => List(static reader => reader.Inner<sbyte>());
    public List<List<short>>? ReadShortListList() => List(static reader => reader.Inner<short>());
    public List<List<int>>? ReadIntListList() => List(static reader => reader.Inner<int>());
    public List<List<uint>>? ReadUIntListList() => List(static reader => reader.Inner<uint>());
    public List<List<float>>? ReadFloatListList() => List(static reader => reader.Inner<float>());
    public List<List<ulong>>? ReadUInt64ListList() => List(static reader => reader.Inner<ulong>());
    public List<List<string>>? ReadStringListList() => List(static reader => reader.InnerTexts(static reader => reader.ReadString()));
    public List<List<string>>? ReadUTFStringListList() => List(static reader => reader.InnerTexts(static reader => reader.ReadUTFString()));

    private List<T>? Numbers<T>() where T : unmanaged
    {
        // A negative count also means an absent list, and nothing after it is consumed; EndOffset
        // does the same.
        int count = ReadInt16();
        return count < 1 ? null : Copy<T>(count);
    }

    private List<T> Inner<T>() where T : unmanaged => Copy<T>(InnerCount());

    private List<T> Copy<T>(int count) where T : unmanaged
    {
        // Taken before the list is created, so a count that is too large throws without
        // allocating.
        var bytes = Take(count * Unsafe.SizeOf<T>());
        var list = new List<T>(count);
        // Gives the list its length without adding elements one by one; the copy below then
        // overwrites all of them.
        CollectionsMarshal.SetCount(list, count);
        bytes.CopyTo(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
        return list;
    }

    private List<T>? List<T>(Func<ConfigBinaryReader, T> read)
    {
        int count = ReadInt16();
        return count < 1 ? null : Elements(count, read);
    }

    private List<string> InnerTexts(Func<ConfigBinaryReader, string> read) => Elements(InnerCount(), read);

    private List<T> Elements<T>(int count, Func<ConfigBinaryReader, T> read)
    {
        // Each element starts with its own 16-bit count, so it needs at least 2 bytes: 100
        // elements with 150 bytes left throw before the list is allocated.
        if (count * 2 > buffer.Length - Current)
            throw new EndOfStreamException($"{count} elements are expected at {Current}, but the table ends at {buffer.Length}.");
        var list = new List<T>(count);
        for (var i = 0; i < count; i++) list.Add(read(this));
        return list;
    }

    /// <summary>
    /// Unlike the outer count, 0 yields an empty list and a negative count throws.
    /// </summary>
    private int InnerCount()
    {
        int count = ReadInt16();
        return count >= 0 ? count : throw new InvalidDataException($"An inner list at {Current - 2} has the count {count}.");
    }
}
