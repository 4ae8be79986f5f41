using Common;

namespace Network.Messages;

/// <summary>
/// Serialises message fields. The schema generator adds Read_T and ReadList_T for each type T that a client receives, Write_T and
/// WriteList_T for each that it sends, and all four for records. Null lists are written as empty ones, and both are read as null.
/// </summary>
public partial class MessageSerializer : WireEncoding
{
    private static void WriteEach<T>(FastBinaryWriter writer, List<T>? list) where T : SerializeAble
    {
        var count = list?.Count ?? 0;
        if (count > short.MaxValue)
            throw new InvalidDataException($"{count} records do not fit: a list holds {short.MaxValue}.");
        writer.Write((short)count);
        for (var i = 0; i < count; i++) list![i].Write(writer);
    }

    /// <summary>Only for messages. Records come in long lists, so each has a generated loop, which is faster.</summary>
    private static List<T>? ReadEach<T>(FastBinaryReader reader, int smallest) where T : BaseMessage, new()
    {
        var count = ReadCount(reader, smallest);
        if (count == 0) return null;
        var list = new List<T>(count);
        while (list.Count < count)
        {
            var message = new T();
            message.Read(reader);
            list.Add(message);
        }
        return list;
    }

    /// <summary>The length of a list. Throws if the rest of the body can't hold that many elements.</summary>
    private static int ReadCount(FastBinaryReader reader, int smallest)
    {
        int count = reader.ReadInt16();
        if (count < 1) return 0;
        if (count * (long)smallest > reader.Remaining)
            throw new EndOfStreamException($"{count} records of at least {smallest} bytes are announced, but {reader.Remaining} bytes are left.");
        return count;
    }
}
