using System.Buffers;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;

namespace Mirad;

/// <summary>
/// Downloads files, or ranges of larger files, over HTTP, one at a time. Blocks the calling thread, which is faster for small files.
/// </summary>
public abstract partial class RangedTransfer
{
    /// <summary>Stands for the end of the file.</summary>
    public const long ToTheEnd = -1;

    /// <summary>The extension of a partial download, kept until its checksum is verified.</summary>
    public const string ContineDownloadFileExtName = ".carvane";

    private const int _BUFFER = 64 * 1024;
    private const int OutOfSpaceOnLinux = 28, OutOfSpaceOnWindows = unchecked((int)0x80070070);
    private const string UserAgent = "Mozilla/5.0 (Windows NT 5.1; rv:19.0) Gecko/20100101 Firefox/19.0";
    private const string SecureUserAgent = "Mozilla/4.0 (compatible; MSIE 6.0; Windows NT 5.2; SV1; .NET CLR 1.1.4322; .NET CLR 2.0.50727)";

    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(20), ReadTimeout = TimeSpan.FromSeconds(10);

    // No redirects, since they could lead a download of code to an unprotected server.
    private static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false,
        UseProxy = false,
        UseCookies = false,
        ConnectTimeout = ResponseTimeout,
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    private readonly Lock m_locker = new();
    private CancellationTokenSource? _requestIns;
    private bool _isAbortOption;

    /// <summary>The bytes that the last request has added to the file. Negative while a server repeats those before. Thread-safe.</summary>
    public long DownloadedSize { get; set; }

    public string DownloadUrl { get; set; } = "";

    /// <summary>The record of the file, if it has one. Its error code is set to the result.</summary>
    public MapFileData? MapFileData { get; set; }

    /// <summary>The checksum of a complete file with a record. Computed during the download, so that the file isn't read again.</summary>
    public string ReceivedMd5 { get; private set; } = "";

    /// <summary>The reason why the last request failed; empty if it succeeded.</summary>
    public string Failure { get; private set; } = "";

    public static bool IsDiskFull(Exception e) => e.HResult is OutOfSpaceOnLinux or OutOfSpaceOnWindows;

    /// <summary>Opens the partial file of a download at its end.</summary>
    /// <param name="size">The expected size. A file that has already reached it must have failed its check, so it is truncated to 0.</param>
    public static FileStream OpenPart(string path, long size)
    {
        // Unbuffered and synchronous: writing a few KiB to the system's cache takes less time than a thread switch.
        var part = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read, 0);
        if (part.Length >= size) part.SetLength(0);
        part.Position = part.Length;
        return part;
    }

    /// <summary>Thread-safe. If no download is running, the next one is aborted.</summary>
    public void Abort(AbortFinishCallback? callback)
    {
        lock (m_locker)
        {
            _isAbortOption = true;
            _requestIns?.Cancel();
        }
        callback?.Invoke(true);
    }

    /// <summary>Appends the bytes from begin to end, both inclusive, to the file. After a failure the received bytes stay in it.</summary>
    /// <param name="maxBytes">The file is truncated at this length.</param>
    protected TransferResult Fetch(string url, FileStream part, long begin, long end, long maxBytes = long.MaxValue)
    {
        (DownloadUrl, DownloadedSize, ReceivedMd5, Failure) = (url, 0, "", "");
        using var clock = new CancellationTokenSource(ResponseTimeout);
        lock (m_locker)
        {
            _requestIns = clock;
            if (_isAbortOption) clock.Cancel();
        }
        TransferResult result;
        try
        {
            result = requestData(part, begin, end, maxBytes, clock) ? TransferResult.Complete : TransferResult.Failed;
        }
        catch (Exception e) when (WebTools.IsNoAnswer(e) || e is IOException)
        {
            result = IsDiskFull(e) ? TransferResult.DiskFull : TransferResult.Failed;
            Failure = Explain(e);
        }
        lock (m_locker)
        {
            if (_isAbortOption) result = TransferResult.Aborted;
            (_requestIns, _isAbortOption) = (null, false);
        }
        return result;
    }

    // Certificate errors are described by the inner exceptions.
    private static string Explain(Exception failure)
    {
        if (failure is OperationCanceledException) return "The server didn't respond in time.";
        var reasons = failure.Message;
        for (var inner = failure.InnerException; inner is not null; inner = inner.InnerException)
            if (!reasons.Contains(inner.Message)) reasons += " " + inner.Message;
        return reasons;
    }

    private static HttpRequestMessage CreateRequest(string url)
    {
        var request = new HttpRequestMessage(HttpMethod.Get, url);
        request.Headers.TryAddWithoutValidation("User-Agent", url.StartsWith("https://", StringComparison.Ordinal) ? SecureUserAgent : UserAgent);
        return request;
    }

    private static void SetRange(HttpRequestMessage request, long begin, long end)
    {
        if (begin > 0 || end != ToTheEnd)
            request.Headers.Range = new RangeHeaderValue(begin, end == ToTheEnd ? null : end);
    }

    private bool requestData(FileStream part, long begin, long end, long maxBytes, CancellationTokenSource clock)
    {
        var size = end == ToTheEnd ? maxBytes : part.Position + end - begin + 1;
        using var sum = MapFileData is null ? null : HashExistingBytes(part);
        // An empty file can't be requested by a range.
        if (part.Position < size)
        {
            using var request = CreateRequest(DownloadUrl);
            SetRange(request, begin, end);
            using var response = Client.Send(request, HttpCompletionOption.ResponseHeadersRead, clock.Token);
            using var body = response.Content.ReadAsStream(clock.Token);
            if (!IsRange(response, begin) && !(IsWholeFile(response, begin, end, part) && Skip(body, begin, clock)))
            {
                Failure = $"The server responded with {(int)response.StatusCode} {response.ReasonPhrase} instead of the bytes from {begin} on.";
                return false;
            }
            Copy(body, part, size, sum, clock);
        }
        ReceivedMd5 = sum is null ? "" : Convert.ToHexStringLower(sum.GetHashAndReset());
        if (end == ToTheEnd || part.Position == size) return true;
        Failure = $"The response ended {size - part.Position} bytes too early.";
        return false;
    }

    private static bool IsRange(HttpResponseMessage response, long begin) =>
        response.StatusCode == HttpStatusCode.PartialContent && response.Content.Headers.ContentRange?.From == begin;

    // A server without range support sends the whole file, which only helps if all of it was requested.
    private static bool IsWholeFile(HttpResponseMessage response, long begin, long end, FileStream part) =>
        response.StatusCode == HttpStatusCode.OK && begin == part.Position && end == ToTheEnd;

    /// <summary>Reads over the bytes that are there already. False if there are fewer, as in the login page of a public Wi-Fi.</summary>
    private bool Skip(Stream body, long count, CancellationTokenSource clock)
    {
        var buffer = new byte[_BUFFER];
        // They arrive again, so the progress begins anew.
        DownloadedSize = -count;
        while (count > 0)
        {
            var read = Read(body, buffer, count, clock);
            if (read == 0) return false;
            DownloadedSize += read;
            count -= read;
        }
        return true;
    }

    private static int Read(Stream body, byte[] buffer, long most, CancellationTokenSource clock)
    {
        clock.CancelAfter(ReadTimeout);
        // Only an asynchronous read can be cancelled.
        return body.ReadAsync(buffer, 0, (int)Math.Min(buffer.Length, most), clock.Token).GetAwaiter().GetResult();
    }

    private static IncrementalHash HashExistingBytes(FileStream part)
    {
        var sum = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        if (part.Position == 0) return sum;
        part.Position = 0;
        var buffer = new byte[_BUFFER];
        while (part.Read(buffer) is > 0 and var count) sum.AppendData(buffer, 0, count);
        return sum;
    }

    private void Copy(Stream body, FileStream part, long size, IncrementalHash? sum, CancellationTokenSource clock)
    {
        var buffer = ArrayPool<byte>.Shared.Rent(_BUFFER);
        try
        {
            while (part.Position < size)
            {
                var count = Read(body, buffer, size - part.Position, clock);
                if (count == 0) return;
                DownloadedSize += count;
                Interlocked.Add(ref s_received, count);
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

public enum TransferResult { Complete, Failed, Aborted, DiskFull }
