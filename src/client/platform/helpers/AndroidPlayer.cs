using Mirad;

namespace PlatformHelper;

/// <summary>Access to the main window of the host application.</summary>
public static class AndroidPlayer
{
    private static readonly HostClass m_androidKivoPlayer = new("com.kivo.player.KivoPlayer");

    public static HostClass GetAndroidKivoPlayer() => m_androidKivoPlayer;

    /// <summary>Null if the host has none.</summary>
    public static HostClass? GetAndroidActivity() =>
        m_androidKivoPlayer.AskText("currentActivity") is { Length: > 0 } activity ? new(activity) : null;
}
