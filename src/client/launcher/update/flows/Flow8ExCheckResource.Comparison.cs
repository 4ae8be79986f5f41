using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Data;
using Tamsik.Update.Log;

namespace Tamsik.Update.Flow;

// Finds the files that change. Only those that have to be checked on disk go to the workers.
public sealed partial class Flow8ExCheckResource
{
    private readonly HashSet<MapFileData> _listed = [];

    // Files that are missing from the installed list or differ from it.
    private HashSet<MapFileData> _changed = [];
    private volatile bool _hasUnsignedCode;

    private int CompareLocalFileMap()
    {
        if (parseLocalMapFiles() != CodeDefine.RET_SUCCESS)
        {
            // Makes the next attempt unpack the package again, which contains the missing list.
            LocalXml!.save("", "", "false", "");
            return CodeDefine.RET_FAIL_TRANS_FAIL;
        }
        _listed.Clear();
        (_changed, _hasUnsignedCode) = ([.. MapComparison.Changed(_parsedLocalMapDataList, _parsedRemoteMapDataList)], false);
        var toCheck = _parsedRemoteMapDataList.FindAll(file => _isForceMd5Check || IsLanguageFile(file) || _changed.Contains(file));
        _checkedCount = _parsedRemoteMapDataList.Count - toCheck.Count;
        var pool = new NormalThreadPool<MapFileData>(Threads, CompareFileMapFunc);
        toCheck.ForEach(pool.AddData);
        pool.WaitForFinish();
        // "Comparison with the local file list finished: files to update ..., files to repair ..."
        UpdateLog.ERROR_LOG($"对比本地文件map 结束：更新文件数：{UpdateList!.Count} 修复文件数：{RepairList!.Count} ");
        return IsAborted ? CodeDefine.RET_SKIP_BY_ABORT
            : _hasUnsignedCode ? CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR
            : _checkedCount == _parsedRemoteMapDataList.Count ? CodeDefine.RET_SUCCESS
            : CodeDefine.RET_FAIL;
    }

    private void CompareFileMapFunc(MapFileData item)
    {
        if (!IsAborted && IsForThisDevice(item) && IsOutdated(item))
        {
            List(item);
            if (NeedsSignature(item)) ListSignatureOf(item);
        }
        Interlocked.Increment(ref _checkedCount);
    }

    private static bool IsLanguageFile(MapFileData file) => file.ReletePath.Contains("Language/");

    private static bool IsForThisDevice(MapFileData file) => file.ReletePath switch
    {
        var path when VersionFileNames.IsOwnFile(path) => false,
        var path when path.StartsWith("Libs/", StringComparison.Ordinal) => path.Contains($"/{_cpuABI}/") || PackedFile.IsMetadata(path),
        var path => !IsLanguageFile(file) || path.Contains(LanguageSelector.TargetLanguage),
    };

    private bool IsOutdated(MapFileData file)
    {
        if (IsLanguageFile(file) && LanguageSelector.IsUpdateLanguage && !IsInstalled(file))
        {
            UpdateLog.ERROR_LOG($"需要更新的语言{LanguageSelector.TargetLanguage}资源：{file.ReletePath}"); // "Resource of language ... to update"
            return true;
        }
        if (_changed.Contains(file)) return true;
        // A file that is not in the data folder is read from the package, and needs no check.
        if (!_isForceMd5Check || !File.Exists(InstalledPathOf(file)) || IsInstalled(file)) return false;
        // "Resource to update, since its MD5 check failed after a major update"
        UpdateLog.INFO_LOG($"大版本更新MD5校验失败需要更新的资源：{file.ReletePath}");
        return true;
    }

    private void List(MapFileData file)
    {
        if (!AddToUpdateList(file)) return;
        file.FullPath = Staged.PathOf(file.ReletePath);
        FileUtils.RemoveConflicts(Staged.Folder, file.FullPath);
        // An earlier run may have left the file packed or unpacked.
        var unpacked = PackedFile.NameOf(file.FullPath);
        var isDownloaded = KeepIfValid(file, file.FullPath) | (unpacked != file.FullPath && KeepIfValid(file, unpacked));
        if (!isDownloaded && !IsInstalled(file)) AddToRepairList(file);
    }

    private void ListSignatureOf(MapFileData code)
    {
        if (_offered.TryGetValue(code.ReletePath + CodeSignature.Extension, out var signature))
        {
            List(signature);
            return;
        }
        UpdateLog.FAILURE_LOG($"{code.ReletePath} needs a signature, and the content server has none.");
        _hasUnsignedCode = true;
    }

    /// <summary>Returns false if the file was listed already.</summary>
    private bool AddToUpdateList(MapFileData item)
    {
        lock (_locker)
        {
            if (!_listed.Add(item)) return false;
            UpdateList!.Add(item);
            return true;
        }
    }

    private void AddToRepairList(MapFileData item)
    {
        lock (_locker)
            RepairList!.Add(item);
    }

    private static bool KeepIfValid(MapFileData file, string path)
    {
        if (HasContentOf(path, file)) return true;
        if (File.Exists(path)) File.Delete(path);
        return false;
    }

    private static string InstalledPathOf(MapFileData file) => PackedFile.NameOf($"{_storeDir}/{file.ReletePath}");

    private static bool IsInstalled(MapFileData file) => HasContentOf(InstalledPathOf(file), file);

    // A bundle that could not be decompressed was installed as it was downloaded.
    private static bool HasContentOf(string path, MapFileData file) =>
        MD5.MD5File(path) is { Length: > 0 } sum && (sum == file.FinalMd5 || sum == file.Md5);
}
