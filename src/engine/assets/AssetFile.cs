namespace Mirad.Engine;

/// <summary>A file that is being read into an object.</summary>
internal sealed class AssetFile(AssetStore store, string path, byte[] bytes)
{
    public AssetStore Store => store;

    /// <summary>With its extension, from the top of the store.</summary>
    public string Path => path;

    public byte[] Bytes => bytes;

    /// <summary>For messages.</summary>
    public string Place => $"{store.Place}/{path}";

    /// <summary>Without folder and extension.</summary>
    public string Name { get; } = AssetReaders.NameOf(path);

    /// <summary>A file by the way to it from this one: "a.png" or "../textures/a.png".</summary>
    public byte[] ReadBeside(string relative)
    {
        var way = path.Split('/').SkipLast(1).ToList();
        foreach (var step in relative.Split('/'))
        {
            if (step == ".." && way.Count > 0) way.RemoveAt(way.Count - 1);
            else if (step != ".") way.Add(step);
        }
        return store.ReadFile(string.Join('/', way));
    }
}
