using Common;

namespace Mirad;

/// <summary>Knows which files of a game that came in part still have to be downloaded, and how far that has come. Main thread only.</summary>
public sealed partial class DownloadResManager : Singleton<DownloadResManager>
{
    /// <summary>The game server hears of the progress each time it has grown by more than so many percent.</summary>
    public const int ServerRecoredIntervalProgress = 5;

    // The size of the whole download, as it was first seen.
    private const string LocalDownloadRecord = "DownloadRecord";
    private const string InfosFile = "DownloadInfos.bin";
    private const int Threads = 3;

    private readonly HashSet<MapFileData> m_priorityResList = [];
    private long m_downloadTotalSizeHistory;
    private long m_totalBaseResSize;
    private DownloadUIPanel? m_panel;

    /// <summary>Null until the download has been set up, and for ever when there is nothing to download.</summary>
    public BackDownload? Pool { get; private set; }

    /// <summary>By their main asset.</summary>
    public IReadOnlyDictionary<uint, DownloadDataInfo> DownloadDataInfos { get; private set; } = new Dictionary<uint, DownloadDataInfo>();

    /// <summary>False: everything that the game needs came with the package or the launcher.</summary>
    public bool HasDownloadFileData => ResourcesManager.sharedInstance.LoadMode == GameLoadMode.DOWNLOAD && BackDownloadFileList.Count > 0;

    public bool IsInitialized() => Pool is not null;

    public override void Uninitialize() => Pool?.AbortAll();

    /// <summary>Hands what the comparison found to the background download. A second call opens the panel of its progress.</summary>
    /// <param name="defaultCallBack">Hears of the end of each file, on the main thread.</param>
    public void InitialBackDownload(Action<string, bool, object> defaultCallBack)
    {
        if (!HasDownloadFileData)
            return;
        if (Pool is not null)
        {
            if (GetTotalDownloadedSize() < GetTotalBaseResSize())
                OpenBaseUI();
            return;
        }
        Pool = new(Threads, defaultCallBack);
        foreach (var file in BackDownloadFileList)
            Pool.AddDataToPool(file, DataLevel.Low);
        m_totalBaseResSize = BackDownloadFileList.Sum(file => (long)file.FileSize);
        RecallHistory();
        ReadInfos();
        ResourcesMemoryBlockManager.sharedInstance.EnablUpdateMemoryBlock(false);
        DownLoadAssetHelper.InitAutoDownload();
        DownLoadAssetHelper.SetDeviceInfo(PlatformToGame.getIMEI(), Is4G());
    }

    /// <summary>In bytes, with what earlier runs fetched.</summary>
    public long GetTotalBaseResSize() => m_downloadTotalSizeHistory + m_totalBaseResSize;

    /// <summary>What was left at the start of this run.</summary>
    public long GetCurTotalBaseResSize() => m_totalBaseResSize;

    /// <inheritdoc cref="GetTotalBaseResSize"/>
    public long GetTotalDownloadedSize() => m_downloadTotalSizeHistory + (Pool?.TotalDownloadedSize ?? 0);

    /// <summary>In KiB a second.</summary>
    public int GetDownloadSpeed() => HttpDownload.GetDownloadSpeed();

    /// <summary>Everything that was needed at once in this run.</summary>
    public IReadOnlyCollection<MapFileData> GetPriorityResList() => m_priorityResList;

    public void AddToHighPriorityResList(MapFileData data)
    {
        m_priorityResList.Add(data);
        Pool?.AddDataToPool(data, DataLevel.High);
    }

    public void GetHighPriorityTotalResSize(out long total, out long downloaded)
    {
        total = downloaded = 0;
        foreach (var file in m_priorityResList)
        {
            total += file.FileSize;
            downloaded += file.Downloaded ? file.FileSize : 0;
        }
    }

    public void PauseAll() => Pool?.PauseAll();
    public void ResumeAll() => Pool?.ResumeAll();
    public void PauseBaseDownload() => Pool?.PauseLevel(DataLevel.Low);
    public void ResumeBaseDownload() => Pool?.ResumeLevel(DataLevel.Low);
    public void PauseHighPriorityDownload() => Pool?.PauseLevel(DataLevel.High);
    public void ResumeHighPriorityDownload() => Pool?.ResumeLevel(DataLevel.High);
    public bool IsPaused() => Pool?.IsPaused() ?? true;
    public bool IsBaseResPaused() => Pool?.IsBaseResPaused() ?? true;
    public bool IsHighPriorityResPaused() => Pool?.IsHighPriorityResPaused() ?? true;
    public bool IsBaseResDownloadFinish() => Pool?.IsBaseResDownloadFinish() ?? false;
    public bool IsHighPriorityDownloadFinish() => Pool?.IsHighProrityResDownloadFinish() ?? true;

    /// <summary>The player pays for each megabyte.</summary>
    public bool Is4G() => Host.Reachability == Reachability.Carrier;

    /// <summary>For a game that goes to the background or comes back, unless downloads are to go on there.</summary>
    public void TryPauseDownload(bool pause)
    {
        if (globalSetupData.Get("DownloadRunInBackground")?.Param >= 1 || pause == IsPaused())
            return;
        if (pause)
            PauseAll();
        else
            ResumeAll();
    }

    /// <summary>Forgets what earlier runs fetched.</summary>
    public void InitDownloadRecord()
    {
        StoredSettings.SetInt(LocalDownloadRecord, 0);
        StoredSettings.Save();
    }

    /// <summary>Makes the panel of the progress. It stays hidden until <see cref="OpenHighLevelUI"/>.</summary>
    public void OpenBaseUI()
    {
        const int CameraLayer = 2, SortOrder = 3000;
        if (m_panel == null)
            m_panel = UIManager.Instance.OpenScene<DownloadUIPanel>("DownloadAssetsPanel", CameraLayer, SortOrder, true);
        m_panel.OrNull()?.OpenBaseUI();
    }

    /// <param name="action">Runs once what is needed now has arrived.</param>
    public void OpenHighLevelUI(Action? action) => m_panel.OrNull()?.OpenHighLevelUI(action);

    public void CloseHighLevelUI() => m_panel.OrNull()?.CloseHighLevelUI();

    // The bar does not fall back to nothing at each start.
    private void RecallHistory()
    {
        var whole = Math.Max(StoredSettings.GetInt(LocalDownloadRecord), m_totalBaseResSize);
        m_downloadTotalSizeHistory = whole - m_totalBaseResSize;
        StoredSettings.SetInt(LocalDownloadRecord, int.CreateSaturating(whole));
    }

    private void ReadInfos()
    {
        var path = ResourcesUtils.GetAssetRealPath(InfosFile);
        using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileWithMemoryStream(path) : null;
        if (stream is null)
            return;
        try
        {
            DownloadDataInfos = DownloadDataInfo.ReadAll(new(stream));
        }
        catch (EndOfStreamException e)
        {
            Log.Error($"{path}: {e.Message}");
        }
    }
}
