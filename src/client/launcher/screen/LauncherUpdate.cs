using Mirad;

namespace Tamsik.UpdateForm.Center;

/// <summary>Joins the launcher and the screen of the update.</summary>
public static class LauncherUpdate
{
    private static Launcher.Launcher? gameLauncher;

    /// <summary>Opens the screen, which begins the update.</summary>
    public static void Start(Launcher.Launcher launcher)
    {
        gameLauncher = launcher;
        UpdateCurrentDiskSpace();
        launcher.GameObject.GetOrAdd<UpdateCenter>();
    }

    public static void UpdateCurrentDiskSpace() => ResourcesManager.sharedInstance.RefreshFreeDiskSize();

    /// <summary>The update has ended, and the game may start.</summary>
    public static void LaunchGame() => gameLauncher.OrNull()?.StartLaunchGameCoroutine();
}
