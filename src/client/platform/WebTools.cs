namespace Mirad;

/// <summary>The publisher's web services: lists of servers, notices, and notes of how far players come.</summary>
public static class WebTools
{
    public static void InitPointerThread() => Unbuilt.Report();

    public static void EndPointer() { }

    /// <summary>Notes that the player has come to this point. Never waits for the network.</summary>
    public static void sendPointer(int pointtype, int errorCode, string exinfo) { }

    /// <summary>Remembers the character that the player last used on this server.</summary>
    public static void SetLatestServerInfo(string name, int level, int headIcon, int carrerID) => Unbuilt.Report();
}
