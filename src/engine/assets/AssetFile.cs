namespace Mirad.Engine;

/// <summary>An asset file while it is loaded.</summary>
internal sealed class AssetFile(AssetStore store, IAssetFiles files, string path)
{
    public AssetStore Store => store;

    /// <summary>The source in the store that has this file.</summary>
    public IAssetFiles Files => files;

    /// <summary>Relative to the store, with its extension.</summary>
    public string Path => path;

    public byte[] Bytes { get; } = files.Read(path);

    /// <summary>For error messages.</summary>
    public string Place => $"{files.Place}/{path}";

    /// <summary>Without folder and extension.</summary>
    public string Name { get; } = AssetReaders.NameOf(path);

    /// <summary>Reads a file by its path relative to this one: "a.png" or "../textures/a.png".</summary>
    public byte[] ReadBeside(string relative)
    {
        var parts = path.Split('/').SkipLast(1).ToList();
        foreach (var step in relative.Split('/'))
        {
            if (step == ".." && parts.Count > 0) parts.RemoveAt(parts.Count - 1);
            else if (step != ".") parts.Add(step);
        }
        return store.ReadFile(string.Join('/', parts));
    }
}
