namespace Mirad.Sample;

/// <summary>The ways to package the world. Each has its own folder, characters and servers.</summary>
public static class Editions
{
    public const string Help = """
        The sample world also takes
          --edition bundles    packs models, sounds and maps into bundles
          --edition split      the same, but the game downloads the wolf when it first appears
        A second ./play joins the world of the first.
        """;

    /// <summary>Removes the option from the arguments. False, with an error message, if the edition is unknown.</summary>
    public static bool Take(List<string> words, out string edition, out string problem)
    {
        (edition, problem) = ("", "");
        var at = words.IndexOf("--edition");
        if (at < 0) return true;
        edition = at + 1 < words.Count ? words[at + 1] : "";
        words.RemoveRange(at, Math.Min(2, words.Count - at));
        if (edition is "bundles" or "split") return true;
        problem = $"There is no edition \"{edition}\".\n{Help}";
        return false;
    }

    public static VersionFiles.Settings SettingsOf(string edition) => edition.Length == 0 ? new() : EditionOptions.Read([edition])!;
}
