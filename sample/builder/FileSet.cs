using System.IO.Compression;

namespace Mirad.Sample;

/// <summary>The files in the making, by their paths below the data folder. Written in the order of their names, so that equal sources give equal
/// bytes.</summary>
public sealed class FileSet
{
    private readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, byte[]> Files => _files;

    public byte[] this[string path] => _files[path];

    /// <summary>Several threads may add at once.</summary>
    public void Add(string path, byte[] bytes)
    {
        // The game's updates pass over shorter files.
        if (bytes.Length < 2)
            throw new InvalidOperationException($"{path} has {bytes.Length} bytes; a shipped file needs two.");
        lock (_files)
        {
            if (!_files.TryAdd(path, bytes)) throw new InvalidOperationException($"{path} is made twice.");
        }
    }

    public void Remove(string path) => _files.Remove(path);

    /// <summary>The files as a package that is installed with the game: a zip file with all of them below "assets/".</summary>
    public static byte[] Zip(IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        using var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create))
        {
            foreach (var (path, bytes) in files)
            {
                var entry = archive.CreateEntry("assets/" + path);
                // Dates would make every package another one.
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return zip.ToArray();
    }

    /// <summary>Makes the folder hold exactly these files. Those that are there already keep their dates.</summary>
    public void WriteTo(string folder)
    {
        foreach (var (path, bytes) in _files)
        {
            var file = Path.Combine(folder, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            if (!File.Exists(file) || !File.ReadAllBytes(file).AsSpan().SequenceEqual(bytes))
                File.WriteAllBytes(file, bytes);
        }
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).ToList())
        {
            if (!_files.ContainsKey(Path.GetRelativePath(folder, file).Replace('\\', '/'))) File.Delete(file);
        }
    }
}
