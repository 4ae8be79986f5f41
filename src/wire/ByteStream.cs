namespace Common;

/// <summary>
/// A byte array as a stream. The fast reader and writer access its fields directly, which avoids a stream call per value.
/// </summary>
public sealed class ByteStream : Stream
{
    internal byte[] Bytes;
    internal int At;    // cursor, relative to the start of the array
    internal int Limit; // end of the writable range
    internal int End;   // end of the readable range; while writing to a growing stream, the cursor may be ahead of it
    private int _start;
    private readonly bool _grows;

    /// <summary>An empty stream that grows as needed.</summary>
    public ByteStream() : this([], 0, 0) => _grows = true;

    /// <summary>A stream over the whole array. Writing past its end throws.</summary>
    public ByteStream(byte[] bytes) : this(bytes, 0, bytes.Length) { }

    /// <summary>A stream over a part of the array. Positions are relative to that part.</summary>
    public ByteStream(byte[] bytes, int start, int count)
    {
        Bytes = bytes;
        Reset(bytes, start, count);
    }

    /// <summary>Replaces the bytes and moves the cursor to their start.</summary>
    public void Reset(byte[] bytes, int start, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(start);
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, bytes.Length - start);
        Bytes = bytes;
        _start = At = start;
        Limit = start + count;
        End = _grows ? start : Limit;
    }

    public override bool CanRead => true;
    public override bool CanSeek => true;
    public override bool CanWrite => true;
    public override long Length => Math.Max(End, At) - _start;
    public int Remaining => Math.Max(End, At) - At;

    public override long Position
    {
        get => At - _start;
        set
        {
            ArgumentOutOfRangeException.ThrowIfNegative(value);
            ArgumentOutOfRangeException.ThrowIfGreaterThan(value, Limit - _start);
            End = Math.Max(End, At);
            At = _start + (int)value;
        }
    }

    /// <summary>All bytes before the cursor.</summary>
    public ReadOnlySpan<byte> UpToCursor => Bytes.AsSpan(_start, At - _start);

    public byte[] ToArray() => Bytes.AsSpan(_start, (int)Length).ToArray();

    internal bool Holds(int count) => _grows || count <= Limit - At;

    /// <summary>Makes room for this many bytes after the cursor.</summary>
    internal void Grow(int count)
    {
        if (!_grows)
            throw new EndOfStreamException($"{count} more bytes do not fit: {At - _start} of {Limit - _start} are used.");
        Array.Resize(ref Bytes, Math.Max(At + count, Math.Max(256, Bytes.Length * 2)));
        Limit = Bytes.Length;
    }

    public override int Read(Span<byte> buffer)
    {
        var count = Math.Min(buffer.Length, Remaining);
        Bytes.AsSpan(At, count).CopyTo(buffer);
        At += count;
        return count;
    }

    public override void Write(ReadOnlySpan<byte> buffer)
    {
        if (Limit - At < buffer.Length) Grow(buffer.Length);
        buffer.CopyTo(Bytes.AsSpan(At));
        At += buffer.Length;
    }

    public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));
    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));
    public override int ReadByte() => Remaining > 0 ? Bytes[At++] : -1;
    public override void WriteByte(byte value) => Write([value]);

    public override long Seek(long offset, SeekOrigin origin) => Position = origin switch
    {
        SeekOrigin.Begin => offset,
        SeekOrigin.Current => Position + offset,
        SeekOrigin.End => Length + offset,
        _ => Position,
    };

    public override void SetLength(long value) => throw new NotSupportedException();
    public override void Flush() { }
}
