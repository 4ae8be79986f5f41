using System.Globalization;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Flow;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;
using Tamsik.UpdateForm.Hardware;
using CodeDefine = Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.UpdateForm.Form;

/// <summary>The screen of the update: what happens, how far it is, and what the player has to decide.</summary>
public sealed partial class UIUpdateForm : Behaviour
{
    private static UpdateManager Manager => UpdateManager.Instance;

    /// <summary>Tells the flows what kind of installation this is.</summary>
    public static UpdateState DescribeInstallation() => new(PathUtils.STREAMINGASSETS_PATH, PathUtils.ASSETSBUNDLE_PATH, PlatformToGame.getVersionName())
    {
        Platform = App.Platform == PlatformId.IPhone ? PlatformType.IOS : File.Exists(PathUtils.DATA_PATH) ? PlatformType.Android : PlatformType.Windows,
        ObbFilePath = LocalVersion.Instance.IsObbPack ? PlatformToGame.GetObbFilePath() : "",
        CpuABI = PlatformToolPlugin.GetCpuABI(),
        // The game asks the host for it on every device, and both have to agree on who tests.
        DeviceId = HardwareManager.GetMacOrImeiOrIdfa() is { Length: > 0 } id ? id : PlatformToGame.getIMEI(),
    };

    protected override void OnCreated()
    {
        FindWidgets();
        UpdateTexts.Use(LanguageSelector.FirstLanguage);
        ShowStep(TextOf(FlowEnum.Flow1TransResource), false);
    }

    protected override void OnFirstFrame() => CheckNetWork(StartUpdate);

    protected override void OnFrame()
    {
        Manager.UpdateCallUIFunc();
        if (Manager is { Running: true, CurrentFlow: { } flow })
        {
            refreshProgress(flow, Clock.UnscaledDelta);
            CheckDownloadingProgress(flow, Clock.UnscaledDelta);
        }
        if (Manager.PreloadTotal is { } total)
            RefreshPreloadProgress(total);
        if (Input.KeyUp(KeyCode.Escape) && !Movie.IsPlaying)
            AskToQuit();
    }

    private void StartUpdate()
    {
        Manager.Initialize(DescribeInstallation());
        Manager.OnFlowBegin = onFlowBeginCallback;
        Manager.OnDownloadNotice = OnDownloadNotice;
        Manager.OnClientDownloadFinish = OnClientDownloadFinish;
        Manager.OnFinish = FinishCallback;
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateAsked);
        Manager.StartUpdate();
    }

    private void onFlowBeginCallback()
    {
        (_invalidDownloadTime, _flowTimeSinceStartup, _speed, _oldProgressValue) = (0, 0, 0, 0);
        _AppVer.Value = Manager.State?.LocalXml?.LocalAppVersion ?? "";
        _ResVer.Value = Manager.State?.LocalXml?.PatchResVersion ?? "";
    }

    private static void OnClientDownloadFinish(string path)
    {
        PlatformToGame.installPackage(path);
        if (Manager.State!.Platform == PlatformType.IOS)
            ExitGame();
    }

    private void FinishCallback(int code, double value)
    {
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateFinished, code, $"success:{code > 0}");
        if (code <= 0)
            ShowFailure(code, value);
        else if (code != CodeDefine.RET_SKIP_BY_DOWNLOAD_APP)
            Succeed(code == CodeDefine.RET_RESTART_APP);
    }

    private void Succeed(bool needsRestart)
    {
        // Until the server has told what it offers, the player's choice has not been looked at and must stay.
        if (Manager.State is { LocalXml: { } version } && Manager.CurrentFlow is not Flow1TransResource)
            Safely.Run(() => LanguageSelector.SaveLanguageSetting(version));
        if (needsRestart)
        {
            PlatformToGame.restarAPP();
            return;
        }
        BaseFlow.EnableForceMD5Check(false);
        EnterGame();
    }

    private void EnterGame()
    {
        ShowStep(UpdateTexts.UpDateText17, true);
        setProgress(1f, false);
        _ProgressMinToMaxLabel.Value = "";
        LauncherUpdate.LaunchGame();
    }

    private static void ExitGame()
    {
        App.Quit();
        PlatformToGame.callExcitGame();
    }

    private static string Format(string text, params object[] values) => string.Format(CultureInfo.InvariantCulture, text, values);
}
