/*
 * Pins the byte layout that BinarySerializer writes and reads, and the limits at which the fast
 * readers and writers must fail. The tables Written and Read pair hex text with values and feed
 * one theory each; the remaining tests cover truncated data, oversized values and fixed buffers.
 * Readers supplies fresh readers over the same bytes, and Hex, which the table tests use too,
 * turns the hex text into those bytes.
 */
using Common;
using Network.Messages;
using Xunit;

namespace Mirad.Tests;

/// <summary>Every case runs through the platform's reader and writer and through the fast ones, over an array and over a stream.</summary>
public class WireEncodingTests
{
    /// <summary>
    /// Holds a case name, the write call and the expected bytes. Counts take 16 bits, low byte
    /// first, and texts count UTF-8 bytes, not characters: "é龙" is 2 + 3 bytes, hence 05 00. Null
    /// and empty lists both become 00 00. A fixed size pads with zeros or cuts by bytes, even
    /// inside a character: "abé" at 3 keeps only C3 of the é. The size 65535 writes the text at its
    /// own length, without padding.
    /// </summary>
    public static TheoryData<string, Action<BinaryWriter>, string> Written => new()
    {
        { "no text", w => BinarySerializer.Write_String(w, ""), "00 00" },
        { "text", w => BinarySerializer.Write_String(w, "abc"), "03 00 61 62 63" },
        { "text counted in bytes", w => BinarySerializer.Write_String(w, "é龙"), "05 00 C3 A9 E9 BE 99" },
        { "no list", w => BinarySerializer.WriteList_Int32(w, null), "00 00" },
        { "empty list", w => BinarySerializer.WriteList_String(w, []), "00 00" },
        { "list", w => BinarySerializer.WriteList_Int32(w, [1, 2, 3]), "03 00 01 00 00 00 02 00 00 00 03 00 00 00" },
        { "list of texts", w => BinarySerializer.WriteList_String(w, ["a", ""]), "02 00 01 00 61 00 00" },
        { "padded text", w => BinarySerializer.Write_StringFixSize(w, "abc", 4), "61 62 63 00" },
        { "truncated text", w => BinarySerializer.Write_StringFixSize(w, "abé", 3), "61 62 C3" },
        { "text of size 0", w => BinarySerializer.Write_StringFixSize(w, "abc", 0), "" },
        { "text of its own size", w => BinarySerializer.Write_StringFixSize(w, "abc", 65535), "61 62 63" },
        { "padded bytes", w => BinarySerializer.Write_BytesFixSize(w, [1, 2], 3), "01 02 00" },
        { "true", w => BinarySerializer.Write_Boolean(w, true), "01" },
        { "rotation", w => BinarySerializer.Write_Quaternion(w, new(1, 2, 3, 4)), "00 00 80 3F 00 00 00 40 00 00 40 40 00 00 80 40" },
        { "long", w => BinarySerializer.Write_Int64(w, 0x0102030405060708), "08 07 06 05 04 03 02 01" },
    };

    [Theory, MemberData(nameof(Written))]
    public void Values_are_written_as_these_bytes(string what, Action<BinaryWriter> write, string bytes)
    {
        var memory = new ByteStream();
        write(new FastBinaryWriter(memory));
        Assert.Equal(Hex(bytes), memory.ToArray());

        var stream = new MemoryStream();
        write(new BinaryWriter(stream));
        // Continues behind the platform writer's output in the same stream, so the expected bytes
        // appear twice in a row.
        write(new FastBinaryWriter(stream));
        Assert.True(stream.ToArray().SequenceEqual([.. Hex(bytes), .. Hex(bytes)]), what);
    }

    [Theory, InlineData(1), InlineData(4), InlineData(5000)]
    public void Reading_past_the_written_bytes_fails(int count)
    {
        var stream = new ByteStream();
        new FastBinaryWriter(stream).Write(7);
        // The position is still behind the four bytes just written, so even a count of 1 has
        // nothing left to read.
        Assert.Throws<EndOfStreamException>(() => new FastBinaryReader(stream).TakeSpan(count).Length);
        // After rewinding, the value must still be readable: the failed attempt has not damaged
        // the stream.
        stream.Position = 0;
        Assert.Equal(7, new FastBinaryReader(stream).ReadInt32());
    }

    /// <summary>
    /// Holds the bytes, the read call, the expected value and the number of bytes consumed. A count
    /// of FF FF is negative as a signed number and gives "" or a null list without touching what
    /// follows. Texts of fixed size lose zeros at both ends but keep inner ones, and consume their
    /// full size. Any nonzero byte is true, as 02 shows. Read_RawString with true appends a zero
    /// byte, even to an empty text.
    /// </summary>
    public static TheoryData<string, Func<BinaryReader, object?>, object?, int> Read => new()
    {
        { "FF FF 61", r => BinarySerializer.Read_String(r), "", 2 },
        { "03 00 61 62 63", r => BinarySerializer.Read_String(r), "abc", 5 },
        { "01 00 FF", r => BinarySerializer.Read_String(r), "\uFFFD", 3 },
        { "00 00", r => BinarySerializer.ReadList_UInt32(r), null, 2 },
        { "FF FF", r => BinarySerializer.ReadList_String(r), null, 2 },
        { "02 00 02 00", r => BinarySerializer.ReadList_Boolean(r), new List<bool> { true, false }, 4 },
        { "00 61 62 00 63", r => BinarySerializer.Read_StringFixSize(r, 4), "ab", 4 },
        { "61 00 62 00", r => BinarySerializer.Read_StringFixSize(r, 4), "a\0b", 4 },
        { "61", r => BinarySerializer.Read_StringFixSize(r, 0), "", 0 },
        { "61", r => BinarySerializer.Read_BytesFixSize(r, 0), null, 0 },
        { "00 00", r => BinarySerializer.Read_Bytes(r), Array.Empty<byte>(), 2 },
        { "03 00 61 62 63", r => BinarySerializer.Read_RawString(r, true), new byte[] { 0x61, 0x62, 0x63, 0 }, 5 },
        { "00 00", r => BinarySerializer.Read_RawString(r, true), new byte[] { 0 }, 2 },
        { "00 00", r => BinarySerializer.Read_RawString(r, false), null, 2 },
        { "02", r => BinarySerializer.Read_Boolean(r), true, 1 },
    };

    [Theory, MemberData(nameof(Read))]
    public void Bytes_are_read_as_these_values(string bytes, Func<BinaryReader, object?> read, object? value, int used)
    {
        foreach (var reader in Readers(Hex(bytes)))
        {
            Assert.Equal(value, read(reader));
            // The readers start at 0, so the position equals the bytes consumed; a reader that
            // buffers ahead must not let it show here.
            Assert.Equal(used, reader.BaseStream.Position);
        }
    }

    [Theory]
    [InlineData("05 00 61 62")]          // a truncated text
    [InlineData("FF 7F 01 00 00 00")]    // a list with a count of 32,767
    public void A_count_that_exceeds_the_data_fails(string bytes)
    {
        foreach (var reader in Readers(Hex(bytes)))
            Assert.Throws<EndOfStreamException>(() => BinarySerializer.Read_String(reader));
        // New readers are needed because the text attempt has already moved the first ones. As a
        // list, the second case holds one whole number and then runs out.
        foreach (var reader in Readers(Hex(bytes)))
            Assert.Throws<EndOfStreamException>(() => BinarySerializer.ReadList_Int32(reader));
    }

    [Fact]
    public void Texts_and_arrays_that_are_too_long_are_rejected()
    {
        var writer = new FastBinaryWriter(new ByteStream());
        // The limit is 32,767, the largest signed 16-bit number; a count of 32,768 would read back
        // as negative, and so as an empty text.
        Assert.Throws<InvalidDataException>(() => BinarySerializer.Write_String(writer, new('x', 32768)));
        Assert.Throws<InvalidDataException>(() => BinarySerializer.Write_Bytes(writer, new byte[32768]));
        BinarySerializer.Write_String(writer, new('x', 32767));
    }

    [Fact]
    public void Writing_beyond_the_end_of_a_fixed_buffer_fails()
    {
        var buffer = new byte[8];
        var writer = new FastestBinaryWriter(buffer);
        writer.Write(1);
        writer.Write((short)-2);
        Assert.Equal(6, writer.GetOffset());
        // Six of the eight bytes are used, so an int doesn't fit. The failed write must leave the
        // offset at 6, or the two bytes of the empty text below would not fit either.
        Assert.Throws<EndOfStreamException>(() => writer.Write(3));
        BinarySerializer.Write_String(writer, "");
        Assert.Equal(Hex("01 00 00 00 FE FF 00 00"), buffer);

        writer.Seek(0, SeekOrigin.Begin);
        // Overwrites the first two bytes only: a char takes 16 bits here, not the three bytes it
        // has in UTF-8, as the position 2 below confirms.
        writer.Write('龙');
        var reader = new FastestBinaryReader(buffer);
        Assert.Equal('龙', reader.ReadChar());
        Assert.Equal(2, reader.BaseStream.Seek(1, (SeekOrigin)7)); // An unknown origin leaves the position as it is.
        // Four bytes before the end is offset 4, where the short -2 was written; reading it moves
        // the offset to 6.
        reader.BaseStream.Seek(-4, SeekOrigin.End);
        Assert.Equal(-2, reader.ReadInt16());
        Assert.Equal(6, reader.GetOffset());
    }

    /// <summary>
    /// Creates new readers at position 0 on each call, so a caller that reads the bytes again must
    /// call it again.
    /// </summary>
    private static IEnumerable<BinaryReader> Readers(byte[] bytes) =>
        [new BinaryReader(new MemoryStream(bytes)), new FastBinaryReader(new MemoryStream(bytes)), new FastBinaryReader(bytes)];

    /// <summary>
    /// Removes spaces only; callers with hex text over several lines must replace the line breaks
    /// by spaces first.
    /// </summary>
    internal static byte[] Hex(string bytes) => Convert.FromHexString(bytes.Replace(" ", ""));
}
