using Common;

namespace ZuzOzidi;

/// <summary>The pooled buffer of one payload, with its read and write position.</summary>
public sealed class DataHolder
{
    private byte[] m_memory = new byte[DataPayload.CtrCmd_BufferSize];
    private int _written, _read;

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
        // Paths from the server may have more points than fit into the default buffer.
        if (_written + count > m_memory.Length)
            Array.Resize(ref m_memory, Math.Max(m_memory.Length * 2, _written + count));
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
