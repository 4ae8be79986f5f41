using System.Collections.Concurrent;

namespace Mirad;

/// <summary>
/// Downloads files while the game runs, those that are needed now before the rest. Its threads only fetch: what became of a file is taken over on
/// the main thread, so that nobody there sees a file as arrived before the catalogue knows of it.
/// </summary>
public static class BackDownload
{
    private const int _RETRAY_TIMES = 3;
    private const int MostKeptMemory = 6_291_456;

    private static readonly List<HttpDownload> _httpInsList = [];
    private static readonly Lock m_locker = new();
    private static readonly ConcurrentQueue<MapFileData> s_finished = new();

    // Not here yet, and those of them that are needed now. The pool's queues cannot tell: a file may wait on both levels.
    private static readonly HashSet<MapFileData> s_missing = [], s_urgent = [];

    private static UpdateAction<string, bool, object>? _finishDownloadCallback;

    /// <summary>Null until <see cref="InitPool"/>.</summary>
    public static ThreadMapDataPool<DataLevel>? ThreadPool { get; private set; }

    /// <summary>In this run.</summary>
    public static long TotalDownloadedSize { get; private set; }

    /// <summary>Only the first call counts.</summary>
    /// <param name="callback">Hears of the end of each try, on the main thread: the path, whether it went well, and the record.</param>
    public static void InitPool(int cpuCoreCount, UpdateAction<string, bool, object> callback)
    {
        if (ThreadPool is not null) return;
        _finishDownloadCallback = callback;
        HttpDownload.ResetDownloadedSize();
        ThreadPool = new(cpuCoreCount, DownloadAction);
        ResourcesMemoryBlockManager.sharedInstance.SetMaxMemeorySizeLimit(MostKeptMemory);
    }

    /// <summary>Ends it for this game, and waits until no thread writes any more.</summary>
    public static void AbortAll(AbortFinishCallback? callback)
    {
        if (ThreadPool is not { } pool) return;
        pool.WaitForFinish();
        PauseLevel(DataLevel.All);
        pool.WaitForWorkers();
        s_finished.Clear();
        s_missing.Clear();
        s_urgent.Clear();
        (ThreadPool, TotalDownloadedSize) = (null, 0);
        callback?.Invoke(true);
    }

    /// <summary>Guards whether a record is on its way and whether it has arrived.</summary>
    public static Lock GetLocker() => ThreadPool?.Locker ?? m_locker;

    public static bool IsPaused() => ThreadPool?.IsPaused() ?? true;

    public static bool IsBaseResPaused() => ThreadPool?.IsBaseResPaused() ?? true;

    public static bool IsHighPriorityResPaused() => ThreadPool?.IsHighPriorityResPaused() ?? true;

    /// <summary>Whether all files have arrived, on any level.</summary>
    public static bool IsBaseResDownloadFinish() => ThreadPool is not null && s_missing.Count == 0;

    public static bool IsHighProrityResDownloadFinish() => ThreadPool is not null && s_urgent.Count == 0;

    /// <summary>The files of a level that are not here yet.</summary>
    public static int GetDataCount(DataLevel level) => level switch
    {
        DataLevel.High => s_urgent.Count,
        DataLevel.Low => s_missing.Count - s_urgent.Count,
        _ => 0,
    };

    public static bool IsDateLevelDownloading(DataLevel level)
    {
        lock (m_locker)
            return _httpInsList.Exists(ins => ins.MapFileData!.DataLevel == level);
    }

    /// <summary>Does nothing for a file that is here, or waits on that level already.</summary>
    public static void AddDataToPool(MapFileData data, DataLevel level)
    {
        if (data.Downloaded || !(level == DataLevel.High ? s_urgent : s_missing).Add(data)) return;
        s_missing.Add(data);
        data.DataLevel = level;
        ThreadPool?.AddData(data, level, false);
    }

    public static void AddDataToLowPool(MapFileData data)
    {
        s_missing.Add(data);
        data.DataLevel = DataLevel.Low;
        ThreadPool?.AddData(data, DataLevel.Low, false);
    }

    /// <summary>It comes before the others of its level.</summary>
    public static void AddFailDataToPool(MapFileData data) => ThreadPool?.AddData(data, data.DataLevel, true);

    /// <summary>Drops what waits on a level. What was needed now takes its turn with the rest again.</summary>
    public static void ClearData(DataLevel level)
    {
        ThreadPool?.ClearData(level);
        if (level == DataLevel.Low)
            s_missing.RemoveWhere(data => !data.Downloading && !s_urgent.Contains(data));
        else if (level == DataLevel.High)
        {
            foreach (var data in s_urgent) AddDataToLowPool(data);
            s_urgent.Clear();
        }
    }

    public static void PauseAll()
    {
        ThreadPool?.Pause();
        PauseLevel(DataLevel.All);
    }

    public static void ResumeAll() => ResumeLevel(DataLevel.All);

    /// <summary>Also breaks off what is on its way. That goes on later from where it stopped.</summary>
    public static void PauseLevel(DataLevel level)
    {
        ThreadPool?.PauseLevel(level);
        AbortHttp(level);
    }

    public static void ResumeLevel(DataLevel level)
    {
        ThreadPool?.ResumeLevel(level);
        ThreadPool?.Resume();
    }

    /// <summary>Takes over what the threads have finished. Once a frame.</summary>
    public static void Update()
    {
        for (var left = s_finished.Count; left > 0 && s_finished.TryDequeue(out var data); left--)
        {
            var isHere = data.ErrorCode == CodeDefine.RET_SUCCESS;
            lock (GetLocker())
                (data.Downloaded, data.Downloading) = (isHere, false);
            if (isHere)
                MarkDownloaded(data);
            else
                Requeue(data);
            _finishDownloadCallback?.Invoke(data.FullPath, isHere, data);
        }
    }

    private static void MarkDownloaded(MapFileData data)
    {
        s_missing.Remove(data);
        s_urgent.Remove(data);
        TotalDownloadedSize += data.FileSize;
    }

    private static void Requeue(MapFileData data)
    {
        // A paused download is no reason to change servers.
        if (data.ErrorCode != CodeDefine.RET_SKIP_BY_ABORT) HttpDownload.SwitchBackupCdns();
        AddFailDataToPool(data);
    }

    private static void DownloadAction(MapFileData state)
    {
        state.ErrorCode = CodeDefine.RET_INIT;
        try
        {
            DownloadMapData(state, state.FullPath);
        }
        finally
        {
            s_finished.Enqueue(state);
        }
    }

    private static void DownloadMapData(MapFileData fileData, string saveFilePath)
    {
        for (var tries = 0; tries < _RETRAY_TIMES; tries++)
            if (DownloadUseBackCdn(fileData, saveFilePath) is CodeDefine.RET_SUCCESS or CodeDefine.RET_SKIP_BY_ABORT)
                return;
    }

    private static int DownloadUseBackCdn(MapFileData data, string saveFilePath) =>
        DownloadFile(data, HttpDownload.OnCurrentServer(data.ResUrl), saveFilePath, data.DataBegin, data.DataEnd);

    private static int DownloadFile(MapFileData data, string url, string saveFilePath, long begin, long end)
    {
        var ins = new HttpDownload { MapFileData = data };
        AddIns(ins);
        try
        {
            return ins.StartDownload(url, saveFilePath, begin, end, data.ArgObj is FileClasses { m_bundleMode: BundleLoadMode.Decompressed });
        }
        finally
        {
            RemoveIns(ins);
        }
    }

    private static void AddIns(HttpDownload ins)
    {
        lock (m_locker)
        {
            _httpInsList.Add(ins);
            // The level may have been paused after the file left the queue and before it was added to this list.
            if (ThreadPool!.IsLevelPaused(ins.MapFileData!.DataLevel)) ins.Abort(null);
        }
    }

    private static void RemoveIns(HttpDownload ins)
    {
        lock (m_locker)
            _httpInsList.Remove(ins);
    }

    private static void AbortHttp(DataLevel level)
    {
        lock (m_locker)
            foreach (var ins in _httpInsList)
                if (level == DataLevel.All || ins.MapFileData!.DataLevel == level) ins.Abort(null);
    }
}
