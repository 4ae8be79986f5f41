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
    private const float InvalidDownloadCheckTime = 20f;

    /// <summary>In KiB a second.</summary>
    private const int SlowestDownload = 3;

    /// <summary>After more stops than this, a new start helps more than another try.</summary>
    private const int MostStops = 2;

    private float _stalledTime;
    private int _stops;

    private void AskToQuit() => UIMsgBoxForm.Open(UpdateTexts.UpDateText1, UpdateTexts.UpDateText2, UpdateTexts.UpDateText3, App.Quit, null, true);

    private void OnDownloadNotice(long size)
    {
        var isProgram = Manager.CurrentFlow is Flow4DownloadClient;
        var text = isProgram ? UpdateTexts.UpDateText25 : Format(UpdateTexts.UpDateText26, size / Megabyte);
        UIMsgBoxForm.Open(text, isProgram ? UpdateTexts.UpDateText28 : UpdateTexts.UpDateText27, UpdateTexts.UpDateText6, GoOn,
            () => UIMsgBoxForm.Open(UpdateTexts.UpDateText29, UpdateTexts.UpDateText28, UpdateTexts.UpDateText2, GoOn, App.Quit));

        static void GoOn() => Manager.CurrentFlow?.Resume(true);
    }

    private void CheckDownloadingProgress(float delta)
    {
        if (Manager.CurrentFlow is not Flow9RepairResource || UIMsgBoxForm.IsOpening())
            return;
        _stalledTime = HttpDownload.GetDownloadSpeed() < SlowestDownload ? _stalledTime + delta : 0f;
        if (_stalledTime <= InvalidDownloadCheckTime)
            return;
        (_stalledTime, _stops) = (0f, _stops + 1);
        Manager.AbortFlows();
    }

    private void ShowFailure(int code, double value)
    {
        if (code == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT)
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText5, UpdateTexts.UpDateText6, TryAgain, App.Quit);
        else if (_stops > MostStops)
            UIMsgBoxForm.Open(UpdateTexts.UpDateText21, UpdateTexts.UpDateText32, UpdateTexts.UpDateText6, PlatformToGame.restarAPP, App.Quit);
        else if (IsPlayable())
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText5, UpdateTexts.UpDateText27, TryAgain, EnterGame);
        else
            UIMsgBoxForm.Open(GetErrorMsg(code, value), UpdateTexts.UpDateText5, UpdateTexts.UpDateText6, TryAgain, App.Quit);
    }

    // Until the last flow puts new files in their places, the old game is whole.
    private static bool IsPlayable() => Manager.CurrentFlow is not (Flow1TransResource or Flow2LocalXml or Flow10DecompresseBundle);

    private static void TryAgain()
    {
        LauncherUpdate.UpdateCurrentDiskSpace();
        HttpDownload.SwitchBackupCdns();
        Manager.Restart();
    }

    private static string GetErrorMsg(int code, double value) => code switch
    {
        CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT when value < 0.1 * (1 << 30) => Format(UpdateTexts.UpDateText23, value / (1 << 20)),
        CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT => Format(UpdateTexts.UpDateText24, value / (1 << 30)),
        _ when Device.Reachability == Reachability.None => UpdateTexts.UpDateText18,
        >= CodeDefine.RET_FAIL_TRANS_FAIL and <= CodeDefine.RET_FAIL_DOWNLOAD_RES_XML => UpdateTexts.UpDateText21,
        _ => UpdateTexts.UpDateText20,
    };
}
