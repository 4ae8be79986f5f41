namespace Mirad;

/// <summary>Fetches files from the content servers.</summary>
public sealed class HttpDownload
{
    /// <summary>The content servers, the one in use first.</summary>
    public static string[]? BackupCdn { get; private set; }

    /// <summary>The server that the addresses of files are written with.</summary>
    public static string DefaultCdn { get; private set; } = "";

    internal static void UseServers(string[] addresses)
    {
        if (addresses.Length == 0)
            return;
        BackupCdn = addresses;
        DefaultCdn = addresses[0];
    }
}
