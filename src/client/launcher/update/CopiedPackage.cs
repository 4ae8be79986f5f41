using System.Security.Cryptography;
using Common;

namespace Tamsik.Update.Flow;

/// <summary>
/// Remembers which package the files in the data folder belong to. The operator may have given out another one since, with another address or key,
/// which has nothing to do with the versions that were offered for the old one.
/// </summary>
internal static class CopiedPackage
{
    /// <summary>The records and voices of the player's characters.</summary>
    private const string PlayerData = "Data";

    // Where updates come from, who signs them, and what they change.
    private static readonly string[] Description = [VersionFileNames.Local, VersionFileNames.Address, CodeSignature.KeyFile, VersionFileNames.Map];

    /// <summary>Removes all files of another package, so that this one is copied as at the first start. False if there were none.</summary>
    public static bool RemoveOthers(string package, string dataFolder)
    {
        var note = NoteIn(dataFolder);
        if (File.Exists(note) && File.ReadAllText(note) == Describe(package)) return false;
        // Deleted first: after a crash, the rest would otherwise count as complete if the old package returned.
        File.Delete(note);
        foreach (var entry in new DirectoryInfo(dataFolder).GetFileSystemInfos())
        {
            if (entry.Name == PlayerData) continue;
            if (entry is DirectoryInfo folder) folder.Delete(true);
            else entry.Delete();
        }
        return true;
    }

    /// <summary>Called when the package has been copied.</summary>
    public static void Remember(string package, string dataFolder) => File.WriteAllText(NoteIn(dataFolder), Describe(package));

    private static string NoteIn(string dataFolder) => $"{dataFolder}/{VersionFileNames.Package}";

    private static string Describe(string package) => string.Join('\n', Description.Select(name => SumOf($"{package}/{name}")));

    private static string SumOf(string file) =>
        FileUtils.Exist(file) && FileUtils.OpenFile(file, out _) is { } content ? Convert.ToHexStringLower(SHA256.HashData(content)) : "";
}
