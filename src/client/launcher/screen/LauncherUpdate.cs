using Common;
using Launcher;
using Mirad;
using Tamsik.Update;
using Tamsik.Update.Manager;
using Tamsik.Update.Platform;

namespace Tamsik.UpdateForm.Center;

/// <summary>Connects the launcher with the update screen, and holds the facts about the device that the flows need.</summary>
public static class LauncherUpdate
{
    private const long LargeSize = 20_971_520;

    private static UpdateCenter? _center;
    private static Launcher.Launcher? gameLauncher;
    private static double _diskSpace = -1;
    private static Reachability networkReachability;

    public static MyRuntimePlatform RuntimePlatform { get; private set; }

    /// <summary>True if the question about a download offers to quit instead.</summary>
    public static bool IsCanQuit { get; set; } = true;

    /// <summary>The file doesn't exist before the package is unpacked.</summary>
    public static string resourceTransFile => ResourcesUtils.InDataFolder(VersionFileNames.Local);

    /// <summary>A desktop whose game came as one package file is treated as a phone.</summary>
    private static MyRuntimePlatform Installation =>
        App.Platform == PlatformId.IPhone ? MyRuntimePlatform.IOS : File.Exists(PathUtils.DATA_PATH) ? MyRuntimePlatform.Android
        : MyRuntimePlatform.Standalone;

    /// <summary>Opens the update screen, which starts the update.</summary>
    public static void Start(Launcher.Launcher launcher)
    {
        gameLauncher = launcher;
        UpdateManager.Instance.SetRuntimePlatform(Installation);
        PlatformToolPlugin.getChildChannel();
        RuntimePlatform = UpdateManager.Instance.GetRuntimePlatform();
        if (GameObject.Find(Launcher.Launcher.ObjectName).OrNull() is not { } start)
            Log.Error("没有找到启动节点GameStart"); // "The start node is missing"
        else if (_center == null)
            _center = start.Add<UpdateCenter>();
        UpdateNetworkReachability();
        UpdateCurrentDiskSpace();
    }

    public static void UpdateNetworkReachability() => networkReachability = Host.Reachability;

    /// <summary>True if there is a network, or the content server runs on this computer.</summary>
    public static bool IsNetworkEnable() => networkReachability != Reachability.None
        || Uri.TryCreate(LocalVersion.Instance.m_remoteVersionURL, UriKind.Absolute, out var server) && server.IsLoopback;

    /// <summary>True if the device uses mobile data, which may cost by volume.</summary>
    public static bool Is4G() => networkReachability == Reachability.Carrier;

    /// <summary>True if a download of this size needs the player's consent on mobile data.</summary>
    public static bool IsLargeSize(long size) => size > LargeSize;

    /// <summary>If the host doesn't report the free space, there is assumed to be enough.</summary>
    public static void UpdateCurrentDiskSpace()
    {
        if (Safely.Run(() => _diskSpace = PlatformToolPlugin.GetFreeDiskspaceMByte() * (1 << 20))) return;
        _diskSpace = double.MaxValue;
        Log.Error("Launcher.PlatformToolPlugin.GetFreeDiskspaceMByte() 调用失败"); // "... failed"
    }

    /// <summary>In bytes.</summary>
    public static double GetDiskSpace() => _diskSpace;

    /// <summary>Starts the game after the update.</summary>
    public static void LaunchGame() => gameLauncher.OrNull()?.StartLaunchGameCoroutine();
}
