using System.IO.Compression;
using System.Text;

namespace Mirad.Sample;

/// <summary>
/// A file with some of the game's assets. A header and a list of blocks stand before a zip file, which is the only block. A zip file is read
/// from its end, so the engine opens the whole as one.
/// </summary>
public static class BundleFile
{
    private const string Signature = "KivoFS", FormatVersion = "5.x.x", EngineVersion = "1.0.0";
    private const int StreamVersion = 6, HashLength = 16;

    /// <param name="files">By their paths below the folder of resources, in the order in which they are to be written.</param>
    public static byte[] Write(IEnumerable<(string Path, byte[] Bytes)> files)
    {
        // The zip file's own places count from the start of the whole, which therefore has to be there before its sizes are known.
        using var bundle = new MemoryStream();
        bundle.Write(Head(0, 0));
        var start = (int)bundle.Position;
        using (var zip = new ZipArchive(bundle, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (path, bytes) in files)
            {
                var entry = zip.CreateEntry(path);
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        bundle.Position = 0;
        bundle.Write(Head((int)bundle.Length, (int)bundle.Length - start));
        return bundle.ToArray();
    }

    // Numbers are big-endian here, unlike in all other files.
    private static byte[] Head(int fileSize, int blockSize)
    {
        const int BlockListSize = HashLength + 4 + 4 + 4 + 2, Uncompressed = 0;
        var head = new MemoryStream();
        Text(Signature);
        Number(StreamVersion);
        Text(FormatVersion);
        Text(EngineVersion);
        Number(0);
        Number(fileSize);
        Number(BlockListSize);
        Number(BlockListSize);
        Number(Uncompressed);

        head.Write(new byte[HashLength]);
        Number(1);
        Number(blockSize);
        Number(blockSize);
        head.Write([0, Uncompressed]);
        return head.ToArray();

        void Text(string text) => head.Write(Encoding.UTF8.GetBytes(text + '\0'));
        void Number(int number) => head.Write([(byte)(number >> 24), (byte)(number >> 16), (byte)(number >> 8), (byte)number]);
    }
}
