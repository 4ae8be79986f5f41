namespace Mirad;

public static partial class WebTools
{
    private static readonly TimeSpan PauseBetweenPoints = TimeSpan.FromMilliseconds(50);

    private static setLoginPointer? sp;

    /// <summary>Starts to send the points that players reach, where the version file asks for it.</summary>
    public static void InitPointerThread()
    {
        EndPointer();
        Launcher.PlatformToolPlugin.FindPointService();
        sp = setLoginPointer.Start(TimeSpan.Zero, PauseBetweenPoints);
    }

    /// <summary>Points that are still waiting are lost.</summary>
    public static void EndPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>Notes that the player has come to this point. Never waits for the network.</summary>
    /// <param name="errorCode">0 when all went well.</param>
    public static void sendPointer(int pointtype, int errorCode = 0, string exinfo = "") => sp?.postData(pointtype, errorCode, exinfo);
}
