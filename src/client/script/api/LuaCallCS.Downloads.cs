namespace Mirad;

/// <summary>The download of resources that aren't in the package, and the disk space for it.</summary>
public static partial class LuaCallCS
{
    private static DownloadResManager Downloads => DownloadResManager.Instance;

    public static bool ShowDownloadReward() => ResourcesManager.sharedInstance.LoadMode == GameLoadMode.DOWNLOAD;

    /// <summary>True if resources are still missing.</summary>
    public static bool HasDownloadFileData() => !DownLoadAssetHelper.IsDownloadFinish();

    public static void PauseDownloadAssets()
    {
        Downloads.PauseAll();
        SetAutoDownload(false, "DownloadString028", DownLoadAssetHelper.DownloadPointState.Pause);
    }

    public static void ResumeDownloadAssets()
    {
        // Pauses running downloads first, so that all restart together.
        Downloads.PauseAll();
        Downloads.ResumeAll();
        SetAutoDownload(true, "DownloadString027", DownLoadAssetHelper.DownloadPointState.StartBase);
    }

    /// <summary>In bytes.</summary>
    public static float GetTotalBaseResSize() => Downloads.GetTotalBaseResSize();

    /// <summary>In bytes.</summary>
    public static float GetDownloadedSize() => Downloads.GetTotalDownloadedSize();

    /// <summary>In KiB per second.</summary>
    public static float GetDownloadAssetsSpeed() => Downloads.GetDownloadSpeed();

    public static bool IsDownloadPaused() => Downloads.IsPaused();
    public static bool IsBaseResPaused() => Downloads.IsBaseResPaused();
    public static bool Is4G() => Downloads.Is4G();

    public static bool IsShouldDisplayInsufficientTip() => ResourcesManager.sharedInstance.IsShouldDisplayInsufficientTip();

    /// <summary>Shows a warning about low disk space after a delay in seconds.</summary>
    public static void ShowDiskInsufficientTip(float delayTime = 0) => ResourcesManager.sharedInstance.ShowDiskInsufficientTip(delayTime);

    private static void SetAutoDownload(bool wantsAll, string notice, DownLoadAssetHelper.DownloadPointState point)
    {
        DownLoadAssetHelper.EnableDownloadAllAsset = wantsAll;
        DownLoadAssetHelper.PrefsSetAutoDownload(wantsAll);
        ShowFloatTextByName(notice);
        DownLoadAssetHelper.SendPointer(point);
    }
}
