using System.Collections.Concurrent;

namespace Mirad;

/// <summary>
/// Downloads files while the game runs, urgent ones first. Its threads only download. The results are applied on the main thread, so that no file
/// counts as downloaded there before the catalogue is updated.
/// </summary>
public static class BackDownload
{
    private const int _RETRAY_TIMES = 3;
    private const int MaxPooledMemory = 6_291_456;

    /// <summary>The pause after a file's first failure, in seconds. Each further one doubles it.</summary>
    private const float FirstPause = 5;

    /// <summary>The longest pause. That after a damaged file is longer, since each attempt costs as much data as a good one.</summary>
    private const float MaxPause = 40, MaxPauseOfDamaged = 3600;

    private static readonly List<HttpDownload> _httpInsList = [];
    private static readonly Lock m_locker = new();
    private static readonly ConcurrentQueue<(MapFileData File, string Url)> s_finished = new();

    // All missing files, and the urgent ones. The pool's queues can't be counted for this, since a file may be queued on both levels.
    private static readonly HashSet<MapFileData> s_missing = [], s_urgent = [];

    // How often each missing file has failed, and the end of the pauses that go on.
    private static readonly Dictionary<MapFileData, int> s_failures = [];
    private static readonly Dictionary<MapFileData, float> s_resting = [];

    private static UpdateAction<string, bool, object>? _finishDownloadCallback;

    /// <summary>Null until <see cref="InitPool"/>.</summary>
    public static ThreadMapDataPool<DataLevel>? ThreadPool { get; private set; }

    /// <summary>The bytes downloaded in this run.</summary>
    public static long TotalDownloadedSize { get; private set; }

    /// <summary>Later calls do nothing.</summary>
    /// <param name="callback">Called on the main thread at the end of each attempt, with the path, the success and the record.</param>
    public static void InitPool(int cpuCoreCount, UpdateAction<string, bool, object> callback)
    {
        if (ThreadPool is not null) return;
        _finishDownloadCallback = callback;
        HttpDownload.ResetDownloadedSize();
        ThreadPool = new(cpuCoreCount, DownloadAction);
        ResourcesMemoryBlockManager.sharedInstance.SetMaxMemeorySizeLimit(MaxPooledMemory);
    }

    /// <summary>Stops the download, and waits until no thread is writing.</summary>
    public static void AbortAll(AbortFinishCallback? callback)
    {
        if (ThreadPool is not { } pool) return;
        pool.WaitForFinish();
        PauseLevel(DataLevel.All);
        pool.WaitForWorkers();
        s_finished.Clear();
        s_missing.Clear();
        s_urgent.Clear();
        s_failures.Clear();
        s_resting.Clear();
        (ThreadPool, TotalDownloadedSize) = (null, 0);
        callback?.Invoke(true);
    }

    /// <summary>Guards the records' downloading and downloaded flags.</summary>
    public static Lock GetLocker() => ThreadPool?.Locker ?? m_locker;

    public static bool IsPaused() => ThreadPool?.IsPaused() ?? true;

    public static bool IsBaseResPaused() => ThreadPool?.IsBaseResPaused() ?? true;

    public static bool IsHighPriorityResPaused() => ThreadPool?.IsHighPriorityResPaused() ?? true;

    /// <summary>True if the files of all levels are downloaded.</summary>
    public static bool IsBaseResDownloadFinish() => ThreadPool is not null && s_missing.Count == 0;

    public static bool IsHighProrityResDownloadFinish() => ThreadPool is not null && s_urgent.Count == 0;

    /// <summary>True if every missing file has failed and waits for its next attempt.</summary>
    public static bool IsResting => s_resting.Count > 0 && s_resting.Count == s_missing.Count;

    /// <summary>True if the file came with a wrong checksum from every server, and waits for its next attempt.</summary>
    public static bool IsDamaged(MapFileData file) => file.ErrorCode == CodeDefine.RET_FAIL && s_resting.ContainsKey(file)
        && s_failures.GetValueOrDefault(file) >= (HttpDownload.BackupCdn?.Length ?? 1);

    /// <summary>The number of missing files of a level.</summary>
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

    /// <summary>Ignores files that are downloaded or already queued on that level.</summary>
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

    /// <summary>Queues the file before the others of its level.</summary>
    public static void AddFailDataToPool(MapFileData data) => ThreadPool?.AddData(data, data.DataLevel, true);

    /// <summary>Clears the queue of a level. Urgent files go back to the queue of the rest.</summary>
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

    /// <summary>Also aborts the running downloads. They resume later where they stopped.</summary>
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

    /// <summary>Applies the results of the threads. Called once a frame.</summary>
    public static void Update()
    {
        for (var left = s_finished.Count; left > 0 && s_finished.TryDequeue(out var finished); left--)
        {
            var (data, url) = finished;
            var isInstalled = data.ErrorCode == CodeDefine.RET_SUCCESS;
            lock (GetLocker())
                (data.Downloaded, data.Downloading) = (isInstalled, false);
            if (isInstalled)
                MarkDownloaded(data);
            else
                Requeue(data, url);
            _finishDownloadCallback?.Invoke(data.FullPath, isInstalled, data);
        }
        EndPauses(Clock.Time);
    }

    /// <summary>Ends the pauses after failures, because the player waits for the files.</summary>
    public static void RetryNow()
    {
        s_failures.Clear();
        EndPauses(float.MaxValue);
    }

    // Other files go first.
    private static void EndPauses(float now)
    {
        foreach (var (file, end) in s_resting)
            if (end <= now && s_resting.Remove(file) && s_missing.Contains(file)) ThreadPool?.AddData(file, file.DataLevel, false);
    }

    private static void MarkDownloaded(MapFileData data)
    {
        s_missing.Remove(data);
        s_urgent.Remove(data);
        s_failures.Remove(data);
        s_resting.Remove(data);
        TotalDownloadedSize += data.FileSize;
    }

    private static void Requeue(MapFileData data, string url)
    {
        // A paused download goes on where it stopped, and is no reason to change servers.
        if (data.ErrorCode == CodeDefine.RET_SKIP_BY_ABORT)
        {
            AddFailDataToPool(data);
            return;
        }
        // Another file may have failed there too, and changed the server already.
        if (url == HttpDownload.OnCurrentServer(data.ResUrl)) HttpDownload.SwitchBackupCdns();
        var failures = s_failures.GetValueOrDefault(data);
        var longest = data.ErrorCode == CodeDefine.RET_FAIL ? MaxPauseOfDamaged : MaxPause;
        s_failures[data] = failures + 1;
        s_resting[data] = Clock.Time + Math.Min(MathF.ScaleB(FirstPause, failures), longest);
    }

    private static void DownloadAction(MapFileData state)
    {
        state.ErrorCode = CodeDefine.RET_INIT;
        var url = "";
        try
        {
            for (var tries = 0; tries < _RETRAY_TIMES; tries++)
                if (DownloadUseBackCdn(state, out url) is CodeDefine.RET_SUCCESS or CodeDefine.RET_SKIP_BY_ABORT) return;
        }
        finally
        {
            s_finished.Enqueue((state, url));
        }
    }

    private static int DownloadUseBackCdn(MapFileData data, out string url) => DownloadFile(data, url = HttpDownload.OnCurrentServer(data.ResUrl));

    private static int DownloadFile(MapFileData data, string url)
    {
        var ins = new HttpDownload { MapFileData = data };
        AddIns(ins);
        try
        {
            return ins.StartDownload(url, data.FullPath, data.DataBegin, data.DataEnd,
                data.ArgObj is FileClasses { m_bundleMode: BundleLoadMode.Decompressed });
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
