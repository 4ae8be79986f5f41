using Common;
using Mirad;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Fetches a whole file from the content server, with a few tries.</summary>
public static class FileDownload
{
    private const int Tries = 3;
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(500);

    /// <summary>Goes on with what an earlier try left. Gives one of the launcher's codes.</summary>
    /// <param name="targetLen">0 when it is not known; the file then begins anew.</param>
    public static int DownloadUseBackCdn(string savePath, string url, long targetLen, CancellationToken abort)
    {
        FileUtils.CreateDirectory(savePath);
        if (targetLen <= 0)
            File.Delete(savePath);
        for (var tries = 1; ; tries++)
        {
            var end = targetLen > 0 ? targetLen - 1 : RangedTransfer.ToTheEnd;
            var result = RangedTransfer.FetchAsync(HttpDownload.OnCurrentServer(url), savePath, 0, end, null, abort).GetAwaiter().GetResult();
            if (result != TransferResult.Failed || tries == Tries)
                return CodeOf(result);
            abort.WaitHandle.WaitOne(Pause);
        }
    }

    private static int CodeOf(TransferResult result) => result switch
    {
        TransferResult.Complete => Codes.RET_SUCCESS,
        TransferResult.Aborted => Codes.RET_SKIP_BY_ABORT,
        TransferResult.DiskFull => Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT,
        _ => Codes.RET_FAIL_EXCEPTION_DOWNLOAD,
    };
}
