/*
 * Answers web requests from memory so that tests can check a download client against ranges,
 * redirects, missing files and broken connections. The constructor picks a free port and starts
 * ServeAsync, which takes one request after another and passes it to Answer. Tests steer the
 * answers through the settable properties, which are read anew per request, and afterwards inspect
 * Ranges and Bodies to see what the client sent.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Mirad.Tests;

/// <summary>Serves a pack on the loopback address, in the way that a test wants.</summary>
public sealed class ContentServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public ContentServer(byte[] pack)
    {
        Pack = pack;
        // Port 0 lets the system choose a free port. The probe must be closed before the listener
        // starts, since both use the same one.
        using (var probe = new TcpListener(OwnAddress.Value, 0))
        {
            probe.Start();
            Url = $"http://{OwnAddress.Value}:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        _listener.Prefixes.Add(Url);
        _listener.Start();
        _ = Task.Run(ServeAsync);
    }

    /// <summary>
    /// Can be swapped between requests; the next answer takes the new bytes.
    /// </summary>
    public byte[] Pack { get; set; }
    public string Url { get; }

    /// <summary>What lies under names of its own. Every other address is the pack's.</summary>
    public Dictionary<string, byte[]> Files { get; } = [];

    /// <summary>The name of a file that is missing.</summary>
    public string? Missing { get; set; }

    /// <summary>
    /// When false, a Range header is still recorded but the whole content is sent with status 200.
    /// </summary>
    public bool KnowsRanges { get; set; } = true;

    /// <summary>
    /// When false, the answer is chunked and the client does not learn its length beforehand.
    /// </summary>
    public bool StatesLength { get; set; } = true;

    public string? ContentType { get; set; }

    /// <summary>Sends everybody to another address.</summary>
    public bool IsMoved { get; set; }

    /// <summary>The connection ends after so many bytes.</summary>
    public int BreaksAfter { get; set; } = int.MaxValue;

    /// <summary>
    /// One entry per request in order of arrival, null when there was no Range header. Answer locks
    /// the list while it adds.
    /// </summary>
    public List<string?> Ranges { get; } = [];

    /// <summary>What came with the requests.</summary>
    public ConcurrentQueue<string> Bodies { get; } = [];

    public void Dispose() => _listener.Close();

    /// <summary>
    /// A client that hangs up makes Answer throw, and the loop goes on with the next request.
    /// Dispose makes the waiting call throw too, but then IsListening is false and the loop ends.
    /// </summary>
    private async Task ServeAsync()
    {
        while (_listener.IsListening)
        {
            try
            {
                var context = await _listener.GetContextAsync();
                Answer(context);
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException or IOException or InvalidOperationException) { }
        }
    }

    private void Answer(HttpListenerContext context)
    {
        var range = context.Request.Headers["Range"];
        lock (Ranges)
            Ranges.Add(range);
        Bodies.Enqueue(new StreamReader(context.Request.InputStream).ReadToEnd());
        // Comes before any look at the name, so the new address is redirected as well while
        // IsMoved is set.
        if (IsMoved)
        {
            context.Response.Redirect(Url + "elsewhere");
            context.Response.Close();
            return;
        }
        var name = context.Request.Url!.AbsolutePath[1..];
        if (name == Missing)
        {
            context.Response.StatusCode = 404;
            context.Response.Close();
            return;
        }
        var pack = Files.GetValueOrDefault(name, Pack);
        int from = 0, to = pack.Length - 1;
        if (range is not null && KnowsRanges)
        {
            // For 50 bytes, "bytes=10-" gives 10 to 49 and "bytes=0-99" is cut to 0 to 49.
            // "bytes=50-" starts behind the end and gets status 416.
            var parts = range["bytes=".Length..].Split('-');
            from = int.Parse(parts[0]);
            to = parts[1].Length > 0 ? Math.Min(int.Parse(parts[1]), to) : to;
            if (from > to)
            {
                context.Response.StatusCode = 416;
                context.Response.Close();
                return;
            }
            context.Response.StatusCode = 206;
            context.Response.Headers["Content-Range"] = $"bytes {from}-{to}/{pack.Length}";
        }
        context.Response.ContentType = ContentType;
        if (StatesLength) context.Response.ContentLength64 = to - from + 1;
        else context.Response.SendChunked = true;
        context.Response.OutputStream.Write(pack, from, Math.Min(BreaksAfter, to - from + 1));
        // With 10 bytes to send, BreaksAfter 9 writes nine and aborts, while 10 writes them all
        // and closes normally.
        if (BreaksAfter <= to - from)
            context.Response.Abort();
        else
            context.Response.Close();
    }
}
