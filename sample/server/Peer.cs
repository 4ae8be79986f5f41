using System.Buffers.Binary;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Common;
using Network.Messages;

namespace Mirad.Sample;

/// <summary>One client's connection: sends messages and splits received bytes into frames. Use it only on the loop's thread.</summary>
public sealed class Peer(Socket socket, Loop loop)
{
    private const int MaxUnsent = 1 << 20; // Bytes.

    private readonly ByteStream _body = new();
    private readonly List<byte> _unsent = [];
    private readonly byte[] _received = new byte[65536];
    private int _receivedCount;
    private ushort _commandKey;
    private ushort _lengthKey;
    private bool _closed;

    public event Action? Closed;

    /// <summary>Called with the id and body of each frame.</summary>
    public Action<ushort, byte[]>? Received { get; set; }

    /// <summary>XORs the headers of all further frames from the client with these keys. The server's own headers are plain.</summary>
    public void UseKeys(ushort command, ushort length) => (_commandKey, _lengthKey) = (command, length);

    public void Send(BaseMessage message)
    {
        _body.Position = 0;
        var writer = new FastBinaryWriter(_body);
        writer.Write((uint)0);
        var size = message.Serialize(writer) + 4;
        var frame = _body.ToArray().AsSpan(0, size);
        BinaryPrimitives.WriteUInt16LittleEndian(frame, checked((ushort)size));
        BinaryPrimitives.WriteUInt16LittleEndian(frame[2..], message.GetId());
        Send(frame);
    }

    /// <summary>Sends a complete frame. What the line doesn't take at once follows later.</summary>
    public void Send(ReadOnlySpan<byte> frame)
    {
        if (_closed) return;
        var isStalled = _unsent.Count > 0;
        _unsent.AddRange(frame);
        if (!isStalled) SendRest();
        if (_unsent.Count > MaxUnsent) Close();
    }

    private void SendRest()
    {
        if (_closed) return;
        var sent = socket.Send(CollectionsMarshal.AsSpan(_unsent), SocketFlags.None, out var error);
        _unsent.RemoveRange(0, sent);
        if (error is not (SocketError.Success or SocketError.WouldBlock)) Close();
        else if (_unsent.Count > 0) loop.After(0, SendRest);
    }

    public void Close()
    {
        if (_closed) return;
        _closed = true;
        try
        {
            // Without it, disposing may reset the connection and lose what was just sent.
            socket.Shutdown(SocketShutdown.Send);
        }
        catch (SocketException)
        {
            // The client has already closed the connection.
        }
        socket.Dispose();
        Closed?.Invoke();
    }

    /// <summary>
    /// Reads available bytes without blocking and posts each complete frame to the loop. The rest waits for the next call, so that no client
    /// holds up the others.
    /// </summary>
    public void Read()
    {
        try
        {
            if (_closed || !socket.Poll(0, SelectMode.SelectRead)) return;
            var count = socket.Receive(_received.AsSpan(_receivedCount));
            if (count == 0)
            {
                loop.Post(Close);
                return;
            }
            _receivedCount += count;
            ParseFrames();
        }
        catch (Exception failure) when (failure is SocketException or InvalidDataException)
        {
            // Disconnected, or sent an invalid frame.
            loop.Post(Close);
        }
    }

    private void ParseFrames()
    {
        var start = 0;
        while (_receivedCount - start >= 4)
        {
            var length = BinaryPrimitives.ReadUInt16LittleEndian(_received.AsSpan(start)) ^ _lengthKey;
            if (length < 4) throw new InvalidDataException($"A frame of {length} bytes.");
            if (_receivedCount - start < length) break;
            var id = (ushort)(BinaryPrimitives.ReadUInt16LittleEndian(_received.AsSpan(start + 2)) ^ _commandKey);
            var body = _received[(start + 4)..(start + length)];
            loop.Post(() => Received?.Invoke(id, body));
            start += length;
        }
        _received.AsSpan(start, _receivedCount - start).CopyTo(_received);
        _receivedCount -= start;
    }
}
