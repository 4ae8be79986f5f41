using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Common;

namespace ZuzOzidi;

/// <summary>
/// The arguments of a command: plain values written one after another and read back in the same order,
/// and one object that travels along as it is.
/// </summary>
public class DataPayload
{
    public const int CtrCmd_BufferSize = 256;
    public const int CtrCmd_MaxStringLen = 246;

    object? m_userData;
    DataHolder? m_dataHolder;

    /// <summary>Starts writing at the first byte, over what was there.</summary>
    public DataWriter CreateWriter()
    {
        m_dataHolder ??= DataHolder.New();
        return new DataWriter(m_dataHolder);
    }

    /// <summary>Starts reading at the first byte; null when nothing was ever written.</summary>
    public DataReader? CreateReader() => m_dataHolder == null ? null : new DataReader(m_dataHolder);

    public void SetUserData(object? data) => m_userData = data;

    public object? GetUserData() => m_userData;

    /// <summary>Takes over the bytes and the object of another payload.</summary>
    public void CopyFrom(DataPayload other)
    {
        m_userData = other.m_userData;
        if (other.m_dataHolder == null) return;
        m_dataHolder ??= DataHolder.New();
        m_dataHolder.CopyFrom(other.m_dataHolder);
    }

    public void Reset()
    {
        m_userData = null;
        DataHolder.Delete(ref m_dataHolder);
    }
}

/// <summary>The pooled bytes of one payload, with their two cursors.</summary>
public sealed class DataHolder
{
    byte[] m_memory = new byte[DataPayload.CtrCmd_BufferSize];
    int _written, _read;

    public static DataHolder New()
    {
        var holder = SimplePool<DataHolder>.sharedInstance.Allocate()!;
        Array.Clear(holder.m_memory);
        holder._written = holder._read = 0;
        return holder;
    }

    public static void Delete(ref DataHolder? holder)
    {
        if (holder != null) SimplePool<DataHolder>.sharedInstance.Free(ref holder);
    }

    internal void StartWriting() => _written = 0;

    internal void StartReading() => _read = 0;

    internal Span<byte> Append(int count)
    {
        // Walks of the server may have more points than the usual block holds.
        if (_written + count > m_memory.Length) Array.Resize(ref m_memory, Math.Max(m_memory.Length * 2, _written + count));
        var room = m_memory.AsSpan(_written, count);
        _written += count;
        return room;
    }

    internal ReadOnlySpan<byte> Take(int count)
    {
        var bytes = m_memory.AsSpan(_read, count);
        _read += count;
        return bytes;
    }

    internal void CopyFrom(DataHolder other)
    {
        StartWriting();
        other.m_memory.AsSpan(0, other._written).CopyTo(Append(other._written));
    }
}

/// <summary>Writes at the payload's write cursor, which all writers of one payload share.</summary>
public readonly struct DataWriter
{
    readonly DataHolder m_data;

    internal DataWriter(DataHolder data)
    {
        m_data = data;
        data.StartWriting();
    }

    public DataWriter Write<T>(T value) where T : unmanaged
    {
        MemoryMarshal.Write(m_data.Append(Unsafe.SizeOf<T>()), in value);
        return this;
    }

    public DataWriter Write(string value)
    {
        int count = Encoding.UTF8.GetByteCount(value);
        if (count > DataPayload.CtrCmd_MaxStringLen)
            throw new ArgumentException($"A command's text has at most {DataPayload.CtrCmd_MaxStringLen} bytes, not {count}.");
        BinaryPrimitives.WriteUInt16LittleEndian(m_data.Append(2), (ushort)count);
        Encoding.UTF8.GetBytes(value, m_data.Append(count));
        return this;
    }
}

/// <summary>Reads at the payload's read cursor, which all readers of one payload share.</summary>
public readonly struct DataReader
{
    readonly DataHolder m_data;

    internal DataReader(DataHolder data)
    {
        m_data = data;
        data.StartReading();
    }

    public T Read<T>() where T : unmanaged => MemoryMarshal.Read<T>(m_data.Take(Unsafe.SizeOf<T>()));

    public string ReadString()
    {
        int count = BinaryPrimitives.ReadInt16LittleEndian(m_data.Take(2));
        return count < 1 ? "" : Encoding.UTF8.GetString(m_data.Take(count));
    }
}
