namespace Mirad.Sample;

/// <summary>The files in the making, by their paths below the data folder. Written in the order of their names, so that equal sources give equal bytes.</summary>
public sealed class FileSet
{
    private readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, byte[]> Files => _files;

    public byte[] this[string path] => _files[path];

    public void Add(string path, byte[] bytes)
    {
        // The game's updates pass over shorter files.
        if (bytes.Length < 2) throw new InvalidOperationException($"{path} has {bytes.Length} bytes; a shipped file needs two.");
        if (!_files.TryAdd(path, bytes)) throw new InvalidOperationException($"{path} is made twice.");
    }

    /// <summary>Makes the folder hold exactly these files. Those that are there already keep their dates.</summary>
    public void WriteTo(string folder)
    {
        foreach (var (path, bytes) in _files)
        {
            var file = Path.Combine(folder, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            if (!File.Exists(file) || !File.ReadAllBytes(file).AsSpan().SequenceEqual(bytes)) File.WriteAllBytes(file, bytes);
        }
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).ToList())
        {
            if (!_files.ContainsKey(Path.GetRelativePath(folder, file).Replace('\\', '/'))) File.Delete(file);
        }
    }
}
