namespace Tamsik.Update;

/// <summary>The files in which an installation keeps what it is.</summary>
public static class VersionFileNames
{
    public const string Local = "LocalVersion.xml";

    /// <summary>What the content server said last. The game reads it under this name, whatever the server calls it.</summary>
    public const string Remote = "ResourceVersion.xml";

    /// <summary>Its first line is the address at which the content server tells its newest version.</summary>
    public const string Address = "CDNSever.info";

    /// <summary>The list of the files that are installed.</summary>
    public const string Map = "LocalMap.map";

    /// <summary>Makes the next check read every installed file, not only the lists.</summary>
    public const string CheckMarker = "MD5Check.txt";

    private static readonly string[] Own = [Local, Remote, "RemoteVersion.xml", Map, CheckMarker, "HasTransition"];

    /// <summary>Each installation writes these itself, so no update brings them, nor anything below a folder of such a name.</summary>
    public static bool IsOwnFile(string path) => Array.Exists(Own, name => path.Contains(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>What an address ends with.</summary>
    public static string NameAt(string url) => url[(url.LastIndexOfAny(['/', '\\']) + 1)..];
}
