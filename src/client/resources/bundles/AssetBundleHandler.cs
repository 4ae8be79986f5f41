/*
 * Rewrites a bundle so that its blocks are stored uncompressed, and tells beforehand whether that
 * is needed. Both file overloads end in Decompress, which reads the header and the block list,
 * checks the sizes, patches the list and writes header, list and blocks in that order. The steps
 * share the position of the source stream: ReadList leaves it at the first block and each Copy
 * moves it past one block. Invalid input surfaces as an exception, which only the file overloads
 * turn into false.
 */
using System.Buffers;
using System.Buffers.Binary;
using K4os.Compression.LZ4;

namespace Mirad;

/// <summary>
/// Converts a bundle with compressed blocks into one that the engine can read directly. A bundle consists of a header, a list of blocks with a
/// directory, and the blocks. Thread-safe.
/// </summary>
public static class AssetBundleHandler
{
    private const int GUIDLength = 16;
    /// <summary>
    /// The list starts with 16 bytes of GUID and a 4-byte block count, so records begin at 20. With
    /// 10 bytes per record, the third is at 20 + 2 * 10 = 40.
    /// </summary>
    private const int FirstBlockAt = GUIDLength + sizeof(int);
    private const int BlockInfoLength = 2 * sizeof(int) + sizeof(ushort);

    // The size comes from a file and could be invalid, so it is limited.
    private const int MaxListSize = 1 << 24, MaxBundleSize = 1 << 30;

    /// <summary>False, with an error in the log, if the file is missing or no such bundle. The target is unchanged then.</summary>
    public static bool DecompressBundle(string bundleFilePath, string outFilePath)
    {
        if (!File.Exists(bundleFilePath)) return false;
        using var source = File.OpenRead(bundleFilePath);
        return DecompressBundle(source, outFilePath);
    }

    /// <inheritdoc cref="DecompressBundle(string, string)"/>
    public static bool DecompressBundle(Stream source, string outFilePath)
    {
        var unfinished = outFilePath + ".temp";
        try
        {
            // The inner using closes the file before the move, since an open file can't be moved
            // on every platform.
            using (var target = File.Create(unfinished))
                Decompress(source, target);
            File.Move(unfinished, outFilePath, true);
            return true;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Log.Error($"{outFilePath} DecompressBundle error!!! {e.Message}");
            File.Delete(unfinished);
            return false;
        }
    }

    /// <summary>True if the engine needs the bundle to be passed through <see cref="Decompress"/>. Resets the stream to its start.</summary>
    /// <exception cref="InvalidDataException"/>
    public static bool IsCompressed(Stream source)
    {
        var header = AssetBundleHeader.ReadHeader(source);
        // A stored list size of 0 means an older format or an unknown signature. There is no list
        // to read then, and ReadList would throw.
        var isCompressed = header.CompressedDataHeaderSize() != 0
            && (IsCompressed(header.DataHeaderCompressionScheme())
                || Array.Exists(BlocksOf(ReadList(source, header)), block => IsCompressed(block.Compression)));
        source.Position = 0;
        return isCompressed;
    }

    /// <exception cref="InvalidDataException"/>
    public static void Decompress(Stream source, Stream target)
    {
        var header = AssetBundleHeader.ReadHeader(source);
        if (!header.HasValidSignature()) throw new InvalidDataException("DecompressBundle : Invalid signature");
        var list = ReadList(source, header);
        var blocks = BlocksOf(list);
        // Summed as long because the uint sizes could overflow. The limit of 1 << 30 also keeps
        // the later casts to int valid.
        var size = blocks.Sum(block => (long)block.Size);
        if (size > MaxBundleSize) throw new InvalidDataException($"A bundle is too large: {size} bytes.");
        // Patches the raw list only. The parsed blocks keep their old stored sizes and flags,
        // which Copy still needs to read the source.
        for (var i = 0; i < blocks.Length; i++)
            blocks[i].WriteAsDecompressed(list.AsSpan(FirstBlockAt + i * BlockInfoLength));
        header.MarkDecompressed((int)size);
        header.WriteHeader(target);
        target.Write(list);
        foreach (var block in blocks) Copy(block, source, target);
    }

    private static bool IsCompressed(BundleCompression compression) =>
        compression is BundleCompression.Lzma or BundleCompression.Lz4 or BundleCompression.Lz4High;

    /// <summary>Leaves the stream positioned at the first block.</summary>
    private static byte[] ReadList(Stream source, AssetBundleHeader header)
    {
        var (storedSize, size) = (header.CompressedDataHeaderSize(), header.DataHeaderSize());
        if (storedSize < 1 || storedSize > source.Length - source.Position || size is < FirstBlockAt or > MaxListSize)
            throw new InvalidDataException($"A bundle has an invalid block list of {storedSize} bytes.");
        if (header.DataHeaderAtEndOfFile()) source.Position = source.Length - storedSize;
        var stored = new byte[storedSize];
        source.ReadExactly(stored);
        // Blocks follow the list, or the header itself if the list is at the end. With a header of
        // 60 bytes and a stored list of 100, they start at 160 or at 60.
        source.Position = header.headerSize;
        // Unlike a block, the list is stored in the stand-alone LZMA form, which contains the size.
        if (header.DataHeaderCompressionScheme() == BundleCompression.Lzma) return Lzma.Unpack(stored, size);
        var list = new byte[size];
        Decode(header.DataHeaderCompressionScheme(), stored, list);
        return list;
    }

    private static Block[] BlocksOf(byte[] list)
    {
        var count = list.Length >= FirstBlockAt ? BinaryPrimitives.ReadInt32BigEndian(list.AsSpan(GUIDLength)) : -1;
        // Dividing avoids the overflow that count * 10 could cause. A list of 45 bytes has room
        // for (45 - 20) / 10 = 2 blocks; a list too short for a count arrives here as -1.
        if (count < 0 || count > (list.Length - FirstBlockAt) / BlockInfoLength)
            throw new InvalidDataException($"A block list of {list.Length} bytes can't contain {count} blocks.");
        using var reader = new EndianStream(new MemoryStream(list) { Position = FirstBlockAt });
        return [.. Enumerable.Range(0, count).Select(_ => new Block(reader.ReadUInt32(), reader.ReadUInt32(), reader.ReadUInt16()))];
    }

    private static void Copy(Block block, Stream source, Stream target)
    {
        if (block.StoredSize > source.Length - source.Position)
            throw new InvalidDataException("A bundle ends inside a block.");
        // Rejects an implausible size before memory is rented for it: 1,000 stored bytes may claim
        // up to 256,000 with LZ4, but only 1,000 uncompressed.
        if (block.Size > block.MaxSize)
            throw new InvalidDataException($"A block of {block.StoredSize} bytes can't decompress to {block.Size}.");
        // The pool may return longer arrays, so the segments cut them to the exact lengths that
        // ReadExactly and Decode rely on.
        var stored = new ArraySegment<byte>(ArrayPool<byte>.Shared.Rent((int)block.StoredSize), 0, (int)block.StoredSize);
        var content = new ArraySegment<byte>(ArrayPool<byte>.Shared.Rent((int)block.Size), 0, (int)block.Size);
        try
        {
            source.ReadExactly(stored);
            Decode(block.Compression, stored, content);
            target.Write(content);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(stored.Array!);
            ArrayPool<byte>.Shared.Return(content.Array!);
        }
    }

    private static void Decode(BundleCompression compression, ArraySegment<byte> stored, Span<byte> content)
    {
        // The second condition is true on failure: LZ4 must yield exactly the expected length, and
        // uncompressed data must already have it.
        if (compression == BundleCompression.Lzma)
            Lzma.Unpack(stored, content);
        else if (IsCompressed(compression)
            ? LZ4Codec.Decode(stored, content) != content.Length
            : stored.Count != content.Length || !stored.AsSpan().TryCopyTo(content))
            throw new InvalidDataException($"A block of a bundle doesn't decompress to {content.Length} bytes.");
    }

    private readonly record struct Block(uint Size, uint StoredSize, ushort Flags)
    {
        public BundleCompression Compression => (BundleCompression)(Flags & AssetBundleHeader.CompressionBits);

        /// <summary>The largest size that the stored bytes could possibly decompress to.</summary>
        public long MaxSize => StoredSize * (Compression == BundleCompression.Lzma ? 10_000L : IsCompressed(Compression) ? 256 : 1);

        public void WriteAsDecompressed(Span<byte> info)
        {
            // Overwrites the stored size at offset 4 with the size at offset 0, so both agree.
            // Flags of 0x43 become 0x40: the compression is cleared and the other bits stay.
            BinaryPrimitives.WriteUInt32BigEndian(info[sizeof(int)..], Size);
            BinaryPrimitives.WriteUInt16BigEndian(info[(2 * sizeof(int))..], (ushort)(Flags & ~AssetBundleHeader.CompressionBits));
        }
    }
}
