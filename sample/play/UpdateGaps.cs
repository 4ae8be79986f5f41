using System.Text;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Mirad.Sample;

/// <summary>Finds the changes that no update brings, so that players need new game files for them.</summary>
public static partial class UpdateGaps
{
    // The other files outside of updates follow from these.
    private const string Key = "CodeKey.pem", Version = "LocalVersion.xml";

    /// <summary>Names the files that differ from those of the last call, each by its source. The first call finds nothing.</summary>
    /// <param name="folder">Holds the built world, and a note for the next call.</param>
    public static List<string> Find(SourceFolder sources, string folder)
    {
        var (assets, note) = (Path.Combine(folder, "assets"), Path.Combine(folder, "assets.outside-updates"));
        var files = Directory.EnumerateFiles(assets, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(assets, file).Replace('\\', '/'))
            .Where(file => file == Version || file.Contains('/') && !SampleWorld.IsShipped(file)).Append(Key)
            .Order(StringComparer.Ordinal).ToDictionary(file => $"{Sum(file)} {file}");
        var known = File.Exists(note) ? File.ReadAllLines(note) : [.. files.Keys];
        File.WriteAllLines(note, files.Keys);
        return [.. files.Keys.Except(known).Select(line => files[line] switch
        {
            Key => "the key: who has the old files can't start the game any more",
            Version => "the content server's address, the game's name, or the word bundles",
            var file => sources.SourceOf(file),
        })];

        string Sum(string file) => Path.Combine(assets, file) is var path && !File.Exists(path) ? "none"
            : MapFile.Sum(file == Version ? Encoding.UTF8.GetBytes(VersionNumber().Replace(File.ReadAllText(path), "")) : File.ReadAllBytes(path));
    }

    /// <param name="before">The newest offer before the build; null for none.</param>
    public static void Print(SourceFolder sources, string folder, (int Number, string Files)? before)
    {
        if (Find(sources, folder) is { Count: > 0 } gaps)
            Console.WriteLine($"This update leaves out some changes. Players need the new game files for them:\n  {string.Join("\n  ", gaps)}");
        if (VersionNeeded(folder, before) is { } version)
            Console.WriteLine($"Players who have version {version - 1} don't get these changes. They need a higher one: --version {version}");
    }

    /// <summary>The highest version that this folder has offered to players, and the checksum of its file list. Null for none.</summary>
    public static (int Number, string Files)? NewestOffer(string folder)
    {
        // A folder from before there were notes, or a note that a power cut has emptied. The version file of the content server is written last.
        if (!HasNote(folder) && File.Exists(Path.Combine(folder, "content", "ResourceVersion.xml"))) Remember(folder);
        return HasNote(folder) && File.ReadAllText(OfferIn(folder)).Split(' ') is [var number, var files]
            ? (int.Parse(number), files) : null;
    }

    /// <summary>Call it when players can get the built world.</summary>
    public static void Remember(string folder)
    {
        if (VersionIn(folder) is var (number, files) && (!HasNote(folder) || number > NewestOffer(folder)?.Number))
            File.WriteAllText(OfferIn(folder), $"{number} {files}");
    }

    /// <summary>Players only get higher versions. Null if this build is one, or the same.</summary>
    /// <param name="before">The newest offer before the build.</param>
    public static int? VersionNeeded(string folder, (int Number, string Files)? before) =>
        before is var (last, files) && VersionIn(folder) is var (number, built) && (number < last || number == last && built != files)
            ? last + 1 : null;

    private static bool HasNote(string folder) => new FileInfo(OfferIn(folder)) is { Exists: true, Length: > 0 };

    private static string OfferIn(string folder) => Path.Combine(folder, "newest-offer");

    private static (int Number, string Files)? VersionIn(string folder)
    {
        var (version, list) = (Path.Combine(folder, "assets", Version), Path.Combine(folder, "assets", "LocalMap.map"));
        return File.Exists(version) && File.Exists(list)
            ? ((int)XElement.Load(version).Element("local_patch_res_version")!, MapFile.Sum(File.ReadAllBytes(list))) : null;
    }

    [GeneratedRegex("<local_(base|patch)_res_version>.*")]
    private static partial Regex VersionNumber();
}
