using Common;
using Mirad;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Fetches whole files from the content server, one after the other and with a few tries.</summary>
public sealed class FileDownload
{
    private const int Tries = 3;
    private const long LongestUnknownFile = 64 << 20;

    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(500);

    private readonly TransferMeter _meter = new();
    private long _totalSize;
    private long _existFileSize;

    /// <summary>Of the last file, with what earlier tries left of it. From any thread.</summary>
    public (long Total, long Done) GetCurDownInfo() => (_totalSize, _existFileSize + _meter.Received);

    /// <summary>Goes on with what an earlier try left. Gives one of the launcher's codes.</summary>
    /// <param name="targetLen">0 when it is not known; the file then begins anew.</param>
    public int DownloadUseBackCdn(string savePath, string url, long targetLen, CancellationToken abort)
    {
        FileUtils.CreateDirectory(savePath);
        _totalSize = targetLen;
        for (var tries = 1; ; tries++)
        {
            var result = DownloadFile(savePath, HttpDownload.OnCurrentServer(url), abort);
            if (result != TransferResult.Failed || tries == Tries)
                return CodeOf(result);
            abort.WaitHandle.WaitOne(Pause);
        }
    }

    private TransferResult DownloadFile(string savePath, string url, CancellationToken abort)
    {
        var isKnown = _totalSize > 0;
        if (!isKnown)
            File.Delete(savePath);
        _meter.Reset();
        _existFileSize = LengthOf(savePath);
        if (isKnown && _existFileSize == _totalSize)
            return TransferResult.Complete;

        // One byte more than expected shows a file that is too long.
        var tooLong = isKnown ? _totalSize + 1 : LongestUnknownFile;
        var result = RangedTransfer.Fetch(url, savePath, 0, RangedTransfer.ToTheEnd, _meter, abort, mostBytes: tooLong);
        if (result != TransferResult.Complete || (isKnown ? LengthOf(savePath) == _totalSize : LengthOf(savePath) < tooLong))
            return result;
        // The server has said all that it has, and that is another file.
        File.Delete(savePath);
        return TransferResult.Failed;
    }

    public static long LengthOf(string file) => new FileInfo(file) is { Exists: true } info ? info.Length : 0;

    private static int CodeOf(TransferResult result) => result switch
    {
        TransferResult.Complete => Codes.RET_SUCCESS,
        TransferResult.Aborted => Codes.RET_SKIP_BY_ABORT,
        TransferResult.DiskFull => Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT,
        _ => Codes.RET_FAIL_EXCEPTION_DOWNLOAD,
    };
}
