using System.Buffers;
using System.Text;
using System.Text.Unicode;

namespace Mirad.Sample;

/// <summary>
/// The source folder. Files are named by their path in it, in error messages too. A newer version of the world has a second folder, whose
/// files replace those of the same name.
/// </summary>
public sealed class SourceFolder(string path, string? newer = null)
{
    private static readonly EnumerationOptions s_entries = new()
    {
        RecurseSubdirectories = true,
        // So that Model.CSV is reported and not ignored.
        MatchCasing = MatchCasing.CaseInsensitive,
        // Skips files of other programs, such as .gitkeep.
        AttributesToSkip = FileAttributes.Hidden,
    };

    private string Find(string file) =>
        newer != null && Path.Exists(Path.Combine(newer, file)) ? Path.Combine(newer, file) : Path.Combine(path, file);

    public bool Has(string file)
    {
        if (Path.Exists(Find(file))) return true;
        // Otherwise a file named Texts.csv would look like a missing texts.csv.
        var (folder, name) = (Path.GetDirectoryName(Path.Combine(path, file))!, Path.GetFileName(file));
        var others = Directory.Exists(folder) ? Directory.EnumerateFileSystemEntries(folder).Select(Path.GetFileName) : [];
        return others.FirstOrDefault(other => name.Equals(other, StringComparison.OrdinalIgnoreCase)) is { } strange
            ? throw new SourceException(file[..^name.Length] + strange, 0, $"the name must be written {name}.")
            : false;
    }

    /// <summary>The source of a built file below "resources".</summary>
    public string SourceOf(string resource) => "panels" + resource["resources".Length..] is var panel && Has(panel) ? panel : resource;

    public string Text(string file) => Decode(file, Bytes(file));

    public byte[] Bytes(string file) => Has(file) ? Read(Find(file), file) : throw new SourceException(file, 0, "there is no such file.");

    /// <summary>The file in all versions, the newest first.</summary>
    public IEnumerable<(string File, string Text)> Layers(string file)
    {
        if (newer != null && File.Exists(Path.Combine(newer, file)))
        {
            var name = Path.GetFileName(newer) + "/" + file;
            yield return (name, Decode(name, Read(Path.Combine(newer, file), name)));
        }
        yield return (file, new SourceFolder(path).Text(file));
    }

    private static byte[] Read(string path, string file)
    {
        if (Directory.Exists(path)) throw new SourceException(file, 0, "this is a folder, not a file.");
        try
        {
            var bytes = File.ReadAllBytes(path);
            // The game's updates skip files of one byte too.
            return bytes.Length > 1 ? bytes : throw new SourceException(file, 0, "the file is empty.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new SourceException(file, 0, e.Message);
        }
    }

    private static string Decode(string file, byte[] bytes)
    {
        var mark = Encoding.UTF8.Preamble;
        var text = bytes.AsSpan(bytes.AsSpan().StartsWith(mark) ? mark.Length : 0);
        var letters = new char[text.Length];
        if (Utf8.ToUtf16(text, letters, out var read, out var written, replaceInvalidSequences: false) != OperationStatus.Done)
            throw new SourceException(file, text[..read].Count((byte)'\n') + 1,
                "this isn't UTF-8. Save the file in that encoding; Excel calls it \"CSV UTF-8\".");
        return new(letters, 0, written);
    }

    /// <summary>All files below a folder, sorted by name.</summary>
    /// <param name="extension">Such as ".csv"; empty for all files.</param>
    public IEnumerable<string> Files(string folder, string extension = "")
    {
        var files = Below(path, folder, extension).Union(newer == null ? [] : Below(newer, folder, extension)).Order(StringComparer.Ordinal).ToList();
        // The game ignores case when it looks up assets, so it could load either.
        return files.GroupBy(file => file, StringComparer.OrdinalIgnoreCase).FirstOrDefault(same => same.Count() > 1) is { } alike
            ? throw new SourceException(alike.Last(), 0, $"its name differs from {alike.First()} in capitals only.")
            : files;
    }

    /// <summary>Files by their names without folder and extension.</summary>
    public IEnumerable<(string Name, string File)> Named(string folder, string extension)
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var file in Files(folder, extension))
        {
            var name = Path.GetFileName(file)[..^extension.Length];
            if (!files.TryAdd(name, file)) throw new SourceException(file, 0, $"{files[name]} has this name already.");
            yield return (name, file);
        }
    }

    private static IEnumerable<string> Below(string root, string folder, string extension)
    {
        var place = Path.Combine(root, folder);
        if (!Directory.Exists(place)) yield break;
        foreach (var entry in Directory.EnumerateFileSystemEntries(place, "*" + extension, s_entries))
        {
            // A folder with the name of a file.
            if (extension.Length == 0 && Directory.Exists(entry)) continue;
            var file = Path.GetRelativePath(root, entry).Replace('\\', '/');
            yield return file.EndsWith(extension, StringComparison.Ordinal) ? file
                : throw new SourceException(file, 0, $"the extension must be written {extension}.");
        }
    }
}
