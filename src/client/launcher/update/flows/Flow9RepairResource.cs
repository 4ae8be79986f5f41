using Launcher;
using Mirad;
using Tamsik.Update.Download;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Fetches the files that are missing.</summary>
public sealed class Flow9RepairResource(UpdateState state) : BaseFlow(state)
{
    private readonly RepairDownload _repairDownload = new();
    private long _totalSize;

    public override FlowEnum FlowType => FlowEnum.Flow9RepairResource;

    public override LauncherPoint Point => LauncherPoint.Repair;

    public override bool UseDownload => true;

    public override (long Total, long Done) GetCurDownInfo() => (_totalSize, _repairDownload.Received);

    public override double GetValue() => _totalSize * RoomForEachByte - LauncherUpdate.GetDiskSpace();

    public override int Work()
    {
        var remote = State.CurrentRemoteData.ResVersion;
        Tip = Versions.Compare(remote, State.LocalXml!.PatchResVersion) > 0 ? UpdateTexts.UpDateText13 + remote : UpdateTexts.UpDateText34;
        if (State.RepairList.Count == 0)
            return CodeDefine.RET_SUCCESS;
        _totalSize = State.RepairList.Sum(file => (long)file.FileSize);
        if (GetValue() > 0)
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        if (LauncherUpdate.IsLargeSize(_totalSize) && LauncherUpdate.Is4G() && !Pause(_totalSize))
            return CodeDefine.RET_SKIP_BY_CANCEL;
        return _repairDownload.DownloadFileByMultiThread(State.RepairList, State.Abort);
    }
}
