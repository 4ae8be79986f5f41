using System.Buffers.Binary;

namespace Mirad;

/// <summary>A table's first file tells how many files there are; the table is all of them, one behind the other.</summary>
internal static class TableFile
{
    /// <summary>The bytes of the table, or null without its first file.</summary>
    /// <param name="file">The file opened last, for reports.</param>
    public static byte[]? Read(Func<string, Stream?> open, string name, ref string file)
    {
        using var first = open(file);
        if (first == null) return null;
        Span<byte> head = stackalloc byte[2];
        first.ReadExactly(head);
        int parts = BinaryPrimitives.ReadUInt16LittleEndian(head);
        var bytes = Rest(first);
        for (var i = 1; i < parts; i++)
        {
            file = $"GenerateData/{name}{i}.bin";
            using var next = open(file);
            if (next == null) break;
            bytes = [.. bytes, .. Rest(next)];
        }
        return bytes;
    }

    private static byte[] Rest(Stream stream)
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
