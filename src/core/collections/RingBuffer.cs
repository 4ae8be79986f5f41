namespace Common;

/// <summary>A growable FIFO buffer for bytes. Not thread-safe.</summary>
public sealed class RingBuffer(int capacity)
{
    private byte[] _buffer = new byte[capacity];
    private int _head;
    private int _size;

    // The distance from the oldest byte to the end of the array, and the write position.
    private int _sizeUntilCut => _buffer.Length - _head;
    private int _tail => _size < _sizeUntilCut ? _head + _size : _size - _sizeUntilCut;

    public int Count => _size;

    public int FreeCount => _buffer.Length - _size;

    /// <summary>Can be set to any value that still fits the stored bytes, even 0.</summary>
    public int Capacity
    {
        get => _buffer.Length;
        set => SetCapacity(value);
    }

    /// <summary>The byte at <paramref name="index"/>, counted from the oldest one. Doesn't remove it.</summary>
    public byte this[int index]
    {
        get
        {
            if ((uint)index >= (uint)_buffer.Length)
                throw new IndexOutOfRangeException($"Position {index} is outside this ring of {_buffer.Length} bytes.");
            return index < _sizeUntilCut ? _buffer[_head + index] : _buffer[index - _sizeUntilCut];
        }
    }

    public void Clear() => (_head, _size) = (0, 0);

    /// <summary>Removes up to <paramref name="size"/> of the oldest bytes.</summary>
    public void Clear(int size)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(size);
        Discard(Math.Min(size, _size));
    }

    /// <summary>Appends the first <paramref name="size"/> bytes, or the whole array if it is shorter. Grows if necessary.</summary>
    public void Write(byte[] buffer, int size)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(size);
        Write(buffer.AsSpan(0, Math.Min(size, buffer.Length)));
    }

    public void Write(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty) return;
        // Grows only as much as needed: doubling would keep up to twice the size of a burst for good.
        if (bytes.Length > FreeCount) SetCapacity(checked(_size + bytes.Length + 3) & ~3);

        var tail = _tail;
        var first = Math.Min(bytes.Length, _buffer.Length - tail);
        bytes[..first].CopyTo(_buffer.AsSpan(tail));
        bytes[first..].CopyTo(_buffer);
        _size += bytes.Length;
    }

    /// <summary>Removes up to <paramref name="size"/> bytes into the buffer and returns their number.</summary>
    public int Read(byte[] buffer, int size)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(size);
        return Read(buffer.AsSpan(0, Math.Min(size, buffer.Length)));
    }

    public int Read(Span<byte> destination)
    {
        var count = Math.Min(destination.Length, _size);
        CopyTo(destination[..count]);
        Discard(count);
        return count;
    }

    private void CopyTo(Span<byte> destination)
    {
        var first = Math.Min(destination.Length, _sizeUntilCut);
        _buffer.AsSpan(_head, first).CopyTo(destination);
        _buffer.AsSpan(0, destination.Length - first).CopyTo(destination[first..]);
    }

    private void Discard(int count)
    {
        _size -= count;
        _head += count;
        if (_size == 0)
            _head = 0;
        else if (_head >= _buffer.Length)
            _head -= _buffer.Length;
    }

    private void SetCapacity(int capacity)
    {
        if (capacity == _buffer.Length) return;
        if (capacity < _size)
            throw new ArgumentOutOfRangeException(nameof(capacity), capacity, $"This ring holds {_size} bytes.");
        var buffer = new byte[capacity];
        CopyTo(buffer.AsSpan(0, _size));
        _buffer = buffer;
        _head = 0;
    }
}
