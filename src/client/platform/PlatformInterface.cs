namespace Mirad;

/// <summary>The publisher's services around an account. This edition has none: players log in with a name.</summary>
public sealed class PlatformInterface : Behaviour
{
    /// <summary>Whether the game may end now.</summary>
    public static bool ExitGame() => true;

    public static void OpenUrlByBrowser(string url) => App.OpenUrl(url);

    public static string GetPlatformName() => "";

    public static string getChildChannel() => "";

    public static string getNextChannel() => "";
    /// <summary>Nobody listens.</summary>
    public static void PLTrackEvent(string name) { }
}
