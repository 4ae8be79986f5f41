using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>
/// Writes little-endian values. Over a <see cref="ByteStream"/> a value is one store into the array; any other stream is written through
/// a small buffer.
/// </summary>
public class FastBinaryWriter : BinaryWriter
{
    private readonly ByteStream? _memory;
    private byte[] m_buffer = new byte[32];

    public FastBinaryWriter(Stream stream) : this(stream, Encoding.UTF8) { }

    public FastBinaryWriter(Stream stream, Encoding encoding) : base(stream, encoding) => _memory = stream as ByteStream;

    /// <summary>Room for so many bytes at the cursor. They count as written after <see cref="Advance"/>.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Room(int count)
    {
        if (_memory is { } memory && count <= memory.Limit - memory.At)
            return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(memory.Bytes), memory.At);
        return ref MakeRoom(count);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Advance(int count)
    {
        if (_memory is { } memory) memory.At += count;
        else OutStream.Write(m_buffer, 0, count);
    }

    private ref byte MakeRoom(int count)
    {
        if (_memory is { } memory)
        {
            memory.Grow(count);
            return ref memory.Bytes[memory.At];
        }
        if (m_buffer.Length < count) m_buffer = new byte[count];
        return ref MemoryMarshal.GetArrayDataReference(m_buffer);
    }

    /// <summary>False when a buffer of fixed size would be too small.</summary>
    internal bool Holds(int count) => _memory?.Holds(count) ?? true;

    /// <summary>Where the next byte goes.</summary>
    public long Offset => _memory?.Position ?? OutStream.Position;

    private void Put<T>(T value) where T : unmanaged
    {
        Unsafe.WriteUnaligned(ref Room(Unsafe.SizeOf<T>()), value);
        Advance(Unsafe.SizeOf<T>());
    }

    public override void Write(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(MemoryMarshal.CreateSpan(ref Room(bytes.Length), bytes.Length));
        Advance(bytes.Length);
    }

    public override void Write(byte value) => Put(value);
    public override void Write(sbyte value) => Put(value);
    public override void Write(bool value) => Put(value);
    public override void Write(short value) => Put(value);
    public override void Write(ushort value) => Put(value);
    public override void Write(int value) => Put(value);
    public override void Write(uint value) => Put(value);
    public override void Write(long value) => Put(value);
    public override void Write(ulong value) => Put(value);
    public override void Write(float value) => Put(value);
    public override void Write(double value) => Put(value);
}
