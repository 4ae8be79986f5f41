using System.Text.RegularExpressions;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>
/// Reads panels, models, pictures, sounds and all other resources as the game will, so that a mistake is told at its source and not by an
/// empty screen.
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

    /// <summary>Checks what has changed since the last time that all was well.</summary>
    /// <param name="assets">The folder of the built world.</param>
    public static void Check(SourceFolder sources, string assets)
    {
        var note = Path.GetFullPath(assets) + ".checked";
        var since = File.GetLastWriteTimeUtc(note);
        // The game's own code counts too: a widget may have lost a property.
        var isNewCode = Directory.EnumerateFiles(AppContext.BaseDirectory, "Mirad.*.dll").Any(file => File.GetLastWriteTimeUtc(file) > since);
        var resources = Path.GetFullPath(assets) + "/resources/";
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
        // This static constructor registers the game's widgets, which templates name.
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
        var file = place.Groups[1].Value[resources.Length..];
        var line = place.Groups[2].Success ? int.Parse(place.Groups[2].Value) : 0;
        return new((sources.Has("panels/" + file) ? "panels/" : "resources/") + file, line, place.Groups[3].Value);
    }

    [GeneratedRegex(@"^(.+?)(?::(\d+))?: (.*)", RegexOptions.Singleline)]
    private static partial Regex Place();
}
