using System.Buffers.Binary;
using System.Text;

namespace Mirad;

/// <summary>The header of a bundle, with the size and the compression of its block list. The two older formats have no blocks.</summary>
public sealed class AssetBundleHeader
{
    /// <summary>The bits of the header's and a block's flags that hold the <see cref="BundleCompression"/>.</summary>
    public const int CompressionBits = 0x3F;

    private const string WebForm = "KivoWeb", RawForm = "KivoRaw", BlockForm = "KivoFS";
    private const int AtEndOfFile = 0x80;

    private string signature = "", kivoVersion = "", kivoRevision = "";
    private int streamVersion, completeFileSize, compressedDataHeaderSize, dataHeaderSize, flags;

    /// <summary>The offset of the content.</summary>
    public int headerSize { get; private set; }

    public int minimumStreamedBytes { get; private set; }

    public int numberOfLevelsToDownload { get; private set; }

    public List<KeyValuePair<int, int>> levelByteEnd { get; } = [];

    public bool HasValidSignature() => signature is WebForm or RawForm or BlockForm;

    /// <summary>The stored size of the block list; 0 in the older formats.</summary>
    public int CompressedDataHeaderSize() => compressedDataHeaderSize;

    /// <summary>The decompressed size of the block list.</summary>
    public int DataHeaderSize() => dataHeaderSize;

    public long CompleteFileSize() => completeFileSize;

    public int GetFlag() => flags;

    public void SetFlag(int flag) => flags = flag;

    public void SetCompressedDataHeaderSize(int size) => compressedDataHeaderSize = size;

    public void SetCompleteFileSize(int size) => completeFileSize = size;

    public BundleCompression DataHeaderCompressionScheme() => (BundleCompression)(flags & CompressionBits);

    public bool DataHeaderAtEndOfFile() => (flags & AtEndOfFile) != 0;

    /// <summary>Stops after an unknown signature.</summary>
    public static AssetBundleHeader ReadHeader(Stream stream)
    {
        using var reader = new EndianStream(stream);
        var header = new AssetBundleHeader { signature = reader.ReadStringToNull() };
        if (!header.HasValidSignature()) return header;
        (header.streamVersion, header.kivoVersion, header.kivoRevision) = (reader.ReadInt32(), reader.ReadStringToNull(), reader.ReadStringToNull());
        if (header.signature == BlockForm)
            header.ReadBlockForm(reader);
        else
            header.ReadOlderForm(reader);
        return header;
    }

    /// <summary>Converts it to the header of the decompressed bundle, directly followed by the block list.</summary>
    public void MarkDecompressed(int sizeOfBlocks)
    {
        SetFlag(GetFlag() & ~(CompressionBits | AtEndOfFile));
        SetCompressedDataHeaderSize(dataHeaderSize);
        headerSize = ToBytes().Length + dataHeaderSize;
        SetCompleteFileSize(headerSize + sizeOfBlocks);
    }

    /// <summary>Always writes the format with blocks.</summary>
    public void WriteHeader(Stream stream) => stream.Write(ToBytes());

    private void ReadBlockForm(EndianStream reader)
    {
        // Some tools write the size into both halves of its field.
        completeFileSize = reader.ReadInt32() | reader.ReadInt32();
        (compressedDataHeaderSize, dataHeaderSize, flags) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        headerSize = (int)reader.Position + (DataHeaderAtEndOfFile() ? 0 : compressedDataHeaderSize);
    }

    private void ReadOlderForm(EndianStream reader)
    {
        (minimumStreamedBytes, headerSize, numberOfLevelsToDownload) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        for (var levels = reader.ReadInt32(); levels > 0; levels--)
            levelByteEnd.Add(new(reader.ReadInt32(), reader.ReadInt32()));
        if (streamVersion > 1) completeFileSize = reader.ReadInt32();
        if (streamVersion > 2) dataHeaderSize = reader.ReadInt32();
        reader.ReadByte();
    }

    private byte[] ToBytes() =>
    [
        .. Text(signature), .. Number(streamVersion), .. Text(kivoVersion), .. Text(kivoRevision),
        .. Number(0), .. Number(completeFileSize), .. Number(compressedDataHeaderSize), .. Number(dataHeaderSize), .. Number(flags),
    ];

    private static byte[] Text(string text) => Encoding.UTF8.GetBytes(text + '\0');

    private static byte[] Number(int number) => BitConverter.GetBytes(BinaryPrimitives.ReverseEndianness(number));
}

/// <summary>The compression of a bundle's block. Any other value counts as <see cref="None"/>.</summary>
public enum BundleCompression { None, Lzma, Lz4, Lz4High }
