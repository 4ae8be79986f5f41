/*
 * Owns a block of native memory and reads and writes values in it by element index. The typed
 * accessors go through Get and Set to Address, which scales the index by the element size given at
 * construction, not by the size of the type accessed. Dispose or the finalizer frees the block.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Mirad;

/// <summary>An array in native memory, for code that reads it by address. Not initialised.</summary>
/// <remarks>Only the indexer of <see cref="UnmanagedArray{T}"/> checks the bounds.</remarks>
public abstract unsafe class UnmanagedArrayBase : IDisposable
{
    private readonly int m_elementSize;
    private bool m_disposed;

    protected UnmanagedArrayBase(int elementCount, int elementSize)
    {
        // Must come before the cast to nuint, which would turn -1 into a huge count.
        ArgumentOutOfRangeException.ThrowIfNegative(elementCount);
        Header = (nint)NativeMemory.Alloc((nuint)elementCount, (nuint)elementSize);
        (Count, m_elementSize) = (elementCount, elementSize);
    }

    /// <summary>
    /// Frees the block if nobody called Dispose. Code that uses only the address must therefore
    /// keep this object reachable meanwhile.
    /// </summary>
    ~UnmanagedArrayBase() => Dispose(false);

    /// <summary>The address of the first element; 0 once disposed.</summary>
    public nint Header { get; private set; }

    /// <summary>0 once disposed.</summary>
    public int Count { get; private set; }

    /// <summary>True only if the byte is exactly 1.</summary>
    public bool GetBool(int index) => Get<byte>(index) == 1;
    public sbyte GetSByte(int index) => Get<sbyte>(index);
    public byte GetByte(int index) => Get<byte>(index);
    public short GetShort(int index) => Get<short>(index);
    public int GetInt(int index) => Get<int>(index);
    public uint GetUint(int index) => Get<uint>(index);
    public float GetFloat(int index) => Get<float>(index);
    public ulong GetUInt64(int index) => Get<ulong>(index);

    public void SetBool(bool value, int index) => Set(value ? (byte)1 : (byte)0, index);
    public void SetSByte(sbyte value, int index) => Set(value, index);
    public void SetByte(byte value, int index) => Set(value, index);
    public void SetShort(short value, int index) => Set(value, index);
    public void SetInt(int value, int index) => Set(value, index);
    public void SetUint(uint value, int index) => Set(value, index);
    public void SetFloat(float value, int index) => Set(value, index);
    public void SetUInt64(ulong value, int index) => Set(value, index);

    /// <summary>Copies <paramref name="length"/> bytes, starting at the element <paramref name="destOffset"/>.</summary>
    public void Copy(byte[] value, int start, int destOffset, int length) => Marshal.Copy(value, start, Address(destOffset), length);

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
        if (m_disposed) return;
        m_disposed = true;
        // Kept in a local, because Header is cleared before the block is freed.
        var block = Header;
        (Header, Count) = (0, 0);
        NativeMemory.Free((void*)block);
    }

    /// <summary>
    /// Unaligned, because the type may be wider than an element: with 1-byte elements, GetInt(3)
    /// reads the bytes 3 to 6.
    /// </summary>
    protected T Get<T>(int index) where T : unmanaged => Unsafe.ReadUnaligned<T>((void*)Address(index));

    protected void Set<T>(T value, int index) where T : unmanaged => Unsafe.WriteUnaligned((void*)Address(index), value);

    /// <summary>
    /// The index is widened before the multiplication. In a 64-bit process, 600,000,000 * 4 thus
    /// gives 2,400,000,000, which an int can't hold.
    /// </summary>
    private nint Address(int index) => Header + (nint)index * m_elementSize;
}
