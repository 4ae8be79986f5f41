/*
 * Runs the update screen from the first network check to the launch of the game. OnCreated finds
 * the widgets, and OnFirstFrame checks the network and goes on to StartUpdate, which describes the
 * installation, registers the callbacks and starts the manager. OnFrame then keeps the display
 * current, while the manager reports the start of a flow, the download of a new program and the
 * end of the update through the callbacks. FinishCallback passes failures to ShowFailure and
 * successes to Succeed, which restarts the program or enters the game. The screen works on the one
 * shared UpdateManager instance.
 */
using System.Globalization;
using Common;
using Launcher;
using Mirad;
using Tamsik.Update;
using Tamsik.Update.Enum;
using Tamsik.Update.Flow;
using Tamsik.Update.Manager;
using Tamsik.Update.Platform;
using Tamsik.UpdateForm.Center;
using Tamsik.UpdateForm.Hardware;
using static Tamsik.Update.Flow.CodeDefine;

namespace Tamsik.UpdateForm.Form;

/// <summary>The screen of the update: the current step, its progress, and the questions to the player.</summary>
public sealed partial class UIUpdateForm : Behaviour
{
    private const string _localXmlRelativePath = VersionFileNames.Local, _sceneConfigPath = "SceneConfig";
    private const string InAppBaseVersion = "1";
    private const int AssumedProcessors = 4;

    /// <summary>
    /// Set in OnCreated, before StartUpdate passes it on; whatever is neither Android nor iOS
    /// counts as Windows.
    /// </summary>
    private PlatformType _pType = PlatformType.Windows;

    private static string _storePath => PathUtils.STREAMINGASSETS_PATH;

    /// <summary>
    /// The version file in the store, the same one in which LanguageSelector saves the language.
    /// </summary>
    private static string _localXmlAbsPath => $"{_storePath}/{_localXmlRelativePath}";

    /// <summary>
    /// The version file beside the asset bundles, separate from the one in the store.
    /// </summary>
    private static string InAppLocalXmlPath => $"{PathUtils.ASSETSBUNDLE_PATH}/{_localXmlRelativePath}";

    private static UpdateManager Manager => UpdateManager.Instance;

    private static UpdateTexts.TextArrars Texts => UpdateTexts.MyTextArray;

    /// <summary>Passes the facts about this installation to the update.</summary>
    internal static void DescribeInstallation(PlatformType platform)
    {
        // With an expansion package, its file takes the place of the bundle directory. Initialize
        // and SetTransData must both get this same path.
        var appPath = LocalVersion.Instance.IsObbPack ? PlatformToolPlugin.GetObbFilePath() : PathUtils.ASSETSBUNDLE_PATH;
        Manager.Initialize(_localXmlAbsPath, InAppLocalXmlPath, appPath, _storePath, PlatformToolPlugin.GetSoFilePath(),
            PlatformToolPlugin.GetCpuABI(), platform);
        Manager.RegisterLog(DebugLog, WarnLog, ErrorLog);
        // The game always asks the host for this id. Both must use the same one to agree on whether this is a test device.
        Manager.SetImeiOrMacOrIdfa(HardwareManager.GetMacOrImeiOrIdfa() is { Length: > 0 } id ? id : PlatformToolPlugin.getIMEI());
        // A device that reports no processors is treated as having 4, so the count passed on is at
        // least 1.
        Manager.SetTransData(BuildVersion.AppVer, InAppBaseVersion, appPath, Device.ProcessorCount > 0 ? Device.ProcessorCount : AssumedProcessors);
    }

    protected override void OnCreated()
    {
        _pType = LauncherUpdate.RuntimePlatform switch
        {
            MyRuntimePlatform.Android => PlatformType.Android,
            MyRuntimePlatform.IOS => PlatformType.IOS,
            _ => PlatformType.Windows,
        };
        // Has to come first, since the next call already writes to the widgets.
        FindWidgets();
        IOSHideProgressThisFlow(TextOf(FlowEnum.Flow1TransResource), true);
    }

    protected override void OnFirstFrame() => CheckNetWork(StartUpdate);

    /// <summary>
    /// This goes on after EnterGame: _isGameStarting stops only UpdateUI, so the preload can still
    /// move the bar.
    /// </summary>
    protected override void OnFrame()
    {
        Manager.UpdateCallUIFunc();
        // Clock.Delta is capped. With the real time, a device that slept would count as a stalled download.
        UpdateUI(Clock.Delta);
        RefreshPreloadProgress();
        if (Input.KeyUp(KeyCode.Escape) && !Movie.IsPlaying)
            UIMsgBoxForm.Open(Texts.UpDateText1, Texts.UpDateText2, Texts.UpDateText3, ExitGame, null, true);
    }

    // These are buffered, and only written to the log file after an error.
    private static void DebugLog(string log) => Launcher.Launcher.LogToFile(log);

    private static void WarnLog(string log) => Launcher.Launcher.LogToFile(log);

    private static void ErrorLog(string log) => Launcher.Launcher.LogToFile(log);

    private static string Format(string text, params object[] values) => string.Format(CultureInfo.InvariantCulture, text, values);

    private static void ExitGame()
    {
        App.Quit();
        PlatformToolPlugin.callExcitGame();
    }

    private void StartUpdate()
    {
        // Both CheckNetWork and IOSCheckNetWork can lead here, so a start during a running update
        // is ignored.
        if (Manager.Running()) return;
        DescribeInstallation(_pType);
        // The callbacks are registered before the manager starts, so that the first flow already
        // finds its receivers.
        Manager.SetClientDownClientFunc(OnClientDownloadFinish, null);
        Manager.SetDownloadNoticeFunc(OnDownloadNotice);
        Manager.SetOnFlowBeginCallback(onFlowBeginCallback);
        Manager.SetFinishCallback(FinishCallback);
        Manager.SetSceneReferenceResConfigPath(_sceneConfigPath);
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateAsked, 0, "");
        Manager.StartUpdate();
    }

    private void onFlowBeginCallback(object? obj)
    {
        // Comes before the reset below, because it can itself set the speed and the old byte
        // count, which must be 0 for the new flow.
        refreshProgress();
        Manager.GetVersionInfo(out var appVer, out var resVer);
        (_AppVer.Value, _ResVer.Value) = (appVer, resVer);
        (_invalidDownloadTime, _flowTimeSinceStartup, _speed, _oldProgressValue) = (0, 0, 0, 0);
        // The bar stays hidden until refreshProgress gets a tip for a flow that shows progress.
        if (Manager.CurrentFlow is not null) IOSHideProgressThisFlow(TextOf(Manager.GetCurFlowType()), true);
    }

    private void OnClientDownloadFinish(bool success, string path)
    {
        if (!success) return;
        PlatformToolPlugin.installPackage(path);
        // Only iOS quits here; elsewhere the program keeps running after the call to install the
        // package.
        if (Manager.GetPlatformType() == PlatformType.IOS) ExitGame();
    }

    private void FinishCallback(bool result, int ret, double value, object? obj)
    {
        PlatformToolPlugin.sendPointer(LauncherPoint.UpdateFinished, ret, $"success:{result}");
        refreshProgress();
        // RET_SKIP_BY_DOWNLOAD_APP is a success that neither asks a question nor enters the game,
        // so the screen stays as it is.
        if (!result)
            ShowFailure(ret, value);
        else if (ret != RET_SKIP_BY_DOWNLOAD_APP)
            Succeed(ret);
    }

    private void Succeed(int ret)
    {
        // Comes before the test for a restart, so the language is saved whether the program
        // restarts or enters the game.
        Safely.Run(LanguageSelector.SaveLanguageSetting);
        if (ret == RET_RESTART_APP)
        {
            PlatformToolPlugin.restarAPP();
            return;
        }
        BaseFlow.EnableForceMD5Check(false);
        setFlowLabel(Texts.UpDateText17);
        setProgress(0, 0, false);
        EnterGame();
    }

    private void EnterGame()
    {
        // Set before the widgets are filled for the last time: UpdateUI returns at once from now
        // on and cannot overwrite the full bar with byte counts.
        _isGameStarting = true;
        IOSHideProgressThisFlow(Texts.UpDateText14, false);
        setProgress(1, 0, false);
        // A maximum of 0 clears the label with the megabytes.
        setProgressMinToMax(0, 0, false);
        LauncherUpdate.LaunchGame();
    }
}
