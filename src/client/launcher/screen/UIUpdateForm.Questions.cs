/*
 * Asks the player what to do when the network is missing, a download needs consent or the update
 * has failed, and detects downloads that stall. CheckDownloadingProgress passes slow or stopped
 * flows to CountStall, which aborts a running update, or asks the player if it has already
 * stopped. Failures reach ShowFailure, whose box can lead through Retry and CheckNetWork to a
 * restart of the flows. The stall count outlives such retries, so repeated stalls end in the
 * question to restart the program.
 */
using System.Collections;
using Launcher;
using Tamsik.Update.Flow;
using Tamsik.UpdateForm.Center;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.UpdateForm.Form;

// The questions to the player, and the detection of stalled downloads.
public sealed partial class UIUpdateForm
{
    /// <summary>In seconds.</summary>
    private const float InvalidDownloadCheckTime = 20f, TimeToRecover = 5f;

    /// <summary>In KiB a second.</summary>
    private const int MinDownloadSpeed = 3;

    /// <summary>After more stalls than this, the player is asked to restart instead of retrying.</summary>
    private const int MaxStalls = 2;

    private const double Gigabyte = 1 << 30;

    /// <summary>
    /// Seconds for which the download has been too slow. An open question pauses this time without
    /// clearing it.
    /// </summary>
    private float _invalidDownloadTime;
    /// <summary>
    /// Stalls without a recovery between them. The start of a flow does not clear it, so it adds up
    /// over flows and retries.
    /// </summary>
    private int _invalidDownloadCount;
    /// <summary>
    /// Seconds since the current flow began, counted even while a question is open.
    /// </summary>
    private float _flowTimeSinceStartup;

    /// <summary>
    /// For missing disk space the value is in bytes. Below a tenth of a gigabyte it is shown in
    /// megabytes: 52428800 gives 50, while 1610612736 gives 1.5 gigabytes.
    /// </summary>
    private static string GetErrorMsg(int code, double value) => code switch
    {
        RET_FAIL_DISK_SPACE_INSUFFICIENT when value / Gigabyte < 0.1f => Format(Texts.UpDateText23, value / Megabyte),
        RET_FAIL_DISK_SPACE_INSUFFICIENT => Format(Texts.UpDateText24, value / Gigabyte),
        >= RET_FAIL_TRANS_FAIL and <= RET_FAIL_DOWNLOAD_RES_XML => Texts.UpDateText21,
        RET_FAIL_DOWNLOAD_LOCAL_XML => "",
        _ => Texts.UpDateText20,
    };

    private static void OnDownloadNotice(long size)
    {
        var text = Manager.CurrentFlow is Flow0_5DownLoadObb ? Texts.UpDateText33 : Texts.UpDateText26;
        // Any other question is closed first, since the flow blocks until this one is answered.
        UIMsgBoxForm.Close();
        // Declining leads to a second question, which offers to continue after all or to quit, so
        // the waiting flow does not stay blocked after the answer.
        UIMsgBoxForm.Open(Format(text, size / Megabyte), Texts.UpDateText27, LauncherUpdate.IsCanQuit ? Texts.UpDateText6 : "", Continue,
            () => UIMsgBoxForm.Open(Texts.UpDateText29, Texts.UpDateText28, Texts.UpDateText2, Continue, ExitGame));

        static void Continue() => Manager.CurrentFlow?.Resume(true);
    }

    /// <summary>
    /// The callback runs only once the network is there. Until then, each new attempt comes back
    /// here through PostFrame and may ask again.
    /// </summary>
    private void CheckNetWork(Action callback)
    {
        LauncherUpdate.UpdateNetworkReachability();
        if (LauncherUpdate.IsNetworkEnable())
            callback();
        else
            UIMsgBoxForm.Open(Texts.UpDateText4, Texts.UpDateText5, Texts.UpDateText6, () => WaitFrameToRestart(callback, 1), ExitGame);
    }

    // Waits a few frames, so that the player sees the box close even if it reopens at once.
    private void WaitFrameToRestart(Action callback, int frame) => StartTask(PostFrame(callback, frame));

    private IEnumerator PostFrame(Action callback, int frame)
    {
        for (; frame > 0; frame--) yield return null;
        CheckNetWork(callback);
    }

    private void CheckDownloadingProgress(float delta)
    {
        _flowTimeSinceStartup += delta;
        // A DownloadFlow counts while it is downloading, or once the manager has stopped. Flows
        // that cannot stall clear the time below, but not the number of stalls.
        var canStall = Manager.CurrentFlow switch
        {
            DownloadFlow flow => flow.IsDownloading || !Manager.Running(),
            Flow9RepairResource => true,
            _ => false,
        };
        // The test for an open question comes before the counting, so the player's time to answer
        // is no stall. A good speed clears both values only after the flow's first 5 seconds, so a
        // short burst after a retry does not erase earlier stalls.
        if (!canStall)
            _invalidDownloadTime = 0;
        else if (UIMsgBoxForm.IsOpening())
            return;
        else if (_speed < MinDownloadSpeed || !Manager.Running())
            CountStall(delta);
        else if (_flowTimeSinceStartup > TimeToRecover)
            (_invalidDownloadTime, _invalidDownloadCount) = (0, 0);
    }

    private void CountStall(float delta)
    {
        // With frames of 0.5 seconds, the 40th reaches 20 and still returns; the 41st counts a
        // stall. The time then starts again at 0.
        if ((_invalidDownloadTime += delta) <= InvalidDownloadCheckTime) return;
        (_invalidDownloadTime, _invalidDownloadCount) = (0, _invalidDownloadCount + 1);
        if (Manager.Running())
        {
            Manager.GetDownloadInfo(out var url, out _, out _, out _);
            Launcher.Launcher.LogErrorToFile(
                $"{Manager.CurrentFlow!.FlowName()}: The download of {url} stalled for {InvalidDownloadCheckTime} seconds.");
            Manager.AbortFlows();
        }
        else
            OpenUIMsgBoxWithError(Texts.UpDateText21);
    }

    private void ShowFailure(int code, double value)
    {
        LauncherUpdate.UpdateNetworkReachability();
        // While another question is open, this message would be dropped, and the player would not know that the update has ended.
        UIMsgBoxForm.Close();
        // Missing disk space is handled before the network state is considered, and its box leads
        // to clearing storage instead of Retry.
        if (code == RET_FAIL_DISK_SPACE_INSUFFICIENT)
            UIMsgBoxForm.Open(GetErrorMsg(code, value), Texts.UpDateText19, "", () => PlatformToolPlugin.jumpToClearStorege(true), null, true);
        else
            OpenUIMsgBoxWithError(LauncherUpdate.IsNetworkEnable() ? GetErrorMsg(code, value) : Texts.UpDateText18);
    }

    private void OpenUIMsgBoxWithError(string msg)
    {
        // The third stall without a recovery replaces the given message, since 3 is above
        // MaxStalls.
        if (_invalidDownloadCount > MaxStalls)
            UIMsgBoxForm.Open(Texts.UpDateText21, Texts.UpDateText32, Texts.UpDateText6, PlatformToolPlugin.restarAPP, ExitGame);
        else
            UIMsgBoxForm.Open(msg, Texts.UpDateText5, Texts.UpDateText6, Retry, ExitGame);
    }

    private void Retry()
    {
        // The player may have freed space since the failure, so the figure is refreshed before the
        // flows start again.
        LauncherUpdate.UpdateCurrentDiskSpace();
        Manager.SwitchBackupCdns();
        CheckNetWork(Manager.Restart);
    }
}
