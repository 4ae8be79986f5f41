using Mirad;

namespace Launcher;

/// <summary>What the launcher needs of the machine and of the services around the game.</summary>
public static class PlatformToolPlugin
{
    /// <summary>Notes how far this start has come. From any thread.</summary>
    /// <param name="errorCode">The code that a step ended with.</param>
    public static void sendPointer(int pointtype, int errorCode, string extInfo) => WebTools.sendPointer(pointtype, errorCode, extInfo);

    public static void StopPointer() => WebTools.EndPointer();
}
