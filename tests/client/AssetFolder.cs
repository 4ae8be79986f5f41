namespace Mirad.Tests;

/// <summary>
/// A folder that shows the files of others, which many tests share, until the test lays its own over them. Where it writes, links to folders
/// become folders of its own, so that nothing reaches the shared files.
/// </summary>
internal sealed class AssetFolder(string root)
{
    /// <summary>Shows all that lies in another folder, also in place of files that are here.</summary>
    public void Show(string shared) => Show(shared, root);

    public void Write(string path, byte[] content)
    {
        var file = Path.Combine(root, path);
        Own(Path.GetDirectoryName(file)!);
        File.Delete(file);
        File.WriteAllBytes(file, content);
    }

    private void Show(string shared, string folder)
    {
        Own(folder);
        foreach (var source in Directory.EnumerateFileSystemEntries(shared))
        {
            var target = Path.Combine(folder, Path.GetFileName(source));
            if (Directory.Exists(target))
            {
                Show(source, target);
                continue;
            }
            File.Delete(target);
            File.CreateSymbolicLink(target, source);
        }
    }

    private void Own(string folder)
    {
        if (folder.Length > root.Length) Own(Path.GetDirectoryName(folder)!);
        if (new DirectoryInfo(folder).LinkTarget is { } shared)
        {
            Directory.Delete(folder);
            Show(shared, folder);
        }
        else Directory.CreateDirectory(folder);
    }
}
