using Launcher;
using Mirad;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

/// <summary>Compares the server's file lists with the installed files to find what to update and download. This file reads the lists.</summary>
public sealed partial class Flow8ExCheckResource : BaseFlow
{
    private const int Threads = 4;

    private readonly Lock _locker = new();
    private readonly HashSet<string> _patchFileList = [];
    private readonly Dictionary<string, MapFileData> _backDownloadDict = [];

    // The newest version of each file, by path.
    private readonly Dictionary<string, MapFileData> _offered = new(StringComparer.Ordinal);
    private List<MapFileData> _parsedRemoteMapDataList = [];
    private List<MapFileData> _parsedLocalMapDataList = [];
    private int _checkedCount;
    private bool _isForceMd5Check;

    /// <summary>Files that the game downloads while it runs.</summary>
    public List<MapFileData> BackDownloadList { get; } = [];

    public override FlowEnum GetFlowType() => FlowEnum.Flow8ExCheckResource;

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        (url, total, downloaded) = ("", _parsedRemoteMapDataList.Count, Volatile.Read(ref _checkedCount));

    public override void Uninitialize()
    {
        base.Uninitialize();
        (_parsedRemoteMapDataList, _parsedLocalMapDataList) = ([], []);
    }

    public void AddToBackDownloadList(MapFileData item, string path)
    {
        lock (_locker)
            if (_backDownloadDict.TryAdd(path, item)) BackDownloadList.Add(item);
    }

    /// <summary>Finds a file that the game downloads while it runs, by its full path or its path in the data folder. Null for others.</summary>
    public MapFileData? GetMapFileDataByPath(string path)
    {
        lock (_locker)
            return _backDownloadDict.GetValueOrDefault(path.Contains(_storeDir) ? path : $"{_storeDir}/{path}");
    }

    protected override int DoWork() => CheckNeedRepairFiles();

    private int CheckNeedRepairFiles()
    {
        (UpdateList, RepairList, _isForceMd5Check) = ([], [], IsForceMD5Check());
        UpdateLog.ERROR_LOG("CheckNeedRepairFiles _appVersionUpdateMd5Check  " + _isForceMd5Check);
        if (!Flow7ExDownloadMapFile.IsCheckNeeded(LocalXml!, CurrentRemoteData!))
        {
            Report(LauncherPoint.Check, 0);
            return CodeDefine.RET_SUCCESS;
        }
        ShowTip(UpdateTexts.MyTextArray.UpDateText12 + UpdateTexts.MyTextArray.UpDateText31);
        return Report(LauncherPoint.Check, parseRemoteMapFiles() is <= 0 and var failure ? failure : CompareLocalFileMap());
    }

    private int parseRemoteMapFiles()
    {
        UpdateLog.ERROR_LOG("解析RemoteMap文件 开始"); // "Parsing the remote file list: begin"
        _offered.Clear();
        _backDownloadDict.Clear();
        BackDownloadList.Clear();
        foreach (var step in CurrentRemoteData!.VersionModelBaseList)
        {
            var map = new MapFileManage();
            if (!map.parseMapFile(Staged.MapPathOf(step), step.ResourceUrl, _storeDir))
            {
                UpdateLog.FAILURE_LOG(
                    $"{step.Map_url} is truncated or has an invalid file name after {map.GetMapFileDataList().Count} files.");
                return CodeDefine.RET_FAIL_PARSE_MAP_FILE;
            }
            if (step.IsWhole)
                map.GetMapFileDataList().ForEach(file => _offered[file.ReletePath] = file);
            else
                _patchFileList.UnionWith(map.GetMapFileDataList().Select(file => file.ReletePath));
        }
        (_checkedCount, _parsedRemoteMapDataList) = (0, [.. _offered.Values]);
        // "Parsing the remote file list: end. Patched files: ..."
        UpdateLog.ERROR_LOG($"解析RemoteMap文件 结束： 补丁文件数量：{_patchFileList.Count}");
        if (FindPathConflict() is not { } clash) return CodeDefine.RET_SUCCESS;
        UpdateLog.FAILURE_LOG($"The file list has {clash} both as a file and as a folder.");
        return CodeDefine.RET_FAIL_PARSE_MAP_FILE;
    }

    /// <summary>A file whose path is the folder of other files in the list. Null if there is no such conflict.</summary>
    private string? FindPathConflict()
    {
        var files = _offered.Keys.Where(path => !VersionFileNames.IsOwnFile(path))
            .Select(path => Path.GetFullPath(PackedFile.NameOf("/" + path.Replace('\\', '/')))).ToHashSet(StringComparer.Ordinal);
        var byPart = files.GetAlternateLookup<ReadOnlySpan<char>>();
        foreach (var file in files)
            for (var folder = Path.GetDirectoryName(file.AsSpan()); folder.Length > 0; folder = Path.GetDirectoryName(folder))
                if (byPart.Contains(folder)) return folder.ToString();
        return null;
    }

    private int parseLocalMapFiles()
    {
        UpdateLog.ERROR_LOG("解析LocalMap文件+++"); // "Parsing the local file list"
        var map = new MapFileManage();
        var ret = map.parseMapFile(_localFileMap, _storeDir, _storeDir) ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_PARSE_MAP_FILE;
        _parsedLocalMapDataList = map.GetMapFileDataList();
        UpdateLog.ERROR_LOG($"解析LocalMap文件 {ret}"); // "Reading the local map file"
        return ret;
    }
}
