using System.Buffers.Binary;
using System.Net.Sockets;
using Common;
using Network.Messages;

namespace Mirad.Sample;

/// <summary>One client's connection: messages out, whole frames in. Everything but the reading happens on the loop's thread.</summary>
public sealed class Peer(Socket socket, Loop loop)
{
    private readonly ByteStream _body = new();
    private volatile ushort _commandKey;
    private volatile ushort _lengthKey;
    private bool _closed;

    public event Action? Closed;

    /// <summary>From now on the client's frame headers are keyed. The server's own never are.</summary>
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

    /// <summary>Sends bytes as they are.</summary>
    public void Send(ReadOnlySpan<byte> frame)
    {
        if (_closed) return;
        try
        {
            while (frame.Length > 0) frame = frame[socket.Send(frame)..];
        }
        catch (SocketException)
        {
            Close();
        }
    }

    public void Close()
    {
        if (_closed) return;
        _closed = true;
        socket.Dispose();
        Closed?.Invoke();
    }

    /// <summary>Reads until the connection ends and hands each frame to the loop.</summary>
    public async Task ReadAsync(Action<ushort, byte[]> received)
    {
        var buffer = new byte[65536];
        var filled = 0;
        try
        {
            while (await socket.ReceiveAsync(buffer.AsMemory(filled)) is var count and > 0)
            {
                filled += count;
                var start = 0;
                while (filled - start >= 4)
                {
                    var length = BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(start)) ^ _lengthKey;
                    if (length < 4) throw new InvalidDataException($"A frame of {length} bytes.");
                    if (filled - start < length) break;
                    var id = (ushort)(BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(start + 2)) ^ _commandKey);
                    var body = buffer[(start + 4)..(start + length)];
                    loop.Post(() => received(id, body));
                    start += length;
                }
                buffer.AsSpan(start, filled - start).CopyTo(buffer);
                filled -= start;
            }
        }
        catch (Exception failure) when (failure is SocketException or ObjectDisposedException or InvalidDataException)
        {
            // The client went away, or talks nonsense: either way the connection is over.
        }
        loop.Post(Close);
    }
}
