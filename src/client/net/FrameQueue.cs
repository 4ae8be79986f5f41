using System.Buffers.Binary;
using Network.Messages;

namespace Network;

/// <summary>
/// A queue of received frames, stored as the bytes that arrived: a message is found by reading its header. Nothing is copied or allocated
/// per message.
/// </summary>
internal sealed class FrameQueue
{
    private const int DefaultSize = 1 << 16;

    // When the queue is full, further data stays in the socket's buffer, so TCP flow control slows the server down.
    private const int MaxBytes = 1 << 22;

    private byte[] _bytes = new byte[DefaultSize];
    private int _start; // first byte of the oldest frame
    private int _completeEnd;   // everything before it is whole frames
    private int _end;
    private bool _cleared;

    public int Count { get; private set; }

    /// <summary>The array with the bodies. Unchanged while <see cref="IsRead"/> is set; otherwise it may be replaced.</summary>
    public byte[] Bytes => _bytes;

    /// <summary>Set while a message is being read, so that its bytes aren't moved.</summary>
    public bool IsRead { get; set; }

    /// <summary>Reads the received data from the transport.</summary>
    public void Fill(SocketClient net)
    {
        if (_end - _start > MaxBytes) return;
        lock (net.recvBufferLock)
        {
            var count = net.recvBuffer.Count;
            if (count == 0) return;
            EnsureCapacity(count);
            _end += net.recvBuffer.Read(_bytes.AsSpan(_end, count));
        }
    }

    private void EnsureCapacity(int count)
    {
        var held = _end - _start;
        if (_bytes.Length - _end >= count && (held > 0 || IsRead)) return;
        var bytes = IsRead || held + count > _bytes.Length || (_bytes.Length > DefaultSize && (held + count) * 4 < _bytes.Length)
            ? new byte[Math.Max(DefaultSize, (held + count) * 2)]
            : _bytes;
        Buffer.BlockCopy(_bytes, _start, bytes, 0, held);
        _bytes = bytes;
        _completeEnd -= _start;
        _end = held;
        _start = 0;
    }

    /// <summary>Appends the next complete frame to the queue.</summary>
    /// <exception cref="InvalidDataException">A frame is shorter than its header, so the start of the next one is unknown.</exception>
    public bool TryReadFrame(out MessageData frame)
    {
        frame = default;
        if (_end - _completeEnd < MessageData.HeaderBufferSize) return false;
        frame = FrameAt(_completeEnd);
        if (frame.dataSize < 0)
            throw new InvalidDataException($"The server sent a frame of {frame.dataSize + MessageData.HeaderBufferSize} bytes.");
        if (_end - frame.start < frame.dataSize) return false;
        _completeEnd = frame.start + frame.dataSize;
        Count++;
        return true;
    }

    private MessageData FrameAt(int at)
    {
        var header = BinaryPrimitives.ReadUInt32LittleEndian(_bytes.AsSpan(at));
        return new((ushort)(header >> 16), at + MessageData.HeaderBufferSize, (ushort)header - MessageData.HeaderBufferSize);
    }

    /// <summary>Removes a frame from the middle of the queue.</summary>
    public void Remove(MessageData frame)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(_bytes.AsSpan(frame.start - 2), MessageType.MSG_Undefined);
        Count--;
    }

    public bool TryDequeue(out MessageData frame)
    {
        _cleared = false;
        while (_start < _completeEnd)
        {
            frame = FrameAt(_start);
            _start = frame.start + frame.dataSize;
            if (frame.id == MessageType.MSG_Undefined) continue;
            Count--;
            return true;
        }
        frame = default;
        return false;
    }

    /// <summary>Puts the frame that was taken last back to the front, unless the queue was cleared since.</summary>
    public void Return(MessageData frame)
    {
        if (_cleared) return;
        _start -= frame.dataSize + MessageData.HeaderBufferSize;
        Count++;
    }

    /// <summary>Removes all complete frames. The received part of an incomplete one is kept.</summary>
    public void Clear()
    {
        _start = _completeEnd;
        Count = 0;
        _cleared = true;
    }

    /// <summary>Clears everything, for a new connection.</summary>
    public void Reset()
    {
        _completeEnd = _end;
        Clear();
    }
}
