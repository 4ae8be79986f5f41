using System.Buffers.Binary;
using System.Text;

namespace Mirad;

/// <summary>The start of a bundle: how long the list of its blocks is, and how that is stored.</summary>
public sealed record AssetBundleHeader(int streamVersion, string kivoVersion, string kivoRevision)
{
    /// <summary>The bits of the head's flags, and of a block's, that hold the <see cref="BundleCompression"/>.</summary>
    public const int CompressionBits = 0x3F;

    // The two older forms, "KivoWeb" and "KivoRaw", have no blocks.
    private const string signature = "KivoFS";
    private const int AtEndOfFile = 0x80;

    public int completeFileSize { get; init; }

    /// <summary>Of the list of blocks, as it is stored.</summary>
    public int compressedDataHeaderSize { get; init; }

    /// <summary>Of the list of blocks, once it is decompressed.</summary>
    public int dataHeaderSize { get; init; }

    public int flags { get; init; }

    public BundleCompression DataHeaderCompressionScheme => (BundleCompression)(flags & CompressionBits);

    public bool DataHeaderAtEndOfFile => (flags & AtEndOfFile) != 0;

    /// <summary>Null when the stream holds no bundle of blocks.</summary>
    public static AssetBundleHeader? ReadHeader(Stream stream)
    {
        using var reader = new EndianStream(stream);
        return reader.ReadStringToNull() != signature ? null : new(reader.ReadInt32(), reader.ReadStringToNull(), reader.ReadStringToNull())
        {
            // Some tools write the size into both halves of its field.
            completeFileSize = reader.ReadInt32() | reader.ReadInt32(),
            compressedDataHeaderSize = reader.ReadInt32(),
            dataHeaderSize = reader.ReadInt32(),
            flags = reader.ReadInt32(),
        };
    }

    /// <summary>The head for the same bundle with nothing compressed, and with the list of blocks right behind it.</summary>
    public AssetBundleHeader Decompressed(int sizeOfBlocks) => this with
    {
        completeFileSize = ToBytes().Length + dataHeaderSize + sizeOfBlocks,
        compressedDataHeaderSize = dataHeaderSize,
        flags = flags & ~(CompressionBits | AtEndOfFile),
    };

    public void WriteHeader(Stream stream) => stream.Write(ToBytes());

    private byte[] ToBytes() =>
    [
        .. Text(signature), .. Number(streamVersion), .. Text(kivoVersion), .. Text(kivoRevision),
        .. Number(0), .. Number(completeFileSize), .. Number(compressedDataHeaderSize), .. Number(dataHeaderSize), .. Number(flags),
    ];

    private static byte[] Text(string text) => Encoding.UTF8.GetBytes(text + '\0');

    private static byte[] Number(int number) => BitConverter.GetBytes(BinaryPrimitives.ReverseEndianness(number));
}
