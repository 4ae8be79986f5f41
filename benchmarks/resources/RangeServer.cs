/*
 * Serves byte ranges of one file from memory over HTTP on the local machine. The constructor
 * starts listening and accepts connections in the background, and each runs in its own Serve loop
 * that answers one request after another.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Mirad.Benchmarks;

/// <summary>An HTTP server for range requests to one file, with keep-alive.</summary>
internal sealed class RangeServer : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port, which is known only after Start; Url is built
    /// from it then.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly byte[] _file;

    public RangeServer(byte[] file)
    {
        _file = file;
        _listener.Start();
        Url = $"http://127.0.0.1:{((IPEndPoint)_listener.LocalEndpoint).Port}/";
        _ = Task.Run(async () =>
        {
            while (true) _ = Serve(await _listener.AcceptSocketAsync());
        });
    }

    public string Url { get; }

    /// <summary>
    /// Ends the accept loop, as its pending accept fails. Open connections last until the client
    /// closes them.
    /// </summary>
    public void Dispose() => _listener.Dispose();

    private async Task Serve(Socket socket)
    {
        socket.NoDelay = true;
        using var stream = new NetworkStream(socket, true);
        using var reader = new StreamReader(stream, Encoding.ASCII);
        long from = 0, to = 0;
        while (await reader.ReadLineAsync() is { } line)
        {
            if (line.StartsWith("Range: bytes=", StringComparison.OrdinalIgnoreCase))
            {
                var ends = line["Range: bytes=".Length..].Split('-');
                (from, to) = (long.Parse(ends[0]), long.Parse(ends[1]));
            }
            // Headers are skipped until the empty line that ends a request.
            if (line.Length > 0) continue;
            // Both ends are included: 0-99 is 100 bytes. A request must give both numbers.
            var size = (int)(to - from + 1);
            var head = Encoding.ASCII.GetBytes(
                $"HTTP/1.1 206 Partial Content\r\nContent-Length: {size}\r\nContent-Range: bytes {from}-{to}/{_file.Length}\r\n\r\n");
            await stream.WriteAsync((byte[])[.. head, .. _file.AsSpan((int)from, size)]);
        }
    }
}
