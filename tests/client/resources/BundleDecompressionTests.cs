/*
 * Builds small asset bundles in memory, with a block list and two data blocks in a chosen
 * compression, and hands them to NativeMethodsManager.AB_DecompressByte, which writes the unpacked
 * bundle to Target. Bundle lays out the bytes with the help of Compress and Number, and its
 * uncompressed form serves as the expected result. Further tests feed hand-written bytes to the
 * older header reader and to EndianStream, and check how the memory block manager reuses and frees
 * buffers. Folder, Step and ExpectError come from the GameTest base class.
 */
using K4os.Compression.LZ4;
using Xunit;

namespace Mirad.Tests;

public sealed class BundleDecompressionTests : GameTest
{
    /// <summary>
    /// Flag bits that are or-ed with the list's compression number: 0x80 puts the block list behind
    /// the blocks, 0x40 is set on the bundles that Bundle builds.
    /// </summary>
    private const int ListAtEnd = 0x80, HasDirectory = 0x40;

    private static readonly byte[][] Blocks = [[.. Enumerable.Range(0, 5000).Select(i => (byte)(i % 7))], new byte[300]];

    private string Target => Folder + "/out.bundle";

    [Theory]
    [InlineData(BundleCompression.Lz4, BundleCompression.Lz4High, 0)]
    [InlineData(BundleCompression.Lzma, BundleCompression.Lzma, 0)]
    [InlineData(BundleCompression.Lz4, BundleCompression.Lzma, ListAtEnd)]
    [InlineData(BundleCompression.None, BundleCompression.None, ListAtEnd)]
    public void Every_compression_decompresses_to_the_same_bundle(BundleCompression list, BundleCompression blocks, int place)
    {
        // The expected file is built with place 0, so unpacking must also bring a list from the
        // end back to the front and clear its flag.
        var stored = Bundle(list, blocks, place);
        var plain = Bundle(BundleCompression.None, BundleCompression.None, 0);
        Assert.Equal((0, plain.Length), (NativeMethodsManager.AB_DecompressByte(stored, stored.Length, Target, out var size), size));
        Assert.Equal(plain, File.ReadAllBytes(Target));
    }

    [Theory]
    [InlineData(BundleCompression.Lz4)]
    [InlineData(BundleCompression.Lzma)]
    public void A_truncated_bundle_leaves_the_target_unchanged(BundleCompression compression)
    {
        var stored = Bundle(compression, compression, 0);
        File.WriteAllText(Target, "old");
        // The array stays whole and just the stated length shrinks, from 0 to one byte short of
        // complete, so the decompressor has to go by the length argument.
        for (var length = 0; length < stored.Length; length++)
        {
            Assert.NotEqual(0, NativeMethodsManager.AB_DecompressByte(stored, length, Target, out _));
            ExpectError("DecompressBundle error");
        }
        // One file with the old text: a failed run neither touches the target nor leaves a second
        // file behind in the folder.
        Assert.Equal(["old"], Directory.GetFiles(Folder).Select(File.ReadAllText));
    }

    [Theory]
    [InlineData(BundleCompression.None)]
    [InlineData(BundleCompression.Lz4)]
    [InlineData(BundleCompression.Lzma)]
    public void A_block_with_an_impossible_size_is_rejected(BundleCompression compression)
    {
        // The list must be uncompressed here, or the search for the directory text would not find
        // it. A list entry takes 4 + 4 + 2 bytes, and the last one ends where that text starts.
        var stored = Bundle(BundleCompression.None, compression, 0);
        // The size, the stored size and the flags of the last block.
        Number(1 << 29).CopyTo(stored, stored.AsSpan().IndexOf("the directory"u8) - 10);
        Assert.NotEqual(0, NativeMethodsManager.AB_DecompressByte(stored, stored.Length, Target, out _));
        ExpectError("can't decompress to 536870912");
    }

    [Fact]
    public void Older_formats_have_a_different_header_and_no_blocks()
    {
        // Of these, 60 comes back as headerSize, the pair 5 and 6 as the one levelByteEnd entry,
        // 900 as the complete size and 30 as the data header size.
        int[] numbers = [10, 60, 1, 1, 5, 6, 900, 30];
        using var stored = new MemoryStream([.. "KivoRaw\0"u8, .. Number(3), .. "5\01\0"u8, .. numbers.SelectMany(Number), 0]);
        var header = AssetBundleHeader.ReadHeader(stored);
        Assert.Equal((true, 60, 900, 30, stored.Length), (header.HasValidSignature(), header.headerSize, header.CompleteFileSize(),
            header.DataHeaderSize(), stored.Position));
        Assert.Equal([new(5, 6)], header.levelByteEnd);
        stored.Position = 0;
        Assert.False(AssetBundleHandler.DecompressBundle(stored, Target));
        ExpectError("block list");
    }

    [Theory]
    [InlineData(EndianType.BigEndian, new byte[] { 0x3F, 0xC0, 0, 0 })]
    [InlineData(EndianType.LittleEndian, new byte[] { 0, 0, 0xC0, 0x3F })]
    public void Numbers_are_read_in_both_byte_orders_after_a_padded_text(EndianType order, byte[] number)
    {
        // Asking for 12 bytes when exactly 12 are left gives an empty text and does not move the
        // position. Reading 5 then also skips three padding bytes, so the number starts at offset
        // 8; 1.5 is 3F C0 00 00 with the high byte first.
        using var reader = new EndianStream(new MemoryStream([.. "hello\0\0\0"u8, .. number]), order);
        Assert.Equal(("", "hello", 1.5f), (reader.ReadAlignedString(12), reader.ReadAlignedString(5), reader.ReadSingle()));
    }

    [Fact]
    public void Buffers_are_reused_and_only_free_ones_are_released()
    {
        var memory = new ResourcesMemoryBlockManager();
        var first = memory.GetUsableMemoryBlock(1000);
        var second = memory.GetUsableMemoryBlock(1000);
        first.Dispose();
        Assert.Same(first, memory.GetUsableMemoryBlock(500));
        second.Dispose();
        // By now second is free and first is handed out again, so Update may drop just second, and
        // the total falls to the size of first.
        Step(310);
        memory.Update();
        Assert.Equal(first.Size, memory.GetAllMemorySize);
    }

    private static byte[] Bundle(BundleCompression listCompression, BundleCompression blockCompression, int place)
    {
        var stored = Array.ConvertAll(Blocks, block => Compress(block, blockCompression));
        // Unlike the list, a block does not tell its size once more.
        if (blockCompression == BundleCompression.Lzma)
            stored = Array.ConvertAll<byte[], byte[]>(stored, block => [.. block[..5], .. block[13..]]);
        // Sixteen zero bytes and the block count come first, then per block its size, its stored
        // size and two flag bytes with the compression in the low one.
        byte[] list =
        [
            .. new byte[16], .. Number(Blocks.Length),
            .. Blocks.Zip(stored)
            .SelectMany(block => (byte[])[.. Number(block.First.Length), .. Number(block.Second.Length), 0, (byte)blockCompression]),
            .. "the directory"u8,
        ];
        var storedList = Compress(list, listCompression);
        byte[] content = [.. stored.SelectMany(block => block)];
        byte[] start = [.. "KivoFS\0"u8, .. Number(6), .. "5.x.x\01.0.0\0"u8, .. Number(0)];
        // The 16 counts the four numbers after start: the total, the stored list size, the plain
        // list size and the flags.
        return
        [
            .. start, .. Number(start.Length + 16 + storedList.Length + content.Length), .. Number(storedList.Length), .. Number(list.Length),
            .. Number(HasDirectory | place | (int)listCompression), .. place == ListAtEnd ? content.Concat(storedList) : storedList.Concat(content),
        ];
    }

    /// <summary>
    /// Lz4 and Lz4High share the last arm, because both are read back as the same LZ4 block format.
    /// Encode returns the used length, which cuts off the spare room.
    /// </summary>
    private static byte[] Compress(byte[] content, BundleCompression compression)
    {
        var room = new byte[LZ4Codec.MaximumOutputSize(content.Length)];
        return compression switch
        {
            BundleCompression.None => content,
            BundleCompression.Lzma => Lzma.Pack(content),
            _ =>
            room[..LZ4Codec.Encode(content, room)]
        };
    }

    /// <summary>
    /// Big-endian bytes on a little-endian machine: 6 becomes 00 00 00 06.
    /// </summary>
    private static byte[] Number(int number) => [.. BitConverter.GetBytes(number).Reverse()];
}
