using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>
/// Reads little-endian values. A <see cref="ByteStream"/> is read directly from its array, other streams through a small
/// buffer. Reading past the end throws an <see cref="EndOfStreamException"/>.
/// </summary>
public class FastBinaryReader : BinaryReader
{
    private readonly ByteStream? _memory;
    private byte[] m_buffer = new byte[32];

    public FastBinaryReader(Stream stream) : this(stream, Encoding.UTF8) { }

    public FastBinaryReader(Stream stream, Encoding encoding) : base(stream, encoding) => _memory = stream as ByteStream;

    public FastBinaryReader(byte[] bytes) : this(new ByteStream(bytes)) { }

    /// <summary>The next bytes, contiguous and valid until the next read.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Take(int count)
    {
        if (_memory is { } memory && (long)memory.At + (uint)count <= memory.End)
        {
            ref var first = ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(memory.Bytes), memory.At);
            memory.At += count;
            return ref first;
        }
        return ref TakeSlowly(count);
    }

    public ReadOnlySpan<byte> TakeSpan(int count) => MemoryMarshal.CreateReadOnlySpan(ref Take(count), count);

    private ref byte TakeSlowly(int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        if (_memory != null)
            throw new EndOfStreamException($"Can't read {count} bytes at {_memory.Position}: the data ends at {_memory.Length}.");
        if (m_buffer.Length < count) m_buffer = new byte[count];
        BaseStream.ReadExactly(m_buffer, 0, count);
        return ref MemoryMarshal.GetArrayDataReference(m_buffer);
    }

    /// <summary>The position of the next byte.</summary>
    public long Offset => _memory?.Position ?? BaseStream.Position;

    /// <summary>The number of bytes left; <see cref="long.MaxValue"/> if the stream can't tell.</summary>
    public long Remaining => _memory?.Remaining ?? (BaseStream.CanSeek ? BaseStream.Length - BaseStream.Position : long.MaxValue);

    private T Read<T>() where T : unmanaged => Unsafe.ReadUnaligned<T>(ref Take(Unsafe.SizeOf<T>()));

    public override byte ReadByte() => Take(1);
    public override sbyte ReadSByte() => (sbyte)Take(1);
    public override bool ReadBoolean() => Take(1) != 0;
    public override short ReadInt16() => Read<short>();
    public override ushort ReadUInt16() => Read<ushort>();
    public override int ReadInt32() => Read<int>();
    public override uint ReadUInt32() => Read<uint>();
    public override long ReadInt64() => Read<long>();
    public override ulong ReadUInt64() => Read<ulong>();
    public override float ReadSingle() => Read<float>();
    public override double ReadDouble() => Read<double>();
}
