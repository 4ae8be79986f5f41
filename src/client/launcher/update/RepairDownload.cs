using Mirad;
using Codes = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Fetches many files out of the packs of the content server, over several connections.</summary>
public sealed class RepairDownload
{
    private const int Connections = 8;
    private const int Passes = 3;

    /// <summary>With more failures than this, it is the server and not the files.</summary>
    private const int MostFailures = 10;

    private static readonly TimeSpan PauseAfterFailure = TimeSpan.FromMilliseconds(200);

    private long _before;

    /// <summary>In bytes, with what earlier runs left.</summary>
    public long Received => _before + HttpDownload.MutiDownloadedSize;

    /// <summary>Each file ends at its full path once it passed its check. Gives one of the launcher's codes.</summary>
    public int DownloadFileByMultiThread(List<MapFileData> files, CancellationToken abort)
    {
        HttpDownload.ResetDownloadedSize();
        _before = files.Sum(file => FileDownload.LengthOf(file.FullPath + HttpDownload.ContineDownloadFileExtName));
        for (var pass = 1; ; pass++)
        {
            var failed = Fetch(files, abort);
            if (abort.IsCancellationRequested)
                return Codes.RET_SKIP_BY_ABORT;
            if (failed.Count == 0)
                return Codes.RET_SUCCESS;
            if (failed.Exists(file => file.ErrorCode == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT))
                return Codes.RET_FAIL_DISK_SPACE_INSUFFICIENT;
            if (pass == Passes || failed.Count > MostFailures)
                return Codes.RET_FAIL;
            files = failed;
        }
    }

    private static List<MapFileData> Fetch(List<MapFileData> files, CancellationToken abort)
    {
        var failed = new List<MapFileData>();
        var pool = new WorkerPool<MapFileData>(Math.Min(Connections, files.Count), file =>
        {
            if (!IsHopeless() && Fetch(file, abort))
                return;
            lock (failed)
                failed.Add(file);
        }, name: "Update");
        foreach (var file in files)
            pool.Add(file);
        pool.Finish();
        return failed;

        bool IsHopeless()
        {
            lock (failed)
                return abort.IsCancellationRequested || failed.Count > MostFailures;
        }
    }

    private static bool Fetch(MapFileData file, CancellationToken abort)
    {
        var download = new HttpDownload(file);
        using var end = abort.Register(download.Abort);
        if (download.StartDownload(HttpDownload.OnCurrentServer(file.ResUrl), file.FullPath) == CodeDefine.RET_SUCCESS)
            return true;
        abort.WaitHandle.WaitOne(PauseAfterFailure);
        return false;
    }
}
