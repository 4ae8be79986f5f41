using Launcher;
using Mirad;
using Tamsik.Update.Download;

namespace Tamsik.Update.Flow;

/// <summary>Fetches the files that are missing.</summary>
public sealed class Flow9RepairResource(UpdateState state) : BaseFlow(state)
{
    // A player who pays for each megabyte is asked about more than this.
    private const long LargeSize = 20_971_520;

    // A file and its unpacked form lie side by side for a moment.
    private const double SpaceForEach = 2.5;

    private readonly RepairDownload _repairDownload = new();
    private long _totalSize;

    public override FlowEnum FlowType => FlowEnum.Flow9RepairResource;

    public override bool UseDownload => true;

    public override (long Total, long Done) GetCurDownInfo() => (_totalSize, _repairDownload.Received);

    public override double GetValue() => _totalSize * SpaceForEach - ResourcesManager.sharedInstance.DiskFreeSpace;

    public override int Work()
    {
        var remote = State.CurrentRemoteData.ResVersion;
        Tip = Versions.Compare(remote, State.LocalXml!.PatchResVersion) > 0 ? UpdateTexts.UpDateText13 + remote : UpdateTexts.UpDateText34;
        var code = repairResource();
        PlatformToolPlugin.sendPointer(10120, code, "");
        return code;
    }

    private int repairResource()
    {
        _totalSize = State.RepairList.Sum(file => (long)file.FileSize);
        if (_totalSize == 0)
            return CodeDefine.RET_SUCCESS;
        if (GetValue() > 0)
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        if (_totalSize > LargeSize && Device.Reachability == Reachability.Carrier && !Pause(_totalSize))
            return CodeDefine.RET_SKIP_BY_CANCEL;
        return _repairDownload.DownloadFileByMultiThread(State.RepairList, State.Abort);
    }
}
