using Common;
using Launcher;
using Mirad;
using Tamsik.Update.Enum;
using Tamsik.Update.Log;
using Tamsik.Update.Trans;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Copies the packaged files into the data folder: at the first start, after an update of program or package, and for a repair.</summary>
public sealed class Flow1TransResource : BaseFlow
{
    private const double DefaultMinNecessaryDiskSizeTrans = 31_457_280;
    private const double Gigabyte = 1 << 30;
    private const int FramesForEachDot = 10;

    private static readonly string[] Dots = [".  ", ".. ", "..."];

    private PlatformType _platformType;
    private TransResource _transInstance = new TransPCResource();
    private string _sourcePath = "";
    private LocalVersionXml? localXml;
    private double _diskSpaceSize, _minDiskSizeTrans, _totalSize;
    private bool _skipDiskSpaceCheck;
    private bool _needRestartApp;
    private bool _forceTrans;
    private int framCount;

    /// <summary>The package is incomplete; the game downloads the rest while it runs.</summary>
    private bool IsSplit => localXml?.LoadMode > (int)GameLoadMode.BUNDLELOAD;

    /// <summary>The folder of the package's description files, which are outside of an expansion package.</summary>
    private string PackageFolder => _obbfilePath.Length > 0 ? PathUtils.ASSETSBUNDLE_PATH : _sourcePath;

    public override FlowEnum GetFlowType() => FlowEnum.Flow1TransResource;

    public void SetExternalData(string sourcePath, PlatformType type, int processorCount)
    {
        (_sourcePath, _platformType) = (sourcePath, type);
        _transInstance = type switch
        {
            _ when LocalVersion.Instance.IsObbPack => new TransGoogleResourse(),
            PlatformType.Android => new TransAndroidResource(),
            PlatformType.IOS => new TransIOSResource(),
            _ => new TransPCResource(),
        };
        _transInstance.SetUnzipPath(sourcePath, _storeDir, processorCount, null);
    }

    /// <summary>Makes the next run copy the package even if it is installed already.</summary>
    public void ForceTransWhenNeedUpdate() => SetForceUnzip();

    public void SetForceUnzip() => _forceTrans = true;

    public override void OnEnter(BaseFlow? oldFlow)
    {
        _transInstance.Reset();
        base.OnEnter(oldFlow);
        _skipDiskSpaceCheck = false;
        ChangeLocalXmlPath(HasTransedResource());
    }

    /// <summary>Shows moving dots where there is no progress bar. They advance with the number of calls.</summary>
    public override void GetCurFlowTip(out string tip, out bool showProgress)
    {
        base.GetCurFlowTip(out tip, out showProgress);
        if (_platformType != PlatformType.IOS) return;
        framCount = (framCount + 1) % (FramesForEachDot * Dots.Length);
        (tip, showProgress) = (UpdateTexts.MyTextArray.UpDateText7 + Dots[framCount / FramesForEachDot] + UpdateTexts.MyTextArray.UpDateText31,
            false);
    }

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        (url, total, downloaded) = ("", _transInstance.GetTotalValue(), _transInstance.GetCurrentProgress());

    public override double GetValue() =>
        (IsSplit || CurrentFlowResult == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT ? _minDiskSizeTrans : _totalSize) - _diskSpaceSize;

    public override object GetObject() => 0.0;

    public override void Abort()
    {
        base.Abort();
        _transInstance.Abort();
    }

    protected override int DoWork()
    {
        CreateDir(_storeDir);
        if (!CheckNeedTrans()) return Report(LauncherPoint.Transfer, CodeDefine.RET_SUCCESS);
        (_minDiskSizeTrans, _diskSpaceSize) = (DefaultMinNecessaryDiskSizeTrans, LauncherUpdate.GetDiskSpace());
        // A repair overwrites existing files, so it needs no additional disk space.
        if (_diskSpaceSize < _minDiskSizeTrans && !_skipDiskSpaceCheck)
        {
            Report(LauncherPoint.Transfer, 0, "DiskSize insufficient");
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        }
        ShowTip(UpdateTexts.MyTextArray.UpDateText7 + UpdateTexts.MyTextArray.UpDateText31);
        var success = Transfer();
        _transInstance.CallFinish(success);
        _forceTrans = false;
        if (!success)
            return IsAborted ? CodeDefine.RET_SKIP_BY_ABORT
                : Report(LauncherPoint.Transfer, CodeDefine.RET_FAIL_TRANS_FAIL, "Trasn fail, assets incomplete");
        Report(LauncherPoint.Transfer, CodeDefine.RET_SUCCESS);
        var ret = _needRestartApp ? CodeDefine.RET_RESTART_APP : CodeDefine.RET_SUCCESS;
        _needRestartApp = false;
        return ret;
    }

    private bool CheckNeedTrans()
    {
        UpdateLog.DEBUG_LOG("检查是否需要转移资源"); // "Checking whether resources have to be copied"
        var path = File.Exists(_storedLocalXmlPath) ? _storedLocalXmlPath : _inAppLocalXmlPath;
        localXml = ReadVersion(path);
        // "Reading {path} failed" or "... succeeded"
        UpdateLog.DEBUG_LOG(localXml is null
            ? $"checkNeedTrans时读取 {path} 失败 "
            : $"checkNeedTrans时读取: {path} 成功 loadMode: {localXml.LoadMode} ");
        if (localXml is not { LocalAppVersion.Length: > 0 })
        {
            UpdateLog.DEBUG_LOG("需要转移资源"); // "Resources have to be copied"
            return true;
        }
        // A failed attempt has deleted the version file, but the libraries that this process has loaded are still outdated.
        _needRestartApp |= Versions.Compare(_inAppClientVersion, localXml.LocalAppVersion) > 0;
        var isCopied = HasTransedResource();
        var isReplaced = isCopied && !CopiedPackage.IsCurrent(PackageFolder, _storeDir);
        if (isCopied && !isReplaced && !_needRestartApp && !_forceTrans)
        {
            UpdateLog.DEBUG_LOG("不需要转移资源"); // "No resources have to be copied"
            return false;
        }
        _skipDiskSpaceCheck = RepairAssetHelper.IsRepairRequested;
        if (_needRestartApp || _skipDiskSpaceCheck || isReplaced) EnableForceMD5Check(true);
        // "New client or failed copy, so copying again. Forced MD5 check: ... Repair: ..."
        UpdateLog.DEBUG_LOG("客户端更新或者上次转移失败，需要重新转移资源， "
            + $"是否强制MD5检测：{IsForceMD5Check()}是否修复：{_skipDiskSpaceCheck}");
        File.Delete(_storedLocalXmlPath);
        if (Directory.Exists(_storeDir + "/Libs")) FileUtils.RemoveTree(_storeDir + "/Libs", false);
        return true;
    }

    private bool Transfer()
    {
        var oldXml = getOldXmlData(_storedLocalXmlPath);
        CopiedPackage.RemoveOtherSource(PackageFolder, _storeDir);
        RemoveOldUpdates();
        var isEnough = IsHasEnoughTransDiskSize();
        UpdateLog.DEBUG_LOG("资源开始转移中： 空间是否足够-> " + isEnough); // "Copying resources. Enough disk space: ..."
        _transInstance.SetTransitionAssetCheckAction(isEnough);
        _transInstance.StartUnzipByThread(localXml?.LoadMode ?? (int)GameLoadMode.BUNDLELOAD);
        if (!_transInstance.GetTransReslult()) return false;
        if (_transInstance.CopiedEverything) RepairAssetHelper.SetTransitionDone();
        CopiedPackage.Remember(PackageFolder, _storeDir);
        // Written last: until then, every start copies again.
        if (!updateLocalXmlData(oldXml, _storedLocalXmlPath, true)) return false;
        ChangeLocalXmlPath(true);
        // The installed files are now in the package's language, so the version file is read again.
        LocalVersion.Destroy();
        return true;
    }

    // Removes files of earlier updates, since they would be used instead of the package's newer ones.
    private void RemoveOldUpdates()
    {
        Staged.Discard();
        RepairAssetHelper.ResetTransitionDone();
        var (installed, packaged) = (new MapFileManage(), new MapFileManage());
        if (!installed.parseMapFile(_localFileMap, "", _storeDir) || !packaged.parseMapFile($"{PackageFolder}/{VersionFileNames.Map}", "", _storeDir))
            return;
        foreach (var file in MapComparison.Changed(installed.GetMapFileDataList(), packaged.GetMapFileDataList()))
            if (PackedFile.NameOf($"{_storeDir}/{file.ReletePath}") is var path && File.Exists(path)) File.Delete(path);
    }

    private bool IsHasEnoughTransDiskSize()
    {
        if (PackageContents.ReadSizes($"{PackageFolder}/{PackageContents.SizesFile}") is { Total: > 0 } sizes)
            (_totalSize, _minDiskSizeTrans) = (sizes.Total * PackageContents.UnpackingFactor, sizes.Minimum * PackageContents.UnpackingFactor);
        _diskSpaceSize = LauncherUpdate.GetDiskSpace();
        var room = $"存储空间：{_diskSpaceSize / Gigabyte:F2}G, 总大小：{_totalSize / Gigabyte:F2}G "; // "Disk space: ... Total size: ..."
        // "Split package ... minimum: ..." or "Whole package ..."
        UpdateLog.DEBUG_LOG(IsSplit ? $"分包版本--{room} 最小要求：{_minDiskSizeTrans / Gigabyte:F2}G" : "整包版本--" + room);
        return (IsSplit ? _minDiskSizeTrans : _totalSize) < _diskSpaceSize;
    }

    private static LocalVersionXml? getOldXmlData(string oldXmlPath) => File.Exists(oldXmlPath) ? ReadVersion(oldXmlPath) : null;

    private static bool updateLocalXmlData(LocalVersionXml? oldXml, string newXmlPath, bool transed)
    {
        // The version file keeps its old numbers although the package's files were restored, so the next check must compare every file.
        if (oldXml is not null) EnableForceMD5Check(true);
        return ReadVersion(newXmlPath)?.save(oldXml?.BaseResVersion ?? "", oldXml?.PatchResVersion ?? "", transed ? _hasCopyTag
            : "", _inAppClientVersion) > 0;
    }
}
