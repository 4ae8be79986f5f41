namespace Mirad;

/// <summary>Finds what an update changes.</summary>
public static class MapComparison
{
    private const int Threads = 4;

    /// <summary>The offered files that the installed map does not have in this form, in their order.</summary>
    /// <param name="checksFiles">
    /// Also takes files whose bytes on the disk are not the offered ones. One that is not on the disk still lies in the package and is left out.
    /// </param>
    public static List<MapFileData> Changed(IReadOnlyList<MapFileData> installed, IReadOnlyList<MapFileData> offered, bool checksFiles = false)
    {
        var sums = new Dictionary<string, string>(installed.Count, StringComparer.Ordinal);
        foreach (var file in installed)
            sums.TryAdd(file.ReletePath, file.Md5);
        var isChanged = new bool[offered.Count];
        for (var i = 0; i < isChanged.Length; i++)
            isChanged[i] = !sums.TryGetValue(offered[i].ReletePath, out var sum) || sum != offered[i].Md5;
        if (checksFiles)
            Parallel.For(0, isChanged.Length, new ParallelOptions { MaxDegreeOfParallelism = Threads }, i => isChanged[i] = isChanged[i] || IsDamaged(offered[i]));

        var changed = new List<MapFileData>();
        for (var i = 0; i < isChanged.Length; i++)
            if (isChanged[i])
                changed.Add(offered[i]);
        return changed;
    }

    /// <summary>Whether the file still has to be fetched: it may lie here already, as an earlier run left it.</summary>
    public static bool IsMissing(MapFileData file) => !File.Exists(PathOf(file)) || !MD5Utils.VerifyMd5HashFile(PathOf(file), file.Md5);

    private static bool IsDamaged(MapFileData file) =>
        PackedFile.NameOf(PathOf(file)) is var path && File.Exists(path) && !MD5Utils.VerifyMd5HashFile(path, file.FinalMd5);

    private static string PathOf(MapFileData file) => $"{file.SaveDir}/{file.ReletePath}";
}
