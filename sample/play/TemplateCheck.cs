using System.Text.RegularExpressions;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>
/// Loads panels, models, pictures, sounds and all other resources as the game does, so that a mistake is reported with its source file
/// and line.
/// </summary>
public static partial class TemplateCheck
{
    private static readonly Dictionary<string, Type> s_kinds = new()
    {
        [".ui.xml"] = typeof(GameObject), [".tree.xml"] = typeof(GameObject), [".glb"] = typeof(GameObject), [".gltf"] = typeof(GameObject),
        [".scene.xml"] = typeof(EngineObject), [".mat.xml"] = typeof(Material), [".clip.xml"] = typeof(Clip), [".sprite"] = typeof(Sprite),
        [".png"] = typeof(Texture2D), [".jpg"] = typeof(Texture2D), [".jpeg"] = typeof(Texture2D),
        [".wav"] = typeof(SoundClip), [".mp3"] = typeof(SoundClip),
    };

    /// <summary>Does nothing while all is as it was at the last successful check. One change may break any other file.</summary>
    /// <param name="assets">The folder of the built world.</param>
    public static void Check(SourceFolder sources, string assets)
    {
        var resources = Path.Combine(Path.GetFullPath(assets), "resources") + "/";
        var (note, sum) = (Path.GetFullPath(assets) + ".checked", BuildNote.Sum(resources));
        if (File.Exists(note) && File.ReadAllText(note) == sum) return;
        var all = from file in Directory.EnumerateFiles(resources, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
                  from kind in s_kinds
                  where file.EndsWith(kind.Key, StringComparison.OrdinalIgnoreCase)
                  select (file[resources.Length..^kind.Key.Length].Replace('\\', '/'), kind.Value);
        if (FindMistake(assets, [.. all]) is { } mistake) throw AtSource(mistake, resources, sources);
        File.WriteAllText(note, sum);
    }

    private static string? FindMistake(string assets, (string Path, Type Type)[] files)
    {
        string? first = null;
        void Remember(string text, string stack, LogType type) => first ??= text;
        var player = Directory.CreateTempSubdirectory("mirad-check-");
        HeadlessDevice.Use();
        using var game = new Game(new GameOptions { DataFolder = player.FullName, PackagedAssets = assets });
        LayerUtils.Initialize();
        // Its static constructor registers the game's widgets for templates.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(GameStart).TypeHandle);
        Log.MessageAnyThread += Remember;
        foreach (var (path, type) in files)
            if (first == null) PackagedResources.Load(path, type);
        Log.MessageAnyThread -= Remember;
        player.Delete(true);
        return first;
    }

    private static SourceException AtSource(string mistake, string resources, SourceFolder sources)
    {
        var place = Place().Match(mistake);
        if (!mistake.StartsWith(resources) || !place.Success) return new(resources, 0, mistake);
        var line = place.Groups[2].Success ? int.Parse(place.Groups[2].Value) : 0;
        return new(sources.SourceOf("resources/" + place.Groups[1].Value[resources.Length..]), line, place.Groups[3].Value);
    }

    [GeneratedRegex(@"^(.+?)(?::(\d+))?: (.*)", RegexOptions.Singleline)]
    private static partial Regex Place();
}
