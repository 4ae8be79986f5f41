using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Common;
using Network.Messages;

namespace Mirad.Tests;

/// <summary>The server's end of a connection, which a test moves byte by byte.</summary>
internal sealed class Wire : IDisposable
{
    /// <summary>How many milliseconds a test waits for a connection. A busy machine may stop it for a while.</summary>
    public const int Patience = 60_000;

    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private Socket? _client;

    public Wire() => _listener.Start();

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;
    public ushort CommandKey { get; private set; }
    public ushort LengthKey { get; private set; }

    public void Accept()
    {
        _client?.Dispose();
        _client = _listener.AcceptSocket();
        _client.NoDelay = true;
        _client.ReceiveTimeout = Patience;
        CommandKey = LengthKey = 0;
    }

    /// <summary>Ends the connection as a server that stops does. Closing it with unread bytes would tell the client of an error.</summary>
    public void Drop() => _client!.Shutdown(SocketShutdown.Send);

    public void Send(ReadOnlySpan<byte> bytes) => _client!.Send(bytes);
    public void Send(BaseMessage message) => Send(Frame(message));

    public void Greet(ushort commandKey, ushort lengthKey)
    {
        Send(new GS2U_InitMsg { m_serverTime = 1_700_000_000, m_cmdkey = commandKey, m_lenkey = lengthKey });
        (CommandKey, LengthKey) = (commandKey, lengthKey);
    }

    public static byte[] Frame(BaseMessage message)
    {
        var stream = new ByteStream();
        var writer = new FastBinaryWriter(stream);
        writer.Write((ushort)0);
        writer.Write(message.GetId());
        message.Serialize(writer);
        var frame = stream.ToArray();
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)frame.Length);
        return frame;
    }

    public bool HasMore => _client!.Available > 0;

    /// <summary>Waits for so many bytes.</summary>
    public byte[] Read(int count)
    {
        var bytes = new byte[count];
        for (var read = 0; read < count;)
        {
            var more = _client!.Receive(bytes, read, count - read, SocketFlags.None);
            if (more == 0) throw new EndOfStreamException("The client closed the connection.");
            read += more;
        }
        return bytes;
    }

    /// <summary>The next request, its header opened with the keys of this connection.</summary>
    public (ushort Id, byte[] Body) ReadRequest()
    {
        var header = Read(4);
        var length = BinaryPrimitives.ReadUInt16LittleEndian(header) ^ LengthKey;
        return ((ushort)(BinaryPrimitives.ReadUInt16LittleEndian(header.AsSpan(2)) ^ CommandKey), Read(length - 4));
    }

    public void Dispose()
    {
        _client?.Dispose();
        _listener.Dispose();
    }
}
