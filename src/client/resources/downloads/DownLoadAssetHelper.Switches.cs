using Common;
using Launcher;

namespace Mirad;

// Pausing and resuming downloads, and the handling of server failures and a full disk.
public static partial class DownLoadAssetHelper
{
    // The setting that stores whether the player wants to download everything.
    private const string AudoDownloadFlag = "DB_AutoDownload";

    private const int DownloadFailConutLimit = 10;
    private const int DiskFullPoint = 4000;

    /// <summary>A download at or below this speed in KiB a second counts as stalled after this many seconds.</summary>
    private const int MinSpeed = 2, MaxStallTime = 20;

    /// <summary>After this many attempts for one map, the player is offered a restart instead of another attempt.</summary>
    private const int MaxSceneRetries = 4;

    private static int m_downloadAssetFailCount;
    private static float m_invalidDownloadSpeedTime;
    private static int m_gameloadingDownloadFailTipCount;
    private static bool m_isDiskInsufficient;

    /// <summary>What the player is told about the download that the loading screen waits for.</summary>
    private static Question? s_failure;

    /// <summary>If true, missing files are downloaded without asking.</summary>
    public static bool EnableAutoDownloadAsset { get; set; }

    /// <summary>If true, everything is downloaded.</summary>
    public static bool EnableDownloadAllAsset { get; set; }

    /// <summary>Resets all state before the download is set up.</summary>
    public static void Init()
    {
        m_delayDownloadDatas.Clear();
        m_gameloadingDownloadFiles.Clear();
        s_pending.Clear();
        m_downloadBundles.Clear();
        (m_confirmCallBack, m_cancelCallBack, EnterMapCallBack) = (null, null, null);
        EnableAutoDownloadAsset = EnableDownloadAllAsset = IsGameloadingDownloadAsset = m_isDiskInsufficient = false;
        (m_state, m_intervalTime, m_downloadProgress) = (DownLoadAssetState.Idle, 0, 0);
        ResetFailures();
    }

    public static void InitAutoDownload()
    {
        EnableAutoDownloadAsset = true;
        if (!EnablePrefsAutoDownload()) return;
        EnableDownloadAllAsset = true;
        ResumeAll();
    }

    public static bool EnablePrefsAutoDownload() => StoredSettings.GetInt(AudoDownloadFlag, -1) > 0;

    public static void PrefsSetAutoDownload(bool enable)
    {
        StoredSettings.SetInt(AudoDownloadFlag, enable ? 1 : -1);
        StoredSettings.Save();
    }

    public static void TryAutoDownloadAssets(bool forceStopAutodownload) => EnableAutoDownloadAsset = !forceStopAutodownload;

    public static bool IsDownloadPaused() => Manager.IsPaused();

    public static bool IsBaseResPaused() => Manager.IsBaseResPaused();

    public static bool IsHighPriorityPaused() => Manager.IsHighPriorityResPaused();

    public static bool IsHighPriorityDownloadFinish() => Manager.IsHighPriorityDownloadFinish();

    public static bool Is4G() => Manager.Is4G();

    public static void PauseAll() => Manager.PauseAll();

    public static void PauseHighPriority() => Manager.PauseHighPriorityDownload();

    public static void ResumeAll() => Resume(DataLevel.All, IsBaseResPaused() || IsHighPriorityPaused());

    public static void ResumeHighPriority() => Resume(DataLevel.High, IsHighPriorityPaused());

    /// <summary>Resumes all downloads, or only the urgent ones, as the player chose.</summary>
    public static void AutoStartDownloadAssets()
    {
        if (EnableDownloadAllAsset)
            ResumeAll();
        else
            ResumeHighPriority();
    }

    public static void ClearHighDownloadData() => BackDownload.ClearData(DataLevel.High);

    /// <summary>Stops all downloads until there is room again.</summary>
    public static void SetDiskInsufficient()
    {
        PauseAll();
        EnableAutoDownloadAsset = EnableDownloadAllAsset = false;
        m_isDiskInsufficient = true;
        TellOfFullDisk(true);
    }

    /// <summary>True if the disk is too full to continue; the player is informed then.</summary>
    public static bool TryOpenDiskInsufficientTip(bool useFloatTip)
    {
        if (!m_isDiskInsufficient) return false;
        // The player may have made room since.
        ResourcesManager.sharedInstance.RefreshFreeDiskSize();
        m_isDiskInsufficient = !ResourcesManager.sharedInstance.IsHasEnoughFreeDiskSize(0);
        if (m_isDiskInsufficient) TellOfFullDisk(useFloatTip);
        else EnableDownloadAllAsset = EnablePrefsAutoDownload();
        return m_isDiskInsufficient;
    }

    private static void TellOfFullDisk(bool useFloatTip)
    {
        // Downloaded files need additional space while they are unpacked, and the system needs some too.
        const float DiskSpaceFactor = 4, Gigabyte = 1 << 30;
        if (useFloatTip)
        {
            LuaCallCS.ShowFloatTextByName("DownloadString023");
            return;
        }
        var needed = (Manager.GetTotalBaseResSize() - Manager.GetTotalDownloadedSize()) * DiskSpaceFactor / Gigabyte;
        AskAboutFailure(LuaCallCS.String1("DownloadHasNoEnoughDisk", needed), "QuitClear", "", () =>
        {
            PlatformToolPlugin.jumpToClearStorege(false);
            TurnBack();
        });
        WebTools.sendPointer(DiskFullPoint, 0, $"{PlayerLevel}");
    }

    /// <param name="no">Empty if there is no choice.</param>
    private static void AskAboutFailure(string message, string yes, string no, Action accepted, Action? declined = null)
    {
        s_failure?.TakeBack();
        s_failure = SinglePanelManger.Instance.messageBoxPanel.OrNull()?.Open(message, LuaCallCS.String0(yes), LuaCallCS.String0(no), accepted,
            declined, declined != null, mustBeAnswered: true);
    }

    private static void Resume(DataLevel level, bool isPaused)
    {
        if (TryOpenDiskInsufficientTip(true) || !isPaused) return;
        ResetFailures();
        BackDownload.ResumeLevel(level);
    }

    private static void ResetFailures() => (m_downloadAssetFailCount, m_invalidDownloadSpeedTime) = (0, 0);

    private static void CountFailure(MapFileData file)
    {
        if (file.ErrorCode == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT)
            SetDiskInsufficient();
        else if (file.ErrorCode != CodeDefine.RET_SKIP_BY_ABORT && !IsDownloadPaused())
            m_downloadAssetFailCount++;
    }

    private static void CheckForFailure(float deltaTime)
    {
        var isStalled = IsDownloadingSpeedException(deltaTime);
        if (m_downloadAssetFailCount < DownloadFailConutLimit && !isStalled) return;
        // The server is only changed after a failure, and a silent one doesn't fail before its downloads are aborted here.
        if (isStalled) HttpDownload.SwitchBackupCdns();
        ResetFailures();
        PauseAll();
        m_state = DownLoadAssetState.DownloadAssetFailException;
        if (IsHighPriorityDownloadSceneAssets)
            OfferRetry();
        else
            KivoUtils.WaitDo(AutoStartDownloadAssets, 1);
        SendPointer(DownloadPointState.Interruption);
    }

    private static bool IsDownloadingSpeedException(float deltaTime)
    {
        var isDue = (!IsBaseResPaused() || !IsHighPriorityPaused() && !IsHighPriorityDownloadFinish())
            && (IsHighPriorityDownloadSceneAssets || !BackDownload.IsResting);
        if (!isDue) return false;
        m_invalidDownloadSpeedTime = GetDownloadAssetSpeed() > MinSpeed ? 0 : m_invalidDownloadSpeedTime + deltaTime;
        return m_invalidDownloadSpeedTime >= MaxStallTime || IsMapDamaged;
    }

    private static void OfferRetry()
    {
        if (++m_gameloadingDownloadFailTipCount <= MaxSceneRetries)
            AskAboutFailure(LuaCallCS.String0("DownloadFailTip"), "retry", "", SwitchToDownloadSceneState);
        else
            AskAboutFailure(LuaCallCS.String0("DownloadString022"), "SURE", "CANCEL", CancelDownloadSceneAssets, SwitchToDownloadSceneState);
    }
}
