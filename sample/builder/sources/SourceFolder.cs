using System.Buffers;
using System.Text;
using System.Text.Unicode;

namespace Mirad.Sample;

/// <summary>
/// The folder of sources. Files are named by their place in it, in complaints too. A newer version of the world lays a second folder over
/// it, whose files stand in for those of the same name.
/// </summary>
public sealed class SourceFolder(string path, string? newer = null)
{
    private string Find(string file) =>
        newer != null && File.Exists(Path.Combine(newer, file)) ? Path.Combine(newer, file) : Path.Combine(path, file);

    public bool Has(string file) => File.Exists(Find(file));

    public string Text(string file) => Decode(file, Bytes(file));

    public byte[] Bytes(string file) => File.ReadAllBytes(Find(file));

    /// <summary>The same file of all versions, the newest first.</summary>
    public IEnumerable<(string File, string Text)> Layers(string file)
    {
        if (newer != null && File.Exists(Path.Combine(newer, file)))
            yield return Read(newer, Path.GetFileName(newer) + "/" + file);
        yield return Read(path, file);

        (string, string) Read(string root, string name) => (name, Decode(name, File.ReadAllBytes(Path.Combine(root, file))));
    }

    private static string Decode(string file, byte[] bytes)
    {
        var mark = Encoding.UTF8.Preamble;
        var text = bytes.AsSpan(bytes.AsSpan().StartsWith(mark) ? mark.Length : 0);
        var letters = new char[text.Length];
        if (Utf8.ToUtf16(text, letters, out var read, out var written, replaceInvalidSequences: false) != OperationStatus.Done)
            throw new SourceException(file, text[..read].Count((byte)'\n') + 1,
                "this is no UTF-8. Save the file in that encoding; Excel calls it \"CSV UTF-8\".");
        return new(letters, 0, written);
    }

    /// <summary>All files below a folder, in the order of their names.</summary>
    public IEnumerable<string> Files(string folder, string pattern = "*")
        => Below(path, folder, pattern).Union(newer == null ? [] : Below(newer, folder, pattern)).Order(StringComparer.Ordinal);

    private static IEnumerable<string> Below(string root, string folder, string pattern)
        => Directory.Exists(Path.Combine(root, folder))
            ? Directory.EnumerateFiles(Path.Combine(root, folder), pattern, SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(root, file).Replace('\\', '/'))
            : [];
}
