using Common;

namespace Mirad;

/// <summary>The files of an incomplete package that still have to be downloaded, and the progress. Main thread only.</summary>
public sealed partial class DownloadResManager : Singleton<DownloadResManager>
{
    /// <summary>The progress is reported to the game server whenever it has grown by more than this many percent.</summary>
    public const int ServerRecoredIntervalProgress = 5;

    // The initial size of the whole download.
    private const string LocalDownloadRecord = "DownloadRecord";
    private const string InfosFile = "DownloadInfos.bin";
    private const int Threads = 3;

    private readonly HashSet<MapFileData> m_priorityResList = [];
    private long m_downloadTotalSizeHistory;
    private long m_totalBaseResSize;
    private bool m_initialize;
    private DownloadUIPanel? m_panel;

    /// <summary>The asset groups by their main asset.</summary>
    public IReadOnlyDictionary<uint, DownloadDataInfo> DownloadDataInfos { get; private set; } = new Dictionary<uint, DownloadDataInfo>();

    /// <summary>False if the package and the launcher have installed everything.</summary>
    public bool HasDownloadFileData => ResourcesManager.sharedInstance.LoadMode == GameLoadMode.DOWNLOAD && BackDownloadFileList.Count > 0;

    /// <summary>False until the download is set up, and always if there is nothing to download.</summary>
    public bool IsInitialized() => m_initialize;

    public override void Uninitialize() => BackDownload.AbortAll(null);

    /// <summary>Passes the missing files to the background download, which starts paused. A second call opens the progress panel.</summary>
    /// <param name="defaultCallBack">Called on the main thread at the end of each file.</param>
    public void InitialBackDownload(UpdateAction<string, bool, object> defaultCallBack)
    {
        if (!HasDownloadFileData) return;
        if (m_initialize)
        {
            if (GetTotalDownloadedSize() < GetTotalBaseResSize()) OpenBaseUI();
            return;
        }
        InitDownload(Threads);
        PauseAll();
        InitDownloadTotalData(defaultCallBack);
        InitDownloadInfo();
        DownLoadAssetHelper.InitAutoDownload();
        ResourcesMemoryBlockManager.sharedInstance.EnablUpdateMemoryBlock(false);
        m_initialize = true;
        DownLoadAssetHelper.SetDeviceInfo(PlatformToGame.getIMEI(), Is4G());
    }

    /// <summary>In bytes, including the downloads of earlier runs.</summary>
    public long GetTotalBaseResSize() => m_downloadTotalSizeHistory + m_totalBaseResSize;

    /// <summary>The bytes that were missing at the start of this run.</summary>
    public long GetCurTotalBaseResSize() => m_totalBaseResSize;

    /// <inheritdoc cref="GetTotalBaseResSize"/>
    public long GetTotalDownloadedSize() => m_downloadTotalSizeHistory + BackDownload.TotalDownloadedSize;

    /// <summary>In KiB a second.</summary>
    public int GetDownloadSpeed() => HttpDownload.GetDownloadSpeed();

    /// <summary>All files that were urgent in this run. Null for any other level.</summary>
    public IReadOnlyCollection<MapFileData>? GetPriorityResList(DataLevel level) => level == DataLevel.High ? m_priorityResList : null;

    public void AddToHighPriorityResList(DataLevel level, MapFileData data)
    {
        if (level == DataLevel.High) m_priorityResList.Add(data);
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

    public void PauseAll() => BackDownload.PauseAll();
    public void ResumeAll() => BackDownload.ResumeAll();
    public void PauseBaseDownload() => BackDownload.PauseLevel(DataLevel.Low);
    public void ResumeBaseDownload() => BackDownload.ResumeLevel(DataLevel.Low);
    public void PauseHighPriorityDownload() => BackDownload.PauseLevel(DataLevel.High);
    public void ResumeHighPriorityDownload() => BackDownload.ResumeLevel(DataLevel.High);
    public bool IsPaused() => BackDownload.IsPaused();
    public bool IsBaseResPaused() => BackDownload.IsBaseResPaused();
    public bool IsHighPriorityResPaused() => BackDownload.IsHighPriorityResPaused();
    public bool IsBaseResDownloadFinish() => BackDownload.IsBaseResDownloadFinish();
    public bool IsHighPriorityDownloadFinish() => BackDownload.GetDataCount(DataLevel.High) == 0;
    public bool IsHighProrityResDownloadFinish() => BackDownload.IsHighProrityResDownloadFinish();

    /// <summary>True if the device uses mobile data.</summary>
    public bool Is4G() => Host.Reachability == Reachability.Carrier;

    /// <summary>Called when the game goes to the background or comes back. Does nothing if downloads may continue there.</summary>
    public void TryPauseDownload(bool pause)
    {
        if (globalSetupData.Get("DownloadRunInBackground")?.Param >= 1 || pause == IsPaused()) return;
        if (pause)
            PauseAll();
        else
            ResumeAll();
    }

    /// <summary>Resets the progress of earlier runs.</summary>
    public void InitDownloadRecord()
    {
        StoredSettings.SetInt(LocalDownloadRecord, 0);
        StoredSettings.Save();
    }

    /// <summary>Creates the progress panel. It stays hidden until <see cref="OpenHighLevelUI"/>.</summary>
    public void OpenBaseUI()
    {
        const int CameraLayer = 2, SortOrder = 3000;
        if (m_panel == null)
            m_panel = UIManager.Instance.OpenScene<DownloadUIPanel>("DownloadAssetsPanel", CameraLayer, SortOrder, true);
        m_panel.OrNull()?.OpenBaseUI();
    }

    /// <param name="action">Called when the urgent files are downloaded.</param>
    public void OpenHighLevelUI(Action? action) => m_panel.OrNull()?.OpenHighLevelUI(action);

    public void CloseHighLevelUI() => m_panel.OrNull()?.CloseHighLevelUI();

    private static void InitDownload(int threads) => BackDownload.InitPool(threads, FinishDownloadCallback);

    private static void FinishDownloadCallback(string path, bool success, object record) =>
        ((MapFileData)record).DownloadCallBack?.Invoke(path, success, record);

    private void InitDownloadTotalData(UpdateAction<string, bool, object> defaultCallBack)
    {
        foreach (var file in BackDownloadFileList)
        {
            file.DownloadCallBack = defaultCallBack;
            BackDownload.AddDataToLowPool(file);
            m_totalBaseResSize += file.FileSize;
        }
    }

    private void InitDownloadInfo()
    {
        LoadHistory();
        ReadInfos();
    }

    // Continues the progress bar of earlier runs, so that it does not start at zero each time.
    private void LoadHistory()
    {
        var whole = Math.Max(StoredSettings.GetInt(LocalDownloadRecord), m_totalBaseResSize);
        m_downloadTotalSizeHistory = whole - m_totalBaseResSize;
        StoredSettings.SetInt(LocalDownloadRecord, int.CreateSaturating(whole));
    }

    private void ReadInfos()
    {
        var path = ResourcesUtils.GetAssetRealPath(InfosFile);
        using var stream = FileUtils.Exist(path) ? FileUtils.OpenFileWithMemoryStream(path) : null;
        if (stream is null) return;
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
