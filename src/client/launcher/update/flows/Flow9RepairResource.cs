using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.Update.Log;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Downloads the missing files.</summary>
public sealed class Flow9RepairResource : BaseFlow
{
    private RepairDownload _repairDownload = new();
    private long _totalSize;
    private double _diskSpaceSize;

    public override FlowEnum GetFlowType() => FlowEnum.Flow9RepairResource;

    public long GetTotalSize() => _totalSize;

    public override void OnEnter(BaseFlow? oldFlow)
    {
        (_repairDownload, _totalSize, RangedTransfer.MutiDownloadedSize) = (new(), 0, 0);
        base.OnEnter(oldFlow);
    }

    public override void GetCurDownInfo(out string url, out long total, out long downloaded) =>
        (url, total, downloaded) = ("", _totalSize, RangedTransfer.MutiDownloadedSize);

    public override double GetValue() => _totalSize * DiskSpaceFactor - _diskSpaceSize;

    public override void Abort()
    {
        base.Abort();
        _repairDownload.AbortAll(null);
    }

    protected override int DoWork()
    {
        var (texts, offered) = (UpdateTexts.MyTextArray, CurrentRemoteData!.ResVersion);
        ShowTip(Versions.Compare(offered, LocalXml!.PatchResVersion) > 0 ? texts.UpDateText13 + offered : texts.UpDateText34);
        UseDownload = true;
        return Report(LauncherPoint.Repair, repairResource());
    }

    private int repairResource()
    {
        if (RepairList is not { Count: > 0 } files)
        {
            UpdateLog.ERROR_LOG("没有资源需要修复"); // "Nothing to repair"
            return CodeDefine.RET_SUCCESS;
        }
        (_totalSize, _diskSpaceSize) = (files.Sum(file => (long)file.FileSize), LauncherUpdate.GetDiskSpace());
        UpdateLog.ERROR_LOG($"资源修复 freeDiskSpace：{_diskSpaceSize} 2.5 * resourceSize:{_totalSize * DiskSpaceFactor}"); // "Repairing resources"
        if (GetValue() > 0)
        {
            UpdateLog.ERROR_LOG("资源修复失败，空间不足："); // "Repair failed, not enough disk space"
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        }
        var isDeclined = LauncherUpdate.IsLargeSize(_totalSize) && LauncherUpdate.Is4G() && !Pause(_totalSize);
        var ret = isDeclined ? CodeDefine.RET_SKIP_BY_CANCEL : _repairDownload.DownloadFileByMultiThread(files);
        // The disk filled up during the download, so the free space measured before is outdated.
        if (ret == CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT) _diskSpaceSize = 0;
        _repairDownload.Clear();
        UpdateLog.ERROR_LOG("资源修复 结束：" + ret); // "Repair finished"
        return ret;
    }
}
