/*
 * Matches asset files to the readers that turn them into engine objects, by extension and wanted
 * type. Make builds the object on the main thread and gets what Prepare returned; of the readers
 * below, SoundReader alone overrides Prepare, to decode ahead. A file that can't be decoded ends
 * in an AssetException that names its place.
 */
namespace Mirad.Engine;

/// <summary>All asset readers. The first that fits is used.</summary>
internal static class AssetReaders
{
    /// <summary>
    /// Order matters: TextReader has no extensions and so fits every path, which is why it comes
    /// last.
    /// </summary>
    public static IReadOnlyList<AssetReader> All { get; } =
    [
        new TemplateFileReader(),
        new SceneFileReader(),
        new ModelReader(),
        new MaterialReader(),
        new ShaderVariantReader(),
        new ClipReader(),
        new ModelClipReader(),
        new ModelMeshReader(),
        new TextureReader(),
        new SpriteFileReader(),
        new SpriteReader(),
        new SoundReader(),
        new TextReader(),
    ];

    /// <summary>
    /// Must stay below All, as static initializers run in textual order. Longest first, so that a
    /// compound extension is removed whole before a shorter one could match its end.
    /// </summary>
    private static readonly string[] s_extensions =
        [.. All.SelectMany(reader => reader.Extensions).Distinct().OrderByDescending(extension => extension.Length)];

    /// <summary>The asset's path without extension: "UI/Shop.ui.xml" becomes "UI/Shop".</summary>
    public static string WithoutExtension(string path)
    {
        foreach (var extension in s_extensions)
            if (path.EndsWith(extension, StringComparison.OrdinalIgnoreCase)) return path[..^extension.Length];
        // For an unlisted extension only the last part goes: "a.b.xyz" becomes "a.b". A path
        // without one stays whole.
        return path[..^Path.GetExtension(path).Length];
    }

    public static string NameOf(string path) => Path.GetFileName(WithoutExtension(path));

    /// <summary>
    /// The wanted type may be a base class of what the reader makes.
    /// </summary>
    public static bool Fits(AssetReader reader, string path, Type wanted) =>
        wanted.IsAssignableFrom(reader.Type)
        && (reader.Extensions.Count == 0 || reader.Extensions.Any(extension => path.EndsWith(extension, StringComparison.OrdinalIgnoreCase)));
}

internal sealed class TextReader() : AssetReader(typeof(TextAsset))
{
    public override EngineObject Make(AssetFile file, object? prepared) => new TextAsset(file.Bytes);
}

internal sealed class TextureReader() : AssetReader(typeof(Texture2D), ".png", ".jpg", ".jpeg")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        var texture = Texture2D.FromImage(file.Bytes, file.Name, out var problem) ?? throw new AssetException($"{file.Place}: {problem}.");
        // The callback captures these two and not the file, so that the file's bytes can be collected.
        var (files, path) = (file.Files, file.Path);
        texture.SetSource(() => files.Read(path));
        return texture;
    }
}

/// <summary>The whole image as one sprite.</summary>
internal sealed class SpriteReader() : AssetReader(typeof(Sprite), ".png", ".jpg", ".jpeg")
{
    public override EngineObject Make(AssetFile file, object? prepared)
    {
        // Asking for a Texture2D rather than a Sprite keeps this load from coming back to this
        // reader.
        var texture = (Texture2D?)file.Store.Load(AssetReaders.WithoutExtension(file.Path), typeof(Texture2D))
            ?? throw new AssetException($"{file.Place}: no picture for the sprite.");
        return new Sprite(texture, new(0f, 0f, texture.Width, texture.Height), new(0.5f, 0.5f));
    }
}

internal sealed class SoundReader() : AssetReader(typeof(SoundClip), ".mp3", ".wav")
{
    public override object? Prepare(AssetFile file) =>
        SoundClip.FromFile(file.Bytes, file.Name, out var problem) ?? throw new AssetException($"{file.Place}: {problem}.");

    /// <summary>
    /// Never null after Prepare, which throws instead of returning null.
    /// </summary>
    public override EngineObject Make(AssetFile file, object? prepared) => (SoundClip)prepared!;
}
