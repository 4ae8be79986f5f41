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

    /// <summary>Checks the files that have changed since the last successful check.</summary>
    /// <param name="assets">The folder of the built world.</param>
    public static void Check(SourceFolder sources, string assets)
    {
        var note = Path.GetFullPath(assets) + ".checked";
        var since = File.GetLastWriteTimeUtc(note);
        // New game code needs a full check: a widget may have lost a property.
        var isNewCode = Directory.EnumerateFiles(AppContext.BaseDirectory, "Mirad.*.dll").Any(file => File.GetLastWriteTimeUtc(file) > since);
        var resources = Path.Combine(Path.GetFullPath(assets), "resources") + "/";
        var changed = from file in Directory.EnumerateFiles(resources, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
                      where isNewCode || File.GetLastWriteTimeUtc(file) > since
                      from kind in s_kinds
                      where file.EndsWith(kind.Key, StringComparison.OrdinalIgnoreCase)
                      select (file[resources.Length..^kind.Key.Length].Replace('\\', '/'), kind.Value);
        if (FindMistake(assets, [.. changed]) is { } mistake) throw AtSource(mistake, resources, sources);
        File.WriteAllText(note, "");
    }

    private static string? FindMistake(string assets, (string Path, Type Type)[] changed)
    {
        if (changed.Length == 0) return null;
        string? first = null;
        void Remember(string text, string stack, LogType type) => first ??= text;
        var player = Directory.CreateTempSubdirectory("mirad-check-");
        HeadlessDevice.Use();
        using var game = new Game(new GameOptions { DataFolder = player.FullName, PackagedAssets = assets });
        LayerUtils.Initialize();
        // Its static constructor registers the game's widgets for templates.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(GameStart).TypeHandle);
        Log.MessageAnyThread += Remember;
        foreach (var (path, type) in changed)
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
