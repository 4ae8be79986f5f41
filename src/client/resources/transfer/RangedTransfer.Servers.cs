using System.Diagnostics;

namespace Mirad;

// The state that all downloads share: the content servers, and the number of received bytes.
public abstract partial class RangedTransfer
{
    private static readonly TimeSpan SpeedInterval = TimeSpan.FromSeconds(1);

    private static long s_received;
    private static long _oldDownloadedSize;
    private static int _currentDownloadSpeed;
    private static long _time;

    /// <summary>The content servers, starting with the current one.</summary>
    public static string[]? BackupCdn { get; set; }

    /// <summary>The server in the addresses of the version file.</summary>
    public static string DefaultCdn { get; set; } = "";

    /// <summary>The bytes received by all downloads.</summary>
    public static long MutiDownloadedSize { get => Interlocked.Read(ref s_received); set => Interlocked.Exchange(ref s_received, value); }

    /// <summary>Subtracts bytes whose checksum was wrong from the progress.</summary>
    public static void Discard(long size) => Interlocked.Add(ref s_received, -size);

    public static void ResetDownloadedSize() => (MutiDownloadedSize, _oldDownloadedSize, _currentDownloadSpeed) = (0, 0, 0);

    /// <summary>In KiB a second, measured over at least a second. Not thread-safe.</summary>
    public static int GetDownloadSpeed()
    {
        var (received, elapsed) = (MutiDownloadedSize, Stopwatch.GetElapsedTime(_time));
        if (_oldDownloadedSize != 0 && elapsed <= SpeedInterval) return _currentDownloadSpeed;
        _currentDownloadSpeed = _oldDownloadedSize == 0 ? 0 : (int)Math.Max(0, (received - _oldDownloadedSize) / 1024 / elapsed.TotalSeconds);
        (_oldDownloadedSize, _time) = (received, Stopwatch.GetTimestamp());
        return _currentDownloadSpeed;
    }

    /// <summary>Sets the servers that a version file names.</summary>
    public static void UseServers(string[] addresses)
    {
        // The same servers keep their current order, because a failure may have changed it.
        if (addresses.Length == 0 || addresses[0] == DefaultCdn && BackupCdn?.Order().SequenceEqual(addresses.Order()) == true)
            return;
        (BackupCdn, DefaultCdn) = (addresses, addresses[0]);
    }

    /// <summary>Switches to another server, the last of the list.</summary>
    public static void SwitchBackupCdns()
    {
        if (BackupCdn is { Length: > 1 } servers) BackupCdn = [servers[^1], .. servers[..^1]];
    }

    public static bool UseBackupCdn(string[]? backcdnList) => backcdnList is { Length: > 0 } && DefaultCdn.Length > 0;

    /// <summary>The address of a file on the current server.</summary>
    public static string OnCurrentServer(string url) =>
        BackupCdn is var servers && UseBackupCdn(servers) ? url.Replace(DefaultCdn, servers![0]) : url;
}
