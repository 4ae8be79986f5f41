using System.Net;
using System.Net.Sockets;

namespace Mirad.Sample;

/// <summary>Accepts connections on one port and reads from them on the loop's thread.</summary>
public sealed class Listener : IDisposable
{
    private readonly TcpListener _listener;
    private readonly Loop _loop;
    private readonly Action<Peer> _connected;
    private readonly HashSet<Peer> _peers = [];

    /// <param name="port">0 for any free port.</param>
    public Listener(IPAddress address, int port, Loop loop, Action<Peer> connected)
    {
        (_loop, _connected) = (loop, connected);
        _listener = new(address, port);
        // IPv4 too.
        if (address.Equals(IPAddress.IPv6Any)) _listener.Server.DualMode = true;
        try
        {
            _listener.Start();
        }
        catch (SocketException failure)
        {
            throw new ListenException(address, port, failure.SocketErrorCode);
        }
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        loop.Reading += Read;
    }

    public int Port { get; }

    private void Read()
    {
        while (_listener.Pending()) Accept(_listener.AcceptSocket());
        foreach (var peer in _peers.ToList()) peer.Read();
    }

    private void Accept(Socket socket)
    {
        socket.NoDelay = true;
        socket.Blocking = false; // A client that doesn't read must not block the others.
        var peer = new Peer(socket, _loop);
        _peers.Add(peer);
        peer.Closed += () => _peers.Remove(peer);
        _connected(peer);
    }

    /// <summary>Also closes all connections, so that the game server saves the players' positions.</summary>
    public void Dispose() => _loop.Post(() =>
    {
        _loop.Reading -= Read;
        _listener.Dispose();
        _peers.ToList().ForEach(peer => peer.Close());
    });
}
