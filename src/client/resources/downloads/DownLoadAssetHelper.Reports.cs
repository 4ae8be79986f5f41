using System.Globalization;
using Network;
using Network.Messages;

namespace Mirad;

// Reports about the download to the game server and the operator.
public static partial class DownLoadAssetHelper
{
    private const int DownLoadPointID = 31000;
    private const uint FullProgress = 100;

    // Stored, since the player may only enter the world in the next run, when nothing is left to download.
    private const string UnreportedEndSetting = "DB_UnreportedEnd";

    // In the order of DownloadPointState.
    // "begin base", "begin current", "pause", "interrupted", "map change"
    private static readonly string[] PointTexts = ["开始基础", "开始当前", "暂停", "下载中断", "过图"];

    /// <summary>The downloaded bytes at the last report.</summary>
    private static long m_downloadProgress;

    private static string m_deviceIMEI = "";
    private static bool m_isInit4G;

    public enum DownloadPointState { StartBase, StartHigh, Pause, Interruption, SceneDownload }

    public static void SetDeviceInfo(string imei, bool is4G) => (m_deviceIMEI, m_isInit4G) = (imei, is4G);

    /// <summary>From 0 to 1.</summary>
    public static float GetDownloadAssetProgress() =>
        Manager.GetTotalBaseResSize() is > 0 and var total ? (float)Manager.GetTotalDownloadedSize() / total : 0;

    /// <summary>The progress of the urgent files, from 0 to 1.</summary>
    public static float GetHighPriorityDownloadAssetProgress()
    {
        Manager.GetHighPriorityTotalResSize(out var total, out var downloaded);
        return total > 0 ? (float)downloaded / total : 0;
    }

    /// <summary>In KiB a second.</summary>
    public static float GetDownloadAssetSpeed() => Manager.GetDownloadSpeed();

    public static int GetDownloadDataCount(DataLevel level) => BackDownload.GetDataCount(level);

    /// <param name="sceneDownloadSize">In bytes.</param>
    /// <param name="useTime">In seconds.</param>
    public static void SendPointer(DownloadPointState state, float sceneDownloadSize = 0, float useTime = 0)
    {
        var map = GameSceneManager.Instance.levelName is { Length: > 0 } loaded ? loaded : AssetsPathManager.DefaultLoginScene;
        var (free, percent, level) = (ResourcesManager.sharedInstance.DiskFreeSpace, GetDownloadAssetProgress() * 100, Math.Max(1, PlayerLevel));
        var figures = state == DownloadPointState.SceneDownload
            ? string.Create(CultureInfo.InvariantCulture, $"{free},{sceneDownloadSize},{useTime},{map},{m_targetSceneName},{level},{percent:F1}")
            : string.Create(CultureInfo.InvariantCulture, $"{free},{level},{map},{percent:F1}");
        WebTools.sendPointer(DownLoadPointID, 0, $"{PointTexts[(int)state]},{figures}");
    }

    private static void UpdateRecordDownloadProgress()
    {
        var (total, downloaded) = (Manager.GetTotalBaseResSize(), Manager.GetTotalDownloadedSize());
        if (IsDownloadFinish())
        {
            SendU2GS_DownloadProgress(FullProgress);
            ResourcesMemoryBlockManager.sharedInstance.EnablUpdateMemoryBlock(true);
        }
        else if ((downloaded - m_downloadProgress) * 100 > total * DownloadResManager.ServerRecoredIntervalProgress)
        {
            m_downloadProgress = downloaded;
            SendU2GS_DownloadProgress((uint)(downloaded * 100 / total));
        }
    }

    // Only the game server knows this message, so nothing is sent before the player is in the world. The end is reported there later.
    private static void SendU2GS_DownloadProgress(uint progress)
    {
        if (GameSceneManager.Instance.localPlayer != null)
            Networker.Instance.SendMessage(new U2GS_DownloadProgress
            {
                m_progress = progress,
                m_is4G = Convert.ToByte(m_isInit4G),
                m_imei = m_deviceIMEI.Length > 0 ? m_deviceIMEI : "Unkown",
            });
        else if (progress == FullProgress) StoredSettings.SetInt(UnreportedEndSetting, 1);
    }

    private static void ReportEnd()
    {
        if (!StoredSettings.Has(UnreportedEndSetting) || !GameSceneManager.IsCreated || GameSceneManager.Instance.localPlayer == null) return;
        StoredSettings.Delete(UnreportedEndSetting);
        SendU2GS_DownloadProgress(FullProgress);
    }
}
