using Common;
using Tamsik.Update;
using Tamsik.Update.Flow;

namespace Mirad;

// Finds the files of the installed version that are neither in the package nor in the data folder.
public sealed partial class DownloadResManager
{
    private const int ComparingThreads = 4;

    private readonly Lock _locker = new();

    // By the path below the data folder. Only used by the comparing threads until the comparison has ended.
    private readonly Dictionary<string, MapFileData> m_backDownloadDict = new(StringComparer.Ordinal);
    private List<MapFileData> m_parsedLocalMapDataList = [];
    private int m_checkedCount;
    private Task? _comparison;

    private bool m_excludeTransitionAssets;
    private Dictionary<string, bool> m_transitionAssets = [];
    private string m_storePath = "";
    private string _packagePath = "";

    /// <summary>The missing files, in the order of the file list. Doesn't change after the comparison.</summary>
    public IReadOnlyList<MapFileData> BackDownloadFileList { get; private set; } = [];

    /// <summary>The variant whose files are needed; empty if there are no variants.</summary>
    public string AssetVersionName =>
        ResourcesManager.AssetsVersionNames is { Length: > 1 } ? ResourcesManager.sharedInstance.SelectedAssetsVersion : "";

    /// <summary>Compares on other threads; poll <see cref="GetCompareProgress"/> for the end.</summary>
    /// <param name="excludeTransitionAssets">Excludes files that are in the package or missing from the catalogue.</param>
    public void StartCompareAssets(bool excludeTransitionAssets)
    {
        m_excludeTransitionAssets = excludeTransitionAssets;
        m_transitionAssets = excludeTransitionAssets ? PackageContents.ReadRecords(ResourcesUtils.GetAssetRealPath(PackageContents.RecordsFile)) : [];
        (m_storePath, _packagePath) = (ResourcesUtils.InDataFolder(""), ResourcesUtils.InPackage(""));
        _comparison = Task.Factory.StartNew(CompareFiles, TaskCreationOptions.LongRunning);
    }

    /// <summary>From 0 to 1, also if there was nothing to compare. The results are applied when it reaches 1.</summary>
    public float GetCompareProgress()
    {
        if (_comparison is null) return 1;
        if (!_comparison.IsCompleted)
            return (float)Volatile.Read(ref m_checkedCount) / (m_parsedLocalMapDataList.Count + 1);
        if (_comparison.Exception is { } failure) Log.Exception(failure);
        BackDownloadFileList = m_parsedLocalMapDataList.FindAll(file => m_backDownloadDict.GetValueOrDefault(file.ReletePath) == file);
        (_comparison, m_parsedLocalMapDataList) = (null, []);
        return 1;
    }

    /// <summary>The record of a file, given by its path in the package, in the data folder, or relative to them.</summary>
    public MapFileData? GetMapFileDataByPath(string path) =>
        _comparison is null && m_backDownloadDict.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(RelativePathOf(path), out var file)
            ? file
            : null;

    // Only checks the length. Files get their final name after their checksum was verified, and reading all of them would slow down every start.
    private static bool IsInstalled(MapFileData file) =>
        new FileInfo(PackedFile.NameOf(file.FullPath)) is { Exists: true } found
        && (found.Length == file.FinalFileSize || found.Length == file.FileSize);

    private void CompareFiles()
    {
        if (ParseLocalMapFiles()) CompareLocalFileMap();
    }

    private bool ParseLocalMapFiles()
    {
        ULogFile.sharedInstance.LogEx(LogFile.PatchsLog, "parseLocalMapFiles 解析LocalMap文件 开始"); // "Parsing the local file list: begin"
        var map = new MapFileManage();
        if (!map.parseMapFile(m_storePath + "LocalMap.map", GameResourceVersion.Instance.ResInfo?.url ?? "", m_storePath))
            return false;
        m_parsedLocalMapDataList = map.GetMapFileDataList();
        // "Parsing the local file list: end"
        ULogFile.sharedInstance.LogEx(LogFile.PatchsLog, "parseLocalMapFiles 解析LocalMap文件 结束 {0}", m_parsedLocalMapDataList.Count);
        return true;
    }

    private void CompareLocalFileMap()
    {
        m_checkedCount = 0;
        var pool = new NormalThreadPool<MapFileData>(ComparingThreads, CompareFileMapFunc);
        m_parsedLocalMapDataList.ForEach(pool.AddData);
        pool.WaitForFinish();
    }

    private void CompareFileMapFunc(MapFileData item)
    {
        item.FullPath = item.SaveDir + item.ReletePath;
        if (IsWanted(item.ReletePath) && !IsInstalled(item)) AddToBackDownloadList(item);
        Interlocked.Increment(ref m_checkedCount);
    }

    private ReadOnlySpan<char> RelativePathOf(string path) => path.AsSpan(path.StartsWith(m_storePath, StringComparison.Ordinal) ? m_storePath.Length
        : path.StartsWith(_packagePath, StringComparison.Ordinal) ? _packagePath.Length
        : 0);

    private bool IsWanted(string path) => !m_transitionAssets.ContainsKey(path) && !path.Contains("Libs") && path != PackageContents.SizesFile
        && (!path.Contains("Language/") || path.Contains(AssetVersionName));

    private void AddToBackDownloadList(MapFileData item)
    {
        var entry = ResourcesManager.sharedInstance.ResClasses?.GetValueOrDefault(item.AssetCode);
        if (entry is null && m_excludeTransitionAssets) return;
        // Code and version files are only installed by the launcher, which verifies signatures. Here only the checksum in the list is verified.
        if (CodeSignature.IsCode(item.ReletePath) || VersionFileNames.IsOwnFile(item.ReletePath)
            || entry is not null && !RelativePathOf(entry.m_assetsPath).SequenceEqual(item.ReletePath))
        {
            HttpDownload.LogFailure($"{item.ReletePath} is not downloaded: the file list doesn't match the catalogue.");
            return;
        }
        item.ArgObj = entry;
        lock (_locker)
            m_backDownloadDict.TryAdd(item.ReletePath, item);
    }
}
