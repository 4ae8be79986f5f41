using Mirad;
using Tamsik.Update.Manager;
using Tamsik.UpdateForm.Center;

namespace Launcher;

/// <summary>What only the launcher needs of the host application; the rest it shares with the game in <see cref="PlatformToGame"/>.</summary>
public sealed class PlatformToolPlugin : Behaviour
{
    private static PointSender? sp;
    private static bool isClearByUpdating;

    /// <summary>The reseller that this installation came from, once <see cref="getChildChannel"/> has asked.</summary>
    public static string ChildChannel { get; private set; } = "";

    public static Cutout getCutout() => (Cutout)Host.Activity.Ask<int>("getCutout");

    public static string GetCpuABI() => Host.Activity.AskText("getCPUABI");

    public static string getChildChannel()
    {
        ChildChannel = "";
        Safely.Run(() => ChildChannel = Host.Activity.AskText("getChildChannel"));
        return ChildChannel;
    }

    /// <summary>No host has a panel of its own for a missing network, so none opens.</summary>
    public static void OpenNoNetOcPanel(bool bOpen) { }

    public static bool IsOpenNoNetOcPanel() => false;

    /// <summary>Sends the player to where room can be made.</summary>
    /// <param name="isUpdating">The update goes on when the player is back.</param>
    public static void jumpToClearStorege(bool isUpdating)
    {
        isClearByUpdating = isUpdating;
        Host.Activity.Call("jumpToStorageActivity");
    }

    /// <summary>Notes how far this start has come. From any thread.</summary>
    /// <param name="errorCode">The code that a step ended with.</param>
    public static void sendPointer(LauncherPoint pointtype, int errorCode = 0, string extInfo = "") => sp?.Add((int)pointtype, errorCode, extInfo);

    /// <summary>Points that are still waiting are lost.</summary>
    public static void StopPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>From the host: the player is back from making room.</summary>
    public void onClearStoregeResult(string text)
    {
        if (!isClearByUpdating)
            return;
        LauncherUpdate.UpdateCurrentDiskSpace();
        UpdateManager.Instance.Restart();
    }

    protected override void OnCreated()
    {
        // It names the service for the points, and says whether they are wanted.
        GameResourceVersion.Instance.LoadFile("");
        sp = PointSender.Start();
    }

    protected override void OnQuit() => StopPointer();
}
