using Mirad;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>What the launcher needs of the host application. The component hears when the player is back from making room.</summary>
public sealed class PlatformToolPlugin : DeviceBridge
{
    // The first report is delayed, so that it does not slow the start down.
    private static readonly TimeSpan FirstReportDelay = TimeSpan.FromSeconds(1), PauseBetweenPoints = TimeSpan.FromMilliseconds(100);

    private static setLoginPointer? sp;
    private static bool isClearByUpdating;

    /// <summary>The reseller that this installation came from, once <see cref="getChildChannel"/> has asked.</summary>
    public static string ChildChannel { get; private set; } = "";

    public static Cutout getCutout() => (Cutout)Activity.Ask<int>("getCutout");

    public static string GetCpuABI() => Activity.AskText("getCPUABI");

    /// <summary>The folder of the program's own libraries.</summary>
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
    /// <param name="isUpdating">The update goes on when the player is back.</param>
    public static void jumpToClearStorege(bool isUpdating)
    {
        isClearByUpdating = isUpdating;
        callSdkApi("jumpToStorageActivity");
    }

    /// <summary>Notes how far this start has come. From any thread.</summary>
    /// <param name="errorCode">The code that a step ended with.</param>
    public static void sendPointer(LauncherPoint pointtype, int errorCode, string extInfo) =>
        sp?.postData((int)pointtype, errorCode, pointtype == LauncherPoint.Launched ? $"{App.Platform}@{Device.Model}@{Device.GraphicsName}"
            : extInfo);

    /// <summary>Once the version file has come.</summary>
    public static void FindPointService() => sp?.FindService();

    /// <summary>Points that are still waiting are lost.</summary>
    public static void StopPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>From the host: the player is back from making room.</summary>
    public void onClearStoregeResult(string text)
    {
        if (!isClearByUpdating) return;
        LauncherUpdate.UpdateCurrentDiskSpace();
        UpdateManager.Instance.Restart();
    }

    protected override void OnCreated()
    {
        // It names the service for the points, and says whether they are wanted.
        GameResourceVersion.Instance.LoadFile();
        sp = setLoginPointer.Start(FirstReportDelay, PauseBetweenPoints);
    }

    protected override void OnQuit() => StopPointer();
}
