using SharpCompress.Compressors.LZMA;

namespace Mirad;

/// <summary>LZMA streams: five bytes of coder properties, the content size (only in the stand-alone form), and the compressed data.</summary>
public static class Lzma
{
    private const int PropertiesLength = 5;
    private const int DictionarySize = 1 << 22, FastBytes = 32;
    private const int MinDictionarySize = 1 << 12;

    /// <summary>Writes the stand-alone form.</summary>
    public static byte[] Pack(ReadOnlySpan<byte> content)
    {
        using var packed = new MemoryStream();
        packed.Position = PropertiesLength;
        packed.Write(BitConverter.GetBytes((long)content.Length));
        byte[] properties;
        // The encoder allocates the whole dictionary, so it gets a small one for small content. The header still states the default size.
        var dictionary = Math.Clamp(content.Length, MinDictionarySize, DictionarySize);
        using (var coder = LzmaStream.Create(new LzmaEncoderProperties(false, dictionary, FastBytes), false, packed))
        {
            properties = coder.Properties;
            coder.Write(content);
        }
        var bytes = packed.ToArray();
        properties.CopyTo(bytes, 0);
        BitConverter.TryWriteBytes(bytes.AsSpan(1), DictionarySize);
        return bytes;
    }

    /// <summary>Reads the stand-alone form.</summary>
    /// <exception cref="InvalidDataException">The data is damaged, or decompresses to more than the allowed size.</exception>
    public static byte[] Unpack(ArraySegment<byte> packed, int maxBytes)
    {
        const int HeadLength = PropertiesLength + sizeof(long);
        var size = packed.Count >= HeadLength ? BitConverter.ToInt64(packed[PropertiesLength..]) : -1;
        if (size < 0 || size > maxBytes)
            throw new InvalidDataException($"An LZMA stream of {packed.Count} bytes has an invalid content size: {size}.");
        var content = new byte[size];
        Decode(packed[..PropertiesLength], packed[HeadLength..], content);
        return content;
    }

    /// <summary>Reads the form without a size, until the output is full.</summary>
    /// <exception cref="InvalidDataException"/>
    public static void Unpack(ArraySegment<byte> packed, Span<byte> content)
    {
        if (packed.Count < PropertiesLength)
            throw new InvalidDataException($"An LZMA stream can't have only {packed.Count} bytes.");
        Decode(packed[..PropertiesLength], packed[PropertiesLength..], content);
    }

    private static void Decode(ArraySegment<byte> properties, ArraySegment<byte> stream, Span<byte> content)
    {
        // The decoder allocates the dictionary size of the header, which never needs to exceed the size of the content.
        byte[] fitting = [properties[0], .. BitConverter.GetBytes(Math.Max(MinDictionarySize, content.Length))];
        try
        {
            using var decoder = LzmaStream.Create(fitting, new MemoryStream(stream.Array!, stream.Offset, stream.Count), stream.Count,
                content.Length);
            decoder.ReadExactly(content);
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // The decoder throws many types of exceptions for damaged data.
            throw new InvalidDataException("An LZMA stream is damaged.", e);
        }
    }
}
