/*
 * Reads and writes single values, texts, byte arrays and lists through a BinaryReader or
 * BinaryWriter. Nothing in the data identifies a field, so a reader has to make the matching calls
 * in the order of the writes, and pass the same size for fields of fixed size, which have no
 * length in front. Reads of byte blocks go through Take, which hides the difference between fast
 * and ordinary readers. Lists of numbers are copied as one block, while other lists call a
 * delegate per element.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>
/// The binary encoding of messages and several data files: little-endian, packed, without tags. Lengths are signed 16-bit numbers.
/// Null and empty lists are written with length 0 and read as null; strings are never null.
/// </summary>
public abstract partial class WireEncoding
{
    /// <summary>
    /// The methods for single values only forward, but their uniform signatures let them be passed
    /// as delegates, as Read_Boolean is to ReadList.
    /// </summary>
    public static bool Read_Boolean(BinaryReader reader) => reader.ReadBoolean();
    public static sbyte Read_SByte(BinaryReader reader) => reader.ReadSByte();
    public static byte Read_Byte(BinaryReader reader) => reader.ReadByte();
    public static short Read_Int16(BinaryReader reader) => reader.ReadInt16();
    public static ushort Read_UInt16(BinaryReader reader) => reader.ReadUInt16();
    public static int Read_Int32(BinaryReader reader) => reader.ReadInt32();
    public static uint Read_UInt32(BinaryReader reader) => reader.ReadUInt32();
    public static long Read_Int64(BinaryReader reader) => reader.ReadInt64();
    public static ulong Read_UInt64(BinaryReader reader) => reader.ReadUInt64();
    public static float Read_Single(BinaryReader reader) => reader.ReadSingle();
    public static double Read_Double(BinaryReader reader) => reader.ReadDouble();

    public static void Write_Boolean(BinaryWriter writer, bool value) => writer.Write(value);
    public static void Write_SByte(BinaryWriter writer, sbyte value) => writer.Write(value);
    public static void Write_Byte(BinaryWriter writer, byte value) => writer.Write(value);
    public static void Write_Int16(BinaryWriter writer, short value) => writer.Write(value);
    public static void Write_UInt16(BinaryWriter writer, ushort value) => writer.Write(value);
    public static void Write_Int32(BinaryWriter writer, int value) => writer.Write(value);
    public static void Write_UInt32(BinaryWriter writer, uint value) => writer.Write(value);
    public static void Write_Int64(BinaryWriter writer, long value) => writer.Write(value);
    public static void Write_UInt64(BinaryWriter writer, ulong value) => writer.Write(value);
    public static void Write_Single(BinaryWriter writer, float value) => writer.Write(value);
    public static void Write_Double(BinaryWriter writer, double value) => writer.Write(value);

    public static string Read_String(BinaryReader reader)
    {
        // The length counts UTF-8 bytes, not characters. A negative one is read as an empty
        // string.
        int count = reader.ReadInt16();
        if (count < 1) return "";
        return Encoding.UTF8.GetString(Take(reader, count));
    }

    public static void Write_String(BinaryWriter writer, string text)
    {
        // One UTF-16 unit needs at most 3 bytes in UTF-8, and a surrogate pair needs 4 for its two
        // units. This bound therefore suffices without measuring the text first.
        var maxBytes = text.Length * 3;
        // The limit of 4096 also keeps the length within a short. Holds is asked because the bound
        // may not fit a fixed buffer although the text does: 10 ASCII letters reserve 32 bytes but
        // use 12. Such a text takes the slower path below, which measures it exactly.
        if (writer is FastBinaryWriter fast && maxBytes <= 4096 && fast.Holds(2 + maxBytes))
        {
            // Encoded in place, because the length in front of the text is only known afterwards.
            ref var at = ref fast.Room(2 + maxBytes);
            var written = Encoding.UTF8.GetBytes(text, MemoryMarshal.CreateSpan(ref Unsafe.Add(ref at, 2), maxBytes));
            Unsafe.WriteUnaligned(ref at, (short)written);
            // Moves past the used bytes only, so the rest of the reserved space doesn't become
            // output. "aé" reserves 2 + 6 bytes, encodes to 3 and advances by 5.
            fast.Advance(2 + written);
            return;
        }
        // Measured before encoding, so a text that is too long throws before any of it is written.
        WriteCount(writer, Encoding.UTF8.GetByteCount(text), "bytes of text");
        writer.Write(Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Reads a string from a zero-padded field of this size.</summary>
    public static string Read_StringFixSize(BinaryReader reader, ushort size)
    {
        return size == 0 ? "" : Encoding.UTF8.GetString(Take(reader, size)).Trim('\0');
    }

    /// <summary>Writes a field of exactly this size: the string is truncated or zero-padded. 65535 means the string's own length.</summary>
    public static void Write_StringFixSize(BinaryWriter writer, string text, ushort size)
    {
        // The size is in UTF-8 bytes, not characters: "é" fills a field of 2.
        if (size > 0) Write_BytesFixSize(writer, Encoding.UTF8.GetBytes(text), size);
    }

    /// <summary>Reads a byte array with its length. With <paramref name="zeroEnded"/> a zero follows it, and the result is never null.</summary>
    public static byte[]? Read_RawString(BinaryReader reader, bool zeroEnded)
    {
        int count = reader.ReadInt16();
        if (!zeroEnded && count < 1) return null;
        var bytes = Take(reader, count);
        // The zero is appended here and not taken from the stream: a length of 3 consumes 3 bytes
        // and returns 4. With a length of 0 the result is a single zero.
        return zeroEnded ? [.. bytes, 0] : bytes.ToArray();
    }

    public static byte[] Read_Bytes(BinaryReader reader)
    {
        // A length of 0 gives an empty array, not null. A negative length isn't treated as empty,
        // as it is in Read_String, but makes Take throw.
        int count = reader.ReadInt16();
        return count == 0 ? [] : Take(reader, count).ToArray();
    }

    public static void Write_Bytes(BinaryWriter writer, byte[] bytes)
    {
        WriteCount(writer, bytes.Length, "bytes");
        writer.Write(bytes);
    }

    public static byte[]? Read_BytesFixSize(BinaryReader reader, ushort size)
    {
        // Copied, because the span of a fast reader is only valid until the next read.
        return size == 0 ? null : Take(reader, size).ToArray();
    }

    /// <summary>Writes a field of exactly this size: the array is truncated or zero-padded. 65535 means the array's own length.</summary>
    public static void Write_BytesFixSize(BinaryWriter writer, byte[] bytes, ushort size)
    {
        if (size == 0) return;
        var length = size == ushort.MaxValue ? bytes.Length : size;
        // With size 4, an array of 2 bytes is kept whole and gets 2 zeros, and one of 6 bytes
        // loses its last 2. With 65535 both numbers are the array's length, so nothing is cut or
        // padded.
        var kept = Math.Min(length, bytes.Length);
        writer.Write(bytes, 0, kept);
        for (var i = kept; i < length; i++) writer.Write((byte)0);
    }

    /// <summary>
    /// Read one by one, so that any nonzero byte becomes a regular true. A block copy would put the
    /// raw byte into the bool.
    /// </summary>
    public static List<bool>? ReadList_Boolean(BinaryReader reader) => ReadList(reader, 1, Read_Boolean);
    public static List<sbyte>? ReadList_SByte(BinaryReader reader) => ReadNumbers<sbyte>(reader);
    public static List<byte>? ReadList_Byte(BinaryReader reader) => ReadNumbers<byte>(reader);
    public static List<short>? ReadList_Int16(BinaryReader reader) => ReadNumbers<short>(reader);
    public static List<ushort>? ReadList_UInt16(BinaryReader reader) => ReadNumbers<ushort>(reader);
    public static List<int>? ReadList_Int32(BinaryReader reader) => ReadNumbers<int>(reader);
    public static List<uint>? ReadList_UInt32(BinaryReader reader) => ReadNumbers<uint>(reader);
    public static List<long>? ReadList_Int64(BinaryReader reader) => ReadNumbers<long>(reader);
    public static List<ulong>? ReadList_UInt64(BinaryReader reader) => ReadNumbers<ulong>(reader);
    public static List<float>? ReadList_Single(BinaryReader reader) => ReadNumbers<float>(reader);
    public static List<double>? ReadList_Double(BinaryReader reader) => ReadNumbers<double>(reader);
    /// <summary>
    /// The smallest element is 2 bytes, since even an empty string or array has its length.
    /// </summary>
    public static List<string>? ReadList_String(BinaryReader reader) => ReadList(reader, 2, Read_String);
    public static List<byte[]>? ReadList_Bytes(BinaryReader reader) => ReadList(reader, 2, Read_Bytes);

    public static void WriteList_Boolean(BinaryWriter writer, List<bool>? list) => WriteNumbers(writer, list);
    public static void WriteList_SByte(BinaryWriter writer, List<sbyte>? list) => WriteNumbers(writer, list);
    public static void WriteList_Byte(BinaryWriter writer, List<byte>? list) => WriteNumbers(writer, list);
    public static void WriteList_Int16(BinaryWriter writer, List<short>? list) => WriteNumbers(writer, list);
    public static void WriteList_UInt16(BinaryWriter writer, List<ushort>? list) => WriteNumbers(writer, list);
    public static void WriteList_Int32(BinaryWriter writer, List<int>? list) => WriteNumbers(writer, list);
    public static void WriteList_UInt32(BinaryWriter writer, List<uint>? list) => WriteNumbers(writer, list);
    public static void WriteList_Int64(BinaryWriter writer, List<long>? list) => WriteNumbers(writer, list);
    public static void WriteList_UInt64(BinaryWriter writer, List<ulong>? list) => WriteNumbers(writer, list);
    public static void WriteList_Single(BinaryWriter writer, List<float>? list) => WriteNumbers(writer, list);
    public static void WriteList_Double(BinaryWriter writer, List<double>? list) => WriteNumbers(writer, list);
    public static void WriteList_String(BinaryWriter writer, List<string>? list) => WriteList(writer, list, Write_String);
    public static void WriteList_Bytes(BinaryWriter writer, List<byte[]>? list) => WriteList(writer, list, Write_Bytes);

    /// <summary>Reads a list with its length. <paramref name="smallest"/> is the minimum size of an element, so that a corrupt length doesn't
    /// allocate a huge list.</summary>
    public static List<T>? ReadList<T>(BinaryReader reader, int smallest, Func<BinaryReader, T> read)
    {
        int count = reader.ReadInt16();
        if (count < 1) return null;
        // Checked before the list is allocated: 1000 strings need at least 2000 bytes, whatever
        // their contents.
        CheckCount(reader, count * smallest);
        var list = new List<T>(count);
        for (var i = 0; i < count; i++) list.Add(read(reader));
        return list;
    }

    public static void WriteList<T>(BinaryWriter writer, List<T>? list, Action<BinaryWriter, T> write)
    {
        WriteCount(writer, list?.Count ?? 0, "elements");
        if (list == null) return;
        foreach (var value in list) write(writer, value);
    }

    /// <summary>
    /// Copies the elements as they lie in memory, so it relies on the machine using the
    /// little-endian order of the encoding.
    /// </summary>
    private static List<T>? ReadNumbers<T>(BinaryReader reader) where T : unmanaged
    {
        int count = reader.ReadInt16();
        if (count < 1) return null;
        // Taken before the list is created, so missing data throws here and no CheckCount is
        // needed. The largest block is 32767 * 8 = 262136 bytes.
        var bytes = Take(reader, count * Unsafe.SizeOf<T>());
        var list = new List<T>(count);
        // AsSpan covers only the list's Count, which is still 0 after the constructor. Without
        // this the copy would have no room and throw.
        CollectionsMarshal.SetCount(list, count);
        bytes.CopyTo(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
        return list;
    }

    private static void WriteNumbers<T>(BinaryWriter writer, List<T>? list) where T : unmanaged
    {
        WriteCount(writer, list?.Count ?? 0, "elements");
        // The span of a null list is empty, so only the length 0 is written.
        writer.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(list)));
    }

    private static void WriteCount(BinaryWriter writer, int count, string what)
    {
        // Without this check the cast would turn 32768 into -32768, which list readers take for
        // null. It throws before the length is written.
        if (count > short.MaxValue)
            throw new InvalidDataException($"{count} {what} do not fit: a field holds {short.MaxValue}.");
        writer.Write((short)count);
    }

    /// <summary>
    /// The number of bytes is a lower bound, so passing doesn't prove that the list is complete;
    /// the element reads still detect the end. A stream that can't seek passes here.
    /// </summary>
    private static void CheckCount(BinaryReader reader, int bytes)
    {
        var left = reader is FastBinaryReader fast ? fast.Remaining
            : reader.BaseStream.CanSeek ? reader.BaseStream.Length - reader.BaseStream.Position : long.MaxValue;
        if (bytes > left) throw new EndOfStreamException($"A list needs {bytes} bytes, but only {left} are left.");
    }

    /// <summary>
    /// Returns exactly this many bytes or throws. The result may point into the reader's buffer, so
    /// callers decode or copy it before reading on.
    /// </summary>
    private static ReadOnlySpan<byte> Take(BinaryReader reader, int count)
    {
        if (reader is FastBinaryReader fast) return fast.TakeSpan(count);
        var bytes = reader.ReadBytes(count);
        // ReadBytes returns fewer bytes at the end of the stream instead of throwing, so the
        // length is compared to fail with the same exception type as a fast reader.
        return bytes.Length == count ? bytes : throw new EndOfStreamException($"Can't read {count} bytes: only {bytes.Length} are left.");
    }
}
