using Launcher;
using Tamsik.Update.Download;
using Tamsik.Update.Xml;
using Tamsik.UpdateForm.Center;

namespace Tamsik.Update.Flow;

/// <summary>Fetches the expansion package when the store has not brought it, or not all of it.</summary>
public sealed class Flow0_5DownLoadObb(UpdateState state) : PackageFlow(state)
{
    private const long LeastToAskFor = 1024;

    private long appSize;
    private bool _hasConsent;

    public override FlowEnum FlowType => FlowEnum.Flow0_5DownLoadObb;

    public override LauncherPoint Point => LauncherPoint.Expansion;

    public override double GetValue() => appSize * RoomForEachByte;

    public override int Work()
    {
        var target = State.ObbFilePath;
        if (State.CurrentRemoteData.VersionModelPatchList is not [var step, ..])
            return File.Exists(target) ? CodeDefine.RET_SUCCESS : CodeDefine.RET_FAIL_RES_FILE_NOT_EXIST;
        if (IsUsable(target, step))
            return CodeDefine.RET_SUCCESS;
        appSize = step.FileSize;
        var missing = Math.Max(LeastToAskFor, appSize - FileDownload.LengthOf(PartOf(target)));
        if (LauncherUpdate.Is4G() && !_hasConsent && !Pause(missing))
            return CodeDefine.RET_SKIP_BY_CANCEL;
        _hasConsent = true;
        if (LauncherUpdate.GetDiskSpace() < GetValue())
            return CodeDefine.RET_FAIL_DISK_SPACE_INSUFFICIENT;
        Tip = UpdateTexts.UpDateText30;
        return Fetch(step.ResourceUrl, appSize, step.Md5, target);
    }

    // Of another version than this installation's, the server cannot tell how long it has to be.
    private static bool IsUsable(string package, VersionModel step) =>
        File.Exists(package) && (LocalVersion.Instance.ResVerison != step.ToVersion || FileDownload.LengthOf(package) == step.FileSize);
}
