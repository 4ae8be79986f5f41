using System.Globalization;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Flow;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;
using CodeDefine = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.UpdateForm.Form;

/// <summary>The screen of the update: what happens, how far it is, and what the player has to decide.</summary>
public sealed partial class UIUpdateForm : Behaviour
{
    private const float Megabyte = 1 << 20;

    private GameObject _ProgressObj = null!;
    private GameObject _IOSReviewObj = null!;
    private Text _IOSStepLabel = null!;
    private Text _StepLabel = null!;
    private Image _Progress = null!;
    private Text _PercentageLabel = null!;
    private Text _ProgressMinToMaxLabel = null!;
    private Text _AppVer = null!;
    private Text _ResVer = null!;

    private static UpdateManager Manager => UpdateManager.Instance;

    protected override void OnCreated()
    {
        _ProgressObj = Transform.Find("Progress")!.GameObject;
        _IOSReviewObj = Transform.Find("IOSReview")!.GameObject;
        _IOSStepLabel = Child<Text>("IOSReview/StepLabel");
        _StepLabel = Child<Text>("Progress/StepLabel");
        _Progress = Child<Image>("Progress/ForgroundBG");
        _PercentageLabel = Child<Text>("Progress/PercentageLabel");
        _ProgressMinToMaxLabel = Child<Text>("Progress/ProgressMinToMaxLabel");
        _AppVer = Child<Text>("AppVer");
        _ResVer = Child<Text>("ResVer");
        UpdateTexts.Use(LanguageSelector.FirstLanguage);
        ShowStep(UpdateTexts.UpDateText7 + UpdateTexts.UpDateText31, false);
    }

    protected override void OnFirstFrame()
    {
        Manager.Initialize(PathUtils.STREAMINGASSETS_PATH, PathUtils.ASSETSBUNDLE_PATH, PlatformToGame.getVersionName());
        Manager.OnFlowBegin = onFlowBeginCallback;
        Manager.OnDownloadNotice = OnDownloadNotice;
        Manager.OnFinish = FinishCallback;
        PlatformToolPlugin.sendPointer(10040, 0, "");
        Manager.StartUpdate();
    }

    protected override void OnFrame()
    {
        Manager.UpdateCallUIFunc();
        if (Manager.Running)
        {
            refreshProgress();
            CheckDownloadingProgress(Clock.UnscaledDelta);
        }
        if (Input.KeyUp(KeyCode.Escape))
            AskToQuit();
    }

    private void onFlowBeginCallback()
    {
        _stalledTime = 0f;
        _AppVer.Value = Manager.State?.LocalXml?.LocalAppVersion ?? "";
        _ResVer.Value = Manager.State?.LocalXml?.PatchResVersion ?? "";
    }

    private void refreshProgress()
    {
        if (Manager.CurrentFlow is not { } flow)
            return;
        var (total, done) = flow.GetCurDownInfo();
        ShowStep(flow.Tip.Length > 0 ? flow.Tip : TextOf(flow.FlowType), total > 0);
        if (total <= 0)
            return;
        done = Math.Min(done, total);
        setProgress((float)done / total, flow.UseDownload ? $" ({HttpDownload.GetDownloadSpeed()} kb/s)" : "");
        _ProgressMinToMaxLabel.Value = flow.UseDownload ? Format("{0:F2}MB/{1:F2}MB", done / Megabyte, total / Megabyte) : "";
    }

    private void setProgress(float part, string speed)
    {
        _Progress.FillAmount = part;
        _PercentageLabel.Value = Format("{0:F1}%", part * 100f) + speed;
    }

    private void ShowStep(string text, bool hasBar)
    {
        _ProgressObj.SetActive(hasBar);
        _IOSReviewObj.SetActive(!hasBar);
        (hasBar ? _StepLabel : _IOSStepLabel).Value = text;
    }

    private static string TextOf(FlowEnum flow) => flow switch
    {
        FlowEnum.Flow1TransResource => UpdateTexts.UpDateText7 + UpdateTexts.UpDateText31,
        FlowEnum.Flow2LocalXml or FlowEnum.Flow3RemoteXml or FlowEnum.Flow4DownloadClient => UpdateTexts.UpDateText8,
        _ => UpdateTexts.UpDateText12 + UpdateTexts.UpDateText31,
    };

    private void FinishCallback(int code, double value)
    {
        PlatformToolPlugin.sendPointer(10140, code, $"success:{code > 0}");
        if (code <= 0)
            ShowFailure(code, value);
        else if (code == CodeDefine.RET_SKIP_BY_DOWNLOAD_APP)
        {
            App.OpenUrl(Manager.State!.CurrentRemoteData.ClientUrl);
            App.Quit();
        }
        else
        {
            LanguageSelector.SaveLanguageSetting(Manager.State!.LocalXml!);
            BaseFlow.EnableForceMD5Check(false);
            EnterGame();
        }
    }

    private void EnterGame()
    {
        ShowStep(UpdateTexts.UpDateText17, true);
        setProgress(1f, "");
        _ProgressMinToMaxLabel.Value = "";
        LauncherUpdate.LaunchGame();
    }

    private static string Format(string text, params object[] values) => string.Format(CultureInfo.InvariantCulture, text, values);

    private T Child<T>(string path) where T : Component => Transform.Find(path)!.GameObject.Get<T>()!;
}
