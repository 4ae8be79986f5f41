using Common;
using Mirad;
using Tamsik.Update.Log;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.Update.Download;

/// <summary>Downloads many files from the content server's packs, over several connections.</summary>
public sealed class RepairDownload
{
    private const int _MAX_THREAD_COUNT = 8;

    /// <summary>The number of passes over the list, and of attempts for each file in a pass.</summary>
    private const int _RETRAY_TIMES = 3;

    /// <summary>With more failures than this, the server is assumed to be the cause.</summary>
    private const int _MAX_ERROR_LIMIT = 10;

    /// <summary>In milliseconds, after a failed request.</summary>
    private const int _SLEEP_TIME = 200;

    private readonly Lock _locker = new();
    private readonly List<Download> _running = [];
    private readonly List<MapFileData> _failed = [];
    private HttpThreadPool<MapFileData>? _pool;
    private volatile bool _isAborted;

    /// <summary>The files of this pass.</summary>
    public int _totalDownloadFileCount { get; private set; }

    /// <summary>The files of this pass that are finished, successfully or not.</summary>
    public int _currentDownloadFileCount { get; private set; }

    /// <summary>
    /// Each file is moved to its full path after its checksum was verified. Returns one of the launcher's codes; the failed files stay in the list.
    /// </summary>
    public int DownloadFileByMultiThread(List<MapFileData>? mapFileDataList)
    {
        if (mapFileDataList is null) return RET_FAIL;
        UpdateMutiDownloadedSize(mapFileDataList);
        for (var pass = 1; ; pass++)
        {
            RunPass(mapFileDataList);
            if (_isAborted)
            {
                UpdateLog.DEBUG_LOG("abort repaire download!!!");
                _isAborted = false;
                return RET_SKIP_BY_ABORT;
            }
            mapFileDataList.Clear();
            mapFileDataList.AddRange(_failed);
            if (_failed.Count == 0) return RET_SUCCESS;
            UpdateLog.DEBUG_LOG("有文件下载失败" + _failed.Count); // "Some files failed to download"
            if (_failed.Exists(file => file.ErrorCode == RET_FAIL_DISK_SPACE_INSUFFICIENT))
                return RET_FAIL_DISK_SPACE_INSUFFICIENT;
            if (pass == _RETRAY_TIMES || _failed.Count > _MAX_ERROR_LIMIT) break;
        }
        UpdateLog.DEBUG_LOG($"更新失败，有{_failed.Count}个文件下载失败"); // "Update failed, ... files failed to download"
        return RET_FAIL;
    }

    /// <summary>Thread-safe. If no repair is running, the next one is aborted. Partial files are kept for a later run.</summary>
    public void AbortAll(AbortFinishCallback? callback)
    {
        lock (_locker)
        {
            _isAborted = true;
            _pool?.stop();
            foreach (var ins in _running) ins.Abort(null);
        }
        callback?.Invoke(true);
    }

    public void Clear()
    {
        _failed.Clear();
        (_totalDownloadFileCount, _currentDownloadFileCount) = (0, 0);
    }

    // The checksum keeps a later update from continuing another version of the file.
    private static string PartialPathOf(MapFileData file) => $"{file.FullPath}.{file.Md5}{RangedTransfer.ContineDownloadFileExtName}";

    // The progress bar starts with the bytes that earlier runs downloaded.
    private static void UpdateMutiDownloadedSize(List<MapFileData> mapFileDataList)
    {
        Download.MutiDownloadedSize = mapFileDataList.Sum(file => FileDownload.LengthOf(PartialPathOf(file)));
        UpdateLog.INFO_LOG("UpdateMutiDownloadedSize " + Download.MutiDownloadedSize);
    }

    private void RunPass(List<MapFileData> files)
    {
        Clear();
        _totalDownloadFileCount = files.Count;
        var pool = _pool = new(Math.Min(_MAX_THREAD_COUNT, files.Count), ThreadCallBack);
        foreach (var file in files) pool.addTask(file);
        pool.waitWhileWorking();
    }

    private void ThreadCallBack(MapFileData state)
    {
        bool hasTooManyFailures;
        lock (_locker)
            hasTooManyFailures = _failed.Count >= _MAX_ERROR_LIMIT;
        var ret = RET_FAIL;
        try
        {
            if (!_isAborted && !hasTooManyFailures) ret = DownloadMapData(state, PartialPathOf(state));
        }
        catch (Exception e)
        {
            ret = Download.CodeOf(e);
        }
        lock (_locker)
        {
            state.ErrorCode = ret;
            _currentDownloadFileCount += hasTooManyFailures ? 0 : 1;
            if (ret != RET_SUCCESS) _failed.Add(state);
        }
    }

    private int DownloadMapData(MapFileData fileData, string saveFilePath)
    {
        if (VersionFileNames.IsOwnFile(fileData.ReletePath)) return RET_SUCCESS;
        FileUtils.CreateDirectory(saveFilePath);
        var ret = fileData.IsCompleteAt(saveFilePath) ? RET_SUCCESS : RET_FAIL_EXCEPTION_DOWNLOAD;
        for (var tries = 0; tries < _RETRAY_TIMES && ret == RET_FAIL_EXCEPTION_DOWNLOAD; tries++)
            ret = HttpDownload(fileData, saveFilePath);
        if (ret == RET_SUCCESS) File.Move(saveFilePath, fileData.FullPath, true);
        return ret;
    }

    private int HttpDownload(MapFileData file, string saveFilePath)
    {
        var part = Download.OpenPart(saveFilePath, file.DataEnd - file.DataBegin + 1);
        var ins = new Download { MapFileData = file };
        AddIns(ins);
        var ret = ins.HttpDownload(Download.OnCurrentServer(file.ResUrl), part, file.DataBegin + part.Position, file.DataEnd);
        RemoveIns(ins);
        if (ret == RET_FAIL_EXCEPTION_DOWNLOAD) Thread.Sleep(_SLEEP_TIME);
        if (ret != RET_SUCCESS || ins.ReceivedMd5 == file.Md5) return ret;
        UpdateLog.FAILURE_LOG($"{file.ReletePath} has the wrong checksum.");
        Download.Discard(FileDownload.LengthOf(saveFilePath));
        File.Delete(saveFilePath);
        return RET_FAIL_RES_FILE_MD5_ERROR;
    }

    private void AddIns(Download ins)
    {
        lock (_locker)
        {
            _running.Add(ins);
            if (_isAborted) ins.Abort(null);
        }
    }

    private void RemoveIns(Download ins)
    {
        lock (_locker)
            _running.Remove(ins);
    }
}
