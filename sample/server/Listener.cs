using System.Net;
using System.Net.Sockets;

namespace Mirad.Sample;

/// <summary>Takes connections on one port and tells the loop of each.</summary>
public sealed class Listener : IDisposable
{
    private readonly TcpListener _listener;
    private readonly Loop _loop;
    private readonly Action<Peer> _arrived;
    private readonly HashSet<Peer> _peers = [];

    /// <param name="port">0 takes a free one.</param>
    public Listener(IPAddress address, int port, Loop loop, Action<Peer> arrived)
    {
        (_loop, _arrived) = (loop, arrived);
        _listener = new(address, port);
        _listener.Start();
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        loop.Reading += Read;
    }

    public int Port { get; }

    private void Read()
    {
        while (_listener.Pending()) Welcome(_listener.AcceptSocket());
        foreach (var peer in _peers.ToList()) peer.Read();
    }

    private void Welcome(Socket socket)
    {
        socket.NoDelay = true;
        socket.SendTimeout = 2000; // A client that reads nothing must not hold up the others.
        var peer = new Peer(socket, _loop);
        _peers.Add(peer);
        peer.Closed += () => _peers.Remove(peer);
        _arrived(peer);
    }

    /// <summary>Ends all connections too, which makes the game server write down where everybody stands.</summary>
    public void Dispose() => _loop.Post(() =>
    {
        _loop.Reading -= Read;
        _listener.Dispose();
        _peers.ToList().ForEach(peer => peer.Close());
    });
}
