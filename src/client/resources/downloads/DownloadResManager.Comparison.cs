using Common;

namespace Mirad;

// Finds the files of the installed version that are neither in the package nor in the data folder.
public sealed partial class DownloadResManager
{
    private const int ComparingThreads = 4;

    private Task<List<MapFileData>>? _comparison;
    private int m_checkedCount;
    private int _listedCount;

    // By their path below the data folder.
    private Dictionary<string, MapFileData> m_backDownloadDict = new(StringComparer.Ordinal);
    private string m_storePath = "";
    private string _packagePath = "";

    /// <summary>What the comparison found, in the order of the list of files. It does not change afterwards.</summary>
    public IReadOnlyList<MapFileData> BackDownloadFileList { get; private set; } = [];

    /// <summary>The variant whose files are wanted; empty when there is no choice.</summary>
    public string AssetVersionName => ResourcesManager.AssetsVersionNames is { Length: > 1 } ? ResourcesManager.sharedInstance.SelectedAssetsVersion : "";

    /// <summary>Compares on other threads; <see cref="GetCompareProgress"/> tells of the end.</summary>
    /// <param name="excludeTransitionAssets">Leaves out what the package holds, and what the catalogue does not know.</param>
    public void StartCompareAssets(bool excludeTransitionAssets)
    {
        (m_storePath, _packagePath) = (ResourcesUtils.InDataFolder(""), ResourcesUtils.InPackage(""));
        var packaged = excludeTransitionAssets ? PackageContents.ReadRecords(ResourcesUtils.GetAssetRealPath(PackageContents.RecordsFile)) : null;
        var (catalogue, variant) = (ResourcesManager.sharedInstance.ResClasses, AssetVersionName);
        var pack = GameResourceVersion.Instance.ResInfo?.url ?? "";
        _comparison = Task.Run(() => ParseLocalMapFiles(pack).AsParallel().AsOrdered().WithDegreeOfParallelism(ComparingThreads).Where(file =>
        {
            file.FullPath = m_storePath + file.ReletePath;
            file.ArgObj = catalogue?.GetValueOrDefault(file.AssetCode);
            var isOurs = packaged is null || file.ArgObj is not null && !packaged.ContainsKey(file.ReletePath);
            var isMissing = isOurs && IsWanted(file.ReletePath, variant) && !IsHere(file);
            Interlocked.Increment(ref m_checkedCount);
            return isMissing;
        }).ToList());
    }

    /// <summary>From 0 to 1, which it also reaches when there was nothing to compare. With 1, the findings are taken over.</summary>
    public float GetCompareProgress()
    {
        if (_comparison is { IsCompleted: false })
            return (float)Volatile.Read(ref m_checkedCount) / (Volatile.Read(ref _listedCount) + 1);
        if (_comparison?.Exception is { } failure)
            Log.Exception(failure);
        else if (_comparison is not null)
        {
            BackDownloadFileList = _comparison.Result;
            m_backDownloadDict = BackDownloadFileList.ToDictionary(file => file.ReletePath, StringComparer.Ordinal);
        }
        _comparison = null;
        return 1;
    }

    /// <summary>The download of a file, whether the path leads into the package, into the data folder, or is the one below them.</summary>
    public MapFileData? GetMapFileDataByPath(string path)
    {
        var head = path.StartsWith(m_storePath, StringComparison.Ordinal) ? m_storePath.Length
            : path.StartsWith(_packagePath, StringComparison.Ordinal) ? _packagePath.Length
            : 0;
        return m_backDownloadDict.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(path.AsSpan(head), out var file) ? file : null;
    }

    private List<MapFileData> ParseLocalMapFiles(string pack)
    {
        var map = new MapFileManage();
        List<MapFileData> files = map.parseMapFile(m_storePath + "LocalMap.map", pack, m_storePath) ? [.. map.GetMapFileDataList().DistinctBy(file => file.ReletePath)] : [];
        Volatile.Write(ref _listedCount, files.Count);
        ULogFile.sharedInstance.LogEx(LogFile.PatchsLog, "parseLocalMapFiles 解析LocalMap文件 结束 {0}", files.Count);
        return files;
    }

    private static bool IsWanted(string path, string variant) =>
        !path.Contains("Libs") && path != PackageContents.SizesFile && (!path.Contains("Language/") || path.Contains(variant));

    // By the length alone: a file gets its name only once its sum was right, and reading all of them would hold up every start.
    private static bool IsHere(MapFileData file) =>
        new FileInfo(PackedFile.NameOf(file.FullPath)) is { Exists: true } found && (found.Length == file.FinalFileSize || found.Length == file.FileSize);
}
