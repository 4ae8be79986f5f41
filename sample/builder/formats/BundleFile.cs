using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;
using K4os.Compression.LZ4;

namespace Mirad.Sample;

/// <summary>
/// A file with some of the game's assets. A header and a list of blocks stand before a zip file, which is the only block. A zip file is read
/// from its end, so the engine opens the whole as one.
/// </summary>
public static class BundleFile
{
    private const string Signature = "KivoFS", FormatVersion = "5.x.x", EngineVersion = "1.0.0";
    private const int StreamVersion = 6, HashLength = 16;
    private const byte Uncompressed = 0, Lz4 = 2;

    // The head ends with the one block's size, its size as it is stored, and two bytes that tell how.
    private const int BlockInfoLength = 4 + 4 + 2;

    private static readonly int HeadLength = Head(0, 0, Uncompressed).Length;

    /// <param name="files">By their paths below the folder of resources, in the order in which they are to be written.</param>
    /// <param name="isDecompressed">
    /// It travels compressed as a whole, and the game keeps it decompressed: that takes more room, and the assets load faster.
    /// </param>
    public static byte[] Write(IEnumerable<(string Path, byte[] Bytes)> files, bool isDecompressed = false)
    {
        var block = Zip(files, isDecompressed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        if (!isDecompressed) return Plain(block);
        var stored = new byte[LZ4Codec.MaximumOutputSize(block.Length)];
        var length = LZ4Codec.Encode(block, stored);
        return [.. Head(block.Length, length, Lz4), .. stored.AsSpan(0, length)];
    }

    public static bool IsCompressed(byte[] bundle) => bundle.Length >= HeadLength && bundle[HeadLength - 1] == Lz4;

    /// <summary>The bundle as the game keeps it.</summary>
    public static byte[] Installed(byte[] bundle)
    {
        if (!IsCompressed(bundle)) return bundle;
        var block = new byte[BinaryPrimitives.ReadInt32BigEndian(bundle.AsSpan(HeadLength - BlockInfoLength))];
        LZ4Codec.Decode(bundle.AsSpan(HeadLength), block);
        return Plain(block);
    }

    private static byte[] Plain(byte[] block) => [.. Head(block.Length, block.Length, Uncompressed), .. block];

    private static byte[] Zip(IEnumerable<(string Path, byte[] Bytes)> files, CompressionLevel level)
    {
        // The zip file's own places count from the start of the whole bundle.
        using var bundle = new MemoryStream();
        bundle.Write(new byte[HeadLength]);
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
        return bundle.ToArray()[HeadLength..];
    }

    // Numbers are big-endian here, unlike in all other files.
    private static byte[] Head(int blockSize, int storedSize, byte compression)
    {
        const int BlockListSize = HashLength + 4 + BlockInfoLength;
        var head = new MemoryStream();
        Text(Signature);
        Number(StreamVersion);
        Text(FormatVersion);
        Text(EngineVersion);
        Number(0);
        Number(HeadLength + storedSize);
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
