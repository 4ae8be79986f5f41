using System.Runtime.CompilerServices;
using Common;

namespace Network.Messages;

/// <summary>What the generated bodies are made of: values at fixed places of a run of bytes, and lists of records.</summary>
internal static class Packed
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Get<T>(ref byte run, int at) where T : unmanaged => Unsafe.ReadUnaligned<T>(ref Unsafe.Add(ref run, at));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Put<T>(ref byte run, int at, T value) where T : unmanaged => Unsafe.WriteUnaligned(ref Unsafe.Add(ref run, at), value);

    public static void WriteRecords<T>(FastBinaryWriter writer, List<T>? list) where T : SerializeAble
    {
        var count = list?.Count ?? 0;
        if (count > short.MaxValue) throw new InvalidDataException($"{count} records do not fit: a list holds {short.MaxValue}.");
        writer.Write((short)count);
        for (var i = 0; i < count; i++) list![i].Write(writer);
    }

    /// <summary>The count of a list of records, 0 when it is absent. A count that the rest of the body can't hold fails.</summary>
    public static int Count(FastBinaryReader reader, int smallest)
    {
        int count = reader.ReadInt16();
        if (count < 1) return 0;
        if (count * (long)smallest > reader.Remaining)
            throw new EndOfStreamException($"{count} records of at least {smallest} bytes are announced, but {reader.Remaining} bytes are left.");
        return count;
    }
}
