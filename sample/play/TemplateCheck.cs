using System.Text.RegularExpressions;
using Mirad.Devices;
using Mirad.Engine;

namespace Mirad.Sample;

/// <summary>
/// Reads panels, templates, scenes and materials as the game will, so that a mistake is told at its source and not by an empty screen.
/// </summary>
public static partial class TemplateCheck
{
    private static readonly string[] s_endings = [".ui.xml", ".tree.xml", ".scene.xml", ".mat.xml"];

    /// <summary>Checks what has changed since the last time that all was well.</summary>
    /// <param name="assets">The folder of the built world.</param>
    public static void Check(SourceFolder sources, string assets)
    {
        var note = Path.GetFullPath(assets) + ".checked";
        var since = File.GetLastWriteTimeUtc(note);
        // The game's own code counts too: a widget may have lost a property.
        var isNewCode = Directory.EnumerateFiles(AppContext.BaseDirectory, "Mirad.*.dll").Any(file => File.GetLastWriteTimeUtc(file) > since);
        var resources = Path.GetFullPath(assets) + "/resources/";
        var names = from file in Directory.EnumerateFiles(resources, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
                    where isNewCode || File.GetLastWriteTimeUtc(file) > since
                    from ending in s_endings
                    where file.EndsWith(ending, StringComparison.Ordinal)
                    select file[resources.Length..^ending.Length];
        if (FindMistake(assets, [.. names]) is { } mistake) throw AtSource(mistake, resources, sources);
        File.WriteAllText(note, "");
    }

    private static string? FindMistake(string assets, string[] names)
    {
        if (names.Length == 0) return null;
        string? first = null;
        void Remember(string text, string stack, LogType type) => first ??= text;
        var player = Directory.CreateTempSubdirectory("mirad-check-");
        HeadlessDevice.Use();
        using var game = new Game(new GameOptions { DataFolder = player.FullName, PackagedAssets = assets });
        LayerUtils.Initialize();
        // This static constructor registers the game's widgets, which templates name.
        System.Runtime.CompilerServices.RuntimeHelpers.RunClassConstructor(typeof(GameStart).TypeHandle);
        Log.MessageAnyThread += Remember;
        foreach (var name in names)
            if (first == null) PackagedResources.Load<EngineObject>(name);
        Log.MessageAnyThread -= Remember;
        player.Delete(true);
        return first;
    }

    private static SourceException AtSource(string mistake, string resources, SourceFolder sources)
    {
        var place = Place().Match(mistake);
        if (!mistake.StartsWith(resources) || !place.Success) return new(resources, 0, mistake);
        var file = place.Groups[1].Value[resources.Length..];
        return new((sources.Has("panels/" + file) ? "panels/" : "resources/") + file, int.Parse(place.Groups[2].Value), place.Groups[3].Value);
    }

    [GeneratedRegex(@"^(.+?):(\d+): (.*)", RegexOptions.Singleline)]
    private static partial Regex Place();
}
