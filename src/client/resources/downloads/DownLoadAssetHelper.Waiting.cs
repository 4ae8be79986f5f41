using System.Collections;
using Common;

namespace Mirad;

// Waits on the loading screen for a map's files.
public static partial class DownLoadAssetHelper
{
    /// <summary>In seconds: the loading screen is closed if the server doesn't answer within this time.</summary>
    private const float EntryTime = 5;

    private const float Megabyte = 1 << 20;

    // The missing files of the map that the player is entering. Others don't keep him from it.
    private static readonly HashSet<MapFileData> m_gameloadingDownloadFiles = [];

    /// <summary>Enters the map after its files were downloaded.</summary>
    public static Action? EnterMapCallBack { private get; set; }

    public static bool IsGameloadingDownloadAsset { get; private set; }

    /// <summary>True while the loading screen shows the download of a map.</summary>
    public static bool IsHighPriorityDownloadSceneAssets =>
        IsGameloadingDownloadAsset && !IsMapDownloaded && LoadingScreen.OrNull()?.IsActiveAndEnabled == true;

    private static bool IsMapDownloaded
    {
        get
        {
            foreach (var file in m_gameloadingDownloadFiles)
                if (!file.Downloaded) return false;
            return true;
        }
    }

    /// <summary>True if the loading screen only waits for files that no server has intact.</summary>
    private static bool IsMapDamaged
    {
        get
        {
            if (!IsHighPriorityDownloadSceneAssets) return false;
            foreach (var file in m_gameloadingDownloadFiles)
                if (!file.Downloaded && !BackDownload.IsDamaged(file)) return false;
            return true;
        }
    }

    private static GameLoadingPanel? LoadingScreen => SinglePanelManger.Instance.GameLoadingPanel;

    /// <summary>Downloads the queued files behind the loading screen, then enters the map.</summary>
    public static void SwitchToDownloadSceneState()
    {
        var isShown = IsHighPriorityDownloadSceneAssets;
        BackDownload.RetryNow();
        StartQueuedFiles(DownLoadAssetState.DownloadingSceneAsset);
        if (!isShown && LoadingScreen.OrNull() is { } screen) Root.coro!.StartTask(DownloadingAllAssets(screen));
    }

    /// <summary>Called when the player returns to the login. The pending map is no longer entered.</summary>
    public static void CancelMapDownload()
    {
        CancelPrompt();
        s_failure?.TakeBack();
        TryAutoDownloadAssets(false);
        (IsGameloadingDownloadAsset, EnterMapCallBack) = (false, null);
    }

    private static IEnumerator DownloadingAllAssets(GameLoadingPanel screen)
    {
        var (total, start) = (MissingSize(m_gameloadingDownloadFiles), Clock.Time);
        // During the login nothing else updates the heartbeat, and the server would drop the player during a long download.
        var heart = IsLoginState ? GameSceneManager.Instance.HeartBeater : null;
        ShowSceneDownload(screen);
        heart?.Resume();
        for (var nextRefresh = start; IsHighPriorityDownloadSceneAssets && !m_isDiskInsufficient;)
        {
            if (Clock.Time >= nextRefresh)
            {
                ShowProgress(screen, UpdateGameloadingDownloadSize(), total);
                heart?.Update();
                nextRefresh = Clock.Time + 1;
            }
            yield return null;
        }
        heart?.Pause();
        if (!IsGameloadingDownloadAsset) yield break;
        m_gameloadingDownloadFiles.Clear();
        IsGameloadingDownloadAsset = false;
        if (m_isDiskInsufficient)
        {
            screen.EndLoading();
            TellOfFullDisk(false);
            yield break;
        }
        s_failure?.TakeBack();
        ShowProgress(screen, total, total);
        EnterMapCallBack?.Invoke();
        SendPointer(DownloadPointState.SceneDownload, total, MathF.Ceiling(Clock.Time - start));
        yield return Wait.Seconds(EntryTime);
        if (screen != null && !screen.IsGameLoadingEnable && !IsGameloadingDownloadAsset) screen.EndLoading();
    }

    /// <summary>The downloaded bytes of those that the loading screen waits for.</summary>
    private static long UpdateGameloadingDownloadSize() => m_gameloadingDownloadFiles.Sum(file => file.Downloaded ? file.FileSize : 0L);

    private static void ShowSceneDownload(GameLoadingPanel screen)
    {
        IsGameloadingDownloadAsset = true;
        screen.StartLoading();
        LuaCallCS.TryCloseUIScene("DownloadRewardPreview", false);
        if (IsDownloadAllLevel(PlayerLevel)) ResumeAll();
    }

    private static void ShowProgress(GameLoadingPanel screen, long downloaded, long total)
    {
        var progress = total > 0 ? (float)downloaded / total : 1;
        screen.SetLoadingProgress(progress);
        screen.SetLoadingProgressInfo(
            LuaCallCS.String4("DownloadAll", downloaded / Megabyte, total / Megabyte, progress * 100, Manager.GetDownloadSpeed()));
    }
}
