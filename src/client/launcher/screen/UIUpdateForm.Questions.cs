using System.Collections;
using Launcher;
using Mirad;
using Tamsik.Update.Flow;
using Tamsik.UpdateForm.Center;
using CodeDefine = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.UpdateForm.Form;

// What the player has to decide, and the watch over downloads that have come to a stop.
public sealed partial class UIUpdateForm
{
    /// <summary>In seconds.</summary>
    private const float InvalidDownloadCheckTime = 20f, TimeToRecover = 5f;

    /// <summary>In KiB a second.</summary>
    private const int SlowestDownload = 3;

    /// <summary>After more stops than this, a new start helps more than another try.</summary>
    private const int MostStops = 2;

    private float _invalidDownloadTime;
    private int _invalidDownloadCount;
    private float _flowTimeSinceStartup;

    private static void AskToQuit() => UIMsgBoxForm.Open(UpdateTexts.UpDateText1, UpdateTexts.UpDateText2, UpdateTexts.UpDateText3, ExitGame, null, true);

    private void CheckNetWork(Action callback)
    {
        LauncherUpdate.UpdateNetworkReachability();
        if (LauncherUpdate.IsNetworkEnable())
            callback();
        else
            UIMsgBoxForm.Open(UpdateTexts.UpDateText4, UpdateTexts.UpDateText5, UpdateTexts.UpDateText6, () => StartTask(PostFrame(callback)), ExitGame);
    }

    // The box is seen to close, also when it has to open again.
    private IEnumerator PostFrame(Action callback)
    {
        yield return null;
        CheckNetWork(callback);
    }

    private static void OnDownloadNotice(long size)
    {
        var text = Manager.CurrentFlow is Flow0_5DownLoadObb ? UpdateTexts.UpDateText33 : UpdateTexts.UpDateText26;
        // The flow waits for this answer, and would do so for ever if another question stood in its way.
        UIMsgBoxForm.Close();
        UIMsgBoxForm.Open(Format(text, size / Megabyte), UpdateTexts.UpDateText27, UpdateTexts.UpDateText6, GoOn,
            () => UIMsgBoxForm.Open(UpdateTexts.UpDateText29, UpdateTexts.UpDateText28, UpdateTexts.UpDateText2, GoOn, ExitGame));

        static void GoOn() => Manager.CurrentFlow?.Resume(true);
    }

    private void CheckDownloadingProgress(BaseFlow flow, float delta)
    {
        _flowTimeSinceStartup += delta;
        if (!NeedsNetwork(flow) || UIMsgBoxForm.IsOpening())
            return;
        if (_speed >= SlowestDownload)
        {
            if (_flowTimeSinceStartup > TimeToRecover)
                (_invalidDownloadTime, _invalidDownloadCount) = (0, 0);
        }
        else if ((_invalidDownloadTime += delta) > InvalidDownloadCheckTime)
        {
            (_invalidDownloadTime, _invalidDownloadCount) = (0, _invalidDownloadCount + 1);
            Manager.AbortFlows();
        }
    }

    private static bool NeedsNetwork(BaseFlow flow) => flow is Flow3RemoteXml or PackageFlow or Flow7ExDownloadMapFile or Flow9RepairResource;

    private void ShowFailure(int code, double value)
    {
        LauncherUpdate.UpdateNetworkReachability();
        UIMsgBoxForm.Close();
        if (code == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT)
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText19, "", () => PlatformToolPlugin.jumpToClearStorege(true), null, true);
        else if (_invalidDownloadCount > MostStops)
            UIMsgBoxForm.Open(UpdateTexts.UpDateText21, UpdateTexts.UpDateText32, UpdateTexts.UpDateText6, PlatformToGame.restarAPP, ExitGame);
        else if (IsPlayable(Manager.CurrentFlow))
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText5, UpdateTexts.UpDateText27, TryAgain, EnterGame);
        else
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText5, UpdateTexts.UpDateText6, TryAgain, ExitGame);
    }

    // The old game is installed and whole, and the server has not forbidden it.
    private static bool IsPlayable(BaseFlow? failed) =>
        failed?.FlowType is FlowEnum.Flow3RemoteXml or FlowEnum.Flow7ExDownloadMapFile or FlowEnum.Flow8ExCheckResource or FlowEnum.Flow9RepairResource;

    private void TryAgain()
    {
        LauncherUpdate.UpdateCurrentDiskSpace();
        HttpDownload.SwitchBackupCdns();
        CheckNetWork(Manager.Restart);
    }

    private static string GetErrorMsg(int code, double value) => code switch
    {
        CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT when value < 0.1 * (1 << 30) => Format(UpdateTexts.UpDateText23, value / (1 << 20)),
        CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT => Format(UpdateTexts.UpDateText24, value / (1 << 30)),
        _ when !LauncherUpdate.IsNetworkEnable() => UpdateTexts.UpDateText18,
        >= CodeDefine.RET_FAIL_TRANS_FAIL and <= CodeDefine.RET_FAIL_DOWNLOAD_RES_XML => UpdateTexts.UpDateText21,
        _ => UpdateTexts.UpDateText20,
    };
}
