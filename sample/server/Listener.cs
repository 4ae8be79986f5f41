using System.Net;
using System.Net.Sockets;

namespace Mirad.Sample;

/// <summary>Takes connections on one port and tells the loop of each.</summary>
public sealed class Listener : IDisposable
{
    private readonly TcpListener _listener;
    private readonly Loop _loop;
    private readonly HashSet<Peer> _peers = [];

    /// <param name="port">0 takes a free one.</param>
    public Listener(IPAddress address, int port, Loop loop, Action<Peer> arrived)
    {
        _loop = loop;
        _listener = new(address, port);
        _listener.Start();
        _ = AcceptAsync(arrived);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    private async Task AcceptAsync(Action<Peer> arrived)
    {
        try
        {
            while (true)
            {
                var socket = await _listener.AcceptSocketAsync();
                socket.NoDelay = true;
                socket.SendTimeout = 2000; // A client that reads nothing must not hold up the others.
                _loop.Post(() => arrived(Keep(new(socket, _loop))));
            }
        }
        catch (Exception failure) when (failure is SocketException or ObjectDisposedException)
        {
            // The server ends.
        }
    }

    private Peer Keep(Peer peer)
    {
        _peers.Add(peer);
        peer.Closed += () => _peers.Remove(peer);
        return peer;
    }

    /// <summary>Ends all connections too, which makes the game server write down where everybody stands.</summary>
    public void Dispose()
    {
        _listener.Dispose();
        _loop.Post(() => _peers.ToList().ForEach(peer => peer.Close()));
    }
}
