namespace Mirad.Engine;

/// <summary>A file that is being read into an object.</summary>
sealed class AssetFile(AssetStore store, string path, byte[] bytes)
{
    public AssetStore Store => store;

    /// <summary>With its extension, from the top of the store.</summary>
    public string Path => path;

    public byte[] Bytes => bytes;

    /// <summary>For messages.</summary>
    public string Place => $"{store.Place}/{path}";

    /// <summary>Without folder and extension.</summary>
    public string Name { get; } = AssetReaders.NameOf(path);

    /// <summary>A file beside this one.</summary>
    public byte[] ReadBeside(string relative)
    {
        var folder = System.IO.Path.GetDirectoryName(path)?.Replace('\\', '/') ?? "";
        return store.ReadFile(folder.Length == 0 ? relative : $"{folder}/{relative}");
    }
}
