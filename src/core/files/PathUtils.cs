using System.Diagnostics.CodeAnalysis;
using Mirad.Engine;

namespace Common;

/// <summary>Where the package lies and where the game may write.</summary>
public static class PathUtils
{
    private static string? s_assets;

    private static string persistentDataPath => AppPaths.PersistentData;
    private static string streamingAssetsPath => AppPaths.PackagedAssets;

    public static PlatformId platform => App.Platform;

    /// <summary>The package that came with the game: a zip file whose entries lie under "assets/".</summary>
    public static string DATA_PATH => streamingAssetsPath + ".zip";

    /// <summary>Where the packaged assets lie, or seem to lie: those that are no plain files here are read out of the package.</summary>
    public static string ASSETSBUNDLE_PATH { get => s_assets ?? streamingAssetsPath; set => s_assets = value; }

    /// <summary>The data folder: downloaded resources, and those moved out of the package at the first start.</summary>
    public static string STREAMINGASSETS_PATH => persistentDataPath + "/StreamingAssets";

    public static string WriteablePath => persistentDataPath + "/";

    /// <summary>
    /// Joins a name that came from outside, such as an archive's or a server's, to a folder.
    /// False when it is empty or would lead out of the folder.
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
