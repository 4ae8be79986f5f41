using System.Buffers;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;

namespace Mirad;

/// <summary>Fetches files, or pieces of larger files, over HTTP, and goes on where an earlier try stopped.</summary>
public static class RangedTransfer
{
    /// <summary>The end of a whole file.</summary>
    public const long ToTheEnd = -1;

    private const int BufferSize = 64 * 1024;
    private const int OutOfSpaceOnLinux = 28;
    private const int OutOfSpaceOnWindows = unchecked((int)0x80070070);
    private static readonly TimeSpan ResponseTime = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan ReadTime = TimeSpan.FromSeconds(10);

    // A server that redirects could lead a download of code away from the connection that was checked.
    private static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseProxy = false,
        UseCookies = false,
        ConnectTimeout = ResponseTime,
    }) { Timeout = Timeout.InfiniteTimeSpan, DefaultRequestHeaders = { { "User-Agent", WebTools.DefaultUserAgent } } };

    /// <summary>
    /// Adds the bytes from <paramref name="begin"/> to <paramref name="end"/>, both included, to a part file, less those that it has already.
    /// What arrived stays in the file when the transfer breaks off. On the calling thread, which for a small file saves more time than it waits.
    /// </summary>
    /// <param name="sum">Takes in the whole part, so that nobody has to read it again.</param>
    /// <param name="mostBytes">A whole file is cut off at this length.</param>
    public static TransferResult Fetch(string url, string partFile, long begin, long end, TransferMeter? meter, CancellationToken abort,
        IncrementalHash? sum = null, long mostBytes = long.MaxValue)
    {
        try
        {
            // Written at once: a few KiB into the system's cache take less time than a change of thread.
            using var part = new FileStream(partFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read, 0);
            var size = end == ToTheEnd ? mostBytes : end - begin + 1;
            // A part that is whole already has failed its check, else it would not lie here.
            if (part.Length >= size)
                part.SetLength(0);
            part.Position = part.Length;

            using var request = new HttpRequestMessage(HttpMethod.Get, url);
            var first = begin + part.Position;
            if (first > 0 || end != ToTheEnd)
                request.Headers.Range = new RangeHeaderValue(first, end == ToTheEnd ? null : end);
            using var clock = CancellationTokenSource.CreateLinkedTokenSource(abort);
            clock.CancelAfter(ResponseTime);
            using var response = Client.Send(request, HttpCompletionOption.ResponseHeadersRead, clock.Token);
            if (!FitsRequest(response, first, begin, end, part))
                return TransferResult.Failed;
            if (sum is not null && part.Position > 0)
                AddStart(part, sum);
            using var body = response.Content.ReadAsStream(clock.Token);
            Copy(body, part, size, meter, sum, clock);
            return end == ToTheEnd || part.Position == size ? TransferResult.Complete : TransferResult.Failed;
        }
        catch (Exception e) when (e is HttpRequestException or IOException or OperationCanceledException or UnauthorizedAccessException or UriFormatException
            or InvalidOperationException or NotSupportedException)
        {
            return abort.IsCancellationRequested ? TransferResult.Aborted
                : e.HResult is OutOfSpaceOnLinux or OutOfSpaceOnWindows ? TransferResult.DiskFull
                : TransferResult.Failed;
        }
    }

    private static bool FitsRequest(HttpResponseMessage response, long first, long begin, long end, FileStream part)
    {
        if (response.StatusCode == HttpStatusCode.PartialContent)
            return response.Content.Headers.ContentRange?.From == first;
        // A server that knows no ranges sends everything, which only serves somebody who wants everything.
        if (response.StatusCode != HttpStatusCode.OK || begin != 0 || end != ToTheEnd)
            return false;
        part.SetLength(0);
        part.Position = 0;
        return true;
    }

    private static void AddStart(FileStream part, IncrementalHash sum)
    {
        part.Position = 0;
        var buffer = new byte[BufferSize];
        while (part.Read(buffer) is > 0 and var count)
            sum.AppendData(buffer, 0, count);
    }

    private static void Copy(Stream body, FileStream part, long size, TransferMeter? meter, IncrementalHash? sum, CancellationTokenSource clock)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(BufferSize);
        try
        {
            while (part.Position < size)
            {
                clock.CancelAfter(ReadTime);
                var wanted = (int)Math.Min(buffer.Length, size - part.Position);
                // Only this form of reading can be broken off.
                var count = body.ReadAsync(buffer, 0, wanted, clock.Token).GetAwaiter().GetResult();
                if (count == 0)
                    return;
                meter?.Add(count);
                part.Write(buffer, 0, count);
                sum?.AppendData(buffer, 0, count);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }
}
