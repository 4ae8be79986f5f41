namespace Mirad;

/// <summary>Finds the files that an update changes.</summary>
public static class MapComparison
{
    /// <summary>The offered files that are missing from the installed list or differ from it, in their order.</summary>
    public static List<MapFileData> Changed(IReadOnlyList<MapFileData> installed, IReadOnlyList<MapFileData> offered)
    {
        var sums = new Dictionary<string, string>(installed.Count, StringComparer.Ordinal);
        foreach (var file in installed) sums.TryAdd(file.ReletePath, file.Md5);
        var changed = new List<MapFileData>();
        foreach (var file in offered)
            if (!sums.TryGetValue(file.ReletePath, out var sum) || sum != file.Md5) changed.Add(file);
        return changed;
    }
}
