using System.IO.Compression;
using Common;

namespace Mirad.Sample;

/// <summary>The built files by path below the data folder. They are written sorted by name, so that equal sources give equal
/// bytes.</summary>
public sealed class FileSet
{
    private readonly SortedDictionary<string, byte[]> _files = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, byte[]> Files => _files;

    public byte[] this[string path] => _files[path];

    /// <summary>Thread-safe.</summary>
    public void Add(string path, byte[] bytes)
    {
        // The game's updates skip shorter files.
        if (bytes.Length < 2)
            throw new InvalidOperationException($"{path} has {bytes.Length} bytes; a shipped file needs two.");
        lock (_files)
        {
            if (!_files.TryAdd(path, bytes)) throw new InvalidOperationException($"{path} is built twice.");
        }
    }

    public void Remove(string path) => _files.Remove(path);

    /// <summary>The files as a package for the installed game: a zip file with all of them below "assets/".</summary>
    public static byte[] Zip(IEnumerable<KeyValuePair<string, byte[]>> files)
    {
        using var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create))
        {
            foreach (var (path, bytes) in files)
            {
                var entry = archive.CreateEntry("assets/" + path);
                // A fixed date keeps packages of equal files equal.
                entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return zip.ToArray();
    }

    /// <summary>Makes the folder contain exactly these files. Unchanged files keep their dates.</summary>
    public void WriteTo(string folder)
    {
        foreach (var (path, bytes) in _files)
        {
            var file = Path.Combine(folder, path);
            FileUtils.RemoveConflicts(folder, file);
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
