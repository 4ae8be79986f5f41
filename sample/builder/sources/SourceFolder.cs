namespace Mirad.Sample;

/// <summary>The folder of sources. Files are named by their place in it, in complaints too.</summary>
public sealed class SourceFolder(string path)
{
    public bool Has(string file) => File.Exists(Path.Combine(path, file));

    public string Text(string file) => File.ReadAllText(Path.Combine(path, file));

    public byte[] Bytes(string file) => File.ReadAllBytes(Path.Combine(path, file));

    /// <summary>All files below a folder, in the order of their names.</summary>
    public IEnumerable<string> Files(string folder, string pattern = "*")
    {
        var root = Path.Combine(path, folder);
        return Directory.Exists(root)
            ? Directory.EnumerateFiles(root, pattern, SearchOption.AllDirectories).Select(file => Path.GetRelativePath(path, file).Replace('\\', '/')).Order(StringComparer.Ordinal)
            : [];
    }
}
