using Launcher;
using Mirad;
using Tamsik.Update.Log;
using Tamsik.Update.Trans;

namespace Tamsik.Update.Flow;

/// <summary>Checks the signatures of new code, decompresses the new bundles and installs all new files.</summary>
public sealed class Flow10DecompresseBundle : BaseFlow
{
    // The staged files that passed their checks. Only these are installed.
    private readonly List<MapFileData> _decompressedDataList = [];
    private List<MapFileData> _decompressMapDataList = [];
    private int _checkedCount;
    private bool _needRestartApp;

    public override FlowEnum GetFlowType() => FlowEnum.Flow10DecompresseBundle;

    public override void OnEnter(BaseFlow? oldFlow)
    {
        base.OnEnter(oldFlow);
        (_decompressMapDataList, _checkedCount) = (UpdateList ?? [], 0);
        _decompressedDataList.Clear();
    }

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        (url, total, downloaded) = ("", _decompressMapDataList.Count, _checkedCount);

    protected override int DoWork()
    {
        UpdateLog.ERROR_LOG("解压bundle 开始"); // "Decompressing bundles: begin"
        var ret = DecompressedBundleFile();
        UpdateLog.ERROR_LOG("解压结束"); // "Decompressing: end"
        return Report(LauncherPoint.Decompression, ret);
    }

    private int DecompressedBundleFile()
    {
        if (_decompressMapDataList.Count > 0) ShowTip(UpdateTexts.MyTextArray.UpDateText14);
        foreach (var file in _decompressMapDataList)
        {
            if ((IsAborted ? CodeDefine.RET_SKIP_BY_ABORT : DecompresseFileMapFunc(file)) is <= 0 and var failure)
                return failure;
            _checkedCount++;
        }
        foreach (var file in _decompressedDataList.Where(file => file.DecompressedPath.Length > 0))
            File.Move(file.DecompressedPath, file.FullPath, true);
        _needRestartApp |= _decompressedDataList.Exists(file => CodeSignature.IsLibrary(file.ReletePath));
        return updateLocalResVersion() is <= 0 and var unsaved ? unsaved : _needRestartApp ? CodeDefine.RET_RESTART_APP : CodeDefine.RET_SUCCESS;
    }

    private int DecompresseFileMapFunc(MapFileData item)
    {
        var stagedFile = PackedFile.NameOf(item.FullPath);
        if (stagedFile != item.FullPath && File.Exists(item.FullPath) && UnzipFile(item.FullPath, maxBytes: item.FinalFileSize).Length == 0)
            return CodeDefine.RET_FAIL_UNZIP_RES_FILE;
        // A file that is not in the staging folder has been installed already.
        if (!File.Exists(stagedFile)) return CodeDefine.RET_SUCCESS;
        if (NeedsSignature(item) && !IsSigned(item, stagedFile))
        {
            UpdateLog.FAILURE_LOG($"{item.ReletePath} has no valid signature.");
            File.Delete(stagedFile);
            return CodeDefine.RET_FAIL_RES_FILE_MD5_ERROR;
        }
        if (item.ReletePath.StartsWith("Scripts/", StringComparison.Ordinal)) TransResource.dealLuaFile(stagedFile);
        // A bundle that cannot be decompressed is installed as it is. The game then decompresses it whenever it opens it.
        var isCompressed = TransResource.IsBundle(item.Name) && item.FileSize != item.FinalFileSize;
        var target = stagedFile + "temp";
        item.DecompressedPath = isCompressed && NativeMethodsManager.AB_Decompress(stagedFile, target, out _) == 0 ? target : "";
        _decompressedDataList.Add(item);
        return CodeDefine.RET_SUCCESS;
    }

    private static bool IsSigned(MapFileData file, string stagedFile)
    {
        var name = file.ReletePath + CodeSignature.Extension;
        var signature = File.Exists(Staged.PathOf(name)) ? Staged.PathOf(name) : $"{_storeDir}/{name}";
        return CodeSignature.Verify(file.ReletePath, stagedFile, signature);
    }

    /// <summary>Installs the files, their list and the version number together, so that the number always matches the files.</summary>
    private int updateLocalResVersion()
    {
        if (CurrentRemoteData!.VersionModelBaseList.FindLast(step => step.IsWhole) is not { } newest)
            return CodeDefine.RET_SUCCESS;
        UpdateLog.ERROR_LOG("更新本地fileMap!"); // "Updating the local file list"
        Staged.Commit(newest.ToVersion, newest, _decompressedDataList.Select(file => PackedFile.NameOf("/" + file.ReletePath)[1..]));
        return Staged.Install(LocalXml!);
    }
}
