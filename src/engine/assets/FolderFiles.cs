namespace Mirad.Engine;

internal sealed class FolderFiles(string folder) : IAssetFiles
{
    public string Place => folder;

    public IEnumerable<string> Paths => Directory.Exists(folder)
        ? Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(path => Path.GetRelativePath(folder, path).Replace('\\', '/'))
        : [];

    public byte[] Read(string path) => File.ReadAllBytes(Path.Combine(folder, path));

    public void Dispose() { }
}
