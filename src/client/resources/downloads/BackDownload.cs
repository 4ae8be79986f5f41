using System.Collections.Concurrent;

namespace Mirad;

/// <summary>
/// Downloads files while the game runs, those that are needed now before the rest. Its threads only fetch: what became of a file is taken over on
/// the main thread, so that nobody there sees a file as arrived before the catalogue knows of it. It begins paused.
/// </summary>
public sealed class BackDownload
{
    private const int _RETRAY_TIMES = 3;
    private const int MostKeptMemory = 6_291_456;

    private static readonly DataLevel[] Levels = [DataLevel.High, DataLevel.Low];

    private readonly ThreadMapDataPool _threadPool;
    private readonly Action<string, bool, object> _finishDownloadCallback;
    private readonly ConcurrentQueue<MapFileData> _ended = new();

    // For each level: cancelled for as long as it is paused.
    private readonly CancellationTokenSource[] _permits = [new(), new()];

    // Not here yet, and those of them that are needed now.
    private readonly HashSet<MapFileData> _open = [], _urgent = [];

    /// <param name="callback">Hears of the end of each try: the path, whether it went well, and the record.</param>
    public BackDownload(int threads, Action<string, bool, object> callback)
    {
        _finishDownloadCallback = callback;
        _threadPool = new(threads, DownloadAction);
        HttpDownload.ResetDownloadedSize();
        ResourcesMemoryBlockManager.sharedInstance.SetMaxMemeorySizeLimit(MostKeptMemory);
        PauseAll();
    }

    /// <summary>In this run.</summary>
    public long TotalDownloadedSize { get; private set; }

    public bool IsPaused() => _threadPool.IsPaused;

    public bool IsBaseResPaused() => PermitOf(DataLevel.Low).IsCancellationRequested;

    public bool IsHighPriorityResPaused() => PermitOf(DataLevel.High).IsCancellationRequested;

    /// <summary>Everything is here, on whichever level it came.</summary>
    public bool IsBaseResDownloadFinish() => _open.Count == 0;

    public bool IsHighProrityResDownloadFinish() => _urgent.Count == 0;

    /// <summary>The files of a level that are not here yet.</summary>
    public int GetDataCount(DataLevel level) => level switch { DataLevel.High => _urgent.Count, DataLevel.Low => _open.Count - _urgent.Count, _ => 0 };

    /// <summary>Does nothing for a file that is here, or waits on that level already.</summary>
    public void AddDataToPool(MapFileData data, DataLevel level)
    {
        if (data.Downloaded || !(level == DataLevel.High ? _urgent : _open).Add(data))
            return;
        _open.Add(data);
        data.DataLevel = level;
        _threadPool.AddData(data, level, false);
    }

    /// <summary>What was needed now takes its turn with the rest again.</summary>
    public void ClearHighData()
    {
        _threadPool.Clear((int)DataLevel.High);
        foreach (var data in _urgent)
        {
            data.DataLevel = DataLevel.Low;
            _threadPool.AddData(data, DataLevel.Low, false);
        }
        _urgent.Clear();
    }

    public void PauseAll()
    {
        _threadPool.Pause();
        PauseLevel(DataLevel.All);
    }

    public void ResumeAll() => ResumeLevel(DataLevel.All);

    /// <summary>Also breaks off what is on its way. That goes on later from where it stopped.</summary>
    public void PauseLevel(DataLevel level)
    {
        foreach (var each in Expand(level))
        {
            _threadPool.PauseLevel((int)each);
            PermitOf(each).Cancel();
        }
    }

    public void ResumeLevel(DataLevel level)
    {
        foreach (var each in Expand(level))
        {
            if (PermitOf(each).IsCancellationRequested)
                Volatile.Write(ref _permits[(int)each], new());
            _threadPool.PauseLevel((int)each, false);
        }
        _threadPool.Pause(false);
    }

    /// <summary>Ends it for good, and waits until no thread writes any more.</summary>
    public void AbortAll()
    {
        _threadPool.Stop();
        PauseLevel(DataLevel.All);
        _threadPool.Join();
    }

    /// <summary>Takes over what the threads have finished. Once a frame.</summary>
    public void Update()
    {
        for (var left = _ended.Count; left > 0 && _ended.TryDequeue(out var data); left--)
        {
            var isHere = data.ErrorCode == CodeDefine.RET_SUCCESS;
            if (isHere)
                NoteArrival(data);
            else
                QueueAgain(data);
            _finishDownloadCallback(data.FullPath, isHere, data);
        }
    }

    private static DataLevel[] Expand(DataLevel level) => level == DataLevel.All ? Levels : [level];

    private CancellationTokenSource PermitOf(DataLevel level) => Volatile.Read(ref _permits[(int)level]);

    private void NoteArrival(MapFileData data)
    {
        _threadPool.Release(data, isDownloaded: true);
        _open.Remove(data);
        _urgent.Remove(data);
        TotalDownloadedSize += data.FileSize;
    }

    private void QueueAgain(MapFileData data)
    {
        // A pause says nothing about the server.
        if (data.ErrorCode != CodeDefine.RET_SKIP_BY_ABORT)
            HttpDownload.SwitchBackupCdns();
        _threadPool.Release(data, isDownloaded: false);
        _threadPool.AddData(data, data.DataLevel, true);
    }

    private void DownloadAction(MapFileData data)
    {
        data.ErrorCode = CodeDefine.RET_INIT;
        try
        {
            DownloadMapData(data, PermitOf(data.DataLevel).Token);
        }
        finally
        {
            _ended.Enqueue(data);
        }
    }

    private static void DownloadMapData(MapFileData data, CancellationToken pause)
    {
        var decompress = data.ArgObj is FileClasses { m_bundleMode: BundleLoadMode.Decompressed };
        for (var tries = 0; tries < _RETRAY_TIMES; tries++)
        {
            var download = new HttpDownload(data);
            using var end = pause.Register(download.Abort);
            if (download.StartDownload(HttpDownload.OnCurrentServer(data.ResUrl), data.FullPath, decompress) is CodeDefine.RET_SUCCESS or CodeDefine.RET_SKIP_BY_ABORT)
                return;
        }
    }
}
