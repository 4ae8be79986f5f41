using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Common;

/// <summary>
/// Writes little-endian values. A <see cref="ByteStream"/> is written directly to its array, other streams through a small
/// buffer.
/// </summary>
public class FastBinaryWriter : BinaryWriter
{
    private readonly ByteStream? _memory;
    private byte[] m_buffer = new byte[32];

    public FastBinaryWriter(Stream stream) : this(stream, Encoding.UTF8) { }

    public FastBinaryWriter(Stream stream, Encoding encoding) : base(stream, encoding) => _memory = stream as ByteStream;

    /// <summary>Returns space for this many bytes at the cursor. Call <see cref="Advance"/> after writing them.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public ref byte Room(int count)
    {
        if (_memory is { } memory && count <= memory.Limit - memory.At)
            return ref Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(memory.Bytes), memory.At);
        return ref Reserve(count);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public void Advance(int count)
    {
        if (_memory is { } memory) memory.At += count;
        else OutStream.Write(m_buffer, 0, count);
    }

    private ref byte Reserve(int count)
    {
        if (_memory is { } memory)
        {
            memory.Grow(count);
            return ref memory.Bytes[memory.At];
        }
        if (m_buffer.Length < count) m_buffer = new byte[count];
        return ref MemoryMarshal.GetArrayDataReference(m_buffer);
    }

    /// <summary>False if a buffer of fixed size has too little space.</summary>
    internal bool Holds(int count) => _memory?.Holds(count) ?? true;

    /// <summary>The position of the next byte.</summary>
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
