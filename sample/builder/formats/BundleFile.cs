using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using K4os.Compression.LZ4;

namespace Mirad.Sample;

/// <summary>
/// A file with some of the game's assets: a header, a list of blocks, and a zip file as the only block. Zip files are read from their end, so
/// the engine can open the bundle as one.
/// </summary>
public static class BundleFile
{
    private const string Signature = "KivoFS", FormatVersion = "5.x.x", EngineVersion = "1.0.0";
    private const int StreamVersion = 6, HashLength = 16;
    private const byte Uncompressed = 0, Lz4 = 2;

    // The header ends with the block's size, its stored size, and two bytes of flags.
    private const int BlockInfoLength = 4 + 4 + 2;

    private static readonly int HeaderLength = Header(0, 0, Uncompressed).Length;

    /// <param name="files">By path below the resources folder, in the order in which to write them.</param>
    /// <param name="isDecompressed">
    /// The bundle is compressed as a whole for the download and stored decompressed, so that its assets load faster.
    /// </param>
    public static byte[] Write(IEnumerable<(string Path, byte[] Bytes)> files, bool isDecompressed = false)
    {
        var block = Zip(files, isDecompressed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        if (!isDecompressed) return StoreDecompressed(block);
        var stored = new byte[LZ4Codec.MaximumOutputSize(block.Length)];
        var length = LZ4Codec.Encode(block, stored);
        return [.. Header(block.Length, length, Lz4), .. stored.AsSpan(0, length)];
    }

    public static bool IsCompressed(byte[] bundle) => bundle.Length >= HeaderLength && bundle[HeaderLength - 1] == Lz4;

    /// <summary>The bundle as the game stores it.</summary>
    public static byte[] Installed(byte[] bundle)
    {
        if (!IsCompressed(bundle)) return bundle;
        var block = new byte[BinaryPrimitives.ReadInt32BigEndian(bundle.AsSpan(HeaderLength - BlockInfoLength))];
        LZ4Codec.Decode(bundle.AsSpan(HeaderLength), block);
        return StoreDecompressed(block);
    }

    private static byte[] StoreDecompressed(byte[] block) => [.. Header(block.Length, block.Length, Uncompressed), .. block];

    private static byte[] Zip(IEnumerable<(string Path, byte[] Bytes)> files, CompressionLevel level)
    {
        // The zip file's offsets count from the start of the bundle.
        using var bundle = new MemoryStream();
        bundle.Write(new byte[HeaderLength]);
        using (var zip = new ZipArchive(bundle, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (path, bytes) in files)
            {
                var entry = zip.CreateEntry(path, level);
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return bundle.ToArray()[HeaderLength..];
    }

    // Big-endian, unlike all other files.
    private static byte[] Header(int blockSize, int storedSize, byte compression)
    {
        const int BlockListSize = HashLength + 4 + BlockInfoLength;
        var head = new MemoryStream();
        Text(Signature);
        Number(StreamVersion);
        Text(FormatVersion);
        Text(EngineVersion);
        Number(0);
        Number(HeaderLength + storedSize);
        Number(BlockListSize);
        Number(BlockListSize);
        Number(Uncompressed);

        head.Write(new byte[HashLength]);
        Number(1);
        Number(blockSize);
        Number(storedSize);
        head.Write([0, compression]);
        return head.ToArray();

        void Text(string text) => head.Write(Encoding.UTF8.GetBytes(text + '\0'));
        void Number(int number) => head.Write([(byte)(number >> 24), (byte)(number >> 16), (byte)(number >> 8), (byte)number]);
    }
}
