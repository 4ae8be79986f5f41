using Mirad;

namespace PlatformHelper;

/// <summary>The way to the window of the host application.</summary>
public static class AndroidPlayer
{
    private static readonly HostClass m_androidKivoPlayer = new("com.kivo.player.KivoPlayer");

    public static HostClass GetAndroidKivoPlayer() => m_androidKivoPlayer;

    /// <summary>Null when the host has none.</summary>
    public static HostClass? GetAndroidActivity() =>
        m_androidKivoPlayer.AskText("currentActivity") is { Length: > 0 } activity ? new(activity) : null;
}
