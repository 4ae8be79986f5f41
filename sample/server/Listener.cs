using System.Net;
using System.Net.Sockets;

namespace Mirad.Sample;

/// <summary>Takes connections on one port and tells the loop of each.</summary>
public sealed class Listener : IDisposable
{
    private readonly TcpListener _listener;

    /// <param name="port">0 takes a free one.</param>
    public Listener(IPAddress address, int port, Loop loop, Action<Peer> arrived)
    {
        _listener = new(address, port);
        _listener.Start();
        _ = AcceptAsync(loop, arrived);
    }

    public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

    private async Task AcceptAsync(Loop loop, Action<Peer> arrived)
    {
        try
        {
            while (true)
            {
                var socket = await _listener.AcceptSocketAsync();
                socket.NoDelay = true;
                socket.SendTimeout = 2000; // A client that reads nothing must not hold up the others.
                loop.Post(() => arrived(new(socket, loop)));
            }
        }
        catch (Exception failure) when (failure is SocketException or ObjectDisposedException)
        {
            // The server ends.
        }
    }

    public void Dispose() => _listener.Dispose();
}
