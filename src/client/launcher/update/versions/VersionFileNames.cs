namespace Tamsik.Update;

/// <summary>The files that describe an installation.</summary>
public static class VersionFileNames
{
    public const string Local = "LocalVersion.xml";

    /// <summary>The last version file of the content server, stored under this name whatever the server calls it.</summary>
    public const string Remote = "ResourceVersion.xml";

    /// <summary>Its first line is the address of the content server's version file.</summary>
    public const string Address = "CDNSever.info";

    /// <summary>The list of installed files.</summary>
    public const string Map = "LocalMap.map";

    /// <summary>Its presence makes the next check read every installed file, not only the lists.</summary>
    public const string CheckMarker = "MD5Check.txt";

    /// <summary>The checksums of the package that the files come from.</summary>
    public const string Package = "CopiedPackage.txt";

    /// <summary>The highest versions offered so far. Kept through repairs and program updates, which reset the installed version.</summary>
    public const string Newest = "NewestVersion.txt", NewestTest = "NewestTestVersion.txt";

    private static readonly string[] Own = [Local, Remote, "RemoteVersion.xml", Map, CheckMarker, Package, "HasTransition"];

    /// <summary>
    /// True for files that the installation writes itself, for paths below such a name, and for the player's data. Updates never install them.
    /// </summary>
    public static bool IsOwnFile(string path) =>
        IsPlayerData(path) || Array.Exists(Own, name => path.Contains(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>The chats, voices and records of the player's characters.</summary>
    public static bool IsPlayerData(string path) => PartsOf(path)[0].Equals("Data", StringComparison.OrdinalIgnoreCase);

    /// <summary>The folders of a path and the file's name, without the dots and blanks at their ends, which Windows ignores.</summary>
    public static string[] PartsOf(string path) => Array.ConvertAll(
        Path.GetRelativePath("/", "/" + path.Replace('\\', '/')).Split(Path.DirectorySeparatorChar), part => part.TrimEnd('.', ' '));

    /// <summary>The file name at the end of an address, without the key that content networks add after a question mark.</summary>
    public static string NameAt(string url)
    {
        var address = url.Split('?')[0];
        return address[(address.LastIndexOfAny(['/', '\\']) + 1)..];
    }
}
