using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Mirad.Sample;

/// <summary>
/// Moves the assets that the game loads by path from its packaged resources to bundles, and writes their catalogue. The interface stays
/// packaged, because the first screens need it before the catalogue is loaded.
/// </summary>
public sealed partial class AssetBundles
{
    public const string Catalogue = "ClassesResources.bin";

    private const string Resources = "resources/", Shared = "GLOBAL_DEPENDENCY_ASSETS", Level = "LEVEL", Packaged = "", Part = "part";

    /// <param name="Start">The prefix of the assets' names.</param>
    /// <param name="Kind">The type in the catalogue. A part is included in the bundles of the assets that refer to it.</param>
    /// <param name="Extension">The extension that the game requests, whatever the file's own is.</param>
    /// <param name="Folder">The folder that the game requests.</param>
    private sealed record Rule(string Start, string Kind, string Extension = "", string Folder = "Assets/Resources/");

    // The first match applies.
    private static readonly Rule[] Rules =
    [
        new("Prefabs/Players/", "CHARACTER_PREFAB", ".prefab"),
        new("Prefabs/Npcs/", "CHARACTER_PREFAB", ".prefab"),
        new("Prefabs/Monsters/", "CHARACTER_PREFAB", ".prefab"),
        new("Prefabs/VFX/", "VFX_PREFAB", ".prefab"),
        new("Prefabs/", "PREFAB", ".prefab"),
        new("Materials/", "MATERIAL", ".mat"),
        new("Textures/png/", "TEXTURE", ".png"),
        // Panels include their own sprites; the game's code takes others from the same atlas through the catalogue.
        new("UI/Atlas/Interface", "TEXTURE", ".png"),
        new("UI/Atlas/World", "TEXTURE", ".png"),
        new("UI/Atlas/Hourglass", "TEXTURE", ".png"),
        new("Sounds/", "AUDIOCLIP", ".mp3"),
        new("Scenery/", Shared),
        new("Effects/falling_rain", "MESH", ".asset"),
        new("Effects/splashes", "MESH", ".asset"),
        new("Effects/", Shared),
        new("Maps/", Part),
        // The game enters the first at any time, and does so without a bundle. The next two are as empty in this world.
        new("Scenes/Null", Packaged),
        new("Scenes/guaji", Packaged),
        new("Scenes/tianshen", Packaged),
        new("Scenes/Copys/", Packaged),
        new("Scenes/" + MapFiles.LoginScene, Level, ".kivo", "Assets/Scenes/output/Copys/"),
        new("Scenes/", Level, ".kivo", "Assets/Scenes/output/"),
        new("", Packaged),
    ];

    private readonly ILookup<string, KeyValuePair<string, byte[]>> _assets;
    private readonly Dictionary<uint, string> _codes = [];

    private AssetBundles(FileSet files) => _assets = files.Files.Where(IsResource).ToLookup(file => NameOf(file.Key));

    public static FileSet Pack(FileSet files)
    {
        var packed = new FileSet();
        foreach (var (path, bytes) in files.Files.Where(file => !IsResource(file))) packed.Add(path, bytes);
        new AssetBundles(files).AddTo(packed);
        return packed;
    }

    public static bool IsBundle(string path) => path.EndsWith(".bundle", StringComparison.Ordinal);

    /// <summary>The path of an asset's bundle.</summary>
    public static string PathOf(string asset) => RuleOf(asset) is { Kind: Shared } rule
        ? $"{rule.Folder}{BundleOf(asset)}.bundle"
        : $"{FolderOf(asset)}{CodeOf(asset)}.bundle";

    /// <summary>The catalogue's id for the bundle at a path.</summary>
    public static uint CodeOfBundle(string path) =>
        Path.GetFileNameWithoutExtension(path) is var name && uint.TryParse(name, out var code) ? code : CodeOf(name);

    private void AddTo(FileSet files)
    {
        var packaged = new HashSet<string>();
        foreach (var asset in _assets.Where(asset => IsPackaged(asset.Key)))
            CollectReferences(asset.Key, packaged, _ => true);
        foreach (var (path, bytes) in packaged.SelectMany(name => _assets[name])) files.Add(path, bytes);

        var entries = new List<string>();
        var besideModels = _assets.SelectMany(asset => ExternalFiles(asset.Key)).ToHashSet();
        var listed = _assets.Select(asset => asset.Key).Where(IsListed).ToList();
        foreach (var bundle in listed.GroupBy(BundleOf)) entries.Add(AddBundle(files, bundle.Key, [.. bundle]));
        files.Add(Catalogue, Encoding.UTF8.GetBytes($"{entries.Count}\n\n{string.Concat(entries)}"));
        files.Add("PrefabsInfo/multVersionConfig.bin", ListReplacements(listed));

        // The game doesn't request a model's own images and buffers.
        bool IsListed(string name) => !IsPackaged(name) && RuleOf(name) is { Kind: not Part } rule
            && !(rule.Extension == ".prefab" && besideModels.Contains(name)
                && !_assets[name].Any(file => IsModel(file.Key) || file.Key.EndsWith(".xml")));
    }

    // The game finds what replaces nothing only in the package.
    private bool IsPackaged(string name) => RuleOf(name).Kind == Packaged
        || Replacement().Match(name) is { Success: true } replacement && !_assets.Contains(replacement.Groups[2].Value);

    /// <summary>For each language, the codes of its own assets and of those that they replace.</summary>
    private static byte[] ListReplacements(List<string> assets)
    {
        var languages = assets.Select(name => Replacement().Match(name)).Where(match => match.Success).ToLookup(match => match.Groups[1].Value);
        var list = new DataWriter();
        list.Write(languages.Count);
        foreach (var language in languages)
        {
            list.Text(language.Key);
            list.Write(language.Count());
            foreach (var replacement in language)
            {
                list.Write(CodeOf(replacement.Value));
                list.Write(CodeOf(replacement.Groups[2].Value));
            }
        }
        return list.ToArray();
    }

    /// <summary>Returns the bundle's catalogue lines.</summary>
    private string AddBundle(FileSet files, string name, string[] assets)
    {
        var (rule, code) = (RuleOf(assets[0]), CodeOf(name));
        if (!_codes.TryAdd(code, name))
            throw new SourceException(Resources + name, 0, $"{_codes[code]} has the same code. Rename one of them.");
        var inside = new HashSet<string>();
        foreach (var asset in assets) CollectReferences(asset, inside, other => RuleOf(other).Kind == Part);
        var needed = inside.SelectMany(ReferencesOf).Where(other => RuleOf(other).Kind is not (Packaged or Part)).Select(BundleOf).Distinct()
            .Where(other => other != name)
            .Select(CodeOf).Order().ToList();

        // Maps are large, and the player waits for them.
        var (path, isDecompressed) = (PathOf(assets[0]), rule.Kind == Level);
        var content = inside.Order(StringComparer.Ordinal).SelectMany(asset => _assets[asset])
            .Select(file => (file.Key[Resources.Length..], file.Value));
        files.Add(path, BundleFile.Write(content, isDecompressed));
        string[] place = rule.Kind == Shared ? [path] : [$"{code}", FolderOf(name), "", Path.GetFileName(name) + rule.Extension];
        string[] lines = ["", rule.Kind, $"{code}", .. place, $"{needed.Count}", .. needed.Select(other => $"{other}"), $"{isDecompressed}"];
        return string.Concat(lines.Select(line => line + "\n"));
    }

    private static string FolderOf(string asset) => RuleOf(asset).Folder + (RuleOf(asset).Kind == Level ? "" : asset[..(asset.LastIndexOf('/') + 1)]);

    /// <summary>Adds an asset and the references that belong in its bundle.</summary>
    private void CollectReferences(string name, HashSet<string> found, Func<string, bool> isIncluded)
    {
        if (!found.Add(name)) return;
        foreach (var other in ReferencesOf(name).Where(isIncluded)) CollectReferences(other, found, isIncluded);
        found.UnionWith(ExternalFiles(name));
    }

    // Assets refer to each other by quoted names. Models name materials without the folder.
    private IEnumerable<string> ReferencesOf(string name)
    {
        foreach (var (path, bytes) in _assets[name])
        {
            var isModel = IsModel(path);
            if (path.EndsWith(".sprite")) yield return Encoding.UTF8.GetString(bytes).Split(' ')[0];
            if (!isModel && !path.EndsWith(".xml")) continue;
            var text = isModel ? JsonOf(path, bytes) : Encoding.UTF8.GetString(bytes);
            foreach (var word in Quoted().Matches(text).Select(match => (isModel ? "Materials/" : "") + match.Groups[1].Value).Distinct())
                if (_assets.Contains(word)) yield return word;
        }
    }

    /// <summary>External buffers and images, which a model refers to by paths relative to its folder.</summary>
    private IEnumerable<string> ExternalFiles(string name)
    {
        var root = Path.GetPathRoot(Environment.CurrentDirectory)!;
        foreach (var (path, bytes) in _assets[name].Where(file => IsModel(file.Key)))
        {
            foreach (var uri in UrisIn(path, bytes))
            {
                if (uri.StartsWith("data:")) continue;
                var fullPath = Path.GetFullPath(Uri.UnescapeDataString(uri), root + Path.GetDirectoryName(path));
                var file = Path.GetRelativePath(root, fullPath).Replace('\\', '/');
                if (!file.StartsWith(Resources) || !_assets.Contains(NameOf(file)))
                    throw new SourceException(path, 0, $"{uri} is missing in the same folder.");
                yield return NameOf(file);
            }
        }
    }

    private static IEnumerable<string> UrisIn(string path, byte[] bytes) =>
        TextsIn(path, bytes, "buffers", "uri").Concat(TextsIn(path, bytes, "images", "uri"));

    /// <summary>A text of each part in one of a model's lists, such as the "name" of its "animations".</summary>
    internal static List<string> TextsIn(string path, byte[] bytes, string list, string text)
    {
        try
        {
            var model = JsonNode.Parse(JsonOf(path, bytes)) ?? throw NoModel(path);
            return [.. (model[list]?.AsArray() ?? []).Select(part => (string?)part?[text]).OfType<string>()];
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw NoModel(path);
        }
    }

    internal static bool IsTemplate(string path) => IsModel(path) || path.EndsWith(".tree.xml") || path.EndsWith(".ui.xml");

    internal static bool IsModel(string path) => IsBinary(path) || path.EndsWith(".gltf", StringComparison.OrdinalIgnoreCase);

    private static bool IsBinary(string path) => path.EndsWith(".glb", StringComparison.OrdinalIgnoreCase);

    /// <summary>A model's JSON text, which is the first chunk of a binary file.</summary>
    private static string JsonOf(string path, byte[] bytes)
    {
        if (!IsBinary(path)) return Encoding.UTF8.GetString(bytes);
        var length = bytes.Length > 20 ? BitConverter.ToInt32(bytes, 12) : -1;
        return length >= 0 && length <= bytes.Length - 20 ? Encoding.UTF8.GetString(bytes, 20, length) : throw NoModel(path);
    }

    private static SourceException NoModel(string path) => new(path, 0, "not a glTF model, or it is truncated.");

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Quoted();

    private static bool IsResource(KeyValuePair<string, byte[]> file) => file.Key.StartsWith(Resources);

    /// <summary>The name that the game requests for a file below "resources/".</summary>
    public static string NameOf(string path) => Ending().Replace(path[Resources.Length..], "");

    [GeneratedRegex(@"(\.(clip|mat|scene|tree|ui)\.xml|\.[^./]*)$")]
    private static partial Regex Ending();

    private static Rule RuleOf(string name)
    {
        var original = Replacement().Replace(name, "$2");
        var rule = Rules.First(rule => original.StartsWith(rule.Start, StringComparison.Ordinal));
        // Only what the game loads by path can be replaced.
        return original == name || rule.Kind is not (Shared or Level or Part) ? rule : Rules[^1];
    }

    /// <summary>An asset that replaces another one in one language.</summary>
    [GeneratedRegex("^Language/([^/]+)/(.+)$")]
    private static partial Regex Replacement();

    private static string BundleOf(string name) => RuleOf(name) is { Kind: Shared } rule ? rule.Start.TrimEnd('/') : name;

    /// <summary>Depends only on the name, so that an update contains only what has changed.</summary>
    private static uint CodeOf(string name) => Convert.ToUInt32(MapFile.Sum(Encoding.UTF8.GetBytes(name))[..8], 16);
}
