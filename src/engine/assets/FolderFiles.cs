/*
 * Lists a folder's files lazily, as relative paths with forward slashes on Windows too; a missing
 * folder counts as empty, while Read throws for a missing file.
 */
namespace Mirad.Engine;

internal sealed class FolderFiles(string folder, Predicate<string>? isIncluded = null) : IAssetFiles
{
    public string Place => folder;

    public IEnumerable<string> Paths => Directory.Exists(folder)
        ? Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(folder, path).Replace('\\', '/'))
            .Where(path => isIncluded?.Invoke(path) != false)
        : [];

    public byte[] Read(string path) => File.ReadAllBytes(Path.Combine(folder, path));

    public void Dispose() { }
}
