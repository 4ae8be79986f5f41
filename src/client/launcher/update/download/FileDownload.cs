using Common;
using Tamsik.Update.Flow;
using Tamsik.Update.Log;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Downloads whole files from the content server, one at a time, with a few retries.</summary>
public sealed class FileDownload : Download
{
    private const int _RETRAY_TIMES = 3;

    /// <summary>In milliseconds, between two attempts.</summary>
    private const int _SLEEP_TIME = 500;

    /// <summary>In bytes; far larger than any real file list.</summary>
    public const long MaxListSize = 64 << 20;

    /// <summary>For programs, which only the disk limits.</summary>
    public const long AnyLength = long.MaxValue - 1;

    // Of a file whose length the server doesn't state.
    private long _maxUnknownLength = MaxListSize;

    /// <summary>0 if unknown.</summary>
    public long TotalSize { get; private set; }

    /// <summary>The bytes of the file that earlier attempts downloaded.</summary>
    public long ExistFileSize { get; private set; }

    public bool Downloading { get; private set; }

    public static long LengthOf(string file) => new FileInfo(file) is { Exists: true } info ? info.Length : 0;

    /// <summary>Of the last file. Thread-safe.</summary>
    public void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        (url, total, downloaded) = (DownloadUrl, TotalSize, DownloadedSize + ExistFileSize);

    /// <summary>Downloads from the current server. Returns one of the launcher's codes, or 0 if the file never had the expected length.</summary>
    /// <param name="targetLen">0 if unknown.</param>
    /// <param name="isContinue">Continues a partial download.</param>
    /// <param name="maxUnknownLength">Limits a file whose length is unknown.</param>
    public int DownloadUseBackCdn(string savePath, string url, long targetLen, bool isContinue, long maxUnknownLength = MaxListSize)
    {
        _maxUnknownLength = maxUnknownLength;
        return DownloadFrom(OnCurrentServer(url), savePath, targetLen, isContinue);
    }

    /// <summary>Downloads from this address, not from the current server.</summary>
    public int DownloadFrom(string url, string savePath, long targetLen, bool isContinue)
    {
        (Downloading, DownloadUrl) = (true, url);
        var ret = DownloadFileEx(savePath, targetLen, url, isContinue);
        Downloading = false;
        return ret;
    }

    /// <summary>
    /// Verifies a downloaded file with the signature from beside it. If the signature can't be downloaded, returns the code of that failure.
    /// </summary>
    public int CheckSignature(string file, string url)
    {
        var signature = file + CodeSignature.Extension;
        var ret = DownloadUseBackCdn(signature, CodeSignature.AddressOf(url), 0, false);
        if (ret > 0 && !CodeSignature.Verify(VersionFileNames.NameAt(url), file, signature)) ret = RET_FAIL_RES_FILE_MD5_ERROR;
        File.Delete(signature);
        return ret;
    }

    public int DownloadFileEx(string savePath, long targetLen, string url, bool isContinue)
    {
        (TotalSize, DownloadedSize, ExistFileSize) = (targetLen, 0, 0);
        if (targetLen > 0 && LengthOf(savePath) == targetLen)
        {
            ExistFileSize = targetLen;
            return RET_SUCCESS;
        }
        for (var tries = 1; ; tries++)
        {
            // Without the expected length, a partial file can't be told from a complete one of another version, so the download restarts.
            var ret = DownloadFile(savePath, url, isContinue && targetLen > 0);
            if (ret > 0 && (targetLen > 0 ? LengthOf(savePath) != targetLen : LengthOf(savePath) > _maxUnknownLength))
            {
                // The download is complete but has the wrong length, so it is another file.
                UpdateLog.FAILURE_LOG($"{url} has {LengthOf(savePath)} bytes instead of {targetLen}.");
                File.Delete(savePath);
                ret = RET_INIT;
            }
            if (ret is > 0 or RET_SKIP_BY_ABORT || tries == _RETRAY_TIMES) return ret;
            Thread.Sleep(_SLEEP_TIME);
        }
    }

    /// <summary>Makes one attempt.</summary>
    public int DownloadFile(string savePath, string url, bool isContinue)
    {
        UpdateLog.INFO_LOG($"HttpDownload DownloadFile(string strFileName, string url, bool isContinue = true) : {savePath},{url},{isContinue}");
        var maxLength = TotalSize > 0 ? TotalSize : _maxUnknownLength;
        try
        {
            FileUtils.CreateDirectory(savePath);
            var file = OpenPart(savePath, isContinue ? maxLength : 0);
            (DownloadedSize, ExistFileSize) = (0, file.Length);
            // One byte more than expected shows a file that is too long.
            return HttpDownload(url, file, ExistFileSize, ToTheEnd, maxLength + 1);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return CodeOf(e);
        }
    }
}
