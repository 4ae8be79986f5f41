using System.Diagnostics.CodeAnalysis;
using Mirad.Engine;

namespace Common;

/// <summary>The paths of packaged assets and of writable data.</summary>
public static class PathUtils
{
    private static string? s_assets;

    private static string persistentDataPath => AppPaths.PersistentData;
    private static string streamingAssetsPath => AppPaths.PackagedAssets;

    public static PlatformId platform => App.Platform;

    /// <summary>The zip file that ships with the game; its entries are under "assets/".</summary>
    public static string DATA_PATH => streamingAssetsPath + ".zip";

    /// <summary>The path of the packaged assets. Those that don't exist as files here are read from the package.</summary>
    public static string ASSETSBUNDLE_PATH { get => s_assets ?? streamingAssetsPath; set => s_assets = value; }

    /// <summary>The data folder: downloaded resources, and those extracted from the package at the first start.</summary>
    public static string STREAMINGASSETS_PATH => persistentDataPath + "/StreamingAssets";

    public static string WriteablePath => persistentDataPath + "/";

    /// <summary>
    /// Appends an untrusted relative path, such as one from an archive or server, to a folder.
    /// False if it is empty or leads out of the folder.
    /// </summary>
    public static bool TryJoinBelow(string folder, string? name, [NotNullWhen(true)] out string? path)
    {
        path = null;
        var relative = name?.Replace('\\', '/');
        if (string.IsNullOrEmpty(relative) || relative[0] == '/' || relative.Contains(':') || relative.Contains('\0'))
            return false;
        var depth = 0;
        foreach (var part in relative.Split('/'))
        {
            if (part == "..")
                depth--;
            else if (part is not ("" or "."))
                depth++;
            if (depth < 0) return false;
        }
        if (depth == 0) return false;
        path = $"{folder.TrimEnd('/')}/{relative}";
        return true;
    }
}
