namespace Mirad;

public static partial class WebTools
{
    private static readonly TimeSpan PauseBetweenPoints = TimeSpan.FromMilliseconds(50);

    private static setLoginPointer? sp;

    /// <summary>Starts sending progress events, if the version file enables them.</summary>
    public static void InitPointerThread()
    {
        EndPointer();
        Launcher.PlatformToolPlugin.FindPointService();
        sp = setLoginPointer.Start(TimeSpan.Zero, PauseBetweenPoints);
    }

    /// <summary>Discards pending events.</summary>
    public static void EndPointer()
    {
        sp?.Stop();
        sp = null;
    }

    /// <summary>Records a progress event. Never blocks.</summary>
    /// <param name="errorCode">0 for success.</param>
    public static void sendPointer(int pointtype, int errorCode = 0, string exinfo = "") => sp?.postData(pointtype, errorCode, exinfo);
}
