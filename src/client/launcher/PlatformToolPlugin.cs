using Mirad;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>The launcher's calls to the host application. The component is notified when the player returns from the storage settings.</summary>
public sealed class PlatformToolPlugin : DeviceBridge
{
    // The first report is delayed, so that it does not slow the start down.
    private static readonly TimeSpan FirstReportDelay = TimeSpan.FromSeconds(1), PauseBetweenPoints = TimeSpan.FromMilliseconds(100);

    private static setLoginPointer? sp;
    private static bool isClearByUpdating;

    /// <summary>The reseller of this installation. Empty before <see cref="getChildChannel"/> was called.</summary>
    public static string ChildChannel { get; private set; } = "";

    public static Cutout getCutout() => (Cutout)Activity.Ask<int>("getCutout");

    public static string GetCpuABI() => Activity.AskText("getCPUABI");

    /// <summary>The folder of the program's native libraries.</summary>
    public static string GetSoFilePath() => Activity.AskText("getSoFilePath");

    public static bool getIsMp4Playing() => Activity.Ask<bool>("getIsMp4Playing");

    public static string GetSystemLanguage() => Activity.AskText("GetSystemLanguage");

    public static int GetPlatformID() => PlatformInterface.GetPlatformID();

    public static string getChildChannel()
    {
        ChildChannel = "";
        Safely.Run(() => ChildChannel = Activity.AskText("getChildChannel"));
        return ChildChannel;
    }

    /// <summary>Does nothing: no host has its own panel for a missing network.</summary>
    public static void OpenNoNetOcPanel(bool bOpen) { }

    public static bool IsOpenNoNetOcPanel() => false;

    /// <summary>Opens the system's storage settings, so that the player can free disk space.</summary>
    /// <param name="isUpdating">If true, the update continues when the player returns.</param>
    public static void jumpToClearStorege(bool isUpdating)
    {
        isClearByUpdating = isUpdating;
        callSdkApi("jumpToStorageActivity");
    }

    /// <summary>Reports a step of the start to the operator. Thread-safe.</summary>
    /// <param name="errorCode">The step's result code.</param>
    public static void sendPointer(LauncherPoint pointtype, int errorCode, string extInfo) =>
        sp?.postData((int)pointtype, errorCode, pointtype == LauncherPoint.Launched ? $"{App.Platform}@{Device.Model}@{Device.GraphicsName}"
            : extInfo);

    /// <summary>Called after the version file was downloaded.</summary>
    public static void FindPointService() => sp?.FindService();

    /// <summary>Drops the queued reports.</summary>
    public static void StopPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>Called by the host when the player returns from the storage settings.</summary>
    public void onClearStoregeResult(string text) => ContinueUpdate();

    // Not every host reports it.
    protected override void OnPause(bool paused)
    {
        if (!paused) ContinueUpdate();
    }

    private static void ContinueUpdate()
    {
        if (!isClearByUpdating) return;
        isClearByUpdating = false;
        LauncherUpdate.UpdateCurrentDiskSpace();
        UpdateManager.Instance.Restart();
    }

    protected override void OnCreated()
    {
        // The file names the service for the reports, and can disable them.
        GameResourceVersion.Instance.LoadFile();
        sp = setLoginPointer.Start(FirstReportDelay, PauseBetweenPoints);
    }

    protected override void OnQuit() => StopPointer();
}
