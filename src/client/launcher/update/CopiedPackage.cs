using System.Security.Cryptography;
using Common;

namespace Tamsik.Update.Flow;

/// <summary>
/// Remembers which package the files in the data folder were copied from. The operator may have given out another one since. If it has another
/// address or key, it has nothing to do with the versions that were offered for the old one.
/// </summary>
internal static class CopiedPackage
{
    private static readonly string[] Description = [VersionFileNames.Local, VersionFileNames.Address, CodeSignature.KeyFile, VersionFileNames.Map];

    // The part of the description that says where updates come from and who signs them.
    private static readonly Range Source = 1..3;

    private static readonly string[] Offers = [VersionFileNames.Remote, VersionFileNames.Newest, VersionFileNames.NewestTest];

    public static bool IsCurrent(string package, string dataFolder) => SumsIn(NoteIn(dataFolder)).SequenceEqual(Describe(package));

    /// <summary>If the package has another address or key, removes what came from the old one: its address, its offers and its code.</summary>
    public static void RemoveOtherSource(string package, string dataFolder)
    {
        // Older programs copied the files without a note.
        var copied = SumsIn(NoteIn(dataFolder)) is { Length: > 0 } sums ? sums : Describe(dataFolder);
        if (copied.Take(Source).SequenceEqual(Describe(package).Take(Source))) return;
        foreach (var file in Directory.GetFiles(dataFolder, "*", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(dataFolder, file);
            if (Offers.Contains(name) || CodeSignature.IsCode(name) && !VersionFileNames.IsPlayerData(name)) File.Delete(file);
        }
    }

    /// <summary>Called when the package has been copied.</summary>
    public static void Remember(string package, string dataFolder) => File.WriteAllText(NoteIn(dataFolder), string.Join('\n', Describe(package)));

    private static string NoteIn(string dataFolder) => $"{dataFolder}/{VersionFileNames.Package}";

    private static string[] SumsIn(string note) => File.Exists(note) ? File.ReadAllText(note).Split('\n') : [];

    private static string[] Describe(string folder) => Array.ConvertAll(Description, name => SumOf($"{folder}/{name}"));

    private static string SumOf(string file) =>
        FileUtils.Exist(file) && FileUtils.OpenFile(file, out _) is { } content ? Convert.ToHexStringLower(SHA256.HashData(content)) : "";
}
