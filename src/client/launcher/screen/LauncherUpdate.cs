using Launcher;
using Mirad;

namespace Tamsik.UpdateForm.Center;

/// <summary>Joins the launcher and the screen of the update, and keeps what the flows need to know of the device.</summary>
public static class LauncherUpdate
{
    private const long LargeSize = 20_971_520;

    private static Launcher.Launcher? gameLauncher;
    private static double _diskSpace = double.MaxValue;
    private static Reachability networkReachability;

    /// <summary>Opens the screen, which begins the update.</summary>
    public static void Start(Launcher.Launcher launcher)
    {
        gameLauncher = launcher;
        PlatformToolPlugin.getChildChannel();
        launcher.GameObject.GetOrAdd<UpdateCenter>();
        UpdateNetworkReachability();
        UpdateCurrentDiskSpace();
    }

    public static void UpdateNetworkReachability() => networkReachability = Host.Reachability;

    /// <summary>A content server on this very machine needs none.</summary>
    public static bool IsNetworkEnable() => networkReachability != Reachability.None
        || Uri.TryCreate(LocalVersion.Instance.RemoteVersionURL, UriKind.Absolute, out var server) && server.IsLoopback;

    /// <summary>The player pays for each megabyte.</summary>
    public static bool Is4G() => networkReachability == Reachability.Carrier;

    /// <summary>Whether such a player is asked about so many bytes.</summary>
    public static bool IsLargeSize(long size) => size > LargeSize;

    /// <summary>When the host cannot tell, there counts as being plenty.</summary>
    public static void UpdateCurrentDiskSpace()
    {
        _diskSpace = double.MaxValue;
        Safely.Run(() => _diskSpace = PlatformToGame.GetFreeDiskspaceMByte() * (1 << 20));
    }

    /// <summary>In bytes.</summary>
    public static double GetDiskSpace() => _diskSpace;

    /// <summary>The update has ended, and the game may start.</summary>
    public static void LaunchGame() => gameLauncher.OrNull()?.StartLaunchGameCoroutine();
}
