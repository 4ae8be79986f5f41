using System.Buffers.Binary;

namespace Mirad;

/// <summary>Reads a table that may be split into several files. The first one contains their number.</summary>
internal static class TableFile
{
    /// <summary>The concatenated bytes of all files; null if the first one is missing.</summary>
    /// <param name="file">The last opened file, for error reports.</param>
    public static byte[]? Read(Func<string, Stream?> open, string name, ref string file)
    {
        using var first = open(file);
        if (first == null) return null;
        Span<byte> head = stackalloc byte[2];
        first.ReadExactly(head);
        int parts = BinaryPrimitives.ReadUInt16LittleEndian(head);
        var bytes = ReadRest(first);
        for (var i = 1; i < parts; i++)
        {
            file = $"GenerateData/{name}{i}.bin";
            using var next = open(file);
            if (next == null) break;
            bytes = [.. bytes, .. ReadRest(next)];
        }
        return bytes;
    }

    private static byte[] ReadRest(Stream stream)
    {
        if (!stream.CanSeek)
        {
            using var copy = new MemoryStream();
            stream.CopyTo(copy);
            return copy.ToArray();
        }
        var bytes = new byte[stream.Length - stream.Position];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
