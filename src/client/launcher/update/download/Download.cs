using Mirad;
using Tamsik.Update.Log;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Sends one request at a time to the content server and returns the launcher's result codes.</summary>
public class Download : RangedTransfer
{
    /// <summary>Appends the bytes from begin to end, both inclusive, to the file, and closes it.</summary>
    /// <param name="end"><see cref="RangedTransfer.ToTheEnd"/> for the rest of the file.</param>
    /// <param name="maxBytes">The file is truncated at this length.</param>
    public int HttpDownload(string url, FileStream outFile, long begin, long end, long maxBytes = long.MaxValue)
    {
        using var file = outFile;
        var ret = Fetch(url, file, begin, end, maxBytes) switch
        {
            TransferResult.Complete => RET_SUCCESS,
            TransferResult.Aborted => RET_SKIP_BY_ABORT,
            TransferResult.DiskFull => RET_FAIL_DISK_SPACE_INSUFFICIENT,
            _ => RET_FAIL_EXCEPTION_DOWNLOAD,
        };
        if (ret == RET_SKIP_BY_ABORT)
            UpdateLog.WARN_LOG("abort download : " + Thread.CurrentThread.Name);
        else if (ret != RET_SUCCESS)
            UpdateLog.FAILURE_LOG($"myRequest：{url}: {Failure}");
        MapFileData?.ErrorCode = ret;
        return ret;
    }

    /// <summary>The code for a file that could not be opened or moved.</summary>
    internal static int CodeOf(Exception failure)
    {
        UpdateLog.Caught("HttpDownload ", failure);
        return IsDiskFull(failure) ? RET_FAIL_DISK_SPACE_INSUFFICIENT : RET_FAIL;
    }
}
