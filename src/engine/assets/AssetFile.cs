namespace Mirad.Engine;

/// <summary>An asset file while it is loaded.</summary>
internal sealed class AssetFile(AssetStore store, string path, byte[] bytes)
{
    public AssetStore Store => store;

    /// <summary>Relative to the store, with its extension.</summary>
    public string Path => path;

    public byte[] Bytes => bytes;

    /// <summary>For error messages.</summary>
    public string Place => $"{store.Place}/{path}";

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
